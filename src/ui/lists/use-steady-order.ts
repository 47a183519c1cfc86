import { useLayoutEffect, useMemo, useRef } from 'react'
import { restSteps } from '@/ui/buttons/step-rest'
import { keepPlaces } from './keep-places'
import { useRefreshes } from './refreshes'
import type { RowKey } from './row-window'
import { useVisit } from './use-visit'

export interface SteadyOrder<Row> {
  /**
   * The rows keep the places in which they opened until the person filters (`useFilters`), refreshes or opens the page
   * anew: a poll or a step changes what a row says, not where it stands, and new rows come first. What else the person
   * chooses for the list, such as a tab, is named here: `steady={tab}`. While something that they are sorted by is on its
   * way, it is false: the rows take their places once, when all has arrived.
   */
  steady?: boolean | string
  /** The rows before they were filtered. One that a step has taken out of the filter then stays as long as the order. */
  all?: readonly Row[]
}

export function useSteadyOrder<Row>(
  shown: readonly Row[],
  keyOf: (row: Row) => RowKey,
  { steady, all }: SteadyOrder<Row>,
) {
  const refreshes = useRefreshes()
  const visit = useVisit()
  const view = steady ? `${visit} ${refreshes} ${steady}` : ''
  const last = useRef<{ view: string; refreshes: number; places: readonly RowKey[] }>({ view, refreshes, places: [] })

  // biome-ignore lint/correctness/useExhaustiveDependencies: `keyOf` is a new function at every render
  const rows = useMemo(
    () => (view && last.current.view === view ? keepPlaces(last.current.places, shown, keyOf, all) : shown),
    [shown, all, view],
  )

  // biome-ignore lint/correctness/useExhaustiveDependencies: as above
  useLayoutEffect(() => {
    const before = last.current
    const places = rows.map(row => keyOf(row))
    last.current = { view, refreshes, places }
    // A list that is not steady moves at a poll too, and when its person filters it, which `refreshes` tells.
    const isSameView = steady === undefined ? before.refreshes === refreshes : before.view === view || !before.view
    const hasMoved = isSameView && before.places.some((key, place) => key !== places[place])
    // A list that lies under a dialog is out of reach, and the dialog's own buttons have not moved.
    if (hasMoved && !document.querySelector('dialog[open]')) restSteps('everywhere')
  }, [rows, view])

  return rows
}
