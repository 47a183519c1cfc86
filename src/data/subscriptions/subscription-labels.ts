import { formatMoney } from '@/core/format/number'

const statuses: Record<string, string> = {
  ACTIVE: 'نشط',
  PENDING_REVIEW: 'قيد المراجعة',
  PENDING: 'قيد المراجعة',
  REJECTED: 'مرفوض',
  SUSPENDED: 'مرفوض',
  EXPIRED: 'منتهي',
  CANCELLED: 'ملغي',
}

export const subscriptionStatusLabel = (status: string) => statuses[status.toUpperCase()] ?? status

/** For whoever has sent a receipt that is still to be decided. */
export const paymentIsKept = 'دفعتك محفوظة لدى الإدارة، فلا تحوّل المبلغ مرة أخرى.'
export const paymentKeptLabel = 'الدفعة محفوظة'

/** Whoever is refused may have paid all the same, and must not pay a second time for the same plan. */
export const sendBetterReceipt =
  'إن كنت قد حوّلت المبلغ فلا تحوّله مرة أخرى: أعد إرسال الطلب بسند صحيح، أو تواصل مع الدعم.'

/** 15000 YER, 12.50 YER */
export const planMoney = (currency: string, amount: number) => formatMoney(amount, currency, { decimals: 2 })
