import { first, type JsonMap, toMap, toMaps, toNumber, toText, toWhole } from '@/core/read/read'
import { text } from './fields'

export type OrderSummaryItemModel = ReturnType<typeof readItem>

function readItem(item: JsonMap) {
  const listing = toMap(item.listing)
  const product = toMap(listing.product)
  const name = [
    first(item, 'productName', 'product_name'),
    first(listing, 'title'),
    first(product, 'nameAr', 'name_ar', 'name'),
    'قطعة غيار',
  ]
  return {
    id: text(item, 'id'),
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
  const confirmation = toMap(first(order, 'deliveryConfirmation', 'delivery_confirmation'))
  const items = toMaps(first(order, 'items', 'orderItems', 'order_items')).map(readItem)
  const pieces = items.reduce((sum, item) => sum + item.quantity, 0)
  const whole = (...keys: string[]) => toWhole(first(order, ...keys)) ?? 0

  const status = text(order, 'status')
  const code = status.toUpperCase()
  const fulfillmentMethod = text(order, 'fulfillmentMethod', 'fulfillment_method')
  const deliveryConfirmationStatus = toText(first(confirmation, 'status') ?? 'NOT_READY')
  const deliveryDisputed = deliveryConfirmationStatus.toUpperCase() === 'DISPUTED'
  return {
    id: text(order, 'id', 'publicId', 'public_id'),
    orderNumber: text(order, 'orderNumber', 'order_number', 'id'),
    status,
    paymentStatus: text(order, 'paymentStatus', 'payment_status'),
    fulfillmentMethod,
    totalAmount: toNumber(first(order, 'totalAmount', 'total_amount', 'total')) ?? 0,
    currency: toText(first(order, 'currency') ?? 'YER'),
    createdAt: text(order, 'createdAt', 'created_at'),
    merchantName: toText(
      first(organization, 'displayName', 'display_name', 'name', 'name_ar') ??
        first(order, 'merchantName', 'merchant_name'),
    ),
    branchName: toText(
      first(branch, 'branchName', 'branch_name', 'name', 'name_ar') ?? first(order, 'branchName', 'branch_name'),
    ),
    cancellationReason: text(order, 'cancellationReason', 'cancellation_reason'),
    itemCount: items.length || whole('itemsCount', 'items_count'),
    totalQuantity: pieces > 0 ? pieces : whole('totalQuantity', 'total_quantity', 'itemsCount'),
    responsiblePartyLabel: text(journey, 'responsiblePartyLabel'),
    nextStep: text(journey, 'nextStep'),
    items,
    deliveryConfirmationStatus,
    deliveryConfirmationLabel: text(confirmation, 'statusLabel', 'status_label'),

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
