import { normalizeDigits } from '@/core/phone/yemen-phone'
import { toWhole } from '@/core/read/read'
import type { MarketplaceSearchFacets } from '@/data/marketplace/search/catalog-search'
import type { SearchFilters } from './search-filters'

export type Range = readonly [number, number]
export type Prices = Pick<SearchFilters, 'minPrice' | 'maxPrice'>

/** The ends of the slider: the prices of the found offers, in whole rials. */
export function priceBounds({ minPrice, maxPrice }: Pick<MarketplaceSearchFacets, 'minPrice' | 'maxPrice'>): Range {
  const min = Math.max(0, Math.floor(minPrice))
  const max = Math.ceil(maxPrice)
  return [min, max > min ? max : min + 100_000]
}

/** The prices that were typed, or what is wrong with them. */
export function readPrices(isOn: boolean, from: string, to: string): Prices | string {
  if (!isOn) return { minPrice: null, maxPrice: null }
  const [minPrice, maxPrice] = [from, to].map(text => toWhole(normalizeDigits(text))) as [number | null, number | null]
  if (minPrice === null || maxPrice === null) return 'أدخل نطاق سعر صحيحًا'
  return maxPrice < minPrice ? 'الحد الأدنى للسعر أكبر من الحد الأعلى' : { minPrice, maxPrice }
}
