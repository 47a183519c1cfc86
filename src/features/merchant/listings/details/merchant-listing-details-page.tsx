import { counted } from '@/core/format/counted'
import { addressOf } from '@/core/routes/address'
import { formatDate } from '@/core/time/time'
import { listingDetailsQuery } from '@/data/merchant/listings/listings-queries'
import type { MerchantListingModel as Listing } from '@/data/merchant/listings/merchant-listing'
import { merchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { merchantMoney } from '@/data/merchant/merchant-money'
import { ListingPicture } from '@/features/shared/listings/listing-picture'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList, type AppCardStatusProps } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppActions } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'
import EditIcon from '~icons/material-symbols/edit-outline-rounded'
import { ListingCodes, reservedNote } from '../listing-parts'
import { useListingRights } from '../use-listing-rights'

function statusOf(listing: Listing): AppCardStatusProps {
  if (listing.isCurrentlyPublished) return { label: 'منشور', tone: 'success' }
  if (listing.isPaused) return { label: 'متوقف مؤقتاً', tone: 'warning' }
  if (listing.isArchived) return { label: 'مؤرشف', tone: 'neutral' }
  if (listing.isOutOfStock || listing.availableQuantity <= 0) return { label: 'نفد المخزون', tone: 'error' }
  return { label: 'مسودة', tone: 'info' }
}

function approvalOf(listing: Listing): AppCardStatusProps {
  if (listing.isUnderReview) return { label: 'قيد المراجعة', tone: 'info' }
  if (listing.isRejected) return { label: 'مرفوض', tone: 'error' }
  if (listing.normalizedApprovalStatus.includes('APPROVED')) return { label: 'مقبول', tone: 'success' }
  return { label: listing.approvalStatus || 'غير محدد', tone: 'neutral' }
}

const conditions = new Map([
  ['USED', 'مستعملة'],
  ['REFURBISHED', 'مجددة'],
])
const switched = (on: boolean) => (on ? 'مفعّل' : 'غير مفعّل')

export function MerchantListingDetailsPage({ id }: { id: string }) {
  const page = usePageData(listingDetailsQuery(id))
  const rights = useListingRights()
  return (
    <DashboardShell
      sections
      title="تفاصيل المنتج"
      subtitle="بيانات المنتج، الصور، المخزون، والعمليات"
      onRefresh={page.reload}
    >
      <PageState of={page} errorTitle="تعذر تحميل المنتج">
        {listing => (
          <>
            <AppCard className="flex flex-wrap items-center justify-between gap-4">
              <div className="flex min-w-0 flex-[1_1_20rem] gap-4">
                <ListingPicture source={listing.imageUrl} size="size-28" />
                <div className="grid min-w-0 content-start gap-1.5">
                  <h2 className="text-lg leading-snug font-bold">{isolate(listing.title)}</h2>
                  <ListingCodes listing={listing} />
                  <AppCardStatusList items={[statusOf(listing), approvalOf(listing)]} />
                </div>
              </div>
              {rights.manages(listing) && <Actions listing={listing} />}
            </AppCard>
            {listing.isRejected && (
              <AppNotice tone="warning" actionLabel="التواصل مع الدعم" actionHref="/help-center">
                <p className="font-bold">{isolate(listing.approvalRejectionReason || 'رُفض هذا المنتج.')}</p>
                لا يراه العملاء. صحّحه ثم اطلب من الدعم مراجعته.
              </AppNotice>
            )}
            <Figures listing={listing} />
            {listing.imageUrls.length > 1 && (
              <AppPanel title="صور المنتج">
                <div className="flex flex-wrap gap-2.5 pt-2">
                  {listing.imageUrls.map((url, index) => (
                    <ListingPicture key={url} source={url} size="size-24" alt={`صورة ${index + 1}`} />
                  ))}
                </div>
              </AppPanel>
            )}
            <AppPanel title="معلومات المنتج">
              <AppFacts
                blank="-"
                facts={[
                  ['الفئة', listing.categoryName],
                  ['العلامة', listing.partBrandName],
                  ['الفرع', listing.branchName],
                  ['المدينة', listing.cityName],
                  ['حالة القطعة', conditions.get(listing.condition.toUpperCase()) ?? 'جديدة'],
                  ['حالة الموافقة', approvalOf(listing).label],
                  ifAny('سبب الرفض', listing.approvalRejectionReason),
                  ['التوافق', listing.compatibilityText ?? 'لم يحدد توافق السيارات'],
                  ['الوصف', listing.description],
                ]}
              />
            </AppPanel>
            <AppPanel title="خيارات البيع والتشغيل">
              <AppFacts
                facts={[
                  ['الاستلام', switched(listing.supportsPickup)],
                  ['التوصيل', switched(listing.supportsDelivery)],
                  ['تاريخ الإنتاج', formatDate(listing.productionDate, 'yyyy-MM-dd')],
                  ['تاريخ الانتهاء', formatDate(listing.expiryDate, 'yyyy-MM-dd')],
                ]}
              />
            </AppPanel>
          </>
        )}
      </PageState>
    </DashboardShell>
  )
}

function Figures({ listing }: { listing: Listing }) {
  const { salePrice, warrantyDays, currency } = listing
  const figures = {
    السعر: merchantMoney(listing.unitPrice, currency),
    التخفيض: salePrice === null ? '-' : `إلى ${merchantMoney(salePrice, currency)}`,
    المخزون: counted(listing.availableQuantity, 'قطعة', 'قطع'),
    محجوز: listing.reservedQuantity,
    'أقل طلب': listing.minOrderQuantity,
    الضمان: warrantyDays === null ? '-' : counted(warrantyDays, 'يوم', 'أيام'),
  }
  return (
    <AppCard className="@container">
      <dl className="grid grid-cols-3 gap-3 @3xl:grid-cols-6">
        {Object.entries(figures).map(([label, value]) => (
          <div key={label} className="min-w-0">
            <dt className="text-sm text-muted">{label}</dt>
            <dd className="font-bold">{isolate(value)}</dd>
          </div>
        ))}
      </dl>
    </AppCard>
  )
}

function Actions({ listing }: { listing: Listing }) {
  const { id } = listing
  const change = useAction(
    (status: string) => merchantListingsRepository.updateListingStatus(id, status, listing.normalizedStatus),
    { done: 'تم تحديث حالة المنتج', failed: 'تعذر تحديث الحالة: ', lookIn: 'قائمة المنتجات' },
  )
  const step = (label: string, status: string, onPress: () => unknown = () => change.run(status)) => ({
    label,
    busy: change.busyWith(status),
    onPress: () => change.busy || onPress(),
  })

  async function archive() {
    const message = `سيتم إخفاء المنتج من المتجر. يمكن إعادته للنشر لاحقًا.${reservedNote(listing)}`
    if (await confirm({ title: 'تأكيد الأرشفة', message, confirmLabel: 'أرشفة', danger: true }))
      await change.run('ARCHIVED')
  }

  return (
    <section aria-label="إجراءات المنتج">
      <AppActions
        shown={4}
        actions={[
          { label: 'تعديل', icon: EditIcon, href: addressOf('/merchant/listings/:id/edit', { id }) },
          !listing.isCurrentlyPublished && step('نشر', 'ACTIVE'),
          !listing.isPaused && step('إيقاف', 'PAUSED'),
          !listing.isArchived && { ...step('أرشفة', 'ARCHIVED', archive), danger: true },
        ]}
      />
    </section>
  )
}
