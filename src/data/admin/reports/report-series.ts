import { formatDate } from '@/core/time/time'
import type { AdminManagementReportBundle } from './report-bundle'
import type { ReportFigures } from './report-figures'
import type { OrderRow } from './report-rows'

const positivePoints = (values: Record<string, number | undefined>) =>
  Object.entries(values).flatMap(([label, value = 0]) => (value > 0 ? [{ label, value }] : []))

export const providerTypePoints = (figures: ReportFigures) =>
  positivePoints({ المتاجر: figures.stores, الورش: figures.workshops })

export const subscriptionStatusPoints = (figures: ReportFigures) =>
  positivePoints({
    نشطة: figures.activeSubscriptions,
    'قيد المراجعة': figures.pendingSubscriptions,
    'قرب الانتهاء': figures.expiringSubscriptions,
  })

export const subscriptionRevenuePoints = (figures: ReportFigures) =>
  positivePoints({
    'إيراد الشهر': figures.subscriptionMonthlyRevenue,
    'إيراد العام': figures.subscriptionYearlyRevenue,
    'رصيد المنصة': figures.subscriptionCollectedRevenue,
  })

/** The server's revenue by day; where it has none, what the orders that pass the filters have brought. */
export function dailyRevenueTrend({ revenueRows = [], orders = [] }: AdminManagementReportBundle) {
  const points = revenueRows
    .filter(({ date, revenue }) => date || revenue)
    .map(({ date, revenue }, index) => ({ label: date || String(index + 1), value: revenue }))
  return points.length ? { points, isFromOrders: false } : { points: totalsByDay(orders), isFromOrders: true }
}

function totalsByDay(orders: readonly OrderRow[]) {
  const days = new Map<string, { label: string; value: number }>()
  for (const { date, total, refunded, status } of orders) {
    if (!date || /cancel|reject/i.test(status)) continue
    const day = formatDate(date, 'yyyy-MM-dd')
    days.set(day, {
      label: `${date.getMonth() + 1}-${date.getDate()}`,
      value: (days.get(day)?.value ?? 0) + total - refunded,
    })
  }
  return [...days].sort(([one], [other]) => (one < other ? -1 : 1)).map(([, point]) => point)
}
