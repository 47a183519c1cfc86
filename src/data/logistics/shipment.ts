import { firstMap, firstMaps, firstNumber, firstRead, firstWhole, type JsonMap } from '@/core/read/read'
import { usableText } from '@/core/read/records'
import { isPaidStatus, paymentStateOf } from '@/data/orders/payment-state'
import { isTransferAtHandover, plainStepNote, writtenNote } from '@/data/orders/written-note'

/** The notes that the app itself sends with a change. They come back as events and say nothing of a place. */
export const ownNotes = { status: plainStepNote, accepted: 'تم قبول الشحنة من السائق' }

const spokenText = (map: JsonMap, ...keys: string[]) => firstRead(map, keys, usableText) ?? ''

/** The keys inside `part`. */
const under = (part: string, ...keys: string[]) => keys.map(key => `${part}.${key}`)
const ownThenOrder = (...keys: string[]) => [...keys, ...under('order', ...keys)]
const orderThenOwn = (...keys: string[]) => [...under('order', ...keys), ...keys]

/** What the customer tells the driver. The address in the order's note stands in the label. */
function readNotes(map: JsonMap, address: JsonMap) {
  const ofAddress = spokenText(address, 'driverNote', 'deliveryNotes')
  const ofOrder = writtenNote(spokenText(map, ...ownThenOrder('customerNote')))
    .split('\n')
    .filter(line => !line.startsWith('العنوان: ') && !ofAddress.includes(line.replace('ملاحظات العنوان: ', '').trim()))
  return [ofAddress, ...ofOrder].filter(Boolean).join('\n')
}

const isCash = (code: string) => /^(CASH|COD)|_COD$/.test(code)

/** How the order is paid, as far as it matters at the door. Blank when the server does not say. */
function readPayment(map: JsonMap) {
  const code = (name: string) => spokenText(map, ...ownThenOrder(name)).toUpperCase()
  const status = code('paymentStatus')
  if (!status) return ''
  if (isPaidStatus(status)) return 'PAID'
  const isUnpaid = paymentStateOf(status) === 'UNPAID'
  // Where the server names no status for cash, the way to pay tells it.
  if (isCash(status) || (isUnpaid && isCash(code('paymentMethod'))))
    return isTransferAtHandover(spokenText(map, ...ownThenOrder('customerNote'))) ? 'TRANSFER_AT_DOOR' : 'CASH'
  if (isUnpaid || status === 'WAITING_PROOF') return 'AWAITED'
  if (status === 'PENDING_REVIEW') return 'TRANSFER'
  return status === 'REJECTED' ? 'REFUSED' : 'UNCLEAR'
}

function readDestination(map: JsonMap, customer: JsonMap) {
  const keys = ['address', 'deliveryAddress', 'shippingAddress']
  const address = firstMap(
    { ...map, customer },
    ...keys,
    'recipientAddress',
    ...under('order', ...keys),
    ...under('customer', 'address', 'deliveryAddress'),
  )
  const all = { ...map, address }
  const location = firstMap(all, 'address.location', 'address.coordinates', ...ownThenOrder('destinationLocation'))

  const placeName = (place: string) =>
    spokenText(firstMap(all, `address.${place}`, ...ownThenOrder(place)), 'nameAr', 'name') ||
    spokenText(address, `${place}Name`)
  const joinedParts = () =>
    [
      ...['area', 'district', 'city'].map(placeName),
      spokenText(address, 'street', 'line1', 'addressLine'),
      writtenNote(spokenText(map, 'order.customerNote')),
    ]
      .filter(Boolean)
      .join(' - ')
  const coordinate = (name: string, ...plain: string[]) =>
    firstNumber(address, ...plain, `delivery${name}`) ??
    firstNumber(location, ...plain) ??
    firstNumber(map, ...ownThenOrder(`destination${name}`, `delivery${name}`, ...plain))

  return {
    destinationLabel:
      spokenText(
        map,
        ...['destinationLabel', 'customerAddress', 'deliveryAddress', 'recipientAddress'],
        ...under('order', 'destinationLabel', 'deliveryAddress', 'shippingAddress'),
      ) || joinedParts(),
    notes: readNotes(map, address),
    destinationLatitude: coordinate('Latitude', 'latitude', 'lat'),
    destinationLongitude: coordinate('Longitude', 'longitude', 'lng', 'lon'),
  }
}

const eventsOf = (map: JsonMap) => firstMaps(map, 'events', 'tracking', 'timeline')

const lastEventText = (map: JsonMap) =>
  eventsOf(map)
    .map(event => spokenText(event, 'locationText', 'distanceText', 'remainingDistanceText', 'note'))
    .filter(text => text && !Object.values(ownNotes).includes(text))
    .at(-1) ?? ''

function readShipment(map: JsonMap) {
  const text = (...keys: string[]) => spokenText(map, ...keys)
  const customer = firstMap(map, 'customer', 'order.customer', 'order.user', 'user')
  const organization = firstMap(map, ...ownThenOrder('organization', 'merchant', 'store', 'provider'))
  const branch = firstMap(map, ...ownThenOrder('branch', 'merchantBranch', 'organizationBranch'))
  const status = text('status', 'shipmentStatus').toUpperCase()
  const chatFlags = [map.chatCanSend, map.chat_can_send].filter(flag => flag !== undefined)
  return {
    /** 0 when the server sent no number; nothing can be done with such a shipment. */
    id: firstWhole(map, 'numeric_id', 'id') ?? 0,
    shipmentNumber: text('shipmentNumber', 'publicId', 'id'),
    status,
    /** The driver has said yes; the status stays. Another carrier is asked anew. */
    isAccepted: text('acceptedAt') !== '' || eventsOf(map).at(-1)?.note === ownNotes.accepted,
    trackingNumber: text('trackingNumber', 'externalShipmentNumber'),
    driverName: text(
      ...under('driver', 'fullName', 'displayName', 'name', 'user.displayName', 'user.fullName'),
      'driverName',
      'courierName',
    ),
    shippingCompanyName: text(...under('shippingCompany', 'nameAr', 'nameEn', 'name'), 'shippingCompanyName'),
    deliveryFee: firstNumber(map, 'deliveryFee') ?? 0,
    currency: text(...ownThenOrder('currency')) || 'YER',
    payment: readPayment(map),
    /** Parts and delivery; null when the server does not say. */
    orderTotal: firstNumber(map, ...under('order', 'totalAmount', 'total')),
    createdAt: text('createdAt', 'assignedAt', 'order.createdAt', 'order.orderedAt'),
    /** Another day than the first one; blank when none was chosen. */
    scheduledDeliveryAt: text('scheduledDeliveryAt', 'scheduledAt'),
    orderId: text('order.id', 'order.numeric_id', 'orderId'),
    orderNumber: text('order.orderNumber', 'order.publicId', 'orderNumber'),
    customerName:
      spokenText(customer, 'displayName', 'fullName', 'name') ||
      text('order.customerName', 'recipientName', 'customerName'),
    customerPhone:
      spokenText(customer, 'phoneE164', 'phoneNormalized', 'phone') ||
      text('order.customerPhone', 'recipientPhone', 'customerPhone'),
    organizationName:
      spokenText(
        organization,
        ...['nameAr', 'displayName', 'businessName', 'commercialName', 'storeName', 'workshopName', 'name'],
      ) || text(...orderThenOwn('providerName', 'merchantName', 'organizationName')),
    branchName:
      spokenText(branch, 'branchName', 'nameAr', 'displayName', 'name') || text(...orderThenOwn('branchName')),
    ...readDestination(map, customer),
    distanceText: text('remainingDistanceText', 'distanceText') || lastEventText(map),
    routeDistanceMeters: firstNumber(map, 'routeDistanceMeters'),
    distanceFromOriginMeters: firstNumber(map, 'distanceFromOriginMeters'),
    progressPercent: firstNumber(map, 'progressPercent') ?? 0,
    lastLocationAt: text('lastLocationAt'),
    liveTrackingActive: map.liveTrackingActive === true || map.live_tracking_active === true,
    liveTrackingFresh: map.liveTrackingFresh === true || map.live_tracking_fresh === true,
    chatCanSend: chatFlags.length ? !chatFlags.includes(false) : status !== 'DELIVERED',
  }
}

/** One shipment as it is listed for its customer, its driver or the administration. */
export type ShipmentModel = ReturnType<typeof readShipment>
export const ShipmentModel = { fromMap: readShipment }
