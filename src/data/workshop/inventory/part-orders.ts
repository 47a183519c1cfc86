import { mostListed } from '@/data/maintenance/most-listed'
import { isOver, type MaintenanceOrder, partsHeld } from '@/data/maintenance/orders/maintenance-order'
import { maintenanceOrdersRepository as repository } from '@/data/maintenance/orders/maintenance-repository'
import { workshopExtendedRepository } from '../sections/extended-repository'
import { workshopInventoryRepository } from './inventory-repository'
import type { StockItem } from './stock-item'

type OrderMovement = 'ISSUE' | 'RETURN'

/** The latest of the item's branch, and those beyond the list's end that this movement may be for. */
export async function ordersAt(type: OrderMovement, item: Pick<StockItem, 'id' | 'branchId'>) {
  const orders = await repository.workshopOrdersWith(['APPROVED', 'IN_PROGRESS'], item.branchId)
  if (orders.length < mostListed) return orders
  const older =
    type === 'RETURN' ? await ordersHolding(item, orders) : await backUnderWarranty(item.branchId).catch(() => [])
  return [...new Map([...orders, ...older].map(order => [order.id, order])).values()]
}

/** They stand as delivered, so no state finds those that are older than the list. */
async function backUnderWarranty(branchId: string) {
  const { items } = await workshopExtendedRepository.warranties({ branchId })
  return Promise.all(items.filter(one => one.isReworkOpen).map(one => repository.workshopOrder(one.id)))
}

/** So many are searched for one by one. */
const mostSought = 20

/** Of repairs that ended long ago only the part's own history tells, the latest first. */
async function ordersHolding({ id, branchId }: Pick<StockItem, 'id' | 'branchId'>, known: MaintenanceOrder[]) {
  const { movements } = await workshopInventoryRepository.inventoryItem(id)
  const balances = new Map<string, number>()
  for (const { reference, quantity } of movements) balances.set(reference, (balances.get(reference) ?? 0) + quantity)
  const isCalled = (code: string) => (order: MaintenanceOrder) => [order.id, order.code].includes(code)
  const sought = [...balances].flatMap(([code, balance]) =>
    code && balance < 0 && !known.some(isCalled(code)) ? code : [],
  )
  // Whoever keeps the stock may search the repairs, but not open one.
  const found = sought
    .slice(0, mostSought)
    .map(async code => (await repository.workshopOrders({ branchId, query: code })).filter(isCalled(code)))
  return (await Promise.all(found)).flat()
}

/** A delivered car takes parts again only while it is back under its warranty. */
function takesParts(order: MaintenanceOrder) {
  if (!isOver(order)) return true
  const rework = order.timeline.findLast(({ eventCode }) => ['WARRANTY_REOPENED', 'REWORK_CLOSED'].includes(eventCode))
  return order.status === 'DELIVERED' && rework?.eventCode === 'WARRANTY_REOPENED'
}

/** The orders that a part can be issued to, or given back from; cars in the workshop first. */
export function ordersFor(type: OrderMovement, item: Pick<StockItem, 'name'>, orders: MaintenanceOrder[]) {
  const fitting = orders.filter(order =>
    type === 'ISSUE' ? takesParts(order) : (partsHeld(order).get(item.name) ?? 0) > 0,
  )
  return fitting.sort((one, other) => Number(isOver(one)) - Number(isOver(other)))
}
