import type { StoreRow } from '@/data/admin/stores/store-row'
import { adminVerificationsRepository as verifications } from '@/data/admin/verifications/admin-verifications-repository'

/**
 * To be called before a store is switched on again: its owner stays outside for as long as the approval is suspended. It is
 * read first, since an earlier press may have got this far.
 */
export async function liftSuspension({ verification: { id, status } }: StoreRow) {
  if (!id || status !== 'SUSPENDED' || (await verifications.verificationDetail(id)).status !== 'SUSPENDED') return
  await verifications.approveVerification(id, { notes: '', channel: 'BOTH' })
}
