import { expect, test } from 'vitest'
import type { ApiClient } from '@/core/http/api-client'
import { searchFor, searchTextOf } from '@/core/search/row-search'
import { signedInAs, testMarket } from '@/data/sandbox.fixture'
import { AdminProduct } from '../products/admin-product'
import { providerChoices } from '../products/provider-choices'
import { AdminOrder } from './admin-order'
import { AdminOrdersRepository } from './admin-orders-repository'
import {
  filteredOrders,
  filteredProducts,
  noGoodsFilters,
  orderSearchFields,
  productSearchFields,
} from './goods-filters'
import { unpaidWarning } from './order-payment'

const returned = { status: 'RETURN_REQUESTED', refunded: 0 }

const branches = [
  { id: 'B4', name: 'حدة' },
  { id: 'B5', name: 'كريتر', city: 'عدن' },
]
const stores = [
  { publicId: 'O7', id: 7, name: 'الأمل', city: { nameAr: 'صنعاء' }, branches: { data: branches } },
  { id: 17, name: 'النور', type: 'ورشة سيارات', address: { city: 'تعز' } },
  { name: 'بلا معرف', branches },
]

test('a store gives a choice for each branch, which inherits its place', () => {
  expect(providerChoices(stores).map(choice => [choice.key, choice.dropdownLabel])).toEqual([
    ['O7::B4', 'الأمل • متجر / صنعاء / حدة'],
    ['O7::B5', 'الأمل • متجر / عدن / كريتر'],
    ['17::النور', 'النور • ورشة / تعز / النور'],
  ])
})

test.each([
  [{ city: 'عدن' }, ['1']],
  // Record 17 names no provider, and does not belong to store 17.
  [{ city: 'تعز' }, ['2']],
  [{ providerType: 'WORKSHOP' }, ['2']],
  [{ provider: 'O7' }, ['1']],
  [{ provider: 'O7', branch: 'حدة' }, []],
])('the filter %j', (chosen, ids) => {
  const rows = [{ id: 1, store: { publicId: 'O7' }, branchId: 'B5' }, { id: 2, organization_id: 17 }, { id: 17 }]
  const filters = { ...noGoodsFilters, ...chosen }
  expect(filteredOrders(rows.map(AdminOrder.fromMap), stores, filters).map(row => row.id)).toEqual(ids)
  expect(filteredProducts(rows.map(AdminProduct.fromMap), stores, filters).map(row => row.id)).toEqual(ids)
})

test('search finds what its hints promise', () => {
  const buyer = { full_name: 'أحمد ناصر', phone: '+967733000111' }
  const order = AdminOrder.fromMap({ orderNumber: '1041', code: 'X', notes: 'عاجل', status: 'cancelled', buyer })
  const product = AdminProduct.fromMap({ sku: 'BR-1', categoryName: 'فرامل', brandName: 'Zed', oemNumber: '04465-0K' })
  const text = searchTextOf([...orderSearchFields(order), ...productSearchFields(product)])
  const queries = ['#1041', '١٠٤١', 'ناصر احمد', '0733000111', '00967 733', 'ملغي', 'عاجل', 'zed', '04465-0k', 'سالم']
  expect(queries.filter(query => !searchFor(query)?.(text))).toEqual(['سالم'])
})

test('a step whose answer is lost is read back, and a refused one stays refused', async () => {
  const { api, control } = await signedInAs('admin')
  const orders = new AdminOrdersRepository(api)
  await control({ failAfterWrite: { path: '/admin/orders/*', status: 504 } })
  await orders.updateOrderStatus('7094', 'PROCESSING')
  await expect(
    orders.updateOrderStatus('7094', 'PENDING', '', { status: 'PROCESSING', refunded: 0 }),
  ).rejects.toMatchObject({
    statusCode: 409,
  })
})

test.each([
  ['a part of it, though the answer is lost', '6169', {}, { status: 'DELIVERED', message: '' }],
  [
    'all of it, to a bank',
    '7088',
    { refundMethod: 'BANK_TRANSFER', contactNote: 'بنك عدن 3001' },
    {
      status: 'RETURN_REQUESTED',
      message: 'أحيل المبلغ إلى المالية لتحوّله إلى حساب العميل',
    },
  ],
])('an order is paid back as the server says: %s', async (_case, id, wish, outcome) => {
  const market = testMarket()
  const office = await market.signIn('admin')
  const customer = await market.signIn((await office.call('GET', `/admin/orders/${id}`)).data.customerPhone)
  const { items } = (await customer.call('GET', `/orders/${id}`)).data
  const sent = { reason: 'لا يوجد بها كسر', items: [{ orderItemId: items[0].id, quantity: 1 }], ...wish }
  expect(await customer.call('POST', `/orders/${id}/return-request`, sent)).toMatchObject({ status: 201 })
  if (!('refundMethod' in wish)) await market.control({ failAfterWrite: { path: '/admin/orders/*', status: 504 } })
  const orders = new AdminOrdersRepository(office.api)
  expect(await orders.updateOrderStatus(id, 'REFUNDED', '', returned)).toEqual(outcome)
})

test('what went back before does not pass for what never left the office', async () => {
  const market = testMarket()
  const [office, store] = [await market.signIn('admin'), await market.signIn('merchantOwner')]
  const customer = await market.signIn((await office.call('GET', '/admin/orders/6168')).data.customerPhone)
  const { items } = (await customer.call('GET', '/orders/6168')).data
  const giveBack = async (item: { id: number }) => {
    const sent = { reason: 'لا يوجد بها كسر', items: [{ orderItemId: item.id, quantity: 1 }] }
    return (await customer.call('POST', '/orders/6168/return-request', sent)).data.publicId
  }
  const orders = new AdminOrdersRepository(office.api)
  await giveBack(items[0])
  await orders.updateOrderStatus('6168', 'REFUNDED')

  const second = await giveBack(items[1])
  const seen = await orders.orderDetail('6168')
  expect(seen).toMatchObject({ status: 'RETURN_REQUESTED', refunded: expect.any(Number) })
  await store.call('PATCH', `/merchant/returns/${second}/decision`, { decision: 'REJECTED', note: 'مستعملة' })
  await market.control({ fail: { path: '/admin/orders/*', method: 'PATCH', status: 504 } })
  await expect(orders.updateOrderStatus('6168', 'REFUNDED', '', seen)).rejects.toThrow('تغيّرت حالة الطلب')
})

test('a server that answers with its envelope alone is taken at its word', async () => {
  const api = { patch: async () => ({ data: { status: 'success', message: 'OK' } }) } as unknown as ApiClient
  expect(await new AdminOrdersRepository(api).updateOrderStatus('7', 'CONFIRMED')).toEqual({
    status: 'CONFIRMED',
    message: '',
  })
})

test.each([
  ['BANK_TRANSFER', 'PENDING', 'CONFIRMED', 'لم يدفع'],
  ['BANK_TRANSFER', 'REJECTED', 'DELIVERED', 'لم يدفع'],
  ['BANK_TRANSFER', 'PENDING_REVIEW', 'CONFIRMED', 'لم تؤكد المالية'],
  ['BANK_TRANSFER', 'PENDING', 'CANCELLED', ''],
  ['BANK_TRANSFER', 'CONFIRMED', 'CONFIRMED', ''],
  ['CASH_ON_DELIVERY', 'PENDING_COD', 'DELIVERED', 'يُسجَّل بذلك أن العميل دفع 5600'],
  ['CASH_ON_DELIVERY', 'PENDING_COD', 'CONFIRMED', ''],
  ['CASH_ON_DELIVERY', 'PAID', 'DELIVERED', ''],
  ['', '', 'CONFIRMED', ''],
])('%s %s on to %s: "%s"', (paymentMethod, paymentStatus, status, warning) => {
  const asked = unpaidWarning(AdminOrder.fromMap({ id: 1, total: 5600, paymentMethod, paymentStatus }), status)
  expect(asked.slice(0, warning.length || 99)).toBe(warning)
})
