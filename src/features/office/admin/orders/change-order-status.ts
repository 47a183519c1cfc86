import type { AdminOrder } from '@/data/admin/orders/admin-order'
import { adminOrdersQuery } from '@/data/admin/orders/admin-orders-queries'
import { adminOrdersRepository } from '@/data/admin/orders/admin-orders-repository'
import { callingOffWarning, payingBackWarning, unpaidWarning } from '@/data/admin/orders/order-payment'
import { queryClient } from '@/data/query/query-client'

/** A step that takes an answer first: one that cannot be undone, or that goes on without the customer's money. */
export function questionOf(order: AdminOrder, status: string) {
  if (status === 'REFUNDED') return payingBackWarning(order)
  return status === 'CANCELLED' ? callingOffWarning(order) : unpaidWarning(order, status)
}

/** These take money back or end the order, and cannot be undone. */
export const isFinalStatus = (status: string) => status === 'CANCELLED' || status === 'REFUNDED'

/** The note of such a step is what the customer and the store are told as its reason. */
export const wantsReason = (status: string) => isFinalStatus(status) || status === 'RETURN_REQUESTED'
export const reasonHelp = 'يقرؤه العميل والمتجر.'

/** Every copy of the order shows the accepted status at once, also where the reload after it is slow or fails. */
export async function changeOrderStatus(seen: AdminOrder, status: string, note: string) {
  const id = seen.numericId || seen.id
  const outcome = await adminOrdersRepository.updateOrderStatus(id, status, note, seen)
  const changed = (order: AdminOrder) => (order.id === id ? { ...order, status: outcome.status } : order)
  await queryClient.cancelQueries({ queryKey: ['admin', 'orders'] })
  queryClient.setQueryData(adminOrdersQuery().queryKey, orders => orders?.map(changed))
  queryClient.setQueriesData<AdminOrder>({ queryKey: ['admin', 'orders', 'detail'] }, order => order && changed(order))
  return outcome
}
