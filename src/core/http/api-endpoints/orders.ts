/*
 * Gives the customer's order, payment, return and dispute paths. A return or dispute starts from
 * an order: options and request are addressed by order id under /orders, and the resulting record
 * is then followed under /me by its own id. Payments likewise split between the order's payment
 * path and paths under /payments.
 */
import { type Id, path } from '@/core/routes/path'

export const customerAfterSalesSummary = '/me/after-sales/summary'
export const customerDisputes = '/me/disputes'
export const customerDisputeDetail = (disputeId: Id) => path`/me/disputes/${disputeId}`
export const customerDisputeClose = (disputeId: Id) => path`/me/disputes/${disputeId}/close`
/**
 * Escalation, closing and reopening are separate endings on one dispute, so the choice of builder
 * decides the transition requested.
 */
export const customerDisputeEscalate = (disputeId: Id) => path`/me/disputes/${disputeId}/escalate`
export const customerDisputeMessages = (disputeId: Id) => path`/me/disputes/${disputeId}/messages`
export const customerDisputeReopen = (disputeId: Id) => path`/me/disputes/${disputeId}/reopen`
export const customerReturns = '/me/returns'
export const customerReturnDetail = (returnId: Id) => path`/me/returns/${returnId}`
export const customerReturnEscalate = (returnId: Id) => path`/me/returns/${returnId}/escalate`
export const orders = '/orders'
export const myOrders = '/orders/my'
/**
 * Shares its position with the my segment of `myOrders`; an order id of my would spell that list's
 * path.
 */
export const customerOrderDetail = (orderId: Id) => path`/orders/${orderId}`
export const customerOrderCancel = (orderId: Id) => path`/orders/${orderId}/cancel`
export const customerOrderCancellationOptions = (orderId: Id) => path`/orders/${orderId}/cancellation-options`
export const customerOrderContactMerchant = (orderId: Id) => path`/orders/${orderId}/contact/merchant`
export const customerOrderContactSupport = (orderId: Id) => path`/orders/${orderId}/contact/support`
export const orderDeliveryConfirmation = (orderId: Id) => path`/orders/${orderId}/delivery-confirmation`
export const customerOrderDeliveryProof = (orderId: Id) => path`/orders/${orderId}/delivery-proof`
export const customerOrderDisputeOptions = (orderId: Id) => path`/orders/${orderId}/dispute-options`
export const customerOrderDisputeRequest = (orderId: Id) => path`/orders/${orderId}/dispute-request`
export const customerOrderInvoice = (orderId: Id) => path`/orders/${orderId}/invoice`
/**
 * Order first, then proposal: order 12 and proposal 3 spell
 * /orders/12/partial-proposals/3/decision. The decision itself is not part of the path.
 */
export const customerPartialProposalDecision = (orderId: Id, proposalId: Id) =>
  path`/orders/${orderId}/partial-proposals/${proposalId}/decision`
export const customerOrderPayment = (orderId: Id) => path`/orders/${orderId}/payment`
/**
 * Reached through the order, so no payment id is needed here; `paymentProofs` below addresses
 * proofs by payment id instead.
 */
export const customerOrderPaymentProof = (orderId: Id) => path`/orders/${orderId}/payment/proof`
export const customerOrderPaymentRetry = (orderId: Id) => path`/orders/${orderId}/payment/retry`
export const customerOrderReorder = (orderId: Id) => path`/orders/${orderId}/reorder`
/**
 * Pairs with the request path below under the same order id; the dispute options and dispute
 * request above form the same pair.
 */
export const orderReturnOptions = (orderId: Id) => path`/orders/${orderId}/return-options`
export const orderReturnRequest = (orderId: Id) => path`/orders/${orderId}/return-request`
export const customerOrderReviewOptions = (orderId: Id) => path`/orders/${orderId}/review-options`
export const customerOrderReviews = (orderId: Id) => path`/orders/${orderId}/reviews`
export const customerOrderShipment = (orderId: Id) => path`/orders/${orderId}/shipment`
/**
 * Identified by the order, whereas the merchant's reschedule path in the delivery endpoints takes
 * a shipment id.
 */
export const customerOrderShipmentReschedule = (orderId: Id) => path`/orders/${orderId}/shipment/reschedule`
export const paymentMethods = '/payments/methods'
export const myPayments = '/payments/my'
/**
 * The orders segment marks the id as an order's; without it, as in the next builder, the id in the
 * path is a payment's.
 */
export const orderPaymentIntent = (orderId: Id) => path`/payments/orders/${orderId}/intents`
export const paymentProofs = (paymentId: Id) => path`/payments/${paymentId}/proofs`
