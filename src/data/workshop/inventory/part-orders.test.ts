import { expect, test } from 'vitest'
import { MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { ordersFor } from './part-orders'

const usage = (type: string, quantity: number) => ({ type, quantity, productName: 'فلتر' })
const orders = [
  { id: 'delivered', status: 'DELIVERED' },
  {
    id: 'reopened',
    status: 'DELIVERED',
    timeline: [{ eventCode: 'WARRANTY_REOPENED' }],
    partsUsage: [usage('ISSUE', 1)],
  },
  { id: 'mended', status: 'DELIVERED', timeline: [{ eventCode: 'WARRANTY_REOPENED' }, { eventCode: 'REWORK_CLOSED' }] },
  { id: 'cancelled', status: 'CANCELLED', partsUsage: [usage('ISSUE', 2), usage('RETURN', 1)] },
  { id: 'open', status: 'IN_PROGRESS', partsUsage: [usage('ISSUE', 2), usage('RETURN', 2)] },
]

test.each([
  ['ISSUE', ['open', 'reopened']],
  ['RETURN', ['reopened', 'cancelled']],
] as const)('the orders for a part’s %s', (type, ids) => {
  const offered = ordersFor(type, { name: 'فلتر' }, orders.map(MaintenanceOrder.fromMap))
  expect(offered.map(one => one.id)).toEqual(ids)
})
