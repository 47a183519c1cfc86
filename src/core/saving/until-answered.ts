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
 * Ends when it is time to find out again: 'confirmed' when the person asked for it, and thereby sends a POST once more;
 * 'waited' when time has passed. Throws the failure to wait no longer.
 */
export type WaitOut = (loss: Loss) => Promise<'confirmed' | 'waited'>

/** Thrown in place of an answer that never came, when the server shows that the write was carried out. */
export class CarriedOut {
  constructor(readonly found: unknown) {}
}

/** Thrown by a look that finds something new which is not quite what was sent: only the person knows whether it is theirs. */
export class OnlyAlike {
  constructor(readonly stands: string) {}
}

/** Neither what was there before nor what was wanted: somebody else has gone on. The sentence says what holds now. */
export class MovedOn extends Error {}

interface Write {
  method: string
  send: () => Promise<ApiResponse>
  /** What the server has when it carried the write out, where that can be read. */
  hasHappened?: () => Promise<unknown>
  waitOut?: WaitOut
  /** Its person waits no longer: nothing is sent any more, only read. */
  hasLeft?: () => boolean | undefined
  /** An earlier try of it was never answered. */
  isRetry?: boolean
  /** An earlier step of its press was waited for, and a colleague may have changed this record meanwhile. */
  looksFirst?: boolean
}

/** A second time changes nothing more. Any other write may move money or stock again, where a server ignores keys. */
export const isHarmless = (method: string) => method !== 'POST'

/** The session in which it began is over: nothing more is sent, and nobody here is told. */
export const isDropped = (error: unknown) => error instanceof ApiException && error.errorCode === 'cancel'

/** Sends a write and comes back with its answer, however long the line is dead: by then somebody knows what the server has. */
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
  let next: Awaited<ReturnType<WaitOut>> = 'confirmed'
  let stands: string | undefined

  /** False when the server could not be asked. */
  async function readBack() {
    let isAnswered = true
    stands = undefined
    const found = await hasHappened?.().catch(error => {
      if (error instanceof MovedOn || isDropped(error)) throw error
      if (error instanceof OnlyAlike) stands = error.stands
      else if (!isRefusal(error)) {
        isAnswered = false
        // A first look that fails is waited out as well.
        if (canRepeat) lost ??= error instanceof ApiException ? error : unreadable()
      }
    })
    if (found) throw new CarriedOut(found)
    return isAnswered
  }

  for (let count = 1; ; count++) {
    const isKnown = !(lost || isRetry || looksFirst) || (await readBack())
    // What repeats itself could undo what a colleague has done since, so it waits until it can look.
    if (!hasLeft?.() && (canRepeat ? isKnown : next === 'confirmed')) {
      try {
        return await send()
      } catch (error) {
        if (!(error instanceof ApiException) || isDropped(error)) throw error
        const hasLoss = Boolean(lost || isRetry)
        if (!mayHaveHappened(error) && !(hasLoss && turnedAway.includes(error.statusCode ?? 0))) {
          if (!hasLoss) throw error
          // The record is gone, or decided, by the first try: such a refusal is the echo of its success.
          await readBack()
          if (method === 'DELETE' && error.statusCode === 404)
            return { status: 204, headers: new Headers(), data: null }
          error.followsLoss = true
          throw error
        }
        const isChoking = error.statusCode === 500 && lost?.statusCode === 500
        error.unknownOutcome = true
        lost = error
        await readBack()
        // The same fault twice is mostly one that this content causes: waiting longer would not end it.
        if (isChoking) throw error
      }
    }
    const mayLearn = hasHappened || !hasLeft?.()
    if (!lost || !waitOut || !mayLearn) throw lost ?? leftBefore()
    next = await waitOut({ count, canAsk: canRepeat || Boolean(hasHappened), stands, failure: lost })
  }
}

const leftBefore = () => new ApiException('خرجت قبل اكتمال الحفظ، فلم يُرسل ما بقي منه. افتحه من جديد لإكماله.')

/** A reply that says nothing, which must not pass for "there is none". */
export const unreadable = () => new ApiException(genericErrorText, { errorCode: 'unknown' })

/** The server has understood the question and said no. Whatever else a look throws, it could not be read. */
const isRefusal = (error: unknown) => error instanceof ApiException && !mayHaveHappened(error)

/** A lost line, a time-out or a 5xx says nothing of what the server did. */
export const mayHaveHappened = ({ errorCode, statusCode = 0 }: ApiException) =>
  errorCode === 'badResponse'
    ? statusCode === 408 || (statusCode >= 500 && statusCode !== 501)
    : errorCode !== 'cancel' && errorCode !== 'offline'

/** Refusals at the door, which say nothing of how an earlier try ended. */
export const turnedAway = [401, 429]
