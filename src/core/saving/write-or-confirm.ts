import { ApiException, UserFacingError } from '../http/api-exception'
import { CarriedOut, isDropped } from './until-answered'

/** The write failed, but the server may have carried it out. */
export const writeMayHaveReachedServer = (error: unknown) =>
  error instanceof ApiException && error.unknownOutcome === true

export interface ReadBack {
  (before?: unknown): Promise<unknown>
  /** What the server had before the first try; null where that could not be read, so that nothing can be told from it. */
  before?: unknown
}

let offered: ReadBack | undefined

/** For `ApiClient`: what the write that is leaving at this moment can be read back by. */
export function takeReadBack() {
  const taken = offered
  offered = undefined
  return taken
}

/**
 * For writes that must not go out twice, above all where money or stock moves, and for steps that others take too: while
 * nobody knows how the write ended, the server is asked whether it has happened. Gives the write's own result, or what
 * `hasHappened` found; false, null or undefined say that it has not. Where neither the old state nor the wanted one
 * stands, it throws `MovedOn` with a sentence that says what holds. `write` sends one write, at most after a read.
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
  try {
    offered = hasHappened
    const writing = write()
    offered = undefined
    return await writing
  } catch (error) {
    offered = undefined
    if (error instanceof CarriedOut) return error.found as Found
    throw error
  }
}

/**
 * For a new record: after a lost answer it is the one `alike` that was not there before. Gives the answer, or that record.
 *
 *     await createNew(
 *       () => this.api.post(ApiEndpoints.supportTickets, { data }),
 *       async () => (await this.tickets()).filter(one => one.subject === data.subject),
 *     )
 */
export async function createNew<Result, Row extends { id: unknown }>(
  create: () => Promise<Result>,
  alike: () => Promise<readonly Row[]>,
): Promise<Result | Row> {
  const ids = async () => (await alike()).map(one => one.id)
  const find = async (before?: unknown) =>
    Array.isArray(before) && (await alike()).find(({ id }) => !before.includes(id))
  return writeOrConfirm(create, Object.assign(find, { before: await ids().catch(() => null) }))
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
