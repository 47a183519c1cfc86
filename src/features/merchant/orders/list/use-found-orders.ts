import { useMemo } from 'react'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { useSearch } from '@/shell/lists/use-search'

/** The orders that a search finds. One whose number holds the text comes before those whose phone happens to hold it. */
export function useFoundOrders(orders: readonly MerchantOrderModel[], query: string) {
  const found = useSearch(orders, query, order => [
    ...[order.orderNumber, order.customerName, order.customerPhone, order.branchName],
    ...order.itemNames,
  ])
  const byNumber = useSearch(orders, query, order => [order.orderNumber])
  return useMemo(() => {
    if (byNumber.length === 0 || byNumber.length === found.length) return found
    const first = new Set(byNumber)
    return [...byNumber, ...found.filter(order => !first.has(order))]
  }, [found, byNumber])
}
