/*
 * Reads a customer's review from the server's map and averages the ratings of several. The kind
 * comes from the caller, not from the map, and a missing rating stays null so that the average can
 * leave it out.
 */
import { firstNumber, firstText, type JsonMap } from '@/core/read/read'
import { readFiles } from '@/data/after-sales/case-readers'

export type ReviewKind = 'MERCHANT' | 'PRODUCT'

export const readReview = (map: JsonMap, kind: ReviewKind) => ({
  kind,
  id: firstText(map, 'id', 'review_id'),
  customerName: firstText(map, 'customer_name'),
  productName: firstText(map, 'product_name'),
  comment: firstText(map, 'comment', 'review_text'),
  attachments: readFiles(map),
  reply: firstText(map, 'reply_text', 'merchant_reply'),
  rating: firstNumber(map, 'rating'),
})
export type MerchantReview = ReturnType<typeof readReview>

/** With one decimal; reviews without a rating do not count. */
export function averageRating(reviews: readonly Pick<MerchantReview, 'rating'>[]) {
  // A null becomes an empty array, which `flatMap` drops; a rating of 0 still counts.
  const ratings = reviews.flatMap(({ rating }) => rating ?? [])
  const sum = ratings.reduce((total, rating) => total + rating, 0)
  // Ratings of 5, 4, 4 and 4: 170 / 4 is 42.5, rounded to 43, shown as 4.3.
  return (ratings.length ? Math.round((sum * 10) / ratings.length) / 10 : 0).toFixed(1)
}
