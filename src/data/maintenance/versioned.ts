import { ApiException } from '@/core/http/api-exception'
import { MovedOn, mayHaveHappened } from '@/core/saving/until-answered'

/** A record as it was when the person acted on it. The server refuses a write on an older version than its own. */
export interface Versioned {
  id: string
  statusVersion: number
}

export type VersionedWrite<Seen extends Versioned> = <Result>(send: (at: Seen) => Promise<Result>) => Promise<Result>

/**
 * Records that were written on, or may have been. On a slow line the next step can start before the page has reloaded,
 * and with the old version it would be refused, or taken for a repeat of the last one.
 */
const overtaken = new WeakSet<Versioned>()

/** Whether what follows such a record may be this person's own step. */
export const isWrittenOn = (record: Versioned) => overtaken.has(record)

/**
 * For a form that stays open over several attempts. After a conflict, which the person is told of, the next attempt goes
 * on the newest version and nothing has to be typed again. Where somebody else has ended the record or moved it on,
 * `stateOf` words what it is now.
 */
export function writingOn<Seen extends Versioned>(
  record: Seen,
  readAgain: (id: string) => Promise<Seen>,
  stateOf: (now: Seen) => string = () => '',
): VersionedWrite<Seen> {
  let at = record
  let hasSent = false
  return async send => {
    if (overtaken.has(at) && !hasSent) at = await readAgain(at.id)
    hasSent = true
    const wasOvertaken = overtaken.has(at)
    overtaken.add(at)
    try {
      const result = await send(at)
      hasSent = false
      return result
    } catch (error) {
      const isRefused = error instanceof ApiException && error.statusCode === 409
      // Refused for its content, as a wrong code is: nothing was written on it.
      if (!wasOvertaken && !isRefused && error instanceof ApiException && !error.followsLoss && !mayHaveHappened(error))
        overtaken.delete(at)
      if (isRefused || error instanceof MovedOn) at = await readAgain(at.id).catch(() => at)
      const state = stateOf(at)
      if (isRefused && state !== stateOf(record))
        error.message = `لم يُحفظ هذا، فقد تغيّرت الحالة قبله، وهي الآن «${state}».`
      throw error
    }
  }
}

/** An optional text of a query or body: trimmed, and left out when blank. */
export const unlessBlank = (text = '') => text.trim() || undefined
