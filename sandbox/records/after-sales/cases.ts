import { files } from '../../seed/files'
import { days, fromNow, type World } from '../../server/world'
import type { Refund } from '../money/payment'
import type { Order, OrderLine } from '../orders/order'
import { branchOf } from '../orders/parties'
import { type Act, type Entry, entryOf, type Party } from '../trade'

/** What returns and disputes have in common. Their statuses are the customer's codes. */
interface Case<Status extends string> {
  id: number
  publicId: string
  order: Order
  status: Status
  /** File ids. */
  attachments: string[]
  merchantResponse: string
  createdAt: string
  timeline: Entry<Status>[]
}

export type ReturnStatus =
  | 'PENDING_MERCHANT'
  | 'MERCHANT_APPROVED'
  | 'MERCHANT_REJECTED'
  | 'ESCALATED'
  | 'RECEIVED'
  | 'REFUND_PENDING'
  | 'REFUNDED'
  | 'REJECTED'

export interface ReturnRequest extends Case<ReturnStatus> {
  reason: string
  details: string
  contactNote: string
  conditionCode: string
  refundMethod: string
  returnMethod: string
  items: { line: OrderLine; quantity: number }[]
  /** What the parts cost, less `discount`: their share of the order's. */
  amount: number
  discount: number
  adminDecision: '' | 'APPROVED' | 'REJECTED'
  adminDecisionNote: string
}

export type DisputeStatus =
  'WAITING_MERCHANT' | 'MERCHANT_RESPONDED' | 'UNDER_REVIEW' | 'ESCALATED' | 'RESOLVED' | 'REJECTED' | 'CLOSED'

export interface Dispute extends Case<DisputeStatus> {
  reasonCode: string
  subject: string
  description: string
  priority: string
  /** MERCHANT_ACCEPTED, MERCHANT_REJECTED, ADMIN_ACCEPTED or ADMIN_REJECTED; empty while there is none. */
  decision: string
  decisionNote: string
  /** What its decisions give back, unless finance refuses. */
  refunds: Refund[]
  /** The customer says that the order never came. */
  neverCame: boolean
  messages: {
    id: number
    party: Party
    senderName: string
    message: string
    attachments: string[]
    createdAt: string
  }[]
}

/** Writes the status down and nothing more. */
export function noteCase<Status extends string>(world: World, one: Case<Status>, status: NoInfer<Status>, act: Act) {
  one.status = status
  one.timeline.push(entryOf(world, status, act))
}

export const caseUpdatedAt = (one: Case<string>) => one.timeline.at(-1)?.at ?? one.createdAt

/** The store has left it unanswered for two days. */
export const isOverdue = (world: World, one: Case<string>) =>
  ['PENDING_MERCHANT', 'WAITING_MERCHANT'].includes(one.status) && caseUpdatedAt(one) < fromNow(world, -days(2))

/** The files that a body names. Both sides of the order may open them from now on. */
export function filesFor(world: World, order: Order, sent: unknown) {
  const ids = Array.isArray(sent) ? sent.filter(id => typeof id === 'string') : []
  const store = branchOf(world, order).organization.members.map(one => one.personId)
  for (const id of ids)
    files(world)
      .get(id)
      ?.readers.push(order.personId, ...store)
  return ids
}
