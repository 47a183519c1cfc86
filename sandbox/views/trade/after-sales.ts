/*
 * Builds the cases themselves and the options an order has for opening one. Both case views start
 * from the facts in caseView. Both option views ask for a blocked reason, let it decide whether
 * opening is allowed, and embed the active case through its own view. The rules on eligibility and
 * escalation come from the imported records.
 */
import { type Dispute, isOverdue, type ReturnRequest, type ReturnStatus } from '../../records/after-sales/cases'
import {
  activeDisputeOf,
  canEscalateDispute,
  canReopenDispute,
  disputeBlockedReason,
  givenBackBy,
} from '../../records/after-sales/disputes'
import {
  activeReturnOf,
  canEscalateReturn,
  discountOnParts,
  returnableOf,
  returnBlockedReason,
  returnReasons,
} from '../../records/after-sales/returns'
import { type Order, totalOf } from '../../records/orders/order'
import { branchOf } from '../../records/orders/parties'
import type { World } from '../../server/world'

// Returns and disputes as their customer reads them.

const caseView = (world: World, one: ReturnRequest | Dispute) => ({
  id: one.id,
  publicId: one.publicId,
  orderId: one.order.id,
  orderNumber: one.order.number,
  organizationName: branchOf(world, one.order).organization.name,
  status: one.status,
  merchantResponse: one.merchantResponse,
  attachments: one.attachments,
  sla: { breached: isOverdue(world, one) },
})

/**
 * The Record type makes the compiler demand a title for each status, so a new one cannot come out
 * untitled. returnView replaces two of these titles in special cases.
 */
const returnEvents: Record<ReturnStatus, string> = {
  PENDING_MERCHANT: 'تم إنشاء الطلب',
  MERCHANT_APPROVED: 'تمت الموافقة على الإرجاع',
  MERCHANT_REJECTED: 'رفض التاجر الإرجاع',
  ESCALATED: 'صُعّد الطلب إلى الإدارة',
  RECEIVED: 'استلم المتجر القطع',
  REFUND_PENDING: 'أحيل المبلغ للاسترداد',
  REFUNDED: 'أعيد المبلغ إلى المحفظة',
  REJECTED: 'رفضت الإدارة الإرجاع',
}

export function returnView(world: World, request: ReturnRequest) {
  const { reason, amount, discount, adminDecision, adminDecisionNote, timeline } = request
  const { refundMethod, returnMethod, conditionCode } = request
  // Asks the timeline and not the present status: a return that has moved on to REFUNDED still
  // counts as received if that step was recorded.
  const hasReached = (status: ReturnStatus) => timeline.some(entry => entry.status === status)
  // The usual title of REFUNDED speaks of the wallet, so a bank transfer needs its own. The other
  // exception is a RECEIVED entry by FINANCE, told as a refused refund and not as a second arrival
  // of the parts.
  const isBanked = refundMethod === 'BANK_TRANSFER'
  // Approval covers the whole request: a line of 3 shows 3 approved afterwards and 0 before. It is
  // also tested before rejection, so a return that was approved and later REJECTED keeps APPROVED
  // on its items. Without approval, the ending REJECTED catches both the merchant's refusal and
  // the administration's.
  const isApproved = hasReached('MERCHANT_APPROVED')
  return {
    ...caseView(world, request),
    ...{ reason, amount, discount, currency: 'YER', adminDecision, adminDecisionNote },
    ...{ refundMethod, returnMethod, conditionCode },
    canEscalate: canEscalateReturn(request),
    items: request.items.map(({ line, quantity }) => ({
      id: line.id,
      title: line.title,
      quantity,
      approvedQuantity: isApproved ? quantity : 0,
      receivedQuantity: hasReached('RECEIVED') ? quantity : 0,
      decision: isApproved ? 'APPROVED' : request.status.endsWith('REJECTED') ? 'REJECTED' : '',
    })),
    timeline: timeline.map(({ status, note, party }, index) => ({
      id: index + 1,
      type: status,
      title:
        isBanked && status === 'REFUNDED'
          ? 'حُوّل المبلغ إلى البنك'
          : party === 'FINANCE' && status === 'RECEIVED'
            ? 'رفضت المالية الاسترداد'
            : returnEvents[status],
      description: note,
      actorType: party,
    })),
  }
}

export function returnOptionsView(world: World, order: Order) {
  // An empty reason means that a return may be opened; canReturn is just its negation.
  const blockedReason = returnBlockedReason(world, order)
  const active = activeReturnOf(order)
  return {
    orderNumber: order.number,
    status: order.status,
    currency: 'YER',
    totalAmount: totalOf(order),
    discount: discountOnParts(world, order),
    canReturn: !blockedReason,
    blockedReason,
    returnWindowDays: branchOf(world, order).organization.returnWindowDays,
    policySummary: '',
    reasons: returnReasons,
    refundMethods: ['WALLET', 'BANK_TRANSFER'],
    items: order.lines.map(line => {
      const { id, listingId, title, quantity, unitPrice } = line
      // What may still be returned of this line, sent as the upper limit for the reader's choice.
      const left = returnableOf(order, line)
      // Hides the order's reason of the same name. A line looks only at its own remainder, so it
      // can be returnable while the order as a whole is blocked; readers need canReturn as well.
      const blockedReason = left ? '' : 'سبق طلب إرجاع هذه القطعة.'
      return { id, listingId, title, quantity, unitPrice, maxReturnQuantity: left, returnable: left > 0, blockedReason }
    }),
    activeRequest: active ? returnView(world, active) : null,
  }
}

/**
 * Each message loses its party and tells only whether the customer wrote it, so the other parties
 * look alike to the reader.
 */
export function disputeView(world: World, dispute: Dispute) {
  const { reasonCode, subject, description, priority, decision, decisionNote } = dispute
  return {
    ...caseView(world, dispute),
    ...{ reasonCode, subject, description, priority, decision, decisionNote },
    refundAmount: givenBackBy(dispute),
    canEscalate: canEscalateDispute(dispute),
    canReopen: canReopenDispute(dispute),
    messages: dispute.messages.map(({ party, ...message }) => ({ ...message, fromCustomer: party === 'CUSTOMER' })),
  }
}

export function disputeOptionsView(world: World, order: Order) {
  // Works as for returns: an empty reason makes canOpen true.
  const blockedReason = disputeBlockedReason(order)
  const active = activeDisputeOf(order)
  return {
    orderNumber: order.number,
    status: order.status,
    paymentStatus: order.paymentStatus,
    organizationName: branchOf(world, order).organization.name,
    canOpen: !blockedReason,
    blockedReason,
    reasons: ['PRODUCT_NOT_AS_DESCRIBED', 'WRONG_ITEM', 'DAMAGED_ITEM', 'MISSING_ITEM', 'REFUND_DELAY', 'OTHER'],
    activeDispute: active ? disputeView(world, active) : null,
  }
}
