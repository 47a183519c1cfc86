import { counted } from '@/core/format/counted'
import { camelKeys, type JsonMap, toDate, toMap, toMaps, toNumber, toTrimmed, toWhole } from '@/core/read/read'
import { listingImages } from '../listing-images'
import { ListingSummary, priceToPay } from '../listing-summary'
import { ListingCompatibilityResult, ListingVehicleCompatibility } from './fitment'
import { cleanDescription } from './listing-description'

export interface ListingRatingAggregate {
  rating: number
  count: number
}

export interface ListingReviewItem {
  rating: number
  comment: string
  reviewerName: string
  verifiedPurchase: boolean
}

export interface ListingBranchAvailability {
  /** The offer at that branch; empty when it has none of its own. */
  listingId: string
  branchName: string
  cityName: string
  districtName: string
  availableQuantity: number
  supportsPickup: boolean
  supportsDelivery: boolean
  supportsInstallation: boolean
}

/** An offer with everything its own page says. */
export interface ListingDetail {
  summary: ListingSummary
  description: string
  partNumbers: readonly string[]
  imageUrls: readonly string[]
  isUniversal: boolean
  compatibilities: readonly ListingVehicleCompatibility[]
  /** The server's verdict for the car that was named in the question. */
  compatibilityResult: ListingCompatibilityResult | null
  policy: { returnWindowDays: number; returnable: boolean }
  deliveryInfo: { branchName: string; address: string; phone: string; preparationMinutes: number }
  stats: { rating: number; completedOrders: number }
  specifications: JsonMap
  /** For one piece. */
  costSummary: {
    itemSubtotal: number
    deliveryFee: number
    deliveryFeeKnown: boolean
    currency: string
    notice: string
  }
  reviewSummary: Record<'product' | 'provider' | 'combined', ListingRatingAggregate>
  reviews: readonly ListingReviewItem[]
  /** This offer and those of other providers for the same part. */
  offers: readonly ListingSummary[]
  branchAvailability: readonly ListingBranchAvailability[]
  similarListings: readonly ListingSummary[]
  publishedAt: Date | null
}

export const ListingDetail = {
  fromMap(sent: JsonMap): ListingDetail {
    const map = camelKeys(sent)
    const summary = ListingSummary.fromMap(map)
    const product = camelKeys(map.product)
    const policy = camelKeys(map.policy)
    const delivery = camelKeys(map.deliveryInfo)
    const stats = camelKeys(map.stats)
    const cost = camelKeys(map.costSummary)
    const ratings = camelKeys(map.reviewSummary)
    const cars = [product.compatibilities, map.compatibilities].find(Array.isArray)
    const verdict = [map.compatibilityResult, map.compatibility].map(toMap).find(one => toTrimmed(one.status))
    return {
      summary,
      description: cleanDescription(map.description ?? product.description),
      partNumbers: Array.isArray(map.partNumbers) ? map.partNumbers.map(toTrimmed).filter(Boolean) : [],
      imageUrls: listingImages(map),
      isUniversal: summary.isUniversal,
      compatibilities: toMaps(cars).map(ListingVehicleCompatibility.fromMap),
      compatibilityResult: verdict ? ListingCompatibilityResult.fromBackend(verdict) : null,
      policy: { returnWindowDays: toWhole(policy.returnWindowDays) ?? 0, returnable: policy.returnable === true },
      deliveryInfo: {
        branchName: toTrimmed(delivery.branchName),
        address: toTrimmed(delivery.address),
        phone: toTrimmed(delivery.phone),
        preparationMinutes: toWhole(delivery.preparationMinutes ?? delivery.averagePreparationMinutes) ?? 0,
      },
      stats: { rating: toNumber(stats.rating) ?? 0, completedOrders: toWhole(stats.completedOrders) ?? 0 },
      specifications: toMap(map.specifications),
      costSummary: {
        itemSubtotal: toNumber(cost.itemSubtotal) ?? priceToPay(summary),
        deliveryFee: toNumber(cost.deliveryFee) ?? 0,
        deliveryFeeKnown: cost.deliveryFeeKnown === true,
        currency: toTrimmed(cost.currency) || summary.currency,
        notice: toTrimmed(cost.notice),
      },
      reviewSummary: {
        product: readAggregate(ratings.product),
        provider: readAggregate(ratings.provider),
        combined: readAggregate(ratings.combined),
      },
      reviews: toMaps(map.reviews).map(readReview),
      offers: toMaps(map.offers).map(ListingSummary.fromMap),
      branchAvailability: toMaps(map.branchAvailability).map(readBranch),
      similarListings: toMaps(map.similarListings).map(ListingSummary.fromMap),
      publishedAt: toDate(summary.publishedAt),
    }
  },
}

function readAggregate(value: unknown): ListingRatingAggregate {
  const { rating, count } = toMap(value)
  return { rating: toNumber(rating) ?? 0, count: toWhole(count) ?? 0 }
}

function readReview(sent: JsonMap): ListingReviewItem {
  const { rating, comment, reviewerName, verifiedPurchase } = camelKeys(sent)
  return {
    rating: Math.trunc(toNumber(rating) ?? 0),
    comment: toTrimmed(comment),
    reviewerName: toTrimmed(reviewerName),
    verifiedPurchase: verifiedPurchase === true,
  }
}

function readBranch(sent: JsonMap): ListingBranchAvailability {
  const branch = camelKeys(sent)
  return {
    listingId: toTrimmed(branch.listingId),
    branchName: toTrimmed(branch.branchName) || 'الفرع الرئيسي',
    cityName: toTrimmed(branch.cityName),
    districtName: toTrimmed(branch.districtName),
    availableQuantity: toWhole(branch.availableQuantity) ?? 0,
    supportsPickup: branch.supportsPickup === true,
    supportsDelivery: branch.supportsDelivery === true,
    supportsInstallation: branch.supportsInstallation === true,
  }
}

export function preparationLabel({ preparationMinutes: minutes }: ListingDetail['deliveryInfo']) {
  if (minutes <= 0) return 'حسب توفر المزود'
  return minutes < 60
    ? counted(minutes, 'دقيقة تجهيز', 'دقائق تجهيز')
    : `${counted(Math.ceil(minutes / 60), 'ساعة تجهيز', 'ساعات تجهيز')} تقريبًا`
}
