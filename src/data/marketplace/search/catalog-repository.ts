import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { toMap, toMaps } from '@/core/read/read'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { ListingSummary, priceToPay } from '../listing-summary'
import { readMarketContext } from '../market-context'
import { type CatalogSearch, readSearchResult } from './catalog-search'

/** Offers from the whole market, found by what they are. */
export class CatalogRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly local: LocalStorageService,
  ) {}

  /** Looks for the customer's own car near the customer's own place, unless the search says otherwise. */
  async searchCatalog(search: CatalogSearch, { page = 1, limit = 20 } = {}) {
    const { q = '', ignoreVehicle, ignoreSavedLocation, inStockOnly = true, ...filters } = search
    const { carParameters, placeParameters } = await readMarketContext(this.local)
    const wanted = Object.entries({ ...filters, q: q.trim() }).filter(([, value]) => value || value === 0)
    const queryParameters = {
      ...(!ignoreSavedLocation && placeParameters),
      ...(!ignoreVehicle && carParameters),
      ...Object.fromEntries(wanted),
      inStockOnly,
      availableOnly: inStockOnly,
      includeFacets: page === 1,
      page,
      limit,
    }
    return readSearchResult(await this.api.get(ApiEndpoints.listings, { queryParameters }), search)
  }

  /**
   * The offers for one part, that of the named listing when it is known by number. Where the server cannot compare, the
   * cheapest offers that a search finds have to do.
   */
  async compareOffers({ listingId, q }: { listingId: string; q: string }): Promise<readonly ListingSummary[]> {
    const id = listingId.trim()
    const search = async () => (await this.searchCatalog({ q, sortBy: 'price_asc' }, { limit: 16 })).items
    if (!/^\d+$/.test(id)) return search()
    const { carParameters, placeParameters } = await readMarketContext(this.local)
    const queryParameters = { q: q.trim() || null, ...placeParameters, ...carParameters, limit: 16 }
    try {
      const { data } = toMap((await this.api.get(ApiEndpoints.listingCompare(id), { queryParameters })).data)
      return toMaps(Array.isArray(data) ? data : toMap(data).items).map(ListingSummary.fromMap)
    } catch {
      const rank = (listing: ListingSummary) => (listing.id === id ? -1 : priceToPay(listing))
      return [...(await search())].sort((one, other) => rank(one) - rank(other))
    }
  }
}

export const catalogRepository = new CatalogRepository(apiClient, localStorageService)
