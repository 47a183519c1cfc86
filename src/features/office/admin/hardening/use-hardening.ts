import { analyticsSnapshotsQuery } from '@/data/admin/analytics/admin-analytics-queries'
import {
  namingStandardReportQuery,
  systemHardeningOverviewQuery,
  systemModulesQuery,
} from '@/data/admin/hardening/admin-hardening-queries'
import { translationCatalogQuery } from '@/data/admin/translations/admin-translations-queries'
import { useSearch } from '@/shell/lists/use-search'
import { useSources } from '@/shell/page/use-sources'

/** The score is made of all the reports, so none may be missing. */
export const useHardening = () =>
  useSources(
    {
      overview: systemHardeningOverviewQuery(),
      naming: namingStandardReportQuery(),
      modules: systemModulesQuery('ar'),
      snapshots: analyticsSnapshotsQuery(),
      translations: translationCatalogQuery(),
    },
    { needs: ['overview', 'naming', 'modules', 'snapshots', 'translations'] },
  )

export type HardeningData = NonNullable<ReturnType<typeof useHardening>['data']>

export const noHardeningFilters = { q: '', severity: 'all', category: 'all', group: 'all' }
export type HardeningFilters = typeof noHardeningFilters

const is = (chosen: string, value: string) => chosen === 'all' || chosen === value

export function useFiltered(data: HardeningData, { q, severity, category, group }: HardeningFilters) {
  const findings = useSearch(data.overview.findings, q, finding => Object.values(finding))
  const modules = useSearch(data.modules, q, one => [one.title, one.code, one.group, one.permission])
  return {
    findings: findings.filter(finding => is(severity, finding.severity) && is(category, finding.category)),
    modules: modules.filter(one => is(group, one.group)),
    snapshots: useSearch(data.snapshots, q, one => [one.label, one.group, one.sourceModule, one.value]),
    translations: useSearch(data.translations, q, row => [row.key, row.locale, row.value, row.namespace]),
  }
}
