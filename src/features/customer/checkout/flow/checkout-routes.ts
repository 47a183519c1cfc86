import { addressOf } from '@/core/routes/address'
import { currentEntry, go } from '@/core/routes/go'

export const checkoutRoute = '/marketplace/checkout-preview'

let leftAt: number | undefined

export function openAddressMap() {
  leftAt = currentEntry().depth
  go(addressOf('/customer/addresses', { checkout: 1, returnTo: checkoutRoute }))
}

/** A saved address leads here from the map's place in the history, one above ours: back must not lead here again. */
export function closeAddressMap() {
  if (leftAt !== undefined && currentEntry().depth === leftAt + 1) history.back()
  leftAt = undefined
}
