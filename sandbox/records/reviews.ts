/*
 * Adds, answers and moderates the reviews of a world. addReview and replyToReview each change the
 * record first and then notify the other side: the organisation's owners for a review, its author
 * for a reply. At the end it registers a filler that lengthens the list for two organisations.
 */
import { type Review, reviews } from '../seed/messages/reviews'
import type { Person } from '../seed/people'
import { findOrganization } from '../seed/providers/organizations'
import { addLongList, longListLength } from '../server/long-lists'
import { invalid, refuse } from '../server/reply'
import { nextId, type World } from '../server/world'
import { notify } from './notifications'
import { ownersOf } from './organizations/subscriptions'

export const reviewWithId = (world: World, id: unknown) =>
  reviews(world).find(one => String(one.id) === String(id)) ?? refuse(404, 'REVIEW_NOT_FOUND', 'التقييم غير موجود')

type NewReview = Pick<Review, 'kind' | 'targetId' | 'organizationId' | 'rating' | 'comment'> &
  Partial<Pick<Review, 'title' | 'orderId' | 'serviceOrderId' | 'fileIds'>>

/** One review of one thing for each order or repair. Whether the author bought it is the route's to check. */
export function addReview(world: World, author: Person, sent: NewReview) {
  // The missing order ids become null so that the comparison below finds them equal to those of
  // stored reviews.
  const own = { title: '', orderId: null, serviceOrderId: null, fileIds: [], authorId: author.id, ...sent }
  // The list also rules out halves and numbers sent as text.
  if (![1, 2, 3, 4, 5].includes(own.rating)) invalid('التقييم من نجمة إلى خمس نجوم')
  const keys = ['authorId', 'kind', 'targetId', 'orderId', 'serviceOrderId'] as const
  // All five keys must match. The same product bought in another order may be reviewed again, but
  // without any order id there is one review for each target.
  if (reviews(world).some(one => keys.every(key => one[key] === own[key])))
    refuse(409, 'ALREADY_REVIEWED', 'أرسلت هذا التقييم من قبل')
  const review: Review = {
    ...own,
    id: nextId(world),
    status: 'PUBLISHED',
    verifiedPurchase: true,
    createdAt: world.now().toISOString(),
    reply: null,
    helpfulCount: 0,
  }
  reviews(world).unshift(review)
  const organization = findOrganization(world, review.organizationId)
  notify(world, ownersOf(organization), {
    category: 'REVIEW',
    eventKey: 'REVIEW_CREATED',
    title: `تقييم جديد: ${review.rating} من 5`,
    body: review.comment || author.name,
    data: { review_id: review.id },
    audience: organization?.type === 'WORKSHOP' ? 'WORKSHOP' : 'MERCHANT',
  })
  return review
}

/** A review has one reply: a second takes the place of the first, and an empty text removes it. */
export function replyToReview(world: World, review: Review, by: Person, text: string) {
  review.reply = text ? { text, personId: by.id, at: world.now().toISOString() } : null
  // Removing a reply is not announced to the author.
  if (!text) return
  notify(world, review.authorId, {
    category: 'REVIEW',
    eventKey: 'REVIEW_REPLIED',
    title: `رد من ${findOrganization(world, review.organizationId)?.name} على تقييمك`,
    body: text,
    data: { review_id: review.id },
  })
}

/** A hidden review leaves the ratings and the public lists. */
export function moderateReview(review: Review, action: 'HIDDEN' | 'RESTORED') {
  review.status = action === 'HIDDEN' ? 'HIDDEN' : 'PUBLISHED'
}

addLongList(world => {
  for (const organizationId of [11, 21]) {
    // Reviews of products are left out. The filter makes its own array, so the copies pushed below
    // do not become samples; at least one sample must exist.
    const samples = reviews(world).filter(one => one.organizationId === organizationId && one.kind !== 'PRODUCT')
    // The remainder goes round the samples: with three of them the copies follow 0, 1, 2, 0 and so
    // on, each with its own id.
    for (let n = 0; n < longListLength; n++)
      reviews(world).push({ ...(samples[n % samples.length] as Review), id: nextId(world) })
  }
})
