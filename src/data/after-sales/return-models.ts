import {
  first,
  firstAmount,
  firstMaps,
  firstText,
  firstTruth,
  firstWhole,
  isMap,
  type JsonMap,
  toTruth,
  toWhole,
} from '@/core/read/read'
import { returnStatusLabel } from './case-labels'
import { readCase, readFiles, readReturnTerms, textsIn } from './case-readers'

function readItem(map: JsonMap) {
  const quantity = firstWhole(map, 'quantity', 'orderedQuantity') ?? 0
  return {
    id: firstText(map, 'id', 'orderItemId'),
    listingId: firstText(map, 'listingId'),
    title: firstText(map, 'title', 'productName') || 'قطعة غيار',
    quantity,
    maxReturnQuantity: toWhole(first(map, 'maxReturnQuantity') ?? quantity) ?? 0,
    approvedQuantity: firstWhole(map, 'approvedQuantity') ?? 0,
    receivedQuantity: firstWhole(map, 'receivedQuantity') ?? 0,
    unitPrice: firstAmount(map, 'unitPrice'),
    returnable: toTruth(map.returnable ?? true) ?? false,
    blockedReason: firstText(map, 'blockedReason'),
    decision: firstText(map, 'decision'),
  }
}
export type CustomerReturnItemModel = ReturnType<typeof readItem>

const readEvent = (map: JsonMap) => ({
  id: firstText(map, 'id'),
  type: firstText(map, 'type'),
  title: firstText(map, 'title'),
  description: firstText(map, 'description'),
  actorType: firstText(map, 'actorType'),
})

function readRequest(map: JsonMap) {
  const status = firstText(map, 'status')
  const isRefunded = ['REFUNDED', 'PAID'].includes(status.toUpperCase())
  const adminDecision = firstText(map, 'adminDecision')
  // The store had refused it, and must not be said to have agreed.
  const isOverruled = status.toUpperCase() === 'MERCHANT_APPROVED' && adminDecision !== ''
  return {
    ...readCase(map),
    ...readReturnTerms(map),
    status,
    statusLabel: isOverruled ? 'وافقت الإدارة' : returnStatusLabel(status),
    isRefunded,
    isClosed: isRefunded || ['REJECTED', 'CANCELLED'].includes(status.toUpperCase()),
    reason: firstText(map, 'reason'),
    amount: firstAmount(map, 'amount', 'requestedAmount'),
    currency: firstText(map, 'currency') || 'YER',
    adminDecision,
    adminDecisionNote: firstText(map, 'adminDecisionNote'),
    attachments: readFiles(map),
    items: firstMaps(map, 'items').map(readItem),
    timeline: firstMaps(map, 'timeline').map(readEvent),
  }
}
export type CustomerReturnRequestModel = ReturnType<typeof readRequest>
export const CustomerReturnRequestModel = { fromMap: readRequest }

const readOptions = (map: JsonMap) => ({
  orderNumber: firstText(map, 'orderNumber'),
  status: firstText(map, 'status'),
  currency: firstText(map, 'currency') || 'YER',
  totalAmount: firstAmount(map, 'totalAmount'),
  /** What the order's discount took off all its parts. */
  discount: firstAmount(map, 'discount'),
  canReturn: firstTruth(map, 'canReturn') ?? false,
  returnWindowDays: toWhole(first(map, 'returnWindowDays') ?? 7) ?? 0,
  policySummary: firstText(map, 'policySummary', 'policyVersion'),
  blockedReason: firstText(map, 'blockedReason'),
  reasons: textsIn(map.reasons),
  refundMethods: textsIn(first(map, 'refundMethods')),
  items: firstMaps(map, 'items').map(readItem),
  activeRequest: isMap(map.activeRequest) ? readRequest(map.activeRequest) : null,
})
export type CustomerReturnOptionsModel = ReturnType<typeof readOptions>
export const CustomerReturnOptionsModel = { fromMap: readOptions }
