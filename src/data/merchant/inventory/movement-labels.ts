import { toCode } from '@/core/read/read'
import type { MerchantInventoryMovement as Movement } from './inventory-models'

/** In the order of the CSV export. */
export const movementKinds = {
  added: 'إضافة كمية',
  issued: 'صرف',
  damaged: 'تالف',
  counted: 'تسوية جرد',
  transferred: 'تحويل',
  sold: 'بيع / طلب مكتمل',
  other: 'حركة مخزون',
}
export type MovementKind = keyof typeof movementKinds

export const damageTypes = ['DAMAGED', 'DAMAGE', 'WASTE', 'SCRAP']

export const changeOf = ({ beforeQuantity: before, afterQuantity: after, quantity }: Movement) =>
  before === null || after === null ? quantity : after - before

export const changeText = (change: number) => (change > 0 ? `+${change}` : String(change))

export const isOfOrder = (movement: Movement) => toCode(movement.referenceType).includes('ORDER')

export function movementKindOf(movement: Movement): MovementKind {
  const is = (...types: string[]) => types.includes(toCode(movement.movementType))
  const says = (words: RegExp) => words.test(movement.note ?? '')
  const change = changeOf(movement)

  if (is('SALE', 'SELL', 'ORDER_DELIVERED', 'ORDER_SOLD') || says(/order delivered/i)) return 'sold'
  if (isOfOrder(movement) && change < 0) return 'sold'
  // What comes in may replace something damaged. "مختلف" (different) ends in the word for damage.
  if (is(...damageTypes) || (change <= 0 && says(/damage|waste|scrap|تالف|(?:^|[^خ])تلف/i))) return 'damaged'
  if (is('ISSUE', 'DEDUCT', 'DECREASE', 'OUT', 'STOCK_OUT')) return 'issued'
  if (is('ADD', 'INCREASE', 'IN', 'STOCK_IN', 'INITIAL_STOCK')) return 'added'
  if (is('TRANSFER', 'TRANSFER_OUT', 'TRANSFER_IN')) return 'transferred'
  if (is('STOCKTAKE')) return 'counted'
  if (is('ADJUSTMENT', 'INVENTORY_ADJUSTMENT') && says(/stocktake|stock adjusted|manual adjustment|جرد|تسوية/i))
    return 'counted'
  if (!change) return 'other'
  return change < 0 ? 'issued' : 'added'
}

const serverNotes = new Map([
  ['order delivered by merchant', 'تم خصم الكمية بعد تسليم الطلب'],
  ['order cancelled', 'تم إلغاء الطلب وإرجاع الكمية'],
  ['stock adjusted', 'تمت تسوية المخزون'],
  ['manual adjustment', 'تعديل يدوي على المخزون'],
])

export function movementNoteLabel(sent: string | null, kind: MovementKind) {
  const note = sent?.trim() ?? ''
  if (note.toLowerCase() === 'manual inventory update')
    return kind === 'issued' ? 'صرف يدوي من المخزون' : 'تحديث يدوي للمخزون'
  return serverNotes.get(note.toLowerCase()) ?? note
}

export function movementReferenceLabel(movement: Movement) {
  const id = movement.referenceId?.trim() ?? ''
  return id && isOfOrder(movement) ? `طلب رقم ${id}` : id
}

export const movementPerformer = (movement: Movement) => movement.actorName ?? 'النظام'

export const movementSignature = (productName: string, before: number | null, after: number | null) =>
  `${productName.trim().toLowerCase()}:${before ?? '-'}:${after ?? '-'}`

export const signatureOf = (movement: Movement) =>
  movementSignature(movement.productName, movement.beforeQuantity, movement.afterQuantity)

/**
 * A stocktake, and damage on a listing without a stock line, reach the server as a bare new quantity. What the person
 * typed is kept by the movement's signature while the page is open.
 */
export interface TypedNotes {
  damageNotes: ReadonlyMap<string, string>
  stocktakeNotes: ReadonlyMap<string, string>
}

/** A movement in the words of the list and of both exports. */
export function describeMovement(movement: Movement, { damageNotes, stocktakeNotes }: TypedNotes) {
  const damage = damageNotes.get(signatureOf(movement))
  const stocktake = stocktakeNotes.get(signatureOf(movement))
  const kind = damage ? 'damaged' : stocktake ? 'counted' : movementKindOf(movement)
  return {
    ...movement,
    kind,
    label: movementKinds[kind],
    change: changeOf(movement),
    note: damage ?? stocktake ?? movementNoteLabel(movement.note, kind),
    reference: movementReferenceLabel(movement),
    performer: movementPerformer(movement),
  }
}

export type DescribedMovement = ReturnType<typeof describeMovement>

/** From when to when they are. A server sends only the latest, so they say nothing of the days before. */
export function timesOf(movements: readonly Movement[]) {
  const times = movements.flatMap(one => one.createdAt ?? []).sort((one, other) => Number(one) - Number(other))
  return { from: times.at(0), to: times.at(-1) }
}

export const isStocktakeRecord = (movement: Movement, { stocktakeNotes }: TypedNotes) =>
  stocktakeNotes.has(signatureOf(movement)) ||
  toCode(movement.movementType).includes('STOCKTAKE') ||
  /stocktake|stock adjusted|manual adjustment|جرد/i.test(movement.note ?? '')
