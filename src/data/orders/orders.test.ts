import { beforeEach, expect, test } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { ApiException } from '@/core/http/api-exception'
import { dataOf } from '@/core/http/reply'
import { toWhole } from '@/core/read/read'
import { AfterSalesRepository } from '@/data/after-sales/after-sales-repository'
import { inCash, shopper } from '@/data/cart/shopper.fixture'
import type { OrderSummaryModel } from './order-summary'
import { loadOrders } from './orders-queries'
import { OrdersRepository } from './orders-repository'

/** A write with a key of its own for this one press. */
const pressed = { method: 'POST', key: expect.any(String) }

let now: Date
let buyer: ReturnType<typeof shopper>
let orders: OrdersRepository

beforeEach(async () => {
  now = new Date()
  buyer = shopper(() => now)
  await buyer.signIn()
  orders = new OrdersRepository(buyer.api)
})

/** The customer looks again after so many seconds. */
async function after(seconds: number, id: string) {
  now = new Date(now.getTime() + seconds * 1000)
  buyer.api.forgetReads()
  return orders.getOrderDetail(id)
}
const buy = async (own = {}) =>
  (await buyer.placement.placeOrder(await buyer.checkout.checkoutPreview(inCash(own)), inCash(own))).id
const home = { fulfillmentMethod: 'delivery', addressId: 401, paymentMethod: 'CASH_ON_DELIVERY' }
async function stockOf(id: number) {
  buyer.api.forgetReads()
  return toWhole(dataOf(await buyer.api.get(`/listings/${id}`)).availableQuantity) ?? 0
}

test('an order moves on by itself until it is delivered, and is then reviewed and ordered again', async () => {
  const id = await buy(home)
  const seen = []
  for (const seconds of [0, 10, 10, 10]) seen.push((await after(seconds, id)).status)
  expect(seen).toEqual(['PENDING', 'CONFIRMED', 'PREPARING', 'OUT_FOR_DELIVERY'])
  expect(await orders.getOrderShipmentTracking(id)).toMatchObject({
    progress: 85,
    isPickup: false,
    address: { recipientName: 'أحمد سالم المقطري', landmark: 'جولة المدينة' },
    shipment: { status: 'IN_TRANSIT', driverName: 'سالم عبدالرب الحداد' },
    timeline: [{ label: 'تم إنشاء الشحنة' }, {}, { latitude: 15.3312 }, { label: 'الموصل في الطريق' }],
  })
  expect((await orders.getReviewOptions(id)).canReview).toBe(false)
  expect(await after(600, id)).toMatchObject({ status: 'DELIVERED', paymentStatus: 'PAID' })
  expect((await orders.getOrderInvoice(id)).lines).toHaveLength(2)
  expect(await orders.getDeliveryProof(id)).toMatchObject({ file: { mimeType: 'image/svg+xml' } })

  const ratings = { merchantRating: 4, productRating: 5, deliveryRating: 5, serviceRating: 0 }
  await orders.submitOrderReview(id, { ...ratings, comment: ' ', attachments: [] })
  expect(buyer.sent.at(-1)).toEqual({ ...pressed, path: `/orders/${id}/reviews`, ...ratings })
  await expect(orders.submitOrderReview(id, ratings)).rejects.toThrow('من قبل')
  await buyer.control({ listing: { id: 101, stock: 0 } })
  expect(await orders.reorder(id)).toEqual({ added: '1', skipped: 1 })
})

test('a cancelled order gives back parts and money', async () => {
  const shelf = await stockOf(101)
  const id = await buy({ paymentMethod: 'BRN_WALLET' })
  expect(await buyer.payment.getPaymentSummary(id)).toMatchObject({ paymentStatus: 'PAID', walletBalance: 3700 })
  expect(await stockOf(101)).toBe(shelf - 1)
  expect(await orders.getCancellationOptions(id)).toMatchObject({ canCancel: true, total: 21300, currency: 'YER' })
  await orders.cancelOrder(id, { acknowledged: true, reason: ' غيرت رأيي ', note: ' ' })
  expect(buyer.sent.at(-1)).toMatchObject({ reason: 'غيرت رأيي', acknowledged: true })
  expect(await stockOf(101)).toBe(shelf)
  expect(await buyer.payment.getPaymentSummary(id)).toMatchObject({ paymentStatus: 'REFUNDED', walletBalance: 25000 })
  expect(await after(600, id)).toMatchObject({ status: 'CANCELLED' })
  await expect(orders.cancelOrder('7088', { acknowledged: true, reason: 'x' })).rejects.toThrow('بدأ المتجر')
})

test.each([
  // What was agreed to is what is paid, with the coupon's share.
  ['APPROVE', { status: 'CONFIRMED', subtotal: 21300, total: 19170 }],
  ['REJECT', { status: 'CANCELLED' }],
] as const)('a partial offer is answered with %s', async (decision, outcome) => {
  await buyer.cart.addItem('101', 1)
  const id = await buy({ couponCode: 'WELCOME10' })
  await buyer.control({ order: { id, to: 'PARTIAL' } })
  const { pendingPartialProposal: proposal } = await after(60, id)
  expect(proposal).toMatchObject({ proposedTotal: 19170, lines: [{ proposedQuantity: 1 }, {}] })
  await orders.decidePartialOrderProposal(id, proposal?.id ?? '', decision)
  expect(await after(0, id)).toMatchObject({ ...outcome, pendingPartialProposal: null })
})

test('the customer of the cast has an order in every state', async () => {
  const { orders: mine, signInRequired } = await loadOrders({ isAuthenticated: async () => true }, orders)
  expect(signInRequired).toBe(false)
  const having = (test: (order: OrderSummaryModel) => boolean) => mine.filter(test).length
  const states = 'PENDING CONFIRMED PREPARING READY_FOR_PICKUP OUT_FOR_DELIVERY DELIVERED COMPLETED REJECTED CANCELLED'
  for (const state of states.split(' ')) expect([state, having(one => one.status === state) > 0]).toEqual([state, true])
  for (const state of ['PENDING', 'PENDING_REVIEW', 'PENDING_COD', 'CONFIRMED', 'PAID', 'REJECTED', 'REFUNDED'])
    expect([state, having(one => one.paymentStatus === state) > 0]).toEqual([state, true])
  expect(having(one => one.deliveryDisputed)).toBe(1)
  expect(having(one => one.isCurrent)).toBe(10)
  for (const { id } of mine) await Promise.all([orders.getOrderDetail(id), orders.getOrderShipmentTracking(id)])
})

test('what was carried out has not failed, although its answer was lost', async () => {
  const loseReply = (path: string) => buyer.control({ loseReply: { path } })
  const [waiting, delivered, other] = ['7100', '7088', '7099'] as const
  await loseReply('/orders/*/cancel')
  await orders.cancelOrder(waiting, { acknowledged: true, reason: 'غيرت رأيي' })
  expect((await orders.getOrderDetail(waiting)).isCancelled).toBe(true)
  await orders.cancelOrder(waiting, { acknowledged: true, reason: 'a browser sends it again' })

  await loseReply('/orders/*/delivery-confirmation')
  await orders.respondDeliveryConfirmation(delivered, { confirmed: false, reason: ' لم يصل ', note: '' })
  expect((await orders.getOrderDetail(delivered)).deliveryConfirmation).toMatchObject({ isDisputed: true })
  await orders.respondDeliveryConfirmation(delivered, { confirmed: true, reason: 'x', note: ' ' })
  expect(buyer.sent.at(-1)).toEqual({
    ...pressed,
    path: `/orders/${delivered}/delivery-confirmation`,
    confirmed: true,
  })
  await loseReply('/orders/*/reviews')
  await orders.submitOrderReview(delivered, {
    merchantRating: 5,
    productRating: 5,
    deliveryRating: 5,
    serviceRating: 5,
  })

  await buyer.control({ fail: { path: '/orders/*/cancel', status: 503 } })
  const cancel = () => orders.cancelOrder(other, { acknowledged: true, reason: 'x' })
  await expect(cancel()).rejects.toMatchObject({ statusCode: 503 })

  // The store goes on while the answer is missing.
  await buyer.control({ fail: { path: '/orders/*/cancel', status: 504 } })
  const waitOut = () => buyer.control({ order: { id: other, to: 'PREPARING' } }).then(() => 'waited' as const)
  await expect(buyer.api.once(cancel, { waitOut })).rejects.toThrow('فلم يعد إلغاؤه ممكنًا')
})

test('a failed delivery gets another day', async () => {
  const id = await buy(home)
  await buyer.control({ order: { id, to: 'CONFIRMED' } })
  await buyer.control({ order: { id, to: 'DELIVERY_FAILED' } })
  expect((await orders.getOrderShipmentTracking(id)).canReschedule).toBe(true)
  const scheduledAt = '2026-05-03T00:00:00.000'
  // The customer's other phone asks for another day while the answer is missing.
  await buyer.control({ fail: { path: `/orders/${id}/shipment/reschedule`, status: 504 } })
  const other = () => orders.rescheduleShipment(id, { scheduledAt: '2026-05-09T00:00:00.000', note: '' })
  const asked = buyer.api.once(() => orders.rescheduleShipment(id, { scheduledAt, note: ' ' }), {
    waitOut: () => other().then(() => 'waited'),
  })
  await expect(asked).rejects.toThrow('الموعد الآن: 2026-05-09')
  await buyer.control({ order: { id, to: 'DELIVERY_FAILED' } })
  const tracking = await orders.rescheduleShipment(id, { scheduledAt, note: ' ' })
  expect(tracking).toMatchObject({ canReschedule: false, shipment: { scheduledDeliveryAt: scheduledAt } })
  expect(buyer.sent.at(-1)).toEqual({ ...pressed, path: `/orders/${id}/shipment/reschedule`, scheduledAt })
})

test('who is not signed in is asked to, and other failures stay failures', async () => {
  const failing = (statusCode: number) =>
    Object.assign(new OrdersRepository(buyer.api), {
      getMyOrders: () => Promise.reject(new ApiException('', { statusCode })),
    })
  const ask = (isAuthenticated: boolean, status: number) =>
    loadOrders({ isAuthenticated: async () => isAuthenticated }, failing(status))
  expect(await ask(false, 500)).toEqual({ signInRequired: true, orders: [] })
  expect(await ask(true, 401)).toEqual({ signInRequired: true, orders: [] })
  await expect(ask(true, 403)).rejects.toThrow()
})

const answering = (data: unknown) => new ApiClient(async () => ({ status: 200, headers: new Headers(), data }))

test('replies in other shapes', async () => {
  const invoice = (payload: unknown) => new OrdersRepository(answering(payload)).getOrderInvoice('1')
  expect(await invoice({ data: { lines: [{}] } })).toMatchObject({ isIssued: false, number: 'غير محدد', lines: [] })
  expect(await invoice({ invoice: 'x', items: [{ quantity: 2.7 }, 2], shipment: 'x' })).toMatchObject({
    isIssued: true,
    lines: [{ productName: 'قطعة', quantity: 2 }],
    shipment: { status: '' },
  })

  const options = (payload: unknown) => new OrdersRepository(answering(payload)).getCancellationOptions('1')
  expect(
    await options({ can_cancel: ' YES ', order: { id: 4, organization: { displayName: 'النور' } } }),
  ).toMatchObject({
    canCancel: true,
    orderNumber: '4',
    merchantName: 'النور',
    currency: 'YER',
    total: 0,
  })
  expect((await options({ data: { canCancel: 'on' } })).canCancel).toBe(false)

  expect(await new OrdersRepository(answering({ data: null })).getMyOrders()).toEqual([])
  await expect(new OrdersRepository(answering({ data: {} })).getMyOrders()).rejects.toThrow(TypeError)
  await expect(new OrdersRepository(answering({ data: [] })).getOrderDetail('1')).rejects.toThrow(TypeError)
  expect(await new AfterSalesRepository(answering({ data: { items: [{ id: 1 }, 'x'] } })).getMyReturns()).toEqual([
    { id: 1 },
  ])
  expect(await new AfterSalesRepository(answering({ data: {} })).getMyDisputes()).toEqual([])
})
