import { firstDate, firstMaps, firstText, type JsonMap } from '@/core/read/read'
import { firstCount } from '@/core/read/records'
import { lookUp } from '@/core/texts/labels'

export const movementTitles = {
  RECEIPT: 'استلام مخزون',
  ISSUE: 'صرف لأمر صيانة',
  RETURN: 'إرجاع من أمر صيانة',
  ADJUSTMENT: 'تسوية جرد',
  DAMAGED: 'تسجيل تالف',
}
export type MovementType = keyof typeof movementTitles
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

interface SentMovement {
  /** A transfer has none of its own. */
  type?: MovementType
  quantity: number
  note: string
  /** The maintenance order that it was for, under its identifier and its code. */
  order?: readonly string[]
}

/** Movements have no identifier of their own. */
const idOf = ({ createdAt, before, after }: StockMovement) => [createdAt?.toISOString(), before, after].join(' ')

export const movementsOf = ({ movements }: StockItem) => movements.map(one => ({ ...one, id: idOf(one) }))

export const movementLabel = ({ type, quantity, reason }: StockMovement) =>
  [lookUp(movementTitles, type) ?? 'حركة', Math.abs(quantity), reason].filter(Boolean).join(' ')

/** Whether a movement is the one that was sent. */
export const isSameMovement =
  ({ type, quantity, note, order }: SentMovement) =>
  ({ before, after, reference, reason, ...made }: StockMovement) => {
    const change = type === 'RECEIPT' || type === 'RETURN' ? quantity : -quantity
    // An unknown word may be the server's own for a transfer.
    const isOfType = made.type === (type ?? 'ADJUSTMENT') || !lookUp(movementTitles, made.type)
    const isAsMany = type === 'ADJUSTMENT' ? after === quantity : after - before === change
    const isForOrder = !order || !reference || order.includes(reference)
    // The server words the reason of a transfer that was given none.
    const hasNote = note ? reason.includes(note) : !type || !reason
    return isOfType && isAsMany && isForOrder && hasNote
  }
