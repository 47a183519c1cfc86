import { camelKeys, type JsonMap, toCode, toNumber, toTrimmed, toWhole } from '@/core/read/read'
import { listingImage } from './listing-images'

/** An offer as cards and lists show it. What the server does not tell is an empty text or 0. */
export interface ListingSummary {
  id: string
  title: string
  imageUrl: string
  /** Before the sale. */
  price: number
  salePrice: number | null
  discountPercent: number
  currency: string
  providerId: string
  organizationId: string
  providerName: string
  /** "MERCHANT" or "WORKSHOP" */
  providerType: string
  providerVerified: boolean
  status: string
  approvalStatus: string
  /** "NEW", "USED" or "REFURBISHED" */
  condition: string
  conditionText: string
  /** "ORIGINAL", "AFTERMARKET" or "UNKNOWN" */
  authenticity: string
  rating: number
  reviewCount: number
  availableQuantity: number
  minOrderQuantity: number
  warrantyDays: number
  supportsPickup: boolean
  supportsDelivery: boolean
  supportsInstallation: boolean
  cityName: string
  districtName: string
  branchName: string
  addressLabel: string
  distanceKm: number
  brandName: string
  categoryName: string
  sku: string
  oemNumber: string
  publishedAt: string
  isUniversal: boolean
  /** How many cars it is registered for. */
  compatibilityCount: number
  deliveryFee: number
  deliveryFeeKnown: boolean
  /** With delivery; 0 when the server has not worked it out. */
  totalCost: number
  comparisonScore: number
}

export const ListingSummary = {
  fromMap(sent: JsonMap): ListingSummary {
    const map = camelKeys(sent)
    const product = camelKeys(map.product)
    const cars = [product.compatibilities, map.compatibilities].find(Array.isArray)
    const salePrice = toNumber(map.salePrice)
    const price = toNumber(map.unitPrice) ?? toNumber(map.price) ?? salePrice ?? 0
    return {
      id: toTrimmed(map.id ?? map.publicId),
      title: toTrimmed(map.title) || toTrimmed(product.nameAr) || 'عرض',
      imageUrl: listingImage(map),
      price,
      salePrice,
      discountPercent: toWhole(map.discountPercent) ?? salePercent({ price, salePrice }),
      currency: toTrimmed(map.currency) || 'YER',
      providerId: toTrimmed(map.providerId),
      organizationId: toTrimmed(map.organizationId),
      providerName: toTrimmed(map.providerName) || 'مزود غير محدد',
      providerType: toCode(map.providerType ?? map.organizationType),
      providerVerified: map.providerVerified === true || camelKeys(map.provider).isVerified === true,
      status: toCode(map.status),
      approvalStatus: toCode(map.approvalStatus),
      condition: toCode(map.condition),
      conditionText: toTrimmed(map.condition) || toTrimmed(map.qualityLevel),
      authenticity: toCode(map.authenticity) || 'UNKNOWN',
      rating: toNumber(map.rating) ?? 0,
      reviewCount: toWhole(map.reviewCount) ?? 0,
      availableQuantity: toWhole(map.availableQuantity) ?? 1,
      minOrderQuantity: toWhole(map.minOrderQuantity) ?? 1,
      warrantyDays: toWhole(map.warrantyDays) ?? 0,
      supportsPickup: map.supportsPickup === true,
      supportsDelivery: map.supportsDelivery === true,
      supportsInstallation: map.supportsInstallation === true,
      cityName: toTrimmed(map.cityName),
      districtName: toTrimmed(map.districtName),
      branchName: toTrimmed(map.branchName),
      addressLabel: toTrimmed(map.addressLabel),
      distanceKm: toNumber(map.distanceKm) ?? (toNumber(map.distanceMeters) ?? 0) / 1000,
      brandName: toTrimmed(map.brandName),
      categoryName: toTrimmed(map.categoryName),
      sku: toTrimmed(product.sku) || toTrimmed(map.sku) || toTrimmed(map.oemNumber) || toTrimmed(map.partNumber),
      oemNumber: toTrimmed(map.oemNumber) || toTrimmed(product.oemNumber),
      publishedAt: toTrimmed(map.publishedAt),
      isUniversal: map.isUniversal === true || product.isUniversal === true,
      compatibilityCount: cars?.length ?? toWhole(map.compatibilityCount) ?? 0,
      deliveryFee: toNumber(map.deliveryFee) ?? 0,
      deliveryFeeKnown: map.deliveryFeeKnown === true,
      totalCost: toNumber(map.totalCost) ?? 0,
      comparisonScore: toWhole(map.comparisonScore) ?? 0,
    }
  },
}

const offSale = /^(ARCHIVED|DELETED|REMOVED|DISABLED|INACTIVE)$/
const refused = /^(REJECTED|BLOCKED|BANNED)$/

/** Whether customers may see it; sold-out offers only where they were asked for. */
export const isCustomerVisible = (listing: ListingSummary, { soldOutToo = false } = {}) =>
  Boolean(listing.id) &&
  !offSale.test(listing.status) &&
  !refused.test(listing.approvalStatus) &&
  (soldOutToo || listing.availableQuantity > 0)

type Prices = Pick<ListingSummary, 'price' | 'salePrice'>

/** What the customer pays for one. */
export const priceToPay = ({ price, salePrice }: Prices) => salePrice ?? price

/** The price before the sale, where that is higher. */
export const priceBefore = ({ price, salePrice }: Prices) => (salePrice !== null && salePrice < price ? price : null)

/** How much lower the sale price is, in percent; 0 without a sale. */
export function salePercent(prices: Prices) {
  const before = priceBefore(prices)
  return before ? Math.round((1 - priceToPay(prices) / before) * 100) : 0
}
