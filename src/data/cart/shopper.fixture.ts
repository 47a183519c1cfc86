import { SecureFileRepository } from '@/core/files/secure-files'
import { testMarket } from '@/data/sandbox.fixture'
import { CartRepository } from './cart-repository'
import { CheckoutRepository } from './checkout/checkout-repository'
import { type OrderChoice, OrderPlacement } from './checkout/order-placement'
import { PaymentRepository } from './checkout/payment-repository'
import { CouponsRepository } from './coupons-repository'
import { GuestCart } from './guest-cart'

/** Somebody with a phone of their own, who buys in a market of their own. */
export function shopper(now?: () => Date) {
  const market = testMarket({ now })
  const client = market.guest()
  const { local, secrets: store } = client
  const refused: string[][] = []

  function repositories({ api, session }: Pick<typeof client, 'api' | 'session'>) {
    const guestCart = new GuestCart(api, session, local, titles => refused.push(titles))
    return {
      api,
      guestCart,
      cart: new CartRepository(api, session, guestCart),
      checkout: new CheckoutRepository(api, session, guestCart),
      coupons: new CouponsRepository(api, session, guestCart),
      placement: new OrderPlacement(api, guestCart, store, () => 'u-1', undefined, 0),
      payment: new PaymentRepository(api, new SecureFileRepository(api)),
    }
  }

  return { ...client, ...repositories(client), market, openTab: () => repositories(client.openTab()), refused }
}

/** An order to be fetched and paid in cash; what differs is given. */
export const inCash = (own: Partial<OrderChoice> = {}): OrderChoice => ({
  fulfillmentMethod: 'pickup',
  providerSelections: [],
  paymentMethod: 'CASH_ON_PICKUP',
  paymentOptionCode: 'CASH_ON_PICKUP',
  acceptedTerms: true,
  acceptedCheckoutChanges: false,
  customerNote: '',
  choices: '',
  destination: '',
  ...own,
})
