import type { QueryObserverResult } from '@tanstack/react-query'

export type SourceResult = Pick<QueryObserverResult, 'data' | 'error' | 'isFetching' | 'isEnabled'>

/** How a page stands, given how each of its sources does. */
export function combineSources(names: readonly string[], results: readonly SourceResult[], needs: readonly string[]) {
  const sources = results.map((result, index) => {
    const name = names[index] ?? ''
    const isEmpty = result.data === undefined
    const hasFailed = result.isEnabled && result.error !== null
    return { ...result, name, isEmpty, hasFailed, isNeeded: needs.includes(name) }
  })
  const asked = sources.filter(source => source.isEnabled)
  const failed = asked.filter(source => source.hasFailed)
  const allFailed = failed.length > 0 && failed.length === asked.length
  const isAwaited = asked.some(source => source.isEmpty && !source.hasFailed)
  const isUseless =
    sources.some(source => source.isNeeded && source.isEmpty) || (allFailed && failed.every(source => source.isEmpty))

  const data =
    isAwaited || isUseless ? undefined : Object.fromEntries(sources.map(source => [source.name, source.data]))
  const reloading = sources.some(source => source.isFetching)
  const error = failed.find(source => source.error && (source.isNeeded || allFailed))?.error ?? null
  return { data, error, loading: !data && !error && reloading, reloading, failed: failed.map(source => source.name) }
}
