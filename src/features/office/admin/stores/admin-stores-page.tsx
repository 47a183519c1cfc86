import { useMemo } from 'react'
import { counted } from '@/core/format/counted'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import { filteredStores, noStoreFilters, storeSearchTexts, storesSummary } from '@/data/admin/stores/store-filters'
import { storeRows } from '@/data/admin/stores/store-row'
import { adminSubscriptionsQuery } from '@/data/admin/subscriptions/admin-subscriptions-queries'
import { verificationRequestsQuery } from '@/data/admin/verifications/admin-verifications-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterChips } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useFollowing } from '@/shell/lists/use-following'
import { usePreparedSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { ask } from '@/ui/dialogs/ask'
import { AppLoadingState } from '@/ui/feedback/states'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { SectionTitle } from '@/ui/layout/section-title'
import AddStoreIcon from '~icons/material-symbols/add-business-outline-rounded'
import { FiltersSheet } from './filters-sheet'
import { StoreSheet } from './form/store-sheet'
import { StoresList } from './stores-list'

const typeTabs = [
  { value: 'ALL', label: 'الكل' },
  { value: 'MERCHANT', label: 'المتاجر' },
  { value: 'WORKSHOP', label: 'الورش' },
]

export function AdminStoresPage() {
  const stores = usePageData({ ...adminStoresQuery(), refetchOnMount: 'always' })
  // These two only add to the rows, so the page neither waits for them nor fails with them.
  const enabled = Boolean(stores.data)
  const subscriptions = usePageData({ ...adminSubscriptionsQuery(), enabled })
  const requests = usePageData({ ...verificationRequestsQuery(), enabled })
  const filters = useFilters('admin-stores', noStoreFilters)

  const rows = useMemo(
    () => storeRows(stores.data ?? [], subscriptions.data, requests.data),
    [stores.data, subscriptions.data, requests.data],
  )
  const summary = useMemo(() => storesSummary(rows), [rows])
  usePreparedSearch(rows, storeSearchTexts)
  const found = filteredStores(rows, filters.values)
  const known = (figure: number) => (stores.data ? figure : '–')

  function reload() {
    void subscriptions.reload()
    void requests.reload()
    return stores.reload()
  }

  const Sheet = useFollowing(FiltersSheet, { summary })
  async function chooseFilters() {
    const chosen = await ask(Sheet, { filters: filters.values })
    if (chosen) filters.set(chosen)
  }

  return (
    <AppScaffold title="إدارة المتاجر والورش" onRefresh={reload}>
      <AppCommerceHero
        low
        title="إدارة المتاجر والفروع"
        subtitle="تحكم سريع بالمتاجر والفروع والورش."
        eyebrow={`${known(found.length)} ظاهر`}
        className="mb-3"
      >
        <AppHeroFigures
          figures={[
            [known(summary.total), 'الإجمالي'],
            [known(summary.active), 'النشطة'],
            [known(summary.inReview), 'مراجعة'],
            [known(summary.branchNames.length), 'الفروع'],
            [known(summary.disabled), 'معطلة'],
          ]}
        />
      </AppCommerceHero>
      <div className="mb-2 grid grid-cols-1 gap-2">
        <AppSearchField
          compact
          hint="بحث ذكي: المتجر، الجوال، المالك، الفرع أو الموقع"
          {...filters.field('q')}
          onClear={filters.clear}
          filterCount={filters.count + (filters.values.q.trim() ? 1 : 0)}
          onFilter={chooseFilters}
          className="max-w-2xl"
        />
        <FilterChips label="نوع الحساب" choices={typeTabs} {...filters.field('type')} />
        <SectionTitle
          title="نتائج المتاجر والورش"
          subtitle={counted(known(found.length), 'نتيجة', 'نتائج')}
          trailing={<AppButton small icon={AddStoreIcon} label="إضافة متجر" onPress={() => ask(StoreSheet, {})} />}
        />
      </div>
      <PageState
        of={stores}
        errorTitle="تعذر تحميل إدارة المتاجر والورش"
        loading={<AppLoadingState text="جارٍ تحميل المتاجر والورش..." />}
      >
        {() => <StoresList stores={found} isFirst={!rows.length} />}
      </PageState>
    </AppScaffold>
  )
}
