/*
 * Drives an order to a named point by performing the acts of the customer, store, finance and
 * driver through the same functions that enforce the rules, so a step can be refused like any real
 * request. The step functions and takeStep call each other: a late step asks for the one before
 * it, down to the first that is needed. The delivery chain looks at the order's or the shipment's
 * status before acting, which lets it start from an order that is already part of the way. The
 * order is changed in place and nothing is returned.
 */
import { castId } from '../../seed/people'
import { refuse } from '../../server/reply'
import type { World } from '../../server/world'
import { answerDelivery } from '../after-sales/disputes'
import { driversOf } from '../delivery/drivers'
import { isOnTheRoad, isOpenShipment } from '../delivery/shipment'
import { assignShipment, createShipment, moveShipment } from '../delivery/shipments'
import { waitingProofOf } from '../money/payment'
import { approveProof, rejectProof, submitProof } from '../money/proofs'
import type { Act } from '../trade'
import { awaitsMoney, type Order } from './order'
import { moveOrder, proposePartial } from './order-changes'
import { branchOf } from './parties'
import { sampleReceipt } from './sample-receipt'

type Step = (world: World, order: Order) => void

export const asCustomer = (order: Order, note?: string): Act => ({
  as: 'CUSTOMER',
  by: { id: order.personId, name: order.customer.name },
  note,
})

/**
 * The act carries the id of the organization's first member but the organization's own name.
 * Without members the id is empty, and branchOf throws if the organization or its branches are
 * missing.
 */
export function asStore(world: World, order: Order, note?: string): Act {
  const { name, members } = branchOf(world, order).organization
  return { as: 'MERCHANT', by: { id: members[0]?.personId ?? '', name }, note }
}

export const asFinance = (note?: string): Act => ({
  as: 'FINANCE',
  by: { id: castId('finance'), name: 'المالية' },
  note,
})

/**
 * A shipment without a driver, such as one given to a shipping company, is moved by SYSTEM
 * instead.
 */
function asDriver({ shipment }: Order, note?: string): Act {
  const driver = shipment?.driver
  return driver ? { as: 'DRIVER', by: { id: driver.personId ?? '', name: driver.name }, note } : { as: 'SYSTEM', note }
}

/** Plays everybody's part in an order, for seeds and tests. A step first takes the earlier ones that it needs. */
const steps = {
  PROOF: (world, order) => {
    const { name: senderName, phone } = order.customer
    const file = sampleReceipt(world, order)
    submitProof(world, order, { reference: `TR${order.id}`, senderName, senderIdentifier: phone.slice(4), file })
  },
  PAID: (world, order) => approveProof(world, proofToDecide(world, order), asFinance()),
  PAYMENT_REFUSED: (world, order) =>
    rejectProof(world, proofToDecide(world, order), asFinance('المبلغ في السند لا يطابق قيمة الطلب.')),
  // Halves the first line, rounding down, and leaves the others whole: 5 becomes 2, and 1 becomes
  // 0, a line that answerProposal drops on approval. No earlier step is taken, so proposePartial
  // refuses unless the order is PENDING, unpaid and without a waiting proof or open proposal.
  PARTIAL: (world, order) => {
    const quantities = Object.fromEntries(
      order.lines.map(({ id, quantity }, index) => [id, index ? quantity : Math.floor(quantity / 2)]),
    )
    proposePartial(world, order, quantities, asStore(world, order, 'بقية الكمية تصل بعد أسبوع.'))
  },
  CONFIRMED: (world, order) => {
    // A waiting proof is enough to confirm; without one moveOrder would answer PAYMENT_PENDING.
    // Cash orders skip this, since awaitsMoney is false for them.
    if (order.status === 'PENDING' && awaitsMoney(order) && !waitingProofOf(order)) takeStep(world, order, 'PROOF')
    if (order.status === 'PENDING')
      moveOrder(world, order, 'CONFIRMED', asStore(world, order, 'أكد المتجر توفر القطع.'))
  },
  PREPARING: (world, order) => {
    takeStep(world, order, 'CONFIRMED')
    // An order that is past CONFIRMED already stays where it is, because moveOrder would refuse to
    // go back.
    if (order.status === 'CONFIRMED') moveOrder(world, order, 'PREPARING', asStore(world, order))
  },
  READY_FOR_PICKUP: (world, order) => {
    takeStep(world, order, 'PREPARING')
    if (order.status === 'PREPARING')
      moveOrder(world, order, 'READY_FOR_PICKUP', asStore(world, order, 'الطلب جاهز في الفرع.'))
  },
  /** A shipment that nobody carries yet. */
  SHIPMENT: (world, order) => {
    takeStep(world, order, 'PREPARING')
    if (!isOpenShipment(order.shipment)) createShipment(world, order, {}, asStore(world, order))
  },
  /** With the store's first driver, unless somebody carries it already. */
  ASSIGNED: (world, order) => {
    takeStep(world, order, 'SHIPMENT')
    // Only a PENDING shipment is assigned, so a carrier chosen earlier is kept.
    if (order.shipment?.status !== 'PENDING') return
    const driver = driversOf(world, order.organizationId)[0]
    assignShipment(world, order, driver ? { driverId: driver.id } : { shippingCompanyId: 1 }, asStore(world, order))
  },
  PICKED_UP: (world, order) => {
    takeStep(world, order, 'ASSIGNED')
    // Approves the proof that CONFIRMED left waiting, or submits one first. The money has to be in
    // before the goods leave, or expectMoney refuses where its guard is on.
    if (awaitsMoney(order)) takeStep(world, order, 'PAID')
    if (order.shipment?.status === 'READY_FOR_PICKUP') moveShipment(world, order, 'PICKED_UP', asDriver(order))
  },
  OUT_FOR_DELIVERY: (world, order) => {
    takeStep(world, order, 'PICKED_UP')
    if (order.shipment?.status === 'PICKED_UP') moveShipment(world, order, 'IN_TRANSIT', asDriver(order))
  },
  DELIVERY_FAILED: (world, order) => {
    takeStep(world, order, 'OUT_FOR_DELIVERY')
    moveShipment(world, order, 'FAILED', asDriver(order, 'لم يرد المستلم على الهاتف.'))
  },
  DELIVERED: (world, order) => {
    // Lets COMPLETED and DISPUTED start from a delivered order, which has no step from DELIVERED
    // to itself.
    if (order.status === 'DELIVERED') return
    // The store hands a pickup over itself, straight from READY_FOR_PICKUP, so no shipment is
    // made.
    if (order.fulfillmentMethod === 'PICKUP') {
      takeStep(world, order, 'READY_FOR_PICKUP')
      if (awaitsMoney(order)) takeStep(world, order, 'PAID')
      return moveOrder(world, order, 'DELIVERED', asStore(world, order))
    }
    if (!isOnTheRoad(order.shipment)) takeStep(world, order, 'OUT_FOR_DELIVERY')
    moveShipment(world, order, 'DELIVERED', asDriver(order))
  },
  COMPLETED: (world, order) => {
    takeStep(world, order, 'DELIVERED')
    answerDelivery(world, order, true, asCustomer(order))
  },
  DISPUTED: (world, order) => {
    takeStep(world, order, 'DELIVERED')
    answerDelivery(world, order, false, asCustomer(order, 'لم يصلني الطلب'))
  },
  REJECTED: (world, order) => moveOrder(world, order, 'REJECTED', asStore(world, order, 'نفدت القطعة من المخزون.')),
  // Acting as SYSTEM passes by the customer's limit in moveOrder, so an order that is being
  // prepared can be cancelled too. Both the customer and the store are then told.
  CANCELLED: (world, order) => moveOrder(world, order, 'CANCELLED', { as: 'SYSTEM', note: 'غيرت رأيي' }),
} satisfies Record<string, Step>

export type OrderStep = keyof typeof steps

export function takeStep(world: World, order: Order, step: string): void {
  // Own keys only, so an inherited name such as toString is refused too. The cast below relies on
  // this check.
  if (!Object.hasOwn(steps, step)) refuse(400, 'UNKNOWN_STEP', `An order cannot go to ${step}: ${Object.keys(steps)}`)
  steps[step as OrderStep](world, order)
}

function proofToDecide(world: World, order: Order) {
  // PROOF adds to the order's proofs, so the list has to be searched again afterwards.
  if (!waitingProofOf(order)) takeStep(world, order, 'PROOF')
  return waitingProofOf(order) ?? refuse(409, 'NO_PROOF', 'No proof is waiting')
}
