/*
 * Builds a store's stock page: a line for each listing that has stock, sums over those lines, and
 * the latest movements. The caller picks branches, listings and movements, and the order of the
 * movements matters.
 */
import type { Movement } from '../../records/listings/movement'
import { heldOf, reservedOf } from '../../records/listings/stock'
import { type Listing, products } from '../../seed/catalog/products'
import type { Branch } from '../../seed/providers/organizations'
import type { World } from '../../server/world'

/**
 * Limits only the list that is sent; the last movement of each listing is still looked for among
 * all of them.
 */
const mostMovements = 200

/** `movements` are the newest first. */
export function inventoryView(world: World, branches: Branch[], listings: Listing[], movements: Movement[]) {
  // A Map keeps the last value set for a key, so the pairs are reversed to let the newest win. The
  // reversal works on the mapped copy and leaves the caller's array as it was.
  const lastTypes = new Map(movements.map(one => [one.listingId, one.type] as const).reverse())
  // Taken from all listings, so movements of a listing without a stock line still find their sku.
  const skus = new Map(listings.map(one => [one.id, products(world).get(one.productId)?.sku]))
  const items = listings
    .filter(listing => listing.hasStockLine)
    .map(listing => ({
      id: `inv-${listing.id}`,
      numericId: listing.id,
      listingId: listing.id,
      listingNumericId: listing.id,
      title: listing.title,
      sku: skus.get(listing.id),
      currentStock: heldOf(world, listing),
      reservedQuantity: reservedOf(world, listing),
      availableQuantity: listing.availableQuantity,
      lowStockThreshold: listing.lowStockThreshold,
      status: listing.status,
      lastMovement: lastTypes.has(listing.id) ? { type: lastTypes.get(listing.id) } : null,
    }))
  const inUse = items.filter(item => item.status !== 'ARCHIVED')

  // Archived items count in the totals but not as low or out of stock. With a threshold of 5, an
  // available 5 is low, 6 is not, and 0 is out of stock but not low. A movement's change of -3 is
  // sent as 3; the quantities before and after show its direction.
  return {
    summary: {
      totalProducts: items.length,
      lowStockProducts: inUse.filter(one => one.availableQuantity > 0 && one.availableQuantity <= one.lowStockThreshold)
        .length,
      outOfStockProducts: inUse.filter(one => one.availableQuantity <= 0).length,
      reservedQuantity: items.reduce((sum, one) => sum + one.reservedQuantity, 0),
      totalOnHand: items.reduce((sum, one) => sum + one.currentStock, 0),
    },
    items,
    recentMovements: movements.slice(0, mostMovements).map(movement => ({
      id: movement.id,
      productName: movement.productName,
      sku: skus.get(movement.listingId),
      branchName: branches.find(branch => branch.id === movement.branchId)?.name,
      movementType: movement.type,
      quantity: Math.abs(movement.change),
      beforeQuantity: movement.before,
      afterQuantity: movement.after,
      referenceType: movement.referenceType,
      referenceId: movement.referenceId,
      note: movement.note,
      performedByName: movement.byName,
      createdAt: movement.createdAt,
    })),
  }
}
