import { lookUp } from '@/core/texts/labels'
import { appAge, isSameLocalDay, parseAppDateTime } from '@/core/time/time'
import type { ShipmentModel } from './shipment'

const minute = 60_000

const labels: Record<string, string> = {
  ALL: 'كل حالات الشحن',
  PENDING: 'جديدة',
  ASSIGNED: 'مسندة',
  ACCEPTED: 'مقبولة',
  READY_FOR_PICKUP: 'تم الإسناد بانتظار الاستلام من المتجر',
  PICKED_UP: 'تم الاستلام',
  IN_TRANSIT: 'في الطريق',
  OUT_FOR_DELIVERY: 'خارج للتوصيل',
  DELIVERED: 'تم التسليم',
  CANCELLED: 'ملغاة',
  FAILED: 'فشلت',
  RETURNED: 'مرتجعة',
}
export const deliveryStatusLabel = (status: string) => lookUp(labels, status) ?? status

/** The server names statuses by their codes when it refuses a change. */
export const withStatusLabels = (message: string) =>
  message.replace(/[A-Z_]{6,}/g, code => (labels[code] ? `«${labels[code]}»` : code))

/** Said to a driver of a shipment that has left their list. */
export const givenAway = 'أُسندت هذه الشحنة إلى ناقل آخر'

const waiting = ['READY_FOR_PICKUP', 'ASSIGNED', 'ACCEPTED']
const onTheRoad = ['PICKED_UP', 'IN_TRANSIT', 'OUT_FOR_DELIVERY']
export const calledOff = ['CANCELLED', 'FAILED', 'RETURNED']
const closed = ['DELIVERED', ...calledOff]
const stages = [...waiting, ...onTheRoad, ...closed]

export const statusFlow = ['PENDING', 'READY_FOR_PICKUP', ...onTheRoad, 'DELIVERED']

export const nextStatus = (status: string) =>
  statusFlow.includes(status) ? statusFlow[statusFlow.indexOf(status) + 1] : undefined

export const isOnTheRoad = (status: string) => onTheRoad.includes(status)

export const isClosed = (status: string) => closed.includes(status)

/** While a shipment has such a status its driver's position is sent, and can be followed. */
export const isTracked = (status: string) => status === 'READY_FOR_PICKUP' || isOnTheRoad(status)

export function statusTone(status: string) {
  if (status === 'DELIVERED') return 'success'
  if (calledOff.includes(status)) return 'error'
  if (isOnTheRoad(status)) return 'info'
  return status === 'READY_FOR_PICKUP' || status === 'ASSIGNED' ? 'primary' : 'warning'
}

export const shipmentTitle = ({ shipmentNumber, id }: ShipmentModel) => shipmentNumber || `شحنة #${id}`

export function shipmentNeedsAttention({ status, createdAt, scheduledDeliveryAt }: ShipmentModel, now: Date) {
  const newDay = parseAppDateTime(scheduledDeliveryAt)
  if (isClosed(status) || (newDay && newDay > now)) return false
  const patience = waiting.includes(status) ? 30 : onTheRoad.includes(status) ? 60 : 120
  return appAge(parseAppDateTime(createdAt), now) >= patience * minute
}

/** Open before closed, overdue first, then by stage; of equals the oldest open one and the newest closed one. */
export function inSmartOrder(shipments: readonly ShipmentModel[], now: Date) {
  return shipments
    .map(shipment => {
      const { status, createdAt } = shipment
      const time = parseAppDateTime(createdAt)?.getTime() ?? 0
      return {
        shipment,
        group: isClosed(status) ? 2 : shipmentNeedsAttention(shipment, now) ? 0 : 1,
        stage: stages.includes(status) ? stages.indexOf(status) : stages.length,
        time: isClosed(status) ? -time : time,
      }
    })
    .sort((one, other) => one.group - other.group || one.stage - other.stage || one.time - other.time)
    .map(({ shipment }) => shipment)
}

export function matchesShipmentTimeFilter(shipment: ShipmentModel, filter: string, now: Date) {
  const created = () => parseAppDateTime(shipment.createdAt)
  switch (filter) {
    case 'LAST_HOUR':
      return created() !== null && appAge(created(), now) < 60 * minute
    case 'TODAY':
      return isSameLocalDay(created(), now)
    case 'NEEDS_ATTENTION':
      return shipmentNeedsAttention(shipment, now)
    case 'OLDER_24H':
      return appAge(created(), now) >= 24 * 60 * minute
    default:
      return true
  }
}

export type ShipmentStats = ReturnType<typeof shipmentStats>
export function shipmentStats(shipments: readonly ShipmentModel[]) {
  const count = (...statuses: string[]) => shipments.filter(({ status }) => statuses.includes(status)).length
  return {
    total: shipments.length,
    pending: count('PENDING'),
    pendingOrAssigned: count('PENDING', 'ASSIGNED'),
    readyForPickup: count('READY_FOR_PICKUP'),
    inTransit: count(...onTheRoad),
    delivered: count('DELIVERED'),
    cancelledOrFailed: count(...calledOff),
  }
}
