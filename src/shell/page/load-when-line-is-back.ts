import type { Query, QueryClient } from '@tanstack/react-query'
import { ApiException } from '@/core/http/api-exception'
import { whileLineIsLost } from './while-line-is-lost'

const isLineLost = (error: unknown) =>
  error instanceof ApiException
    ? error.isTransientNetworkFailure
    : error instanceof Error && error.message === 'Timeout'

/** What is on screen and failed for want of a line loads by itself, as soon as there is one. */
export function loadWhenLineIsBack(client: QueryClient) {
  const lost = new Set<Query>()
  let stop: (() => void) | undefined

  function note(query: Query) {
    const { error, fetchStatus } = query.state
    // A query that never answered forgets its error while it is tried again.
    const isRetried = fetchStatus === 'fetching' && lost.has(query)
    if (query.isActive() && (isRetried || isLineLost(error))) lost.add(query)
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
  return client.getQueryCache().subscribe(({ query }) => note(query))
}
