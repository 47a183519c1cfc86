import { hashKey, type Query, type QueryClient, type QueryKey, useQueryClient } from '@tanstack/react-query'
import { useCallback, useEffect } from 'react'
import { apiClient } from '@/core/http/api-client'
import { every } from '@/data/query/every'

export interface ReloadRules {
  /** Loads anew this often while the app is in sight, in milliseconds. Without it: every minute. */
  every?: number
  /** Reloads at every live event whose name begins with one of these. Only those of chats have agreed names. */
  on?: readonly string[]
  /** While it is true nothing loads by itself: a question is open about what is shown. */
  rests?: boolean
}

/** For `on`: at whatever the server tells this person of. */
export const anyEvent = ['']

/** The clock of a page's queries, where it is not everybody's. */
export const paceOf = ({ every: time, rests }: ReloadRules) =>
  rests ? { refetchInterval: false as const, refetchOnWindowFocus: false } : time && { refetchInterval: every(time) }

let hasForgotten = false
/** Once for all that loads anew in the same moment: where two of them read the same, they share one request. */
function forgetReads() {
  if (hasForgotten) return
  hasForgotten = true
  apiClient.forgetReads()
  queueMicrotask(() => {
    hasForgotten = false
  })
}

/**
 * Asks the server again. A load that is under way may have left before what this reload is about, so it ends first;
 * all who waited for it share the next one.
 */
export async function reloadQuery(client: QueryClient, hash: string) {
  const query = { type: 'active', predicate: ({ queryHash }: Query) => queryHash === hash } as const
  const loadOrJoin = () => client.refetchQueries(query, { cancelRefetch: false })
  if (client.isFetching(query)) await loadOrJoin()
  // The client would answer a repeated read from its cache; a reload is meant for the server.
  forgetReads()
  await loadOrJoin()
}

/** The reload of a page's queries, by hand and at live events. Queries that wait for something are left alone. */
export function useReloading(keys: readonly QueryKey[], on?: readonly string[]) {
  const client = useQueryClient()
  // As texts, so that lists written anew at every drawing do not begin to listen anew.
  const hashes = keys.map(hashKey).join('\n')
  const events = on?.join(' ')

  const reload = useCallback(async () => {
    await Promise.all(hashes.split('\n').map(hash => reloadQuery(client, hash)))
  }, [client, hashes])

  useEffect(() => {
    if (events === undefined) return
    // Fetched only here, so that pages without live events never download the live channel. Polling stands in when it fails.
    const listening = import('./live-reload').then(
      ({ reloadOnEvents }) => reloadOnEvents(events.split(' '), reload),
      () => undefined,
    )
    return () => void listening.then(stop => stop?.())
  }, [events, reload])

  return reload
}
