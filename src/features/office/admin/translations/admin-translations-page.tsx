import { counted } from '@/core/format/counted'
import { tr } from '@/core/texts/texts'
import { translationCatalogQuery } from '@/data/admin/translations/admin-translations-queries'
import type { Translation } from '@/data/admin/translations/admin-translations-repository'
import {
  applyFilters,
  languageFilters,
  namespacesOf,
  normalizeTranslations,
  noTranslationFilters,
  qualityFilters,
  type TranslationEntry,
  type TranslationFilters,
  translationStats,
} from '@/data/admin/translations/translation-entries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { useFollowing } from '@/shell/lists/use-following'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { ask } from '@/ui/dialogs/ask'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { SectionTitle } from '@/ui/layout/section-title'
import AddIcon from '~icons/material-symbols/add-rounded'
import { TranslationEditor } from './translation-editor'
import { TranslationList } from './translation-list'

const entriesOf = (rows: Translation[]) => normalizeTranslations(rows.map(row => row.raw))
const useCatalog = () => usePageData({ ...translationCatalogQuery(), select: entriesOf })

export function AdminTranslationsPage() {
  const catalog = useCatalog()
  const filters = useFilters('admin-translations', noTranslationFilters)
  const searched = useSearch(catalog.data, filters.values.q, entry => [
    entry.key,
    entry.namespace,
    entry.arabic,
    entry.english,
    entry.status,
  ])
  const found = applyFilters(searched, filters.values)
  const Editor = useFollowing(TranslationEditor, { stored: catalog.data })
  const addKey = () => ask(Editor, {})

  return (
    <AppScaffold title={tr('admin.i18n_catalog')} onRefresh={catalog.reload}>
      <CatalogHero entries={catalog.data} />
      <FilterBar filters={filters} hint="بحث في المفتاح أو النص أو المساحة" fields={TranslationFilterFields} />
      <PageState of={catalog} loading={<AppCardSkeletonList count={6} />}>
        {all => (
          <div className="grid grid-cols-1 gap-2">
            <SectionTitle
              title="مفاتيح الترجمة"
              subtitle={`${found.length} من ${counted(all.length, 'مفتاح', 'مفاتيح')}`}
              trailing={<AppButton small icon={AddIcon} label={tr('admin.i18n.add_key')} onPress={addKey} />}
            />
            <TranslationList entries={found} onAdd={addKey} />
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

/** It stands there from the start, or it would push the search away from under the finger. */
function CatalogHero({ entries }: { entries: readonly TranslationEntry[] | undefined }) {
  const stats = translationStats(entries ?? [])
  const known = (figure: number | string) => (entries ? figure : '—')
  return (
    <AppCommerceHero
      low
      title="كتالوج الترجمة"
      subtitle="إدارة النصوص العربية والإنجليزية لكل النظام من مكان واحد."
      className="mb-3"
    >
      <AppHeroFigures
        figures={[
          [known(`${stats.completionRate}%`), 'نسبة الاكتمال'],
          [known(stats.namespaceCount), 'مساحات الترجمة'],
          [known(stats.totalCount), 'المفاتيح'],
        ]}
      />
      <AppHeroFigures
        figures={[
          [known(stats.completeCount), 'مكتملة'],
          [known(stats.missingArabicCount), 'ناقص عربي'],
          [known(stats.missingEnglishCount), 'ناقص إنجليزي'],
        ]}
      />
    </AppCommerceHero>
  )
}

function TranslationFilterFields({ filters }: { filters: Filters<TranslationFilters> }) {
  const namespaces = namespacesOf(useCatalog().data ?? []).map(value => ({ value, label: value }))
  return (
    <>
      <AppDropdown
        label="مساحة الترجمة"
        choices={[{ value: 'all', label: 'كل المساحات' }, ...namespaces]}
        heldLabel={filters.values.namespace}
        {...filters.field('namespace')}
      />
      <AppDropdown label="اللغة" choices={languageFilters} {...filters.field('language')} />
      <AppDropdown label="حالة الاكتمال" choices={qualityFilters} {...filters.field('quality')} />
    </>
  )
}
