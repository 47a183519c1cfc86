import { useEffect, useMemo, useState } from 'react'
import { type SearchFields, searchFor, searchTextOf } from '@/core/search/row-search'
import { mapInSlices } from '@/core/time/slices'

const noRows: never[] = []

/**
 * The loaded rows that hold every word of the query, in their order: in any Arabic spelling, with any digits, phones in
 * any form. `fieldsOf` is asked once a row, so it may read nothing but the row.
 *
 *   const found = useSearch(users.data, filters.values.q, user => [user.name, user.phone])
 */
export function useSearch<Row extends object>(
  rows: readonly Row[] | undefined,
  query: string,
  fieldsOf: (row: Row) => SearchFields,
): readonly Row[] {
  const all = rows ?? noRows
  const [textOf] = useState(() => {
    const texts = new WeakMap<Row, string>()
    return (row: Row) => {
      const text = texts.get(row) ?? searchTextOf(fieldsOf(row))
      texts.set(row, text)
      return text
    }
  })

  usePreparedSearch(all, textOf)

  return useMemo(() => {
    const matches = searchFor(query)
    return matches ? all.filter(row => matches(textOf(row))) : all
  }, [all, query, textOf])
}

/** Has the rows' search texts built in small steps before anybody types, so that the first letter is as quick as the others. */
export function usePreparedSearch<Row>(rows: readonly Row[], textOf: (row: Row) => unknown) {
  useEffect(() => {
    const stop = new AbortController()
    const timer = setTimeout(mapInSlices, 300, rows, textOf, stop.signal)
    return () => {
      clearTimeout(timer)
      stop.abort()
    }
  }, [rows, textOf])
}
