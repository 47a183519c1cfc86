import { first, firstText, isMap, type JsonMap, toCode, toNumber, toText, toTruth } from '@/core/read/read'
import { isPaidStatus, paymentStateOf } from './payment-state'

export interface CancelReason {
  code: string
  label: string
}

const usualReasons: readonly CancelReason[] = [
  { code: 'CUSTOMER_CHANGED_MIND', label: 'غيرت رأيي' },
  { code: 'WRONG_ITEM', label: 'اخترت قطعة غير مناسبة' },
  { code: 'FOUND_BETTER_PRICE', label: 'وجدت سعرًا أفضل' },
  { code: 'DELIVERY_TOO_LATE', label: 'موعد التوصيل غير مناسب' },
  { code: 'PAYMENT_ISSUE', label: 'مشكلة في الدفع' },
  { code: 'OTHER', label: 'سبب آخر' },
]

const usualPolicies = [
  'يمكن الإلغاء قبل دخول الطلب في مرحلة التجهيز أو التوصيل.',
  'إن كان دفعك مؤكدًا فيُعاد إليك حسب طريقة الدفع.',
  'بعد الإلغاء لا يمكن إعادة فتح الطلب نفسه، ويمكنك أن تطلب من جديد.',
]

const listOr = <Item>(value: unknown, read: (item: unknown) => Item, otherwise: readonly Item[]) =>
  Array.isArray(value) && value.length ? value.map(read) : otherwise

const readReason = (value: unknown): CancelReason => {
  const reason = isMap(value) ? value : {}
  return { code: firstText(reason, 'code') || 'OTHER', label: firstText(reason, 'label') || 'سبب آخر' }
}

/** Whether an order can be cancelled now, and what the customer should know before. */
export type CancellationOptions = ReturnType<typeof readOptions>

function readOptions(map: JsonMap) {
  return {
    canCancel: toTruth(map.canCancel) === true,
    orderNumber: firstText(map, 'orderNumber', 'id'),
    merchantName: firstText(map, 'merchantName') || 'المتجر',
    message: firstText(map, 'message', 'reason') || 'يتم تحديد إمكانية الإلغاء حسب حالة الطلب الحالية وسياسة المتجر.',
    status: toText(first(map, 'status')),
    paymentStatus: firstText(map, 'paymentStatus'),
    total: toNumber(map.total) ?? 0,
    currency: firstText(map, 'currency') || 'YER',
    reasons: listOr(map.reasons, readReason, usualReasons),
    policies: listOr(map.policies, toText, usualPolicies),
  }
}

export const CancellationOptions = { fromMap: readOptions }

/** What was transferred to the store's own account comes back by nobody else. */
export const askForTransfer = 'إن كنت قد حوّلت المبلغ فاطلب من المتجر إعادته.'

/** Asked before an order is cancelled. Who may have transferred money that nobody has confirmed reads it here. */
export function cancellingQuestion(orderNumber: string, paymentStatus: string) {
  const mayBeWithStore = !isPaidStatus(paymentStatus) && toCode(paymentStatus) !== 'PENDING_COD'
  return `سيتم إلغاء الطلب ${orderNumber} وإبلاغ المتجر. ${mayBeWithStore ? `${askForTransfer} ` : ''}هل تريد المتابعة؟`
}

/** What becomes of the money. */
export function refundText(paymentStatus: string) {
  if (isPaidStatus(paymentStatus)) {
    return 'يُعاد إليك ما دفعته حسب طريقة الدفع وسياسة المتجر.'
  }
  if (toCode(paymentStatus) === 'PENDING_COD') return 'لم تدفع بعد، فلا شيء يُعاد إليك.'
  return paymentStateOf(paymentStatus) === 'PENDING_REVIEW'
    ? `ستتوقف مراجعة سندك. ${askForTransfer}`
    : `لا يوجد مبلغ مدفوع مؤكد. ${askForTransfer}`
}
