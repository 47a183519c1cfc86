import { first, type JsonMap, toMap, toMaps, toNumber, toText, toWhole } from '@/core/read/read'
import { text } from './fields'

export type CustomerShipmentModel = ReturnType<typeof readShipment>
const readShipment = (map: JsonMap) => ({
  id: text(map, 'id', 'publicId', 'public_id'),
  trackingNumber: text(map, 'trackingNumber', 'tracking_number'),
  status: text(map, 'status'),
  shippingCompanyName: text(map, 'shippingCompanyName', 'shipping_company_name'),
  driverName: text(map, 'driverName', 'driver_name'),
  driverPhone: text(map, 'driverPhone', 'driver_phone'),
  deliveryFee: toNumber(first(map, 'deliveryFee', 'delivery_fee')) ?? 0,
  currency: toText(first(map, 'currency') ?? 'YER'),
  scheduledDeliveryAt: text(map, 'scheduledDeliveryAt', 'scheduled_delivery_at'),
  estimatedDeliveryAt: text(map, 'estimatedDeliveryAt', 'estimated_delivery_at'),
  remainingDistanceText: text(map, 'remainingDistanceText', 'remaining_distance_text'),
  statusLabel: text(map, 'statusLabel', 'status_label'),
})

export type CustomerDeliveryAddress = ReturnType<typeof readAddress>
const readAddress = (map: JsonMap) => ({
  recipientName: text(map, 'recipientName', 'recipient_name'),
  phone: text(map, 'phone'),
  city: text(map, 'city'),
  district: text(map, 'district'),
  addressLine: text(map, 'addressLine', 'address_line'),
  landmark: text(map, 'landmark'),
  driverNote: text(map, 'driverNote', 'driver_note'),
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
  const status = text(map, 'status', 'code')
  return {
    status,
    label: toText(first(map, 'label', 'title') ?? (labels[status.toUpperCase()] || status || 'تحديث')),
    note: text(map, 'note', 'description'),
    createdAt: text(map, 'createdAt', 'occurredAt', 'created_at'),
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
  const fulfillmentMethod = text(map, 'fulfillmentMethod', 'fulfillment_method')
  const orderStatus = text(map, 'orderStatus', 'order_status')
  const progress = toWhole(first(journey, 'progress') ?? first(map, 'progress'))
  const status = toText(first(shipment, 'status') ?? orderStatus).toUpperCase()
  const distanceKeys = ['remainingDistanceText', 'remaining_distance_text']
  return {
    orderId: text(map, 'orderId', 'order_id'),
    orderNumber: text(map, 'orderNumber', 'order_number'),
    orderStatus,
    fulfillmentMethod,
    paymentStatus: text(map, 'paymentStatus', 'payment_status'),
    merchantName: text(map, 'merchantName', 'merchant_name'),
    shipment: Object.keys(shipment).length ? readShipment(shipment) : null,
    timeline: toMaps(map.timeline).map(readEvent),
    address: Object.keys(address).length ? readAddress(address) : null,
    actions,
    responsiblePartyLabel: text(journey, 'responsiblePartyLabel'),
    nextStep: text(journey, 'nextStep'),
    remainingDistanceText: toText(first(journey, ...distanceKeys) ?? first(shipment, ...distanceKeys)),
    chatTargetLabel: text(journey, 'chatTargetLabel', 'chat_target_label'),
    progress: progress === null ? (progressOf[status] ?? 0) : Math.min(100, Math.max(0, progress)),
    deliveryProof: toMap(first(map, 'deliveryProof', 'delivery_proof')),
    canReschedule: actions.includes('RESCHEDULE_DELIVERY'),
    isPickup: fulfillmentMethod.toUpperCase() === 'PICKUP',
  }
}

export const CustomerShipmentTrackingModel = { fromMap: readTracking }
