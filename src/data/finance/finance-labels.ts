/*
 * Turns the codes that finance records carry into what a person reads: a status, a kind of entry,
 * a way to pay, a sum or a date. A raw status first goes through `normalizeStatus`, and both its
 * label and its tone are chosen from that result. A code without a label falls through to the code
 * itself or, for a way to pay, to `methodName`.
 */
import { formatMoney } from '@/core/format/number'
import { lookUp } from '@/core/texts/labels'
import { formatDate } from '@/core/time/time'
import { methodName } from '@/data/payments/method-name'

type Words = Readonly<Record<string, string>>

export const financeMoney = (amount: number) => formatMoney(amount, 'ر.ي')
export const dateTimeText = (date: Date | null) => (date ? formatDate(date, 'yyyy-MM-dd HH:mm') : '')

// Tested in this order, by containment: "UNPAID" must be met before "PAID".
const statusGroups: [contains: RegExp, status: string][] = [
  [/PENDING_REVIEW|UNDER_REVIEW/, 'PENDING_REVIEW'],
  [/REQUESTED|PENDING|UNPAID|NOT_PAID/, 'PENDING'],
  [/CONFIRMED|APPROVED/, 'APPROVED'],
  [/REJECTED/, 'REJECTED'],
  [/REFUNDED/, 'REFUNDED'],
  [/PAID|SETTLED|COMPLETED/, 'PAID'],
  [/FAILED|CANCEL/, 'FAILED'],
]

export function normalizeStatus(sent: string) {
  const code = sent.toUpperCase()
  // The first group that matches wins: APPROVED_NOT_PAID is PENDING, since NOT_PAID is tested
  // before APPROVED. A code that fits no group is kept in capitals, so on_hold becomes ON_HOLD,
  // and an empty one becomes UNKNOWN.
  return statusGroups.find(([contains]) => contains.test(code))?.[1] ?? (code || 'UNKNOWN')
}

const statuses: Words = {
  PENDING: 'معلق',
  PENDING_REVIEW: 'بانتظار المراجعة',
  APPROVED: 'معتمد',
  PAID: 'مدفوع',
  REJECTED: 'مرفوض',
  REFUNDED: 'مسترد',
  FAILED: 'فاشل',
  POSTED: 'مرحّل',
  UNKNOWN: 'غير محدد',
}

/** Of a normalised status. */
export const financeStatusLabel = (status: string) => lookUp(statuses, status) ?? status

/**
 * Expects a normalised status, since the comparisons are exact. PENDING_REVIEW gets the tone of
 * PENDING through the shared prefix; REFUNDED, POSTED and unfamiliar statuses end as primary.
 */
export function statusTone(status: string) {
  if (status === 'APPROVED' || status === 'PAID') return 'success'
  if (status === 'REJECTED' || status === 'FAILED') return 'error'
  return status.startsWith('PENDING') ? 'warning' : 'primary'
}

const codes: Words = {
  BANK_TRANSFER: 'تحويل بنكي',
  BANK_TRANSFER_MANUAL: 'تحويل بنكي',
  WALLET: 'محفظة إلكترونية',
  WALLET_TRANSFER_MANUAL: 'محفظة إلكترونية',
  BRN_WALLET: 'محفظة برنتوفا',
  CASH_ON_DELIVERY: 'الدفع عند التوصيل',
  CASH_ON_PICKUP: 'الدفع عند الاستلام',
  ORDER_PAYMENT: 'دفع طلب',
  BALANCE_RELEASE: 'إتاحة رصيد',
  REFUND: 'استرداد',
  SETTLEMENT: 'تسوية',
  BALANCE: 'رصيد',
  IN: 'وارد',
  OUT: 'صادر',
  CREDIT: 'دائن',
  DEBIT: 'مدين',
  MERCHANT: 'متجر',
  WORKSHOP: 'ورشة',
  WAREHOUSE: 'مستودع',
}

/** An entry's source, a direction or a kind of provider; anything else as it came. */
export const codeLabel = (code: string) => lookUp(codes, code) || code

/** Of a way to pay. */
export const methodLabel = (code: string) => lookUp(codes, code) || methodName(code)

export const operationTypeLabels = {
  payment: 'مدفوعات',
  refund: 'استردادات',
  settlement: 'تسويات',
  ledger: 'قيود محاسبية',
  balance: 'أرصدة',
}

export const providerTypeLabels = { store: 'متاجر', workshop: 'ورش', warehouse: 'مستودعات', unknown: 'غير محدد' }
