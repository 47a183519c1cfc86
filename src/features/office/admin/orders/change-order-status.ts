import type { AdminOrder } from '@/data/admin/orders/admin-order'
import { adminOrdersQuery } from '@/data/admin/orders/admin-orders-queries'
import { adminOrdersRepository } from '@/data/admin/orders/admin-orders-repository'
import { queryClient } from '@/data/query/query-client'

/** These take money back or end the order, and cannot be undone. */
export const isFinalStatus = (status: string) => status === 'CANCELLED' || status === 'REFUNDED'

/** Every copy of the order shows the accepted status at once, also where the reload after it is slow or fails. */
export async function changeOrderStatus(id: string, status: string, { from, note }: { from: string; note: string }) {
  await adminOrdersRepository.updateOrderStatus(id, status, note, from)
  const changed = (order: AdminOrder) => (order.id === id ? { ...order, status } : order)
  await queryClient.cancelQueries({ queryKey: ['admin', 'orders'] })
  queryClient.setQueryData(adminOrdersQuery().queryKey, orders => orders?.map(changed))
  queryClient.setQueriesData<AdminOrder>({ queryKey: ['admin', 'orders', 'detail'] }, order => order && changed(order))
}
