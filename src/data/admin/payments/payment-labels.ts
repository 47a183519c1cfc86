import { formatMoney } from '@/core/format/number'
import { formatDate } from '@/core/time/time'
import { methodName } from '@/data/payments/method-name'

export const paymentMoney = (amount: number) => formatMoney(amount, 'ر.ي', { decimals: 2 })
/** A dash where the figure's source could not be read. */
export const figure = (amount: number | null | undefined) => (amount == null ? '—' : paymentMoney(amount))

const plainDay = (date: Date) => `${date.getDate()}/${date.getMonth() + 1}/${date.getFullYear()}`
export const dateLabel = (day: string) => plainDay(new Date(`${day}T00:00:00`))
export const dateTimeLabel = (date: Date) => `${plainDay(date)} ${formatDate(date, 'HH:mm')}`

export const isUnpaid = (status: string) => /unpaid|not_paid/i.test(status)
export const isPending = (status: string) => /pending|review|معلق|مراجعة/i.test(status)
export const isRefused = (status: string) => /reject|failed|cancel|مرفوض/i.test(status)

/** The first pattern that a code contains names it; a code that has none stays as it came. */
const labelBy = (blank: string, rules: [contains: RegExp, label: string][]) => (code: string) =>
  code ? (rules.find(([contains]) => contains.test(code))?.[1] ?? code) : blank

export const recordStatusLabel = labelBy('غير محدد', [
  [/unpaid|not_paid/i, 'غير مدفوع'],
  [/paid/i, 'مدفوع'],
  [/approved/i, 'معتمد'],
  [/pending/i, 'معلق'],
  [/review/i, 'قيد المراجعة'],
  [/reject/i, 'مرفوض'],
  [/failed/i, 'فشل'],
  [/refunded/i, 'مسترد'],
  [/confirmed/i, 'مؤكد'],
  [/cancel/i, 'ملغي'],
  [/requested/i, 'مطلوب'],
  [/waiting_proof/i, 'بانتظار السند'],
  [/posted/i, 'مرحّل'],
])

const knownMethod = labelBy('طريقة غير محددة', [
  [/cash|cod/i, 'الدفع عند الاستلام'],
  [/brn_wallet/i, 'محفظة برنتوفا'],
  [/bank/i, 'تحويل بنكي'],
  [/wallet/i, 'محفظة'],
  [/online|gateway|card/i, 'بوابة دفع'],
])
export const methodLabel = (code: string) => methodName(knownMethod(code))

export const providerTypeLabel = labelBy('مزود', [
  [/platform|system/i, 'منصة'],
  [/merchant|store/i, 'متجر'],
  [/workshop/i, 'ورشة'],
  [/warehouse/i, 'مستودع'],
])

export function statusTone(status: string) {
  if (isUnpaid(status)) return 'warning'
  if (/paid|approved|completed|success/i.test(status)) return 'success'
  if (isRefused(status)) return 'error'
  return isPending(status) ? 'warning' : 'primary'
}
