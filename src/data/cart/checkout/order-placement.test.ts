import { beforeEach, expect, test, vi } from 'vitest'
import { ApiException } from '@/core/http/api-exception'
import { toMap, toMaps } from '@/core/read/read'
import { orderTransfersKey } from '@/core/storage/secure-storage-service'
import { inCash, shopper } from '../shopper.fixture'
import { firstOrderId, OrderPlacement } from './order-placement'
import { isOrderOf } from './ordered-goods'

let buyer: ReturnType<typeof shopper>
let ordersAtFirst = 0

beforeEach(async () => {
  buyer = shopper()
  await buyer.signIn()
  ordersAtFirst = await countOrders()
})

const countOrders = async () =>
  toMaps(toMap((await buyer.api.get('/orders/my', { forceRefresh: true })).data).data).length
const newOrders = async () => (await countOrders()) - ordersAtFirst
const quote = (tab: Pick<typeof buyer, 'checkout'> = buyer) => tab.checkout.checkoutPreview(inCash())
const placements = () => buyer.sent.filter(one => one.path === '/orders')

test('a quote becomes one order, whatever is tapped and wherever', async () => {
  const otherTab = buyer.openTab()
  const [here, there] = [await quote(), await quote(otherTab)]
  const placed = await Promise.all([
    buyer.placement.placeOrder(here, inCash()),
    buyer.placement.placeOrder(here, inCash()),
    otherTab.placement.placeOrder(there, inCash()),
  ])
  const ids = placed.map(one => one.id)
  expect(new Set(ids).size).toBe(1)
  expect(ids[0]).toMatch(/^\d+$/)
  expect(await newOrders()).toBe(1)
  expect(placements()).toMatchObject([{ key: `checkout-${here.checkoutToken}`, checkoutToken: here.checkoutToken }])

  await buyer.cart.addItem('110', 1)
  const next = await buyer.placement.placeOrder(await quote(), inCash())
  expect(next.id).not.toBe(ids[0])
  expect(await newOrders()).toBe(2)
})

test('when the answer is lost, the order is found', async () => {
  const priced = await quote()
  await buyer.control({ loseReply: { path: '/orders' } })
  const { id } = await buyer.placement.placeOrder(priced, inCash())
  expect(toMap(toMap((await buyer.api.get(`/orders/${id}`)).data).data).totalAmount).toBe(priced.total)
  expect(await newOrders()).toBe(1)
})

test('when the line is gone for good, the order is found after a reload, and told once', async () => {
  const priced = await quote()
  buyer.line.breaksAt = '/orders'
  await expect(buyer.placement.placeOrder(priced, inCash())).rejects.toThrow('ولن يتكرر الطلب')
  buyer.line.isBroken = false

  const { placement } = buyer.openTab()
  expect(await placement.findLostOrder()).toMatchObject({ id: expect.stringMatching(/^\d+$/) })
  await placement.told()
  expect(await placement.findLostOrder()).toBeNull()
  expect(await newOrders()).toBe(1)
})

test('an order that a slow server is still working on is waited for', async () => {
  const { api, guestCart, secrets } = buyer
  const placement = new OrderPlacement(api, guestCart, secrets, () => 'u-1', undefined, 600)
  const priced = await quote()
  const post = api.post.bind(api)
  vi.spyOn(api, 'post').mockImplementationOnce(async (...order) => {
    setTimeout(() => post(...order), 200)
    throw new ApiException('', { errorCode: 'receiveTimeout' })
  })
  await expect(placement.placeOrder(priced, inCash())).rejects.toThrow()
  expect(await placement.findLostOrder()).toMatchObject({ id: expect.stringMatching(/^\d+$/) })
})

test('a transfer’s number that was corrected after a lost answer is the one that its proof begins with', async () => {
  const sender = { senderName: 'أحمد', senderIdentifier: '771000001' }
  const transferOf = (reference: string) => ({ ...sender, reference, declaredAmount: 21300 })
  const priced = await quote()
  buyer.line.breaksAt = '/orders'
  await expect(buyer.placement.placeOrder(priced, inCash(), transferOf('TX-1'))).rejects.toThrow()
  Object.assign(buyer.line, { breaksAt: '', isBroken: false })
  const { id } = await buyer.placement.placeOrder(priced, inCash(), transferOf('TX-12'))
  expect(await buyer.placement.transferOf(id)).toMatchObject({ reference: 'TX-12' })
})

test('a transfer is still known after the next order', async () => {
  const { secrets, placement } = buyer
  const transfer = { reference: 'TX-1', senderName: 'أحمد', senderIdentifier: '771000001', declaredAmount: 21300 }
  await secrets.set(orderTransfersKey, JSON.stringify({ personId: 'u-1', last: [['7099', transfer]] }))
  const { id } = await placement.placeOrder(await quote(), inCash(), { ...transfer, reference: 'TX-2' })
  expect([await placement.transferOf('7099'), await placement.transferOf(id)]).toMatchObject([
    { reference: 'TX-1' },
    { reference: 'TX-2' },
  ])
})

test('an order is told after a reload, unless the customer was led to it', async () => {
  const { id } = await buyer.placement.placeOrder(await quote(), inCash())
  expect(await buyer.openTab().placement.findLostOrder()).toMatchObject({ id })
  await buyer.placement.told()
  expect(await buyer.openTab().placement.findLostOrder()).toBeNull()
})

test('an order that never arrived goes out again under its first key, after a reload too', async () => {
  const first = await quote()
  await buyer.control({ fail: { path: '/orders', status: 503, times: 2 } })
  await expect(buyer.placement.placeOrder(first, inCash())).rejects.toThrow()
  await expect(buyer.placement.placeOrder(first, inCash())).rejects.toThrow()

  const reloaded = buyer.openTab()
  expect(await reloaded.placement.findLostOrder()).toBeNull()
  await reloaded.placement.placeOrder(await quote(reloaded), inCash())
  expect(new Set(placements().map(one => one.key)).size).toBe(1)
  expect(await newOrders()).toBe(1)
})

test('what the customer has changed since is what is ordered', async () => {
  await buyer.control({ fail: { path: '/orders', status: 503 } })
  await expect(buyer.placement.placeOrder(await quote(), inCash())).rejects.toThrow()
  await buyer.cart.addItem('110', 3)
  const second = await quote()
  const { id } = await buyer.placement.placeOrder(second, inCash())
  expect(toMap(toMap((await buyer.api.get(`/orders/${id}`)).data).data).totalAmount).toBe(second.total)
  expect(await newOrders()).toBe(1)
})

test('an order from another device is not taken for the one that never arrived', async () => {
  await buyer.control({ fail: { path: '/orders', status: 503 } })
  await expect(buyer.placement.placeOrder(await quote(), inCash())).rejects.toThrow()
  await buyer.cart.addItem('101', 2)
  const { checkoutToken } = await quote()
  await buyer.api.post('/orders', { data: { checkoutToken, ...inCash() } })
  expect(await newOrders()).toBe(1)
  expect(await buyer.placement.findLostOrder()).toBeNull()
})

test.each([
  ['the same', {}, true],
  ['without store and items', { organization: null, items: [] }, true],
  ['another total', { totalAmount: 8400 }, false],
  ['another store', { organization: { id: 12, displayName: 'سبأ' } }, false],
  ['another part', { items: [{ productName: 'زيت', quantity: 2 }] }, false],
  ['another quantity', { items: [{ productName: 'فلتر', quantity: 1 }] }, false],
])('an order is known by its goods: %s', (_what, differs, isOwn) => {
  const order = { totalAmount: '2800.00', organization: { id: 11 }, items: [{ productName: 'فلتر', quantity: 2 }] }
  const goods = { store: ['11', 'النور'], total: 2800, items: [{ title: 'فلتر', quantity: 2 }] }
  expect(isOrderOf({ ...order, ...differs }, goods)).toBe(isOwn)
})

test('a tab that was left open orders its own cart, not the one whose answer was lost', async () => {
  buyer.line.breaksAt = '/orders'
  await expect(buyer.placement.placeOrder(await quote(), inCash())).rejects.toThrow()
  Object.assign(buyer.line, { breaksAt: '', isBroken: false })
  await buyer.cart.addItem('110', 1)
  await buyer.placement.placeOrder(await quote(), inCash())
  expect(await newOrders()).toBe(2)
})

test('a quote that ran out is refused, and the next one is ordered', async () => {
  const old = await quote()
  await buyer.control({ fail: { path: '/orders', status: 504 } })
  await expect(buyer.placement.placeOrder(old, inCash())).rejects.toThrow()
  await buyer.control({ expireQuotes: {} })
  await expect(buyer.placement.placeOrder(old, inCash())).rejects.toThrow('انتهت معاينة الطلب')
  expect(await newOrders()).toBe(0)
  await buyer.placement.placeOrder(await quote(), inCash())
  expect(await newOrders()).toBe(1)
})

test('a price that changed needs consent, and a phone with a wrong clock can buy', async () => {
  await buyer.control({ listing: { id: 101, price: 20000 } })
  const priced = await quote()
  expect(priced).toMatchObject({ requiresChangesAcceptance: true, changes: [{ type: 'PRICE_CHANGED' }] })
  await expect(buyer.placement.placeOrder(priced, inCash())).rejects.toThrow('وافق عليها')
  await buyer.placement.placeOrder(priced, inCash({ acceptedCheckoutChanges: true }))
  expect(await newOrders()).toBe(1)

  const yesterday = shopper(() => new Date(Date.now() - 86_400_000))
  await yesterday.signIn()
  const late = await quote(yesterday)
  expect(late.quoteExpiresAt).toBeNull()
})

test('a refusal is told as it is, even when the line breaks right after it', async () => {
  const priced = await quote()
  await buyer.control({ fail: { path: '/orders', status: 400, body: { message: 'الكوبون منتهي' } } })
  const post = buyer.api.post.bind(buyer.api)
  vi.spyOn(buyer.api, 'post').mockImplementation((...args) => {
    return post(...args).finally(() => {
      buyer.line.isBroken = true
    })
  })
  await expect(buyer.placement.placeOrder(priced, inCash())).rejects.toThrow('الكوبون منتهي')
})

test('only what was filled in is sent', async () => {
  const priced = await quote()
  await buyer.placement.placeOrder(priced, inCash({ paymentOptionCode: ' ', couponCode: '  ', customerNote: ' اتصل ' }))
  expect(placements()[0]).toEqual({
    method: 'POST',
    path: '/orders',
    key: `checkout-${priced.checkoutToken}`,
    checkoutToken: priced.checkoutToken,
    fulfillmentMethod: 'PICKUP',
    paymentMethod: 'CASH_ON_PICKUP',
    customerNote: 'اتصل',
    acceptedTerms: true,
    acceptedCheckoutChanges: false,
  })
})

test.each([
  [[{ id: 91 }, { id: 92 }], '91'],
  [{ orders: [{ publicId: 'a' }] }, 'a'],
  [{ order: { public_id: 'b' } }, 'b'],
  [{ order_id: 7 }, '7'],
  [{ orders: [] }, ''],
  [null, ''],
])('the first order of %j', (data, id) => expect(firstOrderId(data)).toBe(id))
