/*
 * Shows a listing to customers and decides whether it may be sold and whether it fits their car.
 * contextOf reads car and place from the query; listingCard uses the place for the distance, while
 * fits and fitVerdict take the car. Both of these rest on isSameCar and isSameEngine, but fits
 * gives a plain yes or no and fitVerdict a worded answer that says how sure it is.
 */
import type { Context } from 'hono'
import { mayTrade } from '../records/organizations/subscriptions'
import { categories } from '../seed/catalog/categories'
import { genuineBrandId, type Listing, type Product, partBrands, partsOf } from '../seed/catalog/products'
import { reviewsOf } from '../seed/messages/reviews'
import { kilometres, type Point, placeNames } from '../seed/places'
import { numberIn } from '../server/reply'
import type { World } from '../server/world'

/** The car and the place that nearly every call of a customer's app names in its query. */
export interface CustomerContext {
  cityId?: number
  districtId?: number
  /**
   * Set only when both coordinates are given. Without it listingCard sends no distance.
   */
  at?: Point
  radiusKm?: number
  /**
   * Present only as a whole: make, model and year must all be known. The engine code may be empty,
   * which means that it is not known.
   */
  car?: { makeId: number; modelId: number; year: number; engineCode: string }
}

export function contextOf(c: Context): CustomerContext {
  const latitude = numberIn(c, 'latitude')
  const longitude = numberIn(c, 'longitude')
  const [makeId, modelId, year] = [numberIn(c, 'makeId'), numberIn(c, 'modelId'), numberIn(c, 'year')]
  // Coordinates are compared with undefined because 0 is a real latitude or longitude. For make,
  // model and year a 0 counts as missing, and one missing value drops the whole car.
  return {
    cityId: numberIn(c, 'cityId'),
    districtId: numberIn(c, 'districtId'),
    at: latitude !== undefined && longitude !== undefined ? { latitude, longitude } : undefined,
    radiusKm: numberIn(c, 'radiusKm'),
    car: makeId && modelId && year ? { makeId, modelId, year, engineCode: c.req.query('engineCode') ?? '' } : undefined,
  }
}

/**
 * What the customer pays for one piece. Cards, price filters and totals share it, so they agree on
 * which price counts.
 */
export const priceOf = (listing: Listing) => listing.salePrice ?? listing.unitPrice

/**
 * One flat fee for every listing that can be delivered, in the currency the card names.
 */
const deliveryFee = 1500

/** A listing as every list of offers shows it. */
export function listingCard(world: World, listing: Listing, context: CustomerContext = {}) {
  const { product, organization, branch } = partsOf(world, listing)
  const { cityName, districtName } = placeNames(world, branch)
  // Reviews belong to the product, so all listings of the same product show the same rating.
  const { rating, count } = reviewsOf(world, 'PRODUCT', product.id)
  const { unitPrice, salePrice } = listing
  // Branch and listing must both allow delivery. If either does not, the fee is 0 and
  // deliveryFeeKnown is false.
  const delivers = branch.supportsDelivery && listing.supportsDelivery
  // A unit price of 4000 and a sale price of 3000 give a discount of 25 percent, and with delivery
  // a total cost of 3000 + 1500 = 4500. Distances are rounded to one decimal: 12.34 becomes 12.3.
  return {
    id: listing.id,
    title: listing.title,
    providerName: organization.name,
    providerId: organization.publicId,
    organizationId: organization.id,
    providerType: organization.type,
    providerVerified: organization.status === 'APPROVED',
    price: unitPrice,
    unitPrice,
    salePrice,
    discountPercent: salePrice ? Math.round((1 - salePrice / unitPrice) * 100) : 0,
    currency: 'YER',
    status: listing.status,
    approvalStatus: listing.approvalStatus,
    condition: listing.condition,
    authenticity: product.partBrandId === genuineBrandId ? 'ORIGINAL' : 'AFTERMARKET',
    rating,
    reviewCount: count,
    availableQuantity: listing.availableQuantity,
    minOrderQuantity: listing.minOrderQuantity,
    warrantyDays: listing.warrantyDays,
    supportsPickup: branch.supportsPickup && listing.supportsPickup,
    supportsDelivery: delivers,
    supportsInstallation: branch.supportsInstallation,
    cityName,
    districtName,
    branchName: branch.name,
    addressLabel: branch.addressLine,
    distanceKm: context.at ? Math.round(kilometres(context.at, branch) * 10) / 10 : null,
    brandName: partBrands(world).find(one => one.id === product.partBrandId)?.nameAr,
    categoryName: categories(world).find(one => one.id === product.categoryId)?.nameAr,
    sku: product.sku,
    oemNumber: product.oemNumber,
    publishedAt: listing.publishedAt,
    imageUrl: product.media[0],
    isUniversal: product.isUniversal,
    compatibilities: product.compatibilities,
    deliveryFee: delivers ? deliveryFee : 0,
    deliveryFeeKnown: delivers,
    totalCost: priceOf(listing) + (delivers ? deliveryFee : 0),
  }
}

/**
 * Whether customers may buy the listing now. The listing's own state is checked first, then its
 * seller: the organization must be allowed to trade and not be on vacation, and the branch must be
 * open.
 */
export function isOnSale(world: World, listing: Listing) {
  if (listing.status !== 'ACTIVE' || listing.approvalStatus !== 'APPROVED') return false
  const { organization, branch } = partsOf(world, listing)
  // A workshop has no page for orders: what it sold would be paid for and never prepared.
  if (organization.type === 'WORKSHOP') return false
  return mayTrade(world, organization) && !organization.isVacationMode && !branch.temporarilyClosed
}

/** Whether a part may fit a car: its make, model and year, and the engine where both sides name one. Without cars it may. */
export function fits(product: Product, car: CustomerContext['car']) {
  // A product without listed cars passes here, though fitVerdict asks to confirm the same case
  // with the seller.
  if (product.isUniversal || !car || !product.compatibilities.length) return true
  return product.compatibilities.some(row => isSameCar(row, car) && isSameEngine(row, car))
}

type Car = NonNullable<CustomerContext['car']>
type Row = Product['compatibilities'][number]

/**
 * A row without yearTo is open-ended, as the car's year is then compared with itself. A row from
 * 2015 on takes a 2020 car but not one of 2012.
 */
const isSameCar = (row: Row, car: Car) =>
  row.makeId === car.makeId &&
  row.modelId === car.modelId &&
  row.yearFrom <= car.year &&
  (row.yearTo ?? car.year) >= car.year

const isSameEngine = (row: Row, car: Car) => !row.engineCode || !car.engineCode || row.engineCode === car.engineCode

/** The server's own verdict on a part and the customer's car. */
export function fitVerdict(product: Product, car: CustomerContext['car']) {
  // Unless told otherwise, a verdict lets the customer order without asking the seller.
  const verdict = (
    status: string,
    title: string,
    message: string,
    confidence: string,
    reasonCode: string,
    canOrder = true,
    requiresSellerConfirmation = false,
  ) => ({ status, title, message, canOrder, requiresSellerConfirmation, confidence, reasonCode })

  // This comes before the check for a car, so a universal part gets its answer even when no car is
  // chosen.
  if (product.isUniversal)
    return verdict('UNIVERSAL', 'تناسب كل السيارات', 'قطعة عامة لا ترتبط بموديل.', 'UNIVERSAL', 'UNIVERSAL_PRODUCT')
  // For the unsure cases: ordering stays possible, but the seller has to confirm.
  const confirm = (message: string, reason: string) =>
    verdict('NEEDS_VERIFICATION', 'تأكد من التوافق', message, 'BROAD', reason, true, true)
  if (!car) return confirm('اختر سيارتك، أو اسأل البائع قبل الطلب.', 'VEHICLE_IDENTITY_INCOMPLETE')

  if (!product.compatibilities.length)
    return confirm('لم يحدد المتجر السيارات التي تناسبها القطعة. اسأل البائع قبل الطلب.', 'FITMENT_NOT_LISTED')

  const row = product.compatibilities.find(one => isSameCar(one, car) && isSameEngine(one, car))
  if (!row)
    return verdict(
      'NOT_COMPATIBLE',
      'غير متوافقة مع سيارتك',
      'هذه القطعة لموديل آخر.',
      'NONE',
      'FITMENT_NO_MATCH',
      false,
    )
  // The row matched only because the car names no engine, so the match is not certain yet.
  if (row.engineCode && !car.engineCode)
    return confirm('أكمل رمز المحرك، أو اسأل البائع قبل الطلب.', 'FITMENT_DETAILS_REQUIRED')
  const label = `${row.makeName} ${row.modelName} ${row.yearFrom} - ${row.yearTo ?? '...'}`
  return verdict('COMPATIBLE', 'متوافقة مع سيارتك', label, 'EXACT', 'FITMENT_MATCH')
}
