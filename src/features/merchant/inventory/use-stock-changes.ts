import { useState } from 'react'
import { ApiException } from '@/core/http/api-exception'
import { followUp } from '@/core/saving/write-or-confirm'
import { within } from '@/core/time/within'
import { type AdjustmentType, merchantInventoryRepository } from '@/data/merchant/inventory/inventory-repository'
import type { TypedNotes } from '@/data/merchant/inventory/movement-labels'
import {
  branchNameOf,
  freeOf,
  listingAvailability,
  listingIn,
  transferDestinations,
} from '@/data/merchant/inventory/stock-rules'
import { belowReserved, StockWriter } from '@/data/merchant/inventory/stock-writer'
import type { MerchantListingModel as Listing } from '@/data/merchant/listings/merchant-listing'
import { merchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { failureMessage } from '@/data/query/run-write'
import { askStockChange } from '@/features/shared/stock/stock-dialog'
import { useAction } from '@/shell/saving/use-action'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import { allOf, number } from '@/ui/fields/checks'
import { useListingRights } from '../listings/use-listing-rights'
import type { StockList } from './use-stock-list'

const adjustments = {
  IN: { title: 'إضافة كمية للمخزون', submitLabel: 'إضافة', done: 'تمت إضافة الكمية للمخزون' },
  OUT: { title: 'صرف كمية من المخزون', submitLabel: 'صرف', done: 'تم صرف الكمية من المخزون' },
  DAMAGED: { title: 'تسجيل كمية تالفة', submitLabel: 'تسجيل تالف', done: 'تم تسجيل التالف', danger: true },
}

const lookIn = 'سجل الحركات'

function friendlyInventoryError(reason: string, error: unknown) {
  if (error instanceof ApiException && error.statusCode === 403) return 'ليس لديك صلاحية تنفيذ هذه العملية.'
  if (/organization|مؤسسة/i.test(reason)) return 'تعذر تحديد مؤسسة التاجر. سجّل الدخول مجددًا وحاول مرة أخرى.'
  return failureMessage(error, 'تعذر تنفيذ عملية المخزون. حاول مرة أخرى.', lookIn)
}

const about = (listing: Listing) => ({
  item: {
    name: listing.title,
    stock: `المخزون: ${listing.availableQuantity} • المتاح: ${freeOf(listing)} • الفرع: ${branchNameOf(listing)}`,
  },
  failed: friendlyInventoryError,
  lookIn,
})

const freeHelp = (listing: Listing) => `المتاح للبيع: ${freeOf(listing)}`

export type StockChanges = ReturnType<typeof useStockChanges>

/**
 * Customers cannot buy stock whose part is not published, or not approved. Says so, and publishes it for whoever may
 * where that helps.
 */
function useSaleOffer() {
  const rights = useListingRights()
  const publish = useAction(
    (id: string, before: string) => merchantListingsRepository.updateListingStatus(id, 'ACTIVE', before),
    { done: 'تم نشر المنتج', failed: 'تعذر نشر المنتج: ', lookIn: 'قائمة المنتجات' },
  )
  return async (listing: Listing | undefined) => {
    if (!listing) return
    const lacksApproval = (listing.isRejected && 'مرفوض') || (listing.isUnderReview && 'قيد المراجعة')
    if (listing.isCurrentlyPublished && !lacksApproval) return
    const label = lacksApproval || listingAvailability(listing).label
    const message = `الكمية في المخزون، لكن المنتج في ${branchNameOf(listing)} «${label}»، فلا يستطيع العملاء شراءه.`
    if (lacksApproval || !rights.manages(listing)) return showSnack(message)
    if (await confirm({ title: 'المنتج غير معروض للبيع', message, confirmLabel: 'نشر المنتج', cancelLabel: 'لاحقًا' }))
      await publish.run(listing.id, listing.normalizedStatus)
  }
}

/** The dialogs that change a listing's stock, and the notes typed in them that the server does not keep. */
export function useStockChanges({ lines, movements, allBranches }: StockList) {
  const [notes, setNotes] = useState<TypedNotes>({ damageNotes: new Map(), stocktakeNotes: new Map() })
  const remember = (kind: keyof TypedNotes, signature: string, note: string) =>
    setNotes(now => ({ ...now, [kind]: new Map(now[kind]).set(signature, note) }))
  const offerSale = useSaleOffer()
  const writerOf = (listing: Listing) =>
    new StockWriter(merchantInventoryRepository, merchantListingsRepository, listing, {
      line: lines.get(listing.id),
      movements,
    })

  async function adjust(listing: Listing, type: AdjustmentType) {
    const writer = writerOf(listing)
    const isDone = await askStockChange({
      ...about(listing),
      ...adjustments[type],
      quantity:
        type === 'IN'
          ? {}
          : { help: freeHelp(listing), check: number({ above: 0, whole: true, max: freeOf(listing) }) },
      note: { label: 'ملاحظة الحركة' },
      sending: 'جارٍ حفظ حركة المخزون...',
      async send({ quantity, note }) {
        const signature = await writer.adjust(type, quantity, note)
        if (type === 'DAMAGED') remember('damageNotes', signature, note || 'تسجيل تالف من المخزون')
      },
    })
    // Set so when it ran out, it stays so by itself.
    if (isDone && type === 'IN' && listing.isOutOfStock) await offerSale(listing)
  }

  async function transfer(listing: Listing) {
    const writer = writerOf(listing)
    const arrived: Listing[] = []
    const hasMoved = await askStockChange({
      ...about(listing),
      title: 'تحويل مخزون',
      choice: {
        label: 'الفرع المستلم',
        choices: transferDestinations(allBranches, listing),
        missing: 'اختر الفرع الوجهة',
        empty: 'لا يمكن التحويل إلى نفس الفرع',
      },
      quantity: {
        help: freeHelp(listing),
        check: allOf(
          () => !freeOf(listing) && 'لا توجد كمية متاحة للتحويل',
          number({ above: 0, message: 'كمية التحويل يجب أن تكون أكبر من صفر' }),
          number({ whole: true }),
          number({ max: freeOf(listing), message: 'الكمية غير كافية في الفرع المصدر' }),
        ),
      },
      note: { label: 'ملاحظة التحويل' },
      submitLabel: 'تحويل',
      done: 'تم تحويل المخزون بنجاح',
      async send({ choice, quantity, note }) {
        await writer.transfer(choice, quantity, note)
        const branch = allBranches.find(one => one.value === choice)
        const look = async () => {
          const there = listingIn(
            branch,
            listing,
            await merchantListingsRepository.getMyListings({ forceRefresh: true }),
          )
          if (there) arrived.push(there)
        }
        // The parts have moved: whoever moved them need not wait long for what may follow.
        await followUp(within(5000, look()))
      },
    })
    if (hasMoved) await offerSale(arrived.at(-1))
  }

  async function stocktake(listing: Listing) {
    const writer = writerOf(listing)
    let counted = 0
    const isDone = await askStockChange({
      ...about(listing),
      title: 'اعتماد جرد المنتج',
      quantity: {
        label: 'الكمية الفعلية بعد الجرد',
        initial: listing.availableQuantity,
        check: allOf(
          number({ min: 0, whole: true }),
          number({ min: listing.reservedQuantity, message: belowReserved }),
        ),
      },
      note: { label: 'ملاحظة الجرد', initial: 'تسوية جرد' },
      submitLabel: 'اعتماد',
      sending: 'جارٍ حفظ نتيجة الجرد...',
      done: 'تم اعتماد نتيجة الجرد وتسوية الكمية',
      async send({ quantity, note }) {
        remember('stocktakeNotes', await writer.count(quantity), note || 'تسوية جرد')
        counted = quantity
      },
    })
    if (isDone && counted > listing.reservedQuantity && listing.isOutOfStock) await offerSale(listing)
  }

  return { notes, adjust, transfer, stocktake }
}
