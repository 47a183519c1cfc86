/*
 * Words a payment for the customer in Arabic. Status and event codes go through lookup tables,
 * while the way of paying goes through a chain of rules that also weighs the receiving account and
 * the name sent by the server. The copied text joins both kinds of wording with the order number,
 * the amount and whatever is known of the account, one fact to a line.
 */
import { formatMoney } from '@/core/format/number'
import { labelIn, lookUp } from '@/core/texts/labels'
import { methodName } from '@/data/payments/method-name'
import type { CustomerPaymentSummary } from './payment-models'

type Words = Readonly<Record<string, string>>

const paid = 'مدفوع'
const inReview = 'قيد المراجعة'

const statuses: Words = {
  CONFIRMED: paid,
  PAID: paid,
  COMPLETED: paid,
  REFUNDED: 'مسترد',
  PARTIALLY_REFUNDED: 'مسترد جزئيًا',
  PENDING: 'بانتظار الدفع',
  WAITING_PROOF: 'بانتظار سند الدفع',
  STARTED: 'بانتظار الدفع',
  PENDING_COD: 'سيتم التحصيل عند الاستلام',
  UNDER_REVIEW: inReview,
  PENDING_REVIEW: inReview,
  REVIEW: inReview,
  FAILED: 'فشل الدفع',
  REJECTED: 'مرفوض',
  CANCELLED: 'ملغي',
  EXPIRED: 'منتهي',
  APPROVED: 'معتمد',
}

const events: Words = {
  PAYMENT_CREATED: 'إنشاء عملية الدفع',
  PAYMENT_PROOF_SUBMITTED: 'إرسال سند الدفع',
  PAYMENT_PROOF_APPROVED: 'اعتماد سند الدفع',
  PAYMENT_PROOF_REJECTED: 'رفض سند الدفع',
  PAYMENT_CONFIRMED: 'تأكيد الدفع',
  PAYMENT_WEBHOOK_PROCESSED: 'تحديث آلي من مزود الدفع',
  PAYMENT_RETRIED: 'إعادة محاولة الدفع',
  PAYMENT_FAILED: 'فشل الدفع',
  PAYMENT_CANCELLED: 'إلغاء الدفع',
  PAYMENT_REFUNDED: 'استرداد المبلغ',
}

const methods: Words = {
  BANK_TRANSFER: 'تحويل بنكي مسبق',
  BANK_TRANSFER_MANUAL: 'تحويل بنكي مسبق',
  WALLET: 'تحويل مسبق عبر محفظة إلكترونية',
  WALLET_TRANSFER_MANUAL: 'تحويل مسبق عبر محفظة إلكترونية',
  BRN_WALLET: 'محفظة برنتوفا',
}

/** Of a payment, a proof, an attempt or an event. */
export const paymentStatusLabel = (code: string) => labelIn(statuses, code)

export const paymentEventLabel = (code: string) => labelIn(events, code, 'تحديث دفع')

export function paymentMethodLabel(summary: CustomerPaymentSummary) {
  const method = summary.paymentMethod.trim().toUpperCase()
  const option = summary.paymentOptionCode.trim().toUpperCase()
  // An account counts as known by the destination itself or by the option code alone, so a summary
  // without a destination can still be one. This matters just for the cash methods below: "cod"
  // with a destination is worded as a transfer on delivery, without one as cash.
  const byAccount = summary.destination !== null || option.startsWith('MERCHANT_ACCOUNT_')
  if (method === 'CASH_ON_DELIVERY' || method === 'COD') {
    return byAccount ? 'تحويل بنكي/محفظة عند التوصيل' : 'الدفع نقدًا عند التوصيل'
  }
  if (method === 'CASH_ON_PICKUP' || method === 'CASH') {
    return byAccount ? 'تحويل بنكي/محفظة عند الاستلام من الفرع' : 'الدفع نقدًا عند الاستلام من الفرع'
  }
  const name = summary.paymentMethodName.trim()
  // The option is tried before the method as the narrower code. MERCHANT_ACCOUNT_3 is not in the
  // table, so BANK_TRANSFER as the method decides the words.
  const known = lookUp(methods, option) ?? lookUp(methods, method)
  // An empty result at any step passes on to the next: the server's name, the table, the bare
  // code, and last the text for an unspecified method.
  return (name && methodName(name)) || known || methodName(option || method) || 'غير محدد'
}

/** The payment as a message: to oneself while in the bank's app, or to who pays. */
export function paymentText(summary: CustomerPaymentSummary) {
  const { destination, resultMessage } = summary
  // Pairs of label and value; one whose value is null, undefined or empty yields no line, so a
  // missing destination drops all four.
  const lines: [string, string | null | undefined][] = [
    ['الجهة', destination?.providerName],
    ['اسم الحساب', destination?.accountName],
    ['رقم الحساب/المحفظة', destination?.accountIdentifier],
    ['IBAN', destination?.iban],
  ]
  return [
    `طلب رقم: ${summary.orderNumber}`,
    `حالة الدفع: ${paymentStatusLabel(summary.paymentStatus)}`,
    `طريقة الدفع: ${paymentMethodLabel(summary)}`,
    `المبلغ: ${formatMoney(summary.amount, summary.currency)}`,
    ...lines.flatMap(([label, value]) => (value ? [`${label}: ${value}`] : [])),
    ...(resultMessage.trim() ? [resultMessage] : []),
  ].join('\n')
}
