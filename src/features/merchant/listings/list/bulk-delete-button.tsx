import { counted } from '@/core/format/counted'
import { applyCachedStatus } from '@/data/merchant/listings/listings-queries'
import type { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import { merchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { useAction } from '@/shell/saving/use-action'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import { AppActions } from '@/ui/lists/app-actions'
import SweepIcon from '~icons/material-symbols/delete-sweep-outline-rounded'
import { reservedNote } from '../listing-parts'
import { useListingRights } from '../use-listing-rights'
import { type ListingFilters, statusFilters } from './listing-filters'

async function archiveAll(ids: string[]) {
  const archived = await merchantListingsRepository.archiveListings(ids)
  applyCachedStatus(archived, 'ARCHIVED')
  const failed = ids.length - archived.length
  // Said here, so that it also reaches somebody who left the page during a long run.
  if (failed)
    showSnack(`تم حذف ${counted(archived.length, 'منتج', 'منتجات')} وتعذر حذف ${counted(failed, 'منتج', 'منتجات')}`, {
      tone: 'danger',
    })
  else showSnack(`تم حذف ${counted(archived.length, 'منتج', 'منتجات')} حسب الفلترة الحالية`, { tone: 'success' })
}

export function BulkDeleteButton({
  visible,
  filters,
}: {
  visible: readonly MerchantListingModel[]
  filters: ListingFilters
}) {
  const rights = useListingRights()
  const archive = useAction(archiveAll, { lookIn: 'قائمة المنتجات' })
  const deleted = visible.filter(listing => !listing.isArchived && rights.manages(listing))
  const ids = deleted.map(({ id }) => id)
  if (!ids.length) return null

  async function askAndDelete() {
    const { sheet, bulk = sheet } = statusFilters[filters.status]
    const message = [
      `سيتم حذف ${counted(ids.length, 'منتج ظاهر حسب', 'منتجات ظاهرة حسب')} الفلترة الحالية فقط.`,
      `الفلتر: ${bulk}`,
      ...(filters.q.trim() ? [`البحث: ${filters.q.trim()}`] : []),
      '',
      'لن يتم حذف المنتجات خارج نتيجة الفلترة الحالية.',
    ].join('\n')
    const question = { title: 'حذف المنتجات حسب الفلترة', confirmLabel: 'حذف حسب الفلترة', danger: true }
    if (await confirm({ ...question, message: message + reservedNote(...deleted) })) await archive.run(ids)
  }

  const label = `حذف حسب الفلترة (${ids.length})`
  return (
    <div title="يحذف المنتجات الظاهرة فقط حسب البحث والفلترة الحالية">
      <AppActions
        shown={0}
        actions={[{ label, icon: SweepIcon, danger: true, busy: archive.busy, onPress: askAndDelete }]}
      />
    </div>
  )
}
