import { firstAmount, firstDate, firstMap, firstMaps, firstText, isMap, type JsonMap } from '@/core/read/read'
import { firstCount } from '@/core/read/records'
import { readReturnTerms } from '@/data/after-sales/case-readers'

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
  timeline: firstMaps(map, 'timeline').map(readTimelineEntry),
})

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
  merchantNote: firstText(map, 'merchant_note'),
  items: firstMaps(map, 'items').map(readReturnItem),
})
export type MerchantReturnRequest = ReturnType<typeof readReturn>
export type ReturnedParts = Pick<MerchantReturnRequest, 'id' | 'reason' | 'conditionCode'>

// "مختلفة" (another part) holds a word for damage, and "بدون كسر" says that there is none.
const damage =
  /(?<!(?:غير|بدون|بلا|أي) )(?:damage|broken|defect|تالف|(?<!خ)تلف|كسر|مكسور|معيب|معطوب|محروق|مشروخ|لا [تي]عمل)/i

/** As the customer says, or the store's note on what came in. */
export const isBroken = ({ reason, conditionCode }: ReturnedParts, note = '') =>
  damage.test(`${conditionCode} ${reason} ${note}`)

const readMessage = (map: JsonMap) => ({
  id: firstText(map, 'id', 'publicId'),
  senderName: firstText(map, 'sender_name') || 'النظام',
  message: firstText(map, 'message'),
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
