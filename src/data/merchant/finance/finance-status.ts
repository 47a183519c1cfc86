import { lookUp } from '@/core/texts/labels'

const aliases = new Map(
  Object.entries({
    PAID: ['PAYED', 'SETTLED'],
    CONFIRMED: ['SUCCESS', 'SUCCESSFUL', 'SUCCEEDED', 'CAPTURED', 'COMPLETED', 'COMPLETE'],
    PENDING: ['WAITING_PROOF'],
    CANCELLED: ['CANCELED'],
    REFUNDED: ['REFUND'],
    UNPAID: ['NOT_PAID', 'DUE'],
    PARTIALLY_PAID: ['PARTIAL'],
    COD: ['CASH_ON_DELIVERY', 'PENDING_COD'],
    FAILED: ['FAIL'],
    APPROVED: ['APPROVE'],
    REJECTED: ['REJECT'],
    ISSUED: ['ISSUE'],
    ACTIVE: ['OPEN'],
    FROZEN: ['FREEZED', 'BLOCKED'],
    CLOSED: ['CLOSE'],
    CREDIT: ['IN', 'DEPOSIT', 'SALE'],
    DEBIT: ['OUT', 'WITHDRAWAL', 'PAYOUT', 'COMMISSION'],
    HOLD: ['HELD', 'RESERVED'],
    RELEASE: ['RELEASED'],
  }).flatMap(([key, codes]) => codes.map(code => [code, key] as const)),
)

export function merchantFinanceStatusKey(status: string) {
  const code = status.trim().replace(/[- ]/g, '_').toUpperCase()
  return aliases.get(code) ?? code
}

const labels: Record<string, string> = {
  PENDING: 'قيد الانتظار',
  PENDING_REVIEW: 'بانتظار المراجعة',
  UNDER_REVIEW: 'قيد المراجعة',
  CONFIRMED: 'مؤكد',
  PAID: 'مدفوع',
  APPROVED: 'معتمد',
  FAILED: 'فشل',
  CANCELLED: 'ملغي',
  REFUNDED: 'مسترد',
  PARTIALLY_REFUNDED: 'مسترد جزئيًا',
  UNPAID: 'غير مدفوع',
  PARTIALLY_PAID: 'مدفوع جزئيًا',
  COD: 'الدفع عند الاستلام',
  REJECTED: 'مرفوض',
  ISSUED: 'صادرة',
  ACTIVE: 'نشطة',
  FROZEN: 'مجمدة',
  CLOSED: 'مغلقة',
  CREDIT: 'إضافة',
  DEBIT: 'خصم',
  HOLD: 'حجز',
  RELEASE: 'تحرير',
  '': 'غير محدد',
}

export function merchantFinanceStatusLabel(status: string) {
  const key = merchantFinanceStatusKey(status)
  return lookUp(labels, key) ?? key
}

const isOneOf =
  (...keys: string[]) =>
  (status: string) =>
    keys.includes(merchantFinanceStatusKey(status))

export const isConfirmedFinanceStatus = isOneOf('CONFIRMED', 'PAID')
export const isRefundedFinanceStatus = isOneOf('REFUNDED')
export const isPendingFinanceStatus = isOneOf(
  'PENDING',
  'PENDING_REVIEW',
  'UNPAID',
  'PARTIALLY_PAID',
  'COD',
  'AWAITING_CONFIRMATION',
  'UNDER_REVIEW',
)
export const isOpenInvoiceStatus = isOneOf('ISSUED', 'UNPAID', 'PENDING', 'COD')

export function financeStatusTone(status: string) {
  if (isConfirmedFinanceStatus(status)) return 'success'
  if (isOpenInvoiceStatus(status)) return 'warning'
  return isOneOf('CANCELLED', 'REFUNDED')(status) ? 'error' : 'neutral'
}
