import { lookUp } from '@/core/texts/labels'
import { methodLabel } from '@/data/finance/finance-labels'
import { isPaidStatus, paymentStateOf } from '@/data/orders/payment-state'
import type { AppCardStatusTone } from '@/ui/cards/app-card-details'
import type { AdminOrder } from './admin-order'
import { orderMoney } from './order-status'

type Look = { label: string; tone: AppCardStatusTone }

const looks: Record<string, Look> = {
  PAID: { label: 'مدفوع', tone: 'success' },
  UNPAID: { label: 'لم يُدفع', tone: 'error' },
  WAITING_PROOF: { label: 'لم يُدفع', tone: 'error' },
  PENDING_REVIEW: { label: 'السند قيد المراجعة', tone: 'warning' },
  REJECTED: { label: 'رُفض سند الدفع', tone: 'error' },
  REFUNDED: { label: 'أُعيد المبلغ', tone: 'neutral' },
  PARTIALLY_REFUNDED: { label: 'أُعيد بعض المبلغ', tone: 'neutral' },
  CANCELLED: { label: 'أُلغي الدفع', tone: 'neutral' },
}

const isCash = ({ paymentMethod, paymentStatus }: AdminOrder) =>
  /^(CASH|COD)|_COD$/.test(paymentMethod || paymentStatus)

/** Nothing where the server does not tell it. */
export function paymentLook(order: AdminOrder): Look | null {
  const state = order.paymentStatus && paymentStateOf(order.paymentStatus)
  if (!state) return null
  if (state === 'UNPAID' && isCash(order)) return { label: paymentMethodLabel(order) || 'يُدفع نقدًا', tone: 'neutral' }
  return lookUp(looks, state) ?? { label: order.paymentStatus, tone: 'neutral' }
}

export const paymentMethodLabel = ({ paymentMethod }: AdminOrder) => methodLabel(paymentMethod)

/** Of an order that some of its money went back from; the payment's own state tells when all of it did. */
export const refundedText = (order: AdminOrder) =>
  order.refunded > 0 ? `أُعيد منه للعميل ${orderMoney(order, order.refunded)}` : ''

/** What a coupon took off, and who pays it. */
export function discountText(order: AdminOrder) {
  const { discount, platformDiscount } = order
  if (discount <= 0) return ''
  const bearer =
    platformDiscount >= discount
      ? 'تتحمله المنصة'
      : platformDiscount > 0
        ? `تتحمل المنصة منه ${orderMoney(order, platformDiscount)}`
        : 'يتحمله المتجر'
  return `خصم ${orderMoney(order, discount)} ${bearer}`
}

/** What the customer has paid and not got back. */
const leftMoney = (order: AdminOrder) => orderMoney(order, (order.total ?? 0) - order.refunded)

/**
 * Calling off a paid order pays it back at once. Cash that an order brought at its door is with the store, and so is a
 * transfer that finance has not seen yet.
 */
export function callingOffWarning(order: AdminOrder) {
  const state = paymentStateOf(order.paymentStatus)
  if (isPaidStatus(order.paymentStatus) && !isCash(order))
    return `يعود إلى العميل ${leftMoney(order)}، ولا يمكن التراجع عن ذلك.`
  if (state === 'PENDING_REVIEW')
    return `يقول العميل إنه حوّل ثمن الطلب (${orderMoney(order)})، والإلغاء لا يعيده إليه ولا يمكن التراجع عنه.`
  return 'لا يمكن التراجع عن ذلك.'
}

export const payingBackWarning = (order: AdminOrder) =>
  `يُعاد للعميل ثمن ما أرجعه (${leftMoney(order)} على الأكثر)، ولا يمكن التراجع عن ذلك.`

const goesOn = ['CONFIRMED', 'PROCESSING', 'READY_FOR_PICKUP', 'OUT_FOR_DELIVERY', 'DELIVERED']

/** What to ask before an order goes on whose money has not been seen to come; else empty. */
export function unpaidWarning(order: AdminOrder, status: string) {
  const state = order.paymentStatus && paymentStateOf(order.paymentStatus)
  if (!state || !goesOn.includes(status)) return ''
  const sum = orderMoney(order)
  // With its delivery the cash counts as received, and the store is owed its share.
  if (isCash(order)) return state === 'UNPAID' && status === 'DELIVERED' ? `يُسجَّل بذلك أن العميل دفع ${sum} نقدًا.` : ''
  if (state === 'PENDING_REVIEW') return `لم تؤكد المالية بعد وصول ${sum} من العميل.`
  if (['UNPAID', 'WAITING_PROOF', 'REJECTED'].includes(state)) return `لم يدفع العميل ${sum} بعد.`
  return ''
}
