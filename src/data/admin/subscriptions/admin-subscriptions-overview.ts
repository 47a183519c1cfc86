import type { JsonMap } from '@/core/read/read'
import { entryOf, mapIn, numberOf, wholeOf } from '@/data/subscriptions/subscription-readers'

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
    const root = mapIn(told.data ?? told)
    const map = { ...root, ...mapIn(entryOf(root, 'overview summary metrics')) }
    this.subscriptionTotal = wholeOf(
      map,
      'subscriptionTotal totalSubscriptions subscriptions_total total_count count total',
    )
    this.pendingSubscriptions = wholeOf(
      map,
      'pendingSubscriptions pendingReviewSubscriptions pending_review_count pending_count pendingReview pending',
    )
    this.activeSubscriptions = wholeOf(
      map,
      'activeSubscriptions activeSubscriptionCount active_count approved_count active approved',
    )
    this.monthlySubscriptionRevenue = numberOf(
      map,
      'monthlySubscriptionRevenue subscriptionMonthlyRevenue monthlyRevenue monthly_amount',
    )
    this.yearlySubscriptionRevenue = numberOf(
      map,
      'yearlySubscriptionRevenue subscriptionYearlyRevenue yearlyRevenue yearly_amount annualRevenue',
    )
    this.platformSubscriptionRevenue = numberOf(
      map,
      'platformSubscriptionRevenue subscriptionRevenue collectedRevenue total_balance balance',
    )
    this.activeRevenue = numberOf(map, 'activeRevenue active_amount')
    this.platformProfit = numberOf(map, 'platformProfit profit collectedRevenue')
  }

  static fromMap(map: JsonMap) {
    return new AdminSubscriptionsOverview(map)
  }
}
