import { expect, test } from 'vitest'
import { CancellationOptions, refundText } from './order-cancellation'
import { friendlyDate } from './order-date'
import { OrderDetail } from './order-detail'
import { cardLabels, detailLabels, paymentCollectionLabel, trackingLabels } from './order-labels'
import { productReviews, ReviewOptions } from './order-review'
import { OrderSummaryModel } from './order-summary'
import { activeFilterCount, noFilters, visibleOrders } from './visible-orders'
import { plainStepNote, writtenNote } from './written-note'

test.each([
  [
    {},
    { orderNumber: 'طلب', total: 0, currency: 'YER', progress: 0, canCancel: false, canTrack: true, shipment: null },
  ],
  [
    { items: [{ quantity: 2, unitPrice: '50' }, { lineTotal: 30 }], deliveryFee: 10, discount_amount: 200 },
    { subtotal: 130, discount: 200, total: 0 },
  ],
  [
    { total: 0, invoices: [{ totalAmount: '75' }], subtotal: -1 },
    { total: 75, subtotal: 0 },
  ],
  [
    { status: 'DELIVERED', journey: { canTrack: 'true' } },
    { progress: 100, canTrack: false, canRequestReturn: true },
  ],
  [
    { status: 'confirmed', journey: { progress: 62.9 } },
    { progress: 62, canCancel: true },
  ],
  [
    { status: 'PENDING', journey: { canCancel: false, progress: '150' } },
    { progress: 100, canCancel: false },
  ],
  [{ partialProposals: [{ status: 'pending_customer' }] }, { pendingPartialProposal: null }],
  [{ customerAddress: { address_line_1: 'حدة' } }, { deliveryAddress: 'حدة' }],
  [{ shipment: 'x' }, { shipment: { status: '', driverName: '' } }],
  [
    { status: 'PENDING', paymentStatus: 'REJECTED' },
    { awaitsPayment: true, isPaid: false },
  ],
])('the order %j', (order, expected) => expect(OrderDetail.fromMap(order)).toMatchObject(expected))

test.each([
  [{ paymentMethod: ' cod ', fulfillmentMethod: 'DELIVERY' }, 'نقدًا عند التوصيل'],
  [
    { paymentStatus: 'PENDING_COD', customerNote: 'x - تحويل بنكي أو محفظة وقت الاستلام' },
    'تحويل بنكي/محفظة عند الاستلام من الفرع',
  ],
  [{ paymentMethod: 'bank_transfer' }, 'تحويل بنكي/محفظة خارجية'],
  [{ paymentMethod: 'Barter' }, 'Barter'],
])('%j is paid by %s', (order, label) => expect(paymentCollectionLabel(OrderDetail.fromMap(order))).toBe(label))

test('codes are told in the words of the page, unknown ones as they came', () => {
  expect(['PENDING', 'in_transit', ''].map(cardLabels.status)).toEqual(['بانتظار التأكيد', 'in_transit', 'غير محددة'])
  expect(['APPROVED', '', 'partially_paid'].map(cardLabels.payment)).toEqual(['مدفوع', 'غير مدفوع', 'partially_paid'])
  expect(detailLabels.payment('PENDING_COD')).toBe('سيتم التحصيل عند الاستلام')
  expect(trackingLabels.status('READY_FOR_PICKUP', true)).toBe('جاهز للاستلام')
  expect(trackingLabels.status('READY_FOR_PICKUP', false)).toContain('الموصل')
})

test.each([
  ['2026-05-01 13:05', '2026-05-01 13:05'],
  [new Date(2026, 4, 1, 13, 5).toISOString(), '2026-05-01 13:05'],
  ['2026-05-01', '2026-05-01'],
  ['قبل يومين تقريبًا', 'قبل يومين تقريبًا'],
  [' ', 'غير محدد'],
])('the time %j is written %s', (text, written) => expect(friendlyDate(text)).toBe(written))

const orders = [
  { id: 'a', orderNumber: 'ABC-17', status: 'PENDING', createdAt: '2026-05-01T00:00:00' },
  { id: 'b', status: 'DELIVERED', paymentStatus: 'CONFIRMED', createdAt: '2026-05-02T23:59:00' },
  { id: 'c', status: 'PREPARING', paymentStatus: 'PENDING_COD', fulfillmentMethod: 'delivery' },
  { id: 'd', status: 'CANCELLED', paymentStatus: 'PAID', items: [{ productName: 'فحمات' }], createdAt: '2026-05-03' },
].map(OrderSummaryModel.fromMap)

test.each([
  [{ tab: 'current' }, 'ac'],
  [{ tab: 'history' }, 'bd'],
  [{ payment: 'PAID' }, 'bd'],
  [{ payment: 'UNPAID' }, 'ac'],
  [{ fulfillment: 'DELIVERY' }, 'c'],
  [{ range: { from: '2026-05-02', to: '2026-05-02' } }, 'bc'],
  [{ range: { from: '2026-05-02', to: '' } }, 'bcd'],
  [{ search: ' abc ' }, 'a'],
  [{ search: 'abc-١٧' }, 'a'],
  [{ search: '\u2068ABC-17\u2069' }, 'a'],
  [{ search: 'deliv' }, 'b'],
  [{ search: 'فحمات' }, 'd'],
  [{ search: 'تم التسليم' }, ''],
] as const)('%j leaves the orders %s', ({ ...wish }, left) => {
  const { tab = 'all', search = '', ...filters } = wish as { tab?: 'all'; search?: string }
  const seen = visibleOrders(orders, { tab, search, filters: { ...noFilters, ...filters } })
  expect(seen.map(order => order.id).join('')).toBe(left)
})

test('a range counts as one filter, however many of its ends are set', () => {
  const count = (range: { from: string; to: string }) => activeFilterCount({ ...noFilters, payment: 'PAID', range })
  expect([count({ from: '', to: '' }), count({ from: '', to: '2026-05-02' })]).toEqual([1, 2])
})

test('what a cancellation offers and what becomes of the money', () => {
  const usual = CancellationOptions.fromMap({ canCancel: 'TRUE', reasons: [], total: 'x' })
  expect(usual).toMatchObject({ canCancel: true, merchantName: 'المتجر', total: 0 })
  expect([usual.reasons.length, usual.policies.length]).toEqual([6, 3])
  const own = CancellationOptions.fromMap({ reasons: [{ code: 'LATE' }, 'x'], policies: ['سياسة'] })
  expect(own.reasons).toEqual([
    { code: 'LATE', label: 'سبب آخر' },
    { code: 'OTHER', label: 'سبب آخر' },
  ])
  for (const paid of ['paid', 'CONFIRMED', 'APPROVED', 'CAPTURED'])
    expect(refundText(paid)).toContain('يُعاد إليك ما دفعته')
  expect(refundText('PENDING_REVIEW')).toContain('مراجعة')
  expect(refundText('')).toContain('لا يوجد مبلغ مدفوع')
})

test('a review tells the same of every part that it knows', () => {
  const { canReview, items } = ReviewOptions.fromMap({
    canReview: 'true',
    items: [{ id: '7', productId: 3.9, quantity: '2.7' }, { orderItemId: 'x' }],
  })
  expect(canReview).toBe(false)
  expect(items[0]).toMatchObject({ title: 'قطعة', quantity: 1 })
  expect(productReviews(items, 4, ' جيدة ')).toEqual([
    { productId: 3, orderItemId: 7, rating: 4, comment: 'جيدة' },
    { rating: 4, comment: 'جيدة' },
  ])
  expect(productReviews(items, 4, ' ')[1]).toEqual({ rating: 4 })
})

test('a note is shown without what the app added to it', () => {
  const written = 'العنوان: المنزل - حدة\nاتصل قبل الوصول'
  for (const line of [
    'طريقة التحصيل عند الاستلام: نقدًا للموصل وقت التوصيل.',
    'طريقة الدفع: تحويل مسبق إلى بنك الوادي • 1002 مع سند مرفق.',
    plainStepNote,
    'Updated by admin',
    'تم اعتماد إثبات الدفع من صفحة إدارة المدفوعات',
  ])
    expect(writtenNote(written.replace('\n', `\n${line}\n`))).toBe(written)
})
