import { first, firstText, type JsonMap, toMap, toMaps, toNumber, toText, toWhole } from '@/core/read/read'
import { writtenNote } from '../written-note'

const readShipment = (map: JsonMap) => ({
  id: firstText(map, 'id', 'publicId'),
  trackingNumber: firstText(map, 'trackingNumber'),
  status: toText(first(map, 'status')),
  shippingCompanyName: firstText(map, 'shippingCompanyName'),
  driverName: firstText(map, 'driverName'),
  driverPhone: firstText(map, 'driverPhone'),
  deliveryFee: toNumber(first(map, 'deliveryFee')) ?? 0,
  currency: firstText(map, 'currency') || 'YER',
  scheduledDeliveryAt: firstText(map, 'scheduledDeliveryAt'),
  estimatedDeliveryAt: firstText(map, 'estimatedDeliveryAt'),
  remainingDistanceText: firstText(map, 'remainingDistanceText'),
  statusLabel: firstText(map, 'statusLabel'),
})

const readAddress = (map: JsonMap) => ({
  recipientName: firstText(map, 'recipientName'),
  phone: firstText(map, 'phone'),
  city: firstText(map, 'city'),
  district: firstText(map, 'district'),
  addressLine: firstText(map, 'addressLine'),
  landmark: firstText(map, 'landmark'),
  driverNote: firstText(map, 'driverNote'),
})

const labels: Record<string, string> = {
  CREATED: 'تم إنشاء الشحنة',
  ASSIGNED: 'تم إسناد الشحنة',
  READY_FOR_PICKUP: 'تم إسناد الموصل بانتظار الاستلام',
  PICKED_UP: 'استلم الموصل الطلب',
  IN_TRANSIT: 'الموصل في الطريق',
  OUT_FOR_DELIVERY: 'الموصل في الطريق',
  DELIVERED: 'تم التسليم',
  FAILED: 'فشل التسليم',
  RESCHEDULED: 'تمت إعادة الجدولة',
  CANCELLED: 'ألغيت الشحنة',
}

export type CustomerShipmentTimelineItem = ReturnType<typeof readEvent>
function readEvent(map: JsonMap) {
  const status = firstText(map, 'status', 'code')
  return {
    status,
    label: toText(first(map, 'label', 'title') ?? (labels[status.toUpperCase()] || status || 'تحديث')),
    note: writtenNote(firstText(map, 'note', 'description')),
    createdAt: firstText(map, 'createdAt', 'occurredAt', 'created_at'),
    latitude: toNumber(map.latitude),
    longitude: toNumber(map.longitude),
  }
}

const progressOf: Record<string, number> = {
  DELIVERED: 100,
  COMPLETED: 100,
  OUT_FOR_DELIVERY: 85,
  IN_TRANSIT: 85,
  PICKED_UP: 72,
  READY_FOR_PICKUP: 60,
  ASSIGNED: 60,
  PROCESSING: 50,
  PREPARING: 50,
  CONFIRMED: 35,
  PENDING: 15,
  CREATED: 15,
}

/** How one order is travelling. */
export type CustomerShipmentTrackingModel = ReturnType<typeof readTracking>

function readTracking(map: JsonMap) {
  const journey = toMap(map.journey)
  const shipment = toMap(map.shipment)
  const address = toMap(map.address)
  const actions = Array.isArray(map.actions) ? map.actions.map(toText) : []
  const fulfillmentMethod = firstText(map, 'fulfillmentMethod')
  const orderStatus = toText(first(map, 'orderStatus'))
  const progress = toWhole(first(journey, 'progress') ?? first(map, 'progress'))
  const status = toText(first(shipment, 'status') ?? orderStatus).toUpperCase()
  const distanceKeys = ['remainingDistanceText', 'remaining_distance_text']
  return {
    orderId: firstText(map, 'orderId'),
    orderNumber: firstText(map, 'orderNumber'),
    orderStatus,
    fulfillmentMethod,
    paymentStatus: firstText(map, 'paymentStatus'),
    merchantName: firstText(map, 'merchantName'),
    shipment: Object.keys(shipment).length ? readShipment(shipment) : null,
    timeline: toMaps(map.timeline).map(readEvent),
    address: Object.keys(address).length ? readAddress(address) : null,
    actions,
    responsiblePartyLabel: firstText(journey, 'responsiblePartyLabel'),
    nextStep: firstText(journey, 'nextStep'),
    remainingDistanceText: toText(first(journey, ...distanceKeys) ?? first(shipment, ...distanceKeys)),
    chatTargetLabel: firstText(journey, 'chatTargetLabel'),
    progress: progress === null ? (progressOf[status] ?? 0) : Math.min(100, Math.max(0, progress)),
    deliveryProof: toMap(first(map, 'deliveryProof')),
    canReschedule: actions.includes('RESCHEDULE_DELIVERY'),
    isPickup: fulfillmentMethod.toUpperCase() === 'PICKUP',
  }
}

export const CustomerShipmentTrackingModel = { fromMap: readTracking }
