/*
 * Puts status and priority codes into the Arabic words a store reads. A status goes through the
 * store's own table first, and whatever comes out is handed to the customer's labels.
 */
import { teller } from '@/core/texts/labels'
import { disputeStatusLabel, returnStatusLabel } from '@/data/after-sales/case-labels'

/**
 * PAID and REFUNDED share one wording, so a store sees them as the same state.
 */
const returnWords = {
  PENDING: 'قيد المراجعة',
  APPROVED: 'مقبول',
  RECEIVED: 'تم الاستلام',
  PAID: 'تم الاسترداد',
  REFUNDED: 'تم الاسترداد',
  REJECTED: 'مرفوض',
}

const disputeWords = {
  OPEN: 'مفتوحة',
  UNDER_REVIEW: 'قيد المراجعة',
  IN_REVIEW: 'قيد المراجعة',
  RESOLVED: 'تم الحل',
  REJECTED: 'مرفوضة',
  CLOSED: 'مغلقة',
}

// A history may hold the customer's codes; those are told in the customer's words.
export const merchantReturnLabel = (code: string) => returnStatusLabel(teller(returnWords, 'غير محدد')(code))
export const merchantDisputeLabel = (code: string) => disputeStatusLabel(teller(disputeWords, 'غير محددة')(code))

/**
 * The fallback is the word for NORMAL.
 */
export const merchantPriorityLabel = teller({ LOW: 'منخفضة', NORMAL: 'عادية', HIGH: 'عالية', URGENT: 'عاجلة' }, 'عادية')
