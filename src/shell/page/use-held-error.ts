import { useRef } from 'react'

interface Load {
  data: unknown
  error: Error | null
  isFetching: boolean
  /** How often it has failed. */
  errorUpdateCount: number
}

/**
 * A first load forgets why it failed as soon as it is tried again. Here the reason stays until the next answer, so that
 * the page stands still meanwhile.
 */
export function useHeldError({ data, error, isFetching, errorUpdateCount }: Load) {
  const held = useRef<Error>(null)
  const isRetried = isFetching && errorUpdateCount > 0 && data === undefined
  if (error || !isRetried) held.current = error
  return held.current
}
