import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query'
import { apiClient } from '@/core/http/api-client'
import { localStorageService } from '@/core/storage/local-storage-service'
import { queryClient } from '@/data/query/query-client'
import { catalogRepository } from './catalog-repository'
import { type CatalogSearch, type MarketplaceSearchResult, uniqueListings } from './catalog-search'

const freshFor = 45_000

/** The pages found so far; each carries the search that found it, so that searches never mix. */
export const searchQuery = (search: CatalogSearch) =>
  infiniteQueryOptions({
    queryKey: ['market', 'search', { ...search, q: search.q?.trim().toLowerCase() }],
    queryFn: ({ pageParam }) => catalogRepository.searchCatalog(search, { page: pageParam }),
    initialPageParam: 1,
    getNextPageParam: (last: MarketplaceSearchResult, _pages, page) => (last.hasNextPage ? page + 1 : null),
    // Reloading by itself would ask for every page again, one after the other: a list that was paged through stays as it
    // was left, and whoever searches anew begins at its first page.
    staleTime: ({ state }) => ((state.data?.pages.length ?? 0) > 1 ? 'static' : freshFor),
    // Long enough to read a few offers and come back.
    gcTime: 1_800_000,
  })

/**
 * Searches from the first page on, unless the answer is still fresh or `force` asks for the server. What was found
 * before stays until the new answer has come. Never fails: the outcome shows in `searchQuery`.
 */
export async function searchAnew(search: CatalogSearch, { force = false } = {}) {
  if (force) apiClient.forgetReads()
  await queryClient.prefetchInfiniteQuery({ ...searchQuery(search), pages: 1, staleTime: force ? 0 : freshFor })
}

/** What the customer's saved place means for a search: its name, and whether distances from it are known. */
export const searchPlaceQuery = () =>
  queryOptions({
    queryKey: ['market', 'search-place'],
    queryFn: async () => {
      const [cityName, latitude, longitude] = await Promise.all([
        localStorageService.getSelectedCity(),
        localStorageService.getSelectedLatitude(),
        localStorageService.getSelectedLongitude(),
      ])
      return { cityName, hasPosition: latitude !== null && longitude !== null }
    },
    gcTime: Number.POSITIVE_INFINITY,
  })

/** The offers of all pages; total and facets are those of the first one. */
export const foundListings = (pages: readonly MarketplaceSearchResult[]) =>
  uniqueListings(pages.flatMap(page => page.items))

/** The offers that compete with a listing, or that a search for the part finds. */
export const offersQuery = ({ listingId, q }: { listingId: string; q: string }) =>
  queryOptions({
    queryKey: ['market', 'offers', listingId, q],
    queryFn: () => catalogRepository.compareOffers({ listingId, q }),
  })
