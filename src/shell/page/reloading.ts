import { hashKey, type Query, type QueryClient, type QueryKey, useQueryClient } from '@tanstack/react-query'
import { useCallback, useEffect } from 'react'
import { apiClient } from '@/core/http/api-client'
import { pauseAfterFailure } from '@/data/query/pause-after-failure'
import { appLifecycle } from '@/platform/lifecycle'
import { uneven } from '@/platform/line'

export interface ReloadRules {
  /** Reloads this often while the app is in sight, in milliseconds. */
  every?: number
  /** Reloads when the person comes back to the app. */
  onResume?: boolean
  /** Reloads at every live event whose name begins with one of these. Only those of chats have agreed names. */
  on?: readonly string[]
  /** While it is true nothing loads by itself: a question is open about what is shown. */
  rests?: boolean
}

/** For `on`: at whatever the server tells this person of. */
export const anyEvent = ['']

const resting = new Set<string>()
/** Whether nothing may change what a query shows now. */
export const isResting = (query: Query) => resting.has(query.queryHash)

const withHash = (hashes: readonly string[]) =>
  ({ type: 'active', predicate: (query: Query) => hashes.includes(query.queryHash) }) as const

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
  const query = withHash([hash])
  const loadOrJoin = () => client.refetchQueries(query, { cancelRefetch: false })
  if (client.isFetching(query)) await loadOrJoin()
  // The client would answer a repeated read from its cache; a reload is meant for the server.
  forgetReads()
  await loadOrJoin()
}

/** Whether a poll should leave out this turn, since the last load has failed. */
export const restsAfterFailure = (state: Parameters<typeof pauseAfterFailure>[0]) =>
  Math.abs(Date.now() - state.errorUpdatedAt) < uneven(pauseAfterFailure(state))

/** Reloads these queries so often while the app is in sight. Returns the way to stop. */
export function poll(client: QueryClient, hashes: readonly string[], every: number) {
  const polled = withHash(hashes)
  // Two parts of a page may poll the same, and an event may just have brought it.
  const isDue = ({ state }: Query) => Math.abs(Date.now() - state.dataUpdatedAt) >= every / 2
  const timer = setInterval(() => {
    // On a line slower than the timer, polls must not queue up behind each other.
    if (!appLifecycle.visible || client.isFetching(polled)) return
    const due = client.getQueryCache().findAll(polled).filter(isDue)
    if (due.every(({ state }) => restsAfterFailure(state))) return
    for (const { queryHash } of due) void reloadQuery(client, queryHash)
  }, every)
  return () => clearInterval(timer)
}

/** The reload of a page's queries, by hand and by its rules. Queries that wait for something are left alone. */
export function useReloading(keys: readonly QueryKey[], { every, onResume, on, rests }: ReloadRules) {
  const client = useQueryClient()
  // As texts, so that lists written anew at every drawing do not start the timers anew.
  const hashes = keys.map(hashKey).join('\n')
  const events = on?.join(' ')

  const reload = useCallback(async () => {
    await Promise.all(hashes.split('\n').map(hash => reloadQuery(client, hash)))
  }, [client, hashes])

  useEffect(() => {
    if (!rests) return
    const held = hashes.split('\n')
    for (const hash of held) resting.add(hash)
    return () => {
      for (const hash of held) resting.delete(hash)
    }
  }, [rests, hashes])

  useEffect(
    () => (every && !rests ? poll(client, hashes.split('\n'), every) : undefined),
    [every, rests, client, hashes],
  )

  useEffect(() => (onResume ? appLifecycle.onResume(reload) : undefined), [onResume, reload])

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
