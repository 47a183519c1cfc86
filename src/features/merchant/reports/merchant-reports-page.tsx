import { useQuery } from '@tanstack/react-query'
import { toDate } from '@/core/read/read'
import { useAuth } from '@/data/auth/auth-controller'
import { hasBranchId } from '@/data/merchant/branches/branch-rules'
import { merchantReportQuery } from '@/data/merchant/reports/merchant-reports-queries'
import type { ReportType } from '@/data/merchant/reports/merchant-reports-repository'
import type { ReportPeriod } from '@/data/merchant/reports/report-range'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterChips } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { ask } from '@/ui/dialogs/ask'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppTabs } from '@/ui/layout/app-tabs'
import { Joined } from '@/ui/text/joined'
import { useStoreName } from '../own-store'
import { DateRangeDialog } from './date-range-dialog'
import { ReportActions } from './report-actions'
import { Insights, SalesCard, SummaryGrid } from './report-figures'
import { failedSourcesText, periodLabel } from './report-labels'
import { ReportBreakdowns } from './report-tables'

const periods = [
  { value: 'day', label: 'اليوم' },
  { value: 'week', label: 'الأسبوع' },
  { value: 'month', label: 'الشهر' },
  { value: 'year', label: 'السنة' },
  { value: 'custom', label: 'فترة مخصصة' },
] as const

const types = [
  { value: 'overview', label: 'نظرة عامة' },
  { value: 'sales', label: 'المبيعات' },
  { value: 'products', label: 'المنتجات' },
  { value: 'customers', label: 'العملاء' },
  { value: 'inventory', label: 'المخزون' },
  { value: 'profit', label: 'الأرباح' },
] as const

const thisMonth = { period: 'month' as ReportPeriod, type: 'overview' as ReportType, from: '', to: '' }

const withoutBranch = () => Promise.reject(new Error('لا يوجد فرع مسند لهذا الحساب.'))

export function MerchantReportsPage() {
  const filters = useFilters('merchant-reports', thisMonth)
  const { period, type, from, to } = filters.values
  const branchId = useAuth(auth => (auth.isMerchantOwner ? 'all' : auth.primaryAssignedMerchantBranchId))
  const query = merchantReportQuery({ period, type, branchId, dateFrom: toDate(from), dateTo: toDate(to) })
  const page = usePageData(branchId ? query : { ...query, queryFn: withoutBranch })
  const store = useQuery(merchantOrganizationQuery()).data
  const knownName = useStoreName()
  const branchName = store?.branches.find(branch => hasBranchId(branch, branchId ?? ''))?.branchName

  async function choosePeriod(period: ReportPeriod) {
    const range = period === 'custom' ? await ask(DateRangeDialog, { from, to }) : { from: '', to: '' }
    if (range) filters.set({ period, ...range })
  }

  return (
    <DashboardShell
      sections
      title="التقارير والتحليلات"
      subtitle="تحليل المبيعات والطلبات والمخزون"
      onRefresh={page.reload}
    >
      <div className="grid grid-cols-1 gap-2">
        <AppTabs label="نوع التقرير" tabs={types} {...filters.field('type')} />
        <FilterChips label="فترة التقرير" choices={periods} value={period} onChange={choosePeriod} />
      </div>
      <PageState of={page} errorTitle="تعذر تحميل التقارير">
        {report => (
          <>
            <div className="-mt-2 flex flex-wrap items-center justify-between gap-2">
              <p className="text-sm text-muted">
                <Joined parts={[`الفترة: ${periodLabel(report)}`, branchName]} />
              </p>
              <ReportActions
                report={report}
                type={type}
                subject={{ storeName: store?.displayName ?? knownName, branchName }}
              />
            </div>
            {report.failedSources.length > 0 && (
              <StaleNotice message={failedSourcesText(report)} onRetry={page.reload} retrying={page.reloading} />
            )}
            <SummaryGrid summary={report.summary} />
            <Insights insights={report.insights} />
            <SalesCard report={report} />
            <ReportBreakdowns report={report} />
          </>
        )}
      </PageState>
    </DashboardShell>
  )
}
