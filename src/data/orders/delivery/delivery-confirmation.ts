import { first, firstText, type JsonMap, toText } from '@/core/read/read'
import { lookUp } from '@/core/texts/labels'

const labels: Record<string, string> = {
  PENDING_CUSTOMER: 'بانتظار تأكيد الاستلام',
  DISPUTED: 'بلاغ عدم استلام مفتوح',
  CONFIRMED: 'تم تأكيد الاستلام',
  AUTO_CONFIRMED: 'تم الإكمال تلقائيًا',
}

/** Nobody is asked whether an order came that was called off, or whose money is all back. */
export const isPastAsking = (status: string, paymentStatus: string) =>
  ['CANCELLED', 'CANCELED', 'REJECTED', 'REFUNDED'].includes(status.toUpperCase()) ||
  paymentStatus.toUpperCase() === 'REFUNDED'

/** Whether the customer has said that the order came. */
export type DeliveryConfirmationState = ReturnType<typeof readConfirmation>

function readConfirmation(map: JsonMap) {
  const status = (firstText(map, 'status') || 'NOT_READY').toUpperCase()
  const asked = [map.requires_customer_action, map.requiresCustomerAction].includes(true)
  const isDisputed = status === 'DISPUTED'
  return {
    status,
    statusLabel: toText(first(map, 'status_label') ?? lookUp(labels, status) ?? 'لم يبدأ تأكيد التسليم'),
    requiresCustomerAction: asked || isDisputed || status === 'PENDING_CUSTOMER',
    disputeReason: firstText(map, 'dispute_reason'),
    isConfirmed: status === 'CONFIRMED' || status === 'AUTO_CONFIRMED',
    isDisputed,
  }
}

export const DeliveryConfirmationState = { fromMap: readConfirmation }
