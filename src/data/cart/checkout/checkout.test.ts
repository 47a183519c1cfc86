import { expect, test, vi } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { inCash, shopper } from '../shopper.fixture'
import { CheckoutPreviewModel, quoteExpired } from './checkout-models'
import { type CheckoutChoice, CheckoutRepository, choiceBody } from './checkout-repository'

const home: Partial<CheckoutChoice> = { fulfillmentMethod: 'delivery', addressId: 401, customerAddressId: 'adr-401' }

test('the quote follows the way it is delivered, and transfers go to the merchants themselves', async () => {
  const buyer = shopper()
  await buyer.cart.addItem('109', 1)
  expect(await buyer.checkout.checkoutPreview(inCash())).toMatchObject({
    total: 2800,
    checkoutToken: '',
    merchants: [],
  })

  await buyer.signIn()
  const fetched = await buyer.checkout.checkoutPreview(inCash({ couponCode: 'NOOR7' }))
  expect(fetched).toMatchObject({ subtotal: 24100, deliveryFee: 0, coupon: { code: 'NOOR7', discountAmount: 1598 } })
  expect(fetched.paymentOptions.map(one => [one.code, one.title, one.requiresProof])).toEqual([
    ['CASH_ON_PICKUP', 'الدفع عند الاستلام', false],
    ['MERCHANT_ACCOUNT_811', 'تحويل لحساب المتجر', true],
    ['MERCHANT_ACCOUNT_812', 'تحويل لمحفظة المتجر', true],
    ['MERCHANT_ACCOUNT_813', 'تحويل لحساب المتجر', true],
  ])
  expect(quoteExpired(fetched)).toBe(false)

  const brought = await buyer.checkout.checkoutPreview(inCash(home))
  expect(brought.deliveryFee).toBeGreaterThan(1000)
  expect(brought.total).toBe(brought.subtotal + brought.deliveryFee)
  expect(brought.merchants[0]).toMatchObject({
    organizationId: '11',
    fulfillmentMethod: 'DELIVERY',
    supportsPickup: true,
  })
  await expect(buyer.checkout.checkoutPreview(inCash({ fulfillmentMethod: 'delivery' }))).rejects.toMatchObject({
    statusCode: 400,
    message: 'اختر عنوان التوصيل أولًا',
  })
})

test.each([
  ['fails', { fail: { path: '/checkout/merchant-payment-accounts', status: 500 } }, 2],
  ['takes long', { slow: { ms: 60_000 } }, 1],
])('when the look-up of accounts %s, the price comes all the same, and says so', async (_how, trouble, requests) => {
  const buyer = shopper()
  await buyer.signIn()
  const real = buyer.api.get.bind(buyer.api)
  const get = vi.spyOn(buyer.api, 'get').mockImplementation(async (path, options) => {
    if (path === '/checkout/merchant-payment-accounts') await buyer.control(trouble)
    return real(path, options)
  })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const asking = buyer.checkout.checkoutPreview(inCash())
  while (!get.mock.calls.some(([path]) => path.startsWith('/checkout'))) await new Promise(setImmediate)
  await new Promise(setImmediate)
  await vi.advanceTimersByTimeAsync(6000)
  vi.useRealTimers()
  const preview = await asking
  expect(preview).toMatchObject({ accountsUnread: true, paymentOptions: [{ code: 'CASH_ON_PICKUP' }] })
  // The next look waits for the answer that is still on its way.
  void buyer.checkout.transferOptions(preview.merchants).catch(() => {})
  expect(get.mock.calls.filter(([path]) => path === '/checkout/merchant-payment-accounts')).toHaveLength(requests)
})

test('merchants are asked for their accounts three at a time, and listed in their order', async () => {
  let running = 0
  let most = 0
  const api = new ApiClient(async ({ path, query }) => {
    const merchants = Array.from({ length: 7 }, (_, index) => ({ organization_id: index + 1 }))
    const id = Number(query?.organizationId)
    running += 1
    most = Math.max(most, running)
    await new Promise(resolve => setTimeout(resolve, 10 - id))
    running -= 1
    const accounts = [{ id, account_number: '5' }, { id: 9 }]
    const data = path === '/checkout/preview' ? { merchants, payment_options: [] } : { items: accounts }
    return { status: 200, headers: new Headers(), data: { data } }
  })
  const guest = shopper().guestCart
  vi.spyOn(guest, 'syncGuestCartToServer').mockResolvedValue()
  const { paymentOptions } = await new CheckoutRepository(
    api,
    { isAuthenticated: async () => true },
    guest,
  ).checkoutPreview(inCash())
  expect(most).toBe(3)
  expect(paymentOptions.map(one => one.destination?.id)).toEqual(['1', '2', '3', '4', '5', '6', '7'])
})

test.each([
  [{ fulfillmentMethod: ' Delivery ' }, { fulfillmentMethod: 'DELIVERY' }],
  [{ fulfillmentMethod: '' }, { fulfillmentMethod: 'PICKUP' }],
  [
    { couponCode: '  ', customerAddressId: ' ', cityId: 0, districtId: null },
    { fulfillmentMethod: 'PICKUP', cityId: 0 },
  ],
  [
    { couponCode: ' A ', addressId: 4 },
    { fulfillmentMethod: 'PICKUP', couponCode: 'A', addressId: 4 },
  ],
])('%j is sent as %j', (choice, body) => {
  expect(choiceBody({ fulfillmentMethod: 'pickup', providerSelections: [], ...choice })).toEqual(body)
})

test('one merchant who delivers makes the whole a delivery', () => {
  const selection = { organizationId: 1, branchId: 2, fulfillmentMethod: ' Delivery' }
  const body = choiceBody({ fulfillmentMethod: 'pickup', providerSelections: [selection] })
  expect(body).toEqual({ fulfillmentMethod: 'DELIVERY', providerSelections: [selection] })
})

test('a quote with gaps', () => {
  const quote = CheckoutPreviewModel.fromMap({
    merchants: [
      {
        organization_id: 3,
        subtotal: '700',
        delivery_fee: 50,
        fulfillment_options: ['pickup', ''],
        selected_branch_name: 'حدة',
      },
      { subtotal: 300, delivery_fee_rate_per_meter: 'x', eligible_branches: [{ id: 5, supports_pickup: 'no' }] },
    ],
    warnings: [' ', 'قليل'],
    payment_options: [{ code: 'A', available: 'false', destinations: 'x' }],
  })
  expect(quote).toMatchObject({ subtotal: 1000, deliveryFee: 50, total: 0, coupon: null, warnings: ['قليل'] })
  expect(quote.merchants[0]).toMatchObject({
    supportsDelivery: false,
    eligibleBranches: [{ id: '3', name: 'حدة', supportsPickup: true, supportsDelivery: false }],
  })
  expect(quote.merchants[1]).toMatchObject({
    deliveryFeeRatePerMeter: 50,
    fulfillmentOptions: ['PICKUP', 'DELIVERY'],
    eligibleBranches: [{ name: 'فرع', supportsPickup: false, supportsDelivery: false }],
  })
  expect(quote.paymentOptions[0]).toMatchObject({ available: false, destination: null, destinations: [] })
  const now = new Date()
  expect([null, now, new Date(now.getTime() + 1)].map(at => quoteExpired({ quoteExpiresAt: at }, now))).toEqual([
    false,
    true,
    false,
  ])
})
