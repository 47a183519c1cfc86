import type { AdminManagementReportBundle } from '@/data/admin/reports/report-bundle'
import {
  dailyRevenueTrend,
  providerTypePoints,
  subscriptionRevenuePoints,
  subscriptionStatusPoints,
} from '@/data/admin/reports/report-series'
import { formatCompact, reportNumber } from '@/data/admin/reports/report-words'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppBarChart } from '@/ui/charts/app-bar-chart'
import { AppDonut } from '@/ui/charts/app-donut'
import { AppLineChart } from '@/ui/charts/app-line-chart'
import type { ChartPoint } from '@/ui/charts/geometry'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { isolate } from '@/ui/text/isolate'
import ChartIcon from '~icons/material-symbols/insights'

interface Series {
  title: string
  points: readonly ChartPoint[]
}

const height = 170

const drawings = {
  bar: ({ title, points }: Series) => <AppBarChart label={title} points={points} height={height} />,
  donut: ({ title, points }: Series) => (
    <AppDonut label={title} points={points} format={formatCompact} height={height} />
  ),
  line: ({ title, points }: Series) => <AppLineChart label={title} points={points} height={height} />,
}

export function ChartCard({ kind, note, ...series }: Series & { kind: keyof typeof drawings; note?: string }) {
  const Drawing = drawings[kind]
  return (
    <AppPanel stack icon={ChartIcon} title={series.title} subtitle="اضغط على الرسم لعرض التفاصيل.">
      <div className="relative min-w-0">
        {series.points.length ? <Drawing {...series} /> : <AppEmptyState title="لا توجد بيانات مناسبة للرسم." />}
        {/* Over the drawing and not around it: a button's content is not read out as a list. */}
        <button
          type="button"
          aria-label={`تفاصيل ${series.title}`}
          className="absolute inset-0 rounded-field"
          onClick={() => ask(ChartDetails, series)}
        />
      </div>
      {note && series.points.length > 0 && <p className="text-xs text-muted">{note}</p>}
    </AppPanel>
  )
}

function ChartDetails({ title, points, answer }: Series & Asked<never>) {
  const close = () => answer()
  return (
    <AppDialog title={title} onDismiss={close} actions={<AppButton label="إغلاق" outlined onPress={close} />}>
      {points.length ? (
        <ol className="divide-y divide-line">
          {points.map(({ label, value }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a point is its place in the series
            <li key={index} className="flex min-h-11 items-center gap-3">
              <span className="grid size-7 shrink-0 place-items-center rounded-full bg-sunken text-xs">
                {index + 1}
              </span>
              <span className="min-w-0 flex-1">{isolate(label)}</span>
              <bdi className="font-bold">{reportNumber(value)}</bdi>
            </li>
          ))}
        </ol>
      ) : (
        'لا توجد بيانات.'
      )}
    </AppDialog>
  )
}

interface ChartsGridProps {
  report: AdminManagementReportBundle
  form: 'full' | 'finance' | 'subscriptions'
}

export function ChartsGrid({ report, form }: ChartsGridProps) {
  const { figures } = report
  const trend = dailyRevenueTrend(report)
  return (
    <div className="grid grid-cols-1 gap-3 @2xl:grid-cols-2 @2xl:*:last:odd:col-span-2">
      <ChartCard kind="bar" title="إيرادات الاشتراكات" points={subscriptionRevenuePoints(figures)} />
      <ChartCard kind="donut" title="حالة الاشتراكات" points={subscriptionStatusPoints(figures)} />
      {form === 'full' && <ChartCard kind="donut" title="توزيع المزودين" points={providerTypePoints(figures)} />}
      {form !== 'subscriptions' && (
        <ChartCard
          kind="line"
          title="اتجاه الإيراد اليومي"
          points={trend.points}
          note={trend.isFromOrders ? 'محسوب من إجماليات الطلبات المطابقة للفلاتر.' : undefined}
        />
      )}
    </div>
  )
}
