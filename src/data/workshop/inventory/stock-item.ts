import { firstDate, firstMaps, firstText, type JsonMap } from '@/core/read/read'
import { firstCount } from '@/core/read/records'

export type MovementType = 'RECEIPT' | 'ISSUE' | 'RETURN' | 'ADJUSTMENT' | 'DAMAGED'
export type StockItem = ReturnType<typeof readItem>
export type StockMovement = ReturnType<typeof readMovement>

const readMovement = (movement: JsonMap) => ({
  type: firstText(movement, 'movementType'),
  /** Negative when stock left. */
  quantity: firstCount(movement, 'quantity'),
  before: firstCount(movement, 'quantityBefore'),
  after: firstCount(movement, 'quantityAfter'),
  reason: firstText(movement, 'reason'),
  reference: firstText(movement, 'referenceId'),
  createdAt: firstDate(movement, 'createdAt'),
})

const readItem = (item: JsonMap) => ({
  id: firstText(item, 'id'),
  name: firstText(item, 'name'),
  branchId: firstText(item, 'branchId'),
  branchName: firstText(item, 'branchName'),
  sku: firstText(item, 'sku'),
  brand: firstText(item, 'brand'),
  status: firstText(item, 'status'),
  usable: firstCount(item, 'usableQuantity'),
  /** What is on the shelf, the reserved pieces too. */
  balance: firstCount(item, 'availableQuantity'),
  reserved: firstCount(item, 'reservedQuantity'),
  reorderLevel: firstCount(item, 'reorderLevel'),
  movements: firstMaps(item, 'recentMovements', 'movements').map(readMovement),
})

export const StockItem = { fromMap: readItem }

export const isEmptied = (item: StockItem) => item.balance === 0 && item.reserved === 0

export function balanceAfter(item: StockItem, type: MovementType, quantity: number) {
  if (type === 'ADJUSTMENT') return quantity
  return item.balance + (type === 'RECEIPT' || type === 'RETURN' ? quantity : -quantity)
}

/** Whether a movement has been written since `seen` was loaded that took its balance to `after`. */
export function hasMoved(seen: StockItem, now: StockItem, after: number) {
  const lastSeen = Math.max(0, ...seen.movements.map(one => one.createdAt?.getTime() ?? 0))
  return now.movements.some(
    one => (one.createdAt?.getTime() ?? 0) > lastSeen && one.before === seen.balance && one.after === after,
  )
}
