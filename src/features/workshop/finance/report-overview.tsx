import { counted } from '@/core/format/counted'
import { cutTitle } from '@/core/format/cut-title'
import { toNumber } from '@/core/read/read'
import { sectionLabel } from '@/data/workshop/sections/labels'
import { changeText, type ReportRow, type WorkshopReport } from '@/data/workshop/sections/report'
import { figureText, withoutZeros } from '@/data/workshop/sections/sums'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { isolate } from '@/ui/text/isolate'
import AnalyticsIcon from '~icons/material-symbols/analytics-outline-rounded'

const onlyExported = ['activeServices', 'activeTechnicians', 'cancellationRate']

export function ReportOverview({ report }: { report: WorkshopReport }) {
  const statuses = report.bookingStatus.map(({ name, count }) => ({ label: `${name} : ${count}` }))
  return (
    <div className="@container grid grid-cols-1 gap-3">
      <div className="grid grid-cols-2 gap-3 @2xl:grid-cols-4">
        {report.figures
          .filter(({ key }) => !onlyExported.includes(key))
          .map(({ key, value, isRate }) => (
            <DashboardMetricCard
              key={key}
              icon={AnalyticsIcon}
              label={sectionLabel(key)}
              value={isRate ? `${value}%` : figureText(key, value)}
            />
          ))}
      </div>
      {report.comparison.length > 0 && (
        <AppPanel title="مقارنة بالفترة السابقة" stack>
          <ComparisonGrid entries={report.comparison} />
        </AppPanel>
      )}
      <div className="grid grid-cols-1 gap-3 @2xl:grid-cols-2">
        <ReportRankingCard
          title="أداء الفروع"
          subtitle="عدد أوامر الصيانة والقيمة التشغيلية حسب الفرع"
          rows={report.byBranch}
          unit={['أمر', 'أوامر']}
          withValue
        />
        <ReportRankingCard
          title="أداء الفنيين"
          subtitle="الأوامر المسندة لكل فني ضمن نطاق الفروع المسموح"
          rows={report.byTechnician}
          unit={['أمر', 'أوامر']}
          withValue
        />
        <ReportRankingCard
          title="الخدمات الأكثر طلبًا"
          subtitle="الحجوزات حسب الخدمة"
          rows={report.byService}
          unit={['حجز', 'حجوزات']}
        />
        <AppPanel title="حالات الحجوزات" stack>
          {statuses.length ? (
            <AppCardStatusList items={statuses} />
          ) : (
            <p className="text-muted">لا توجد حجوزات في الفترة المحددة.</p>
          )}
        </AppPanel>
      </div>
    </div>
  )
}

function ComparisonGrid({ entries }: { entries: WorkshopReport['comparison'] }) {
  return (
    <EnterpriseResponsiveGrid tile={130}>
      {entries.map(({ key, current, previous, change }) => (
        <div key={key} className="rounded-field bg-sunken p-3 text-sm">
          <h3 className="font-bold">{sectionLabel(key)}</h3>
          <p>الحالي: {isolate(figureText(key, current))}</p>
          <p className="text-muted">السابق: {isolate(figureText(key, previous))}</p>
          <bdi dir="ltr" className={`font-bold ${change < 0 ? 'text-danger' : 'text-success'}`}>
            {changeText(change)}
          </bdi>
        </div>
      ))}
    </EnterpriseResponsiveGrid>
  )
}

interface ReportRankingCardProps {
  title: string
  subtitle: string
  rows: ReportRow[]
  unit: [one: string, many: string]
  withValue?: boolean
}

function ReportRankingCard({ title, rows, unit, withValue, ...panel }: ReportRankingCardProps) {
  const top = rows.slice(0, 10).map((row, index) => ({ ...row, place: index + 1, size: toNumber(row.count) ?? 0 }))
  const most = Math.max(0, ...top.map(row => row.size))
  return (
    <AppPanel {...panel} title={cutTitle(title, 'أعلى', 10, rows)} stack>
      {!top.length && <p className="text-muted">لا توجد بيانات في الفترة المحددة.</p>}
      {top.map(({ place, name, count, value, size }) => (
        <div key={place} className="grid grid-cols-1 gap-1">
          <div className="flex items-center gap-2">
            <span className="grid size-6 shrink-0 place-items-center rounded-full bg-sunken text-xs font-bold">
              {place}
            </span>
            <span className="min-w-0 flex-1">{isolate(name)}</span>
            <span className="font-bold">{counted(count, ...unit)}</span>
          </div>
          <AppProgressBar label={name} value={most > 0 ? (size / most) * 100 : 0} />
          {withValue && value !== '' && (
            <p className="text-sm text-muted">القيمة: {isolate(`${withoutZeros(value)} YER`)}</p>
          )}
        </div>
      ))}
    </AppPanel>
  )
}
