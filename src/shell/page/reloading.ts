import { hashKey, type Query, type QueryClient, type QueryKey, useQueryClient } from '@tanstack/react-query'
import { useCallback, useEffect } from 'react'
import { apiClient } from '@/core/http/api-client'
import { appLifecycle } from '@/platform/lifecycle'

export interface ReloadRules {
  /** Reloads this often while the app is in sight, in milliseconds. */
  every?: number
  /** Reloads when the person comes back to the app. */
  onResume?: boolean
  /** Reloads at every live event whose name begins with one of these: `['chat.', 'order.']`. */
  on?: readonly string[]
}

const withHash = (hashes: readonly string[]) =>
  ({ type: 'active', predicate: (query: Query) => hashes.includes(query.queryHash) }) as const

/**
 * Asks the server again. A load that is under way may have left before what this reload is about, so it ends first;
 * all who waited for it share the next one.
 */
export async function reloadQuery(client: QueryClient, hash: string) {
  const query = withHash([hash])
  const loadOrJoin = () => client.refetchQueries(query, { cancelRefetch: false })
  if (client.isFetching(query)) await loadOrJoin()
  // The client would answer a repeated read from its cache; a reload is meant for the server.
  apiClient.forgetReads()
  await loadOrJoin()
}

/** The reload of a page's queries, by hand and by its rules. Queries that wait for something are left alone. */
export function useReloading(keys: readonly QueryKey[], { every, onResume, on }: ReloadRules) {
  const client = useQueryClient()
  // As texts, so that lists written anew at every drawing do not start the timers anew.
  const hashes = keys.map(hashKey).join('\n')
  const events = on?.join(' ')

  const reload = useCallback(async () => {
    await Promise.all(hashes.split('\n').map(hash => reloadQuery(client, hash)))
  }, [client, hashes])

  useEffect(() => {
    if (!every) return
    // On a line slower than the timer, polls must not queue up behind each other.
    const isDue = () => appLifecycle.visible && !client.isFetching(withHash(hashes.split('\n')))
    const timer = setInterval(() => isDue() && reload(), every)
    return () => clearInterval(timer)
  }, [every, client, hashes, reload])

  useEffect(() => (onResume ? appLifecycle.onResume(reload) : undefined), [onResume, reload])

  useEffect(() => {
    if (!events) return
    // Fetched only here, so that pages without live events never download the live channel. Polling stands in when it fails.
    const listening = import('./live-reload').then(
      ({ reloadOnEvents }) => reloadOnEvents(events.split(' '), reload),
      () => undefined,
    )
    return () => void listening.then(stop => stop?.())
  }, [events, reload])

  return reload
}
