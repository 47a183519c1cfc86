import { first, firstText, firstWhole, type JsonMap, toMap, toMaps, toNumber, toText, toWhole } from '@/core/read/read'
import { isPastAsking } from './delivery/delivery-confirmation'
import { isPaidStatus } from './payment-state'

function readItem(item: JsonMap) {
  const listing = toMap(item.listing)
  const product = toMap(listing.product)
  const name = [first(item, 'productName'), first(listing, 'title'), first(product, 'nameAr', 'name'), 'قطعة غيار']
  return {
    id: firstText(item, 'id'),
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

  const status = toText(first(order, 'status'))
  const code = status.toUpperCase()
  const paymentStatus = firstText(order, 'paymentStatus')
  const fulfillmentMethod = firstText(order, 'fulfillmentMethod')
  const deliveryConfirmationStatus = firstText(confirmation, 'status') || 'NOT_READY'
  const deliveryDisputed = deliveryConfirmationStatus.toUpperCase() === 'DISPUTED'
  return {
    id: firstText(order, 'id', 'publicId'),
    orderNumber: firstText(order, 'orderNumber', 'id'),
    status,
    paymentStatus,
    fulfillmentMethod,
    totalAmount: toNumber(first(order, 'totalAmount', 'total')) ?? 0,
    currency: firstText(order, 'currency') || 'YER',
    createdAt: firstText(order, 'createdAt'),
    merchantName: firstText(organization, 'displayName', 'name', 'name_ar') || firstText(order, 'merchantName'),
    branchName: firstText(branch, 'branchName', 'name', 'name_ar') || firstText(order, 'branchName'),
    cancellationReason: firstText(order, 'cancellationReason'),
    itemCount: items.length || whole('itemsCount', 'items_count'),
    totalQuantity: pieces > 0 ? pieces : whole('totalQuantity', 'total_quantity', 'itemsCount'),
    responsiblePartyLabel: firstText(journey, 'responsiblePartyLabel'),
    nextStep: firstText(journey, 'nextStep'),
    items,
    deliveryConfirmationStatus,
    deliveryConfirmationLabel: firstText(confirmation, 'statusLabel'),

    isCurrent: !over.has(code),
    canCancel: 'canCancel' in journey ? journey.canCancel === true : cancellable.has(code),
    /** Not while its store is suspended, or the customer has an offer of fewer parts to answer. */
    canPay: journey.canPay !== false,
    canTrack: 'canTrack' in journey ? journey.canTrack === true : trackable.has(code),
    canReturn: code === 'COMPLETED' || code === 'DELIVERED',
    isDelivery: fulfillmentMethod.toUpperCase() === 'DELIVERY',
    requiresDeliveryConfirmation:
      !isPastAsking(status, paymentStatus) &&
      (deliveryDisputed || deliveryConfirmationStatus.toUpperCase() === 'PENDING_CUSTOMER'),
    deliveryDisputed,
  }
}

export const OrderSummaryModel = { fromMap: readOrder }

export const isPaid = ({ paymentStatus }: OrderSummaryModel) => isPaidStatus(paymentStatus)

/** Money is still to come from the customer: nothing for an order that was called off, refunded or has its receipt in review. */
export const needsPayment = (order: OrderSummaryModel) =>
  order.canPay &&
  !isPaid(order) &&
  !['REJECTED', 'CANCELLED', 'CANCELED'].includes(order.status.toUpperCase()) &&
  !['REFUNDED', 'PENDING_REVIEW'].includes(order.paymentStatus.toUpperCase())
