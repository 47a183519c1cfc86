/*
 * Runs a dispute from its opening to its end, including the customer's answer on whether the order
 * came. Most changes of status go through `enter`, which writes the timeline and tells the parties
 * that did not act. Opening and reopening both refuse while another dispute of the order is open,
 * so `activeDisputeOf` has at most one to find. The order's `confirmation` ties the parts
 * together: `answerDelivery` sets it to DISPUTED, `payBack` and `grantedSumOf` read it, and
 * `enter` resets it once the dispute has ended.
 */
import { invalid, refuse, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import { openRefund, promisedOf, refundableOf } from '../money/refunds'
import { isDelivered, type Order } from '../orders/order'
import { enterStatus, moveOrder } from '../orders/order-changes'
import { type News, tellCustomer, tellOffice, tellStore } from '../orders/parties'
import { type Act, entryOf, nextNumber, sumOf, timeOf, wrongStepStatus } from '../trade'
import { type Dispute, type DisputeStatus, filesFor, noteCase } from './cases'
import { activeReturnOf, decideReturn, refundReturn } from './returns'

/**
 * ESCALATED and UNDER_REVIEW count as open, so a dispute that the office holds still blocks a new
 * one.
 */
export const isEnded = ({ status }: Dispute) => ['RESOLVED', 'REJECTED', 'CLOSED'].includes(status)
export const activeDisputeOf = (order: Order) => order.disputes.find(one => !isEnded(one))
export const canEscalateDispute = (dispute: Dispute) => !isEnded(dispute) && dispute.status !== 'ESCALATED'
export const canReopenDispute = (dispute: Dispute) => isEnded(dispute) && !activeDisputeOf(dispute.order)

/** Why no dispute can be opened now; empty when one can. */
export function disputeBlockedReason(order: Order) {
  // An order in any other status passes here, a cancelled one included. Callers test the text
  // itself, so it must stay empty when nothing stands in the way.
  if (order.status === 'PENDING') return 'يمكن فتح نزاع بعد تأكيد الطلب.'
  return activeDisputeOf(order) ? 'يوجد نزاع مفتوح لهذا الطلب.' : ''
}

/** From the request's body: reasonCode, description, subject, priority, attachments. */
export function openDispute(world: World, order: Order, sent: Record<string, unknown>, act: Act) {
  // All checks come before the number is drawn and the dispute is stored, so a refused request
  // leaves nothing behind.
  if (disputeBlockedReason(order)) refuse(409, 'DISPUTE_NOT_POSSIBLE', disputeBlockedReason(order))
  const reasonCode = textOf(sent.reasonCode) || invalid('اختر سبب النزاع')
  const description = textOf(sent.description) || invalid('اشرح المشكلة')
  const id = nextNumber(world, 'dispute')
  const dispute: Dispute = {
    id,
    publicId: `DSP-${id}`,
    order,
    status: 'WAITING_MERCHANT',
    reasonCode,
    subject: textOf(sent.subject) || `نزاع على الطلب ${order.number}`,
    description,
    priority: textOf(sent.priority) || 'NORMAL',
    attachments: filesFor(world, order, sent.attachments),
    merchantResponse: '',
    decision: '',
    decisionNote: '',
    refunds: [],
    neverCame: false,
    messages: [],
    createdAt: timeOf(world),
    timeline: [entryOf(world, 'WAITING_MERCHANT', act)],
  }
  order.disputes.push(dispute)
  // The description also becomes the first message, so the conversation starts with the claim. The
  // files stay on the dispute and are not repeated here.
  addMessage(world, dispute, description, [], act)
  // Not sent through `enter`: the opening entry is already in the timeline, and `enter` would
  // write a second one.
  tellOthers(world, dispute, ['ORDER', 'DISPUTE_OPENED', 'نزاع جديد', dispute.subject], act)
  return dispute
}

function addMessage(world: World, dispute: Dispute, message: string, attachments: string[], act: Act) {
  const id = nextNumber(world, 'dispute message')
  const senderName = act.by?.name ?? 'الإدارة'
  dispute.messages.push({ id, party: act.as, senderName, message, attachments, createdAt: timeOf(world) })
}

/**
 * A customer's act reaches the store, a store's act reaches the customer, and an act of the office
 * reaches both.
 */
function tellOthers(world: World, { order, publicId: dispute_id }: Dispute, news: News, act: Act) {
  if (act.as !== 'CUSTOMER') tellCustomer(world, order, news, { dispute_id })
  if (act.as !== 'MERCHANT') tellStore(world, order, news, { dispute_id })
}

function expectOpen(dispute: Dispute, act: Act) {
  if (isEnded(dispute)) refuse(wrongStepStatus(act), 'DISPUTE_ENDED', 'انتهى هذا النزاع')
}

/**
 * Does not check the present status; callers do that first. The status is written before `isEnded`
 * is asked, because that check must see the new one.
 */
function enter(world: World, dispute: Dispute, status: DisputeStatus, title: string, act: Act) {
  noteCase(world, dispute, status, act)
  // Unless it was granted, a claim that the order never came is over with its dispute, and the customer is asked anew.
  if (isEnded(dispute) && dispute.order.confirmation === 'DISPUTED') dispute.order.confirmation = 'PENDING_CUSTOMER'
  tellOthers(world, dispute, ['ORDER', `DISPUTE_${status}`, title, act.note], act)
}

/** From the request's body: message, attachments. The turn passes to the other side, unless the office has it. */
export function writeInDispute(world: World, dispute: Dispute, sent: Record<string, unknown>, act: Act) {
  expectOpen(dispute, act)
  const message = textOf(sent.message) || invalid('اكتب الرسالة')
  addMessage(world, dispute, message, filesFor(world, dispute.order, sent.attachments), act)
  // Holds the store's latest message only; earlier ones remain in `messages`.
  if (act.as === 'MERCHANT') dispute.merchantResponse = message
  // Uses `noteCase`, so the turn changes without news of its own; the message below is news
  // enough. UNDER_REVIEW and ESCALATED stay as they are.
  if (act.as === 'MERCHANT' && dispute.status === 'WAITING_MERCHANT')
    noteCase(world, dispute, 'MERCHANT_RESPONDED', act)
  // Only an answer to the store's reply gives it the turn again. A customer who writes twice in a
  // row adds no timeline entry, so the two days of `isOverdue` do not start anew.
  if (act.as === 'CUSTOMER' && dispute.status === 'MERCHANT_RESPONDED')
    noteCase(world, dispute, 'WAITING_MERCHANT', act)
  tellOthers(world, dispute, ['ORDER', 'DISPUTE_MESSAGE', 'رسالة جديدة في النزاع', message], act)
}

/**
 * Possible from any open status. An escalated dispute that comes under review can be escalated
 * again, since only ESCALATED itself bars that.
 */
export function reviewDispute(world: World, dispute: Dispute, act: Act) {
  expectOpen(dispute, act)
  enter(world, dispute, 'UNDER_REVIEW', 'النزاع قيد المراجعة', act)
}

export function escalateDispute(world: World, dispute: Dispute, act: Act, attachments?: unknown) {
  if (!canEscalateDispute(dispute)) refuse(409, 'NOT_ESCALATABLE', 'لا يمكن تصعيد هذا النزاع الآن')
  // Added to the files from the opening, and only after the check. Without attachments `filesFor`
  // gives an empty list.
  dispute.attachments.push(...filesFor(world, dispute.order, attachments))
  enter(world, dispute, 'ESCALATED', 'تم تصعيد النزاع', act)
  // `tellOthers` reaches just the customer and the store, so the office is told separately.
  tellOffice(world, 'admin_super', dispute.order, ['ADMIN', 'DISPUTE_ESCALATED', 'نزاع مصعّد', act.note])
}

/** The store or the administration grants the customer's claim (RESOLVED), which pays them back, or not (REJECTED). */
export function resolveDispute(world: World, dispute: Dispute, accepts: boolean, act: Act) {
  expectOpen(dispute, act)
  dispute.decision = `${act.as}_${accepts ? 'ACCEPTED' : 'REJECTED'}`
  dispute.decisionNote = act.note ?? ''
  // `payBack` does not return what it opened, so the refunds added after this count are taken as
  // its result: with one refund before and two after, `slice(1)` gives the new one. This needs new
  // refunds to go to the end of the list.
  const before = dispute.order.refunds.length
  // Must run before `enter`, which turns DISPUTED into PENDING_CUSTOMER. In the other order,
  // `payBack` would no longer see that the order never came and would ask for a refund instead of
  // calling it off.
  if (accepts) payBack(world, dispute, act)
  dispute.refunds.push(...dispute.order.refunds.slice(before))
  enter(world, dispute, accepts ? 'RESOLVED' : 'REJECTED', accepts ? 'تم حل النزاع' : 'رُفض النزاع', act)
}

/**
 * A refund that finance refused counts as nothing: 200 refused and 150 requested make 150.
 */
export const givenBackBy = ({ refunds }: Dispute) => sumOf(refunds, one => (one.status === 'REJECTED' ? 0 : one.amount))

/** What goes back when it is granted. */
export function grantedSumOf({ order }: Dispute) {
  const request = activeReturnOf(order)
  // Mirrors the cases in which `payBack` asks for no refund. Keep the two in step, or the sum
  // shown will differ from what a grant does.
  if (!isDelivered(order) || request?.status === 'REFUND_PENDING') return 0
  const neverCame = order.confirmation === 'DISPUTED'
  // Cash at the door was never handed over.
  if (neverCame && order.paymentMethod.startsWith('CASH') && !promisedOf(order)) return 0
  // Infinity means "no limit of its own", leaving `refundableOf` to decide. A return of 300 with
  // 250 still refundable gives 250; without a return it is also 250. A claim that the order never
  // came ignores the return's amount, as `payBack` rejects that return.
  return Math.min(
    neverCame ? Number.POSITIVE_INFINITY : (request?.amount ?? Number.POSITIVE_INFINITY),
    refundableOf(order),
  )
}

/** An order that never came is called off. For any other, finance is asked: by its open return, or for all of it. */
function payBack(world: World, { order, subject }: Dispute, act: Act) {
  const request = activeReturnOf(order)
  if (order.confirmation === 'DISPUTED') {
    const neverCame = { ...act, note: 'لم يصل الطلب' }
    // The office may have asked for its parts back meanwhile.
    if (request) noteCase(world, request, 'REJECTED', neverCame)
    return enterStatus(world, order, 'CANCELLED', neverCame)
  }
  // With REFUND_PENDING the money has already been asked for, and a second refund would ask for it
  // twice.
  if (request?.status === 'REFUND_PENDING' || !isDelivered(order) || !refundableOf(order)) return
  if (!request) return void openRefund(world, order, refundableOf(order), subject)
  // `refundReturn` accepts only approved or received returns, so an undecided one is approved
  // first.
  if (['PENDING_MERCHANT', 'ESCALATED'].includes(request.status)) decideReturn(world, request, true, act)
  refundReturn(world, request, act)
}

export function closeDispute(world: World, dispute: Dispute, act: Act) {
  expectOpen(dispute, act)
  enter(world, dispute, 'CLOSED', 'أغلق النزاع', act)
}

export function reopenDispute(world: World, dispute: Dispute, act: Act) {
  if (!canReopenDispute(dispute)) refuse(409, 'NOT_REOPENABLE', 'لا يمكن إعادة فتح هذا النزاع الآن')
  // `refunds` is kept: what an earlier decision gave back still counts in `givenBackBy`.
  Object.assign(dispute, { decision: '', decisionNote: '' })
  // `enter` cleared the claim when the dispute ended, and `neverCame` is what remembers it.
  // Without this line a later grant would treat the order as one that had arrived.
  if (dispute.neverCame && dispute.order.status === 'DELIVERED') dispute.order.confirmation = 'DISPUTED'
  enter(world, dispute, 'WAITING_MERCHANT', 'أعيد فتح النزاع', act)
}

/** The customer says whether the order came. "No" opens a dispute; a later "yes" closes it and completes the order. */
export function answerDelivery(world: World, order: Order, hasCome: boolean, act: Act) {
  if (order.status !== 'DELIVERED') refuse(409, 'NOT_DELIVERED', 'لا يحتاج هذا الطلب إلى تأكيد الآن')
  const dispute = activeDisputeOf(order)
  if (hasCome) {
    // Closes only a dispute that claims the order never came. One about something else, such as a
    // damaged part, stays open although the order is completed.
    if (dispute && order.confirmation === 'DISPUTED') closeDispute(world, dispute, act)
    order.disputeReason = ''
    return moveOrder(world, order, 'COMPLETED', act)
  }
  // Any return blocks this, even a refused or refunded one, since asking for it implied that the
  // parts had arrived.
  if (order.returns.length) refuse(409, 'RETURN_EXISTS', 'طلبت إرجاع قطع من هذا الطلب، فلا يمكن الإبلاغ بأنه لم يصل')
  order.confirmation = 'DISPUTED'
  order.disputeReason = act.note || 'لم يصلني الطلب'
  const claim = {
    reasonCode: 'MISSING_ITEM',
    subject: 'لم يصل الطلب',
    description: order.disputeReason,
    priority: 'HIGH',
  }
  // An open dispute is reused with its own subject and text. Otherwise `openDispute` has no ground
  // to refuse: the order is DELIVERED, none is open, and the claim has a reason and a description.
  const told = dispute ?? openDispute(world, order, claim, act)
  told.neverCame = true
}
