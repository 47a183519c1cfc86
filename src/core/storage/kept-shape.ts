import { toDate, toMap } from '@/core/read/read'

/** Nothing says nothing of the kind. */
const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : (value ?? null) === null ? '' : typeof value)

/**
 * The fields of something kept that are still of the kind that this release keeps. `usual` has all fields, or none where
 * they have no fixed names.
 *
 * Whatever lies on the phone may be another release's: of the one before an update, of the next one where that was taken
 * back, or of a tab that is still open. So for all that is kept, wherever it is kept:
 *
 * - A new shape gets a new name, and the old name is still read. A field may be added, but none be left out or be reused
 *   for something else.
 * - What is read goes through this function, or through the model that reads the server's replies.
 * - What nobody can read any more counts as not kept.
 *
 * journeys/app/update.spec.ts opens what another release has left.
 */
export function fitting<Values extends object>(usual: Values, kept: unknown): Partial<Values> {
  const hasNames = Object.keys(usual).length > 0
  // A date is kept as its text.
  const revived = ([name, value]: [string, unknown]): [string, unknown] => [
    name,
    usual[name as keyof Values] instanceof Date ? (toDate(value) ?? value) : value,
  ]
  const fits = ([name, value]: [string, unknown]) => {
    const kinds = [usual[name as keyof Values], value].map(kindOf).filter(Boolean)
    return !hasNames || (name in usual && new Set(kinds).size < 2)
  }
  return Object.fromEntries(Object.entries(toMap(kept)).map(revived).filter(fits)) as Partial<Values>
}
