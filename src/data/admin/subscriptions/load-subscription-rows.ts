import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import type { AdminSubscriptionsOverview } from './admin-subscriptions-overview'
import type { AdminSubscriptionsRepository } from './admin-subscriptions-repository'
import {
  countsAllAsActive,
  deduplicateSubscriptions,
  reconcileWithAuthoritativeOverview,
  waitsForVerification,
} from './subscription-rows'

type Repository = Pick<AdminSubscriptionsRepository, 'adminSubscriptions' | 'adminOverview'>

/** What earlier loads have brought. */
interface Known {
  rows?: MerchantSubscriptionModel[]
  overview?: AdminSubscriptionsOverview
}

const statuses = ['ACTIVE', 'PENDING_REVIEW', 'PENDING', 'REJECTED', 'EXPIRED', 'CANCELLED']

/** All subscriptions. One request as a rule; more only when the whole list fails or contradicts the counters. */
export async function loadSubscriptionRows(repository: Repository, known: Known = {}) {
  const readOverview = () => repository.adminOverview().catch(() => undefined)

  let rows: MerchantSubscriptionModel[]
  try {
    rows = deduplicateSubscriptions(await repository.adminSubscriptions())
  } catch (error) {
    // Known rows stay on screen and the next poll tries again: a weak line is spared six more requests.
    const byStatus = known.rows?.length ? [] : await rowsByStatus(repository)
    if (!byStatus.length) throw error
    return byStatus
  }

  if (!rows.length) {
    const overview = await readOverview()
    if (!(overview ?? known.overview)?.subscriptionTotal) return rows
    const byStatus = await rowsByStatus(repository)
    return byStatus.length ? reconcileWithAuthoritativeOverview(byStatus, overview) : (known.rows ?? [])
  }

  const mayLag = rows.some(waitsForVerification) && (!known.overview || countsAllAsActive(known.overview))
  return mayLag ? reconcileWithAuthoritativeOverview(rows, await readOverview()) : rows
}

async function rowsByStatus(repository: Repository) {
  const lists = await Promise.all(statuses.map(status => repository.adminSubscriptions({ status }).catch(() => [])))
  return deduplicateSubscriptions(lists.flat())
}
