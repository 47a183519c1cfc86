import { first, type JsonMap, toMaps, toText } from '@/core/read/read'
import { text, wholePart } from './fields'

export type ReviewItem = ReturnType<typeof readItem>
const readItem = (map: JsonMap) => ({
  orderItemId: wholePart(first(map, 'orderItemId', 'order_item_id', 'id')),
  productId: wholePart(first(map, 'productId', 'product_id')),
  title: toText(first(map, 'title', 'productName', 'product_name') ?? 'قطعة'),
  quantity: wholePart(map.quantity) ?? 1,
})

/** Whether an order can be reviewed, and which parts the review is about. */
export type ReviewOptions = ReturnType<typeof readOptions>
const readOptions = (map: JsonMap) => ({
  canReview: [map.canReview, map.can_review].includes(true),
  reason: text(map, 'reason'),
  orderNumber: text(map, 'orderNumber', 'order_number'),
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
