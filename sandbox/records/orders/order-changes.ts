import { refuse } from '../../server/reply'
import { perWorld, type World } from '../../server/world'
import { giveBackCoupon } from '../coupons'
import { isOnTheRoad, isOpenShipment, noteShipment } from '../delivery/shipment'
import { handOverStock, reserveStock } from '../listings/stock'
import { notePaid, notePayment, waitingProofOf } from '../money/payment'
import { promisedOf, refundAtOnce, refundableOf } from '../money/refunds'
import { type Act, entryOf, timeOf, wrongStepStatus } from '../trade'
import {
  awaitsMoney,
  isCancellable,
  type Order,
  type OrderStatus,
  openProposalOf,
  reachedAt,
  subtotalOf,
} from './order'
import { type News, tellCustomer, tellDriver, tellStore } from './parties'

const nextStatuses: Record<OrderStatus, OrderStatus[]> = {
  PENDING: ['CONFIRMED', 'CANCELLED', 'REJECTED'],
  CONFIRMED: ['PREPARING', 'CANCELLED', 'REJECTED'],
  PREPARING: ['READY_FOR_PICKUP', 'OUT_FOR_DELIVERY', 'CANCELLED'],
  READY_FOR_PICKUP: ['OUT_FOR_DELIVERY', 'DELIVERED', 'CANCELLED'],
  OUT_FOR_DELIVERY: ['DELIVERED', 'CANCELLED'],
  DELIVERED: ['COMPLETED'],
  COMPLETED: [],
  CANCELLED: [],
  REJECTED: [],
}

export const orderStatusTitles: Record<OrderStatus, string> = {
  PENDING: 'تم إنشاء الطلب',
  CONFIRMED: 'أكد المتجر الطلب',
  PREPARING: 'بدأ التجهيز',
  READY_FOR_PICKUP: 'جاهز للاستلام',
  OUT_FOR_DELIVERY: 'خرج للتوصيل',
  DELIVERED: 'تم التسليم',
  COMPLETED: 'اكتمل الطلب',
  CANCELLED: 'ألغي الطلب',
  REJECTED: 'رفض المتجر الطلب',
}

/**
 * Takes an order one step on, with all that follows for its stock, its money and its shipment. The status is the one
 * that was sent: PROCESSING means PREPARING.
 *
 *     moveOrder(world, order, sent.status, { as: 'MERCHANT', by: access.person, note: textOf(sent.note) })
 */
export function moveOrder(world: World, order: Order, status: string, act: Act) {
  const stop = (code: string, message: string) => refuse(wrongStepStatus(act), code, message)
  const wanted = status === 'PROCESSING' ? 'PREPARING' : status
  const endsIt = wanted === 'CANCELLED' || wanted === 'REJECTED'
  if (endsIt && act.as === 'CUSTOMER' && !isCancellable(order))
    stop('NOT_CANCELLABLE', 'بدأ المتجر تجهيز الطلب، فلا يمكن إلغاؤه الآن')
  const to =
    nextStatuses[order.status].find(one => one === wanted) ??
    stop('INVALID_STATUS_TRANSITION', 'لا يمكن نقل الطلب إلى هذه الحالة من حالته الحالية')
  if (!endsIt && openProposalOf(order)) stop('PROPOSAL_PENDING', 'الطلب بانتظار رد العميل على الكميات المتاحة')
  if (to === 'CONFIRMED' && awaitsMoney(order) && !waitingProofOf(order))
    stop('PAYMENT_PENDING', 'لم يُدفع هذا الطلب بعد، ولم يصل سند تحويله')
  if (to === 'OUT_FOR_DELIVERY' || to === 'DELIVERED') expectMoney(world, order, act)
  if (to === 'OUT_FOR_DELIVERY' && order.fulfillmentMethod === 'PICKUP')
    stop('PICKUP_ORDER', 'هذا الطلب يستلمه العميل من الفرع')
  if (endsIt && isOnTheRoad(order.shipment)) stop('SHIPMENT_ON_THE_ROAD', 'الشحنة مع الموصل، فلا يمكن إلغاء الطلب الآن')
  if (to === 'DELIVERED' && act.as === 'MERCHANT' && isOpenShipment(order.shipment))
    stop('SHIPMENT_OPEN', 'لهذا الطلب شحنة، ويكتمل تسليمه بتسليمها')
  enterStatus(world, order, to, act)
}

/** Whether the server itself lets nobody hand over what is not paid. It may as well leave that to its app. */
export const guardsHandOver = perWorld(() => ({ isOn: false }))

/** Where it does, nothing goes to a customer or a carrier before it is paid. */
export function expectMoney(world: World, order: Order, act: Act) {
  if (guardsHandOver(world).isOn && awaitsMoney(order))
    refuse(wrongStepStatus(act), 'NOT_PAID', 'لم تؤكد المالية وصول مبلغ هذا الطلب بعد، فلا تسلّمه')
}

/** The step itself, unchecked: for changes that have made their own checks, as a shipment's have. */
export function enterStatus(world: World, order: Order, to: OrderStatus, act: Act) {
  order.status = to
  order.movesAt = null
  order.history.push(entryOf(world, to, act))
  if (to === 'OUT_FOR_DELIVERY' && isOpenShipment(order.shipment) && !isOnTheRoad(order.shipment))
    noteShipment(world, order, 'OUT_FOR_DELIVERY', act)
  if (to === 'DELIVERED') handOver(world, order, act)
  if (to === 'COMPLETED') order.confirmation = 'CONFIRMED'
  if (to === 'CANCELLED' || to === 'REJECTED') callOff(world, order, act)

  const news: News = ['ORDER', `ORDER_${to}`, orderStatusTitles[to], act.note]
  if (act.as !== 'CUSTOMER') tellCustomer(world, order, news)
  if (act.as !== 'MERCHANT') tellStore(world, order, news)
}

function handOver(world: World, order: Order, act: Act) {
  if (isOpenShipment(order.shipment)) noteShipment(world, order, 'DELIVERED', act)
  for (const line of order.lines) handOverStock(world, line, order.number, act)
  if (order.paymentStatus === 'PENDING_COD') notePaid(world, order, 'PAID')
  order.confirmation = 'PENDING_CUSTOMER'
}

/** The parts are free again, and what was paid goes into the wallet at once. */
function callOff(world: World, order: Order, act: Act) {
  order.cancellationReason = act.note ?? ''
  giveBackCoupon(world, order)
  if (reachedAt(order, 'DELIVERED')) {
    // It was lost on its way: there is nothing to free, and cash at the door was never handed over, unless some is back.
    order.confirmation = 'NOT_READY'
    if (order.paymentMethod.startsWith('CASH') && !promisedOf(order)) order.paidAt = null
  } else for (const line of order.lines) reserveStock(world, line.listingId, -line.quantity)
  const proposal = openProposalOf(order)
  if (proposal) proposal.status = 'CANCELLED'
  if (isOpenShipment(order.shipment)) {
    noteShipment(world, order, 'CANCELLED', act)
    tellDriver(world, order, ['DELIVERY', 'DELIVERY_CANCELLED', 'ألغيت الشحنة'])
  }
  const proof = waitingProofOf(order)
  if (proof) Object.assign(proof, { status: 'REJECTED', reviewNote: 'ألغي الطلب.', reviewedAt: timeOf(world) })
  if (!order.paidAt) return notePayment(world, order, 'CANCELLED', 'PAYMENT_CANCELLED')
  if (refundableOf(order)) refundAtOnce(world, order, refundableOf(order), order.cancellationReason || 'إلغاء الطلب')
}

/** Offers the customer fewer parts than were ordered: how many of each line, by the line's id. */
export function proposePartial(world: World, order: Order, quantities: Record<number, number>, act: Act) {
  if (order.status !== 'PENDING' || order.paidAt || waitingProofOf(order) || openProposalOf(order))
    refuse(wrongStepStatus(act), 'PROPOSAL_NOT_POSSIBLE', 'لا يمكن اقتراح كميات أخرى لهذا الطلب الآن')
  const id = `pp-${order.id}-${order.proposals.length + 1}`
  order.proposals.push({ id, status: 'PENDING_CUSTOMER', note: act.note ?? '', quantities })
  order.history.push(entryOf(world, order.status, { ...act, note: 'اقترح المتجر تنفيذ الكميات المتاحة.' }))
  order.movesAt = null
  tellCustomer(world, order, ['ORDER', 'ORDER_PARTIAL_PROPOSED', 'بعض الكميات غير متوفرة', act.note])
}

/** The order with only what the merchant can deliver. The discount shrinks with it. */
export function shrunkTo(order: Order, quantities: Record<number, number>) {
  const lines = order.lines.map(line => ({ ...line, quantity: quantities[line.id] ?? line.quantity }))
  const [before, after] = [subtotalOf(order), subtotalOf({ lines })]
  const shrunk = (discount: number) => (before ? Math.round((discount * after) / before) : discount)
  return { ...order, lines, discount: shrunk(order.discount), platformDiscount: shrunk(order.platformDiscount) }
}

/** Approving leaves the quantities that were proposed. Refusing cancels. */
export function answerProposal(world: World, order: Order, proposalId: string, approves: boolean, act: Act) {
  const proposal = openProposalOf(order)
  if (proposal?.id !== proposalId) refuse(409, 'ALREADY_DECIDED', 'تم الرد على هذا العرض من قبل')
  proposal.status = approves ? 'APPROVED' : 'REJECTED'
  if (!approves) return enterStatus(world, order, 'CANCELLED', { ...act, note: 'رفض العميل الكميات المتاحة' })

  const { lines, discount, platformDiscount } = shrunkTo(order, proposal.quantities)
  for (const [index, { listingId, quantity }] of order.lines.entries())
    reserveStock(world, listingId, (lines[index]?.quantity ?? 0) - quantity)
  Object.assign(order, { lines: lines.filter(line => line.quantity > 0), discount, platformDiscount })
  if (!awaitsMoney(order)) return enterStatus(world, order, 'CONFIRMED', act)
  // It is confirmed when the money for these has come.
  const agreed = 'وافق العميل على الكميات المتاحة'
  order.history.push(entryOf(world, order.status, { ...act, note: agreed }))
  tellStore(world, order, ['ORDER', 'ORDER_PARTIAL_APPROVED', agreed])
}
