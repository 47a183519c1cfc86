import { useMemo } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import { metricsOf } from '@/data/merchant/branches/branch-operations'
import { type BranchRow, branchFilters, compareBranches } from '@/data/merchant/branches/branch-rules'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import { isOpenNow } from '@/data/organizations/models/branch'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useBranchScope } from '@/shell/rights/use-rights'
import { AppButton } from '@/ui/buttons/app-button'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppList } from '@/ui/lists/app-list'
import { useNow } from '@/ui/use-now'
import { SummaryLine } from '../summary-line'
import { BranchCard } from './branch-card'
import { useBranchOperations } from './use-branches'

export function MerchantBranchesPage() {
  const store = usePageData(merchantOrganizationQuery())
  const operations = useBranchOperations()
  const mayCreate = useAuth(state => state.isMerchantOwner || state.isSuperAdmin)
  const { branches } = useBranchScope(store.data?.branches)
  const filters = useFilters('merchant-branches', { q: '', show: 'all' })
  const now = useNow()

  const rows = useMemo(
    () =>
      branches.map(branch => ({ ...branch, metrics: metricsOf(branch, operations.snapshot) })).sort(compareBranches),
    [branches, operations.snapshot],
  )
  const filter = branchFilters.find(one => one.value === filters.values.show)
  const found = useSearch(rows, filters.values.q, row => [
    ...[row.branchName, row.phone, row.email, row.managerName],
    ...[row.cityName, row.districtName, row.areaName, row.addressLabel],
  ]).filter(row => filter?.keeps(row, now) ?? true)
  const refresh = () => Promise.all([store.reload(), operations.reload()])

  return (
    <DashboardShell
      title="الفروع وساعات العمل"
      subtitle="تشغيل الفروع، الطلبات، المخزون والصلاحيات من مكان واحد"
      onRefresh={refresh}
      refreshLabel="تحديث البيانات"
    >
      <div className="mb-2">
        <SummaryLine
          title="الفروع"
          figures={figuresOf(store.data && rows, now, store.data && operations.snapshot?.openOrdersOf(rows).length)}
          action={mayCreate && <AppButton small label="إضافة فرع" href="/merchant/branches/create" />}
        />
      </div>
      <FilterBar filters={filters} hint="ابحث باسم الفرع أو المدينة أو المدير..." found={store.data && found.length}>
        <FilterChips label="التصفية" choices={branchFilters} {...filters.field('show')} />
      </FilterBar>
      <PageState of={store} fallback="تعذر تحميل الفروع. حاول مرة أخرى.">
        {({ id }) => (
          <>
            {operations.failed.length > 0 && !store.error && (
              <StaleNotice
                message="تعذر تحديث بعض أرقام الطلبات، والمعروض هو آخر ما وصل منها."
                onRetry={operations.reload}
                retrying={operations.reloading}
              />
            )}
            <AppList
              label="الفروع"
              steady={Boolean(operations.snapshot) || !operations.reloading}
              rows={found}
              keyOf={branch => branch.id}
              cardHeight={300}
              card={branch => <BranchCard branch={branch} organizationId={id} now={now} />}
              empty={<NothingFound title="لا توجد فروع مطابقة" message="غيّر البحث أو التصفية، أو أضف فرعًا جديدًا." />}
            />
          </>
        )}
      </PageState>
    </DashboardShell>
  )
}

function figuresOf(rows: BranchRow[] | undefined, now: Date, open: number | undefined) {
  const low = rows?.reduce((sum, row) => sum + row.metrics.lowStockCount, 0)
  return [
    [rows?.length ?? '—', 'إجمالي الفروع'],
    [rows?.filter(row => row.isActive).length ?? '—', 'فروع نشطة'],
    [rows?.filter(row => isOpenNow(row, now)).length ?? '—', 'مفتوحة الآن'],
    [open ?? '—', 'طلبات تحتاج متابعة', open ? 'text-warning' : undefined],
    [low ?? '—', 'مخزون منخفض', low ? 'text-warning' : undefined],
  ] as const
}
