import { Suspense } from 'react'
import type { Traders } from '@/data/admin/orders/open-orders'
import { StillLooking } from '@/shell/page/dependents-notice'
import { lazyPart } from '@/ui/lazy'

const Count = lazyPart(async () => (await import('./open-orders-count')).OpenOrdersCount)

/** In a question that stops or deletes somebody: how many orders others still wait for. */
export const OpenOrders = (traders: Traders) => (
  <Suspense fallback={<StillLooking for="الطلبات المفتوحة" />}>
    <Count {...traders} />
  </Suspense>
)
