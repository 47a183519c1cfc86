import { sessions } from '../../server/sessions'
import { fromNow, perWorld, type World } from '../../server/world'
import { asOf } from '../trade'
import { type Order, openProposalOf } from './order'
import { type OrderStep, takeStep } from './order-steps'
import { branchOf } from './parties'

/** How long an order that moves by itself rests at each step. */
const restsFor = 10_000

/** So that a customer alone in the sandbox sees an order arrive. Journeys with several people switch it off. */
export const selfWalking = perWorld(() => ({ isOn: true }))

export function letMove(world: World, order: Order) {
  if (selfWalking(world).isOn) order.movesAt = fromNow(world, restsFor)
}

/** Brings an order to where it has got to by now. */
export function catchUp(world: World, order: Order) {
  while (order.movesAt && order.movesAt <= world.now().toISOString()) {
    const at = order.movesAt
    const step = selfWalking(world).isOn && !isStoreStaffed(world, order, at) && nextStep(order)
    order.movesAt = null
    if (!step) return
    asOf(world, at, () => takeStep(world, order, step))
    order.movesAt = new Date(Date.parse(at) + restsFor).toISOString()
  }
}

/** Once somebody of the store has signed in, its orders wait for them. */
function isStoreStaffed(world: World, order: Order, at: string) {
  const { members } = branchOf(world, order).organization
  return sessions(world).some(one => one.createdAt <= at && members.some(member => member.personId === one.personId))
}

function nextStep(order: Order): OrderStep | undefined {
  if (order.paymentStatus === 'PENDING_REVIEW') return 'PAID'
  if (!order.paidAt && order.paymentStatus !== 'PENDING_COD') return
  if (openProposalOf(order) || order.shipment?.status === 'FAILED') return
  const isDelivery = order.fulfillmentMethod === 'DELIVERY'
  const after: Partial<Record<Order['status'], OrderStep>> = {
    PENDING: 'CONFIRMED',
    CONFIRMED: isDelivery ? 'ASSIGNED' : 'PREPARING',
    PREPARING: isDelivery ? 'OUT_FOR_DELIVERY' : 'READY_FOR_PICKUP',
    READY_FOR_PICKUP: isDelivery ? 'OUT_FOR_DELIVERY' : 'DELIVERED',
    OUT_FOR_DELIVERY: 'DELIVERED',
  }
  return after[order.status]
}
