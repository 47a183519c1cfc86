/*
 * Builds the store's replies for returns, disputes and reviews. Returns and disputes share
 * caseView and add their own fields to it; the reviews have a separate shape.
 */
import { caseUpdatedAt, type Dispute, type ReturnRequest } from '../../records/after-sales/cases'
import { givenBackBy, grantedSumOf, isEnded } from '../../records/after-sales/disputes'
import { reasonCodeOf } from '../../records/after-sales/returns'
import { nameOf } from '../../records/users'
import { products } from '../../seed/catalog/products'
import type { Review } from '../../seed/messages/reviews'
import type { World } from '../../server/world'
import { merchantWords } from '../trade/trade-words'

/**
 * The part that returns and disputes have in common. It leaves out the status, because each kind
 * has its own words for it in merchantWords.
 */
const caseView = (one: ReturnRequest | Dispute) => ({
  id: one.id,
  public_id: one.publicId,
  order_number: one.order.number,
  customer_name: one.order.customer.name,
  customer_phone: one.order.customer.phone,
  updated_at: caseUpdatedAt(one),
  attachments: one.attachments,
  timeline: one.timeline.map(({ status, note, at, byName }) => ({ status, note, created_at: at, actor_name: byName })),
})

/**
 * Reason and details are joined by a colon only when both are there, so a missing one leaves no
 * stray colon. An item's total is its unit price times the returned quantity, 2 pieces at 3000
 * making 6000; the discount is sent separately.
 */
export const merchantReturnView = (request: ReturnRequest) => ({
  ...caseView(request),
  status: merchantWords.return(request),
  order_status: request.order.status,
  payment_status: merchantWords.payment(request.order),
  amount: request.amount,
  discount: request.discount,
  currency: 'YER',
  refund_method: request.refundMethod,
  return_method: request.returnMethod,
  condition_code: request.conditionCode,
  reason: [request.reason, request.details].filter(Boolean).join(': '),
  reason_code: reasonCodeOf(request),
  merchant_note: request.merchantResponse,
  items: request.items.map(({ line, quantity }) => ({
    product_name: line.title,
    quantity,
    total_amount: line.unitPrice * quantity,
  })),
})

/**
 * An ended dispute has nothing left to refund, so refundable_amount becomes 0, while refund_amount
 * still tells what givenBackBy counts. Whether the goods never came is read from the order's
 * confirmation, not from the dispute.
 */
export const merchantDisputeView = (dispute: Dispute) => ({
  ...caseView(dispute),
  status: merchantWords.dispute(dispute),
  subject: dispute.subject,
  description: dispute.description,
  priority: dispute.priority,
  resolution_note: dispute.decisionNote,
  refund_amount: givenBackBy(dispute),
  refundable_amount: isEnded(dispute) ? 0 : grantedSumOf(dispute),
  never_came: dispute.order.confirmation === 'DISPUTED',
  messages: dispute.messages.map(({ id, senderName, message, attachments, createdAt }) => ({
    id,
    attachments,
    sender_name: senderName,
    message,
    created_at: createdAt,
  })),
})

/**
 * Only for the kind PRODUCT is targetId looked up among the products; other kinds get null as
 * product_name. Until the store answers, reply_text is null too.
 */
export const merchantReviewView = (world: World, review: Review) => ({
  id: review.id,
  rating: review.rating,
  comment: review.comment,
  attachments: review.fileIds,
  customer_name: nameOf(world, review.authorId),
  product_name: review.kind === 'PRODUCT' ? products(world).get(review.targetId)?.nameAr : null,
  reply_text: review.reply?.text ?? null,
  created_at: review.createdAt,
})
