import { toCode } from '@/core/read/read'

const aliases = new Map(
  Object.entries({
    CREATED: ['', 'NEW', 'PENDING'],
    ASSIGNED: ['ASSIGNED_TO_DRIVER', 'DRIVER_ASSIGNED', 'READY_FOR_PICKUP'],
    PICKED_UP: ['PICKED', 'PICKED_UP_FROM_STORE'],
    OUT_FOR_DELIVERY: ['ON_THE_WAY', 'IN_TRANSIT'],
    DELIVERED: ['COMPLETED'],
    CANCELLED: ['CANCELED'],
  }).flatMap(([status, codes]) => codes.map(code => [code, status] as const)),
)

export const normalizeShipmentStatus = (status: string) => aliases.get(toCode(status)) ?? toCode(status)

const labels = new Map([
  ['CREATED', 'منشأة'],
  ['ASSIGNED', 'مسندة'],
  ['PICKED_UP', 'تم الاستلام من المتجر'],
  ['OUT_FOR_DELIVERY', 'الموصل في الطريق'],
  ['DELIVERED', 'تم التسليم'],
  ['FAILED', 'فشل التسليم'],
  ['CANCELLED', 'ملغاة'],
  // Events of a shipment's history that are no status.
  ['ACCEPTED', 'قبل الموصل الشحنة'],
  ['RESCHEDULED', 'أعيدت الجدولة'],
])

export const shipmentStatusLabel = (status: string) =>
  status ? (labels.get(normalizeShipmentStatus(status)) ?? status) : 'غير محددة'

const stages = ['CREATED', 'ASSIGNED', 'PICKED_UP', 'OUT_FOR_DELIVERY', 'DELIVERED']

export const isStopped = (status: string) => ['FAILED', 'CANCELLED'].includes(normalizeShipmentStatus(status))

export const shipmentStageIndex = (status: string) =>
  isStopped(status) ? 3 : Math.max(0, stages.indexOf(normalizeShipmentStatus(status)))

/** What the store can do with a shipment. Picking up and delivering are the driver's. */
export function shipmentRules(status: string, carrierName: string) {
  const code = normalizeShipmentStatus(status)
  const isFinal = code === 'DELIVERED' || code === 'CANCELLED'
  const isAssigned = carrierName !== '' || stages.indexOf(code) > 0
  return {
    isFinal,
    isAssigned,
    canAssign: code === 'CREATED',
    canReschedule: !isFinal && isAssigned,
    canGoOut: code === 'ASSIGNED' || code === 'PICKED_UP',
    canFail: !isFinal && code !== 'CREATED',
    /** The store has the parts: nobody has fetched them yet, or they were brought back. */
    isInStore: ['CREATED', 'ASSIGNED', 'FAILED'].includes(code),
  }
}
