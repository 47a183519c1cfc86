import { useState } from 'react'
import { textChoices } from '@/core/texts/labels'
import { tr } from '@/core/texts/texts'
import { adminAnalyticsRepository } from '@/data/admin/analytics/admin-analytics-repository'
import { adminAuditRepository } from '@/data/admin/audit/admin-audit-repository'
import { hardeningScores } from '@/data/admin/hardening/hardening-reports'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { type AppTab, AppTabs } from '@/ui/layout/app-tabs'
import SyncIcon from '~icons/material-symbols/sync-rounded'
import CheckpointIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { severityChoices } from '../audit/severity'
import {
  AnalyticsSection,
  FindingsSection,
  ModulesSection,
  NamingSection,
  OverviewSection,
  scoreColour,
  TranslationsSection,
} from './hardening-sections'
import {
  type HardeningData,
  type HardeningFilters,
  noHardeningFilters,
  useFiltered,
  useHardening,
} from './use-hardening'

type HardeningSection = 'overview' | 'findings' | 'modules' | 'naming' | 'analytics' | 'i18n'

export function AdminSystemHardeningPage() {
  const page = useHardening()
  return (
    <AppScaffold title={tr('admin.system_hardening')} onRefresh={page.reload}>
      <PageState of={page} loading={<AppCardSkeletonList count={6} />}>
        {data => <HardeningMonitor data={data} />}
      </PageState>
    </AppScaffold>
  )
}

function HardeningMonitor({ data }: { data: HardeningData }) {
  const [section, setSection] = useState<HardeningSection>('overview')
  const filters = useFilters('admin-hardening', noHardeningFilters)
  const found = useFiltered(data, filters.values)
  const checkpoint = useAction(() => adminAuditRepository.createAuditIntegrityCheckpoint(), {
    done: 'تم إنشاء نقطة تحقق لسجلات التدقيق',
  })
  const refreshSnapshots = useAction(() => adminAnalyticsRepository.refreshAnalyticsSnapshots(), {
    done: 'تم تحديث مؤشرات التحليلات بنجاح',
  })
  const checkpointButton = { small: true, icon: CheckpointIcon, busy: checkpoint.busy, onPress: () => checkpoint.run() }

  const { overview, naming } = data
  const { readiness } = hardeningScores(data)
  const tabs: AppTab<HardeningSection>[] = [
    { value: 'overview', label: 'الملخص', count: overview.findings.length },
    { value: 'findings', label: 'المخاطر', count: found.findings.length },
    { value: 'modules', label: 'الوحدات', count: data.modules.length },
    { value: 'naming', label: 'التسمية', count: naming.violationCount },
    { value: 'analytics', label: 'التحليلات', count: data.snapshots.length },
    { value: 'i18n', label: 'الترجمة', count: data.translations.length },
  ]

  return (
    <div className="@container grid grid-cols-1 gap-3">
      <AppCommerceHero
        subtitle="مراقبة الجاهزية، المخاطر، الترجمة، الوحدات، وسلامة السجلات."
        actions={<AppButton {...checkpointButton} label="إنشاء نقطة تحقق للتدقيق" />}
      >
        <AppProgressBar label="جاهزية" value={readiness} className={`h-1.5 ${scoreColour(readiness)}`} />
        <AppHeroFigures
          figures={[
            [`${readiness}%`, 'جاهزية', scoreColour(readiness)],
            [overview.critical, 'حرجة'],
            [overview.high, 'عالية'],
            [overview.findings.length, 'المخاطر'],
            [naming.violationCount, 'مخالفات'],
            [overview.tableCount, 'الجداول'],
            [data.modules.length, 'الوحدات'],
            [data.translations.length, 'الترجمة'],
            [data.snapshots.length, 'التحليلات'],
          ]}
        />
      </AppCommerceHero>
      <div className="-mb-3">
        <FilterBar
          filters={filters}
          hint="ابحث في المخاطر، الوحدات، الترجمة، التحليلات..."
          fields={HardeningFilterFields}
        >
          <AppTabs label="أقسام سلامة النظام" tabs={tabs} value={section} onChange={setSection} />
        </FilterBar>
      </div>
      {section === 'overview' && <OverviewSection data={data} />}
      {section === 'findings' && <FindingsSection findings={found.findings} />}
      {section === 'modules' && <ModulesSection modules={found.modules} />}
      {section === 'naming' && <NamingSection naming={naming} />}
      {section === 'analytics' && <AnalyticsSection snapshots={found.snapshots} />}
      {section === 'i18n' && <TranslationsSection rows={found.translations} />}
      <AppPanel title="إجراءات سريعة" subtitle="نقطة تحقق للسجل، وتحديث المؤشرات.">
        <div className="mt-2 flex flex-wrap gap-2">
          <AppButton
            small
            outlined
            icon={SyncIcon}
            label="تحديث المؤشرات"
            busy={refreshSnapshots.busy}
            onPress={() => refreshSnapshots.run()}
          />
          <AppButton {...checkpointButton} outlined label="تحقق التدقيق" />
        </div>
      </AppPanel>
    </div>
  )
}

const allOr = (all: string, values: string[]) => [{ value: 'all', label: all }, ...textChoices([...values].sort())]

function HardeningFilterFields({ filters }: { filters: Filters<HardeningFilters> }) {
  const { data } = useHardening()
  return (
    <>
      <AppDropdown
        label="مستوى الخطورة"
        choices={[{ value: 'all', label: 'كل المستويات' }, ...severityChoices, { value: 'INFO', label: 'معلومات' }]}
        {...filters.field('severity')}
      />
      <AppDropdown
        label="تصنيف المخاطر"
        choices={allOr('كل التصنيفات', data?.overview.findings.map(finding => finding.category) ?? [])}
        heldLabel={filters.values.category}
        {...filters.field('category')}
      />
      <AppDropdown
        label="مجموعة الوحدات"
        choices={allOr('كل المجموعات', data?.modules.map(one => one.group) ?? [])}
        heldLabel={filters.values.group}
        {...filters.field('group')}
      />
    </>
  )
}
