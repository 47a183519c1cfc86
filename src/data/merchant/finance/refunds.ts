import { sumOf } from '@/core/format/amounts'
import type { MerchantOrderModel as Order } from '../orders/merchant-order'
import { paidBackOf } from '../orders/order-rules'
import { isRefundedFinanceStatus } from './finance-status'

export const totalOf = (orders: readonly Order[]) => sumOf(orders, order => order.total)
export const isRefunded = (order: Order) => isRefundedFinanceStatus(order.paymentStatus)

/** What finance has paid back for these orders. A server may tell of refunds of a part only in its report. */
export const refundsOf = (orders: readonly Order[], told = 0) =>
  Math.min(totalOf(orders), Math.max(sumOf(orders, paidBackOf), told))
