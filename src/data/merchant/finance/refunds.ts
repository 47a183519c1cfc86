import { sumOf } from '@/core/format/amounts'
import type { MerchantOrderModel as Order } from '../orders/merchant-order'
import { isRefundedFinanceStatus } from './finance-status'

export const totalOf = (orders: readonly Order[]) => sumOf(orders, order => order.total)
export const isRefunded = (order: Order) => isRefundedFinanceStatus(order.paymentStatus)

/**
 * What finance has paid back for these orders. They tell only of refunds in full; the server's report, if there is one,
 * knows those of a part too.
 */
export const refundsOf = (orders: readonly Order[], told = 0) =>
  Math.min(totalOf(orders), Math.max(totalOf(orders.filter(isRefunded)), told))
