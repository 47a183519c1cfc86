import {
  first,
  firstAmount,
  firstMap,
  firstMaps,
  firstRead,
  firstText,
  firstWhole,
  type JsonMap,
  toNumber,
  toText,
} from '@/core/read/read'
import { cleanText } from '@/core/read/records'
import { shipmentRules } from './shipment-status'

/** The first of these keys that holds a text; blanks and the word "null" are passed over. */
export const namedIn = (map: JsonMap, ...keys: string[]) => firstRead(map, keys, cleanText) ?? ''

const readTracking = (event: JsonMap) => ({
  status: firstText(event, 'status'),
  note: firstText(event, 'note'),
  createdAt: firstText(event, 'created_at'),
})

export type MerchantShipment = ReturnType<typeof readShipment>

function readShipment(shipment: JsonMap) {
  const own = (...keys: string[]) => namedIn(shipment, ...keys)
  const customer = firstMap(shipment, 'customer', 'order.customer', 'order.user')
  const branch = firstMap(shipment, 'branch', 'order.branch')
  const method = firstMap(shipment, 'deliveryMethod', 'delivery_method_object')
  const status = own('status', 'shipmentStatus')
  const driverName =
    own('driver_name', 'courier_name', 'driver.fullName', 'driver.displayName', 'driver.name') ||
    own('driver.user.displayName', 'driver.user.fullName')
  const shippingCompanyName =
    own('company_name', 'shippingCompanyName') ||
    namedIn(firstMap(shipment, 'shippingCompany'), 'nameAr', 'nameEn', 'name')
  return {
    id: own('publicId', 'id'),
    status,
    orderId: own('order_id', 'order.id'),
    orderNumber: own('order_number', 'order.orderNumber', 'order.publicId'),
    customerName:
      own('customer_name', 'recipientName', 'order.customerName') ||
      namedIn(customer, 'displayName', 'fullName', 'name'),
    customerPhone:
      own('customer_phone', 'recipientPhone', 'order.customerPhone') ||
      namedIn(customer, 'phoneNormalized', 'phoneE164', 'phone'),
    addressText:
      own('customer_address', 'deliveryAddress', 'recipientAddress') ||
      own('order.deliveryAddress', 'order.shippingAddress', 'order.customerNote'),
    cityName: own('city_name') || namedIn(firstMap(shipment, 'city', 'order.city'), 'nameAr', 'name'),
    branchName: own('branch_name') || namedIn(branch, 'branchName', 'nameAr', 'displayName', 'name'),
    deliveryMethod: own('delivery_method', 'delivery_method_name') || namedIn(method, 'nameAr', 'nameEn', 'kind'),
    driverName,
    shippingCompanyName,
    trackingNumber: own('tracking_number', 'shipment_number'),
    scheduledDeliveryAt: own('scheduled_delivery_at', 'scheduled_at'),
    deliveryFee: firstAmount(shipment, 'delivery_fee'),
    currency: own('currency', 'order.currency') || 'YER',
    tracking: firstMaps(shipment, 'tracking', 'events', 'timeline').map(readTracking),
    ...shipmentRules(status, driverName || shippingCompanyName),
  }
}

export const MerchantShipment = { fromMap: readShipment }

/** One choice of a dialog: an order, a driver, a shipping company or a delivery method. */
export type MerchantShipmentLookup = ReturnType<typeof readLookup>

const readLookup = (choice: JsonMap) => ({
  id: firstText(choice, 'id', 'publicId'),
  title: toText(first(choice, 'title', 'name', 'nameAr', 'displayName', 'order_number')),
  subtitle: firstText(choice, 'subtitle', 'customer_name'),
  phone: firstText(choice, 'phone', 'customer_phone'),
})

export const MerchantShipmentLookup = { fromMap: readLookup }

/** The fee is the distance in metres times the rate, within the bounds that are set. */
export type MerchantDeliveryFeePolicy = ReturnType<typeof readFeePolicy>

function readFeePolicy(policy: JsonMap) {
  const given = (key: string) => (first(policy, key) === undefined ? null : (toNumber(first(policy, key)) ?? 0))
  return {
    ratePerMeter: given('ratePerMeter') ?? 50,
    currency: toText(policy.currency ?? 'YER'),
    minFee: given('minFee'),
    maxFee: given('maxFee'),
    description: toText(policy.description ?? 'رسوم التوصيل = المسافة بالمتر × 50 ريال'),
    hasOwnDescription: Boolean(toText(policy.description).trim()),
  }
}

export const MerchantDeliveryFeePolicy = { fromMap: readFeePolicy }

const readSummary = (summary: JsonMap) => ({
  total: firstWhole(summary, 'total') ?? 0,
  outForDelivery: firstWhole(summary, 'outForDelivery') ?? 0,
  delivered: firstWhole(summary, 'delivered') ?? 0,
  failed: firstWhole(summary, 'failed') ?? 0,
})

export type MerchantShipmentsResponse = ReturnType<typeof readDesk>

const readDesk = (desk: JsonMap) => ({
  summary: readSummary(firstMap(desk, 'summary')),
  shipments: firstMaps(desk, 'shipments', 'items', 'data').map(readShipment),
  ordersReadyForShipment: firstMaps(desk, 'ordersReadyForShipment').map(readLookup),
  drivers: firstMaps(desk, 'drivers').map(readLookup),
  shippingCompanies: firstMaps(desk, 'shippingCompanies').map(readLookup),
  deliveryMethods: firstMaps(desk, 'deliveryMethods').map(readLookup),
  feePolicy: readFeePolicy(firstMap(desk, 'feePolicy')),
})

export const MerchantShipmentsResponse = { fromMap: readDesk }
