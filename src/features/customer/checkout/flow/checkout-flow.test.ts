import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { secureStorageService } from '@/core/storage/secure-storage-service'
import { shopper } from '@/data/cart/shopper.fixture'
import { ProfileRepository } from '@/data/profile/profile-repository'
import type { Call } from '@/data/sandbox.fixture'
import { CheckoutFlow } from './checkout-flow'
import type { CheckoutData } from './checkout-state'
import { orderNews } from './order-news'

/** The seeded cart holds parts of store 11. */
let buyer: ReturnType<typeof shopper>
let flow: CheckoutFlow
let observer: QueryObserver<CheckoutData, Error, CheckoutData, CheckoutData, string[]>
let leave = () => {}
let said: string[]
let shown: string[]
let opened: string[]

beforeEach(async () => {
  buyer = shopper()
  await buyer.signIn()
})
afterEach(() => leave())

/** The page, opened in a tab of its own. */
async function openPage({ checkout, placement, payment, api, cart } = buyer.openTab()) {
  leave()
  said = []
  shown = []
  opened = []
  const queries = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const profile = new ProfileRepository(api, buyer.local, secureStorageService)
  flow = new CheckoutFlow({
    checkout,
    placement,
    payment,
    isCartEmpty: async () => !(await cart.getCart()).items.length,
    addresses: () => profile.getCustomerAddresses({ forceRefresh: true }),
    local: buyer.local,
    person: () => ({ displayName: 'null', phone: '+967771000001' }),
    isSignedIn: async () => true,
    queries,
    afterWrite: () => void queries.invalidateQueries(),
    say: text => said.push(text),
    show: section => shown.push(section),
    isHere: () => true,
    leaveFor: address => opened.push(address),
    openAddressMap: () => opened.push('map'),
  })
  observer = new QueryObserver(queries, flow.query())
  leave = observer.subscribe(() => {})
  await idle()
}
const idle = () => vi.waitFor(() => expect(observer.getCurrentResult().isFetching).toBe(false), { timeout: 5000 })

const data = () => observer.getCurrentResult().data as CheckoutData
const merchant = (id: string) => {
  const found = data().preview.merchants.find(one => one.organizationId === id)
  if (!found) throw new Error(`Nobody called ${id}`)
  return found
}
const state = () => flow.store.getState()
const sentTo = (path: string) => buyer.sent.filter(one => one.path === path && one.method === 'POST')
const placed = () => sentTo('/orders')
const addSecondStore = () => buyer.cart.addItem('109', 1)
const receipt = { name: 'سند.PDF', type: '', bytes: new Uint8Array([1, 2, 3]) }
const payInAdvance = () => {
  flow.payAt('PREPAID')
  flow.attach(receipt)
  flow.write({ reference: ' TX-9 ' })
  flow.acceptTerms(true)
}

test('what is shown is what is ordered: one store delivers, the other waits, with a coupon', async () => {
  await addSecondStore()
  await openPage()
  expect(state()).toMatchObject({ addressId: data().address?.id, timing: 'ON_RECEIPT', paymentCode: 'CASH_ON_PICKUP' })
  expect(data()).toMatchObject({ sender: { name: 'أحمد سالم المقطري', identifier: '+967771000001' } })

  flow.write({ coupon: ' welcome10 ', note: 'اتصل قبل الوصول' })
  await flow.chooseMode(merchant('12'), 'delivery')
  await flow.chooseBranch(merchant('11'), '112')
  expect(data().preview).toMatchObject({ coupon: { code: 'WELCOME10' } })
  expect([merchant('11'), merchant('12')]).toMatchObject([
    { selectedBranchId: '112', fulfillmentMethod: 'PICKUP', deliveryFee: 0 },
    { fulfillmentMethod: 'DELIVERY' },
  ])
  expect(state().paymentCode).toBe('CASH_ON_DELIVERY')

  flow.acceptTerms(true)
  await Promise.all([flow.place(), flow.place()])
  expect(placed()).toMatchObject([
    {
      checkoutToken: data().preview.checkoutToken,
      fulfillmentMethod: 'DELIVERY',
      paymentMethod: 'CASH_ON_DELIVERY',
      couponCode: 'welcome10',
      customerAddressId: data().address?.id,
      providerSelections: [
        { organizationId: 11, branchId: 112, fulfillmentMethod: 'PICKUP' },
        { organizationId: 12, fulfillmentMethod: 'DELIVERY' },
      ],
    },
  ])
  expect(String(placed()[0]?.customerNote).split('\n')).toEqual([
    expect.stringMatching(/^العنوان: المنزل - /),
    expect.stringMatching(/^ملاحظات العنوان: /),
    'طريقة التحصيل عند الاستلام: نقدًا للموصل وقت التوصيل.',
    'اتصل قبل الوصول',
  ])
  expect(said).toEqual(['تم إنشاء الطلب بنجاح'])
  expect(opened).toEqual([expect.stringMatching(/^\/marketplace\/payment-result\/\d+$/)])
  expect(state()).toMatchObject({ stage: 'ordered', note: '', fulfillments: {} })
})

test('of choices in quick succession the last one is priced', async () => {
  await addSecondStore()
  await openPage()
  const choices = [flow.chooseMode(merchant('11'), 'delivery'), flow.chooseMode(merchant('12'), 'delivery')]
  choices.push(flow.chooseMode(merchant('11'), 'pickup'))
  await Promise.all(choices)
  await idle()
  expect([merchant('11').fulfillmentMethod, merchant('12').fulfillmentMethod]).toEqual(['PICKUP', 'DELIVERY'])
  expect(state().fulfillments).toMatchObject({ 11: { mode: 'pickup' }, 12: { mode: 'delivery' } })
})

test('a refused coupon is explained and left out; one that is not in the price yet is priced first', async () => {
  await openPage()
  flow.write({ coupon: 'RAMADAN' })
  await flow.refresh()
  expect(data()).toMatchObject({ couponNotice: 'انتهت صلاحية الكوبون. تم عرض الطلب بدون الخصم.', couponCode: null })
  expect(state().coupon).toBe('')

  flow.acceptTerms(true)
  flow.write({ coupon: 'NOOR7' })
  await flow.place()
  expect(placed()).toEqual([])
  expect(data().preview.coupon).toMatchObject({ code: 'NOOR7' })

  await buyer.control({ fail: { path: '/orders', status: 400, body: { message: 'وصلت إلى حد استخدام هذا الكوبون' } } })
  await flow.place()
  expect(state().problem).toBe('وصلت إلى حد استخدام هذا الكوبون. تم عرض الطلب بدون الخصم.')
  await flow.place()
  expect(opened).toHaveLength(1)
})

test('a delivery waits for its address, and the one that is saved for it is taken', async () => {
  const profile = new ProfileRepository(buyer.api, buyer.local, secureStorageService)
  const all = await profile.getCustomerAddresses()
  for (const { id } of all) await profile.deleteCustomerAddress(id)
  await openPage()
  await flow.chooseMode(merchant('11'), 'delivery')
  expect(opened).toEqual(['map'])
  expect(merchant('11').fulfillmentMethod).toBe('PICKUP')
  expect(state().fulfillments).toMatchObject({ 11: { mode: 'delivery' } })
  await flow.place()
  expect(state().problem).toBe('اختر عنوان توصيل واضح قبل تأكيد الطلب')
  expect(shown).toEqual(['address'])

  const save = (label: string, own: object) =>
    buyer.api.post('/locations/addresses', { data: { ...all[0], addressLine2: '', label, isDefault: false, ...own } })
  await save('بلا دبوس', { latitude: null, longitude: null })
  await flow.refresh()
  await flow.place()
  expect(state().problem).toContain('دبوسًا دقيقًا')
  await save('العمل', {})
  await flow.refresh()
  expect(data().address?.label).toBe('العمل')
  expect(merchant('11').fulfillmentMethod).toBe('DELIVERY')
})

test('addresses that cannot be read are not taken for none', async () => {
  await buyer.control({ fail: { path: '/locations/addresses/my', status: 500, times: 2 } })
  await openPage()
  await flow.chooseMode(merchant('11'), 'delivery')
  expect([data().addressesFailed, opened]).toEqual([true, []])
  await flow.place()
  expect(state().problem).toContain('تعذر تحميل عناوينك')
  await flow.refresh()
  expect([data().addressesFailed, merchant('11').fulfillmentMethod]).toEqual([false, 'DELIVERY'])
})

test('where nobody delivers the order is shown for pickup, with the reason', async () => {
  await addSecondStore()
  await openPage()
  const refusal = {
    fail: { path: '/checkout/preview', status: 400, body: { message: 'BRANCH_DELIVERY_NOT_SUPPORTED' } },
  }
  await buyer.control(refusal)
  await flow.chooseMode(merchant('11'), 'delivery')
  expect(data().deliveryNotice).toContain('لا يدعم التوصيل')
  expect(state().fulfillments).toMatchObject({ 11: { mode: 'pickup' }, 12: { mode: 'pickup' } })
  expect(merchant('11').fulfillmentMethod).toBe('PICKUP')
})

test('a price that changed is seen and accepted before it is paid', async () => {
  await openPage()
  flow.acceptTerms(true)
  await buyer.control({ listing: { id: 101, price: 21000 }, expireQuotes: {} })
  await flow.place()
  expect(opened).toEqual([])
  expect(data().preview.changes).toMatchObject([{ type: 'PRICE_CHANGED' }])
  await flow.place()
  expect(state().problem).toBe('راجع تغييرات السعر أو المخزون ووافق عليها')

  flow.acceptChanges(true)
  await buyer.control({ listing: { id: 101, price: 22000 } })
  await flow.refresh()
  await flow.place()
  expect(shown).toEqual(['changes', 'changes'])
  flow.acceptChanges(true)
  await flow.place()
  expect(placed().at(-1)).toMatchObject({ acceptedCheckoutChanges: true })
  expect(opened).toHaveLength(1)
})

test('a failed quote keeps the last one on screen, and nothing is ordered by it', async () => {
  await openPage()
  flow.acceptTerms(true)
  await buyer.control({ fail: { path: '/checkout/preview', status: 503 } })
  await flow.chooseMode(merchant('11'), 'delivery')
  expect(observer.getCurrentResult().error?.message).toContain('الخدمة غير متاحة')
  expect(merchant('11').fulfillmentMethod).toBe('PICKUP')
  await flow.place()
  expect(placed()).toEqual([])
  expect(merchant('11').fulfillmentMethod).toBe('DELIVERY')
})

test('a transfer is paid once and proved once, though every reply is lost', async () => {
  await openPage()
  payInAdvance()
  await buyer.control({ loseReply: { path: '/orders*', times: 2 } })
  await Promise.all([flow.place(), flow.place()])
  expect(said).toEqual(['تم إنشاء الطلب وإرسال سند الدفع للتاجر للمراجعة'])
  expect(placed()).toMatchObject([
    { paymentMethod: 'BANK_TRANSFER', paymentOptionCode: 'MERCHANT_ACCOUNT_811', paymentDestinationId: '811' },
  ])
  expect(sentTo('/files')).toMatchObject([{ fileName: 'سند.PDF', mimeType: 'application/pdf' }])
  const [, , orderId = ''] = (opened[0] ?? '').split('/').slice(1)
  const { proofs, amount } = await buyer.payment.getPaymentSummary(orderId)
  expect(proofs).toMatchObject([{ reference: 'TX-9', declaredAmount: amount, senderName: 'أحمد سالم المقطري' }])
})

test('when only the proof fails, the customer is led to where it can be sent', async () => {
  await openPage()
  payInAdvance()
  await buyer.control({ fail: { path: '/files', status: 503 } })
  await flow.place()
  expect(said).toEqual([expect.stringContaining('أعد رفعه دون إنشاء طلب جديد')])
  expect(opened).toEqual([expect.stringContaining('/payment-result/')])
})

test('an order whose answer was lost is told before anything else can be bought', async () => {
  await openPage()
  flow.acceptTerms(true)
  buyer.line.breaksAt = '/orders'
  await flow.place()
  expect(state().problem).toContain('ولن يتكرر الطلب')
  expect(opened).toEqual([])
  buyer.line.isBroken = false
  buyer.line.breaksAt = ''
  await openPage()
  expect(opened).toEqual([expect.stringMatching(/payment-result\/\d+/)])
  await openPage()
  expect(opened).toEqual([])
  expect(placed()).toHaveLength(1)
})

/** The order arrives, its answer does not, and the line comes back only afterwards. */
async function placeUnanswered() {
  buyer.line.breaksAt = '/orders'
  await flow.place()
  Object.assign(buyer.line, { breaksAt: '', isBroken: false })
}
const openedOrder = () => opened[0]?.split('/').at(-1) ?? ''

test('an order whose answer was lost does not take over the next purchase, even of the same parts', async () => {
  await buyer.cart.clearCart()
  await buyer.cart.addItem('101', 1)
  await openPage()
  flow.acceptTerms(true)
  await placeUnanswered()
  await buyer.cart.addItem('101', 1)
  await openPage()
  expect([said, opened]).toEqual([[orderNews.earlierOrder[0]], []])
  flow.acceptTerms(true)
  await flow.place()
  expect(said.at(-1)).toBe('تم إنشاء الطلب بنجاح')
  expect(new Set(placed().map(one => one.key)).size).toBe(2)
})

test('after a reload between order and proof the proof is owed, and the transfer is remembered', async () => {
  await openPage()
  payInAdvance()
  await placeUnanswered()
  await openPage()
  expect(said).toEqual([orderNews.proofOwed[0]])
  expect(await buyer.openTab().placement.transferOf(openedOrder())).toMatchObject({ reference: ' TX-9 ' })
})

test('an order that arrived stands as it was sent, and says so to somebody who has switched to cash', async () => {
  await openPage()
  payInAdvance()
  await placeUnanswered()
  flow.payAt('ON_RECEIPT')
  await flow.place()
  expect(said).toEqual([orderNews.notAsChosen[0]])
  expect(placed()).toMatchObject([{ paymentMethod: 'BANK_TRANSFER' }])
})

test('a proof that may have arrived is not reported as not sent', async () => {
  const tab = buyer.openTab()
  await openPage(tab)
  payInAdvance()
  const submit = tab.payment.submitPaymentProof.bind(tab.payment)
  vi.spyOn(tab.payment, 'submitPaymentProof').mockImplementation(proof => {
    buyer.line.breaksAt = ApiEndpoints.customerOrderPaymentProof(proof.orderId)
    return submit(proof)
  })
  await flow.place()
  expect(said).toEqual([orderNews.proofUnknown[0]])
})

test.each<[string, () => unknown, string]>([
  ['no consent', () => flow.acceptTerms(false), 'يجب الموافقة'],
  ['no number', () => flow.write({ reference: ' ' }), 'أدخل رقم عملية التحويل'],
  ['no name', () => flow.write({ senderName: '' }), 'أدخل اسم العميل'],
  ['no account', () => flow.write({ senderIdentifier: ' ' }), 'أدخل رقم الهاتف أو الحساب'],
  ['no receipt', () => flow.attach(null), 'أرفق صورة سند الدفع'],
  ['an account that is gone', () => flow.payTo('MERCHANT_ACCOUNT_0'), 'اختر طريقة دفع متاحة'],
])('with %s nothing is sent', async (_what, spoil, text) => {
  await openPage()
  payInAdvance()
  spoil()
  await flow.place()
  expect(state().problem).toContain(text)
  expect(placed()).toEqual([] satisfies Call[])
})

test('two stores cannot share one transfer, and a receipt must be one', async () => {
  await addSecondStore()
  await openPage()
  payInAdvance()
  await flow.place()
  expect(state().problem).toContain('لطلب متجر واحد')
  for (const unfit of [
    { ...receipt, name: 'list.docx' },
    { ...receipt, bytes: new Uint8Array(10_485_761) },
    { ...receipt, bytes: new Uint8Array() },
  ])
    flow.attach(unfit)
  expect(state().receipt).toEqual(receipt)
})
