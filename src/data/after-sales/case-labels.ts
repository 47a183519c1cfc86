/*
 * Puts the codes of returns and disputes into Arabic words and gives each status a colour. Most
 * labels come from `teller`, which is given a table, the words for an empty code and, for returns,
 * a second table to fall back on. Some tables are also exported as choices, so their keys are
 * values that get sent as well as looked up. `caseTone` works apart from the labels, so a new
 * status needs an entry in both places.
 */
import { teller } from '@/core/texts/labels'
import { detailLabels } from '@/data/orders/order-labels'
import type { ReturnTerms } from './case-readers'

const returnWords = {
  PENDING_MERCHANT: 'بانتظار رد التاجر',
  MERCHANT_APPROVED: 'وافق التاجر',
  MERCHANT_PARTIAL: 'موافقة جزئية',
  MERCHANT_REJECTED: 'رفض التاجر',
  RETURN_IN_TRANSIT: 'المرتجع في الطريق',
  RECEIVED: 'تم الاستلام والفحص',
  ESCALATED: 'مصعّد للإدارة',
  ADMIN_REVIEW: 'قيد مراجعة الإدارة',
  UNDER_ADMIN_REVIEW: 'قيد مراجعة الإدارة',
  REFUND_PENDING: 'بانتظار الاسترداد',
  REFUNDED: 'تم الاسترداد',
  REJECTED: 'مرفوض',
  CANCELLED: 'ملغي',
}

const openRequestWords = {
  PENDING: 'قيد المراجعة',
  APPROVED: 'مقبول',
  RECEIVED: 'تم استلام القطعة',
  PAID: 'تم الاسترداد',
  REJECTED: 'مرفوض',
}

// The server has two sets of codes for one return, the customer's and the store's. Either may come anywhere.
export const returnStatusLabel = teller(returnWords, 'غير محدد', openRequestWords)
/**
 * Which table comes first matters for RECEIVED, which both hold with different words: the store's
 * words lead here, the customer's in `returnStatusLabel`.
 */
export const openRequestLabel = teller(openRequestWords, '', returnWords)

const orderWords = teller(
  { COMPLETED: 'مكتمل', DELIVERED: 'تم التسليم', CANCELLED: 'ملغي', PENDING: 'بانتظار التأكيد', CONFIRMED: 'مؤكد' },
  'غير محدد',
)
export const caseOrderStatusLabel = (code: string) => detailLabels.status(orderWords(code))

/**
 * These are the same three codes that `offeredRefundMethods` falls back on when the server offers
 * none.
 */
export const refundMethodLabel = teller(
  { WALLET: 'إلى محفظة برنتوفا', BANK_TRANSFER: 'تحويل بنكي', ORIGINAL_PAYMENT: 'نفس طريقة الدفع' },
  '',
)

/** A transfer goes to the account that the contact note names: a number, and whose it is. */
export const lacksAccount = (note: string) => !/(\p{Nd}[\s-]*){5}/u.test(note) || !/\p{L}{2}/u.test(note)

/**
 * The keys are sent as `returnMethod`, and `blankReturnForm` starts with DELIVERY_PICKUP, so a key
 * changed here must change there too.
 */
export const returnMethods = { DELIVERY_PICKUP: 'استلام من العنوان', BRANCH_DROP_OFF: 'تسليم في الفرع' }
/**
 * The empty fallback is what lets `returnTermFacts` leave out a row the server told nothing about.
 */
const returnMethodLabel = teller(returnMethods, '')

/**
 * Sent as `conditionCode`; the blank form starts with ORIGINAL.
 */
export const partConditions = {
  ORIGINAL: 'بحالتها الأصلية',
  OPENED: 'تم فتحها فقط',
  INSTALLED: 'تم تركيبها أو تجربتها',
  DAMAGED_ON_ARRIVAL: 'وصلت تالفة',
}
const partConditionLabel = teller(partConditions, '')

/** What the server has told of it; left out where it told nothing. */
export const returnTermFacts = ({ returnMethod, refundMethod, conditionCode }: ReturnTerms) =>
  [
    ['طريقة تسليم المرتجع', returnMethodLabel(returnMethod)] as const,
    ['طريقة الاسترداد', refundMethodLabel(refundMethod)] as const,
    ['حالة القطعة', partConditionLabel(conditionCode)] as const,
  ].filter(([, value]) => value)

/**
 * Also part of the message `escalateDispute` throws for an ended dispute, where CLOSED reads
 * «مغلق».
 */
export const disputeStatusLabel = teller(
  {
    OPEN: 'مفتوح',
    WAITING_MERCHANT: 'بانتظار رد التاجر',
    MERCHANT_RESPONDED: 'رد التاجر',
    UNDER_REVIEW: 'قيد مراجعة الإدارة',
    ADMIN_REVIEW: 'قيد مراجعة الإدارة',
    ESCALATED: 'مصعّد للإدارة',
    RESOLVED: 'تم الحل',
    REJECTED: 'مرفوض',
    CLOSED: 'مغلق',
  },
  'غير محدد',
)

const disputeReasons = {
  PRODUCT_NOT_AS_DESCRIBED: 'القطعة غير مطابقة للوصف',
  WRONG_ITEM: 'تم إرسال قطعة مختلفة',
  DAMAGED_ITEM: 'القطعة تالفة أو مكسورة',
  MISSING_ITEM: 'قطعة أو كمية ناقصة',
  LATE_DELIVERY: 'تأخر التسليم',
  REFUND_DELAY: 'تأخر الاسترداد المالي',
  MERCHANT_NOT_RESPONDING: 'المتجر لا يرد',
  PAYMENT_PROBLEM: 'مشكلة في الدفع',
  OTHER: 'سبب آخر',
}
/**
 * Keys come in the order written above, so OTHER stays last.
 */
export const usualDisputeReasons = Object.keys(disputeReasons)
export const disputeReasonLabel = teller(disputeReasons, '')

const priorities: Record<string, string> = { HIGH: 'مهم', URGENT: 'عاجل', LOW: 'منخفض' }
/**
 * Unlike an unknown return status, an unknown priority is not shown as it came: it reads as the
 * ordinary one, as does an empty one.
 */
export const priorityLabel = (code: string) => priorities[code.toUpperCase()] ?? 'عادي'

/**
 * The codes that begin with MERCHANT_ or ADMIN_ give whole sentences with their own full stop, the
 * bare ones just a word or two.
 */
export const decisionLabel = teller(
  {
    APPROVED: 'مقبول',
    PARTIAL: 'موافقة جزئية',
    REJECTED: 'مرفوض',
    PENDING: 'قيد المراجعة',
    MERCHANT_ACCEPTED: 'قبل التاجر المطالبة.',
    MERCHANT_REJECTED: 'رفض التاجر المطالبة.',
    ADMIN_ACCEPTED: 'قبلت الإدارة المطالبة.',
    ADMIN_REJECTED: 'رفضت الإدارة المطالبة.',
  },
  '',
)

export const actorLabel = teller(
  { CUSTOMER: 'العميل', MERCHANT: 'التاجر', ADMIN: 'الإدارة', FINANCE: 'المالية', SYSTEM: 'النظام' },
  '',
)

/**
 * Codes must be in upper case, as `caseTone` raises the status before it looks. A code listed
 * under two tones would take the earlier one. One listed nowhere, such as CANCELLED, is 'neutral'.
 */
const codesByTone = {
  warning: ['PENDING', 'PENDING_MERCHANT', 'OPEN', 'WAITING_MERCHANT'],
  info: [
    'APPROVED',
    'MERCHANT_APPROVED',
    'MERCHANT_PARTIAL',
    'MERCHANT_RESPONDED',
    'RETURN_IN_TRANSIT',
    'UNDER_REVIEW',
    'IN_REVIEW',
    'ADMIN_REVIEW',
    'UNDER_ADMIN_REVIEW',
    'ESCALATED',
  ],
  primary: ['RECEIVED', 'REFUND_PENDING'],
  success: ['PAID', 'REFUNDED', 'RESOLVED'],
  error: ['REJECTED', 'MERCHANT_REJECTED', 'CLOSED'],
}
/**
 * `Object.keys` is typed as plain strings; without the cast a tone could not index `codesByTone`.
 */
const tones = Object.keys(codesByTone) as (keyof typeof codesByTone)[]

/** The colour of a return's or a dispute's status, on either side. */
export const caseTone = (status: string) =>
  tones.find(tone => codesByTone[tone].includes(status.toUpperCase())) ?? 'neutral'
