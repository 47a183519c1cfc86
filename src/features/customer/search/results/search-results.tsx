import { memo, useEffect, useRef } from 'react'
import { counted } from '@/core/format/counted'
import type { ListingSummary } from '@/data/marketplace/listing-summary'
import { AppIconButton } from '@/ui/buttons/app-button'
import { Spinner } from '@/ui/feedback/spinner'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppChip, AppChipRow, AppRemovableChip } from '@/ui/fields/toggles'
import { AppAnimatedListView } from '@/ui/layout/app-animated-list-view'
import ResetIcon from '~icons/material-symbols/restart-alt-rounded'
import SortIcon from '~icons/material-symbols/swap-vert-rounded'
import { activeFilters, type SearchFilters, sortModes, withoutFilter } from '../filters/search-filters'
import type { SearchedCar } from './fitment-tag'
import { SearchResultCard } from './search-result-card'

interface SearchResultsHeaderProps {
  /** As many as the server has found, not as many as have come. */
  total: number
  filters: SearchFilters
  onChange: (filters: SearchFilters) => void
  onReset: () => void
  onSort: () => void
}

export function SearchResultsHeader({ total, filters, onChange, onReset, onSort }: SearchResultsHeaderProps) {
  const active = activeFilters(filters)
  return (
    <div className="mb-2">
      <div className="flex items-center gap-x-2">
        <h2 className="font-bold">{counted(total, 'نتيجة متاحة', 'نتائج متاحة')}</h2>
        <span className="min-w-0 flex-1 truncate text-sm text-muted">{`مرتبة حسب ${sortModes[filters.sortBy].label}`}</span>
        <AppIconButton small icon={SortIcon} label="ترتيب النتائج" onPress={onSort} className="-my-2" />
      </div>
      {active.length > 0 && (
        <AppChipRow label="الفلاتر المستخدمة">
          {active.map(({ name, label }) => (
            <AppRemovableChip key={name} label={label} onRemove={() => onChange(withoutFilter(filters, name))} />
          ))}
          <AppChip icon={ResetIcon} label="إعادة الضبط" onPress={onReset} />
        </AppChipRow>
      )}
    </div>
  )
}

interface ResultListProps {
  listings: readonly ListingSummary[]
  car: SearchedCar
  canCompare: boolean
}

/** Drawn anew only when what it shows has changed, however the page around it moves. */
export const ResultList = memo(function ResultList({ listings, car, canCompare }: ResultListProps) {
  return (
    <div className="@container">
      <AppAnimatedListView
        items={listings}
        keyOf={listing => listing.id}
        height={140}
        columns="@min-[760px]:grid-cols-2 @min-[1100px]:grid-cols-3"
      >
        {(listing, index) => (
          <SearchResultCard key={listing.id} listing={listing} car={car} canCompare={canCompare} first={index < 3} />
        )}
      </AppAnimatedListView>
    </div>
  )
})

interface ListEndProps {
  hasMore: boolean
  isLoading: boolean
  problem: string | null
  onMore: () => unknown
}

/** Asks for more long before the person gets here, so that a slow line is seldom seen. */
export function ListEnd({ hasMore, isLoading, problem, onMore }: ListEndProps) {
  const end = useRef<HTMLDivElement>(null)
  const more = useRef(onMore)
  more.current = onMore
  const isWaiting = hasMore && !isLoading && !problem

  useEffect(() => {
    if (!isWaiting || !end.current) return
    const near = new IntersectionObserver(entries => entries.some(entry => entry.isIntersecting) && more.current(), {
      rootMargin: '2000px',
    })
    near.observe(end.current)
    return () => near.disconnect()
  }, [isWaiting])

  return (
    <div ref={end} className="grid min-h-16 place-items-center py-3 text-sm text-muted">
      {problem ? (
        <StaleNotice message={problem} onRetry={onMore} retrying={isLoading} />
      ) : isLoading ? (
        <Spinner className="size-7 text-primary" />
      ) : hasMore ? (
        'مرّر لعرض المزيد'
      ) : (
        'تم عرض جميع النتائج'
      )}
    </div>
  )
}
