import { counted } from '@/core/format/counted'
import type { Address } from '@/core/routes/address'
import type { MerchantListingModel as Listing } from '@/data/merchant/listings/merchant-listing'
import { merchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { useBranchScope, useMay } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { confirm } from '@/ui/dialogs/confirm'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import PublishIcon from '~icons/material-symbols/publish-rounded'
import { figure, republish } from './hub-rules'

const stats: [label: string, counts: (listing: Listing) => boolean][] = [
  ['كل المنتجات', () => true],
  ['منشور الآن', listing => listing.isCurrentlyPublished],
  ['مسودة', listing => listing.isDraft],
  ['مؤرشف', listing => listing.isArchived],
  ['منخفض المخزون', listing => listing.needsStockAttention],
]

export function ProductStats({ listings, href }: { listings: Listing[]; href?: Address }) {
  const mayManage = useMay('merchant.products.manage')
  const scope = useBranchScope(undefined)
  const oncePublished = listings.filter(listing => listing.isArchived && listing.publishedAt).length
  const restorable = listings.filter(
    listing => mayManage && listing.isRestorableArchived && scope.manages(...listing.branchScopeIds),
  )
  const restore = useAction(
    (ids: string[]) => republish(ids, id => merchantListingsRepository.updateListingStatus(id, 'ACTIVE')),
    { done: outcome => outcome },
  )

  async function restoreArchivedListings() {
    const message = `سيظهر للعملاء من جديد ${counted(restorable.length, 'منتج مؤرشف', 'منتجات مؤرشفة')}. ما حذفته من منتجاتك مؤرشف أيضًا ويعود للبيع. هل تريد المتابعة؟`
    if (await confirm({ title: 'إعادة نشر المنتجات', message, confirmLabel: 'إعادة النشر' }))
      await restore.run(restorable.map(listing => listing.id))
  }

  return (
    <AppPanel title="حالة المنتجات والمخزون" icon={BoxIcon} stack>
      <dl className="grid grid-cols-[repeat(auto-fit,minmax(3.75rem,1fr))] gap-1 text-center">
        {stats.map(([label, counts]) => (
          <div key={label} className="flex flex-col-reverse justify-end">
            <dt className="text-xs text-muted">{label}</dt>
            <dd className="text-xl font-bold">{figure(listings.filter(counts).length)}</dd>
          </div>
        ))}
      </dl>
      {oncePublished > 0 && (
        <div className="flex flex-wrap items-center gap-2 rounded-field bg-accent-soft/50 p-3">
          <p className="flex-[1_1_20rem] text-sm">
            {`لا يرى العملاء ${counted(oncePublished, 'منتجًا نشرته من قبل وهو الآن', 'منتجات نشرتها من قبل وهي الآن')} في الأرشيف.`}
          </p>
          {href && <AppButton small outlined label="فتح المنتجات" href={href} />}
          {restorable.length > 0 && (
            <AppButton
              small
              icon={PublishIcon}
              label={restore.busy ? 'جارٍ النشر...' : `إعادة نشر ${restorable.length}`}
              busy={restore.busy}
              onPress={restoreArchivedListings}
            />
          )}
        </div>
      )}
    </AppPanel>
  )
}
