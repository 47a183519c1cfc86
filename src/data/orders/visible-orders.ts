import { toDate } from '@/core/read/read'
import { searchFor, searchTextOf } from '@/core/search/row-search'
import { formatDate } from '@/core/time/time'
import type { OrderSummaryModel } from './order-summary'
import { paymentStateOf } from './payment-state'

export type OrdersTab = 'current' | 'history' | 'all'

export interface OrdersFilters {
  payment: 'all' | 'UNPAID' | 'PENDING_REVIEW' | 'PAID' | 'REFUNDED'
  fulfillment: 'all' | 'DELIVERY' | 'PICKUP'
  /** Days as "YYYY-MM-DD", both included; an empty one leaves that side open. */
  range: { from: string; to: string }
}

export const noFilters: OrdersFilters = { payment: 'all', fulfillment: 'all', range: { from: '', to: '' } }

export const isInTab = (order: OrderSummaryModel, tab: OrdersTab) =>
  tab === 'all' || order.isCurrent === (tab === 'current')

export const activeFilterCount = ({ payment, fulfillment, range }: OrdersFilters) =>
  [payment !== 'all', fulfillment !== 'all', Boolean(range.from || range.to)].filter(Boolean).length

/** The orders that tab, filters and search leave, in the server's order. */
export function visibleOrders(
  orders: readonly OrderSummaryModel[],
  { tab, search, filters }: { tab: OrdersTab; search: string; filters: OrdersFilters },
) {
  const { payment, fulfillment, range } = filters
  const matches = searchFor(search)
  const tests: ((order: OrderSummaryModel) => boolean)[] = [
    order => isInTab(order, tab),
    order => payment === 'all' || paymentStateOf(order.paymentStatus) === payment,
    order => fulfillment === 'all' || order.fulfillmentMethod.toUpperCase() === fulfillment,
    order => isInRange(order.createdAt, range),
    order => !matches || matches(searchTextOf(textsOf(order))),
  ]
  return orders.filter(order => tests.every(test => test(order)))
}

function isInRange(createdAt: string, { from, to }: OrdersFilters['range']) {
  const created = toDate(createdAt)
  if (!created) return true
  const day = formatDate(created, 'yyyy-MM-dd')
  return day >= from && (!to || day <= to)
}

const textsOf = ({ orderNumber, merchantName, branchName, paymentStatus, status, items }: OrderSummaryModel) => [
  orderNumber,
  merchantName,
  branchName,
  paymentStatus,
  status,
  ...items.map(item => item.name),
]
