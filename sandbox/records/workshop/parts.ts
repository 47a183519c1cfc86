/*
 * Keeps the stock of parts in each workshop branch, together with the history that explains every
 * balance. Changes of balance go through `move`, which checks the stock, records the movement and
 * then updates the number. The exported functions validate what was sent and translate it into one
 * or two such moves. Issues and returns are also written into the repair they belong to, so shelf
 * and repair tell the same story.
 */
import { products } from '../../seed/catalog/products'
import type { Access } from '../../server/access'
import { addLongList, longListLength } from '../../server/long-lists'
import { invalid, refuse, textOf } from '../../server/reply'
import { days, fromNow, nextId, perWorld, type World } from '../../server/world'
import { repairAmong, repairsSeenBy } from '../maintenance/books'
import { isUnderWay } from '../maintenance/repair'
import { noteInRepair } from '../maintenance/repair-steps'
import type { Sent } from '../organizations/sent'

interface PartMovement {
  movementType: string
  quantity: number
  quantityBefore: number
  quantityAfter: number
  reason: string
  /**
   * The `publicId` of the repair for an issue or a return, empty for the other movements.
   */
  referenceId: string
  createdAt: string
}

/** One product on the shelf of one workshop branch. It is never offered in the market. */
export interface Part {
  id: number
  organizationId: number
  branchId: number
  productId: number
  balance: number
  /**
   * The share of `balance` that is spoken for. `move` refuses to let the balance fall below it.
   */
  reserved: number
  reorderLevel: number
  /** The newest first. */
  movements: PartMovement[]
}

type Shelf = Pick<Part, 'organizationId' | 'branchId' | 'productId'>
type Cause = Pick<PartMovement, 'movementType' | 'reason'> & Partial<Pick<PartMovement, 'referenceId' | 'createdAt'>>

const newPart = (id: number, shelf: Shelf): Part => ({
  ...shelf,
  id,
  balance: 0,
  reserved: 0,
  reorderLevel: 2,
  movements: [],
})

/**
 * The one place where a balance changes; `quantity` is signed. With balance 12 and reserved 2, -10
 * passes and leaves 2, while -11 is refused before anything is written.
 */
function move(world: World, part: Part, quantity: number, cause: Cause) {
  if (part.balance + quantity < part.reserved) refuse(409, 'INSUFFICIENT_STOCK', 'الكمية المتاحة في الفرع لا تكفي')
  const balances = { quantityBefore: part.balance, quantityAfter: part.balance + quantity }
  // The order of the spreads matters: a cause may replace the empty reference and the present
  // time, but not the computed balances or the quantity.
  part.movements.unshift({ referenceId: '', createdAt: world.now().toISOString(), ...cause, ...balances, quantity })
  part.balance += quantity
}

function seededPart(world: World, id: number, branchId: number, received: number, used: number, reserved = 0) {
  const productId = [...products(world).keys()][id % products(world).size] ?? 0
  const part = newPart(id, { organizationId: 21, branchId, productId })
  move(world, part, received, { movementType: 'RECEIPT', reason: 'رصيد افتتاحي', createdAt: fromNow(world, -days(30)) })
  if (used)
    move(world, part, -used, { movementType: 'ADJUSTMENT', reason: 'جرد الشهر', createdAt: fromNow(world, -days(4)) })
  // The reservation is set after the moves, which run with nothing reserved. Part 1 receives 20,
  // uses 8 and ends with 12, of which 2 are reserved.
  return { ...part, reserved }
}

export const parts = perWorld(world => [
  seededPart(world, 1, 211, 20, 8, 2),
  seededPart(world, 2, 211, 10, 8),
  seededPart(world, 3, 211, 4, 4),
  seededPart(world, 4, 211, 30, 0),
  seededPart(world, 5, 212, 6, 1),
])

addLongList(world => {
  // `n % 21` stays between 0 and 20, so the used amount never exceeds the 20 received and `move`
  // does not refuse.
  for (let n = 0; n < longListLength; n++) parts(world).push(seededPart(world, 1_000_000 + n, 211, 20, n % 21))
})

export const productOf = (world: World, id: unknown) => products(world).get(Number(id))

export const partsSeenBy = (world: World, access: Access) =>
  parts(world).filter(one => one.organizationId === access.organization.id && access.sees(one.branchId))

/**
 * Takes whole numbers only and does not convert text: "5" is refused just like 1.5 or a value
 * under `least`.
 */
export function countIn(sent: Sent, field: string, least: number) {
  const value = sent[field]
  return typeof value === 'number' && Number.isInteger(value) && value >= least ? value : invalid('الكمية غير صحيحة')
}

const partOn = (world: World, { branchId, productId }: Shelf) =>
  parts(world).find(one => one.branchId === branchId && one.productId === productId)

function shelve(world: World, shelf: Shelf) {
  const part = newPart(nextId(world), shelf)
  parts(world).unshift(part)
  return part
}

export function addPart(world: World, access: Access, sent: Sent) {
  const shelf = {
    organizationId: access.organization.id,
    branchId: access.branch(sent.branchId, 'manage').id,
    productId: productOf(world, sent.productId)?.id ?? invalid('القطعة غير موجودة'),
  }
  // Both numbers are read before the part is shelved, so a refused request leaves no empty part
  // behind.
  const [quantity, reorderLevel] = [countIn(sent, 'quantity', 0), countIn(sent, 'reorderLevel', 0)]
  if (partOn(world, shelf)) refuse(409, 'ITEM_EXISTS', 'هذا الصنف موجود في مخزون الفرع بالفعل')
  const part = Object.assign(shelve(world, shelf), { reorderLevel })
  // A part may start at zero; it then has no opening movement.
  if (quantity) move(world, part, quantity, { movementType: 'RECEIPT', reason: textOf(sent.note) || 'رصيد افتتاحي' })
}

export function movePart(world: World, access: Access, part: Part, sent: Sent) {
  const type = textOf(sent.type)
  // For an adjustment the sent quantity is the counted stock, so zero is a valid count. The other
  // types send an amount to move, which must be at least 1.
  const quantity = countIn(sent, 'quantity', type === 'ADJUSTMENT' ? 0 : 1)
  const cause = { movementType: type, reason: textOf(sent.note) }
  if (type === 'RECEIPT') return move(world, part, quantity, cause)
  if (type === 'DAMAGED') return move(world, part, -quantity, cause)
  // Turns the count into a difference: a balance of 12 counted as 9 is recorded as -3.
  if (type === 'ADJUSTMENT') return move(world, part, quantity - part.balance, cause)
  if (type !== 'ISSUE' && type !== 'RETURN') return invalid('نوع الحركة غير صحيح')

  // The repair is looked up among those of the part's own branch, so stock cannot be booked to an
  // order of another branch.
  const ofBranch = repairsSeenBy(world, access).filter(one => one.booking.branchId === part.branchId)
  const repair = repairAmong(ofBranch, sent.serviceOrderId)
  // What the repair still holds of this part: 3 issued and 1 returned leave 2, so returning 3 is
  // refused.
  const issued = repair.partsUsage
    .filter(use => use.itemId === part.id)
    .reduce((sum, use) => sum + (use.type === 'ISSUE' ? use.quantity : -use.quantity), 0)
  if (type === 'RETURN' && quantity > issued) refuse(409, 'NOT_ISSUED', 'الكمية أكبر مما صُرف لهذا الأمر')
  // Only issuing needs open work or an open rework. Parts can still come back after the order has
  // ended.
  if (type === 'ISSUE' && !isUnderWay(repair) && repair.rework?.status !== 'OPEN')
    refuse(409, 'ORDER_CLOSED', 'لا يمكن الصرف لأمر صيانة منتهٍ')
  // This runs before the repair is touched, so a shortage of stock leaves the repair's usage and
  // notes as they were.
  move(world, part, type === 'ISSUE' ? -quantity : quantity, { ...cause, referenceId: repair.publicId })
  const productName = productOf(world, part.productId)?.nameAr ?? ''
  repair.partsUsage.push({ type, productName, quantity, createdAt: world.now().toISOString(), itemId: part.id })
  noteInRepair(world, repair, type === 'ISSUE' ? 'PARTS_ISSUED' : 'PARTS_RETURNED', access.person, productName)
}

export function transferPart(world: World, access: Access, part: Part, sent: Sent) {
  const [from, to] = [access.branch(part.branchId), access.branch(sent.targetBranchId)]
  if (from === to) invalid('اختر فرعًا آخر')
  const quantity = countIn(sent, 'quantity', 1)
  const note = textOf(sent.note)
  // The source gives up its stock first. If it has too little, the refusal comes before the target
  // branch gets a new shelf row.
  move(world, part, -quantity, { movementType: 'ADJUSTMENT', reason: note || `تحويل إلى ${to.name}` })
  const shelf = { organizationId: part.organizationId, productId: part.productId, branchId: to.id }
  const target = partOn(world, shelf) ?? shelve(world, shelf)
  move(world, target, quantity, { movementType: 'RECEIPT', reason: note || `تحويل من ${from.name}` })
}

export function removePart(world: World, part: Part) {
  if (part.balance || part.reserved) refuse(409, 'ITEM_HAS_STOCK', 'لا يمكن حذف صنف له رصيد')
  // `part` must be the very object in the list, since `indexOf` compares identity and a miss would
  // make `splice` take the last row.
  parts(world).splice(parts(world).indexOf(part), 1)
}
