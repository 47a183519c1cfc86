import type { MerchantDashboardModel } from '@/data/merchant/dashboard/merchant-dashboard'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppLineChart } from '@/ui/charts/app-line-chart'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import ChartIcon from '~icons/material-symbols/show-chart-rounded'
import { figure, growthOf, type HubPeriod, periods, salesSeries } from './hub-rules'

const titles = { day: 'مبيعات اليوم', week: 'مبيعات الأسبوع', month: 'مبيعات الشهر' }

interface SalesChartCardProps {
  /** None while the period's figures are not known. */
  dashboard: MerchantDashboardModel | undefined
  period: HubPeriod
  onPeriod: (period: HubPeriod) => void
}

export function SalesChartCard({ dashboard, period, onPeriod }: SalesChartCardProps) {
  const series = dashboard ? salesSeries(dashboard) : []
  const growth = growthOf(series)
  return (
    <AppPanel title={titles[period]} icon={ChartIcon} stack>
      <div className="flex items-center gap-3">
        {dashboard && (
          <AppCardStatus
            tone={growth < 0 ? 'error' : 'success'}
            label={<bdi dir="ltr">{`${growth < 0 ? '' : '+'}${growth.toFixed(1)}%`}</bdi>}
          />
        )}
        <AppDropdown<HubPeriod>
          aria-label="فترة المبيعات"
          value={period}
          choices={periods}
          onChange={chosen => chosen && onPeriod(chosen)}
          className="ms-auto w-36"
        />
      </div>
      {series.length ? (
        <AppLineChart
          label={titles[period]}
          points={series.map((value, index) => ({ label: String(index + 1), value }))}
          format={figure}
          height={150}
        />
      ) : (
        <p className="grid min-h-37.5 place-items-center text-muted">
          {dashboard ? 'لا توجد مبيعات في هذه الفترة' : '—'}
        </p>
      )}
      {dashboard && series.length === 1 && (
        <p className="text-center font-bold">إجمالي مبيعات الفترة: {figure(dashboard.summary.totalSales)}</p>
      )}
    </AppPanel>
  )
}
