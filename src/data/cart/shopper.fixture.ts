import { SecureFileRepository } from '@/core/files/secure-files'
import { ApiClient } from '@/core/http/api-client'
import { replyMap } from '@/core/http/reply'
import { fetchTransport } from '@/core/http/transport'
import { LocalStorageService } from '@/core/storage/local-storage-service'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import { createSandbox } from '../../../sandbox/app'
import { type CastName, cast, oneTimeCode } from '../../../sandbox/seed/people'
import { CartRepository } from './cart-repository'
import { CheckoutRepository } from './checkout/checkout-repository'
import { type OrderChoice, OrderPlacement } from './checkout/order-placement'
import { PaymentRepository } from './checkout/payment-repository'
import { CouponsRepository } from './coupons-repository'
import { GuestCart } from './guest-cart'

export type Call = Record<string, unknown> & { method: string; path: string }

/** Somebody with a phone of their own, who buys in a market of their own. */
export function shopper(now?: () => Date) {
  const sandbox = createSandbox({ now })
  const session = { token: '', isAuthenticated: async () => Boolean(session.token) }
  /** What was sent, in order. */
  const sent: Call[] = []
  /** The line breaks while this write is on its way back, and stays broken. */
  const line = { breaksAt: '', isBroken: false }

  const ask: typeof fetch = async (input, init = {}) => {
    const headers = new Headers(init.headers)
    if (session.token) headers.set('authorization', `Bearer ${session.token}`)
    const path = new URL(String(input)).pathname.replace('/api/v1', '')
    if (line.isBroken) throw new TypeError('Failed to fetch')
    const body = typeof init.body === 'string' ? JSON.parse(init.body) : {}
    const key = headers.get('idempotency-key')
    sent.push({ method: init.method ?? 'GET', path, ...(key && { key }), ...body })
    const ended = new Promise<never>((_, reject) => {
      init.signal?.addEventListener('abort', () => reject(new Error('aborted')))
    })
    const reply = await Promise.race([sandbox.request(String(input), { ...init, headers }), ended])
    line.isBroken = init.method !== 'GET' && path === line.breaksAt
    if (line.isBroken) throw new TypeError('Failed to fetch')
    return reply
  }

  const local = new LocalStorageService(memoryKeyValueStore())
  const kept = new Map<string, string>()
  const store = {
    get: async (key: string) => kept.get(key) ?? null,
    set: async (key: string, value: string) => void kept.set(key, value),
    remove: async (...keys: string[]) => keys.forEach(key => void kept.delete(key)),
  }
  const refused: string[][] = []

  /** One tab: what it holds in memory is gone after a reload, what the phone keeps is not. */
  function openTab() {
    const api = new ApiClient(fetchTransport('http://sandbox.test/api/v1', ask))
    const guestCart = new GuestCart(api, session, local, titles => refused.push(titles))
    return {
      api,
      guestCart,
      cart: new CartRepository(api, session, guestCart),
      checkout: new CheckoutRepository(api, session, guestCart),
      coupons: new CouponsRepository(api, session, guestCart),
      placement: new OrderPlacement(api, guestCart, store, () => 'u-1'),
      payment: new PaymentRepository(api, new SecureFileRepository(api)),
    }
  }
  const tab = openTab()

  return {
    ...tab,
    openTab,
    sent,
    line,
    refused,
    local,
    control: (order: object) => tab.api.post('/sandbox/control', { data: order }),
    async signIn(name: CastName = 'customer') {
      const [phone] = cast[name]
      await tab.api.post('/auth/login/start', { data: { phone } })
      const data = { phone, otpCode: oneTimeCode }
      session.token = String(replyMap(await tab.api.post('/auth/login/verify-device-otp', { data })).access_token)
      sent.length = 0
    },
  }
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
  ...own,
})
