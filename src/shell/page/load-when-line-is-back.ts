import type { Query, QueryClient } from '@tanstack/react-query'
import { ApiException } from '@/core/http/api-exception'
import { aboutAMinute } from '@/data/query/query-client'
import { isMissingFile, whileLineIsLost } from '@/platform/line'
import { holdErrors } from './hold-errors'

/** So says a web server whose own server is being restarted, or can do no more. */
const isBusy = (error: unknown) => error instanceof ApiException && [502, 503, 504].includes(error.statusCode ?? 0)

/** Also behind an error that says it in the page's own words. */
const isLineLost = (error: unknown): boolean =>
  error instanceof ApiException
    ? error.isTransientNetworkFailure || isBusy(error)
    : error instanceof Error && (error.message === 'Timeout' || isMissingFile(error) || isLineLost(error.cause))

/** The answer is a copy of the last visit, or lacks what no line has brought. */
const isOffline = (data: unknown) => (data as { isOffline?: boolean } | undefined)?.isOffline === true

/** By its own clock. Figures that are dear to load have a slow one. */
const comesSoon = (query: Query) =>
  query.observers.some(({ options: { refetchInterval: turn } }) => {
    const time = typeof turn === 'function' ? turn(query) : turn
    return time && time < 2 * aboutAMinute
  })

/** What is on screen and failed for want of a line loads by itself, as soon as there is one. */
export function loadWhenLineIsBack(client: QueryClient) {
  holdErrors(client)
  const lost = new Set<Query>()
  let stop: (() => void) | undefined

  function note(query: Query) {
    const { data, error, dataUpdatedAt, errorUpdatedAt } = query.state
    // A reload that brings no known news waits for its turn: asked again at once, a busy server refuses twice as many.
    const canWait =
      data !== undefined && isBusy(error) && errorUpdatedAt - dataUpdatedAt >= aboutAMinute && comesSoon(query)
    if (query.isActive() && ((isLineLost(error) && !canWait) || isOffline(data))) lost.add(query)
    else lost.delete(query)

    if (lost.size) stop ??= whileLineIsLost(loadLost)
    else {
      stop?.()
      stop = undefined
    }
  }
  const loadLost = () => {
    for (const query of lost) {
      // A list whose next page is missing goes on with that one.
      if (query.state.fetchStatus === 'idle')
        query.fetch(undefined, { meta: query.state.fetchMeta ?? undefined }).catch(() => {})
    }
  }

  for (const query of client.getQueryCache().getAll()) note(query)
  // At an observer's own news the reason of a failure may still be missing: see `holdErrors`.
  return client.getQueryCache().subscribe(({ type, query }) => type !== 'observerResultsUpdated' && note(query))
}
