import {
  firstAmount,
  firstCode,
  firstDate,
  firstMap,
  firstMaps,
  firstNumber,
  firstText,
  firstTruth,
  isMap,
  type JsonMap,
} from '@/core/read/read'
import { firstCount } from '@/core/read/records'
import { readFiles, readReturnTerms } from '@/data/after-sales/case-readers'

const readTimelineEntry = (map: JsonMap) => ({
  status: firstText(map, 'status', 'event'),
  note: firstText(map, 'note', 'message'),
  createdAt: firstDate(map, 'created_at'),
  actorName: firstText(map, 'actor_name') || 'النظام',
})
export type MerchantCaseTimelineEntry = ReturnType<typeof readTimelineEntry>

/** What a return and a dispute have alike. */
const readCase = (map: JsonMap) => ({
  id: firstText(map, 'publicId', 'id'),
  orderNumber: firstText(map, 'order_number'),
  customerName: firstText(map, 'customer_name') || 'عميل',
  customerPhone: firstText(map, 'customer_phone', 'phone'),
  updatedAt: firstDate(map, 'updated_at'),
  attachments: readFiles(map),
  timeline: firstMaps(map, 'timeline').map(readTimelineEntry),
})
export type MerchantCase = Pick<ReturnType<typeof readCase>, 'id' | 'timeline'>

/**
 * Whether a case has taken a step since it was `seen`. Its status need not tell: a customer may have taken a refusal
 * further, or finance have refused the money. The history may hold the customer's codes, as MERCHANT_REJECTED.
 */
export function hasTakenStep(now: MerchantCase, seen: MerchantCase, status: string, note: string) {
  const tellsNotes = note && now.timeline.some(one => one.note)
  const times = ({ timeline }: MerchantCase) =>
    timeline.filter(one => one.status.endsWith(status) && (!tellsNotes || one.note === note)).length
  return times(now) > times(seen)
}

const readReturnItem = (map: JsonMap) => ({
  productName: firstText(map, 'product_name') || 'منتج',
  quantity: firstCount(map, 'quantity'),
  totalAmount: firstAmount(map, 'total_amount'),
})

const readReturn = (map: JsonMap) => ({
  ...readCase(map),
  ...readReturnTerms(map),
  status: firstText(map, 'status') || 'PENDING',
  orderStatus: firstText(map, 'order_status'),
  paymentStatus: firstText(map, 'payment_status'),
  amount: firstAmount(map, 'amount'),
  currency: firstText(map, 'currency') || 'YER',
  reason: firstText(map, 'reason') || 'لا يوجد سبب مسجل',
  reasonCode: firstCode(map, 'reason_code'),
  merchantNote: firstText(map, 'merchant_note'),
  items: firstMaps(map, 'items').map(readReturnItem),
})
export type MerchantReturnRequest = ReturnType<typeof readReturn>
export type ReturnedParts = Pick<MerchantReturnRequest, 'reasonCode' | 'conditionCode'>

/** By what the customer chose. Only who receives the part can say how it is, whatever words the customer wrote. */
export const isSaidSound = ({ reasonCode, conditionCode }: ReturnedParts) =>
  reasonCode !== 'DAMAGED_ITEM' && conditionCode !== 'DAMAGED_ON_ARRIVAL'

/** Finance has refused to give the money back, and the store may ask again: why, or blank. Null where it has not. */
export function refundRefusal({ status, timeline }: Pick<MerchantReturnRequest, 'status' | 'timeline'>) {
  const last = [...timeline].sort((one, other) => Number(one.createdAt) - Number(other.createdAt)).at(-1)
  const wasAsked = status === 'RECEIVED' && timeline.some(one => one.status === 'REFUND_PENDING')
  return wasAsked ? (last?.note ?? '') : null
}

const readMessage = (map: JsonMap) => ({
  id: firstText(map, 'id', 'publicId'),
  senderName: firstText(map, 'sender_name') || 'النظام',
  message: firstText(map, 'message'),
  attachments: readFiles(map),
  createdAt: firstDate(map, 'created_at'),
})
export type MerchantCaseMessage = ReturnType<typeof readMessage>

const readDispute = (map: JsonMap) => ({
  ...readCase(map),
  /** A reason code or a sentence: show it through `disputeReasonLabel`. */
  subject: firstText(map, 'reason_code', 'subject') || 'شكوى عميل',
  description: firstText(map, 'description', 'message') || 'لا يوجد وصف إضافي',
  status: firstText(map, 'status') || 'OPEN',
  priority: firstText(map, 'priority') || 'NORMAL',
  resolutionNote: firstText(map, 'resolution_note'),
  /** What its decision has given back. */
  refundAmount: firstAmount(map, 'refund_amount'),
  /** What goes back to the customer when it is decided for them; null where the server does not say. */
  refundable: firstNumber(map, 'refundable_amount'),
  /** The customer says that the order never came: deciding for them calls it off. */
  neverCame: firstTruth(map, 'never_came') ?? false,
  messages: firstMaps(map, 'messages').map(readMessage),
})
export type MerchantDisputeCase = ReturnType<typeof readDispute>

const readReturnsSummary = (map: JsonMap) => ({
  total: firstCount(map, 'total'),
  pending: firstCount(map, 'pending'),
  approved: firstCount(map, 'approved'),
  refundedAmount: firstAmount(map, 'refunded_amount'),
  currency: firstText(map, 'currency') || 'YER',
})

const readDisputesSummary = (map: JsonMap) => ({
  total: firstCount(map, 'total'),
  open: firstCount(map, 'open'),
  underReview: firstCount(map, 'under_review'),
  resolved: firstCount(map, 'resolved'),
})

const unwrapped = (map: JsonMap) => (isMap(map.data) ? map.data : map)

export const MerchantReturnsResponse = {
  fromMap: (map: JsonMap) => ({
    summary: readReturnsSummary(firstMap(unwrapped(map), 'summary')),
    items: firstMaps(unwrapped(map), 'items', 'returns', 'data').map(readReturn),
  }),
}
export type MerchantReturnsResponse = ReturnType<typeof MerchantReturnsResponse.fromMap>

export const MerchantDisputesResponse = {
  fromMap: (map: JsonMap) => ({
    summary: readDisputesSummary(firstMap(unwrapped(map), 'summary')),
    items: firstMaps(unwrapped(map), 'items', 'disputes', 'data').map(readDispute),
  }),
}
export type MerchantDisputesResponse = ReturnType<typeof MerchantDisputesResponse.fromMap>
