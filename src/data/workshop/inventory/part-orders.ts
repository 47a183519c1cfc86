import type { MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { maintenanceOrdersRepository as repository } from '@/data/maintenance/orders/maintenance-repository'
import type { StockItem } from './stock-item'

/**
 * The branch's orders that parts may be for. A list ends after a hundred, and a car that has waited for its part for
 * weeks stands beyond them, so those in work are then asked for as well.
 */
export async function ordersAt(branchId: string) {
  const latest = await repository.workshopOrders({ branchId })
  if (latest.length < 100) return latest
  const inWork = await Promise.all(
    ['APPROVED', 'IN_PROGRESS'].map(status => repository.workshopOrders({ branchId, status })),
  )
  return [...new Map([...latest, ...inWork.flat()].map(order => [order.id, order])).values()]
}

const isOver = ({ status }: MaintenanceOrder) => status === 'DELIVERED' || status === 'CANCELLED'

/** A delivered car takes parts again only while it is back under its warranty. */
function takesParts(order: MaintenanceOrder) {
  if (!isOver(order)) return true
  const rework = order.timeline.findLast(({ eventCode }) => ['WARRANTY_REOPENED', 'REWORK_CLOSED'].includes(eventCode))
  return order.status === 'DELIVERED' && rework?.eventCode === 'WARRANTY_REOPENED'
}

/** How many of the part an order holds, as far as its list tells. */
const heldIn = ({ partsUsage }: MaintenanceOrder, { name }: Pick<StockItem, 'name'>) =>
  partsUsage
    .filter(one => one.productName === name)
    .reduce((sum, one) => sum + (one.isReturn ? -one.quantity : one.quantity), 0)

/** The orders that a part can be issued to, or given back from; cars in the workshop first. */
export function ordersFor(type: 'ISSUE' | 'RETURN', item: Pick<StockItem, 'name'>, orders: MaintenanceOrder[]) {
  const fitting = orders.filter(order => (type === 'ISSUE' ? takesParts(order) : heldIn(order, item) > 0))
  return fitting.sort((one, other) => Number(isOver(one)) - Number(isOver(other)))
}
