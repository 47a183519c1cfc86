/*
 * Runs the cart through a simulated shopper and then checks the reading of single lines. The first
 * tests share the buyer, made fresh for each test: they fill the guest cart, sign in, disturb the
 * network and compare what was sent with what the cart holds. The later ones feed hand-made maps
 * to CartModel.fromMap and check groups, services and warnings without any requests.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { CartModel, invalidItems, isOrderable, providerGroups, providerTypeLabel, withItems } from './cart-models'
import { shopper } from './shopper.fixture'

let buyer: ReturnType<typeof shopper>
beforeEach(() => {
  buyer = shopper()
})

/**
 * Keyed by listing, so expectations need not know the ids of the lines.
 */
const inCart = async () =>
  Object.fromEntries((await buyer.cart.getCart()).items.map(one => [one.listingId, one.quantity]))
/**
 * Tells in which order listings were posted, and a listing posted twice shows up twice.
 */
const posts = () => buyer.sent.filter(one => one.path === '/cart/items').map(one => one.listingId)

test('a guest fills a cart on the phone, within minimum and stock', async () => {
  await buyer.control({ listing: { id: 124, minimum: 2, stock: 5 } })
  await expect(buyer.cart.addItem('124', 1)).rejects.toThrow('الحد الأدنى للطلب هو 2')
  // Both are started without waiting for the other, so this fails if one write to the device
  // overwrites the other.
  await Promise.all([buyer.cart.addItem('124', 3), buyer.cart.addItem('110', 1)])
  // The 3 already in the cart count too: 3 and 3 make 6, above the stock of 5. The refusal must
  // change nothing, as the next 2 bring it to exactly 5.
  await expect(buyer.cart.addItem('124', 3)).rejects.toThrow('المتاح حاليًا 5 فقط')
  await buyer.cart.addItem('124', 2)
  const cart = await buyer.cart.getCart()
  expect(cart).toMatchObject({
    subtotal: 5 * 7400 + 2700,
    currency: 'YER',
    items: [{ quantity: 5 }, { unitPrice: 2700 }],
  })

  await expect(buyer.cart.updateItem('guest-124', 1)).rejects.toThrow('الحد الأدنى')
  await expect(buyer.cart.updateItem('guest-124', 6)).rejects.toThrow('المتاح')
  await buyer.cart.updateItem('guest-124', 2)
  // There is no such line in the cart. The call must pass quietly and add nothing.
  await buyer.cart.updateItem('guest-9', 1)
  await buyer.cart.removeItem('guest-110')
  expect(await inCart()).toEqual({ 124: 2 })
  await buyer.cart.clearCart()
  expect(await inCart()).toEqual({})
})

test('after the sign-in every line moves to the server once, and a refused one is named', async () => {
  for (const id of ['110', '124', '126']) await buyer.cart.addItem(id, 2)
  await buyer.control({ listing: { id: 124, status: 'PAUSED' } })
  await buyer.signIn()
  // Three callers want the guest lines moved at the same moment. They have to share one move, or
  // the listings would be posted more than once.
  await Promise.all([buyer.guestCart.syncGuestCartToServer(), buyer.cart.getCart(), buyer.coupons.getCustomerCoupons()])
  expect(posts()).toEqual([110, 124, 126])
  // The account already holds one of 101 and two of 110, so the guest's two of 110 make 4. The
  // paused 124 does not arrive.
  expect(await inCart()).toEqual({ 101: 1, 110: 4, 126: 2 })
  expect(buyer.refused).toEqual([[expect.stringContaining('سير مكينة')]])
  // The refused line leaves the device as well, so it is not tried again on every read.
  expect(await buyer.local.getGuestCartItems()).toEqual([])
})

test.each([
  ['the answer was lost', { loseReply: { path: '/cart/items' } }],
  ['the server was down', { fail: { path: '/cart/items', status: 503 } }],
])('a move that stops because %s goes on where it stopped', async (_why, trouble) => {
  // The account has two of 110 before the move, which is why 4 is right below. A 6 would mean that
  // the lost answer led to a second post being counted.
  await buyer.cart.addItem('110', 2)
  await buyer.cart.addItem('126', 1)
  await buyer.signIn()
  await buyer.control(trouble)
  // The first read stops with the failure, and the second one finishes the move.
  await expect(buyer.cart.getCart()).rejects.toThrow()
  expect(await inCart()).toEqual({ 101: 1, 110: 4, 126: 1 })
})

test('who signs out while the lines move leaves none behind', async () => {
  await buyer.cart.addItem('110', 1)
  await buyer.cart.addItem('126', 1)
  await buyer.signIn()
  // Bound before the spy takes its place, so the mock can call the real method and not itself.
  const post = buyer.api.post.bind(buyer.api)
  vi.spyOn(buyer.api, 'post').mockImplementation(async (...sent) => {
    // The device is cleared while the first line is on its way. That post still goes out, but 126
    // must not follow it.
    await buyer.local.clearSessionData()
    return post(...sent)
  })
  await buyer.guestCart.syncGuestCartToServer()
  expect(posts()).toEqual([110])
  expect(await buyer.local.getGuestCartItems()).toEqual([])
})

/**
 * Makes a line that can be ordered, with 9 in stock at 1000 each. Whatever a test passes in own or
 * more replaces these defaults.
 */
const line = (id: number, own: object, organization: object = {}, more: object = {}) => ({
  id,
  quantity: 1,
  ...more,
  listing: { availableQuantity: 9, unitPrice: 1000, ...own, organization },
})

test('lines are grouped by provider, or by the kind of provider', () => {
  const workshop = { organizationType: 'workshop' }
  const cart = CartModel.fromMap({
    items: [
      line(1, { organizationId: 7, salePrice: 250, supportsDelivery: true }, {}, { quantity: 4 }),
      line(2, {}, workshop),
      line(3, { organizationId: 7 }, {}, { quantity: 2 }),
      line(4, {}, { organizationType: 'MERCHANT' }),
      line(5, {}, workshop),
      'noise',
    ],
  })
  // The sale price of 250 times 4 gives 1000, and 2 at 1000 give 2000, so the first group comes to
  // 3000. The three other lines bring the cart to 6000, and the text entry adds nothing.
  const groups = providerGroups(cart)
  expect(groups.map(group => group.items.map(item => item.id))).toEqual([['1', '3'], ['2', '5'], ['4']])
  expect(groups[0]).toMatchObject({ subtotal: 3000, hasDelivery: true, hasInstallation: false })
  expect(groups.map(group => providerTypeLabel(group.first))).toEqual(['مزود', 'ورشة', 'تاجر'])
  expect(cart.subtotal).toBe(6000)
  expect(withItems(cart, cart.items.slice(0, 1)).subtotal).toBe(1000)
})

test.each([
  ['the branch, and the part', { supportsDelivery: true, branch: { supportsDelivery: true } }, true],
  ['the branch, but not this part', { supportsDelivery: false, branch: { supportsDelivery: true } }, false],
  ['the branch, which alone is told', { branch: { supports_delivery: true } }, true],
  ['nobody who is told', {}, false],
])('a part is delivered by %s', (_who, listing, isDelivered) => {
  expect(CartModel.fromMap({ items: [line(1, listing)] }).items[0]?.supportsDelivery).toBe(isDelivered)
})

// Every refusal has one row, followed by two that pass: stock taken from the shelf, 5 less 4, and
// a quantity that equals both stock and minimum.
test.each([
  [{ status: 'paused' }, {}, 'هذا العرض غير متاح حاليًا'],
  [{ availableQuantity: 3, reservedQuantity: 4 }, {}, 'الكمية نافدة حاليًا'],
  [{ availableQuantity: 2 }, { quantity: 3 }, 'الكمية المطلوبة أكبر من المتاح (2)'],
  [{ minOrderQuantity: 2 }, {}, 'أقل كمية طلب هي 2'],
  [{ availableQuantity: 0, inventoryItems: [{ quantityOnHand: 5, quantityReserved: 4 }] }, {}, null],
  [{ availableQuantity: 3, minOrderQuantity: 3 }, { quantity: 3 }, null],
])('a line of %j and %j', (listing, own, warningMessage) => {
  const cart = CartModel.fromMap({ items: [line(1, listing, {}, own)] })
  expect(cart.items[0]).toMatchObject({ warningMessage })
  // Warning and orderability are worked out separately, so this holds the two together: a line has
  // no warning exactly when it can be ordered.
  expect(cart.items.every(isOrderable)).toBe(warningMessage === null)
  expect(invalidItems(cart)).toHaveLength(warningMessage ? 1 : 0)
})
