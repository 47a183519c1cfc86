import { useState } from 'react'
import { formatNumber } from '@/core/format/number'
import type { MarketplaceSearchFacets } from '@/data/marketplace/search/catalog-search'
import { AppRangeSlider } from '@/ui/fields/app-range-slider'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { type Prices, priceBounds, type Range, readPrices } from './prices'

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

export function PriceRangeFields(prices: ReturnType<typeof usePriceRange>) {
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
        fromLabel="أقل سعر"
        toLabel="أعلى سعر"
      />
      <div className="grid grid-cols-2 gap-3">
        <AppTextField {...field} label="من" value={from} onChange={setFrom} />
        <AppTextField {...field} label="إلى" value={to} onChange={setTo} />
      </div>
    </>
  )
}
