import { type ComponentType, useLayoutEffect, useMemo, useState } from 'react'
import { afterPaint } from '@/ui/after-paint'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { changesOf } from '@/ui/fields/use-fields'
import { SearchSheetScaffold } from '@/ui/search/search-filter-sheet'
import { type Filters, filtersOf } from './use-filters'

/** The controls of a filter sheet: `({ filters }) => <AppDropdown label="الحالة" choices={…} {...filters.field('status')} />`. */
export type FilterFields<Values extends object> = ComponentType<{ filters: Filters<Values> }>

export interface FilterSheetTexts {
  title?: string
  subtitle?: string
  applyLabel?: string
  resetLabel?: string
  /** Resetting needs no second button: it applies and closes. */
  resetApplies?: boolean
}

interface FilterSheetProps<Values extends object> extends FilterSheetTexts {
  filters: Filters<Values>
  Fields: FilterFields<Values>
}

function FilterSheet<Values extends object>(props: FilterSheetProps<Values> & Asked<void>) {
  const { filters, Fields, answer, title = 'تصفية النتائج', resetApplies, ...texts } = props
  const [values, setValues] = useState(filters.values)
  const { defaults } = filters
  // Their choices may be gathered from thousands of rows: drawn again only when a value changes.
  const fields = useMemo(
    () => <Fields filters={filtersOf(defaults, values, changes => setValues(now => ({ ...now, ...changes })))} />,
    [Fields, defaults, values],
  )
  // The search text is not in the sheet, so resetting the sheet leaves it.
  const cleared = { ...defaults, ...('q' in values && { q: values.q }) }
  const [isApplied, setApplied] = useState(false)
  function apply(chosen: Values) {
    // Not the rest: letters of a search may have arrived since the sheet opened.
    filters.set(changesOf({ saved: filters.values, values: chosen }))
    setApplied(true)
  }
  // Closing a dialog has the browser restyle the whole page behind it. The narrowed list is shown before that.
  useLayoutEffect(() => (isApplied ? afterPaint(answer) : undefined), [isApplied, answer])
  return (
    <SearchSheetScaffold
      {...texts}
      title={title}
      unseen={isApplied}
      onApply={() => apply(values)}
      onReset={() => (resetApplies ? apply(cleared) : setValues(cleared))}
      onClose={() => answer()}
    >
      {fields}
    </SearchSheetScaffold>
  )
}

/** Opens a sheet on a copy of the filters; the list changes only when the person applies it. */
export async function askFilters<Values extends object>(
  filters: Filters<Values>,
  Fields: FilterFields<Values>,
  texts: FilterSheetTexts = {},
) {
  await ask<FilterSheetProps<Values>, void>(FilterSheet, { ...texts, filters, Fields })
}
