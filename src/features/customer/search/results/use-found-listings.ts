import { useInfiniteQuery } from '@tanstack/react-query'
import { useEffect, useLayoutEffect, useMemo, useRef } from 'react'
import { UserFacingError } from '@/core/http/api-exception'
import { AppPerformance } from '@/core/images/app-performance'
import { foundListings, searchAnew, searchQuery } from '@/data/marketplace/search/catalog-queries'
import type {
  CatalogSearch,
  MarketplaceSearchFacets,
  MarketplaceSearchResult,
} from '@/data/marketplace/search/catalog-search'

interface Found {
  by: CatalogSearch
  pages: readonly MarketplaceSearchResult[]
}

const noFacets: MarketplaceSearchFacets = {
  categories: [],
  brands: [],
  cities: [],
  providers: [],
  minPrice: 0,
  maxPrice: 0,
}

const messageOf = (error: Error) =>
  UserFacingError.message(error, { fallback: 'تعذر تحميل نتائج البحث. تحقق من الاتصال ثم أعد المحاولة.' })

/**
 * What a search has found. While a new one is on its way, or has failed, the last one's offers stay on screen; they are
 * never mixed, and more pages come only for the search that is in force.
 */
export function useFoundListings(search: CatalogSearch, isReady: boolean) {
  const { data, error, isFetching, isFetchingNextPage, isFetchNextPageError, hasNextPage, fetchNextPage } =
    useInfiniteQuery({ ...searchQuery(search), enabled: isReady })

  const last = useRef<Found>(undefined)
  if (data) last.current = { by: search, pages: data.pages }
  // Emptied under the same search: the car, the place or the person has changed, and the old offers must go.
  else if (last.current?.by === search) last.current = undefined
  const { by, pages } = last.current ?? {}
  const listings = useMemo(() => foundListings(pages ?? []), [pages])

  const first = useRef(search)
  useEffect(() => {
    if (isReady && search !== first.current) void searchAnew(search)
  }, [search, isReady])

  const shown = useRef(by)
  useLayoutEffect(() => {
    if (by && shown.current && by !== shown.current && scrollY > 0) scrollTo(0, 0)
    shown.current = by
  }, [by])

  const newest = pages?.at(-1)
  useEffect(() => {
    const closed = new AbortController()
    const pictures = newest?.items.map(listing => listing.imageUrl) ?? []
    AppPerformance.preloadPublicImages(pictures, 8, closed.signal)
    return () => closed.abort()
  }, [newest])

  const isLoading = isFetching && !isFetchingNextPage
  const isCurrent = data !== undefined
  const hasMore = isCurrent && hasNextPage
  return {
    found: by && { by, listings, total: pages?.[0]?.total ?? 0 },
    facets: pages?.[0]?.facets ?? noFacets,
    isLoading,
    isLoadingMore: isFetchingNextPage,
    /** What is on screen is what was looked for last. */
    isCurrent,
    hasMore,
    /** Why there is nothing new, and why there is no more. */
    problem: error && !isFetchNextPageError && !isLoading ? messageOf(error) : null,
    problemWithMore: error && isFetchNextPageError ? messageOf(error) : null,
    loadMore: () => hasMore && !isFetching && fetchNextPage(),
    refresh: () => searchAnew(search, { force: true }),
  }
}
