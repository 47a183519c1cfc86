import { first, firstAmount, firstWhole, type JsonMap } from '@/core/read/read'
import { unwrapMap } from '@/data/subscriptions/subscription-readers'

/** What the administration earns with subscriptions, and how many there are. */
export class AdminSubscriptionsOverview {
  readonly subscriptionTotal: number
  readonly pendingSubscriptions: number
  readonly activeSubscriptions: number
  readonly monthlySubscriptionRevenue: number
  readonly yearlySubscriptionRevenue: number
  readonly platformSubscriptionRevenue: number
  readonly activeRevenue: number
  readonly platformProfit: number

  private constructor(told: JsonMap) {
    const root = unwrapMap(told.data ?? told)
    const map = { ...root, ...unwrapMap(first(root, 'overview', 'summary', 'metrics')) }
    this.subscriptionTotal =
      firstWhole(
        map,
        'subscriptionTotal',
        'totalSubscriptions',
        'subscriptions_total',
        'total_count',
        'count',
        'total',
      ) ?? 0
    this.pendingSubscriptions =
      firstWhole(
        map,
        'pendingSubscriptions',
        'pendingReviewSubscriptions',
        'pending_review_count',
        'pending_count',
        'pendingReview',
        'pending',
      ) ?? 0
    this.activeSubscriptions =
      firstWhole(
        map,
        'activeSubscriptions',
        'activeSubscriptionCount',
        'active_count',
        'approved_count',
        'active',
        'approved',
      ) ?? 0
    this.monthlySubscriptionRevenue = firstAmount(
      map,
      'monthlySubscriptionRevenue',
      'subscriptionMonthlyRevenue',
      'monthlyRevenue',
      'monthly_amount',
    )
    this.yearlySubscriptionRevenue = firstAmount(
      map,
      'yearlySubscriptionRevenue',
      'subscriptionYearlyRevenue',
      'yearlyRevenue',
      'yearly_amount',
      'annualRevenue',
    )
    this.platformSubscriptionRevenue = firstAmount(
      map,
      'platformSubscriptionRevenue',
      'subscriptionRevenue',
      'collectedRevenue',
      'total_balance',
      'balance',
    )
    this.activeRevenue = firstAmount(map, 'activeRevenue', 'active_amount')
    this.platformProfit = firstAmount(map, 'platformProfit', 'profit', 'collectedRevenue')
  }

  static fromMap(map: JsonMap) {
    return new AdminSubscriptionsOverview(map)
  }
}
