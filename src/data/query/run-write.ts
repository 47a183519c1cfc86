import type { QueryKey } from '@tanstack/react-query'
import { apiClient } from '@/core/http/api-client'
import { ApiException, UserFacingError } from '@/core/http/api-exception'
import type { PressOptions } from '@/core/saving/press'
import { MovedOn } from '@/core/saving/until-answered'
import { afterWrite } from './query-client'

interface RunWriteOptions<Result> extends PressOptions {
  /** The beginnings of the only query keys that it makes stale. Without it: everything. */
  stale?: readonly QueryKey[]
  /** Runs when it worked, before anything loads anew. */
  onDone?: (result: Result) => unknown
}

/**
 * What `useAction` does, for flow classes and for what the app writes by itself: the requests of `work` are one press, and
 * what is on screen loads anew when something changed or may have. A failure is thrown; `failureMessage` puts it into words.
 *
 *     await runWrite(() => chatRepository.markRead(id), { stale: [['chats']] })
 */
export async function runWrite<Result>(work: () => Promise<Result>, options: RunWriteOptions<Result> = {}) {
  const { stale, onDone, ...press } = options
  const { writeCount } = apiClient
  let result: Result
  try {
    result = await apiClient.once(work, press)
  } catch (error) {
    // Things are no longer as the page shows them.
    const isStale =
      error instanceof MovedOn || (error instanceof ApiException && [404, 409].includes(error.statusCode ?? 0))
    if (isStale || apiClient.writeCount !== writeCount) afterWrite(stale)
    throw error
  }
  try {
    await onDone?.(result)
  } finally {
    afterWrite(stale)
  }
  return result
}

/** Why a write failed, and what may have happened all the same. */
export function failureMessage(error: unknown, fallback?: string, lookIn = '') {
  const reason = UserFacingError.message(error, { fallback })
  if (!(error instanceof ApiException)) return reason
  // The server's own words may end without a stop.
  const sentence = reason.replace(/[^.!؟…]$/, '$&.')
  if (error.unknownOutcome)
    return `${sentence} قد تكون العملية تمت؛ ${lookIn ? `راجع ${lookIn}` : 'تحقق منها'} قبل أن تعيدها.`
  if (error.followsLoss)
    return `${sentence} ربما وصلت محاولتك السابقة التي انقطع ردها؛ ${lookIn ? `راجع ${lookIn}` : 'تحقق منها'} أولًا.`
  return reason
}
