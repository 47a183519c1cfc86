import { focusManager, matchQuery, type Query, QueryClient, type QueryKey } from '@tanstack/react-query'
import { apiClient, onSessionCleared } from '@/core/http/api-client'
import { authController } from '@/data/auth/auth-controller'
import { appLifecycle } from '@/platform/lifecycle'
import { every } from './every'
import { keepEqual } from './keep-equal'
import { sharedReload } from './shared-reload'

/**
 * In milliseconds. Each phone has a pace of its own: after a restart, or news for everybody, all would else ask together
 * each minute.
 */
export const aboutAMinute = 60_000 * (1 - Math.random() / 8)

/**
 * Everything a page shows of the server. People decide by what they read, and others go on meanwhile: pay, refuse, sell,
 * replace an account. So it loads anew every minute while somebody looks, when they come back, and after each write. Pages
 * name a rule of their own only to be faster, or slower where a reload is dear. With ETags one without news costs some
 * hundred bytes. `always`: without a network a request fails at once and says so, where the library would wait in silence
 * and send a write by itself much later.
 */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      retry: false,
      refetchInterval: query => isToStayTrue(query) && every(aboutAMinute)(query),
      refetchOnWindowFocus: query => isToStayTrue(query) && isOlderThan(5000, query) && 'always',
      refetchOnReconnect: false,
      staleTime: Number.POSITIVE_INFINITY,
      gcTime: 8000,
      networkMode: 'always',
      structuralSharing: keepEqual,
    },
  },
})

// The client would answer a repeated read from its cache; whoever comes back wants the server's word.
focusManager.setEventListener(back =>
  appLifecycle.onResume(() => {
    apiClient.forgetReads()
    back()
  }),
)

const isOlderThan = (age: number, { state }: Query) => Math.abs(Date.now() - state.dataUpdatedAt) >= age

/** Lists that hardly ever change, by the first word of their query keys, and the paths of the writes that change them. */
const referenceLists = new Map<unknown, RegExp>([
  ['locations', /^\/(locations\/admin|admin\/locations)\b/],
  ['vehicle-catalogue', /^\/admin\/vehicle/],
])

/**
 * What need not load by itself: lists that hardly ever change, and a query with a reason of its own, such as a price that
 * is asked for anew on purpose: `meta: { lasts: true }`. One that grows page by page stands still under its reader.
 */
const mayLast = ({ queryKey, meta, state }: Query) =>
  referenceLists.has(queryKey[0]) ||
  meta?.lasts === true ||
  !!(state.data as { pageParams?: unknown } | null)?.pageParams

/** What has never come is another matter: see `loadWhenLineIsBack`. */
const isToStayTrue = (query: Query) => query.state.data !== undefined && !mayLast(query)

const reload = sharedReload(queryClient)

/**
 * After a person changed something on the server: what is on screen loads anew, the rest when it is next shown. Small,
 * frequent writes name the beginnings of the only keys they make stale: `afterWrite([['chats']])`.
 */
export function afterWrite(stale?: readonly QueryKey[]) {
  apiClient.forgetReads()
  if (stale) {
    if (stale.length) reload(query => stale.some(queryKey => matchQuery({ queryKey }, query)))
    return
  }
  const paths = [...apiClient.writtenPaths]
  apiClient.writtenPaths.clear()
  reload(({ queryKey }) => {
    const changedBy = referenceLists.get(queryKey[0])
    return !changedBy || paths.some(path => changedBy.test(path))
  })
}

/**
 * The customer chose another car or another place. What depends on it (its keys begin with "market") is dropped, not
 * reloaded: an old verdict or an old price must not stay in sight while the new one is on its way.
 */
export async function marketplacePreferenceChanged() {
  apiClient.forgetReads()
  await queryClient.cancelQueries({ queryKey: ['market'] })
  await queryClient.resetQueries({ queryKey: ['market'] })
}

// Another person, or nobody, uses the app from here on: nothing of the last one may stay, on the open page either.
authController.onPersonChange(async () => {
  apiClient.forgetReads()
  await queryClient.cancelQueries()
  await queryClient.resetQueries()
})

onSessionCleared(() => authController.sessionExpired())
