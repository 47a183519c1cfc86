/*
 * Gives a review in a fixed set of fields, with the author's id turned into a name and a missing
 * reply into empty text.
 */
import { nameOf } from '../records/users'
import type { Review } from '../seed/messages/reviews'
import type { World } from '../server/world'

export function publicReview(world: World, review: Review) {
  const { id, rating, comment, verifiedPurchase, createdAt, helpfulCount } = review
  const reviewerName = nameOf(world, review.authorId)
  const providerReply = review.reply?.text ?? ''
  return { id, rating, comment, reviewerName, verifiedPurchase, createdAt, providerReply, helpfulCount }
}
