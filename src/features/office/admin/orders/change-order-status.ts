import type { AdminOrder } from '@/data/admin/orders/admin-order'
import { adminOrdersQuery } from '@/data/admin/orders/admin-orders-queries'
import { adminOrdersRepository } from '@/data/admin/orders/admin-orders-repository'
import { callingOffWarning, unpaidWarning } from '@/data/admin/orders/order-payment'
import { queryClient } from '@/data/query/query-client'

/** A step that takes an answer first: one that cannot be undone, or that goes on without the customer's money. */
export const questionOf = (order: AdminOrder, status: string) => {
  if (status === 'REFUNDED') return 'يُعاد للعميل ثمن ما أرجعه، ولا يمكن التراجع عن ذلك.'
  return status === 'CANCELLED' ? callingOffWarning(order) : unpaidWarning(order, status)
}

/** These take money back or end the order, and cannot be undone. */
export const isFinalStatus = (status: string) => status === 'CANCELLED' || status === 'REFUNDED'

/** Every copy of the order shows the accepted status at once, also where the reload after it is slow or fails. */
export async function changeOrderStatus(id: string, status: string, { from, note }: { from: string; note: string }) {
  const outcome = await adminOrdersRepository.updateOrderStatus(id, status, note, from)
  const changed = (order: AdminOrder) => (order.id === id ? { ...order, status: outcome.status } : order)
  await queryClient.cancelQueries({ queryKey: ['admin', 'orders'] })
  queryClient.setQueryData(adminOrdersQuery().queryKey, orders => orders?.map(changed))
  queryClient.setQueriesData<AdminOrder>({ queryKey: ['admin', 'orders', 'detail'] }, order => order && changed(order))
  return outcome
}
