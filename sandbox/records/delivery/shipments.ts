/*
 * Takes an order's shipment from its creation to its delivery, and keeps the order and the people
 * around it in step. The shipment lives on the order itself, one at a time. `createShipment` puts
 * it there, `assignShipment` gives it a carrier, and `moveShipment` walks it through
 * `nextStatuses`, passing pick-up and delivery on to the order through `enterStatus`. Checks come
 * before the changes they guard, so a refused request leaves the shipment as it was.
 */
import { publish } from '../../server/live'
import { invalid, refuse, textOf } from '../../server/reply'
import { minutes, type World } from '../../server/world'
import { type Order, openProposalOf } from '../orders/order'
import { enterStatus, expectMoney } from '../orders/order-changes'
import { type News, tellCustomer, tellDriver, tellStore } from '../orders/parties'
import { type Act, entryOf, isCalled, timeOf, wrongStepStatus } from '../trade'
import { driversOf, shippingCompanies } from './drivers'
import {
  dayOfDelivery,
  isOnTheRoad,
  isOpenShipment,
  noteShipment,
  type Position,
  type ShipmentStatus,
} from './shipment'

/**
 * READY_FOR_PICKUP is in no list: only naming a carrier or rescheduling leads there. No status
 * leads to itself, so a repeated step is refused. From PENDING a shipment can go out without any
 * named carrier.
 */
const nextStatuses: Record<ShipmentStatus, ShipmentStatus[]> = {
  PENDING: ['OUT_FOR_DELIVERY', 'FAILED', 'CANCELLED'],
  READY_FOR_PICKUP: ['PICKED_UP', 'IN_TRANSIT', 'OUT_FOR_DELIVERY', 'FAILED', 'CANCELLED'],
  PICKED_UP: ['IN_TRANSIT', 'OUT_FOR_DELIVERY', 'DELIVERED', 'FAILED'],
  IN_TRANSIT: ['OUT_FOR_DELIVERY', 'DELIVERED', 'FAILED'],
  OUT_FOR_DELIVERY: ['DELIVERED', 'FAILED'],
  FAILED: ['OUT_FOR_DELIVERY', 'CANCELLED'],
  DELIVERED: [],
  CANCELLED: [],
}

/** Who is to carry it, as the request's body says. */
interface Carrier {
  driverId?: unknown
  shippingCompanyId?: unknown
  trackingNumber?: unknown
}

/**
 * A failed shipment still counts as open, so it has to be cancelled before the order can get a new
 * one.
 */
export const isReadyToShip = (order: Order) =>
  order.fulfillmentMethod === 'DELIVERY' &&
  ['CONFIRMED', 'PREPARING', 'READY_FOR_PICKUP', 'OUT_FOR_DELIVERY'].includes(order.status) &&
  !isOpenShipment(order.shipment) &&
  !openProposalOf(order)

/** PENDING, or READY_FOR_PICKUP when a carrier is named. It takes the place of a cancelled shipment. */
export function createShipment(world: World, order: Order, sent: Carrier & { deliveryFee?: unknown }, act: Act) {
  // Asked first, because `isReadyToShip` is false for an open shipment as well and would give the
  // less exact answer.
  if (isOpenShipment(order.shipment)) refuse(409, 'SHIPMENT_EXISTS', 'لهذا الطلب شحنة بالفعل')
  if (!isReadyToShip(order)) refuse(wrongStepStatus(act), 'ORDER_NOT_READY', 'هذا الطلب غير جاهز للشحن')
  const deliveryFee = Number(sent.deliveryFee ?? order.deliveryFee)
  // Written with a negation so that NaN is refused too.
  if (!(deliveryFee >= 0)) invalid('رسوم التوصيل غير صحيحة')
  // Looked up before the shipment exists, so a wrong carrier leaves the order without a half-made
  // one.
  const { driver, company } = carrierOf(world, order, sent)
  // Derived from the order: order 1,200 gets shipment 51,200. A shipment that replaces a cancelled
  // one therefore has the same id.
  const id = order.id + 50_000
  const createdAt = timeOf(world)
  order.shipment = {
    id,
    publicId: `SH-${id}`,
    trackingNumber: textOf(sent.trackingNumber) || `TR-${order.id}`,
    status: 'PENDING',
    driver: null,
    company: null,
    deliveryFee,
    acceptedAt: null,
    scheduledAt: '',
    estimatedAt: new Date(Date.parse(createdAt) + minutes(180)).toISOString(),
    createdAt,
    events: [entryOf(world, 'CREATED', act)],
    positions: [],
  }
  // The shipment starts without a carrier, so `assignShipment` sees the named one as new, and its
  // READY_FOR_PICKUP event follows CREATED.
  if (driver || company) assignShipment(world, order, sent, act)
  return order.shipment
}

function carrierOf(world: World, order: Order, { driverId, shippingCompanyId }: Carrier) {
  // A driver wins when the body names both. Only the order's own store is searched, so another
  // store's driver is a 404.
  if (textOf(driverId)) {
    const driver = driversOf(world, order.organizationId).find(isCalled(driverId))
    if (!driver) refuse(404, 'DRIVER_NOT_FOUND', 'الموصل غير موجود')
    if (driver.status !== 'ACTIVE') refuse(400, 'DRIVER_NOT_ACTIVE', 'هذا الموصل موقوف')
    return { driver, company: null }
  }
  if (!textOf(shippingCompanyId)) return { driver: null, company: null }
  const company = shippingCompanies.find(one => String(one.id) === textOf(shippingCompanyId))
  return { driver: null, company: company ?? refuse(404, 'COMPANY_NOT_FOUND', 'شركة الشحن غير موجودة') }
}

function openShipmentOf({ shipment }: Order, act: Act) {
  if (shipment && isOpenShipment(shipment)) return shipment
  return refuse(wrongStepStatus(act), 'SHIPMENT_CLOSED', 'لا توجد شحنة مفتوحة لهذا الطلب')
}

/** Names the carrier, or only a tracking number. A shipment that is on the road keeps its carrier. */
export function assignShipment(world: World, order: Order, sent: Carrier, act: Act) {
  const shipment = openShipmentOf(order, act)
  const { driver, company } = carrierOf(world, order, sent)
  const isNamed = Boolean(driver || company)
  // Compares the objects themselves. This relies on `carrierOf` handing out the shared records,
  // never copies. Going from a driver to a company counts as another carrier, since the driver
  // becomes null.
  const isAnother = isNamed && (driver !== shipment.driver || company !== shipment.company)
  if (!isNamed && !textOf(sent.trackingNumber)) invalid('اختر الموصل أو شركة الشحن')
  // A shipment that went out without a carrier may still be given one on the road.
  if (isAnother && isOnTheRoad(shipment) && (shipment.driver || shipment.company))
    refuse(wrongStepStatus(act), 'SHIPMENT_ON_THE_ROAD', 'الشحنة في الطريق، فلا يمكن تغيير ناقلها')
  shipment.trackingNumber = textOf(sent.trackingNumber) || shipment.trackingNumber
  // A new tracking number alone ends here. Naming the same carrier again ends here too, unless the
  // delivery failed: then it goes on and starts a fresh try.
  if (!isAnother && !(isNamed && shipment.status === 'FAILED')) return
  // Has to come before the assignment below, while the shipment still holds the former driver.
  if (isAnother) tellDriver(world, order, ['DELIVERY', 'DELIVERY_UNASSIGNED', 'أسندت الشحنة إلى ناقل آخر'])
  // The acceptance and the way so far belong to the earlier try, so both start again.
  Object.assign(shipment, { driver, company, acceptedAt: null, positions: [] })
  if (!isOnTheRoad(shipment)) noteShipment(world, order, 'READY_FOR_PICKUP', act)
  tellDriver(world, order, ['DELIVERY', 'DELIVERY_ASSIGNED', 'شحنة جديدة مسندة إليك'])
  tellCustomer(world, order, ['DELIVERY', 'DELIVERY_ASSIGNED', 'تم إسناد الشحنة', driver?.name ?? company?.nameAr])
}

/** The driver says yes. The status stays; saying it again changes nothing. */
export function acceptShipment(world: World, order: Order, act: Act) {
  const shipment = openShipmentOf(order, act)
  if (shipment.acceptedAt) return
  shipment.acceptedAt = timeOf(world)
  shipment.events.push(entryOf(world, 'ACCEPTED', act))
  tellStore(world, order, ['DELIVERY', 'DELIVERY_ACCEPTED', 'قبل الموصل الشحنة'], { shipment_id: shipment.id })
}

/** Pick-up takes the order out for delivery, and delivery delivers it. */
export function moveShipment(world: World, order: Order, status: string, act: Act) {
  // Not taken through `openShipmentOf`: a closed shipment has an empty list of next statuses, so
  // it ends in the 400 below.
  const { shipment } = order
  if (!shipment) refuse(404, 'SHIPMENT_NOT_FOUND', 'الشحنة غير موجودة')
  // The driver's app takes "from X to X" as the sign that its first try went through.
  const to =
    nextStatuses[shipment.status].find(one => one === status) ??
    refuse(400, 'INVALID_STATUS_TRANSITION', `لا يمكن نقل الشحنة من ${shipment.status} إلى ${status}`)
  if (to === 'DELIVERED' && act.as === 'MERCHANT') refuse(403, 'FORBIDDEN', 'يؤكد التسليم الموصل أو الإدارة')
  if (to !== 'FAILED' && to !== 'CANCELLED') expectMoney(world, order, act)
  noteShipment(world, order, to, act)
  // The day that was agreed has passed without a delivery; `rescheduleShipment` sets a new one.
  if (to === 'FAILED') shipment.scheduledAt = ''
  order.movesAt = null
  // A carrier's app sends a note with every step; only why one failed is news.
  const step = { ...act, note: undefined }
  // Returns here, so `tellOthers` below is not reached for a delivery.
  if (to === 'DELIVERED') return enterStatus(world, order, 'DELIVERED', step)
  // True only for the first step onto the road: PICKED_UP moves the order, and a later IN_TRANSIT
  // finds it already out and just tells the others.
  if (isOnTheRoad(shipment) && order.status !== 'OUT_FOR_DELIVERY')
    return enterStatus(world, order, 'OUT_FOR_DELIVERY', step)
  const title = to === 'FAILED' ? 'تعذر التسليم' : to === 'CANCELLED' ? 'ألغيت الشحنة' : 'الموصل في الطريق'
  const reason = to === 'FAILED' || to === 'CANCELLED' ? act.note : undefined
  tellOthers(world, order, ['DELIVERY', `DELIVERY_${to}`, title, reason], act)
}

/** Another day for the delivery. A failed shipment waits for its carrier again. */
export function rescheduleShipment(world: World, order: Order, scheduledAt: string, act: Act) {
  const shipment = openShipmentOf(order, act)
  shipment.scheduledAt = scheduledAt
  // Set directly, not through `noteShipment`, so the history gets the one RESCHEDULED entry and no
  // second one for the status.
  if (shipment.status === 'FAILED')
    shipment.status = shipment.driver || shipment.company ? 'READY_FOR_PICKUP' : 'PENDING'
  shipment.events.push(entryOf(world, 'RESCHEDULED', act))
  const day = `الموعد الجديد ${dayOfDelivery(shipment)}`
  // The app writes the day into the note.
  const news = act.note?.startsWith(day) ? act.note : [day, act.note].filter(Boolean).join('. ')
  tellOthers(world, order, ['DELIVERY', 'DELIVERY_RESCHEDULED', 'تغير موعد التسليم', news], act)
}

/**
 * Whoever acted is not told of their own step. An act by none of these three sides goes to all of
 * them.
 */
function tellOthers(world: World, order: Order, news: News, act: Act) {
  if (act.as !== 'CUSTOMER') tellCustomer(world, order, news)
  if (act.as !== 'MERCHANT') tellStore(world, order, news, { shipment_id: order.shipment?.id })
  if (act.as !== 'DRIVER') tellDriver(world, order, news)
}

/** Where the driver is now. It goes to the customer's open app, and into no inbox. */
export function reportPosition(world: World, order: Order, position: Omit<Position, 'at'>) {
  const shipment = openShipmentOf(order, { as: 'DRIVER' })
  // The negation also catches a missing or unreadable coordinate, which becomes NaN.
  if (!(Math.abs(position.latitude) <= 90 && Math.abs(position.longitude) <= 180)) invalid('الموقع غير صحيح')
  shipment.positions.push({ ...position, at: timeOf(world) })
  // Sends only the ids; the position itself stays in the shipment's list.
  publish(world, { personId: order.personId }, 'tracking.updated', { shipmentId: shipment.id, orderId: order.id })
}
