import { useQueryClient } from '@tanstack/react-query'
import { useMemo } from 'react'
import { cachedReport, reportFilterOptions, reportQueries } from '@/data/admin/reports/report-bundle'
import { clearedFilters, filtersForPreset } from '@/data/admin/reports/report-filters'
import { partialDataText } from '@/data/admin/reports/report-words'
import { useAuth } from '@/data/auth/auth-controller'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { AppPanel } from '@/ui/cards/app-panel'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTabs } from '@/ui/layout/app-tabs'
import { useNow } from '@/ui/use-now'
import LockIcon from '~icons/material-symbols/lock-outline'
import { FiltersPanel } from './filters-panel'
import { ManagementHero } from './management-hero'
import { type AdminManagementReportScope, ScopeBody, scopes } from './scopes'

export function AdminManagementReportsPage() {
  const user = useAuth(auth => auth.user)
  const mayRead =
    user?.permissions.some(right => right === 'view_reports' || right === 'manage_system') ||
    user?.roles.some(role => /admin/i.test(role))
  // They have so many sources that a reload every minute would be dear.
  const page = useSources(reportQueries(), { every: 300_000 })

  const now = useNow(3_600_000)
  const thisMonth = useMemo(() => filtersForPreset('thisMonth', clearedFilters, now), [now])
  const kept = useFilters('admin-management-reports', thisMonth)
  // "Today" chosen yesterday is today; only a period of one's own keeps its days.
  const values = useMemo(
    () => (kept.values.dateFrom ? filtersForPreset(kept.values.preset, kept.values, now) : kept.values),
    [kept.values, now],
  )
  const filters = { ...kept, values }
  const view = useFilters('admin-management-scope', { scope: 'dashboard' as AdminManagementReportScope })

  const client = useQueryClient()
  const report = page.data && cachedReport(client, filters.values)
  const { stores, orders, users } = page.data ?? {}
  const options = useMemo(() => reportFilterOptions({ stores, orders, users }), [stores, orders, users])

  return (
    <AppScaffold title="التقارير الإدارية" onRefresh={page.reload}>
      {mayRead ? (
        <div className="@container grid grid-cols-1 gap-3">
          <ManagementHero
            filters={filters.values}
            generatedBy={user?.displayName.trim() || 'مستخدم الإدارة'}
            isLive={report?.warnings.length === 0}
          />
          <FiltersPanel
            filters={filters}
            options={options}
            loading={page.loading}
            listsFailed={page.failed.some(source => ['stores', 'orders', 'users'].includes(source))}
          />
          <AppTabs label="أقسام التقرير" tabs={scopes} {...view.field('scope')} />
          <div>
            <PageState of={{ ...page, data: report }}>
              {report => (
                <>
                  {report.warnings.length > 0 && !page.error && (
                    <StaleNotice message={partialDataText(true)} onRetry={page.reload} retrying={page.reloading} />
                  )}
                  <ScopeBody scope={view.values.scope} report={report} />
                </>
              )}
            </PageState>
          </div>
        </div>
      ) : (
        <AppPanel icon={LockIcon} title="غير مصرح" subtitle="هذه الصفحة تحتاج صلاحية عرض التقارير أو إدارة النظام.">
          <AppEmptyState title="راجع صلاحيات المستخدم من لوحة الإدارة." />
        </AppPanel>
      )}
    </AppScaffold>
  )
}
