import { first, type JsonMap, toMap, toMaps, toNumber, toText } from '@/core/read/read'
import { DeliveryConfirmationState } from './delivery-confirmation'
import { firstPositive, text, wholePart } from './fields'

const currencyOf = (...maps: JsonMap[]) =>
  toText(maps.map(map => first(map, 'currency')).find(one => one !== undefined) ?? 'YER')

export type OrderItem = ReturnType<typeof readItem>
function readItem(item: JsonMap, orderOrganization: JsonMap) {
  const listing = toMap(item.listing)
  const product = toMap(first(item, 'product') ?? listing.product)
  const organization = toMap(first(item, 'organization') ?? listing.organization)
  const quantity = wholePart(item.quantity) ?? 1
  const unitPrice =
    toNumber(
      first(item, 'unitPrice', 'unit_price', 'price') ??
        first(listing, 'unitPrice', 'unit_price', 'salePrice', 'sale_price'),
    ) ?? 0
  const lineTotal = first(item, 'lineTotal', 'line_total', 'totalAmount', 'total_amount', 'total')
  return {
    name: toText(
      first(item, 'productName', 'product_name', 'title') ??
        first(product, 'nameAr', 'name_ar') ??
        first(listing, 'title') ??
        'قطعة',
    ),
    providerName: toText(
      first(item, 'providerName', 'provider_name') ??
        first(organization, 'displayName', 'display_name') ??
        first(orderOrganization, 'displayName', 'display_name') ??
        'متجر',
    ),
    sku: toText(first(item, 'sku') ?? first(listing, 'sku') ?? first(product, 'sku')),
    quantity,
    unitPrice,
    lineTotal: lineTotal === undefined ? unitPrice * quantity : (toNumber(lineTotal) ?? 0),
    currency: currencyOf(item, listing),
  }
}

const readFee = (map: JsonMap) => ({
  label: toText(first(map, 'label', 'feeType', 'fee_type') ?? 'رسوم'),
  /** Below zero it is a reduction. */
  amount: toNumber(map.amount) ?? 0,
  currency: currencyOf(map),
})

const readHistory = (map: JsonMap) => ({
  status: text(map, 'status'),
  note: text(map, 'note'),
  createdAt: text(map, 'createdAt', 'created_at'),
})

const readEvent = (map: JsonMap) => ({
  title: toText(first(map, 'title', 'label', 'code') ?? 'تحديث الطلب'),
  description: text(map, 'description', 'note'),
  occurredAt: text(map, 'occurredAt', 'createdAt', 'created_at'),
})

/** What the merchant can deliver in place of the whole order. */
export type PartialProposal = ReturnType<typeof readProposal>
const readProposal = (map: JsonMap) => ({
  id: text(map, 'publicId', 'public_id', 'id'),
  status: text(map, 'status'),
  proposedTotal: toNumber(first(map, 'proposedTotal', 'proposed_total')) ?? 0,
  currency: currencyOf(map),
  merchantNote: text(map, 'merchantNote', 'merchant_note'),
  lines: toMaps(map.items).map(line => ({
    requestedQuantity: wholePart(first(line, 'requestedQuantity', 'requested_quantity')) ?? 0,
    proposedQuantity: wholePart(first(line, 'proposedQuantity', 'proposed_quantity')) ?? 0,
    reason: text(line, 'reason'),
  })),
})

export type OrderShipment = ReturnType<typeof readShipment>
export function readShipment(map: JsonMap) {
  const driver = toMap(map.driver)
  const company = toMap(first(map, 'shippingCompany', 'shipping_company'))
  return {
    status: text(map, 'status'),
    trackingNumber: text(map, 'tracking_number', 'trackingNumber'),
    companyName: toText(first(map, 'shipping_company_name', 'company_name') ?? first(company, 'nameAr', 'name_ar')),
    driverName: toText(first(map, 'driver_name', 'driverName') ?? first(driver, 'fullName', 'full_name')),
    driverPhone: toText(first(map, 'driver_phone', 'driverPhone') ?? first(driver, 'phone')),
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
  const address = toMap(first(order, 'customerAddress', 'customer_address', 'address'))
  const journey = toMap(order.journey)
  const invoice = toMaps(order.invoices)[0] ?? {}
  const items = toMaps(first(order, 'items', 'orderItems', 'order_items')).map(item => readItem(item, organization))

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

  const status = text(order, 'status')
  const code = status.toUpperCase()
  const isDelivered = code === 'COMPLETED' || code === 'DELIVERED'
  const isCancelled = code === 'CANCELLED' || code === 'CANCELED'
  const isOver = isDelivered || isCancelled || code === 'REJECTED'
  const paymentStatus = text(order, 'paymentStatus', 'payment_status')
  const fulfillmentMethod = text(order, 'fulfillmentMethod', 'fulfillment_method')
  const shipment = first(order, 'shipment')
  const progress = wholePart(journey.progress) ?? usualProgress(code)
  const partialProposals = toMaps(first(order, 'partialProposals', 'partial_proposals')).map(readProposal)
  const may = (flag: string, usually: boolean) => (flag in journey ? journey[flag] === true : usually)
  return {
    id: text(order, 'id'),
    orderNumber: toText(first(order, 'orderNumber', 'order_number', 'id') ?? 'طلب'),
    status,
    paymentStatus,
    subtotal,
    discount,
    deliveryFee,
    total,
    currency: currencyOf(order),
    createdAt: text(order, 'createdAt', 'created_at'),
    fulfillmentMethod,
    paymentMethod: text(order, 'paymentMethod', 'payment_method'),
    providerName: text(organization, 'displayName', 'display_name', 'name', 'name_ar'),
    branchName: text(branch, 'branchName', 'branch_name', 'name'),
    branchPhone: text(branch, 'phone'),
    branchAddress: text(branch, 'addressLine1', 'address_line_1'),
    deliveryAddress: text(address, 'addressLine1', 'address_line', 'fullAddress'),
    customerNote: text(order, 'customerNote', 'customer_note'),
    cancellationReason: text(order, 'cancellationReason', 'cancellation_reason'),
    responsiblePartyLabel: toText(first(journey, 'responsiblePartyLabel') ?? 'المنصة'),
    nextStep: toText(first(journey, 'nextStep') ?? 'تابع سجل الطلب لمعرفة آخر تحديث.'),
    progress: Math.min(100, Math.max(0, progress)),
    items,
    fees: toMaps(order.fees).map(readFee),
    statusHistory: toMaps(first(order, 'statusHistory', 'status_history')).map(readHistory),
    timeline: toMaps(order.timeline).map(readEvent),
    partialProposals,
    shipment: shipment === undefined ? null : readShipment(toMap(shipment)),
    deliveryConfirmation: DeliveryConfirmationState.fromMap(
      toMap(first(order, 'deliveryConfirmation', 'delivery_confirmation')),
    ),

    canCancel: may('canCancel', code === 'PENDING' || code === 'CONFIRMED'),
    canTrack: may('canTrack', true),
    canViewDeliveryProof: may('canViewDeliveryProof', false),
    canRequestReturn: isDelivered,
    isCancelled,
    isDelivery: fulfillmentMethod.toUpperCase() === 'DELIVERY',
    /** The customer still has to transfer the money or to send a better receipt. */
    awaitsPayment: !isOver && ['PENDING', 'UNPAID', 'REJECTED', 'FAILED'].includes(paymentStatus.toUpperCase()),
    isPaid: ['PAID', 'CONFIRMED', 'CAPTURED', 'REFUNDED'].includes(paymentStatus.toUpperCase()),
    pendingPartialProposal: partialProposals.find(one => one.status === 'PENDING_CUSTOMER') ?? null,
  }
}

export const OrderDetail = { fromMap: readOrder }
