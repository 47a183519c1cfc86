import { firstText, type JsonMap } from '@/core/read/read'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import type { AdminSubscriptionsRepository } from '../subscriptions/admin-subscriptions-repository'
import { areDifferentOrganizations, normalizedText, organizationIdsOf } from './review-queue'
import { SubscriptionEvidence } from './verification-details'

/** Shop names repeat, so a name counts only where the identifiers do not say that it is somebody else's row. */
function matchScore(row: MerchantSubscriptionModel, detail: JsonMap) {
  const ids = organizationIdsOf(detail)
  const id = normalizedText(row.organizationId)
  if (ids.includes(id)) return 100
  if (id && areDifferentOrganizations([id], ids)) return 0

  const name = firstText(detail, 'organization.displayName', 'organization.name', 'organizationName')
  if (!name || normalizedText(name) !== normalizedText(row.organizationName)) return 0
  const type = firstText(
    detail,
    'organization.organizationType',
    'organization.accountType',
    'organization.type',
    'organizationType',
  )
  return type && row.organizationType && normalizedText(type) !== normalizedText(row.organizationType) ? 60 : 80
}

const completeness = (row: MerchantSubscriptionModel) =>
  (row.planName === 'اشتراك' ? 0 : 3) +
  (row.planCode ? 2 : 0) +
  (row.proofFileUrl ? 3 : 0) +
  (row.proofDataUrl ? 3 : 0) +
  (row.proofReference ? 2 : 0) +
  (row.senderName ? 1 : 0) +
  (row.amount > 0 ? 1 : 0)

/**
 * The subscription of a request whose details carry none, from the office's list of all. It fails only when no list
 * could be read at all: that must not pass for "has not paid".
 */
export async function recoverLatestSubscription(
  subscriptions: Pick<AdminSubscriptionsRepository, 'adminSubscriptions'>,
  detail: JsonMap,
) {
  const answers: PromiseSettledResult<MerchantSubscriptionModel[]>[] = []
  for (const statuses of [['ALL'], ['PENDING_REVIEW', 'PENDING', 'ACTIVE']]) {
    answers.push(...(await Promise.allSettled(statuses.map(status => subscriptions.adminSubscriptions({ status })))))
    const [best] = answers
      .flatMap(answer => (answer.status === 'fulfilled' ? answer.value : []))
      .filter(row => matchScore(row, detail) > 0)
      .sort(
        (one, other) =>
          matchScore(other, detail) - matchScore(one, detail) ||
          completeness(other) - completeness(one) ||
          Number(other.createdAt) - Number(one.createdAt),
      )
    if (best) return SubscriptionEvidence.fromMap({ ...best })
  }
  const failures = answers.filter(answer => answer.status === 'rejected')
  if (failures.length === answers.length) throw failures[0]?.reason
  return null
}
