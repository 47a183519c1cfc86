import { firstMap } from '@/core/read/read'
import { AdminStore } from '@/data/admin/stores/admin-store'
import type { StoreRow } from '@/data/admin/stores/store-row'
import { adminSubscriptionsRepository } from '@/data/admin/subscriptions/admin-subscriptions-repository'
import { waitsForVerification } from '@/data/admin/subscriptions/subscription-rows'
import { adminVerificationsRepository as verifications } from '@/data/admin/verifications/admin-verifications-repository'

/**
 * To be called before a store is switched on again: its owner stays outside for as long as the approval is suspended. The
 * row may be older than the suspension, so the approval is read first. Answers with the store and its approval as it is now.
 */
export async function liftSuspension({ raw, ids, verification: { id } }: StoreRow) {
  if (!id) return AdminStore.fromMap(raw)
  let { status } = await verifications.verificationDetail(id)
  if (status === 'SUSPENDED') {
    // It would start a first plan too, whose receipt nobody has looked at.
    const plans = await adminSubscriptionsRepository.adminSubscriptions({ patience: 22 })
    if (plans.some(plan => waitsForVerification(plan) && ids.includes(plan.organizationId)))
      throw new Error('سند اشتراكه ينتظر القرار. اعتمده أو ارفضه أولًا من «إدارة الاشتراكات».')
    await verifications.approveVerification(id, { notes: '', channel: 'BOTH' })
    status = 'APPROVED'
  }
  const request = firstMap(raw, 'latestVerification', 'verificationRequest')
  return AdminStore.fromMap({ ...raw, latestVerification: { ...request, status } })
}
