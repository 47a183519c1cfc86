import { expect, test, vi } from 'vitest'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { inCash } from '@/data/cart/shopper.fixture'
import {
  addSecondStore,
  buyer,
  flow,
  merchant,
  opened,
  openPage,
  payInAdvance,
  placed,
  queries,
  said,
  sentTo,
  state,
  withFreshBuyer,
} from './checkout-page.fixture'
import { orderNews } from './order-news'

withFreshBuyer()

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

test.each([
  [1, 'proofSent'],
  [2, 'proofOwed'],
] as const)('when the receipt fails to arrive %s×, the customer is led to the payment: %s', async (times, news) => {
  await openPage()
  payInAdvance()
  await buyer.control({ fail: { path: '/files', status: 503, times } })
  await flow.place()
  expect(said).toEqual([orderNews[news][0]])
  expect(opened).toEqual([expect.stringContaining('/payment-result/')])
})

test('of two stores’ orders whose answer was lost, the customer learns that there are two', async () => {
  await addSecondStore()
  await openPage()
  flow.acceptTerms(true)
  buyer.line.breaksAt = '/orders'
  await flow.place()
  Object.assign(buyer.line, { breaksAt: '', isBroken: false })
  await openPage()
  expect(said).toEqual([orderNews.foundSeveral[0]])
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

test.each<[string, () => unknown, number]>([
  ['cash in place of the transfer', () => flow.payAt('ON_RECEIPT'), 0],
  ['another way to get it', () => flow.chooseMode(merchant('11'), 'delivery'), 1],
  ['another note', () => Promise.all([flow.write({ note: 'اتصل' }), flow.refresh()]), 1],
])(
  'an order that arrived stands as it was sent, and says so to somebody who wants %s now',
  async (_what, change, receipts) => {
    await openPage()
    payInAdvance()
    await placeUnanswered()
    await change()
    expect(said).toEqual([`${orderNews.notAsChosen[0]}\nالاستلام من الفرع`])
    expect(opened).toEqual([expect.stringContaining('/payment-result/')])
    expect(placed()).toMatchObject([{ paymentMethod: 'BANK_TRANSFER', fulfillmentMethod: 'PICKUP' }])
    expect(sentTo('/files')).toHaveLength(receipts)
  },
)

test('nobody is asked for a transfer before it is known whether the order arrived', async () => {
  await openPage()
  flow.acceptTerms(true)
  buyer.line.breaksAt = '/orders'
  await flow.place()
  await flow.payAt('PREPAID')
  expect([state().mayBeOrdered, opened]).toEqual([true, []])
  Object.assign(buyer.line, { breaksAt: '', isBroken: false })
  await flow.place()
  expect(said).toEqual([expect.stringContaining(orderNews.notAsChosen[0])])
  expect(placed()).toMatchObject([{ paymentMethod: 'CASH_ON_PICKUP' }])
})

test('an order that may have arrived still may when the list of orders is refused', async () => {
  await openPage()
  flow.acceptTerms(true)
  buyer.line.breaksAt = '/orders'
  await flow.place()
  Object.assign(buyer.line, { breaksAt: '', isBroken: false })
  await buyer.control({ fail: { path: '/orders/my', status: 404, times: 9 } })
  await flow.place()
  expect([state().mayBeOrdered, placed().length]).toEqual([true, 1])
})

test('the receipt of an order whose answer was lost follows it once the order is found', async () => {
  await openPage()
  payInAdvance()
  await placeUnanswered()
  await flow.refresh()
  expect(said).toEqual([orderNews.proofSent[0]])
  expect(sentTo('/files')).toHaveLength(1)
})

const waysOn: [string, () => unknown][] = [
  ['presses', () => flow.place()],
  ['comes back', () => flow.reload()],
  [
    'opens the page again',
    async () => {
      queries.clear()
      flow.open('')
      await queries.fetchQuery(flow.query()).catch(() => {})
    },
  ],
]

test.each(waysOn)(
  'whoever has paid for a cart that another tab orders in cash, and %s, still owes its receipt',
  async (_how, act) => {
    await openPage()
    payInAdvance()
    const { checkout, placement } = buyer.openTab()
    const { id } = await placement.placeOrder(await checkout.checkoutPreview(inCash()), inCash())
    await placement.told()
    await act()
    expect(opened).toEqual([`/marketplace/payment-result/${id}`])
    expect(await placement.transferOf(id)).toMatchObject({ reference: ' TX-9 ' })
  },
)

test('the receipt is owed as well when the other tab has added a part and never heard of its order', async () => {
  await openPage()
  payInAdvance()
  const { checkout, placement, cart } = buyer.openTab()
  await cart.addItem('101', 1)
  const quote = await checkout.checkoutPreview(inCash())
  buyer.line.breaksAt = '/orders'
  await expect(placement.placeOrder(quote, inCash())).rejects.toThrow()
  Object.assign(buyer.line, { breaksAt: '', isBroken: false })
  await flow.reload()
  expect(await placement.transferOf(openedOrder())).toMatchObject({ reference: ' TX-9 ' })
})

test.each(waysOn)('who %s after another tab has ordered at another store keeps the transfer', async (_how, act) => {
  await openPage()
  payInAdvance()
  const { checkout, placement, cart } = buyer.openTab()
  await cart.clearCart()
  await addSecondStore()
  const { id } = await placement.placeOrder(await checkout.checkoutPreview(inCash()), inCash())
  await placement.told()
  await act()
  expect([opened, said, state().reference]).toEqual([[], [], ' TX-9 '])
  expect(await placement.transferOf(id)).toBeNull()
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
