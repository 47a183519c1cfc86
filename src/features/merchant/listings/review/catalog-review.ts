import type { CatalogCategory } from '@/data/marketplace/catalog-category'
import type { MerchantListingModel as Listing } from '@/data/merchant/listings/merchant-listing'

export const issuesOf = (listing: Listing) =>
  [
    !listing.imageUrl && 'بدون صورة',
    !listing.compatibilityText && 'بدون توافق',
    !listing.partNumber?.trim() && 'بدون رقم قطعة',
    listing.unitPrice <= 0 && 'سعر غير مكتمل',
    listing.availableQuantity <= 0 && 'مخزون غير متوفر',
  ].filter(issue => issue !== false)

/** The listings that lack something, and the share of the others in per cent. */
export function qualityOf(listings: readonly Listing[]) {
  const lacking = listings.filter(listing => issuesOf(listing).length)
  return { lacking, index: listings.length && Math.round(((listings.length - lacking.length) * 100) / listings.length) }
}

/** With those in the categories below it, where most parts are filed. */
export const listingsIn = (category: CatalogCategory, listings: readonly Listing[]): number =>
  category.children.reduce(
    (sum, child) => sum + listingsIn(child, listings),
    listings.filter(listing => listing.categoryId === category.id).length,
  )
