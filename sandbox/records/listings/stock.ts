import { type Listing, listings } from '../../seed/catalog/products'
import { findOrganization } from '../../seed/providers/organizations'
import { invalid, refuse } from '../../server/reply'
import { nextId, type World } from '../../server/world'
import type { OrderLine } from '../orders/order'
import { type Act, announce, nextNumber, timeOf, tradeBooks } from '../trade'
import type { Movement } from './movement'

// A listing stores its free stock, `availableQuantity`. Merchants and administrators read and write the stock held:
// what is free, and what is reserved for orders that have not been handed over yet.

export const reservedOf = (world: World, listing: Listing) => tradeBooks(world).reserved.get(listing.id) ?? 0
export const heldOf = (world: World, listing: Listing) => reservedOf(world, listing) + listing.availableQuantity

/** The newest first. */
export const movements = (world: World) => [...tradeBooks(world).movements].reverse()

const listingWithId = (world: World, id: number) =>
  listings(world).find(one => one.id === id) ?? refuse(404, 'LISTING_NOT_FOUND', 'المنتج غير موجود')

/** Sets parts aside for an order; a quantity below zero frees them again. */
export function reserveStock(world: World, listingId: number, quantity: number) {
  const listing = listingWithId(world, listingId)
  tradeBooks(world).reserved.set(listingId, reservedOf(world, listing) + quantity)
  const wasPlenty = listing.availableQuantity > listing.lowStockThreshold
  listing.availableQuantity -= quantity
  if (!wasPlenty || listing.availableQuantity > listing.lowStockThreshold) return
  const owners = findOrganization(world, listing.organizationId)?.members.filter(one => one.role === 'owner')
  announce(world, owners, {
    category: 'INVENTORY',
    eventKey: 'INVENTORY_LOW_STOCK',
    title: 'مخزون منخفض',
    body: `${listing.title}: بقي ${listing.availableQuantity}`,
    data: { listing_id: listing.id },
  })
}

type Reference = [type: NonNullable<Movement['referenceType']>, id: string]

function writeMovement(
  world: World,
  listing: Listing,
  type: Movement['type'],
  change: number,
  act: Act,
  of?: Reference,
) {
  const after = heldOf(world, listing)
  listing.hasStockLine = true
  tradeBooks(world).movements.push({
    id: nextNumber(world, 'movement'),
    listingId: listing.id,
    organizationId: listing.organizationId,
    branchId: listing.branchId,
    productName: listing.title,
    type,
    change,
    before: after - change,
    after,
    referenceType: of?.[0] ?? null,
    referenceId: of?.[1] ?? null,
    note: act.note ?? '',
    byName: act.by?.name ?? 'النظام',
    createdAt: timeOf(world),
  })
}

/** Adds to the free stock or takes from it, and writes the movement. Reserved parts cannot be taken. */
export function changeStock(
  world: World,
  listing: Listing,
  type: Movement['type'],
  change: number,
  act: Act,
  of?: Reference,
) {
  const reserved = reservedOf(world, listing)
  if (!Number.isInteger(change)) invalid('أدخل الكمية بعدد صحيح')
  if (change < 0 && listing.availableQuantity + change < 0)
    refuse(
      400,
      'INSUFFICIENT_STOCK',
      `الكمية لا تكفي: المتاح ${listing.availableQuantity} والمحجوز للطلبات ${reserved}`,
    )
  // A count that found no difference is worth a line too.
  if (!change && !act.note) return
  listing.availableQuantity += change
  writeMovement(world, listing, type, change, act, of)
}

/** Reserved parts leave the branch. */
export function handOverStock(world: World, { listingId, quantity }: OrderLine, orderNumber: string, act: Act) {
  const listing = listingWithId(world, listingId)
  tradeBooks(world).reserved.set(listingId, reservedOf(world, listing) - quantity)
  listing.soldCount += quantity
  writeMovement(world, listing, 'SALE', -quantity, { ...act, note: '' }, ['ORDER', orderNumber])
}

/** Parts that a customer has sent back. Broken ones leave the stock again at once, and both movements are written. */
export function takeBackStock(
  world: World,
  listingId: number,
  quantity: number,
  { returnId, isSound }: { returnId: string; isSound: boolean },
  act: Act,
) {
  const listing = listingWithId(world, listingId)
  const of: Reference = ['RETURN', returnId]
  changeStock(world, listing, 'RETURN', quantity, { ...act, note: 'مرتجع' }, of)
  if (!isSound) changeStock(world, listing, 'DAMAGED', -quantity, { ...act, note: 'مرتجع لا يصلح للبيع' }, of)
}

/** The stock held is now this many, as counted or typed. */
export function setHeldStock(world: World, listing: Listing, held: number, act: Act) {
  changeStock(world, listing, 'ADJUSTMENT', held - heldOf(world, listing), act)
}

function expectQuantity(quantity: number) {
  if (!Number.isInteger(quantity) || quantity < 1) invalid('أدخل كمية أكبر من صفر')
}

/** The type is IN, OUT or DAMAGED. */
export function adjustStock(world: World, listing: Listing, type: string, quantity: number, act: Act) {
  if (type !== 'IN' && type !== 'OUT' && type !== 'DAMAGED') invalid('نوع الحركة غير معروف')
  expectQuantity(quantity)
  changeStock(world, listing, type, type === 'IN' ? quantity : -quantity, act)
}

/** Moves parts to the same product's listing in another branch, which is made if there is none. Gives that listing. */
export function transferStock(world: World, from: Listing, branchId: number, quantity: number, act: Act) {
  expectQuantity(quantity)
  if (branchId === from.branchId) refuse(400, 'SAME_BRANCH', 'اختر فرعًا غير فرع المنتج')
  if (!findOrganization(world, from.organizationId)?.branches.some(one => one.id === branchId))
    refuse(404, 'BRANCH_NOT_FOUND', 'الفرع غير موجود')
  const reference: Reference = ['TRANSFER', `TRF-${nextNumber(world, 'transfer')}`]
  changeStock(world, from, 'TRANSFER_OUT', -quantity, act, reference)
  const isTwin = (one: Listing) =>
    one.branchId === branchId &&
    one.productId === from.productId &&
    one.condition === from.condition &&
    one.status !== 'ARCHIVED'
  let to = listings(world).find(isTwin)
  if (!to) {
    const id = nextId(world)
    to = { ...from, id, publicId: `lst-${id}`, branchId, availableQuantity: 0, soldCount: 0, createdAt: timeOf(world) }
    listings(world).push(to)
  }
  changeStock(world, to, 'TRANSFER_IN', quantity, act, reference)
  return to
}
