/*
 * Follows orders, disputes, coupons, returns, deliveries and plans from start to end through the
 * routes. In each test one person acts and the result is read back, often by somebody else, so the
 * tests show that the different pages agree. marketOf signs the people in, buy places a pickup
 * order, and market.control sets states that no call of theirs would reach at once.
 */
import { expect, test } from 'vitest'
import { testMarket } from '../../src/data/sandbox.fixture'
import type { CastName } from '../seed/people'

/**
 * Taken from what signIn resolves to, so it follows the fixture without being written out again.
 */
type Client = Awaited<ReturnType<ReturnType<typeof testMarket>['signIn']>>

/** Puts parts into the cart and orders them; gives the order's id. */
async function buy(customer: Client, sent: { listingId: number; paymentMethod?: string; couponCode?: string }) {
  const { listingId, paymentMethod = 'CASH_ON_PICKUP', couponCode } = sent
  // Emptying the cart first keeps parts from an earlier purchase out of this order.
  await customer.call('DELETE', '/cart', {})
  await customer.call('POST', '/cart/items', { listingId, quantity: 1 })
  // The preview must come before the order, which needs its token. The coupon is sent with both.
  const quote = await customer.call('POST', '/checkout/preview', { fulfillmentMethod: 'PICKUP', couponCode })
  const order = { checkoutToken: quote.data.checkout_token, paymentMethod, couponCode, acceptedTerms: true }
  const reply = await customer.call('POST', '/orders', order)
  // The whole reply is passed on so that a test can also look at a refusal, where there may be no
  // order and the id is undefined in spite of its type.
  return { ...reply, id: reply.data.orders?.[0].id as number }
}

async function marketOf(...names: CastName[]) {
  const market = testMarket()
  // With this off, the tests themselves decide when an order moves on.
  await market.control({ selfWalking: { on: false } })
  // Promise.all keeps the order of the names, so people can be taken apart in that order. The type
  // promises three clients even if fewer were named; a test must take only as many as it asked
  // for.
  return { market, people: (await Promise.all(names.map(name => market.signIn(name)))) as [Client, Client, Client] }
}

// Each row holds words for the title, the payment method, and the payment status expected at the
// end.
test.each([
  ['cash at the door, which nobody took', 'CASH_ON_PICKUP', 'CANCELLED'],
  ['the wallet', 'BRN_WALLET', 'REFUNDED'],
])('an order that never came, paid by %s, is called off when the customer wins', async (_, paymentMethod, paid) => {
  const { market, people } = await marketOf('customer', 'merchantOwner')
  const [customer, owner] = people
  // The balance is read from the payment page of order 7093, which has nothing to do with the
  // order bought here.
  const wallet = async () => (await customer.call('GET', '/orders/7093/payment')).data.walletBalance
  const before = await wallet()
  const { id } = await buy(customer, { listingId: 110, paymentMethod })
  await market.control({ order: { id, to: 'DELIVERED' } })
  // Denying the delivery opens a dispute by itself, and the next line picks it from the customer's
  // list.
  await customer.call('POST', `/orders/${id}/delivery-confirmation`, { confirmed: false })
  const [dispute] = (await customer.call('GET', '/me/disputes')).data
  await owner.call('PATCH', `/merchant/disputes/${dispute.publicId}/resolve`, { resolution: 'MERCHANT_ACCEPTED' })

  expect((await customer.call('GET', `/orders/${id}`)).data).toMatchObject({
    status: 'CANCELLED',
    paymentStatus: paid,
    cancellationReason: 'لم يصل الطلب',
    deliveryConfirmation: { status: 'NOT_READY' },
  })
  // Both ways end at the balance from before the purchase: cash never touched the wallet, and a
  // wallet payment has come back.
  expect(await wallet()).toBe(before)
})

test('any other dispute that the customer wins asks finance for the money, once', async () => {
  const { market, people } = await marketOf('customer', 'merchantOwner', 'finance')
  const [customer, owner, finance] = people
  await market.control({ order: { id: 7093, to: 'COMPLETED' } })
  const claim = { reasonCode: 'DAMAGED_ITEM', description: 'وصلت مكسورة' }
  const { publicId } = (await customer.call('POST', '/orders/7093/dispute-request', claim)).data
  const accept = () =>
    owner.call('PATCH', `/merchant/disputes/${publicId}/resolve`, { resolution: 'MERCHANT_ACCEPTED' })
  // The dispute is won, reopened and won again, so that a second acceptance has the chance to ask
  // for the money twice.
  await accept()
  await customer.call('POST', `/me/disputes/${publicId}/reopen`, { reason: 'لم يصل المبلغ' })
  await accept()
  const asked = (await finance.call('GET', '/finance/refunds')).data.filter(
    (one: { orderId: number }) => one.orderId === 7093,
  )
  // The array must have exactly one entry: a single request, for the full amount of the order.
  expect(asked).toMatchObject([
    { status: 'REQUESTED', amount: (await customer.call('GET', '/orders/7093')).data.totalAmount },
  ])
  // Once the dispute has led to a refund, the same order cannot be returned as well.
  expect((await customer.call('GET', '/orders/7093/return-options')).data.canReturn).toBe(false)

  // Asked anew each time, because the amount shown in the dispute follows the refund: the full sum
  // while it is requested, 0 once finance rejects it.
  const promised = async () => (await customer.call('GET', `/me/disputes/${publicId}`)).data.refundAmount
  expect(await promised()).toBe(asked[0].amount)
  await finance.call('POST', `/finance/refunds/${asked[0].id}/reject`, {})
  expect(await promised()).toBe(0)
})

test('a coupon is used by an order that the store takes, and by no other', async () => {
  const { people } = await marketOf('customer', 'merchantOwner')
  const [customer, owner] = people
  // With a limit of one use per person, each further order shows whether the one before it still
  // holds the coupon.
  const coupon = { code: 'ONCE', discountType: 'FIXED', discountValue: 500, perUserLimit: 1 }
  await owner.call('POST', '/merchant/coupons', coupon)
  const order = () => buy(customer, { listingId: 110, couponCode: 'ONCE' })
  const refused = await order()
  // The first order is still open and holds the coupon, so a second cannot be placed.
  expect((await order()).status).not.toBe(201)
  // The store's refusal gives the coupon back, and so does the customer's own cancelling below.
  // Without either, the order after it would fail.
  await owner.call('PATCH', `/merchant/orders/${refused.id}/status`, { status: 'REJECTED', note: 'نفدت' })
  const cancelled = await order()
  await customer.call('PATCH', `/orders/${cancelled.id}/cancel`, { reason: 'غيرت رأيي', acknowledged: true })
  expect((await order()).status).toBe(201)
})

// The second value is how many pieces come back into stock: one when the part is put on the shelf
// again, none when it is written off.
test.each([
  [true, 1],
  [false, 0],
])('a returned part with restock %s', async (restock, added) => {
  const { market, people } = await marketOf('customer', 'merchantOwner')
  const [customer, owner] = people
  const { id } = await buy(customer, { listingId: 110 })
  await market.control({ order: { id, to: 'COMPLETED' } })
  const free = async () => (await customer.call('GET', '/listings/110')).data.availableQuantity
  // Read after the sale is complete, so the difference at the end comes from the return alone.
  const before = await free()
  const { publicId } = (await customer.call('POST', `/orders/${id}/return-request`, { reason: 'القطعة تالفة' })).data
  // The return is first approved and then received; the choice about restocking belongs to the
  // second step.
  await owner.call('PATCH', `/merchant/returns/${publicId}/decision`, { decision: 'APPROVED' })
  await owner.call('PATCH', `/merchant/returns/${publicId}/receive`, { restock })
  expect(await free()).toBe(before + added)
  const { recentMovements } = (await owner.call('GET', '/merchant/inventory')).data
  // Even a part that does not go back on sale leaves a movement, DAMAGED instead of RETURN, which
  // points to the return.
  expect(recentMovements[0]).toMatchObject({ movementType: restock ? 'RETURN' : 'DAMAGED', referenceId: publicId })
})

// The last value is the day as people read it: midnight is shown as the date alone, while 10:00
// keeps its hour.
test.each([
  ['customer', '2026-05-29T00:00:00.000', '2026-05-29'],
  ['store', '2026-05-29 10:00', '2026-05-29 10:00'],
])('the new day that the %s chooses reaches everybody', async (by, scheduledAt, day) => {
  const { people } = await marketOf('customer', 'merchantOwner', 'driver')
  const [customer, owner, driver] = people
  const { data: before } = await customer.call('GET', '/orders/7090/shipment')
  const id = before.shipment.id
  // The customer goes by the order and the store by the shipment, and both must change the same
  // delivery.
  if (by === 'customer') await customer.call('POST', '/orders/7090/shipment/reschedule', { scheduledAt })
  else await owner.call('PATCH', `/delivery/shipments/${id}/reschedule`, { scheduledAt })

  expect((await customer.call('GET', '/orders/7090/shipment')).data).toMatchObject({
    shipment: { scheduledDeliveryAt: scheduledAt },
    journey: { nextStep: expect.stringContaining(day) },
  })
  // The store and the driver see the time exactly as it was sent, in the customer's format or the
  // store's.
  expect((await owner.call('GET', `/delivery/shipments/${id}`)).data.scheduled_delivery_at).toBe(scheduledAt)
  const parcels = (await driver.call('GET', '/delivery/driver/shipments')).data
  expect(parcels.find((one: { id: number }) => one.id === id)).toMatchObject({ scheduledDeliveryAt: scheduledAt })
  // The notice is looked for with the driver and with the side that did not choose the day.
  for (const reader of [driver, by === 'customer' ? owner : customer]) {
    const notices = JSON.stringify(
      (await reader.call('GET', reader === owner ? '/merchant/notifications' : '/notifications/my')).data,
    )
    expect(notices).toContain(`الموعد الجديد ${day}`)
  }
})

test('a store whose plan has ended sells nothing, and its waiting upgrade hides that from nobody', async () => {
  const { market, people } = await marketOf('filterStoreOwner', 'customer')
  const [owner, customer] = people
  // Asks without signing in, as any visitor sees the store's offers.
  const offers = async () => {
    const reply = await market.sandbox.request('/api/v1/listings?organizationPublicId=org-12')
    return (await reply.json()).items as { id: number }[]
  }
  // The offer must be kept from before the plan ends, because the list is empty afterwards and the
  // same id is tried again.
  const [offer] = await offers()
  expect((await customer.call('POST', '/cart/items', { listingId: offer?.id, quantity: 1 })).status).toBe(201)
  const again = { planId: '1', paymentAccountId: '1', proofFileContentBase64: 'AAEC' }
  // While the plan runs, applying for it once more is refused.
  expect((await owner.call('POST', '/subscriptions/apply', again)).code).toBe('ALREADY_SUBSCRIBED')
  await market.control({ endSubscription: { organizationId: 12 } })
  expect(await offers()).toEqual([])
  const open = (await customer.call('GET', '/workshops/directory')).data
  // Sorted because only the members matter here, not their order.
  expect(open.map((one: { publicId: string }) => one.publicId).sort()).toEqual(['org-21', 'org-23'])
  // The same call gave 201 above. The ended plan closes the cart too, not just the list.
  expect((await customer.call('POST', '/cart/items', { listingId: offer?.id, quantity: 1 })).status).toBe(404)
  // The expired plan and the waiting upgrade are reported side by side, and the upgrade does not
  // lift the need for a subscription.
  expect((await owner.call('GET', '/merchant/subscription')).data).toMatchObject({
    subscription: { status: 'EXPIRED', plan_code: 'MERCHANT_BASIC_MONTHLY' },
    pending_upgrade: { status: 'PENDING_REVIEW' },
    subscription_required: true,
  })
})

test("a store's own new part has no past, and may fit any car until its cars are named", async () => {
  const { people } = await marketOf('merchantOwner', 'customer')
  const [owner, customer] = people
  // The part is not universal and names no cars, so nothing says yet whether it fits.
  const part = { nameAr: 'حساس حرارة', categoryId: 11, isUniversal: false }
  const { id: productId } = (await owner.call('POST', '/catalog/products', part)).data
  const offer = { productId, branchId: 111, title: 'حساس حرارة', unitPrice: 4000, availableQuantity: 3 }
  const made = await owner.call('POST', '/merchant/listings', offer)
  const id = made.data.id
  // The listing is made active before the customer opens it.
  await owner.call('PATCH', `/merchant/listings/${id}/status`, { status: 'ACTIVE' })
  const car = 'makeId=1&modelId=1&year=2018'
  // An unknown fit does not stop the order; it asks for the seller's confirmation instead of
  // claiming a match.
  expect((await customer.call('GET', `/listings/${id}?${car}`)).data).toMatchObject({
    reviewCount: 0,
    compatibilityResult: { status: 'NEEDS_VERIFICATION', canOrder: true, requiresSellerConfirmation: true },
  })
})

test('whose order is refused after a transfer reads who has the money', async () => {
  const { people } = await marketOf('customer', 'merchantOwner')
  const [customer, owner] = people
  await owner.call('PATCH', '/merchant/orders/7096/status', { status: 'REJECTED', note: 'نفدت' })
  // The money went to the store, so the next step tells the customer to ask the store to return
  // it.
  expect((await customer.call('GET', '/orders/7096')).data.journey.nextStep).toContain('اطلب من المتجر إعادته')
})
