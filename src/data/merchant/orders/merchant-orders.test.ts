import { expect, test } from 'vitest'
import type { ApiClient } from '@/core/http/api-client'
import { signedInAs, testMarket } from '@/data/sandbox.fixture'
import { MerchantOrderModel } from './merchant-order'
import { MerchantOrdersRepository } from './merchant-orders-repository'
import { numbersOf, openOrdersIn, toFetchIn, unpaidInto } from './open-orders'
import { branchChoices, branchesOfOrder, isInBranch } from './order-branch'
import {
  buildInvoiceText,
  compareOrdersSmart,
  earnedNet,
  nextOrderActionLabel,
  nextOrderStatus,
  platformPaysOf,
  proofBlockReason,
  refusedProofNote,
} from './order-rules'

const read = MerchantOrderModel.fromMap

test.each([
  [{}, { status: 'PENDING', customerName: 'عميل', fulfillmentMethod: 'PICKUP', paymentStatus: 'UNPAID', total: 0 }],
  [
    { status: ' delivered ', fulfillment_method: 'courier' },
    { status: 'COMPLETED', isFinal: true, needsDelivery: true },
  ],
  [
    { subtotal: '100', deliveryFee: 20, discount: '5' },
    { total: 115, merchantNet: 95 },
  ],
  [{ subtotal: 100, discount: 30, finance: { platform_discount_share: 20 } }, { merchantDiscountShare: 10 }],
  [
    { lines: [{ qty: 2, price: 10 }, { quantity: '1', lineTotal: 7 }, 'noise'] },
    { subtotalAmount: 27, productsCount: 3 },
  ],
  [
    { paymentProofs: { id: 1 }, payments: [{ method: 'wallet', proofs: [{ id: 1 }, {}, {}] }] },
    { paymentMethod: 'WALLET', paymentProofs: [{ id: '1' }, { id: '' }, { id: '' }] },
  ],
  [
    {
      paymentDestination: { accountNumber: 'null', iban: ' YE1 ' },
      payment: { meta: '{"merchant_receiving_account_name":"النور"}' },
    },
    { paymentDestination: { accountIdentifier: 'YE1', accountName: 'النور' } },
  ],
  [
    { branch: { city: { name: 'صنعاء', state: { name_ar: 'الأمانة' } } } },
    { cityName: 'صنعاء', governorateName: 'الأمانة' },
  ],
  [
    { paymentMethod: 'BRN_WALLET', paymentStatus: 'PAID' },
    { requiresPaymentProof: false, paymentCollectionLabel: 'محفظة برنتوفا' },
  ],
  [{ paymentMethod: 'CASH', deliveryMethod: 'DELIVERY' }, { paymentCollectionLabel: 'نقدًا للموصل عند التوصيل' }],
  [
    { paymentMethod: 'BANK_TRANSFER', paymentStatus: 'PENDING_COD', paymentDestination: { bankName: 'سبأ' } },
    { requiresPaymentProof: false, paymentCollectionLabel: 'تحويل عبر سبأ عند الاستلام من الفرع' },
  ],
  [
    { paymentMethod: 'COD', note: 'اتصل بي\n طريقة التحصيل عند الاستلام: تحويل' },
    { paymentCollectionDescription: 'طريقة التحصيل عند الاستلام: تحويل ثم يؤكد الموظف أو الموصل استلام المبلغ.' },
  ],
])('order %j', (sent, expected) => expect(read(sent)).toMatchObject(expected))

test.each([
  [{}, true, 'بانتظار سند الدفع'],
  [{ paymentStatus: 'PAID' }, false, null],
  [{ proofs: { status: 'UNPAID' } }, false, 'افتح سند الدفع أولاً'],
  [{ proofs: { status: 'NOT_APPROVED' } }, true, 'أكد مطابقة السند ووصول المبلغ'],
  [{ proofs: { status: 'REJECTED' } }, true, 'بانتظار سند جديد'],
  [{ proofs: { status: 'auto_approved' } }, false, null],
  [{ status: 'CONFIRMED' }, false, null],
])('accepting a transfer %j, opened: %s', (sent, opened, reason) =>
  expect(proofBlockReason(read({ paymentMethod: 'BANK_TRANSFER', ...sent }), { opened, confirmed: false })).toBe(
    reason,
  ),
)

test.each([
  [{}, true],
  [{ status: 'READY' }, true],
  [{ status: 'DELIVERED' }, true],
  [{ paymentStatus: 'PAID' }, false],
  [{ status: 'CANCELLED' }, false],
  [{ proofs: [{ status: 'REJECTED' }, { status: 'PENDING_REVIEW' }] }, false],
])('with its receipt refused, an order %j waits for another: %s', (sent, waits) => {
  const order = read({ paymentMethod: 'BANK_TRANSFER', proofs: { status: 'REJECTED' }, ...sent })
  expect(refusedProofNote(order) !== '').toBe(waits)
})

test('whoever closes a branch or an account reads which open orders count on it', () => {
  const orders = [
    { number: 'A', branchId: 12 },
    { number: 'B', branchPublicId: 'br-a', deliveryMethod: 'DELIVERY' },
    { number: 'C', branchId: 12, status: 'DELIVERED' },
    { number: 'D', branchId: 13, paymentMethod: 'WALLET', paymentDestination: { accountNumber: '77' } },
    { number: 'E', paymentMethod: 'WALLET', paymentStatus: 'PAID', paymentDestination: { accountNumber: '77' } },
  ].map(read)
  const branch = { id: '12', publicId: 'br-a', branchName: 'فرع الأمانة' }
  const hit = [openOrdersIn(branch), toFetchIn(branch), unpaidInto('77')].map(among => numbersOf(among(orders)))
  expect(hit).toEqual(['A، B', 'A', 'D'])
  expect(numbersOf(orders)).toBe('5، منها A، B، C، D')
})

test.each([
  ['CONFIRMED', 'PICKUP', 'PROCESSING', 'قيد التجهيز'],
  ['READY', 'PICKUP', 'DELIVERED', 'تم التسليم'],
  ['READY', 'DELIVERY', null, 'إدارة الشحن'],
  ['REJECTED', 'PICKUP', null, 'مرفوض'],
])('the step after %s (%s)', (status, fulfillmentMethod, next, label) => {
  const order = read({ status, fulfillmentMethod })
  expect([nextOrderStatus(order), nextOrderActionLabel(order)]).toEqual([next, label])
})

test('an order that waits for its customer takes no step and asks for no proof', () => {
  const offer = { publicId: 'pp-1', status: 'PENDING_CUSTOMER' }
  const order = read({ paymentMethod: 'BANK_TRANSFER', partialProposals: [offer] })
  expect([nextOrderStatus(order), nextOrderActionLabel(order)]).toEqual([null, 'بانتظار رد العميل'])
  expect(proofBlockReason(order, { opened: false, confirmed: false })).toBeNull()
  expect(nextOrderStatus(read({ partialProposals: [{ ...offer, status: 'APPROVED' }] }))).toBe('CONFIRMED')
})

test('overdue orders come first, finished ones last and newest first', () => {
  const now = new Date('2026-05-01T12:00:00')
  const order = (id: string, status: string, time: string) => read({ id, status, createdAt: `2026-05-01T${time}:00` })
  const sorted = [
    order('late new', 'PENDING', '11:30'),
    order('late preparing', 'PREPARING', '09:00'),
    order('new', 'PENDING', '11:31'),
    order('done today', 'COMPLETED', '08:00'),
    order('done earlier', 'COMPLETED', '07:00'),
  ]
  expect([...sorted].reverse().sort((one, other) => compareOrdersSmart(one, other, now))).toEqual(sorted)
})

test('the invoice text rounds, ends every line, and says what lies between its parts and its total', () => {
  const items = [{ name: 'فلتر', qty: 1, price: 12.6 }]
  const text = buildInvoiceText(read({ number: 'A-1', items, deliveryFee: 20, discount: 2 }))
  expect(text).toMatch(
    /^فاتورة طلب A-1\n[\s\S]*\n-{21}\nفلتر ×1 = 13 YER\n-{21}\nالخصم: 2 YER\nرسوم التوصيل: 20 YER\nالإجمالي: 31 YER\n$/,
  )
})

test('a branch is offered once, and holds the orders that reach it by either id, by name or through a listing', () => {
  const branch = { branchId: '12', branchPublicId: 'br-a', branchName: 'فرع الأمانة' }
  const orders = [{ branchId: 12 }, { branchName: 'فرع الامانة' }, { items: [{ listingId: 7 }] }, { branchId: 13 }]
  const mentions = orders.map(order => branchesOfOrder(read(order), new Map([['7', branch]])))
  const choices = branchChoices([branch, ...mentions.flat()])
  expect(choices.map(choice => [choice.value, mentions.map(one => isInBranch(one, choice))])).toEqual([
    ['13', [false, false, false, true]],
    ['br-a', [true, true, true, false]],
  ])
})

test.each([
  [{ rows: [] }, 'تعذرت قراءة الطلبات'],
  [{ data: [{}, 7] }, 'تعذرت قراءة الطلبات'],
])('the reply %j is no list of orders', async (data, message) => {
  const repository = new MerchantOrdersRepository({ get: async () => ({ data }) } as unknown as ApiClient)
  await expect(repository.getMerchantOrders()).rejects.toThrow(message)
})

test('a step whose reply is lost counts as done; one that never arrived does not', async () => {
  const { api, control } = await signedInAs('merchantOwner')
  const repository = new MerchantOrdersRepository(api)
  const path = '/merchant/orders/*/status'
  await control({ fail: { path, status: 504 } })
  await expect(api.once(() => repository.updateOrderStatus('7100', 'CONFIRMED'))).rejects.toMatchObject({
    statusCode: 504,
  })
  await control({ failAfterWrite: { path, status: 504 } })
  await api.once(() => repository.updateOrderStatus('7100', 'CONFIRMED', { note: ' متوفر ' }))
  const { statusHistory } = await repository.getMerchantOrderDetail('7100')
  expect(statusHistory).toMatchObject([{ status: 'PENDING' }, { status: 'CONFIRMED', note: 'متوفر' }])
})

test.each([
  [{ status: 'COMPLETED', paymentStatus: 'PAID' }, 95],
  [{ status: 'COMPLETED', paymentStatus: 'PAID', refundedAmount: 40 }, 55],
  [{ status: 'COMPLETED', paymentStatus: 'REFUNDED' }, 0],
  [{ status: 'REJECTED', paymentStatus: 'CANCELLED' }, 0],
])('of an order %j the store earns %s', (own, net) =>
  expect(earnedNet(read({ subtotal: 100, deliveryFee: 20, discount: 5, ...own }))).toBe(net),
)

test('with one of three parts, a third of the discount that the platform pays goes back', () => {
  const order = read({ subtotal: 7500, discount: 750, finance: { platformDiscountShare: 750 }, refundedAmount: 2250 })
  expect([platformPaysOf(order), earnedNet(order)]).toEqual([500, 5000])
})

test('an employee gets the orders of their branch, and may not move them without the right', async () => {
  const repository = new MerchantOrdersRepository((await testMarket().signIn('merchantViewer')).api)
  const orders = await repository.getMerchantOrders()
  expect(new Set(orders.map(order => order.branchId))).toEqual(new Set(['111']))
  await expect(repository.updateOrderStatus(orders[0]?.id ?? '', 'CONFIRMED')).rejects.toMatchObject({
    statusCode: 403,
  })
})
