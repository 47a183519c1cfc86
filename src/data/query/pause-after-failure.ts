import type { Query } from '@tanstack/react-query'

type Outcome = Pick<Query['state'], 'error' | 'dataUpdatedAt' | 'errorUpdatedAt'>

/** While the server fails, each poll waits as long as it has been failing, up to a minute. In milliseconds; 0 when it does not. */
export const pauseAfterFailure = ({ error, dataUpdatedAt, errorUpdatedAt }: Outcome) =>
  error ? Math.min(Math.abs(errorUpdatedAt - dataUpdatedAt), 60_000) : 0
