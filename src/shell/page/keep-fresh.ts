import type { Query, QueryClient } from '@tanstack/react-query'
import { mayLast } from '@/data/query/query-client'
import { appLifecycle } from '@/platform/lifecycle'
import { isResting, reloadQuery, restsAfterFailure } from './reloading'

/** What is older than this loads anew while somebody looks; when they come back, what is older than `onReturn`. */
const longest = 60_000
const onReturn = 5000

/**
 * People decide by what they read, and others go on meanwhile: pay, refuse, sell, replace an account. So whatever a page
 * shows loads anew by itself, unless its query says why not, with `mayLast`. Pages name a rule of their own only to be
 * faster than this. With ETags a reload without news costs some hundred bytes.
 */
export function keepFresh(client: QueryClient) {
  const reloadOlderThan = (age: number) => {
    const isOld = (query: Query) =>
      !mayLast(query) &&
      !isResting(query) &&
      query.state.data !== undefined &&
      Math.abs(Date.now() - query.state.dataUpdatedAt) >= age &&
      !restsAfterFailure(query.state)
    const old = client.getQueryCache().findAll({ type: 'active', fetchStatus: 'idle', predicate: isOld })
    for (const { queryHash } of old) void reloadQuery(client, queryHash)
  }
  const timer = setInterval(() => appLifecycle.visible && reloadOlderThan(longest), longest / 6)
  const stop = appLifecycle.onResume(() => reloadOlderThan(onReturn))
  return () => [clearInterval(timer), stop()]
}
