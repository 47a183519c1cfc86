import type { ApiResponse } from '@/core/http/api-client'
import {
  camelKeys,
  isMap,
  type JsonMap,
  toDate,
  toMap,
  toMaps,
  toNumber,
  toTrimmed,
  toTruth,
  toWhole,
  wholePart,
} from '@/core/read/read'

export interface ProviderReviewItem {
  id: string
  reviewerName: string
  /** 1 to 5 */
  rating: number
  comment: string
  verifiedPurchase: boolean
  createdAt: Date | null
  providerReply: string
  helpfulCount: number
}

export interface ProviderReviewsBundle {
  /** Verified purchases first, then the newest. */
  reviews: readonly ProviderReviewItem[]
  averageRating: number
  totalReviews: number
  /** How many reviews gave so many stars. */
  distribution: Readonly<Record<number, number>>
  verifiedCount: number
}

export const noReviews: ProviderReviewsBundle = {
  reviews: [],
  averageRating: 0,
  totalReviews: 0,
  distribution: {},
  verifiedCount: 0,
}

export type ReviewedKind = 'WORKSHOP' | 'PRODUCT' | 'MERCHANT'

/** From a code or from words for people: "workshop", "ورشة صيانة". */
export function reviewedKind(type: string): ReviewedKind {
  if (/WORKSHOP|ورشة/i.test(type)) return 'WORKSHOP'
  return /PRODUCT|منتج/i.test(type) ? 'PRODUCT' : 'MERCHANT'
}

/** The server's summary counts all reviews, also those it did not send; what it leaves out follows from the others. */
export function readReviews({ data: body }: ApiResponse): ProviderReviewsBundle {
  const outer = toMap(body)
  const payload =
    [outer.data, outer.result ?? outer.payload].find(value => isMap(value) || Array.isArray(value)) ?? body
  const map = camelKeys(payload)
  const { items, reviews: list, records, results, rows } = map
  const reviews = toMaps([payload, items, list, records, results, rows].find(Array.isArray))
    .map(readReview)
    .filter(({ rating }) => rating > 0)
    .sort((one, other) => +other.verifiedPurchase - +one.verifiedPurchase || writtenAt(other) - writtenAt(one))

  const summary = camelKeys([map.summary, map.aggregate, map.ratingSummary, map.meta].find(isMap) ?? map)
  const sum = reviews.reduce((total, { rating }) => total + rating, 0)
  const told = toNumber(summary.average) ?? toNumber(summary.rating) ?? toNumber(summary.averageRating)
  const total = toWhole(summary.total) ?? toWhole(summary.count) ?? toWhole(summary.reviewsCount)
  const counted = readDistribution(toMap(summary.distribution ?? summary.ratingDistribution))
  const own = [1, 2, 3, 4, 5].map(stars => [stars, reviews.filter(({ rating }) => rating === stars).length])
  return {
    reviews,
    averageRating: Math.min(5, Math.max(0, told ?? (reviews.length ? sum / reviews.length : 0))),
    totalReviews: Math.max(reviews.length, total ?? 0),
    distribution: Object.keys(counted).length ? counted : Object.fromEntries(own),
    verifiedCount: reviews.filter(review => review.verifiedPurchase).length,
  }
}

export const writtenAt = ({ createdAt }: ProviderReviewItem) => createdAt?.getTime() ?? 0

function readReview(sent: JsonMap): ProviderReviewItem {
  const map = camelKeys(sent)
  const reviewer = camelKeys(map.reviewer)
  const reply = camelKeys(map.reply)
  return {
    id: toTrimmed(map.publicId ?? map.id),
    reviewerName: written(map.reviewerName, map.userName, reviewer.displayName, reviewer.name) || 'عميل برنتوفا',
    rating: Math.min(5, Math.max(0, wholePart(map.rating) ?? 0)),
    comment: written(map.comment, map.body, map.review, map.message),
    verifiedPurchase: toTruth(map.verifiedPurchase ?? map.isVerifiedPurchase) === true,
    createdAt: toDate(map.createdAt),
    providerReply: written(map.providerReply, map.replyText, reply.text, reply.message),
    helpfulCount: wholePart(map.helpfulCount ?? map.helpful) ?? 0,
  }
}

/** The first text that somebody wrote; a missing one may come as the word "null". */
const written = (...values: unknown[]) => values.map(toTrimmed).find(value => value && !/^null$/i.test(value)) ?? ''

/** Stars may be written "5" or "5 stars". */
function readDistribution(map: JsonMap) {
  const counts = Object.entries(map).map(([stars, count]) => [Number(stars.replace(/\D/g, '')), wholePart(count) ?? 0])
  return Object.fromEntries(counts.filter(([stars = 0]) => stars >= 1 && stars <= 5))
}
