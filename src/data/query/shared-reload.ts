import type { Query, QueryClient } from '@tanstack/react-query'

type IsStale = (query: Query) => boolean

/** A write that follows another within this many milliseconds shares its reload with those after it. */
const quiet = 600
/** However fast the writes come, the screen is no older than this. */
const longestWait = 3000

/** The first write reloads at once; those on its heels share one more reload, when they have stopped. */
export function sharedReload(queries: QueryClient) {
  let waiting: IsStale[] = []
  let timer: ReturnType<typeof setTimeout> | undefined
  let reloadedAt = 0

  function reload() {
    const all = waiting
    waiting = []
    reloadedAt = performance.now()
    if (all.length) void queries.invalidateQueries({ predicate: query => all.some(isStale => isStale(query)) })
  }

  return (isStale: IsStale) => {
    waiting.push(isStale)
    if (timer === undefined || performance.now() - reloadedAt >= longestWait) reload()
    // A page that opens meanwhile must not take what is kept for fresh.
    else void queries.invalidateQueries({ predicate: isStale, refetchType: 'none' })
    clearTimeout(timer)
    timer = setTimeout(() => {
      timer = undefined
      reload()
    }, quiet)
  }
}
