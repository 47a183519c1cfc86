/*
 * Makes stock movements dated in the past, and rebuilds the figures of the whole movement list.
 * `seedStockWork` changes stock through the ordinary stock functions, each inside `asOf`;
 * `recountMovements` sorts what is in the books and derives before and after from the stock held
 * now. The recount has to follow whatever adds movements or changes stock, since it reads both as
 * they stand.
 */
import type { Movement } from '../../records/listings/movement'
import { adjustStock, changeStock, heldOf, transferStock } from '../../records/listings/stock'
import { type Act, asOf, nextNumber, tradeBooks } from '../../records/trade'
import { days, fromNow, type World } from '../../server/world'
import { type Listing, listings } from '../catalog/products'
import { cast, castId } from '../people'

const keeper = (note: string): Act => ({
  as: 'MERCHANT',
  by: { id: castId('merchantOwner'), name: cast.merchantOwner[1] },
  note,
})

/** Movements of every kind that a store makes by hand. */
export function seedStockWork(world: World) {
  // An id that is not among the listings is passed over without an error.
  const work = (daysAgo: number, id: number, change: (listing: Listing) => unknown) => {
    const listing = listings(world).find(one => one.id === id)
    if (listing) asOf(world, fromNow(world, -days(daysAgo)), () => change(listing))
  }
  work(33, 110, one => adjustStock(world, one, 'IN', 40, keeper('توريد من الوكيل')))
  work(24, 172, one => adjustStock(world, one, 'IN', 25, keeper('توريد من الوكيل')))
  work(16, 101, one => transferStock(world, one, 112, 4, keeper('تغطية طلبات فرع حدة')))
  work(11, 168, one => adjustStock(world, one, 'DAMAGED', 2, keeper('تالف: كسر أثناء التنزيل')))
  work(6, 122, one => changeStock(world, one, 'ADJUSTMENT', -1, keeper('تسوية جرد نهاية الشهر')))
  work(5, 110, one => changeStock(world, one, 'ADJUSTMENT', 0, keeper('جرد دوري')))
  work(2, 132, one => adjustStock(world, one, 'OUT', 3, keeper('بيع مباشر في الفرع')))
  work(0.2, 105, one => adjustStock(world, one, 'IN', 12, keeper('توريد من الوكيل')))
}

/**
 * Puts the movements in the order of time and counts them back from the stock held now. What a listing must have had
 * before its first one becomes its opening stock.
 */
export function recountMovements(world: World) {
  const { movements } = tradeBooks(world)
  movements.sort((one, other) => Date.parse(one.createdAt) - Date.parse(other.createdAt))
  const held = new Map(listings(world).map(one => [one.id, heldOf(world, one)]))
  const openings = new Map<number, Movement>()
  // Newest first, on a copy, so the books stay oldest first. With 50 held now, a last change of -3
  // gets after 50 and before 53; the +40 ahead of it gets after 53 and before 13.
  for (const movement of [...movements].reverse()) {
    movement.after = held.get(movement.listingId) ?? 0
    // An opening takes whatever is left as its change, so its before comes out as 0.
    if (movement.type === 'INITIAL_STOCK') {
      movement.change = movement.after
      openings.set(movement.listingId, movement)
    }
    movement.before = movement.after - movement.change
    held.set(movement.listingId, movement.before)
  }
  // By now `held` has what each listing had before its first movement. Zero needs no opening.
  const unopened = listings(world).filter(one => one.hasStockLine && !openings.has(one.id) && held.get(one.id))
  movements.unshift(
    ...unopened.map(({ id, organizationId, branchId, title, createdAt }): Movement => {
      const change = held.get(id) ?? 0
      return {
        id: nextNumber(world, 'movement'),
        listingId: id,
        organizationId,
        branchId,
        productName: title,
        type: 'INITIAL_STOCK',
        change,
        before: 0,
        after: change,
        referenceType: null,
        referenceId: null,
        note: 'رصيد افتتاحي',
        byName: 'النظام',
        createdAt,
      }
    }),
  )
}
