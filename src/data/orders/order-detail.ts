import {
  first,
  firstAmount,
  firstText,
  type JsonMap,
  toMap,
  toMaps,
  toNumber,
  toText,
  wholePart,
} from '@/core/read/read'
import { firstCount } from '@/core/read/records'
import { DeliveryConfirmationState, isPastAsking } from './delivery/delivery-confirmation'
import { firstPositive } from './order-amounts'
import { isPaidStatus } from './payment-state'
import { writtenNote } from './written-note'

const currencyOf = (...maps: JsonMap[]) =>
  toText(maps.map(map => first(map, 'currency')).find(one => one !== undefined) ?? 'YER')

function readItem(item: JsonMap, orderOrganization: JsonMap) {
  const listing = toMap(item.listing)
  const product = toMap(first(item, 'product') ?? listing.product)
  const organization = toMap(first(item, 'organization') ?? listing.organization)
  const quantity = wholePart(item.quantity) ?? 1
  const unitPrice = toNumber(first(item, 'unitPrice', 'price') ?? first(listing, 'unitPrice', 'salePrice')) ?? 0
  const lineTotal = first(item, 'lineTotal', 'totalAmount', 'total')
  return {
    name:
      firstText(item, 'productName', 'title') || firstText(product, 'nameAr') || firstText(listing, 'title') || 'قطعة',
    providerName:
      firstText(item, 'providerName') ||
      firstText(organization, 'displayName') ||
      firstText(orderOrganization, 'displayName') ||
      'متجر',
    sku: firstText(item, 'sku') || firstText(listing, 'sku') || firstText(product, 'sku'),
    quantity,
    unitPrice,
    lineTotal: lineTotal === undefined ? unitPrice * quantity : (toNumber(lineTotal) ?? 0),
    currency: currencyOf(item, listing),
  }
}

const readFee = (map: JsonMap) => ({
  label: firstText(map, 'label', 'feeType') || 'رسوم',
  /** Below zero it is a reduction. */
  amount: toNumber(map.amount) ?? 0,
  currency: currencyOf(map),
})

const readHistory = (map: JsonMap) => ({
  status: firstText(map, 'status'),
  note: writtenNote(firstText(map, 'note')),
  createdAt: firstText(map, 'createdAt'),
})

const readEvent = (map: JsonMap) => ({
  title: firstText(map, 'title', 'label', 'code') || 'تحديث الطلب',
  description: writtenNote(toText(first(map, 'description', 'note'))),
  occurredAt: firstText(map, 'occurredAt', 'createdAt'),
})

/** What the merchant can deliver in place of the whole order. */
export type PartialProposal = ReturnType<typeof readProposal>
const readProposal = (map: JsonMap) => ({
  id: firstText(map, 'publicId', 'id'),
  status: firstText(map, 'status'),
  proposedTotal: toNumber(first(map, 'proposedTotal')) ?? 0,
  currency: currencyOf(map),
  merchantNote: firstText(map, 'merchantNote'),
  lines: toMaps(map.items).map(line => ({
    requestedQuantity: firstCount(line, 'requestedQuantity'),
    proposedQuantity: firstCount(line, 'proposedQuantity'),
    reason: firstText(line, 'reason'),
  })),
})

export function readShipment(map: JsonMap) {
  const driver = toMap(map.driver)
  const company = toMap(first(map, 'shippingCompany'))
  return {
    status: firstText(map, 'status'),
    trackingNumber: firstText(map, 'tracking_number'),
    companyName: firstText(map, 'shipping_company_name', 'company_name') || firstText(company, 'nameAr'),
    driverName: firstText(map, 'driver_name') || firstText(driver, 'fullName'),
    driverPhone: firstText(map, 'driver_phone') || firstText(driver, 'phone'),
    scheduledDeliveryAt: firstText(map, 'scheduledDeliveryAt'),
    /** The day that was chosen, or else the one that the carrier expects. */
    expectedAt: firstText(map, 'scheduledDeliveryAt', 'estimatedDeliveryAt'),
  }
}

const steps = ['PENDING', 'CONFIRMED', 'PREPARING', 'READY_FOR_PICKUP', 'DELIVERED']
const sameStep: Record<string, string> = {
  PROCESSING: 'PREPARING',
  OUT_FOR_DELIVERY: 'READY_FOR_PICKUP',
  COMPLETED: 'DELIVERED',
}
const usualProgress = (code: string) => Math.max(0, steps.indexOf(sameStep[code] ?? code)) * 25

/** One order with everything that its page shows. */
export type OrderDetail = ReturnType<typeof readOrder>

function readOrder(order: JsonMap) {
  const organization = toMap(order.organization)
  const branch = toMap(order.branch)
  const address = toMap(first(order, 'customerAddress', 'address'))
  const journey = toMap(order.journey)
  const invoice = toMaps(order.invoices)[0] ?? {}
  const items = toMaps(first(order, 'items', 'orderItems')).map(item => readItem(item, organization))

  /** The same amount under its names in the order, then in its first invoice. */
  const amount = (inOrder: string[], inInvoice: string[], otherwise = 0) =>
    firstPositive(...inOrder.map(key => order[key]), ...inInvoice.map(key => invoice[key]), otherwise) ?? 0
  const subtotal = amount(
    ['subtotal', 'subTotal', 'subtotalAmount', 'subtotal_amount'],
    ['subtotalAmount', 'subtotal_amount'],
    items.reduce((sum, item) => sum + item.lineTotal, 0),
  )
  const discount = amount(['discount', 'discountAmount', 'discount_amount'], ['discountAmount', 'discount_amount'])
  const deliveryFee = amount(['deliveryFee', 'delivery_fee'], ['deliveryFee', 'delivery_fee'])
  const total = amount(
    ['totalAmount', 'total_amount', 'total'],
    ['totalAmount', 'total_amount'],
    subtotal + deliveryFee - discount,
  )

  const status = toText(first(order, 'status'))
  const code = status.toUpperCase()
  const isDelivered = code === 'COMPLETED' || code === 'DELIVERED'
  const isCancelled = code === 'CANCELLED' || code === 'CANCELED'
  const isCalledOff = isCancelled || code === 'REJECTED'
  const isOver = isDelivered || isCalledOff
  const paymentStatus = firstText(order, 'paymentStatus')
  const fulfillmentMethod = firstText(order, 'fulfillmentMethod')
  const confirmation = DeliveryConfirmationState.fromMap(toMap(first(order, 'deliveryConfirmation')))
  const shipment = first(order, 'shipment')
  const progress = wholePart(journey.progress) ?? usualProgress(code)
  const partialProposals = toMaps(first(order, 'partialProposals')).map(readProposal)
  const may = (flag: string, usually: boolean) => (flag in journey ? journey[flag] === true : usually)
  return {
    id: firstText(order, 'id'),
    orderNumber: firstText(order, 'orderNumber', 'id') || 'طلب',
    status,
    paymentStatus,
    subtotal,
    discount,
    deliveryFee,
    total,
    /** What has come back to the customer. */
    refunded: firstAmount(order, 'refundedAmount'),
    currency: currencyOf(order),
    createdAt: firstText(order, 'createdAt'),
    fulfillmentMethod,
    paymentMethod: firstText(order, 'paymentMethod'),
    providerName: firstText(organization, 'displayName', 'name', 'name_ar'),
    branchName: firstText(branch, 'branchName', 'name'),
    branchPhone: firstText(branch, 'phone'),
    branchAddress: firstText(branch, 'addressLine1', 'address_line_1'),
    deliveryAddress: firstText(address, 'addressLine1', 'address_line_1', 'address_line', 'fullAddress'),
    customerNote: firstText(order, 'customerNote'),
    cancellationReason: writtenNote(firstText(order, 'cancellationReason')),
    responsiblePartyLabel: toText(first(journey, 'responsiblePartyLabel') ?? 'المنصة'),
    nextStep: toText(first(journey, 'nextStep') ?? 'تابع سجل الطلب لمعرفة آخر تحديث.'),
    progress: Math.min(100, Math.max(0, progress)),
    items,
    fees: toMaps(order.fees).map(readFee),
    statusHistory: toMaps(first(order, 'statusHistory')).map(readHistory),
    timeline: toMaps(order.timeline).map(readEvent),
    partialProposals,
    shipment: shipment === undefined ? null : readShipment(toMap(shipment)),
    deliveryConfirmation: {
      ...confirmation,
      requiresCustomerAction: confirmation.requiresCustomerAction && !isPastAsking(status, paymentStatus),
    },

    canCancel: may('canCancel', code === 'PENDING' || code === 'CONFIRMED'),
    canTrack: may('canTrack', true),
    canViewDeliveryProof: may('canViewDeliveryProof', false),
    canRequestReturn: isDelivered,
    isCancelled,
    isCalledOff,
    isOver,
    isDelivery: fulfillmentMethod.toUpperCase() === 'DELIVERY',
    /** The customer still has to transfer the money or to send a better receipt. */
    awaitsPayment: !isOver && ['PENDING', 'UNPAID', 'REJECTED', 'FAILED'].includes(paymentStatus.toUpperCase()),
    isPaid: isPaidStatus(paymentStatus) || paymentStatus.toUpperCase() === 'REFUNDED',
    pendingPartialProposal: partialProposals.find(one => one.status === 'PENDING_CUSTOMER') ?? null,
  }
}

export const OrderDetail = { fromMap: readOrder }
