import { type FocusEvent, useRef, useState } from 'react'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { SearchDiscoveryPanel } from '@/ui/search/search-discovery-panel'
import { useRecentSearches } from './search-suggestions'

interface SearchBarProps {
  /** What stands in the field at first. From then on the field has a state of its own, so that typing draws it alone. */
  startText: string
  popular: readonly string[]
  isCustomer: boolean
  onType: (text: string) => void
  onSubmit: (text: string) => void
  onFilter: () => void
  filterCount: number
  /** Nothing is on screen yet. */
  isLoading: boolean
  /** A new answer is on its way while the last one is on screen. */
  isRefreshing: boolean
}

export function SearchBar(props: SearchBarProps) {
  const { startText, popular, isCustomer, onType, onSubmit, onFilter, filterCount, isLoading, isRefreshing } = props
  const [text, setText] = useState(startText)
  const [isExploring, setExploring] = useState(false)
  // The home page's search box leads here with `focus`, so that the keyboard is up at once.
  const [hasFocusAtStart] = useState(() => new URLSearchParams(location.search).has('focus'))
  const recent = useRecentSearches(isCustomer)
  const area = useRef<HTMLDivElement>(null)

  const submit = (wanted: string) => {
    setText(wanted)
    setExploring(false)
    recent.add(wanted)
    onSubmit(wanted)
  }
  const field = () => area.current?.querySelector('input')
  const choose = (wanted: string) => {
    field()?.blur()
    submit(wanted)
  }

  return (
    <div
      ref={area}
      role="group"
      onFocus={({ target }: FocusEvent) => target.matches('input') && setExploring(true)}
      onBlur={({ relatedTarget }) => area.current?.contains(relatedTarget) || setExploring(false)}
      className="sticky top-(--top-bar) z-10 -mx-4 bg-page px-4 py-2 sm:-mx-6 sm:px-6"
    >
      <AppSearchField
        value={text}
        onChange={typed => {
          setText(typed)
          onType(typed)
        }}
        onSubmit={submit}
        autoFocus={hasFocusAtStart}
        hint="اسم القطعة، OEM، SKU أو الباركود"
        aria-label="البحث في كتالوج قطع الغيار"
        onFilter={() => {
          setExploring(false)
          onFilter()
        }}
        filterCount={filterCount}
        loading={isLoading}
      />
      {isRefreshing && (
        <AppProgressBar label="جاري التحميل..." className="absolute inset-x-0 bottom-0 h-0.5 text-primary" />
      )}
      {isExploring && !text.trim() && !isLoading && (
        // It can hold the focus, so that a press inside does not count as leaving the field.
        <div
          tabIndex={-1}
          className="absolute inset-x-4 top-full max-h-[calc(0.6*var(--screen))] overflow-y-auto overscroll-contain rounded-card shadow-float sm:inset-x-6"
        >
          <SearchDiscoveryPanel
            recent={recent.searches}
            popular={popular}
            onSelect={choose}
            onRemove={unwanted => {
              recent.remove(unwanted)
              field()?.focus()
            }}
            onClear={() => {
              recent.clear()
              field()?.focus()
            }}
          />
        </div>
      )}
    </div>
  )
}
