import { AppScaffold } from '@/shell/frame/app-scaffold'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { showSnack } from '@/ui/feedback/snack'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppErrorState } from '@/ui/feedback/states'
import ResetIcon from '~icons/material-symbols/restart-alt-rounded'
import { activeFilters, areEqual, defaultFilters } from './filters/search-filters'
import { chooseSort } from './filters/sort-search'
import { NoSearchResults } from './results/no-search-results'
import { ListEnd, ResultList, SearchResultsHeader } from './results/search-results'
import { useFoundListings } from './results/use-found-listings'
import { SearchBar } from './search-bar'
import { SearchChips } from './search-context'
import { popularSearches } from './search-suggestions'
import { type Category, useArrival, useMarketSearch } from './use-market-search'

interface MarketplaceSearchPageProps {
  categoryId: string | null
  categoryName: string | null
}

/** Opened for a category, or none. The rest of the search it reads from its address, where it also writes it. */
export function MarketplaceSearchPage({ categoryId, categoryName }: MarketplaceSearchPageProps) {
  return <MarketSearch key={useArrival()} category={{ id: categoryId, name: categoryName }} />
}

function MarketSearch({ category }: { category: Category }) {
  const search = useMarketSearch(category)
  const { filters, isCustomer, place, car, look } = search
  const results = useFoundListings(search.question, search.isReady)
  const { found, facets, isLoading, problem } = results
  const hasCards = Boolean(found?.listings.length)
  const filterCount = activeFilters(filters).length
  const title = category.name ? `قطع ${category.name}` : null

  const reset = () => look(defaultFilters)
  async function sort() {
    search.settle()
    const sortBy = await chooseSort(filters.sortBy, { hasPosition: place?.hasPosition === true })
    if (sortBy && sortBy !== filters.sortBy) look({ ...filters, sortBy })
  }
  async function narrow() {
    search.settle()
    const sheet = await import('./filters/ask-filters').catch(() => {
      showSnack('تعذر فتح الفلاتر. تحقق من الاتصال وحاول مرة أخرى.', { tone: 'danger' })
    })
    const chosen = await sheet?.askSearchFilters({ filters, facets, hasCategory: category.id !== null })
    if (chosen && !areEqual(chosen, filters)) look(chosen)
  }

  return (
    <AppScaffold title={title ?? 'الكتالوج والبحث'} onRefresh={results.refresh}>
      <div className="flex items-center justify-between">
        <h2 className="text-sm font-bold text-muted">{title ?? 'ابحث عن القطعة الصحيحة'}</h2>
        {filterCount > 0 && (
          <AppIconButton
            small
            icon={ResetIcon}
            label="إعادة تعيين"
            onPress={reset}
            className="-my-3 text-primary-ink"
          />
        )}
      </div>
      <SearchBar
        startText={search.q}
        popular={popularSearches(facets)}
        isCustomer={isCustomer}
        onType={search.type}
        onSubmit={search.submit}
        onFilter={narrow}
        filterCount={filterCount}
        isLoading={isLoading && !hasCards}
        isRefreshing={isLoading && hasCards}
      />
      <SearchChips
        filters={filters}
        onChange={look}
        onSort={sort}
        isCustomer={isCustomer}
        car={car}
        cityName={place?.cityName ?? ''}
        categoryName={category.name}
      />
      {/* The focus stays in the field while the results change below it. */}
      <p role="status" className="sr-only">
        {found && !isLoading && `النتائج: ${found.total}`}
      </p>
      <div className="mt-1">
        {hasCards && problem && <StaleNotice message={problem} onRetry={results.refresh} />}
        {found && hasCards ? (
          <>
            <SearchResultsHeader total={found.total} filters={filters} onChange={look} onReset={reset} onSort={sort} />
            <ResultList
              listings={found.listings}
              car={!car ? 'none' : found.by.ignoreVehicle ? 'ignored' : 'matched'}
              canCompare={isCustomer}
            />
          </>
        ) : problem ? (
          <AppErrorState title="تعذر تحميل الكتالوج" message={problem} onRetry={() => look()} />
        ) : !found || isLoading ? (
          <AppCardSkeletonList count={6} />
        ) : (
          !results.hasMore && (
            <NoSearchResults
              byCar={Boolean(car) && !filters.ignoreVehicle}
              byCity={Boolean(place?.cityName) && !filters.ignoreSavedCity && !filters.city}
              onWiden={scope => look({ ...filters, ...scope })}
              onReset={filterCount > 0 ? reset : undefined}
              onNarrow={narrow}
            />
          )
        )}
        {results.isCurrent && (hasCards || results.hasMore) && (
          <ListEnd
            hasMore={results.hasMore}
            isLoading={results.isLoadingMore}
            problem={results.problemWithMore}
            onMore={results.loadMore}
          />
        )}
      </div>
    </AppScaffold>
  )
}
