/*
 * Shapes catalogue products and merchants' listings into plain objects to send out. The listing
 * view joins a listing with its product, branch, place names and stock figures, all looked up from
 * the world at call time, and both views build their media through the same helper.
 */
import { heldOf, reservedOf } from '../../records/listings/stock'
import { categories } from '../../seed/catalog/categories'
import { type Listing, type Product, partBrands, partsOf } from '../../seed/catalog/products'
import { placeNames } from '../../seed/places'
import type { World } from '../../server/world'

/**
 * Position alone decides: the first entry gets sortOrder 0 and is the primary one, so reordering
 * product.media changes the main picture.
 */
const mediaOf = (product: Product) =>
  product.media.map((mediaUrl, sortOrder) => ({ mediaUrl, sortOrder, isPrimary: sortOrder === 0 }))

export const catalogProductView = (product: Product) => ({
  ...product,
  partBrandId: product.partBrandId || null,
  media: mediaOf(product),
})

export function merchantListingView(world: World, listing: Listing) {
  const { product, branch } = partsOf(world, listing)
  // Takes these three out of the spread; only rejectionReason returns, under another key. Any
  // other field of a listing goes out as it is, unless a key after the spread replaces it, as
  // warrantyDays does to turn 0 into null.
  const { rejectionReason, hasStockLine, soldCount, ...own } = listing
  return {
    ...own,
    approvalRejectionReason: rejectionReason || null,
    currency: 'YER',
    availableQuantity: heldOf(world, listing),
    reservedQuantity: reservedOf(world, listing),
    warrantyDays: listing.warrantyDays || null,
    productionDate: listing.productionDate ?? product.specifications.productionDate ?? null,
    expiryDate: listing.expiryDate ?? product.specifications.expiryDate ?? null,
    sku: product.sku,
    partNumber: product.oemNumber || null,
    categoryId: product.categoryId,
    categoryName: categories(world).find(one => one.id === product.categoryId)?.nameAr,
    partBrandName: partBrands(world).find(one => one.id === product.partBrandId)?.nameAr,
    branchPublicId: branch.publicId,
    branchName: branch.name,
    cityName: placeNames(world, branch).cityName,
    compatibilityText: product.isUniversal ? 'تناسب كل السيارات' : null,
    compatibilities: product.compatibilities,
    media: mediaOf(product),
  }
}
