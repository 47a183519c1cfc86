import { ApiException } from '../http/api-exception'
import type { ApiResponse } from '../http/transport'

export interface Loss {
  /** How often nothing was learnt so far. */
  count: number
  /** The client can find out by itself. Otherwise only the person's word sends the write again. */
  canAsk: boolean
  failure: ApiException
}

/**
 * Ends when it is time to find out again: true when the person asked for it, who thereby sends a POST once more.
 * Throws the failure to wait no longer.
 */
export type WaitOut = (loss: Loss) => Promise<boolean>

/** Thrown in place of an answer that never came, when the server shows that the write was carried out. */
export class CarriedOut {
  constructor(readonly found: unknown) {}
}

interface Write {
  method: string
  send: () => Promise<ApiResponse>
  /** What the server has when it carried the write out, where that can be read. */
  hasHappened?: () => Promise<unknown>
  waitOut?: WaitOut
  /** An earlier try of it was never answered. */
  isRetry?: boolean
}

/** A second time changes nothing more. Any other write may move money or stock again, where a server ignores keys. */
export const isHarmless = (method: string) => method !== 'POST'

/**
 * Sends a write and comes back with its answer, however long the line is dead: by then somebody knows what the server
 * has. The request that goes out again is the same to the letter, under the same key.
 */
export async function untilAnswered({ method, send, hasHappened, waitOut, isRetry }: Write): Promise<ApiResponse> {
  const canRepeat = isHarmless(method)
  let lost: ApiException | undefined
  let mayGoOut = true

  async function readBack() {
    const found = await hasHappened?.().catch(() => null)
    if (found) throw new CarriedOut(found)
  }

  for (let count = 1; ; count++) {
    if (lost || isRetry) await readBack()
    if (mayGoOut) {
      try {
        return await send()
      } catch (error) {
        if (!(error instanceof ApiException)) throw error
        if (!mayHaveHappened(error) && !(lost && turnedAway.includes(error.statusCode ?? 0))) {
          if (!lost) throw error
          // The record is gone, or decided, by the first try: such a refusal is the echo of its success.
          await readBack()
          if (method === 'DELETE' && error.statusCode === 404)
            return { status: 204, headers: new Headers(), data: null }
          error.followsLoss = true
          throw error
        }
        const isChoking = error.statusCode === 500 && lost?.statusCode === 500
        lost = error
        await readBack()
        // The same fault twice is mostly one that this content causes: waiting longer would not end it.
        if (isChoking) throw error
      }
    }
    if (!lost || !waitOut) throw lost
    mayGoOut = (await waitOut({ count, canAsk: canRepeat || Boolean(hasHappened), failure: lost })) || canRepeat
  }
}

/** A lost line, a time-out or a 5xx says nothing of what the server did. */
export const mayHaveHappened = ({ errorCode, statusCode = 0 }: ApiException) =>
  errorCode === 'badResponse'
    ? statusCode === 408 || (statusCode >= 500 && statusCode !== 501)
    : errorCode !== 'cancel' && errorCode !== 'offline'

/** Refusals at the door, which say nothing of how an earlier try ended. */
export const turnedAway = [401, 429]
