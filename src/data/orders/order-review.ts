import { first, firstText, type JsonMap, toMaps, wholePart } from '@/core/read/read'

export type ReviewItem = ReturnType<typeof readItem>
const readItem = (map: JsonMap) => ({
  orderItemId: wholePart(first(map, 'orderItemId', 'id')),
  productId: wholePart(first(map, 'productId')),
  title: firstText(map, 'title', 'productName') || 'قطعة',
  quantity: wholePart(map.quantity) ?? 1,
})

/** Whether an order can be reviewed, and which parts the review is about. */
export type ReviewOptions = ReturnType<typeof readOptions>
const readOptions = (map: JsonMap) => ({
  canReview: [map.canReview, map.can_review].includes(true),
  reason: firstText(map, 'reason'),
  orderNumber: firstText(map, 'orderNumber'),
  items: toMaps(map.items).map(readItem),
})

export const ReviewOptions = { fromMap: readOptions }

/** The customer's one opinion of the parts, told for each of them. */
export const productReviews = (items: readonly ReviewItem[], rating: number, comment: string): JsonMap[] =>
  items.map(({ productId, orderItemId }) => ({
    ...(productId !== null && { productId }),
    ...(orderItemId !== null && { orderItemId }),
    rating,
    ...(comment.trim() && { comment: comment.trim() }),
  }))
