import { RouteNames } from '@/core/routes/route-names'
import { useOpens } from '@/shell/rights/use-rights'

/** The address of a maintenance order; nothing without an order, or for somebody who would be refused there. */
export function useOrderLink() {
  const opens = useOpens()
  return (orderId: string) => {
    if (!orderId) return undefined
    const address = RouteNames.workshopMaintenanceOrderDetail(orderId)
    return opens(address) ? address : undefined
  }
}
