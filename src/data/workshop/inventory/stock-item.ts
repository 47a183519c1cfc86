import { firstDate, firstMaps, firstText, type JsonMap } from '@/core/read/read'
import { firstCount } from '@/core/read/records'

const movementTypes = ['RECEIPT', 'ISSUE', 'RETURN', 'ADJUSTMENT', 'DAMAGED'] as const
export type MovementType = (typeof movementTypes)[number]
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

/** Movements have no identifier of their own. */
const idOf = ({ createdAt, before, after }: StockMovement) => [createdAt?.toISOString(), before, after].join(' ')

/** Those of an item that a sent one may have become. A transfer has no type of its own. */
export function movementsLike({ movements }: StockItem, quantity: number, note: string, type?: MovementType) {
  const change = type === 'RECEIPT' || type === 'RETURN' ? quantity : -quantity
  // A colleague may have moved just as many for another reason.
  const others = movementTypes.filter(one => type && one !== type) as string[]
  return movements
    .filter(one => !others.includes(one.type) && one.reason.includes(note))
    .filter(({ before, after }) => (type === 'ADJUSTMENT' ? after === quantity : after - before === change))
    .map(one => ({ id: idOf(one) }))
}
