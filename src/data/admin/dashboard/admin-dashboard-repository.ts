/*
 * Builds the dashboard's summary by reading two endpoints and merging them into one map. The
 * summary is the base; the subscriptions' overview, if it answers, overrides the subscription
 * figures. The table pairs the names to write with the keys to search, so one figure may be stored
 * under several names with the same value.
 */
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { firstMap, firstNumber, type JsonMap } from '@/core/read/read'
import { mapIn, readWithin } from '../admin-requests'

/** The names that a figure gets in the summary, and those under which the subscriptions' overview may hold it. */
const subscriptionFigures = [
  ['subscriptionTotal totalSubscriptions', 'subscriptionTotal totalSubscriptions subscriptionsTotal total'],
  ['activeSubscriptions', 'activeSubscriptions activeSubscriptionCount activeCount active'],
  ['pendingSubscriptions', 'pendingSubscriptions pendingReviewSubscriptions pendingReview pending'],
  ['expiringSubscriptions', 'expiringSubscriptions expiringSoon expiringCount expiring'],
  ['monthlySubscriptionRevenue', 'monthlySubscriptionRevenue subscriptionMonthlyRevenue monthlyRevenue monthlyAmount'],
  ['yearlySubscriptionRevenue', 'yearlySubscriptionRevenue subscriptionYearlyRevenue yearlyRevenue yearlyAmount'],
  [
    'subscriptionRevenue platformSubscriptionRevenue platformProfit profit',
    'platformSubscriptionRevenue collectedRevenue totalBalance balance platformProfit',
  ],
] as const

export class AdminDashboardRepository {
  constructor(private readonly api: ApiClient) {}

  /** The server's figures by name, whichever it has, with those of the subscriptions laid over them. */
  async dashboardSummary(): Promise<JsonMap> {
    // Both reads start together. A failed overview becomes null and costs only its own figures,
    // while a failed summary rejects the whole call.
    const [summary, overview] = await Promise.all([
      readWithin(this.api, ApiEndpoints.adminDashboardSummary).then(mapIn),
      readWithin(this.api, ApiEndpoints.adminSubscriptionsOverview).then(dataOf, () => null),
    ])
    if (!overview) return summary
    // Figures in a nested block win over those of the same name at the top level.
    const told = { ...overview, ...firstMap(overview, 'overview', 'summary', 'metrics') }
    // Each name takes the overview's figure, else the summary's under that name, else under a
    // sibling name, else 0. If only the summary holds totalSubscriptions, at 9, subscriptionTotal
    // becomes 9 as well. An overview figure of 0 stands, since `??` passes over only null and
    // undefined.
    const figures = subscriptionFigures.flatMap(([names, keys]) => {
      const figure = firstNumber(told, ...keys.split(' '))
      return names.split(' ').map(name => [name, figure ?? firstNumber(summary, name, ...names.split(' ')) ?? 0])
    })
    // The order matters: the merged figures must come after the summary to replace its values.
    return { ...summary, ...Object.fromEntries(figures), revenueModel: 'SUBSCRIPTION_ONLY' }
  }
}

export const adminDashboardRepository = new AdminDashboardRepository(apiClient)
