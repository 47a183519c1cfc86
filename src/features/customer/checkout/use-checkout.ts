import { useStore } from 'zustand'
import { checkout } from './checkout'
import type { CheckoutData, CheckoutState } from './flow/checkout-state'
import { handoverOf, handoverWords, wantsDelivery } from './flow/fulfillment'
import { transferProblem } from './flow/order-checks'

/** A part of what the customer chose and typed; only its own changes draw a card anew. */
export const useCheckout = <Part>(part: (state: CheckoutState) => Part) => useStore(checkout.store, part)

export const useDelivers = () => useCheckout(({ fulfillments }) => wantsDelivery(fulfillments))

/** Why nobody should transfer money for this order now, or nothing. */
export const useTransferProblem = (data: CheckoutData, refusal: string) =>
  useCheckout(state => transferProblem(data, state, refusal)?.text ?? '')

export const useHandoverWords = () => handoverWords[useCheckout(({ fulfillments }) => handoverOf(fulfillments))]
