import type { Point } from '../../seed/places'
import type { World } from '../../server/world'
import type { Order } from '../orders/order'
import { type Act, type Entry, entryOf } from '../trade'
import type { Driver, ShippingCompany } from './drivers'

export type ShipmentStatus =
  | 'PENDING'
  | 'READY_FOR_PICKUP'
  | 'PICKED_UP'
  | 'IN_TRANSIT'
  | 'OUT_FOR_DELIVERY'
  | 'DELIVERED'
  | 'FAILED'
  | 'CANCELLED'

export interface Position extends Point {
  at: string
  accuracyMeters?: number
  speedMps?: number
  headingDegrees?: number
}

export interface Shipment {
  id: number
  /** Also its number, as people read it. */
  publicId: string
  trackingNumber: string
  status: ShipmentStatus
  /** A driver or a company carries it, never both. */
  driver: Driver | null
  company: ShippingCompany | null
  /** What the carrier gets; the customer's fee is the order's. */
  deliveryFee: number
  acceptedAt: string | null
  /** As it was typed. */
  scheduledAt: string
  estimatedAt: string
  createdAt: string
  events: Entry<ShipmentStatus | 'CREATED' | 'ACCEPTED' | 'RESCHEDULED'>[]
  /** The driver's way so far, the oldest point first. */
  positions: Position[]
}

export const isOpenShipment = (shipment: Shipment | null) =>
  shipment !== null && shipment.status !== 'DELIVERED' && shipment.status !== 'CANCELLED'

export const isOnTheRoad = (shipment: Shipment | null) =>
  shipment !== null && ['PICKED_UP', 'IN_TRANSIT', 'OUT_FOR_DELIVERY'].includes(shipment.status)

/** "2026-05-03 10:00" as a store chooses it. A customer chooses the day alone, and sends it with some second of it. */
export const dayOfDelivery = ({ scheduledAt }: Shipment) =>
  scheduledAt.length > 16 ? scheduledAt.slice(0, 10) : scheduledAt.replace('T', ' ')

/** Writes the status down and nothing more; `moveShipment` is the change with its checks and effects. */
export function noteShipment(world: World, { shipment }: Order, status: ShipmentStatus, act: Act) {
  if (!shipment) return
  shipment.status = status
  shipment.events.push(entryOf(world, status, act))
}
