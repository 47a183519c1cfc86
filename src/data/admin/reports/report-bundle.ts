import type { QueryClient } from '@tanstack/react-query'
import type { JsonMap } from '@/core/read/read'
import { serverNow } from '@/core/time/server-now'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { enterpriseAnalyticsQuery, revenueDailyQuery } from '../analytics/admin-analytics-queries'
import { auditLimit, auditLogsQuery } from '../audit/admin-audit-queries'
import { adminDashboardSummaryQuery } from '../dashboard/admin-dashboard-queries'
import { adminOrdersQuery } from '../orders/admin-orders-queries'
import { adminStoresQuery } from '../stores/admin-stores-queries'
import type { AdminSubscriptionsOverview } from '../subscriptions/admin-subscriptions-overview'
import {
  adminSubscriptionsOverviewQuery,
  adminSubscriptionsQuery,
  expiringSubscriptionsQuery,
} from '../subscriptions/admin-subscriptions-queries'
import { usersLimit } from '../users/admin-user'
import { adminUsersQuery } from '../users/admin-users-queries'
import { reportFigures } from './report-figures'
import {
  type AdminManagementFilters,
  filterOptionsOf,
  orderMatchesFilters,
  placeFilter,
  storeMatchesFilters,
  userMatchesFilters,
} from './report-filters'
import {
  normalizeAuditRow,
  normalizeOrderRow,
  normalizeRevenueRow,
  normalizeStoreRow,
  normalizeUserRow,
} from './report-rows'

/** The filters are applied on the device, so changing one asks the server nothing. */
export const reportQueries = () => ({
  dashboardSummary: adminDashboardSummaryQuery(),
  enterpriseAnalytics: enterpriseAnalyticsQuery(),
  orders: adminOrdersQuery(),
  revenueDaily: revenueDailyQuery(),
  stores: adminStoresQuery(),
  users: adminUsersQuery(),
  // The whole log holds every write since the market opened.
  auditLogs: auditLogsQuery({ take: auditLimit }),
  subscriptionsOverview: adminSubscriptionsOverviewQuery(),
  subscriptions: adminSubscriptionsQuery(),
  expiringSubscriptions: expiringSubscriptionsQuery(),
})

type Records = readonly { raw: JsonMap }[]

/** A source that never answered is undefined. */
export interface ReportSources {
  dashboardSummary?: JsonMap
  enterpriseAnalytics?: JsonMap
  orders?: Records
  revenueDaily?: Records
  stores?: Records
  users?: Records
  auditLogs?: Records
  subscriptionsOverview?: AdminSubscriptionsOverview
  subscriptions?: readonly MerchantSubscriptionModel[]
  expiringSubscriptions?: readonly MerchantSubscriptionModel[]
}

/** Reads an answer once, not once for every letter of the search. */
function oncePerAnswer<Row>(read: (raw: JsonMap) => Row) {
  const known = new WeakMap<Records, Row[]>()
  return (records?: Records) => {
    if (records && !known.has(records))
      known.set(
        records,
        records.map(({ raw }) => read(raw)),
      )
    return records && known.get(records)
  }
}

const ordersIn = oncePerAnswer(normalizeOrderRow)
const providersIn = oncePerAnswer(normalizeStoreRow)
const usersIn = oncePerAnswer(normalizeUserRow)
const auditRowsIn = oncePerAnswer(normalizeAuditRow)
const revenueRowsIn = oncePerAnswer(normalizeRevenueRow)

export const reportFilterOptions = ({ stores, orders, users }: ReportSources) =>
  filterOptionsOf(providersIn(stores), ordersIn(orders), usersIn(users))

/** All that the page and its exports show. */
export type AdminManagementReportBundle = ReturnType<typeof buildReport>

/** `warnings` names the sources whose last load failed; `generatedAt` is when the newest answer came. */
export function buildReport(
  sources: ReportSources,
  filters: AdminManagementFilters,
  { warnings = [] as readonly string[], generatedAt = new Date(), now = serverNow() } = {},
) {
  const [allProviders, allOrders] = [providersIn(sources.stores), ordersIn(sources.orders)]
  const isThere = placeFilter(filters.city, allProviders, allOrders)
  const rows = {
    orders: allOrders?.filter(row => isThere(row) && orderMatchesFilters(row, filters)),
    providers: allProviders?.filter(row => isThere(row) && storeMatchesFilters(row, filters)),
    users: usersIn(sources.users)?.filter(row => isThere(row) && userMatchesFilters(row, filters)),
    auditRows: auditRowsIn(sources.auditLogs),
    revenueRows: revenueRowsIn(sources.revenueDaily),
  }
  const usersAreCut = (sources.users?.length ?? 0) >= usersLimit
  return {
    ...rows,
    figures: reportFigures(sources, { ...rows, allProviders }, now),
    usersAreCut,
    warnings,
    generatedAt,
    filters,
  }
}

/** The report as the answers at hand give it. */
export function cachedReport(client: QueryClient, filters: AdminManagementFilters) {
  const states = Object.entries(reportQueries()).map(([name, { queryKey }]) => ({
    name,
    ...client.getQueryState([...queryKey]),
  }))
  const sources = Object.fromEntries(states.map(({ name, data }) => [name, data]))
  return buildReport(sources, filters, {
    warnings: states.filter(({ data, error }) => error || data === undefined).map(({ name }) => name),
    generatedAt: new Date(Math.max(...states.map(({ dataUpdatedAt = 0 }) => dataUpdatedAt))),
  })
}

/** Waits for the sources that have not answered yet, and fails when none does. */
export async function loadReport(client: QueryClient, filters: AdminManagementFilters) {
  const answers = await Promise.allSettled(
    Object.values(reportQueries()).map(query => client.ensureQueryData(query as { queryKey: readonly unknown[] })),
  )
  if (answers.every(answer => answer.status === 'rejected')) throw answers[0]?.reason
  return cachedReport(client, filters)
}
