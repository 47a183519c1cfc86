import { weekDayNames } from '@/core/time/week-hours'
import { type MerchantBranchMetrics, metricsOf } from '@/data/merchant/branches/branch-operations'
import { isDisabled } from '@/data/merchant/branches/branch-rules'
import { storeBranchQuery } from '@/data/merchant/branches/branches-queries'
import { type MerchantBranchModel as Branch, isOpenNow } from '@/data/organizations/models/branch'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppFacts, type Fact } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import { useNow } from '@/ui/use-now'
import ServicesIcon from '~icons/material-symbols/handyman-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import { useBranchLinks, useBranchOperations } from './use-branches'

export function MerchantBranchDetailsPage({ id }: { id: string }) {
  const page = usePageData(storeBranchQuery(id))
  const operations = useBranchOperations()
  return (
    <DashboardShell
      sections
      title="تفاصيل الفرع"
      subtitle="بيانات التشغيل والمخزون والطلبات في شاشة موحدة"
      onRefresh={() => Promise.all([page.reload(), operations.reload()])}
    >
      <PageState of={page} fallback="تعذر تحميل تفاصيل الفرع.">
        {({ branch }) =>
          branch ? (
            <>
              <BranchHero branch={branch} metrics={metricsOf(branch, operations.snapshot)} />
              <div className="grid grid-cols-1 gap-4 lg:grid-cols-[3fr_2fr]">
                <Contact branch={branch} />
                <Services branch={branch} />
              </div>
              <BusinessHours branch={branch} />
            </>
          ) : (
            <AppEmptyState icon={LockIcon} title="لا تملك صلاحية الوصول إلى هذا الفرع." />
          )
        }
      </PageState>
    </DashboardShell>
  )
}

function BranchHero({ branch, metrics }: { branch: Branch; metrics: MerchantBranchMetrics }) {
  const links = useBranchLinks(branch)
  const now = useNow()
  const { openOrdersCount, lowStockCount } = metrics
  return (
    <AppCommerceHero
      title={branch.branchName}
      subtitle={branch.locationLabel || 'لم يتم تحديد عنوان الفرع'}
      eyebrow={branch.isHeadOffice && branch.branchName !== 'الفرع الرئيسي' ? 'الفرع الرئيسي' : undefined}
      trailing={
        isOpenNow(branch, now) ? (
          <AppCardStatus label="مفتوح الآن" tone="success" />
        ) : isDisabled(branch) ? (
          <AppCardStatus label="متوقف" tone="error" />
        ) : (
          <AppCardStatus label="مغلق الآن" tone="warning" />
        )
      }
      actionLabel={links.edit && 'تعديل الفرع'}
      actionHref={links.edit}
      actions={links.orders && <AppButton small outlined label="عرض الطلبات" href={links.orders} />}
    >
      <AppHeroFigures
        figures={[
          [metrics.productsCount, 'المنتجات'],
          [metrics.ordersCount, 'الطلبات'],
          [openOrdersCount ?? '—', 'تحتاج متابعة', openOrdersCount ? 'text-warning' : undefined],
          [metrics.inventoryQuantity, 'كمية المخزون'],
          [lowStockCount, 'مخزون منخفض', lowStockCount ? 'text-warning' : undefined],
        ]}
      />
    </AppCommerceHero>
  )
}

function Contact({ branch }: { branch: Branch }) {
  const { latitude, longitude } = branch
  return (
    <AppPanel title="التواصل والموقع" icon={PlaceIcon}>
      <AppFacts
        facts={[
          ['المدينة', branch.cityName],
          ['الحي / المنطقة', [branch.districtName, branch.areaName].filter(name => name?.trim()).join('، ')],
          ['العنوان', branch.addressLabel],
          ['الهاتف', branch.phone],
          ['البريد', branch.email],
          ['مدير الفرع', branch.managerName],
          ['الإحداثيات', latitude !== null && longitude !== null && <bdi dir="ltr">{`${latitude}, ${longitude}`}</bdi>],
        ]}
      />
    </AppPanel>
  )
}

function Services({ branch }: { branch: Branch }) {
  const service = (label: string, enabled: boolean): Fact => {
    const status = <AppCardStatus label={enabled ? 'مفعلة' : 'غير مفعلة'} tone={enabled ? 'success' : 'neutral'} />
    return [label, status]
  }
  return (
    <AppPanel title="الخدمات المفعلة" icon={ServicesIcon}>
      <AppFacts
        facts={[
          service('الاستلام من الفرع', branch.supportsPickup),
          service('التوصيل', branch.supportsDelivery),
          service('التركيب', branch.supportsInstallation),
          service('الخدمة المتنقلة', branch.supportsMobileService),
        ]}
      />
    </AppPanel>
  )
}

function dayFact({ dayOfWeek, openTime, closeTime, isClosed }: Branch['businessHours'][number]): Fact {
  const hours = isClosed ? (
    <span className="text-danger">مغلق</span>
  ) : (
    <span className="whitespace-nowrap text-success">
      {isolate(openTime ?? '--:--')} – {isolate(closeTime ?? '--:--')}
    </span>
  )
  return [weekDayNames[Math.min(6, Math.max(0, dayOfWeek))] ?? '', hours]
}

function BusinessHours({ branch }: { branch: Branch }) {
  const days = branch.businessHours.map(dayFact)
  return (
    <AppPanel title="ساعات العمل" icon={ClockIcon}>
      {days.length ? <AppFacts facts={days} /> : <p className="text-muted">لم يتم تحديد ساعات العمل لهذا الفرع بعد.</p>}
    </AppPanel>
  )
}
