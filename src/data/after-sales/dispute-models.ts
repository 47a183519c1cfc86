import { firstAmount, firstDate, firstMaps, firstText, firstTruth, isMap, type JsonMap, toText } from '@/core/read/read'
import { disputeStatusLabel } from './case-labels'
import { readCase, readFiles, textsIn } from './case-readers'

const stages = {
  open: ['OPEN', 'WAITING_MERCHANT', 'MERCHANT_RESPONDED'],
  review: ['UNDER_REVIEW', 'ADMIN_REVIEW', 'ESCALATED'],
  ended: ['RESOLVED', 'REJECTED', 'CLOSED'],
}
export const isInStage = (stage: keyof typeof stages, status: string) => stages[stage].includes(status.toUpperCase())

const readMessage = (map: JsonMap) => ({
  id: firstText(map, 'id'),
  senderName: firstText(map, 'senderName') || 'برنتوفا',
  message: firstText(map, 'message'),
  fromCustomer: firstTruth(map, 'fromCustomer') ?? false,
  createdAt: firstDate(map, 'createdAt'),
  attachments: readFiles(map),
})

function readDispute(map: JsonMap) {
  const status = toText(map.status ?? 'OPEN')
  const hasEnded = isInStage('ended', status)
  const saysReopen = 'canReopen' in map || 'can_reopen' in map
  return {
    ...readCase(map),
    status,
    statusLabel: disputeStatusLabel(status),
    reasonCode: firstText(map, 'reasonCode'),
    subject: toText(map.subject ?? (firstText(map, 'reasonCode') || 'نزاع عميل')),
    description: firstText(map, 'description'),
    decision: firstText(map, 'decision'),
    decisionNote: firstText(map, 'decisionNote'),
    /** What the decision gives back. */
    refundAmount: firstAmount(map, 'refundAmount'),
    priority: firstText(map, 'priority') || 'NORMAL',
    canReply: !hasEnded,
    canReopen: saysReopen ? (firstTruth(map, 'canReopen') ?? false) : hasEnded,
    attachments: readFiles(map),
    messages: firstMaps(map, 'messages').map(readMessage),
  }
}
export type CustomerDisputeModel = ReturnType<typeof readDispute>
export const CustomerDisputeModel = { fromMap: readDispute }

const readOptions = (map: JsonMap) => ({
  orderNumber: firstText(map, 'orderNumber'),
  status: firstText(map, 'status'),
  paymentStatus: firstText(map, 'paymentStatus'),
  organizationName: firstText(map, 'organizationName') || 'المتجر',
  canOpen: firstTruth(map, 'canOpen') ?? false,
  blockedReason: firstText(map, 'blockedReason'),
  reasons: textsIn(map.reasons),
  activeDispute: isMap(map.activeDispute) ? readDispute(map.activeDispute) : null,
})
export type CustomerDisputeOptionsModel = ReturnType<typeof readOptions>
export const CustomerDisputeOptionsModel = { fromMap: readOptions }
