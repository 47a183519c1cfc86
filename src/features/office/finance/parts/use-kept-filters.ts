import { useState } from 'react'
import { fitting } from '@/core/storage/kept-shape'
import { visitDraft } from '@/data/auth/personal-draft'
import { type Filters, filtersOf } from '@/shell/lists/use-filters'

/** `useFilters` for a page where people work all day: a reload leaves them where they were, too. */
export function useKeptFilters<Values extends object>(list: string, defaults: Values): Filters<Values> {
  const kept = visitDraft<Values>(`brintova.filters.${list}`)
  const [values, setValues] = useState<Values>(() => ({ ...defaults, ...fitting(defaults, kept.read()) }))
  return filtersOf(defaults, values, changes =>
    setValues(now => {
      const next = { ...now, ...changes }
      kept.keep(next)
      return next
    }),
  )
}
