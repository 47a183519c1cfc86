import { mostListed } from '@/data/maintenance/most-listed'
import { isOver, type MaintenanceOrder, partsHeld } from '@/data/maintenance/orders/maintenance-order'
import { maintenanceOrdersRepository as repository } from '@/data/maintenance/orders/maintenance-repository'
import { workshopExtendedRepository } from '../sections/extended-repository'
import type { StockItem } from './stock-item'

export async function ordersAt(branchId: string) {
  const orders = await repository.workshopOrdersWith(['APPROVED', 'IN_PROGRESS'], branchId)
  if (orders.length < mostListed) return orders
  const back = await backUnderWarranty(branchId).catch(() => [])
  return [...new Map([...orders, ...back].map(order => [order.id, order])).values()]
}

/** They stand as delivered, so no state finds those that are older than the list. */
async function backUnderWarranty(branchId: string) {
  const { items } = await workshopExtendedRepository.warranties({ branchId })
  return Promise.all(items.filter(one => one.isReworkOpen).map(one => repository.workshopOrder(one.id)))
}

/** A delivered car takes parts again only while it is back under its warranty. */
function takesParts(order: MaintenanceOrder) {
  if (!isOver(order)) return true
  const rework = order.timeline.findLast(({ eventCode }) => ['WARRANTY_REOPENED', 'REWORK_CLOSED'].includes(eventCode))
  return order.status === 'DELIVERED' && rework?.eventCode === 'WARRANTY_REOPENED'
}

/** The orders that a part can be issued to, or given back from; cars in the workshop first. */
export function ordersFor(type: 'ISSUE' | 'RETURN', item: Pick<StockItem, 'name'>, orders: MaintenanceOrder[]) {
  const fitting = orders.filter(order =>
    type === 'ISSUE' ? takesParts(order) : (partsHeld(order).get(item.name) ?? 0) > 0,
  )
  return fitting.sort((one, other) => Number(isOver(one)) - Number(isOver(other)))
}
