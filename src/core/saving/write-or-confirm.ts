import { ApiException } from '../http/api-exception'
import { CarriedOut } from './until-answered'

/** The write failed, but the server may have carried it out. */
export const writeMayHaveReachedServer = (error: unknown) =>
  error instanceof ApiException && error.unknownOutcome !== undefined

export interface ReadBack {
  (before?: unknown): Promise<unknown>
  /** What the server had before the first try. It is kept with the write, since after a reload it can't be read any more. */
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
 * For writes that must not go out twice, above all where money or stock moves: while nobody knows how the write ended,
 * the server is asked whether it has happened. Gives the write's own result, or what `hasHappened` found; false, null or
 * undefined say that it has not. `write` sends one write, at most after a read.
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
 * For a new record that nothing in it marks as the one just sent: after a lost answer it is known as one `alike` that was
 * not there before. Gives the answer, or that record.
 *
 *     await createOrFind(
 *       () => this.api.post(ApiEndpoints.supportTickets, { data }),
 *       async () => (await this.tickets()).filter(one => one.subject === data.subject),
 *     )
 */
export async function createOrFind<Result, Row extends { id: unknown }>(
  create: () => Promise<Result>,
  alike: () => Promise<readonly Row[]>,
): Promise<Result | Row> {
  const ids = async () => (await alike()).map(one => one.id)
  const find = async (before?: unknown) =>
    Array.isArray(before) && (await alike()).find(({ id }) => !before.includes(id))
  return writeOrConfirm(create, Object.assign(find, { before: await ids().catch(() => null) }))
}
