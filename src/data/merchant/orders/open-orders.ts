import type { BranchIds } from '@/data/auth/rights/member-scope'
import type { MerchantOrderModel as Order } from './merchant-order'
import { branchesOfOrder, isInBranch } from './order-branch'
import { wasPaid } from './order-rules'

// Whom a change in the store leaves behind, for whoever is about to make it.

export const openOrders = (orders: readonly Order[]) => orders.filter(order => !order.isFinal)

export const openOrdersIn = ({ id, publicId, branchName }: BranchIds & { branchName: string }) => {
  const branch = { value: id, label: branchName, keys: [id, publicId ?? id] }
  return (orders: readonly Order[]) => openOrders(orders).filter(order => isInBranch(branchesOfOrder(order), branch))
}

/** Their customers come to the branch for them. */
export const toFetchIn = (branch: Parameters<typeof openOrdersIn>[0]) => (orders: readonly Order[]) =>
  openOrdersIn(branch)(orders).filter(order => !order.needsDelivery)

/** Their customers were shown this account, and nobody has seen their money come. */
export const unpaidInto = (accountNumber: string) => (orders: readonly Order[]) =>
  openOrders(orders).filter(
    order =>
      order.requiresPaymentProof &&
      !order.hasApprovedPaymentProof &&
      !wasPaid(order) &&
      order.paymentDestination.accountIdentifier === accountNumber,
  )

const most = 4

/** "BR-7، BR-8"; of many their count, and the first ones. */
export function numbersOf(orders: readonly Order[]) {
  const named = orders.slice(0, most).map(order => order.orderNumber)
  return (orders.length > most ? `${orders.length}، منها ` : '') + named.join('، ')
}
