import { QueryClient } from '@tanstack/react-query'
import { beforeEach, expect, test, vi } from 'vitest'
import { type CartItemModel, type CartModel, expectedTotal } from '@/data/cart/cart-models'
import { cartQuery } from '@/data/cart/cart-queries'
import { shopper } from '@/data/cart/shopper.fixture'
import { CartFlow, oneLess, oneMore, withEdits } from './cart-flow'

/** The seeded cart: line 501 holds 1 at 18000, line 502 holds 2 at 2700. */
let buyer: ReturnType<typeof shopper>
let queries: QueryClient
let flow: CartFlow
const said: string[] = []

beforeEach(async () => {
  said.length = 0
  buyer = shopper()
  await buyer.signIn()
  queries = new QueryClient()
  flow = new CartFlow(
    buyer.cart,
    queries,
    () => void queries.invalidateQueries(),
    text => said.push(text),
  )
  await queries.fetchQuery(cartQuery(buyer.cart))
  buyer.sent.length = 0
})

const shown = () => {
  const cart = queries.getQueryData<CartModel>(cartQuery().queryKey)
  if (!cart) throw new Error('No cart')
  return withEdits(cart, flow.store.getState().edits)
}
const lines = ({ items }: CartModel) => Object.fromEntries(items.map(one => [one.id, one.quantity]))
const line = (id: string) => shown().items.find(one => one.id === id) as CartItemModel
const onServer = async () => {
  buyer.api.forgetReads()
  return lines(await buyer.cart.getCart())
}
const writes = () => buyer.sent.filter(one => one.method !== 'GET').map(one => [one.method, one.quantity])

test('fast taps show at once, and only the last of them follows the first', async () => {
  const before = expectedTotal(shown())
  for (const _ of [1, 2, 3, 4]) flow.changeQuantity(line('502'), oneMore(line('502')))
  expect(line('502').quantity).toBe(6)
  expect(expectedTotal(shown())).toBe(before + 4 * line('502').unitPrice)
  expect(await flow.settled()).toBe(true)
  expect(writes()).toEqual([
    ['PATCH', 3],
    ['PATCH', 6],
  ])
  expect(await onServer()).toEqual({ 501: 1, 502: 6 })
  expect(lines(shown())).toEqual({ 501: 1, 502: 6 })
})

test('a load that began before a change does not bring the old cart back', async () => {
  const getCart = buyer.cart.getCart.bind(buyer.cart)
  const old = await getCart()
  let answer = (_: CartModel) => {}
  vi.spyOn(buyer.cart, 'getCart').mockReturnValueOnce(new Promise(done => (answer = done)))
  const loading = queries.fetchQuery(cartQuery(buyer.cart)).catch(() => {})
  flow.changeQuantity(line('502'), 5)
  await flow.settled()
  answer(old)
  await loading
  expect(lines(shown())).toEqual({ 501: 1, 502: 5 })
})

test.each([
  ['refused', { listing: { id: 110, stock: 3 } }, false, 2, 'المتاح حاليًا 3 فقط'],
  [
    'down',
    { fail: { path: '/cart/items/*', status: 503 } },
    false,
    2,
    'الخدمة غير متاحة مؤقتًا. حاول مرة أخرى بعد قليل.',
  ],
  ['carried out, its answer lost', { loseReply: { path: '/cart/items/*' } }, true, 5, undefined],
])('a change that is %s', async (_how, trouble, taken, quantity, message) => {
  await buyer.control(trouble)
  flow.changeQuantity(line('502'), 5)
  expect(await flow.settled()).toBe(taken)
  expect(line('502').quantity).toBe(quantity)
  expect(await onServer()).toMatchObject({ 502: quantity })
  expect(said).toEqual(message ? [message] : [])
})

test('the checkout does not open on another cart than the one that is shown', async () => {
  expect(await flow.isReadyToOrder()).toBe(true)
  buyer.line.breaksAt = '/cart/items/502'
  flow.changeQuantity(line('502'), 3)
  expect(await flow.settled()).toBe(false)
  expect(line('502').quantity).toBe(2)
  await expect(flow.isReadyToOrder()).rejects.toThrow()
  Object.assign(buyer.line, { breaksAt: '', isBroken: false })
  expect(await flow.isReadyToOrder()).toBe(false)
  expect(line('502').quantity).toBe(3)
  expect(said.at(-1)).toContain('راجعها')
  expect(await flow.isReadyToOrder()).toBe(true)
})

test('without a line every change is taken back, in its place and at its price', async () => {
  const before = shown()
  buyer.line.isBroken = true
  flow.remove('501')
  expect(lines(shown())).toEqual({ 502: 2 })
  expect(await flow.settled()).toBe(false)
  expect(shown()).toEqual(before)
})

test('taking lines out, and everything', async () => {
  flow.changeQuantity(line('501'), 0)
  await flow.settled()
  expect(await onServer()).toEqual({ 502: 2 })
  flow.changeQuantity(line('502'), 3)
  flow.clear()
  expect(shown()).toMatchObject({ items: [], subtotal: 0 })
  expect(await flow.settled()).toBe(true)
  expect(await onServer()).toEqual({})
  expect(said).toEqual(['تم حذف القطعة من السلة', 'تم تفريغ السلة'])
})

test('whoever signs in next gets nothing of what was on its way', async () => {
  flow.changeQuantity(line('501'), 2)
  flow.changeQuantity(line('502'), 4)
  flow.forget()
  await flow.settled()
  expect(writes()).toEqual([['PATCH', 2]])
})

test.each([
  [{ quantity: 8, availableQuantity: 5, minOrderQuantity: 1 }, 5, 9],
  [{ quantity: 8, availableQuantity: 1, minOrderQuantity: 2 }, 7, 9],
  [{ quantity: 1, availableQuantity: 9, minOrderQuantity: 3 }, 0, 3],
  [{ quantity: 4, availableQuantity: 9, minOrderQuantity: 3 }, 3, 5],
])('one less and one more of %j', (own, less, more) => {
  const item = { ...line('501'), ...own }
  expect([oneLess(item), oneMore(item)]).toEqual([less, more])
})

test('below the minimum and above the stock nothing is sent', () => {
  const item = { ...line('501'), minOrderQuantity: 3, availableQuantity: 5 }
  flow.changeQuantity(item, 2)
  flow.changeQuantity(item, 6)
  expect(said).toEqual(['أقل كمية طلب لهذه القطعة هي 3', 'المتاح حاليًا 5 فقط'])
  expect(buyer.sent).toEqual([])
})
