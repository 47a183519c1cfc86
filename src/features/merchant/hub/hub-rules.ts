import { counted } from '@/core/format/counted'
import { formatNumber } from '@/core/format/number'
import type { MerchantDashboardModel } from '@/data/merchant/dashboard/merchant-dashboard'
import { orderStatusLabel } from '@/data/merchant/orders/order-status'

export const periods = [
  { value: 'day', label: 'اليوم' },
  { value: 'week', label: 'الأسبوع' },
  { value: 'month', label: 'الشهر' },
] as const
export type HubPeriod = (typeof periods)[number]['value']

/** A figure that is not known is a dash, never a zero. */
export const figure = (value: number | undefined) =>
  value === undefined ? '—' : formatNumber(value, { grouped: true })

export const currencyLabel = (code: string) => ({ SAR: 'ر.س', YER: 'ر.ي' })[code.toUpperCase()] ?? code

const statusLabels = Object.entries({
  جديد: ['new', 'pending', 'created'],
  مقبول: ['accepted', 'confirmed'],
  'قيد التجهيز': ['processing', 'preparing'],
  جاهز: ['ready_for_pickup', 'ready'],
  'قيد التوصيل': ['out_for_delivery'],
  مكتمل: ['delivered', 'completed'],
  ملغي: ['cancelled', 'canceled', 'rejected'],
  'غير محدد': [''],
})

export const hubStatusLabel = (status: string) =>
  statusLabels.find(([, codes]) => codes.includes(status.trim().toLowerCase()))?.[0] ?? orderStatusLabel(status)

/** When the server sends no points, the period's total is the only one. */
export function salesSeries({ salesChart, summary }: MerchantDashboardModel) {
  if (salesChart.length) return salesChart.map(point => point.sales)
  return summary.totalSales > 0 ? [summary.totalSales] : []
}

/** From the first point to the last, in percent. */
export function growthOf(series: readonly number[]) {
  const [first = 0] = series
  return (((series.at(-1) ?? 0) - first) / Math.max(first, 1)) * 100
}

/** Four at a time; one that is refused does not stop the others. Gives what to tell, or fails when none went through. */
export async function republish(ids: readonly string[], publish: (id: string) => Promise<unknown>) {
  const results = []
  for (let from = 0; from < ids.length; from += 4)
    results.push(...(await Promise.allSettled(ids.slice(from, from + 4).map(publish))))
  const failures = results.filter(result => result.status === 'rejected')
  const published = ids.length - failures.length
  if (!published) throw failures[0]?.reason
  return failures.length
    ? `تم نشر ${counted(published, 'منتج', 'منتجات')}، وتعذر نشر ${counted(failures.length, 'منتج', 'منتجات')}. راجع صلاحيات المنتج وحالته.`
    : `تمت إعادة نشر ${counted(published, 'منتج', 'منتجات')} بنجاح.`
}
