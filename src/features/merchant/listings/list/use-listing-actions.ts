import { addressOf } from '@/core/routes/address'
import { applyCachedStatus } from '@/data/merchant/listings/listings-queries'
import type { MerchantListingModel as Listing } from '@/data/merchant/listings/merchant-listing'
import { merchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { useAction } from '@/shell/saving/use-action'
import { confirm } from '@/ui/dialogs/confirm'
import type { RowActions } from '@/ui/lists/app-actions'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import EditIcon from '~icons/material-symbols/edit-outline-rounded'
import DetailsIcon from '~icons/material-symbols/visibility-outline-rounded'
import { detailsAddress, reservedNote } from '../listing-parts'
import { useListingRights } from '../use-listing-rights'

const changed = {
  ACTIVE: 'تم تنشيط المنتج',
  PAUSED: 'تم إيقاف المنتج مؤقتًا',
  OUT_OF_STOCK: 'تم تحديد المنتج كنفد من المخزون',
  DRAFT: 'تمت إعادة المنتج كمسودة',
}
type Status = keyof typeof changed

const soldOut = {
  title: 'تحديد كنفد من المخزون',
  message: 'هل تريد تحديد هذا المنتج كنفد من المخزون؟',
  danger: true,
}

function stepsFrom(status: string): Partial<Record<Status, string>> {
  if (status === 'ACTIVE') return { PAUSED: 'إيقاف مؤقت', OUT_OF_STOCK: 'نفد المخزون' }
  if (status === 'PAUSED' || status === 'OUT_OF_STOCK') return { ACTIVE: 'تنشيط' }
  if (status === 'ARCHIVED') return { DRAFT: 'استعادة كمسودة', ACTIVE: 'استعادة كنشط' }
  return { ACTIVE: 'نشر المنتج' }
}

async function setStatus(id: string, status: string, before: string) {
  await merchantListingsRepository.updateListingStatus(id, status, before)
  applyCachedStatus([id], status)
}

/** What can be done with each listing of the list. */
export function useListingActions() {
  const rights = useListingRights()
  const change = useAction((id: string, status: Status, before: string) => setStatus(id, status, before), {
    done: (_result, _id, status) => changed[status],
    failed: 'تعذر تحديث الحالة: ',
    lookIn: 'قائمة المنتجات',
  })
  const archive = useAction((id: string, before: string) => setStatus(id, 'ARCHIVED', before), {
    done: 'تم حذف المنتج، وبقي في الأرشيف',
    failed: 'تعذر حذف المنتج: ',
    lookIn: 'قائمة المنتجات',
  })

  async function changeStatus({ id, normalizedStatus }: Listing, status: Status) {
    if (status !== 'OUT_OF_STOCK' || (await confirm(soldOut))) await change.run(id, status, normalizedStatus)
  }

  async function deleteProduct(listing: Listing) {
    const { id, title, normalizedStatus } = listing
    const message = `هل تريد حذف المنتج "${title}"؟\nسيتم إخفاؤه عن العملاء وأرشفته حتى لا تتأثر الطلبات السابقة.${reservedNote(listing)}`
    if (await confirm({ title: 'حذف المنتج', message, confirmLabel: 'حذف', danger: true }))
      await archive.run(id, normalizedStatus)
  }

  return (listing: Listing): RowActions => {
    const { id } = listing
    if (!rights.manages(listing)) return []
    return [
      { label: 'تعديل', icon: EditIcon, href: addressOf('/merchant/listings/:id/edit', { id }) },
      ...Object.entries(stepsFrom(listing.normalizedStatus)).map(([status, label]) => ({
        label,
        danger: status === 'OUT_OF_STOCK',
        busy: change.busyWith(id),
        onPress: () => changeStatus(listing, status as Status),
      })),
      { label: 'عرض التفاصيل', icon: DetailsIcon, href: detailsAddress(listing) },
      !listing.isArchived && {
        label: 'حذف المنتج',
        icon: DeleteIcon,
        danger: true,
        busy: archive.busyWith(id),
        onPress: () => deleteProduct(listing),
      },
    ]
  }
}
