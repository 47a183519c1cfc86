import { formatNumber } from '@/core/format/number'
import type { AppCardStatusTone } from '@/ui/cards/app-card-details'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppNotice } from '@/ui/feedback/app-notice'
import type { Icon } from '@/ui/icon'
import type { Column } from '@/ui/lists/columns'

type Metric = readonly [label: string, value: string, icon: Icon, tone?: AppCardStatusTone]

export function MetricGrid({ metrics }: { metrics: readonly Metric[] }) {
  return (
    <EnterpriseResponsiveGrid tile={140}>
      {metrics.map(([label, value, icon, tone]) => (
        <DashboardMetricCard key={label} label={label} value={value} icon={icon} tone={tone} />
      ))}
    </EnterpriseResponsiveGrid>
  )
}

/** In place of what could not be read. The retry stands at the head of the page. */
export const NotLoaded = ({ name }: { name: string }) => <AppNotice tone="warning">تعذر تحميل {name}.</AppNotice>

/** Makes sortable columns of amounts, written by `format`. */
export const moneyColumns =
  <Row,>(format: (amount: number) => string) =>
  (title: string, amountOf: (row: Row) => number): Column<Row> => ({
    title,
    cell: row => <span className="whitespace-nowrap">{format(amountOf(row))}</span>,
    sortBy: amountOf,
  })

export const rateText = (rate: number) => `النسبة ${formatNumber(rate * 100, { decimals: 1 })}%`

export const dotted = (...parts: string[]) => parts.filter(Boolean).join(' • ')
