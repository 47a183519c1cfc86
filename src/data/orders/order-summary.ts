import { first, firstWhole, givenText, type JsonMap, toMap, toMaps, toNumber, toText, toWhole } from '@/core/read/read'
import { optionalText } from '@/core/read/records'

function readItem(item: JsonMap) {
  const listing = toMap(item.listing)
  const product = toMap(listing.product)
  const name = [first(item, 'productName'), first(listing, 'title'), first(product, 'nameAr', 'name'), 'قطعة غيار']
  return {
    id: givenText(item, 'id'),
    name: toText(name.find(one => one !== undefined)),
    quantity: toWhole(item.quantity) ?? 1,
  }
}

const over = new Set(['COMPLETED', 'DELIVERED', 'CANCELLED', 'CANCELED', 'REJECTED'])
const cancellable = new Set(['PENDING', 'CREATED', 'CONFIRMED'])
const trackable = new Set(['CONFIRMED', 'PREPARING', 'READY_FOR_PICKUP', 'OUT_FOR_DELIVERY', 'DELIVERED', 'COMPLETED'])

/** One order of the customer's list. What may be done with it follows the server's word, else the status. */
export type OrderSummaryModel = ReturnType<typeof readOrder>

function readOrder(order: JsonMap) {
  const organization = toMap(order.organization)
  const branch = toMap(order.branch)
  const journey = toMap(order.journey)
  const confirmation = toMap(first(order, 'deliveryConfirmation'))
  const items = toMaps(first(order, 'items', 'orderItems')).map(readItem)
  const pieces = items.reduce((sum, item) => sum + item.quantity, 0)
  const whole = (...keys: string[]) => firstWhole(order, ...keys) ?? 0

  const status = givenText(order, 'status')
  const code = status.toUpperCase()
  const fulfillmentMethod = givenText(order, 'fulfillmentMethod')
  const deliveryConfirmationStatus = optionalText(confirmation, 'status') ?? 'NOT_READY'
  const deliveryDisputed = deliveryConfirmationStatus.toUpperCase() === 'DISPUTED'
  return {
    id: givenText(order, 'id', 'publicId'),
    orderNumber: givenText(order, 'orderNumber', 'id'),
    status,
    paymentStatus: givenText(order, 'paymentStatus'),
    fulfillmentMethod,
    totalAmount: toNumber(first(order, 'totalAmount', 'total')) ?? 0,
    currency: optionalText(order, 'currency') ?? 'YER',
    createdAt: givenText(order, 'createdAt'),
    merchantName: optionalText(organization, 'displayName', 'name', 'name_ar') ?? givenText(order, 'merchantName'),
    branchName: optionalText(branch, 'branchName', 'name', 'name_ar') ?? givenText(order, 'branchName'),
    cancellationReason: givenText(order, 'cancellationReason'),
    itemCount: items.length || whole('itemsCount', 'items_count'),
    totalQuantity: pieces > 0 ? pieces : whole('totalQuantity', 'total_quantity', 'itemsCount'),
    responsiblePartyLabel: givenText(journey, 'responsiblePartyLabel'),
    nextStep: givenText(journey, 'nextStep'),
    items,
    deliveryConfirmationStatus,
    deliveryConfirmationLabel: givenText(confirmation, 'statusLabel'),

    isCurrent: !over.has(code),
    canCancel: 'canCancel' in journey ? journey.canCancel === true : cancellable.has(code),
    canTrack: 'canTrack' in journey ? journey.canTrack === true : trackable.has(code),
    canReturn: code === 'COMPLETED' || code === 'DELIVERED',
    isDelivery: fulfillmentMethod.toUpperCase() === 'DELIVERY',
    requiresDeliveryConfirmation: deliveryDisputed || deliveryConfirmationStatus.toUpperCase() === 'PENDING_CUSTOMER',
    deliveryDisputed,
  }
}

export const OrderSummaryModel = { fromMap: readOrder }
