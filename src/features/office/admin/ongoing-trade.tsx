import { Suspense } from 'react'
import type { Traders } from '@/data/admin/orders/open-orders'
import { StillLooking } from '@/shell/page/dependents-notice'
import { lazyPart } from '@/ui/lazy'

const Facts = lazyPart(async () => (await import('./ongoing-trade-facts')).OngoingTradeFacts)

/** In a question that stops or deletes somebody: orders that others still wait for, and money that is owed. */
export const OngoingTrade = (traders: Traders) => (
  <Suspense fallback={<StillLooking for="الطلبات المفتوحة" />}>
    <Facts {...traders} />
  </Suspense>
)
