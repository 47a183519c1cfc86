import { useState } from 'react'
import { formatNumber } from '@/core/format/number'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { toWhole } from '@/core/read/read'
import type { MarketplaceSearchFacets } from '@/data/marketplace/search/catalog-search'
import { AppRangeSlider } from '@/ui/fields/app-range-slider'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import type { SearchFilters } from './search-filters'

type Range = readonly [number, number]
type Prices = Pick<SearchFilters, 'minPrice' | 'maxPrice'>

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

const clamp = (value: number, [min, max]: Range) => Math.min(max, Math.max(min, value))

export function usePriceRange({ minPrice, maxPrice }: Prices, facets: MarketplaceSearchFacets) {
  const bounds = priceBounds(facets)
  const start = clamp(minPrice ?? bounds[0], bounds)
  const end = clamp(maxPrice ?? bounds[1], [start, bounds[1]])
  const [isOn, setOn] = useState(minPrice !== null || maxPrice !== null)
  const [range, setRange] = useState<Range>([start, end])
  const [from, setFrom] = useState(formatNumber(minPrice ?? start))
  const [to, setTo] = useState(formatNumber(maxPrice ?? end))

  const move = (moved: Range) => {
    setRange(moved)
    setFrom(formatNumber(moved[0]))
    setTo(formatNumber(moved[1]))
  }
  const reset = () => {
    setOn(false)
    move(bounds)
  }
  return {
    bounds,
    isOn,
    range,
    from,
    to,
    setFrom,
    setTo,
    move,
    reset,
    turn: (on: boolean) => (on ? setOn(true) : reset()),
    read: () => readPrices(isOn, from, to),
  }
}

export function PriceRange(prices: ReturnType<typeof usePriceRange>) {
  const { bounds, isOn, range, from, to, setFrom, setTo, move, turn } = prices
  const [min, max] = bounds
  const field = { keyboard: 'number', maxLength: 9, allow: /[\d٠-٩]/, disabled: !isOn, trailing: 'ريال' } as const
  return (
    <>
      <AppSwitchRow label="تفعيل نطاق السعر" checked={isOn} onChange={turn} />
      <div className="flex justify-between text-sm text-muted">
        <span>{formatNumber(range[0])} ريال</span>
        <span>{formatNumber(range[1])} ريال</span>
      </div>
      <AppRangeSlider
        min={min}
        max={max}
        step={(max - min) / 20}
        value={[range[0], range[1]]}
        onChange={isOn ? move : undefined}
        fromLabel="من"
        toLabel="إلى"
      />
      <div className="grid grid-cols-2 gap-3">
        <AppTextField {...field} label="من" value={from} onChange={setFrom} />
        <AppTextField {...field} label="إلى" value={to} onChange={setTo} />
      </div>
    </>
  )
}
