import { formatMoney } from '@/core/format/number'
import { formatDate } from '@/core/time/time'
import { merchantFinanceStatusLabel } from '@/data/merchant/finance/finance-status'
import { paymentStatusLabel } from '@/data/merchant/orders/order-status'
import { hasInventoryTotals, type MerchantReportModel } from '@/data/merchant/reports/merchant-report'

/** Whose figures these are. An employee's report covers one branch, and must not pass for the whole store's. */
export interface ReportSubject {
  storeName?: string
  branchName?: string
}

/** 12,500 YER */
export const reportMoney = (amount: number, currency: string) => formatMoney(amount, currency, { grouped: true })
export const reportDate = (time: Date | null) => formatDate(time, 'yyyy/MM/dd')

export const periodLabel = ({ filters }: MerchantReportModel) =>
  `${reportDate(filters.dateFrom)} - ${reportDate(filters.dateTo)}`

export const isStockKnown = (report: MerchantReportModel) => !report.failedSources.includes('inventory')
/** The server's report may bring the totals even when the stock of each product could not be read. */
export const areStockTotalsKnown = (report: MerchantReportModel) => isStockKnown(report) || hasInventoryTotals(report)
export const areOrdersKnown = (report: MerchantReportModel) => !report.failedSources.includes('orders')

/** Names what the report stands without; empty when it is whole. */
export function failedSourcesText({ failedSources }: MerchantReportModel) {
  const names = failedSources.map(source => (source === 'orders' ? 'الطلبات' : 'المخزون'))
  return names.length ? `التقرير غير مكتمل، تعذر تحميل: ${names.join('، ')}` : ''
}

const orderStatuses = new Map([
  ['PENDING', 'جديد'],
  ['CONFIRMED', 'مقبول'],
  ['PREPARING', 'قيد التجهيز'],
  ['READY_FOR_PICKUP', 'جاهز للاستلام'],
  ['OUT_FOR_DELIVERY', 'قيد التوصيل'],
  ['COMPLETED', 'مكتمل'],
  ['CANCELLED', 'ملغي'],
  ['REJECTED', 'مرفوض'],
  ['RETURNED', 'مرتجع'],
  ['REFUNDED', 'مسترد'],
])

export const reportOrderStatusLabel = (code: string) => orderStatuses.get(code) ?? code

export function reportPaymentStatusLabel(code: string) {
  if (code === 'PENDING') return 'قيد المراجعة'
  return code === 'WAITING_PROOF' ? paymentStatusLabel(code) : merchantFinanceStatusLabel(code)
}

const stockStatuses: Record<string, string> = {
  OUT_OF_STOCK: 'نافد',
  LOW_STOCK: 'منخفض',
  IN_STOCK: 'متوفر',
  AVAILABLE: 'متوفر',
  OVERSTOCK: 'زائد',
  ARCHIVED: 'مؤرشف',
  UNKNOWN: 'غير محدد',
}

export const stockLabel = (code: string) => stockStatuses[code.trim().toUpperCase()] ?? code

export function statusColour(code: string) {
  if (['COMPLETED', 'PAID'].includes(code)) return 'text-success'
  if (['PENDING', 'PREPARING', 'UNPAID'].includes(code)) return 'text-warning'
  return ['CANCELLED', 'REJECTED', 'FAILED'].includes(code) ? 'text-danger' : 'text-primary'
}
