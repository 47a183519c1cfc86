import { expect, test } from 'vitest'
import { AdminOrder } from './admin-order'
import { openOrdersOf } from './open-orders'

test('what a customer and a store would leave behind, named by any of their identifiers', () => {
  const store = { organizationId: '11', organizationPublicId: 'org-11' }
  const orders = [
    { id: 1, status: 'CONFIRMED', customerPhone: '+967771000001', ...store, ...{ paymentStatus: 'PAID', total: 9000 } },
    { id: 4, status: 'PENDING', ...store, paymentStatus: 'UNPAID', total: 500 },
    { id: 2, status: 'RETURN_REQUESTED', customerPhone: '0771000001', organizationId: '12' },
    { id: 3, status: 'COMPLETED', customerPhone: '+967771000001', ...store },
  ].map(AdminOrder.fromMap)
  expect(openOrdersOf(orders, { phone: '771000001', stores: [] })).toEqual({ bought: 2, sold: 0, paid: 0 })
  for (const id of ['11', 'org-11'])
    expect(openOrdersOf(orders, { stores: [{ ids: [id], type: 'MERCHANT' }] })).toEqual({
      bought: 0,
      sold: 2,
      paid: 9000,
    })
})
