import { useStore } from 'zustand'
import { checkout } from './checkout'
import type { CheckoutState } from './flow/checkout-state'
import { handoverOf, handoverWords, wantsDelivery } from './flow/fulfillment'

/** A part of what the customer chose and typed; only its own changes draw a card anew. */
export const useCheckout = <Part>(part: (state: CheckoutState) => Part) => useStore(checkout.store, part)

export const useDelivers = () => useCheckout(({ fulfillments }) => wantsDelivery(fulfillments))

export const useHandoverWords = () => handoverWords[useCheckout(({ fulfillments }) => handoverOf(fulfillments))]
