import type { ReactNode } from 'react'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { AppChip, AppChipRow } from '@/ui/fields/toggles'
import SearchOffIcon from '~icons/material-symbols/search-off-rounded'
import { askFilters, type FilterFields, type FilterSheetTexts } from './ask-filters'
import type { Filters } from './use-filters'

interface FilterBarProps<Values extends { q: string }> {
  filters: Filters<Values>
  /** What can be searched for. */
  hint: string
  /** The controls of the filter sheet; without them there is no filter button. */
  fields?: FilterFields<Values>
  sheet?: FilterSheetTexts
  /** How many rows are left; said while the list is narrowed. "100+" where the server sends no more. */
  found?: number | string
  /** Beside the search field: one small button, such as "add". */
  action?: ReactNode
  /** The filter that is used most, always in sight: `FilterChips` or `AppTabs`. */
  children?: ReactNode
}

/**
 * Search and filters above the rows of a list. It stands outside `PageState`, so that it stays while the rows load.
 *
 *   <FilterBar filters={filters} hint="ابحث بالاسم أو الجوال" fields={UserFilterFields} found={found.length}>
 *     <FilterChips label="الحالة" choices={statuses} {...filters.field('status')} />
 *   </FilterBar>
 */
export function FilterBar<Values extends { q: string }>(props: FilterBarProps<Values>) {
  const { filters, hint, fields, sheet, found, action, children } = props
  return (
    <div className="mb-3 grid grid-cols-1 gap-2">
      {/* The field grows while one searches. An action that has no room beside it then wraps into a line that is cut off. */}
      <div className="flex flex-wrap justify-between gap-x-2 max-sm:overflow-clip max-sm:[overflow-clip-margin:1px]">
        <AppSearchField
          compact
          hint={hint}
          {...filters.field('q')}
          filterCount={filters.count}
          onFilter={fields && (() => askFilters(filters, fields, sheet))}
          className="max-w-2xl flex-1"
        />
        {action && <div className="-mb-12.5 flex min-h-12.5 items-center self-start empty:hidden">{action}</div>}
      </div>
      {children}
      {filters.active && (
        <div className="-my-1 flex items-center gap-2 text-sm">
          {found !== undefined && (
            <span role="status" className="text-muted">
              النتائج: {found}
            </span>
          )}
          <button type="button" onClick={filters.clear} className="min-h-10 px-2 font-bold text-primary-ink">
            مسح الفلاتر
          </button>
        </div>
      )}
    </div>
  )
}

interface FilterChipsProps<Value> {
  /** What is chosen here, for those who hear the page. */
  label: string
  choices: readonly { value: Value; label: string; count?: number | '…' }[]
  value: Value
  onChange: (value: Value) => void
}

/** One of a few values, each a chip. */
export function FilterChips<Value>({ label, choices, value, onChange }: FilterChipsProps<Value>) {
  return (
    <AppChipRow label={label}>
      {choices.map(choice => (
        <AppChip
          key={String(choice.value)}
          label={choice.label}
          count={choice.count}
          selected={choice.value === value}
          onPress={() => onChange(choice.value)}
        />
      ))}
    </AppChipRow>
  )
}

/** In place of the rows when search and filters leave none. */
export const NothingFound = (texts: Partial<Parameters<typeof AppEmptyState>[0]>) => (
  <AppEmptyState icon={SearchOffIcon} title="لا توجد نتائج مطابقة" message="جرّب تغيير البحث أو الفلاتر." {...texts} />
)
