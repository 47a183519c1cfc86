import { useMemo } from 'react'
import { useShallow } from 'zustand/react/shallow'
import type { JsonMap } from '@/core/read/read'
import { searchFieldsOf, withoutGrouping } from '@/data/finance/record-reach'
import type { Filters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'

/** A list that could not be read is undefined. */
type Lists<Name extends string, Row> = Record<Name, readonly Row[] | undefined>

/**
 * Several lists of the books under one search and one set of filters: what these leave of each list, the figures that
 * follow from that, and all `records` as they were loaded. Together they may be ten thousand, so nothing is worked out
 * twice, and the figures of the whole are kept for when the filters are cleared.
 */
export function useNarrowedLists<
  Name extends string,
  Row extends { raw: JsonMap },
  Values extends { q: string },
  Stats,
>(
  loaded: Lists<Name, Row>,
  { values, active }: Filters<Values>,
  matcherOf: (values: Values) => (record: Row) => boolean,
  statsOf: (lists: Lists<Name, Row>, isNarrowed: boolean) => Stats,
) {
  const lists = useShallow((same: Lists<Name, Row>) => same)(loaded)
  const entries = useMemo(() => Object.entries<readonly Row[] | undefined>(lists), [lists])
  const records = useMemo(() => entries.flatMap(([, list]) => list ?? []), [entries])
  const searched = useSearch(records, withoutGrouping(values.q), searchFieldsOf)

  const whole = useMemo(() => ({ lists, stats: statsOf(lists, false) }), [lists, statsOf])
  const narrowed = useMemo(() => {
    if (!active) return
    const hits = searched.length < records.length ? new Set(searched) : undefined
    const matches = matcherOf(values)
    const keeps = hits ? (record: Row) => hits.has(record) && matches(record) : matches
    const kept = Object.fromEntries(entries.map(([name, list]) => [name, list?.filter(keeps)])) as Lists<Name, Row>
    return { lists: kept, stats: statsOf(kept, true) }
  }, [active, values, entries, records, searched, matcherOf, statsOf])

  return { records, ...(narrowed ?? whole) }
}
