import type { QueryKey } from '@tanstack/react-query'
import { apiClient } from '@/core/http/api-client'
import { ApiException, UserFacingError } from '@/core/http/api-exception'
import { afterWrite } from './query-client'

interface RunWriteOptions<Result> {
  /** The beginnings of the only query keys that it makes stale. Without it: everything. */
  stale?: readonly QueryKey[]
  /** Runs when it worked, before anything loads anew. */
  onDone?: (result: Result) => unknown
  /** See `ApiClient.once`. Runs before `onDone`. */
  onLateRetry?: () => void
}

/**
 * What `useAction` does, for flow classes: the requests of `work` happen once however often it is tried, and what is on
 * screen loads anew when something changed or may have. A failure is thrown; `failureMessage` puts it into words.
 *
 *     await runWrite(() => chatRepository.markRead(id), { stale: [['chats']] })
 */
export async function runWrite<Result>(work: () => Promise<Result>, options: RunWriteOptions<Result> = {}) {
  const { stale, onDone, onLateRetry } = options
  const { writeCount } = apiClient
  let result: Result
  try {
    result = await apiClient.once(work, onLateRetry)
  } catch (error) {
    // A conflict says that things are no longer as the page shows them.
    const isConflict = error instanceof ApiException && error.statusCode === 409
    if (isConflict || apiClient.writeCount !== writeCount) afterWrite(stale)
    throw error
  }
  try {
    await onDone?.(result)
  } finally {
    afterWrite(stale)
  }
  return result
}

/** Why a write failed, and that it may have happened all the same where nobody knows. */
export function failureMessage(error: unknown, fallback?: string) {
  const reason = UserFacingError.message(error, { fallback })
  const isUnknown = error instanceof ApiException && error.unknownOutcome && globalThis.navigator?.onLine !== false
  return isUnknown ? `${reason} قد تكون العملية تمت، وإعادة المحاولة لن تكررها.` : reason
}
