/*
 * Takes a return from the request through the decision and the parts' arrival to the refund, and
 * lets the administration do several of these steps at once. The usual path is PENDING_MERCHANT,
 * MERCHANT_APPROVED, RECEIVED, REFUND_PENDING, where RECEIVED may be skipped. `order.returns` is
 * the shared state: returns that were not refused claim their parts and their share of the
 * discount, and only one may be active at a time. The amount is fixed at opening, and
 * `refundReturn` later caps it by what can still be refunded.
 */
import { invalid, isRecord, refuse, textOf } from '../../server/reply'
import { days, type World } from '../../server/world'
import { coupons } from '../coupons'
import { takeBackStock } from '../listings/stock'
import { approveRefund, openRefund, payRefund, refundableOf } from '../money/refunds'
import { isDelivered, type Order, type OrderLine, reachedAt, subtotalOf } from '../orders/order'
import { moveOrder } from '../orders/order-changes'
import { branchOf, type News, tellCustomer, tellOffice, tellStore } from '../orders/parties'
import { type Act, entryOf, nextNumber, sumOf, timeOf, wrongStepStatus } from '../trade'
import { filesFor, noteCase, type ReturnRequest, type ReturnStatus } from './cases'

/**
 * The keys are the texts that a request stores as its reason, so changing one leaves older returns
 * with that text without a code.
 */
const reasonCodes: Record<string, string> = {
  'القطعة تالفة': 'DAMAGED_ITEM',
  'القطعة غير مناسبة': 'NOT_SUITABLE',
  'وصلت قطعة مختلفة': 'WRONG_ITEM',
  'لم أعد أحتاجها': 'NOT_NEEDED',
}
export const returnReasons = Object.keys(reasonCodes)
/**
 * `openReturn` takes any text as the reason, so one outside the table, such as the
 * administration's own wording, gives an empty code.
 */
export const reasonCodeOf = ({ reason }: ReturnRequest) => reasonCodes[reason] ?? ''

/**
 * A refused return frees its parts and its share of the discount for a later one.
 * MERCHANT_REJECTED can still be escalated; REJECTED cannot.
 */
const isRefused = ({ status }: ReturnRequest) => status === 'MERCHANT_REJECTED' || status === 'REJECTED'
export const activeReturnOf = (order: Order) => order.returns.find(one => !isRefused(one) && one.status !== 'REFUNDED')

/** How many of a line no return has claimed yet. */
export const returnableOf = (order: Order, line: OrderLine) =>
  line.quantity -
  sumOf(
    order.returns.filter(one => !isRefused(one)).flatMap(one => one.items),
    item => (item.line === line ? item.quantity : 0),
  )

/** Why no return can be opened now; empty when one can. The office is not bound by the store's window. */
export function returnBlockedReason(world: World, order: Order, { as }: Act = { as: 'CUSTOMER' }) {
  // The order of the checks decides which reason is shown when several apply.
  if (!isDelivered(order)) return 'يمكن طلب الإرجاع بعد استلام الطلب.'
  if (order.confirmation === 'DISPUTED' && as !== 'ADMIN') return 'أبلغت أن هذا الطلب لم يصلك. أكد وصوله أولًا.'
  if (activeReturnOf(order)) return 'يوجد طلب إرجاع مفتوح لهذا الطلب.'
  if (!order.lines.some(line => returnableOf(order, line))) return 'أرجعت كل قطع هذا الطلب.'
  // Applies to paid orders only. One that has not been paid yet may still have its parts sent
  // back.
  if (order.paidAt && !refundableOf(order)) return 'مبلغ هذا الطلب عاد إليك أو في طريقه إليك.'
  // Without a recorded delivery this is NaN. The comparison below is then false, so the order does
  // not count as late.
  const sinceDelivery = Date.parse(timeOf(world)) - Date.parse(reachedAt(order, 'DELIVERED') ?? '')
  // The limit itself is still in time: with a window of 7 days, exactly 7 days pass and anything
  // longer is late.
  const isLate = sinceDelivery > days(branchOf(world, order).organization.returnWindowDays)
  return isLate && as !== 'ADMIN' ? 'انتهت مدة الإرجاع لهذا الطلب.' : ''
}

/** From the request's body; `items` are { orderItemId, quantity }, and without them everything goes back. */
export function openReturn(world: World, order: Order, sent: Record<string, unknown>, act: Act) {
  // `act` is handed on so that the administration is spared the checks on the window and on a
  // disputed delivery.
  const blocked = returnBlockedReason(world, order, act)
  if (blocked) refuse(409, 'RETURN_NOT_POSSIBLE', blocked)
  const reason = textOf(sent.reason) || invalid('اختر سبب الإرجاع')
  // For a bank transfer the contact note is where the customer names the account, so it cannot be
  // empty.
  if (sent.refundMethod === 'BANK_TRANSFER' && !textOf(sent.contactNote)) invalid('اكتب الحساب الذي يُحوّل إليه المبلغ')
  const items = itemsIn(order, sent.items)
  // At full unit prices; the discount comes off further down.
  const worth = sumOf(items, ({ line, quantity }) => line.unitPrice * quantity)
  // Rounded on the running sum, so that several returns give back exactly what all parts cost.
  const earlier = order.returns.filter(one => !isRefused(one))
  // With a subtotal of 300, a discount of 10 and three parts of 100 returned one by one, the
  // running sums are 3, 7 and 10, so the returns carry 3, 4 and 3. Rounding each alone would give
  // 3 three times and lose 1.
  const discountOn = (parts: number) => Math.round((discountOnParts(world, order) * parts) / subtotalOf(order))
  // An earlier return's amount and discount together are its worth at full prices, which is the
  // scale that `discountOn` expects.
  const returned = sumOf(earlier, one => one.amount + one.discount)
  const discount = discountOn(returned + worth) - sumOf(earlier, one => one.discount)
  const id = nextNumber(world, 'return')
  const request: ReturnRequest = {
    id,
    publicId: `RET-${id}`,
    order,
    status: 'PENDING_MERCHANT',
    reason,
    details: textOf(sent.details),
    contactNote: textOf(sent.contactNote),
    conditionCode: textOf(sent.conditionCode) || 'ORIGINAL',
    refundMethod: textOf(sent.refundMethod) || 'WALLET',
    returnMethod: textOf(sent.returnMethod) || 'BRANCH_DROP_OFF',
    attachments: filesFor(world, order, sent.attachments),
    items,
    amount: worth - discount,
    discount,
    merchantResponse: '',
    adminDecision: '',
    adminDecisionNote: '',
    createdAt: timeOf(world),
    timeline: [entryOf(world, 'PENDING_MERCHANT', { ...act, note: reason })],
  }
  // Must go to the end of the list: `canEscalateReturn` takes the last one as the latest.
  order.returns.push(request)
  tellOthers(world, request, ['ORDER', 'RETURN_REQUESTED', 'طلب إرجاع جديد', reason], act)
  return request
}

function tellOthers(world: World, request: ReturnRequest, news: News, act: Act) {
  const { order, publicId: return_id } = request
  if (act.as !== 'CUSTOMER') tellCustomer(world, order, news, { return_id })
  if (act.as !== 'MERCHANT') tellStore(world, order, news, { return_id })
}

/** A coupon for free delivery took nothing off the parts. */
export const discountOnParts = (world: World, { couponCode, discount }: Order) =>
  coupons(world).some(one => one.code === couponCode && one.discountType === 'FREE_DELIVERY') ? 0 : discount

function itemsIn(order: Order, sent: unknown) {
  // No list at all (null) means everything that is left, while an empty list names nothing and is
  // refused at the end.
  const wanted = Array.isArray(sent) ? sent.filter(isRecord) : null
  const items = order.lines.flatMap(line => {
    const named = wanted?.filter(one => textOf(one.orderItemId) === String(line.id))
    // Entries for the same line are added up before the check, so naming a line twice with 2 each
    // asks for 4 and fails if only 3 are left. A quantity that is no number becomes NaN and fails
    // `isInteger`.
    const quantity = named ? sumOf(named, one => Number(one.quantity)) : returnableOf(order, line)
    if (!Number.isInteger(quantity) || quantity < 0 || quantity > returnableOf(order, line))
      invalid('الكمية المرتجعة أكبر من المتاح أو غير صحيحة')
    // Lines that were not named, or have nothing left, drop out here.
    return quantity ? [{ line, quantity }] : []
  })
  return items.length ? items : invalid('اختر القطع التي تريد إرجاعها')
}

function expectStatus(request: ReturnRequest, act: Act, ...statuses: ReturnStatus[]) {
  if (!statuses.includes(request.status))
    refuse(wrongStepStatus(act), 'INVALID_STATUS_TRANSITION', 'لا يمكن تنفيذ هذه الخطوة في حالة المرتجع الحالية')
}

/**
 * Changes the status without checking it; callers run `expectStatus` or their own check first.
 */
function enter(world: World, request: ReturnRequest, status: ReturnStatus, title: string, act: Act) {
  noteCase(world, request, status, act)
  tellOthers(world, request, ['ORDER', `RETURN_${status}`, title, act.note], act)
}

/** The store's answer, or the administration's, whose refusal is final. */
export function decideReturn(world: World, request: ReturnRequest, approves: boolean, act: Act) {
  expectStatus(request, act, 'PENDING_MERCHANT', 'ESCALATED')
  // Decides which fields take the note, so the administration's answer does not overwrite the
  // store's, and whether a refusal can still be escalated.
  const isFinal = act.as === 'ADMIN'
  if (isFinal) {
    request.adminDecision = approves ? 'APPROVED' : 'REJECTED'
    request.adminDecisionNote = act.note ?? ''
  } else request.merchantResponse = act.note ?? ''
  // An approval by the administration gets the same status as the store's, so receiving and
  // refunding need to know only one.
  if (approves) enter(world, request, 'MERCHANT_APPROVED', 'تمت الموافقة على الإرجاع', act)
  else enter(world, request, isFinal ? 'REJECTED' : 'MERCHANT_REJECTED', 'رُفض طلب الإرجاع', act)
}

/** A refused return can be taken up again only while no later one has claimed its parts. */
export const canEscalateReturn = (request: ReturnRequest) =>
  request.status === 'PENDING_MERCHANT' ||
  (request.status === 'MERCHANT_REJECTED' && request.order.returns.at(-1) === request)

export function escalateReturn(world: World, request: ReturnRequest, act: Act) {
  // Escalating a refused return makes it active again, and it claims its parts once more. If a
  // later return existed, the same parts could be claimed twice.
  if (!canEscalateReturn(request)) refuse(409, 'NOT_ESCALATABLE', 'لا يمكن تصعيد هذا الطلب الآن')
  enter(world, request, 'ESCALATED', 'تم تصعيد طلب الإرجاع', act)
  tellOffice(world, 'admin_super', request.order, ['ADMIN', 'RETURN_ESCALATED', 'طلب إرجاع مصعّد', act.note])
}

/** What is not to be sold again is written off as it comes in. */
export function receiveReturn(world: World, request: ReturnRequest, restocks: boolean, act: Act) {
  // Once received, the status no longer matches, so a second call cannot put the same parts into
  // stock again.
  expectStatus(request, act, 'MERCHANT_APPROVED')
  for (const { line, quantity } of request.items)
    takeBackStock(world, line.listingId, quantity, { returnId: request.publicId, isSound: restocks }, act)
  enter(world, request, 'RECEIVED', 'استلم المتجر المرتجع', act)
}

/** Opens a refund for finance, who pay it. The parts need not have come back. */
export function refundReturn(world: World, request: ReturnRequest, act: Act) {
  expectStatus(request, act, 'MERCHANT_APPROVED', 'RECEIVED')
  const { order, amount, reason, id } = request
  // Other refunds may have used up part of the money since the return was opened: an amount of 180
  // with 150 still refundable asks for 150.
  const refund = openRefund(world, order, Math.min(amount, refundableOf(order)), reason, id)
  // From here a second `refundReturn` is refused, which keeps a return from asking for its money
  // twice.
  enter(world, request, 'REFUND_PENDING', 'المبلغ بانتظار الاسترداد', act)
  return refund
}

/**
 * `moveOrder` with the administration's two further words: RETURN_REQUESTED opens a return, REFUNDED gives its money back.
 * Whether the parts came, and are whole, only the store can say. Gives what the administration must know besides.
 */
export function moveOrderAsAdmin(world: World, order: Order, status: string, act: Act) {
  // Names no items, so all parts that are still returnable go back, with the note as the reason.
  if (status === 'RETURN_REQUESTED') openReturn(world, order, { reason: act.note || 'إرجاع من الإدارة' }, act)
  else if (status === 'REFUNDED') return refundAsAdmin(world, order, act)
  else moveOrder(world, order, status, act)
  return ''
}

function refundAsAdmin(world: World, order: Order, act: Act) {
  const request = activeReturnOf(order) ?? refuse(409, 'NO_RETURN', 'لا يوجد طلب إرجاع مفتوح لهذا الطلب')
  if (!order.paidAt) refuse(409, 'NOT_REFUNDABLE', 'لم يُدفع هذا الطلب بعد')
  // Spares the administration a separate approval; `refundReturn` would refuse an undecided
  // return.
  if (['PENDING_MERCHANT', 'ESCALATED'].includes(request.status)) decideReturn(world, request, true, act)
  // A refund already waiting for this return is used again. Calling `refundReturn` in that case
  // would fail on the status.
  const refund =
    order.refunds.find(one => one.returnId === request.id && one.status !== 'REJECTED') ??
    refundReturn(world, request, act)
  // One that finance has already approved goes straight on.
  if (refund.status === 'REQUESTED') approveRefund(refund)
  // Stops at the approval, because the transfer is made by finance. The text tells the
  // administration that the money is not paid yet.
  if (request.refundMethod === 'BANK_TRANSFER') return 'أحيل المبلغ إلى المالية لتحوّله إلى حساب العميل'
  payRefund(world, refund, act)
  return ''
}
