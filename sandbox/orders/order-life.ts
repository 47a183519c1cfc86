import { castId } from '../seed/people'
import { listings } from '../seed/products'
import { refuse } from '../server/reply'
import type { World } from '../server/world'
import { type Order, subtotalOf, totalOf } from './order'
import { moveWallet } from './wallet'

/** How long an order that moves by itself rests at each step. */
const restsFor = 10_000

const paidStates = ['CONFIRMED', 'PAID']
const isPaid = (order: Order) => paidStates.includes(order.paymentStatus)

/** Everything that can happen to an order after it was placed. */
const steps = {
  PROOF: (_world, order, at) => {
    addProof(order, { reference: `TR${order.id}`, senderName: 'أحمد سالم المقطري', senderIdentifier: '771000001' }, at)
  },
  PAID: (_world, order, at) => {
    for (const proof of order.proofs) if (proof.status === 'PENDING_REVIEW') proof.status = 'APPROVED'
    pay(order, 'CONFIRMED', 'PAYMENT_CONFIRMED', at)
  },
  PAYMENT_REFUSED: (_world, order, at) => {
    const proof = order.proofs.findLast(one => one.status === 'PENDING_REVIEW')
    if (proof) Object.assign(proof, { status: 'REJECTED', reviewNote: 'المبلغ في السند لا يطابق قيمة الطلب.' })
    pay(order, 'REJECTED', 'PAYMENT_PROOF_REJECTED', at)
  },
  CONFIRMED: (_world, order, at) => {
    enter(order, 'CONFIRMED', at, 'أكد المتجر توفر القطع.')
    if (order.fulfillmentMethod === 'DELIVERY') order.shipment = newShipment(order, at)
  },
  PREPARING: (_world, order, at) => {
    enter(order, 'PREPARING', at)
    ship(order, 'ASSIGNED', at)
    if (order.shipment) order.shipment.driverId = castId('driver')
  },
  READY_FOR_PICKUP: (_world, order, at) => enter(order, 'READY_FOR_PICKUP', at, 'الطلب جاهز في الفرع.'),
  OUT_FOR_DELIVERY: (_world, order, at) => {
    enter(order, 'OUT_FOR_DELIVERY', at)
    ship(order, 'PICKED_UP', at)
    ship(order, 'IN_TRANSIT', at)
  },
  DELIVERY_FAILED: (_world, order, at) => ship(order, 'FAILED', at, 'لم يرد المستلم على الهاتف.'),
  DELIVERED: (_world, order, at) => {
    enter(order, 'DELIVERED', at)
    ship(order, 'DELIVERED', at)
    if (order.paymentStatus === 'PENDING_COD') pay(order, 'PAID', 'PAYMENT_CONFIRMED', at)
    order.confirmation = 'PENDING_CUSTOMER'
  },
  COMPLETED: (_world, order, at) => {
    enter(order, 'COMPLETED', at)
    if (order.paymentStatus === 'PENDING_COD') pay(order, 'PAID', 'PAYMENT_CONFIRMED', at)
    order.confirmation = 'CONFIRMED'
  },
  DISPUTED: (_world, order) => {
    order.confirmation = 'DISPUTED'
    order.disputeReason ||= 'لم يصلني الطلب'
  },
  PARTIAL: (_world, order, at) => {
    const [main] = order.lines
    if (!main) return
    const quantities = Object.fromEntries(order.lines.map(line => [line.id, line.quantity]))
    quantities[main.id] = Math.floor(main.quantity / 2)
    const id = `pp-${order.id}-${order.proposals.length + 1}`
    order.proposals.push({ id, status: 'PENDING_CUSTOMER', note: 'بقية الكمية تصل بعد أسبوع.', quantities })
    order.history.push({ status: order.status, note: 'اقترح المتجر تنفيذ الكميات المتاحة.', at })
  },
  REJECTED: (world, order, at) => end(world, order, 'REJECTED', at, 'نفدت القطعة من المخزون.'),
  CANCELLED: (world, order, at) => end(world, order, 'CANCELLED', at, 'غيرت رأيي'),
} satisfies Record<string, (world: World, order: Order, at: string) => void>

export type OrderStep = keyof typeof steps

export function takeStep(world: World, order: Order, step: OrderStep, at: string) {
  steps[step](world, order, at)
}

/** Moves an order by somebody's hand. It then stays where it is until it is moved again. */
export function moveOrder(world: World, order: Order, to: string) {
  if (!Object.hasOwn(steps, to)) refuse(400, 'UNKNOWN_STEP', `An order cannot go to ${to}: ${Object.keys(steps)}`)
  takeStep(world, order, to as OrderStep, world.now().toISOString())
  order.movesAt = null
}

export const letMove = (world: World, order: Order) => {
  order.movesAt = new Date(world.now().getTime() + restsFor).toISOString()
}

/** Brings an order to where it has got to by now. */
export function catchUp(world: World, order: Order) {
  while (order.movesAt && order.movesAt <= world.now().toISOString()) {
    const at = order.movesAt
    const step = nextStep(order)
    if (step) takeStep(world, order, step, at)
    order.movesAt = step ? new Date(Date.parse(at) + restsFor).toISOString() : null
  }
  return order
}

function nextStep(order: Order): OrderStep | null {
  if (order.paymentStatus === 'PENDING_REVIEW') return 'PAID'
  if (!isPaid(order) && order.paymentStatus !== 'PENDING_COD') return null
  const onTheWay = order.fulfillmentMethod === 'DELIVERY' ? 'OUT_FOR_DELIVERY' : 'READY_FOR_PICKUP'
  const after: Record<string, OrderStep> = {
    PENDING: 'CONFIRMED',
    CONFIRMED: 'PREPARING',
    PREPARING: onTheWay,
    [onTheWay]: 'DELIVERED',
  }
  const waits = order.proposals.some(one => one.status === 'PENDING_CUSTOMER') || order.shipment?.status === 'FAILED'
  return waits ? null : (after[order.status] ?? null)
}

function enter(order: Order, status: string, at: string, note = '') {
  order.status = status
  order.history.push({ status, note, at })
}

export function pay(order: Order, status: string, type: string, at: string) {
  order.paymentStatus = status
  order.paymentEvents.push({ type, status, reference: order.proofs.at(-1)?.reference ?? '', at })
}

export function ship(order: Order, status: string, at: string, note = '') {
  if (!order.shipment) return
  order.shipment.status = status
  order.shipment.events.push({ status, note, at })
}

const newShipment = (order: Order, at: string) => ({
  id: order.id + 50_000,
  trackingNumber: `TR-${order.id}`,
  status: 'CREATED',
  driverId: null,
  scheduledAt: '',
  estimatedAt: new Date(Date.parse(at) + 3 * 3_600_000).toISOString(),
  events: [{ status: 'CREATED', note: '', at }],
})

/** Ends an order that comes to nothing: its parts go back on the shelf, and what was paid into the wallet. */
export function end(world: World, order: Order, status: string, at: string, reason: string) {
  enter(order, status, at, reason)
  ship(order, 'CANCELLED', at)
  order.cancellationReason = reason
  if (order.isLive) for (const line of order.lines) shelve(world, line.listingId, line.quantity)
  if (!isPaid(order)) return pay(order, 'CANCELLED', 'PAYMENT_CANCELLED', at)
  if (order.isLive) moveWallet(world, order.personId, totalOf(order), 'REFUND', `استرجاع طلب ${order.number}`)
  pay(order, 'REFUNDED', 'PAYMENT_REFUNDED', at)
}

/** Puts parts back on the shelf, or takes them off. */
export function shelve(world: World, listingId: number, quantity: number) {
  const listing = listings(world).find(one => one.id === listingId)
  if (listing) listing.availableQuantity += quantity
}

type Told = Pick<Order['proofs'][number], 'reference' | 'senderName' | 'senderIdentifier'> &
  Partial<Order['proofs'][number]>

export function addProof(order: Order, told: Told, at: string) {
  order.proofs.push({
    id: `proof-${order.id}-${order.proofs.length + 1}`,
    status: 'PENDING_REVIEW',
    declaredAmount: totalOf(order),
    declaredCurrency: 'YER',
    fileId: '',
    fileName: 'receipt.jpg',
    note: '',
    reviewNote: '',
    at,
    ...told,
  })
  pay(order, 'PENDING_REVIEW', 'PAYMENT_PROOF_SUBMITTED', at)
}

/** Leaves only what the merchant can deliver; the discount shrinks with it. */
export function takeProposal(world: World, order: Order, quantities: Record<number, number>) {
  const before = subtotalOf(order)
  for (const line of order.lines) {
    const left = quantities[line.id] ?? line.quantity
    if (order.isLive) shelve(world, line.listingId, line.quantity - left)
    line.quantity = left
  }
  order.lines = order.lines.filter(line => line.quantity > 0)
  if (before) order.discount = Math.round((order.discount * subtotalOf(order)) / before)
}
