import { type ComponentType, useState } from 'react'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { SearchSheetScaffold } from '@/ui/search/search-filter-sheet'
import { type Filters, filtersOf } from './use-filters'

/** The controls of a filter sheet: `({ filters }) => <AppDropdown label="الحالة" choices={…} {...filters.field('status')} />`. */
export type FilterFields<Values extends object> = ComponentType<{ filters: Filters<Values> }>

export interface FilterSheetTexts {
  title?: string
  subtitle?: string
  applyLabel?: string
  resetLabel?: string
}

interface FilterSheetProps<Values extends object> extends FilterSheetTexts {
  filters: Filters<Values>
  Fields: FilterFields<Values>
}

function FilterSheet<Values extends object>(props: FilterSheetProps<Values> & Asked<Values>) {
  const { filters, Fields, answer, title = 'تصفية النتائج', ...texts } = props
  const [values, setValues] = useState(filters.values)
  const copy = filtersOf(filters.defaults, values, changes => setValues(now => ({ ...now, ...changes })))
  // The search text is not in the sheet, so resetting the sheet leaves it.
  const reset = () => setValues({ ...filters.defaults, ...('q' in values && { q: values.q }) })
  return (
    <SearchSheetScaffold
      {...texts}
      title={title}
      onApply={() => answer(values)}
      onReset={reset}
      onClose={() => answer()}
    >
      <Fields filters={copy} />
    </SearchSheetScaffold>
  )
}

/** Opens a sheet on a copy of the filters; the list changes only when the person applies it. */
export async function askFilters<Values extends object>(
  filters: Filters<Values>,
  Fields: FilterFields<Values>,
  texts: FilterSheetTexts = {},
) {
  const applied = await ask<FilterSheetProps<Values>, Values>(FilterSheet, { ...texts, filters, Fields })
  if (applied) filters.set(applied)
}
