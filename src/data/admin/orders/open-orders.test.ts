import { expect, test } from 'vitest'
import { AdminOrder } from './admin-order'
import { openOrdersOf } from './open-orders'

test('what a customer and a store would leave behind, named by any of their identifiers', () => {
  const store = { organizationId: '11', organizationPublicId: 'org-11' }
  const orders = [
    { id: 1, status: 'PENDING', customerPhone: '+967771000001', ...store },
    { id: 2, status: 'RETURN_REQUESTED', customerPhone: '0771000001', organizationId: '12' },
    { id: 3, status: 'COMPLETED', customerPhone: '+967771000001', ...store },
  ].map(AdminOrder.fromMap)
  expect(openOrdersOf(orders, { phone: '771000001', stores: [] })).toEqual({ bought: 2, sold: 0 })
  for (const id of ['11', 'org-11'])
    expect(openOrdersOf(orders, { stores: [{ ids: [id] }] })).toEqual({ bought: 0, sold: 1 })
})
