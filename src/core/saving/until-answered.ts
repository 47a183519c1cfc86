import { ApiException, genericErrorText } from '../http/api-exception'
import type { ApiResponse } from '../http/transport'

export interface Loss {
  /** How often nothing was learnt so far. */
  count: number
  /** The app finds out by itself: it can read what became of the write, or send it again without harm. */
  canAsk: boolean
  /** What has come into the list since, if it differs from what was sent. */
  stands?: string
  failure: ApiException
}

/**
 * Ends when it is time for the next try: 'waited' after a pause, 'confirmed' when the person asked for it, without which no
 * POST goes out again. Throws the failure to give up.
 */
export type WaitOut = (loss: Loss) => Promise<'confirmed' | 'waited'>

/** Thrown in place of an answer that never came, when the server shows that the write was carried out. */
export class CarriedOut {
  constructor(readonly found: unknown) {}
}

/** Thrown by a look that finds a new record unlike the one that was sent: only the person knows whether it is theirs. */
export class OnlyAlike {
  constructor(readonly stands: string) {}
}

/** Thrown where somebody else has changed the record meanwhile. The sentence says what holds now. */
export class MovedOn extends Error {}

interface Write {
  method: string
  send: () => Promise<ApiResponse>
  /** Reads whether the server has carried it out. Without it nobody can tell. */
  hasHappened?: () => Promise<unknown>
  waitOut?: WaitOut
  /** Its person waits no longer: nothing is sent any more, only read. */
  hasLeft?: () => boolean | undefined
  /** An earlier try of it was never answered. */
  isRetry?: boolean
  /** Time has passed since the press began: a colleague may have changed this record, so it is read before anything is sent. */
  looksFirst?: boolean
}

/** Sent twice, it changes nothing more. A POST may move money or stock again, since a server may ignore its key. */
export const isHarmless = (method: string) => method !== 'POST'

/** Its session is over, or its press: nothing more is sent, and nobody here is told. */
export const isDropped = (error: unknown) => error instanceof ApiException && error.errorCode === 'cancel'

interface Seen {
  /** The server shows that the write was not carried out. */
  isUndone: boolean
  /** What may be it, under another content. */
  stands?: string
  /** Why nothing could be read. */
  unread?: ApiException
}

/** Reads what became of a write. When it was carried out, everything ends with `CarriedOut`. */
export async function look(hasHappened: () => Promise<unknown>): Promise<Seen> {
  try {
    const found = await hasHappened()
    if (!found) return { isUndone: true }
    throw new CarriedOut(found)
  } catch (error) {
    if (error instanceof CarriedOut || error instanceof MovedOn || isDropped(error)) throw error
    if (error instanceof OnlyAlike) return { isUndone: false, stands: error.stands }
    if (isRefusal(error)) return { isUndone: false }
    return { isUndone: false, unread: error instanceof ApiException ? error : unreadable() }
  }
}

/** Sends a write and gives its answer. While that is missing it looks, waits and tries again, for as long as `waitOut` does. */
export async function untilAnswered({
  method,
  send,
  hasHappened,
  waitOut,
  hasLeft,
  isRetry,
  looksFirst,
}: Write): Promise<ApiResponse> {
  const canRepeat = isHarmless(method)
  let lost: ApiException | undefined
  let lostAt = Number.NEGATIVE_INFINITY
  let next: Awaited<ReturnType<WaitOut>> = 'confirmed'
  let seen: Seen = { isUndone: false }
  const lookAgain = async () => {
    if (hasHappened) seen = await look(hasHappened)
  }

  for (let count = 1; ; count++) {
    if (lost || isRetry || looksFirst) await lookAgain()
    // Sent again unseen, it could undo what a colleague has done since.
    if (!hasLeft?.() && (canRepeat ? !seen.unread : next === 'confirmed')) {
      try {
        return await send()
      } catch (error) {
        if (!(error instanceof ApiException) || isDropped(error)) throw error
        const hasLoss = Boolean(lost || isRetry)
        // It has not left, so nobody need look for it before they press again.
        if (!canRepeat && !hasLoss && isUnsent(error)) throw error
        if (!mayHaveHappened(error) && !(hasLoss && turnedAway.includes(error.statusCode ?? 0))) {
          if (!hasLoss) throw error
          // The first try may have gone through, and only its repeat is refused.
          await lookAgain()
          if (method === 'DELETE' && error.statusCode === 404)
            return { status: 204, headers: new Headers(), data: null }
          // A slow server may still be at work on a first POST.
          error.followsLoss = !(seen.isUndone && canRepeat)
          throw error
        }
        const isChoking = error.statusCode === 500 && lost?.statusCode === 500
        error.unknownOutcome = true
        lost = error
        lostAt = performance.now()
        await lookAgain()
        // The same fault twice mostly comes from the content, which no waiting would change.
        if (isChoking) throw error
      }
    } else if (hasLeft?.() && seen.isUndone && performance.now() - lostAt >= settlesWithin) throw leftBefore()
    const failure = lost ?? seen.unread
    const mayLearn = hasHappened || !hasLeft?.()
    if (!failure || !waitOut || !mayLearn) throw failure ?? leftBefore()
    next = await waitOut({ count, canAsk: canRepeat || Boolean(hasHappened), stands: seen.stands, failure })
  }
}

/** A slow server may still be at work on what it was sent. */
export const settlesWithin = 10_000

const leftBefore = () => new ApiException('خرجت قبل اكتمال الحفظ، فلم يُرسل ما بقي منه. افتحه من جديد لإكماله.')

/** A reply that says nothing, which must not pass for "there is none". */
export const unreadable = () => new ApiException(genericErrorText, { errorCode: 'unknown' })

/** The server has understood the question and said no. With any other error of a look, nothing was read. */
const isRefusal = (error: unknown) => error instanceof ApiException && !mayHaveHappened(error)

/** A lost line, a time-out or a 5xx says nothing of what the server did. */
export const mayHaveHappened = ({ errorCode, statusCode = 0 }: ApiException) =>
  errorCode !== 'badResponse' || statusCode === 408 || (statusCode >= 500 && statusCode !== 501)

/** There was no line, or no valid token to be had. */
export const isUnsent = ({ errorCode }: ApiException) => errorCode === 'offline' || errorCode === 'sendTimeout'

/** Refusals at the door, which say nothing of how an earlier try ended. */
export const turnedAway = [401, 429]
