import { myDisputesQuery } from '@/data/after-sales/after-sales-queries'
import { disputeReasonLabel } from '@/data/after-sales/case-labels'
import { isInStage } from '@/data/after-sales/dispute-models'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar, FilterChips } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import GavelIcon from '~icons/material-symbols/gavel-rounded'
import ShieldIcon from '~icons/material-symbols/shield-outline-rounded'
import { CaseCard } from '../case-parts'
import { caseRoutes } from '../case-routes'

const statuses = [
  { value: 'ALL', label: 'الكل' },
  { value: 'OPEN', label: 'مفتوحة' },
  { value: 'WAITING_MERCHANT', label: 'بانتظار التاجر' },
  { value: 'ADMIN_REVIEW', label: 'قيد مراجعة الإدارة' },
  { value: 'RESOLVED', label: 'محلولة' },
  { value: 'REJECTED', label: 'مرفوضة' },
]

export function CustomerDisputesPage() {
  const disputes = usePageData(myDisputesQuery())
  const filters = useFilters('customer-disputes', { q: '', status: 'ALL' })
  const { q, status } = filters.values
  const found = useSearch(disputes.data, q, one => [
    one.orderNumber,
    one.organizationName,
    one.reasonCode,
    disputeReasonLabel(one.reasonCode),
    one.description,
  ])
  const shown = found.filter(one => status === 'ALL' || one.status.toUpperCase() === status)
  return (
    <AppScaffold title="النزاعات والشكاوى" onRefresh={disputes.reload}>
      <PageState of={disputes} errorTitle="تعذر تحميل النزاعات">
        {all => (
          <>
            <AppCommerceHero title="نزاعاتي" icon={GavelIcon} className="mb-3">
              <AppHeroFigures
                figures={[
                  [all.length, 'الإجمالي'],
                  [all.filter(one => isInStage('open', one.status)).length, 'مفتوحة'],
                  [all.filter(one => isInStage('review', one.status)).length, 'مراجعة'],
                  [all.filter(one => isInStage('ended', one.status)).length, 'مغلقة'],
                ]}
              />
            </AppCommerceHero>
            <FilterBar filters={filters} hint="بحث برقم الطلب أو المتجر أو سبب النزاع" found={shown.length}>
              <FilterChips label="الحالة" choices={statuses} {...filters.field('status')} />
            </FilterBar>
            <AppList
              label="النزاعات"
              rows={shown}
              keyOf={one => one.publicId}
              cardHeight={100}
              card={one => (
                <CaseCard
                  of={one}
                  icon={GavelIcon}
                  title={disputeReasonLabel(one.subject) || `نزاع على الطلب ${one.orderNumber}`}
                  text={one.description}
                  href={caseRoutes.dispute(one.publicId)}
                />
              )}
              empty={
                <AppEmptyState
                  icon={ShieldIcon}
                  title="لا توجد نزاعات مطابقة"
                  message="يمكنك فتح نزاع من صفحة تفاصيل الطلب عند وجود مشكلة تحتاج مراجعة."
                />
              }
            />
          </>
        )}
      </PageState>
    </AppScaffold>
  )
}
