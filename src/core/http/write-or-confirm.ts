import { ApiException } from './api-exception'

/** The write failed, but the server may have carried it out. */
export const writeMayHaveReachedServer = (error: unknown) =>
  error instanceof ApiException && error.unknownOutcome !== undefined

/**
 * For writes that move money or stock: when nobody knows how the write ended, the server is asked whether it happened.
 * Gives the write's own result, or what `hasHappened` found. When that finds nothing (false, null, undefined) or cannot
 * ask, the write's failure stands, and a second try goes out under the same key.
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
    return await write()
  } catch (error) {
    if (!(error instanceof ApiException && error.unknownOutcome)) throw error
    const found = await hasHappened().catch(() => null)
    if (!found) throw error
    error.unknownOutcome.confirm()
    return found
  }
}
