import { formatDay } from '@/core/time/dates'
import { workshopBranchesQuery } from '@/data/workshop/operations/operations-queries'
import type { WorkshopReport } from '@/data/workshop/sections/report'
import { workshopReportQuery } from '@/data/workshop/sections/sections-queries'
import { buildWorkshopReportExcel, buildWorkshopReportPdf } from '@/data/workshop/sections/workshop-reports-export'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { useExport } from '@/shell/page/use-export'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { choose } from '@/ui/dialogs/choose'
import DownloadIcon from '~icons/material-symbols/download-rounded'
import { useWorkshopName } from '../own-workshop'
import { BranchFilter, DaysFilter, daysOf, FilterRow } from '../sections/section-filters'
import { ReportOverview } from './report-overview'

const formats = [
  { value: 'pdf', label: 'تصدير PDF' },
  { value: 'xls', label: 'تصدير Excel' },
]

export function WorkshopReportsPage() {
  const filters = useFilters('workshop-reports', { branchId: '', from: '', to: '' })
  const { from, to } = daysOf(filters.values)
  const page = usePageData(workshopReportQuery({ ...filters.values, from, to }))
  const branches = usePageData(workshopBranchesQuery())
  const { branchId } = filters.values
  const branch = branches.data?.find(one => one.id === branchId)?.name ?? (branchId || 'كل الفروع المسموحة')
  const days = [from && `من ${from}`, to && `إلى ${to}`].filter(Boolean).join(' ')
  const name = useWorkshopName()
  const scope = [...(name ? [`الورشة: ${name}`] : []), `الفرع: ${branch}`, `الفترة: ${days || 'كل الفترات'}`]
  const { data: report } = page

  const exportReport = useExport(
    async (format: string, shown: WorkshopReport) => ({
      name: `workshop-report-${formatDay(new Date())}.${format}`,
      bytes: format === 'pdf' ? await buildWorkshopReportPdf(shown, scope) : buildWorkshopReportExcel(shown, scope),
    }),
    {
      done: name => `تم تصدير التقرير: ${name}`,
      unsaved: 'تعذر حفظ التقرير',
      failed: reason => `تعذر تصدير التقرير: ${reason}`,
    },
  )

  async function chooseFormat(shown: WorkshopReport) {
    const format = await choose({ title: 'تصدير التقرير', options: formats })
    if (format) await exportReport.run(format, shown)
  }

  return (
    <DashboardShell
      title="تقارير الورشة"
      subtitle="مؤشرات الحجوزات والإنجاز والإيرادات والأداء"
      onRefresh={page.reload}
      toolbar={
        <AppButton
          small
          icon={DownloadIcon}
          label="تصدير"
          busy={exportReport.busy || page.loading}
          onPress={report && (() => chooseFormat(report))}
        />
      }
    >
      <FilterRow filters={filters}>
        <BranchFilter {...filters.field('branchId')} />
        <div className="flex-[2_1_20rem]!">
          <DaysFilter value={filters.values} onChange={filters.set} />
        </div>
      </FilterRow>
      <PageState of={page} errorTitle="تعذر تحميل البيانات">
        {loaded => <ReportOverview report={loaded} />}
      </PageState>
    </DashboardShell>
  )
}
