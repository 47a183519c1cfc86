import { addressOf } from '@/core/routes/address'
import { useOpens } from '@/shell/rights/use-rights'

/** The address of a maintenance order; nothing without an order, or for somebody who would be refused there. */
export function useOrderLink() {
  const opens = useOpens()
  return (orderId: string) => {
    if (!orderId) return undefined
    const address = addressOf('/workshop/maintenance-orders/:id', { id: orderId })
    return opens(address) ? address : undefined
  }
}
