import type { Query } from '@tanstack/react-query'
import { uneven } from '@/platform/line'

type Outcome = Pick<Query['state'], 'error' | 'dataUpdatedAt' | 'errorUpdatedAt'>

/** Of all phones that the server fails in the same moment, each has its own share of the wait, and keeps it until the next failure. */
const shares = new WeakMap<Error, number>()

/**
 * For `refetchInterval`, in milliseconds. While the server fails, each turn waits about as long as it has been failing, up
 * to a minute.
 */
export const every =
  (time: number) =>
  ({ state: { error, dataUpdatedAt, errorUpdatedAt } }: { state: Outcome }) => {
    if (!error) return time
    const share = shares.get(error) ?? uneven(1)
    shares.set(error, share)
    return Math.max(time, share * Math.min(Math.abs(errorUpdatedAt - dataUpdatedAt), 60_000))
  }
