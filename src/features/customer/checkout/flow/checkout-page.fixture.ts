import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { afterEach, beforeEach, expect, vi } from 'vitest'
import { secureStorageService } from '@/core/storage/secure-storage-service'
import { shopper } from '@/data/cart/shopper.fixture'
import { ProfileRepository } from '@/data/profile/profile-repository'
import { CheckoutFlow } from './checkout-flow'
import type { CheckoutData } from './checkout-state'

/** The seeded cart holds parts of store 11. */
export let buyer: ReturnType<typeof shopper>
export let flow: CheckoutFlow
export let observer: QueryObserver<CheckoutData, Error, CheckoutData, CheckoutData, string[]>
export let queries: QueryClient
let leave = () => {}
export let said: string[]
export let shown: string[]
export let opened: string[]

/** Each test gets a buyer and a market of its own. What this file exports is always the running test's. */
export function withFreshBuyer() {
  beforeEach(async () => {
    buyer = shopper()
    await buyer.signIn()
  })
  afterEach(() => leave())
}

/** The page, opened in a tab of its own. */
export async function openPage({ checkout, placement, payment, api, cart } = buyer.openTab()) {
  leave()
  said = []
  shown = []
  opened = []
  queries = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const profile = new ProfileRepository(api, buyer.local, secureStorageService)
  flow = new CheckoutFlow({
    checkout,
    placement,
    payment,
    isCartEmpty: async () => !(await cart.getCart()).items.length,
    addresses: () => profile.getCustomerAddresses(),
    local: buyer.local,
    person: () => ({ displayName: 'null', phone: '+967771000001' }),
    isSignedIn: async () => true,
    press: work => api.once(work),
    queries,
    afterWrite: () => void queries.invalidateQueries(),
    say: text => said.push(text),
    show: section => shown.push(section),
    isHere: () => true,
    startedHere: true,
    leaveFor: address => opened.push(address),
    openAddressMap: () => opened.push('map'),
  })
  observer = new QueryObserver(queries, flow.query())
  leave = observer.subscribe(() => {})
  await idle()
}
export const idle = () =>
  vi.waitFor(() => expect(observer.getCurrentResult().isFetching).toBe(false), { timeout: 5000 })

export const data = () => observer.getCurrentResult().data as CheckoutData
export const merchant = (id: string) => {
  const found = data().preview.merchants.find(one => one.organizationId === id)
  if (!found) throw new Error(`Nobody called ${id}`)
  return found
}
export const state = () => flow.store.getState()
export const sentTo = (path: string) => buyer.sent.filter(one => one.path === path && one.method === 'POST')
export const placed = () => sentTo('/orders')
export const addSecondStore = () => buyer.cart.addItem('109', 1)
export const receipt = { name: 'سند.PDF', type: '', bytes: new Uint8Array([1, 2, 3]) }
export const payInAdvance = () => {
  flow.payAt('PREPAID')
  flow.attach(receipt)
  flow.write({ reference: ' TX-9 ' })
  flow.acceptTerms(true)
}
