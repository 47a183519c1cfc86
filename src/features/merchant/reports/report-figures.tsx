import { formatNumber } from '@/core/format/number'
import { formatDate } from '@/core/time/time'
import type { MerchantReportModel as Report } from '@/data/merchant/reports/merchant-report'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppBarChart } from '@/ui/charts/app-bar-chart'
import { DashboardMetricCard } from '@/ui/dashboard/metrics'
import { AppNotice } from '@/ui/feedback/app-notice'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import ChartIcon from '~icons/material-symbols/bar-chart-rounded'
import AverageIcon from '~icons/material-symbols/calculate-outline-rounded'
import DoneIcon from '~icons/material-symbols/check-circle-outline-rounded'
import ErrorIcon from '~icons/material-symbols/error-outline-rounded'
import PeopleIcon from '~icons/material-symbols/group-outline-rounded'
import TipIcon from '~icons/material-symbols/lightbulb-outline-rounded'
import MoneyIcon from '~icons/material-symbols/payments-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import SalesIcon from '~icons/material-symbols/trending-up-rounded'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import { reportMoney } from './report-labels'

export function SummaryGrid({ summary }: Pick<Report, 'summary'>) {
  const money = (amount: number) => reportMoney(amount, summary.currency)
  return (
    <div className="grid grid-cols-2 gap-3 *:first:col-span-2 md:grid-cols-4">
      <DashboardMetricCard icon={SalesIcon} label="إجمالي المبيعات" value={money(summary.totalSales)} />
      <DashboardMetricCard icon={MoneyIcon} label="صافي مبيعات المتجر" value={money(summary.netSales)} />
      <DashboardMetricCard icon={ReceiptIcon} label="الطلبات" value={summary.ordersCount} tone="info" />
      <DashboardMetricCard
        icon={AverageIcon}
        label="متوسط الطلب"
        value={money(summary.averageOrderValue)}
        tone="info"
      />
      <DashboardMetricCard
        icon={DoneIcon}
        label="نسبة الإكمال"
        value={`${summary.completionRate.toFixed(1)}%`}
        tone="success"
      />
      <DashboardMetricCard icon={PeopleIcon} label="العملاء" value={summary.customersCount} tone="info" />
      <DashboardMetricCard icon={ReturnIcon} label="المرتجعات" value={money(summary.refundsAmount)} tone="warning" />
    </div>
  )
}

const severities = [
  { tone: 'warning', icon: WarningIcon },
  { tone: 'danger', icon: ErrorIcon },
  { tone: 'success', icon: DoneIcon },
] as const

export function Insights({ insights }: Pick<Report, 'insights'>) {
  if (!insights.length) return null
  return (
    <div className="flex flex-wrap gap-2">
      {insights.slice(0, 3).map(({ title, message, severity }) => (
        <AppNotice
          key={title + message}
          icon={TipIcon}
          {...severities.find(({ tone }) => tone === severity)}
          className="flex-[1_1_18rem]"
        >
          <b className="block">{title}</b>
          {message}
        </AppNotice>
      ))}
    </div>
  )
}

export function SalesCard({ report: { salesSeries, summary, failedSources } }: { report: Report }) {
  if (!salesSeries.length && failedSources.includes('orders')) return null
  const picked = salesSeries.map(
    ({ date, sales }) =>
      `${formatDate(date, 'dd-MM-yyyy')}: ${summary.currency} ${formatNumber(sales, { decimals: 2 })}`,
  )
  return (
    <AppPanel title="المبيعات اليومية" icon={ChartIcon}>
      {salesSeries.length ? (
        <AppBarChart
          label="مخطط المبيعات اليومية"
          height={245}
          points={salesSeries.map(({ date, sales }) => ({ label: formatDate(date, 'dd-MM'), value: sales }))}
          describe={index => picked[index] ?? ''}
        />
      ) : (
        <p className="py-6 text-center text-muted">لا توجد مبيعات مكتملة في هذه الفترة</p>
      )}
    </AppPanel>
  )
}
