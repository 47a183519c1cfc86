import type { JsonMap } from '@/core/read/read'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import {
  subscriptionExpiresWithinDays,
  subscriptionIsActive,
  subscriptionIsPending,
  subscriptionRevenueWhere,
} from '../control-center/control-figures'
import type { AdminSubscriptionsOverview } from '../subscriptions/admin-subscriptions-overview'
import { deepNumFrom, numFrom } from './report-readers'
import {
  type AuditRow,
  isActiveStatus,
  isCustomerUser,
  isWorkshop,
  type ProviderRow,
  type UserRow,
} from './report-rows'

type Subscriptions = readonly MerchantSubscriptionModel[]

interface FigureSources {
  users?: readonly unknown[]
  dashboardSummary?: JsonMap
  enterpriseAnalytics?: JsonMap
  subscriptionsOverview?: AdminSubscriptionsOverview
  subscriptions?: Subscriptions
  expiringSubscriptions?: Subscriptions
}

interface FigureRows {
  providers?: ProviderRow[]
  /** All of them, whatever the filters leave out. */
  allProviders?: ProviderRow[]
  users?: UserRow[]
  auditRows?: AuditRow[]
}

export type ReportFigures = ReturnType<typeof reportFigures>
/** Figures with a card of their own; the `registered…` ones only stand beside them. */
export type FigureName = Exclude<keyof ReportFigures, `registered${string}`>

/**
 * A subscription figure is the first that is not 0 of the overview, the summary and the subscriptions themselves.
 * A figure whose sources have not answered is undefined, never 0.
 */
export function reportFigures(
  sources: FigureSources,
  { providers, allProviders, users, auditRows }: FigureRows,
  now: Date,
) {
  const { subscriptionsOverview: overview, subscriptions, expiringSubscriptions: ending } = sources
  const { dashboardSummary: summary = {}, enterpriseAnalytics: analytics = {} } = sources

  // A bare word such as "pending" is about subscriptions only at the summary's top; elsewhere it may be about orders.
  const summaryNumber = (keys: string, bareWords = '') =>
    numFrom(summary, `${keys} ${bareWords}`.trim()) ||
    numFrom(analytics, keys) ||
    deepNumFrom(summary, keys) ||
    deepNumFrom(analytics, keys)
  const orFromRows = (told: number, read: (rows: Subscriptions) => number) =>
    told || (subscriptions ? read(subscriptions) : overview && 0)
  const count = (told: (number | undefined)[], counts: (row: MerchantSubscriptionModel) => boolean) =>
    orFromRows(
      told.map(figure => Math.round(figure ?? 0)).find(figure => figure > 0) ?? 0,
      rows => rows.filter(counts).length,
    )
  const revenue = (told: number, isWithin?: (date: Date) => boolean) =>
    orFromRows(told, rows => subscriptionRevenueWhere(rows, isWithin))

  const isThisYear = (date: Date) => date.getFullYear() === now.getFullYear()
  const isThisMonth = (date: Date) => isThisYear(date) && date.getMonth() === now.getMonth()
  const mayEnd = ending?.length ? ending : (subscriptions ?? ending)

  return {
    totalSubscriptions: count(
      [overview?.subscriptionTotal, summaryNumber('subscriptionTotal totalSubscriptions subscriptionsTotal', 'total')],
      () => true,
    ),
    activeSubscriptions: count(
      [
        overview?.activeSubscriptions,
        summaryNumber('activeSubscriptions activeSubscriptionCount activeCount', 'active'),
      ],
      subscriptionIsActive,
    ),
    pendingSubscriptions: count(
      [
        overview?.pendingSubscriptions,
        summaryNumber('pendingSubscriptions pendingReviewSubscriptions pendingReview pendingCount', 'pending'),
      ],
      subscriptionIsPending,
    ),
    expiringSubscriptions: mayEnd?.filter(row => subscriptionExpiresWithinDays(row, now)).length,
    subscriptionCollectedRevenue: revenue(
      overview?.platformSubscriptionRevenue ||
        overview?.platformProfit ||
        overview?.activeRevenue ||
        summaryNumber(
          'platformSubscriptionRevenue subscriptionRevenue',
          'collectedRevenue totalBalance platformProfit balance profit',
        ),
    ),
    subscriptionMonthlyRevenue: revenue(
      overview?.monthlySubscriptionRevenue ||
        summaryNumber('monthlySubscriptionRevenue subscriptionMonthlyRevenue', 'monthlyRevenue monthlyAmount'),
      isThisMonth,
    ),
    subscriptionYearlyRevenue: revenue(
      overview?.yearlySubscriptionRevenue ||
        summaryNumber(
          'yearlySubscriptionRevenue subscriptionYearlyRevenue',
          'yearlyRevenue yearlyAmount annualRevenue',
        ),
      isThisYear,
    ),
    stores: providers?.filter(row => !isWorkshop(row)).length,
    workshops: providers?.filter(isWorkshop).length,
    providers: providers?.length,
    registeredStores: allProviders?.filter(row => !isWorkshop(row)).length,
    registeredWorkshops: allProviders?.filter(isWorkshop).length,
    registeredProviders: allProviders?.length,
    totalUsers: Math.round(summaryNumber('usersCount totalUsers users')) || sources.users?.length,
    newUsers: users?.length,
    activeUsers: users?.filter(row => isActiveStatus(row.status)).length,
    customers: users?.filter(isCustomerUser).length,
    employees: users?.filter(row => !isCustomerUser(row)).length,
    auditRecords: auditRows?.length,
  }
}
