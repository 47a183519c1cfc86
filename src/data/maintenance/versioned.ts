import { ApiException } from '@/core/http/api-exception'

/** A record as it was when the person acted on it. The server refuses a write on an older version than its own. */
export interface Versioned {
  id: string
  statusVersion: number
}

export type VersionedWrite = <Result>(send: (at: Versioned) => Promise<Result>) => Promise<Result>

/**
 * Records that were written on. On a slow line the next step can start before the page has reloaded, and with the old
 * version it would be refused, or taken for a repeat of the last one.
 */
const overtaken = new WeakSet<Versioned>()

/**
 * For a form that stays open over several attempts. After a lost answer it repeats its version, so that the server
 * knows the write again. After a conflict, which the person is told of, the next attempt goes on the newest version
 * and nothing has to be typed again.
 */
export function writingOn(record: Versioned, readAgain: (id: string) => Promise<Versioned>): VersionedWrite {
  let at = record
  return async send => {
    if (overtaken.has(at)) at = await readAgain(at.id)
    try {
      const result = await send(at)
      overtaken.add(record)
      return result
    } catch (error) {
      if (error instanceof ApiException && error.statusCode === 409) at = await readAgain(at.id).catch(() => at)
      throw error
    }
  }
}

/** An optional text of a query or body: trimmed, and left out when blank. */
export const unlessBlank = (text = '') => text.trim() || undefined
