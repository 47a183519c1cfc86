import type { QueryKey, UseQueryOptions } from '@tanstack/react-query'
import type { Address } from '@/core/routes/address'
import { useAuth } from '@/data/auth/auth-controller'
import { merchantDisputesQuery, merchantReturnsQuery } from '@/data/merchant/after-sales/merchant-after-sales-queries'
import { isDisabled } from '@/data/merchant/branches/branch-rules'
import { merchantDashboardQuery } from '@/data/merchant/dashboard/merchant-dashboard-repository'
import { merchantListingsQuery } from '@/data/merchant/listings/listings-queries'
import { merchantOrdersQuery } from '@/data/merchant/orders/merchant-orders-queries'
import { countGroup } from '@/data/merchant/orders/order-rules'
import { merchantChatsQuery } from '@/data/merchant/support-tickets/merchant-chats-queries'
import { merchantNotificationsQuery } from '@/data/notifications/merchant-notifications'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import { merchantPaymentAccountsQuery } from '@/data/subscriptions/subscriptions-queries'
import { organizationOf, usePlan } from '@/shell/frame/use-plan'
import { AppNavigationConfig } from '@/shell/navigation/navigation-config'
import { anyEvent, type ReloadRules } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { useBranchScope, useOpens } from '@/shell/rights/use-rights'
import type { HubPeriod } from './hub-rules'

/**
 * Whoever comes back to the hub sees its last figures at once, and within a minute nothing is asked again. They have eight
 * sources, so they load anew at news, not by the clock.
 */
const kept = {
  staleTime: 60_000,
  gcTime: Number.POSITIVE_INFINITY,
  refetchOnMount: true,
  refetchOnWindowFocus: 'always',
  meta: { lasts: true },
} as const
/** What colleagues change without news, in a list that is long. */
const slow = { every: 300_000 }
const live = { on: anyEvent }

/** Each source shows when it comes; a slow one holds up no other. */
function useSource<Data, Key extends QueryKey>(
  name: string,
  query: UseQueryOptions<Data, Error, Data, Key>,
  enabled: boolean,
  rules: ReloadRules = live,
) {
  const source = usePageData({ ...query, ...kept, enabled }, rules)
  return { ...source, name, enabled, data: enabled ? source.data : undefined }
}

export function useHub(period: HubPeriod) {
  const auth = useAuth(state => state)
  const isOwner = auth.isMerchantOwner
  const plan = usePlan('merchant')
  const opens = useOpens()
  const scope = useBranchScope(undefined)
  /** The address, when the person's rights and the store's plan both open it. */
  const linkTo = (address: Address) =>
    opens(address) && AppNavigationConfig.isRouteInPlan(plan.data ?? null, 'merchant', address) ? address : undefined
  const reaches = (address: Address) => linkTo(address) !== undefined
  const showsListings = auth.canOpenMerchantNavigationItem('merchant.listings')

  const dashboard = useSource('المبيعات والطلبات', merchantDashboardQuery(period), isOwner)
  // The store's summary is the owner's; a branch's people count their own new orders.
  const orders = useSource('الطلبات', merchantOrdersQuery(), !isOwner && reaches('/merchant/orders'))
  const listings = useSource('المنتجات', merchantListingsQuery(), showsListings, slow)
  const notifications = useSource('الإشعارات', merchantNotificationsQuery(), true)
  const chats = useSource('المحادثات', merchantChatsQuery(), reaches('/merchant/customer-chats'))
  const returns = useSource('المرتجعات', merchantReturnsQuery(), reaches('/merchant/returns'))
  const disputes = useSource('النزاعات', merchantDisputesQuery(), reaches('/merchant/disputes'))

  const accounts = useSource('حسابات الدفع', merchantPaymentAccountsQuery(), isOwner, slow)
  const store = useSource('بيانات المتجر', merchantOrganizationQuery(organizationOf(auth, 'merchant')), isOwner, slow)

  const asked = [dashboard, orders, listings, notifications, chats, returns, disputes, accounts, store].filter(
    source => source.enabled,
  )
  const failed = asked.filter(source => source.error).map(source => source.name)

  return {
    isOwner,
    showsListings,
    linkTo,
    /** Until the plan is known, every shortcut that the person's rights open keeps its place. */
    offers: (address: Address) => (plan.isLoading ? opens(address) : reaches(address)),
    plan: isOwner ? plan.data : undefined,
    dashboard: dashboard.data,
    listings: listings.data?.filter(listing => scope.sees(...listing.branchScopeIds)),
    notifications: notifications.data,
    newOrders: dashboard.data?.summary.newOrders ?? (orders.data && countGroup(orders.data, 'NEW')),
    waitingChats: chats.data?.waitingCustomerCount,
    pendingReturns: returns.data?.summary.pending,
    openDisputes: disputes.data?.summary.open,
    /** Customers are offered no transfer. Without a running plan no account can be added. */
    lacksAccount:
      plan.data?.hasActiveUsableSubscription && accounts.data?.every(one => !one.visibleToCustomer || !one.isActive),
    isOnVacation: store.data?.isVacationMode,
    /** Customers buy nothing of it. One that is closed among others may stay so. */
    areBranchesClosed: !!store.data?.branches.length && store.data.branches.every(isDisabled),
    loading: dashboard.loading || listings.loading,
    hasAnswered: !plan.isLoading && !asked.some(source => source.loading),
    reloading: asked.some(source => source.reloading),
    failed: plan.error ? [...failed, 'الباقة'] : failed,
    hasAllFailed: failed.length === asked.length,
    reload: () => Promise.all([plan.refetch(), ...asked.map(source => source.reload())]),
  }
}

export type Hub = ReturnType<typeof useHub>
