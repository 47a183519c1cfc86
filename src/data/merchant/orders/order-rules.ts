import { chargeLines } from '@/core/format/charges'
import { formatMoney } from '@/core/format/number'
import { toCode } from '@/core/read/read'
import { appAge, isSameLocalDay } from '@/core/time/time'
import type { MerchantOrderModel as Order } from './merchant-order'
import {
  fulfillmentLabel,
  orderStatusLabel,
  paymentStatusGroup,
  paymentStatusLabel,
  type StatusGroup,
  statusGroup,
} from './order-status'

const steps = new Map([
  ['PENDING', 'CONFIRMED'],
  ['CONFIRMED', 'PROCESSING'],
  ['PREPARING', 'READY_FOR_PICKUP'],
])

/** The code to send for the merchant's next step. A delivery goes on with its shipment, not with a step. */
export function nextOrderStatus(order: Order) {
  if (order.awaitsCustomer) return null
  if (order.status === 'READY_FOR_PICKUP' && !order.needsDelivery) return 'DELIVERED'
  return steps.get(order.status) ?? null
}

export const shouldOpenShipping = (order: Order) =>
  order.needsDelivery && ['READY_FOR_PICKUP', 'OUT_FOR_DELIVERY'].includes(order.status)

export function nextOrderActionLabel(order: Order) {
  if (order.awaitsCustomer) return 'بانتظار رد العميل'
  if (shouldOpenShipping(order)) return 'إدارة الشحن'
  const next = nextOrderStatus(order)
  if (next) return orderStatusLabel(next)
  return statusGroup(order.status) === 'CANCELLED' ? orderStatusLabel(order.status) : 'مكتمل'
}

/** Paid from the app's wallet, an order has no proof and needs none. */
export const isPaid = (order: Order) => paymentStatusGroup(order.paymentStatus) === 'PAID'

/** Whether its money came, though it may have been given back since. */
export const wasPaid = (order: Order) => isPaid(order) || paymentStatusGroup(order.paymentStatus) === 'REFUNDED'

/** All its money is with the customer again. A refund in part leaves the order as it is. */
export const isPaidBack = (order: Order) => toCode(order.paymentStatus) === 'REFUNDED'

/** What went back to the customer, all of it or the price of a part. */
export const paidBackOf = (order: Order) => (isPaidBack(order) ? order.total : order.refundedAmount)

/** What the platform pays of the discount. With a part that comes back, it takes back what it had paid of that part's. */
export function platformPaysOf({ merchantNet, platformDiscountShare, refundedAmount }: Order) {
  const paidForParts = merchantNet - platformDiscountShare
  const back = paidForParts > 0 ? Math.round((platformDiscountShare * refundedAmount) / paidForParts) : 0
  return platformDiscountShare - back
}

/** What the store earns with it: nothing where it was called off or paid back, less where a part came back. */
export const earnedNet = (order: Order) =>
  statusGroup(order.status) === 'CANCELLED' || isPaidBack(order)
    ? 0
    : Math.max(0, order.merchantNet - order.platformDiscountShare - order.refundedAmount + platformPaysOf(order))

/** What a store reads of an order whose receipts were all refused; else empty. It may be paid after it was handed over. */
export const refusedProofNote = (order: Order) =>
  order.requiresPaymentProof && order.areProofsRefused && !wasPaid(order) && statusGroup(order.status) !== 'CANCELLED'
    ? 'رُفض السند، وينتظر الطلب سندًا جديدًا من العميل.'
    : ''

export const awaitsProofReview = (order: Order) =>
  order.status === 'PENDING' &&
  !order.awaitsCustomer &&
  order.requiresPaymentProof &&
  !order.hasApprovedPaymentProof &&
  !isPaid(order)

/** What keeps the merchant from accepting an order that is paid by transfer. */
export function proofBlockReason(order: Order, review: { opened: boolean; confirmed: boolean }) {
  if (!awaitsProofReview(order)) return null
  if (!order.hasPaymentProof) return 'بانتظار سند الدفع'
  if (order.areProofsRefused) return 'بانتظار سند جديد'
  if (!review.opened) return 'افتح سند الدفع أولاً'
  return review.confirmed ? null : 'أكد مطابقة السند ووصول المبلغ'
}

/** What to tell a store that looks for a way to call off an order which it can no longer reject; else empty. */
export function cancellingAdvice(order: Order) {
  if (order.canReject || order.isFinal) return ''
  const asks = `راسل الدعم برقم الطلب ${order.orderNumber} وسبب الإلغاء. تبقى القطع محجوزة حتى يلغيه.`
  return order.status === 'OUT_FOR_DELIVERY'
    ? `خرج الطلب للتوصيل. سجّل أولًا «فشل» في «الشحن والتوصيل» إن لم تسجّله، ثم ${asks}`
    : `بدأ تجهيز الطلب، فلا يلغيه الآن إلا الدعم. ${asks}`
}

/** What to ask before the parts of an order are handed over whose transfer nobody has seen to come; else empty. */
export function unpaidWarning(order: Order) {
  if (!order.requiresPaymentProof || order.hasApprovedPaymentProof || wasPaid(order)) return ''
  const sum = formatMoney(order.total, order.currency)
  return paymentStatusGroup(order.paymentStatus) === 'PENDING_REVIEW'
    ? `لم تؤكد المالية بعد وصول ${sum} من العميل.`
    : `لم يدفع العميل ${sum} بعد.`
}

export const canAssignMerchantOrderToDriver = (order: Order) =>
  order.needsDelivery && ['CONFIRMED', 'PREPARING', 'READY_FOR_PICKUP'].includes(order.status)

const hour = 3_600_000
const patience: Partial<Record<StatusGroup, number>> = { NEW: hour / 2, PROCESSING: 2 * hour, READY: hour }

export const orderNeedsAttention = (order: Order, now: Date) =>
  appAge(order.createdAt, now) >= (patience[statusGroup(order.status)] ?? Number.POSITIVE_INFINITY)

export function matchesOrderAgeFilter(order: Order, filter: string, now: Date) {
  if (filter === 'LAST_HOUR') return order.createdAt !== null && appAge(order.createdAt, now) < hour
  if (filter === 'TODAY') return isSameLocalDay(order.createdAt, now)
  if (filter === 'NEEDS_ATTENTION') return orderNeedsAttention(order, now)
  return filter !== 'OLDER_24H' || appAge(order.createdAt, now) >= 24 * hour
}

const groupOrder: StatusGroup[] = ['NEW', 'PROCESSING', 'READY', 'COMPLETED', 'CANCELLED', 'ALL']

/** Open orders first, among them the overdue ones, and who has waited longest. Finished ones newest first. */
export function compareOrdersSmart(one: Order, other: Order, now: Date) {
  const by = (measure: (order: Order) => number | boolean) => Number(measure(one)) - Number(measure(other))
  return (
    by(order => order.isFinal) ||
    by(order => !orderNeedsAttention(order, now)) ||
    by(order => groupOrder.indexOf(statusGroup(order.status))) ||
    by(order => (order.createdAt?.getTime() ?? 0) * (order.isFinal ? -1 : 1))
  )
}

export const countGroup = (orders: readonly Order[], group: StatusGroup) =>
  orders.filter(order => statusGroup(order.status) === group).length

export function buildInvoiceText(order: Order) {
  const account = order.requiresPaymentProof && order.paymentDestination.compactLabel
  const separator = '---------------------'
  return [
    `فاتورة طلب ${order.orderNumber}`,
    `العميل: ${order.customerName}`,
    `الحالة: ${orderStatusLabel(order.status)}`,
    `طريقة التسليم: ${fulfillmentLabel(order.fulfillmentMethod)}`,
    `طريقة الدفع: ${order.paymentCollectionLabel}`,
    `حالة الدفع: ${paymentStatusLabel(order.paymentStatus)}`,
    ...(account ? [`${wasPaid(order) ? 'تم التحويل' : 'التحويل'} إلى: ${account}`] : []),
    separator,
    ...order.items.map(item => `${item.productName} ×${item.quantity} = ${formatMoney(item.total, order.currency)}`),
    separator,
    ...chargeLines({ ...order, discount: order.discountAmount }),
    `الإجمالي: ${formatMoney(order.total, order.currency)}`,
    '',
  ].join('\n')
}
