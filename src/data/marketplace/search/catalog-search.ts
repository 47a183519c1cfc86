/*
 * Describes a catalogue search and turns the server's reply to it into offers, a total and facets.
 * `readSearchResult` finds the list of offers, checks them against the search once more and
 * removes repeats. Total, next page and facets are taken from the reply as the server states them,
 * so they do not follow what was dropped here.
 */
import type { ApiResponse } from '@/core/http/api-client'
import { dataOf } from '@/core/http/reply'
import { camelKeys, type JsonMap, toMaps, toNumber, toTrimmed, toWhole } from '@/core/read/read'
import { isCustomerVisible, ListingSummary } from '../listing-summary'

/** What to look for. A filter that is missing, empty or false is not sent. */
export interface CatalogSearch {
  q?: string
  categoryId?: string | null
  partBrandId?: string | null
  /** Takes the place of the saved city. */
  cityId?: string | null
  organizationPublicId?: string | null
  providerType?: 'MERCHANT' | 'WORKSHOP' | null
  condition?: 'NEW' | 'USED' | 'REFURBISHED' | null
  authenticity?: 'ORIGINAL' | 'AFTERMARKET' | 'UNKNOWN' | null
  sortBy?: string | null
  /**
   * Zero counts as a value and is sent, unlike an empty text or false.
   */
  minPrice?: number | null
  maxPrice?: number | null
  minRating?: number | null
  minDiscount?: number | null
  offersOnly?: boolean
  supportsPickup?: boolean
  supportsDelivery?: boolean
  supportsInstallation?: boolean
  hasWarranty?: boolean
  /** True unless it is said otherwise. */
  inStockOnly?: boolean
  /**
   * Not sent itself: it keeps the saved car's parameters out of the request.
   */
  ignoreVehicle?: boolean
  /**
   * Leaves out the whole saved place, with district, position and radius. A `cityId` in the search
   * is still sent.
   */
  ignoreSavedLocation?: boolean
}

export interface MarketplaceFacetOption {
  value: string
  displayName: string
  count: number
}

/** By what the found offers can be narrowed further. */
export interface MarketplaceSearchFacets {
  categories: readonly MarketplaceFacetOption[]
  brands: readonly MarketplaceFacetOption[]
  cities: readonly MarketplaceFacetOption[]
  providers: readonly MarketplaceFacetOption[]
  /**
   * 0 also stands for a bound that the server did not give.
   */
  minPrice: number
  maxPrice: number
}

export interface MarketplaceSearchResult {
  items: readonly ListingSummary[]
  total: number
  hasNextPage: boolean
  facets: MarketplaceSearchFacets
}

export function readSearchResult(response: ApiResponse, search: CatalogSearch): MarketplaceSearchResult {
  const reply = dataOf(response)
  const { items, rows, results, records, list, data } = reply
  // The first of these that is a list wins, even an empty one, so their order matters.
  const found = toMaps([response.data, items, rows, results, records, list, data].find(Array.isArray))
  // For an id that comes twice, the first place and the later content are kept.
  const listings = uniqueListings(found.map(ListingSummary.fromMap).filter(listing => passes(listing, search)))
  const meta = camelKeys(reply.meta)
  // `items` can be fewer than the server counted: if one of three offers is dropped and
  // `meta.total` is 5, two items stand beside a total of 5.
  return {
    items: listings,
    total: toWhole(meta.total) ?? listings.length,
    hasNextPage: meta.hasNextPage === true,
    facets: readFacets(camelKeys(reply.facets)),
  }
}

/** Servers have let through what was filtered out. */
function passes(listing: ListingSummary, { inStockOnly = true, offersOnly, minDiscount }: CatalogSearch) {
  if (!isCustomerVisible(listing, { soldOutToo: !inStockOnly })) return false
  // Either sign is enough: a sale price with a discount of 0 passes, and so does a discount
  // without a sale price.
  if (offersOnly && listing.salePrice === null && listing.discountPercent <= 0) return false
  // The limit itself passes: with 20, an offer at 20 stays and one at 19 goes. Missing or 0 sets
  // no limit.
  return !minDiscount || listing.discountPercent >= minDiscount
}

/** Lists move on while people page through them, and an offer may come twice. */
export const uniqueListings = (listings: readonly ListingSummary[]) => [
  ...new Map(listings.map(listing => [listing.id, listing])).values(),
]

function readFacets(facets: JsonMap): MarketplaceSearchFacets {
  return {
    categories: readOptions(facets.categories),
    brands: readOptions(facets.brands),
    cities: readOptions(facets.cities),
    providers: readOptions(facets.providers, 'publicId'),
    minPrice: toNumber(facets.minPrice) ?? 0,
    maxPrice: toNumber(facets.maxPrice) ?? 0,
  }
}

/**
 * `||` rather than `??`, so that an empty Arabic name gives way to the English one, and that to
 * `displayName`.
 */
const readOptions = (list: unknown, key = 'id'): MarketplaceFacetOption[] =>
  toMaps(list)
    .map(camelKeys)
    .map(option => ({
      value: toTrimmed(option[key]),
      displayName: toTrimmed(option.nameAr) || toTrimmed(option.nameEn) || toTrimmed(option.displayName),
      count: toWhole(option.count) ?? 0,
    }))
