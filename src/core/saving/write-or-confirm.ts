import { ApiException, UserFacingError } from '../http/api-exception'
import { CarriedOut, isDropped, OnlyAlike } from './until-answered'

/** The write failed, but the server may have carried it out. */
export const writeMayHaveReachedServer = (error: unknown) =>
  error instanceof ApiException && error.unknownOutcome === true

export interface ReadBack {
  (before?: unknown): Promise<unknown>
  /** Read before the first try, and handed to each look. With null, as when it fails, no look could tell anything. */
  before?: () => Promise<unknown>
}

let offered: ReadBack | undefined

/** For `ApiClient`: the look of the write that is being sent at this moment. */
export function takeReadBack() {
  const taken = offered
  // What the write reads for its body would hand it on to the next one.
  offered = undefined
  return taken
}

/**
 * For writes that must not go out twice, above all where money or stock moves, and for steps that others take too: while
 * nobody knows how the write ended, the server is asked whether it has happened. Gives the write's own result, or what
 * `hasHappened` found; false, null or undefined say that it has not. Where neither the old state nor the wanted one
 * stands, it throws `MovedOn` with a sentence that says what holds. `write` sends one write and reads nothing before it.
 *
 *     await writeOrConfirm(
 *       () => this.api.post(ApiEndpoints.approveRefund(id)),
 *       async () => (await this.getRefund(id)).status === 'APPROVED',
 *     )
 */
export async function writeOrConfirm<Result, Found>(
  write: () => Promise<Result>,
  hasHappened: () => Promise<Found | false | null | undefined>,
): Promise<Result | Found> {
  const send = () => {
    offered = hasHappened
    try {
      return write()
    } finally {
      offered = undefined
    }
  }
  try {
    return await send()
  } catch (error) {
    if (error instanceof CarriedOut) return error.found as Found
    throw error
  }
}

/**
 * For a new record, of which the list tells what became after a lost answer. Nothing new there: it was not saved. New, and
 * the same in all that was sent: it was. New but different, since it may be a colleague's or was corrected meanwhile: the
 * person is asked, and `nameOf` says what stands there. Gives the answer, or the row.
 *
 *     await createNew(
 *       () => this.api.post(path, { data }),
 *       () => this.accounts(),
 *       one => one.accountNumber === data.accountNumber && one.bankName === data.bankName,
 *       one => `${one.bankName} ${one.accountNumber}`,
 *     )
 *
 * `rows` may leave out only what nobody could have corrected into something else. Where all that it leaves is the same,
 * `isSame` is `() => true`.
 */
export async function createNew<Result, Row extends { id: unknown }>(
  create: () => Promise<Result>,
  rows: () => Promise<readonly Row[]>,
  isSame: (row: Row) => boolean,
  nameOf: (row: Row) => string = () => '',
): Promise<Result | Row> {
  const find = async (before?: unknown) => {
    const added = (await rows()).filter(({ id }) => !(before as unknown[]).includes(id))
    const own = added.find(isSame)
    if (!own && added.length) throw new OnlyAlike(added.map(nameOf).filter(Boolean).join('، '))
    return own
  }
  return writeOrConfirm(create, Object.assign(find, { before: async () => (await rows()).map(({ id }) => id) }))
}

/**
 * For what follows a creation, such as a new branch's hours: the record stands whatever becomes of it. Gives the reason
 * when it did not work, to be said beside the success.
 */
export const followUp = (step: Promise<unknown>): Promise<string | undefined> =>
  step.then(
    () => undefined,
    error => {
      if (isDropped(error)) throw error
      return UserFacingError.message(error)
    },
  )
