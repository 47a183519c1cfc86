import { expect, test, vi } from 'vitest'
import { MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { maintenanceOrdersRepository } from '@/data/maintenance/orders/maintenance-repository'
import { workshopExtendedRepository } from '../sections/extended-repository'
import { WorkshopWarranty } from '../sections/section-records'
import { workshopInventoryRepository } from './inventory-repository'
import { ordersAt, ordersFor } from './part-orders'
import { StockItem } from './stock-item'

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

test('a car that has waited for its part while a hundred others came is offered it, once, and one back under its warranty', async () => {
  const order = (id: number, status: string) => MaintenanceOrder.fromMap({ id, status })
  const delivered = Array.from({ length: 99 }, (_, id) => order(id, 'DELIVERED'))
  const [recent, old] = [order(99, 'IN_PROGRESS'), order(100, 'IN_PROGRESS')]
  vi.spyOn(maintenanceOrdersRepository, 'workshopOrders').mockImplementation(async ({ status } = {}) =>
    status ? [recent, old].filter(one => one.status === status) : [...delivered, recent],
  )
  const back = MaintenanceOrder.fromMap({ ...orders[1], id: 101 })
  const items = [{ id: 101, rework: { status: 'OPEN' } }, { id: 102 }].map(WorkshopWarranty.fromMap)
  vi.spyOn(workshopExtendedRepository, 'warranties').mockResolvedValue({ summary: [], items })
  vi.spyOn(maintenanceOrdersRepository, 'workshopOrder').mockResolvedValue(back)
  const item = { id: '4', name: 'فلتر', branchId: '211' }
  expect(ordersFor('ISSUE', item, await ordersAt('ISSUE', item))).toEqual([recent, old, back])
})

test('a part comes back from a repair that ended before the last hundred, but only what is still with it', async () => {
  const ended = (id: number, code = `MO-${id}`) =>
    MaintenanceOrder.fromMap({ id, code, status: 'DELIVERED', partsUsage: [usage('ISSUE', 2)] })
  const latest = Array.from({ length: 100 }, (_, id) => ended(id))
  const old = ended(400)
  const search = vi
    .spyOn(maintenanceOrdersRepository, 'workshopOrders')
    .mockImplementation(async ({ status, query } = {}) =>
      query ? [ended(500, `${query}0`), old].filter(one => one.code.includes(query)) : status ? [] : latest,
    )
  const moved = (referenceId: string, quantity: number) => ({ referenceId, quantity })
  const movements = [moved('MO-400', -2), moved('', -9), moved('MO-401', 1), moved('MO-401', -1), moved('MO-7', -2)]
  vi.spyOn(workshopInventoryRepository, 'inventoryItem').mockResolvedValue(StockItem.fromMap({ movements }))
  const item = { id: '4', name: 'فلتر', branchId: '211' }
  expect(ordersFor('RETURN', item, await ordersAt('RETURN', item)).slice(100)).toEqual([old])
  expect(search.mock.calls.flatMap(([filters]) => filters?.query ?? [])).toEqual(['MO-400'])
})
