import { first, givenText, type JsonMap, toMap, toMaps, toNumber, toText, toWhole } from '@/core/read/read'
import { optionalText } from '@/core/read/records'

const readShipment = (map: JsonMap) => ({
  id: givenText(map, 'id', 'publicId'),
  trackingNumber: givenText(map, 'trackingNumber'),
  status: givenText(map, 'status'),
  shippingCompanyName: givenText(map, 'shippingCompanyName'),
  driverName: givenText(map, 'driverName'),
  driverPhone: givenText(map, 'driverPhone'),
  deliveryFee: toNumber(first(map, 'deliveryFee')) ?? 0,
  currency: optionalText(map, 'currency') ?? 'YER',
  scheduledDeliveryAt: givenText(map, 'scheduledDeliveryAt'),
  estimatedDeliveryAt: givenText(map, 'estimatedDeliveryAt'),
  remainingDistanceText: givenText(map, 'remainingDistanceText'),
  statusLabel: givenText(map, 'statusLabel'),
})

const readAddress = (map: JsonMap) => ({
  recipientName: givenText(map, 'recipientName'),
  phone: givenText(map, 'phone'),
  city: givenText(map, 'city'),
  district: givenText(map, 'district'),
  addressLine: givenText(map, 'addressLine'),
  landmark: givenText(map, 'landmark'),
  driverNote: givenText(map, 'driverNote'),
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
  const status = givenText(map, 'status', 'code')
  return {
    status,
    label: toText(first(map, 'label', 'title') ?? (labels[status.toUpperCase()] || status || 'تحديث')),
    note: givenText(map, 'note', 'description'),
    createdAt: givenText(map, 'createdAt', 'occurredAt', 'created_at'),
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
  const fulfillmentMethod = givenText(map, 'fulfillmentMethod')
  const orderStatus = givenText(map, 'orderStatus')
  const progress = toWhole(first(journey, 'progress') ?? first(map, 'progress'))
  const status = toText(first(shipment, 'status') ?? orderStatus).toUpperCase()
  const distanceKeys = ['remainingDistanceText', 'remaining_distance_text']
  return {
    orderId: givenText(map, 'orderId'),
    orderNumber: givenText(map, 'orderNumber'),
    orderStatus,
    fulfillmentMethod,
    paymentStatus: givenText(map, 'paymentStatus'),
    merchantName: givenText(map, 'merchantName'),
    shipment: Object.keys(shipment).length ? readShipment(shipment) : null,
    timeline: toMaps(map.timeline).map(readEvent),
    address: Object.keys(address).length ? readAddress(address) : null,
    actions,
    responsiblePartyLabel: givenText(journey, 'responsiblePartyLabel'),
    nextStep: givenText(journey, 'nextStep'),
    remainingDistanceText: optionalText(journey, ...distanceKeys) ?? givenText(shipment, ...distanceKeys),
    chatTargetLabel: givenText(journey, 'chatTargetLabel'),
    progress: progress === null ? (progressOf[status] ?? 0) : Math.min(100, Math.max(0, progress)),
    deliveryProof: toMap(first(map, 'deliveryProof')),
    canReschedule: actions.includes('RESCHEDULE_DELIVERY'),
    isPickup: fulfillmentMethod.toUpperCase() === 'PICKUP',
  }
}

export const CustomerShipmentTrackingModel = { fromMap: readTracking }
