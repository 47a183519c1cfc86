import type { Dispute, ReturnRequest } from '../../records/after-sales/cases'
import { activeReturnOf, returnableOf } from '../../records/after-sales/returns'
import type { Coupon } from '../../records/coupons'
import type { Shipment } from '../../records/delivery/shipment'
import type { Order } from '../../records/orders/order'

// The stored codes in each reader's words. A list's filter compares with these too.

const translated =
  (words: Record<string, string>) =>
  (code: string): string =>
    words[code] ?? code

const returnWords = translated({
  PENDING_MERCHANT: 'PENDING',
  ESCALATED: 'PENDING',
  MERCHANT_APPROVED: 'APPROVED',
  MERCHANT_REJECTED: 'REJECTED',
  REFUNDED: 'PAID',
})
const disputeWords = translated({ WAITING_MERCHANT: 'OPEN', MERCHANT_RESPONDED: 'OPEN', ESCALATED: 'UNDER_REVIEW' })

export const merchantWords = {
  /** Also the words of /payments/my. */
  payment: (order: Order) => translated({ PENDING: 'WAITING_PROOF', CONFIRMED: 'PAID' })(order.paymentStatus),
  shipment: (shipment: Shipment) => translated({ READY_FOR_PICKUP: 'ASSIGNED' })(shipment.status),
  return: (request: ReturnRequest) => returnWords(request.status),
  dispute: (dispute: Dispute) => disputeWords(dispute.status),
}

export const officeWords = {
  order(order: Order) {
    if (activeReturnOf(order)) return 'RETURN_REQUESTED'
    // A part of it may have come back, while the customer keeps the rest.
    if (order.returns.length && order.lines.every(line => !returnableOf(order, line))) return 'REFUNDED'
    return order.status === 'PREPARING' ? 'PROCESSING' : order.status
  },
  payment: (order: Order) => translated({ CONFIRMED: 'PAID' })(order.paymentStatus),
  discountType: (coupon: Coupon) => translated({ PERCENT: 'PERCENTAGE', FIXED: 'FIXED_AMOUNT' })(coupon.discountType),
}
