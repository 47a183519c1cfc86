/*
 * Tells where a delivery stands, as a list row and as a live view, both resting on tripOf. That
 * function measures between branch, last position and address, and hands out the position only
 * while the shipment is tracked, so both views stop telling it at the same moment. A distance with
 * a missing end stays null and its text empty.
 */
import { isOnTheRoad, type Shipment } from '../../records/delivery/shipment'
import { type Order, totalOf } from '../../records/orders/order'
import type { ShippedOrder } from '../../records/orders/orders'
import { branchOf } from '../../records/orders/parties'
import type { Point } from '../../seed/places'
import type { World } from '../../server/world'

/**
 * In seconds. It judges freshness here and is also sent with the live view, so the reader can
 * apply the same limit.
 */
const staleAfterSeconds = 90

/** Flat, which is close enough within a town. */
function metersBetween(from?: Point | null, to?: Point | null) {
  // Null and not 0, so that an unknown distance is not taken for an arrival.
  if (!from || !to) return null
  // A degree of longitude shrinks with the cosine of the latitude: at 15 degrees it is about 0.97
  // of a degree of latitude. Math.cos takes radians, hence the conversion.
  const east = (to.longitude - from.longitude) * Math.cos((from.latitude * Math.PI) / 180)
  // Turns degrees into metres: 0.01 degrees due north gives 1112.
  return Math.round(Math.hypot(to.latitude - from.latitude, east) * 111_195)
}

/**
 * The null test must come first, because null < 1000 is true in JavaScript. 999 stays in metres,
 * 1000 becomes 1.0 and 1530 becomes 1.5 kilometres.
 */
const distanceText = (meters: number | null) =>
  meters === null ? '' : meters < 1000 ? `${meters} متر` : `${(meters / 1000).toFixed(1)} كم`

/**
 * Empty when there is no shipment, no reported position or no address.
 */
export const remainingTextOf = ({ shipment, address }: Order) =>
  distanceText(metersBetween(shipment?.positions.at(-1), address))

/** Whether a driver is at work on it, and may report positions. */
export const isTracked = (shipment: Shipment) =>
  shipment.driver !== null && (shipment.status === 'READY_FOR_PICKUP' || isOnTheRoad(shipment))

function tripOf(world: World, order: ShippedOrder) {
  const { shipment, address } = order
  const { branch } = branchOf(world, order)
  // Left undefined when nobody is tracked, which makes both distances from it and lastLocationAt
  // null.
  const position = isTracked(shipment) ? shipment.positions.at(-1) : undefined
  const route = metersBetween(branch, address)
  const fromOrigin = metersBetween(branch, position)
  const remaining = metersBetween(position, address)
  // With a route of 4000 metres and 1000 remaining this is 0.75, shown as 75 percent. A route of 0
  // or null gives 0, which avoids dividing by zero, and Math.max holds at 0 a driver who is
  // farther from the address than the branch is. DELIVERED shows 100 whatever stands here.
  const driven = isOnTheRoad(shipment) && route && remaining !== null ? Math.max(0, 1 - remaining / route) : 0
  // A position exactly 90 seconds old is still fresh. A time that cannot be parsed gives NaN, and
  // the comparison is then false.
  const fresh = !!position && world.now().getTime() - Date.parse(position.at) <= staleAfterSeconds * 1000
  const figures = {
    routeDistanceMeters: route,
    distanceFromOriginMeters: fromOrigin,
    remainingDistanceMeters: remaining,
    routeDistanceText: distanceText(route),
    distanceFromOriginText: distanceText(fromOrigin),
    remainingDistanceText: distanceText(remaining),
    progressPercent: shipment.status === 'DELIVERED' ? 100 : Math.round(driven * 100),
    lastLocationAt: position?.at ?? null,
  }
  return { position, fresh, figures }
}

const destinationOf = ({ address }: Order) => ({
  label: [address?.city, address?.district, address?.addressLine, address?.landmark].filter(Boolean).join(' - '),
  latitude: address?.latitude,
  longitude: address?.longitude,
})

/** A row of the lists of the customer, the driver and the administration. */
export function deliveryView(world: World, order: ShippedOrder) {
  const { shipment, address, customer } = order
  const { organization, branch } = branchOf(world, order)
  const { fresh, figures } = tripOf(world, order)
  // Splits the label from the coordinates, because they go out under different keys.
  const { label, ...point } = destinationOf(order)
  return {
    id: shipment.id,
    shipmentNumber: shipment.publicId,
    status: shipment.status,
    trackingNumber: shipment.trackingNumber,
    deliveryFee: shipment.deliveryFee,
    currency: 'YER',
    createdAt: shipment.createdAt,
    acceptedAt: shipment.acceptedAt,
    scheduledDeliveryAt: shipment.scheduledAt || null,
    order: {
      id: order.id,
      orderNumber: order.number,
      customerNote: order.customerNote,
      paymentStatus: order.paymentStatus,
      totalAmount: totalOf(order),
    },
    customer: { displayName: address?.recipientName || customer.name, phone: address?.phone || customer.phone },
    organization: { nameAr: organization.name },
    branch: { nameAr: branch.name },
    driver: shipment.driver && { fullName: shipment.driver.name },
    shippingCompany: shipment.company,
    destinationLabel: label,
    address: { ...point, driverNote: address?.driverNote },
    ...figures,
    liveTrackingActive: isTracked(shipment),
    liveTrackingFresh: fresh,
    chatCanSend: shipment.status !== 'DELIVERED',
  }
}

function phaseOf(shipment: Shipment) {
  if (shipment.status === 'DELIVERED') return 'COMPLETED'
  // A tracked shipment that is not on the road can only be READY_FOR_PICKUP, so its driver is
  // still bound for the branch.
  return !isTracked(shipment) ? 'INACTIVE' : isOnTheRoad(shipment) ? 'TO_CUSTOMER' : 'TO_BRANCH'
}

/** The driver's whereabouts are told only while the delivery lasts. */
export function liveTrackingView(world: World, order: ShippedOrder) {
  const { shipment } = order
  const { driver } = shipment
  const { organization, branch } = branchOf(world, order)
  // Without a position, spreading it into the driver adds nothing: name and phone remain, the
  // coordinates are absent and the path is empty.
  const { position, fresh, figures } = tripOf(world, order)
  return {
    shipmentId: shipment.id,
    shipmentNumber: shipment.publicId,
    orderNumber: order.number,
    organizationName: organization.name,
    customerName: order.address?.recipientName || order.customer.name,
    phase: phaseOf(shipment),
    fresh,
    staleAfterSeconds,
    origin: { label: branch.name, latitude: branch.latitude, longitude: branch.longitude },
    destination: { ...destinationOf(order), isSnapshotExact: true },
    driver: driver && { id: driver.id, name: driver.name, phone: driver.phone, ...position },
    ...figures,
    path: position ? shipment.positions.map(({ latitude, longitude }) => ({ latitude, longitude })) : [],
  }
}
