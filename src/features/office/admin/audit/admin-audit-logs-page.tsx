import { counted } from '@/core/format/counted'
import { tr } from '@/core/texts/texts'
import { auditLimit, auditLogsQuery } from '@/data/admin/audit/admin-audit-queries'
import { adminAuditRepository } from '@/data/admin/audit/admin-audit-repository'
import { activeFiltersCount, filteredLogs, noAuditFilters } from '@/data/admin/audit/audit-filters'
import { type AuditRecord, auditRecordsOf } from '@/data/admin/audit/audit-record'
import type { AuditCategory } from '@/data/admin/audit/audit-rules'
import { auditStats } from '@/data/admin/audit/audit-stats'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar, FilterChips } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { cx } from '@/ui/cx'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { useNow } from '@/ui/use-now'
import SearchIcon from '~icons/material-symbols/manage-search-rounded'
import CheckpointIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { AuditFilterFields } from './audit-filter-fields'
import { AuditList } from './audit-list'
import { auditTabs } from './audit-tabs'
import { SeverityBadge, severityLook } from './severity'

const filterSheet = {
  title: 'فلاتر التدقيق الذكية',
  subtitle: 'اختر التاريخ والموقع والمتجر أو الورشة والفرع.',
  resetLabel: 'مسح',
}

export function AdminAuditLogsPage() {
  const logs = usePageData({
    ...auditLogsQuery({ take: auditLimit }),
    select: auditRecordsOf,
    refetchOnMount: 'always',
  })
  const filters = useFilters('admin-audit', noAuditFilters)
  // Apart from the others, because clearing the sheet leaves it chosen.
  const tab = useFilters('admin-audit-tab', { chosen: 'ALL' as AuditCategory })
  const resetFilters = () => {
    filters.clear()
    tab.clear()
  }

  const searched = useSearch(logs.data, filters.values.q, record => [record.searchText])
  const now = useNow()
  const found = filteredLogs(searched, filters.values, tab.values.chosen, now)

  const checkpoint = useAction(() => adminAuditRepository.createAuditIntegrityCheckpoint(), {
    done: 'تم إنشاء نقطة تحقق لسجل التدقيق',
    failed: 'تعذر إنشاء نقطة التحقق: ',
  })

  return (
    <AppScaffold
      title="سجلات التدقيق"
      onRefresh={logs.reload}
      actions={
        <AppIconButton
          icon={CheckpointIcon}
          label="نقطة تحقق"
          busy={checkpoint.busy}
          onPress={() => checkpoint.run()}
        />
      }
    >
      <AuditCommandCenter found={found} total={logs.data?.length} now={now} />
      <FilterBar
        filters={{
          ...filters,
          count: activeFiltersCount(filters.values),
          active: filters.active || tab.active,
          clear: resetFilters,
        }}
        hint={tr('audit.search_hint')}
        fields={AuditFilterFields}
        sheet={filterSheet}
      >
        <FilterChips label="نوع السجلات" choices={auditTabs} {...tab.field('chosen')} />
      </FilterBar>
      <PageState of={logs} loading={<AppCardSkeletonList count={6} />} errorTitle="تعذر تحميل سجلات التدقيق">
        {all => (
          <div className="grid grid-cols-1 gap-2">
            {(filters.active || tab.active) && all.length === auditLimit && (
              <AppNotice>{`يشمل البحث أحدث ${auditLimit} سجل فقط.`}</AppNotice>
            )}
            <SectionTitle
              low
              title="تدفق الأحداث"
              subtitle="كل عملية مفهومة: من قام بها، أين حدثت، ومتى ودرجة خطورتها."
              trailing={<span className="text-sm font-bold">{counted(found.length, 'سجل', 'سجلات')}</span>}
            />
            <AuditList
              records={found}
              empty={
                <AppEmptyState
                  icon={SearchIcon}
                  title="لا توجد سجلات مطابقة"
                  message="جرّب تغيير التاريخ أو الموقع أو نوع العملية."
                  actionLabel="مسح الفلاتر"
                  onAction={resetFilters}
                />
              }
            />
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

/** It stands there from the start, or it would push the search away from under the finger. */
interface AuditCommandCenterProps {
  found: readonly AuditRecord[]
  total: number | undefined
  now: Date
}

function AuditCommandCenter({ found, total, now }: AuditCommandCenterProps) {
  const stats = auditStats(found, now)
  const isLoaded = total !== undefined
  const known = (figure: number) => (isLoaded ? figure : '—')
  const atLeast = (figure: number) => (figure === auditLimit ? `${figure}+` : figure)
  const { colour } = severityLook(stats.overallSeverity)
  return (
    <AppCommerceHero
      low
      title="لوحة مراقبة السجلات"
      subtitle="تتبع الدخول والطلبات والدفع والمنتجات والصلاحيات لحظة بلحظة."
      trailing={isLoaded && <SeverityBadge severity={stats.overallSeverity} />}
      className="mb-2"
    >
      <AppHeroFigures
        figures={[
          [known(found.length), 'ظاهر'],
          [isLoaded ? atLeast(total) : '—', 'الإجمالي'],
          [isLoaded ? atLeast(stats.today) : '—', 'اليوم'],
          [known(stats.highRisk), 'عالية'],
          [known(stats.auth), 'دخول'],
          [known(stats.finance), 'مالية'],
          [known(stats.orders), 'طلبات'],
          [known(stats.accounts), 'حسابات'],
        ]}
      />
      <div className={cx('flex flex-wrap items-center gap-x-2 text-xs font-bold', !isLoaded && 'invisible')}>
        <span className="max-sm:sr-only">مؤشر خطورة السجلات</span>
        <AppProgressBar label="مؤشر خطورة السجلات" value={stats.riskScore} className={`h-1.5 flex-1 ${colour}`} />
        <bdi dir="ltr" className={colour}>
          {stats.riskScore}%
        </bdi>
        <p className="font-normal max-sm:flex-[3] sm:basis-full">{stats.riskMessage}</p>
      </div>
    </AppCommerceHero>
  )
}
