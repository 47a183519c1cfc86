import {
  first,
  firstAmount,
  firstDate,
  firstMap,
  firstMaps,
  firstNumber,
  firstText,
  firstWhole,
  type JsonMap,
  toCode,
  toMap,
  toMaps,
  toText,
} from '@/core/read/read'
import { toJsonMap } from '@/core/read/records'
import { writtenNote } from '@/data/orders/written-note'
import { MerchantOrderPaymentDestinationModel, MerchantOrderPaymentProofModel, paymentRules } from './order-payment'
import { normalizedOrderStatus } from './order-status'

export type MerchantOrderItemModel = ReturnType<typeof readItem>

function readItem(sent: JsonMap) {
  const line = {
    ...sent,
    product: firstMap(sent, 'product', 'listing.product', 'catalogProduct'),
    branch: firstMap(sent, 'branch', 'listing.branch', 'merchantBranch'),
  }
  const quantity = firstWhole(line, 'quantity', 'qty', 'count') ?? 0
  const unitPrice = firstAmount(line, 'unitPrice', 'price', 'salePrice')
  return {
    productName:
      firstText(line, 'productName', 'name', 'title', 'listing.title', 'product.nameAr', 'product.name') || 'منتج',
    partNumber: firstText(line, 'partNumber', 'sku', 'product.partNumber', 'product.sku') || null,
    listingId: firstText(line, 'listingId', 'listing.id', 'listing.publicId') || null,
    branchId: firstText(line, 'branchId', 'listing.branchId', 'branch.id') || null,
    branchPublicId: firstText(line, 'branchPublicId', 'listing.branchPublicId', 'branch.publicId') || null,
    branchName: firstText(line, 'branchName', 'listing.branchName', 'branch.branchName', 'branch.name') || null,
    quantity,
    unitPrice,
    total: firstNumber(line, 'totalAmount', 'lineTotal') ?? unitPrice * quantity,
  }
}

export const MerchantOrderItemModel = { fromMap: readItem }

function readHistoryEntry(entry: JsonMap) {
  const actor = firstMap(entry, 'changedBy', 'user', 'actor')
  return {
    status: normalizedOrderStatus(first(entry, 'status', 'toStatus', 'state')),
    createdAt: firstDate(entry, 'createdAt', 'changedAt', 'date', 'timestamp'),
    note: writtenNote(firstText(entry, 'note', 'notes', 'reason')) || null,
    changedByName: firstText(entry, 'changedByName') || firstText(actor, 'displayName', 'name') || null,
  }
}

function readInvoice(invoice: JsonMap) {
  return {
    id: firstText(invoice, 'id', 'publicId'),
    invoiceNumber: firstText(invoice, 'invoiceNumber', 'number', 'code'),
    status: toText(invoice.status ?? 'ISSUED').toUpperCase(),
    totalAmount: firstAmount(invoice, 'totalAmount', 'total'),
    currency: toText(invoice.currency ?? 'YER'),
    issuedAt: firstDate(invoice, 'issuedAt'),
  }
}

/** One customer's order as its store sees it, with what follows from its codes. */
export type MerchantOrderModel = ReturnType<typeof readOrder>

/** Reads when first asked, and only once. */
function later<Part>(read: () => Part) {
  let part: { value: Part } | undefined
  return () => {
    part ??= { value: read() }
    return part.value
  }
}

/** Adds the fields of `more`, and leaves its getters unread. */
const joined = <Base extends object, More extends object>(base: Base, more: More) =>
  Object.defineProperties(base, Object.getOwnPropertyDescriptors(more)) as Base & More

/** A list shows the history, invoices, proofs and account of few of its orders, and reading them is half the work. */
function readOrder(order: JsonMap) {
  const items = firstMaps(order, 'items', 'orderItems', 'lines', 'products').map(readItem)
  const transactions = firstMaps(order, 'paymentTransactions', 'payments', 'transactions')
  const payment = toMap(first(order, 'payment', 'paymentSummary') ?? transactions[0])
  const proofs = later(() => readProofs(order, payment, transactions))
  const destination = later(() => {
    const meta = toJsonMap(first(payment, 'meta', 'metadata', 'paymentMeta'))
    return MerchantOrderPaymentDestinationModel.fromSources(order, meta, payment, proofs())
  })
  const history = later(() => firstMaps(order, 'statusHistory', 'history', 'events', 'timeline').map(readHistoryEntry))
  const invoices = later(() => mapsOrSingle(first(order, 'invoices', 'invoice', 'merchantInvoices')).map(readInvoice))
  const status = normalizedOrderStatus(first(order, 'status', 'orderStatus'))
  const fulfillmentMethod = normalizedFulfillment(first(order, 'fulfillmentMethod', 'deliveryMethod', 'shippingMethod'))
  const method = first(order, 'paymentMethod', 'payMethod') ?? first(payment, 'method', 'paymentMethod')
  const state = first(order, 'paymentStatus', 'paymentState') ?? first(payment, 'status', 'paymentStatus')

  const paying = {
    needsDelivery: fulfillmentMethod === 'DELIVERY',
    paymentMethod: toText(method).toUpperCase(),
    paymentStatus: toText(state ?? 'UNPAID').toUpperCase(),
    customerNote: toText(first(order, 'customerNote', 'note', 'notes', 'customerNotes')) || null,
    get paymentProofs() {
      return proofs()
    },
    get paymentDestination() {
      return destination()
    },
  }
  const read = {
    id: firstText(order, 'id', 'publicId', 'uuid', 'orderId'),
    orderNumber: firstText(order, 'orderNumber', 'number', 'code', 'reference', 'id'),
    status,
    canReject: status === 'PENDING' || status === 'CONFIRMED',
    isFinal: ['COMPLETED', 'CANCELLED', 'REJECTED'].includes(status),
    /** The store offered fewer parts than were ordered. Until the customer answers, the order takes no step. */
    awaitsCustomer: firstMaps(order, 'partialProposals').some(offer => toCode(offer.status) === 'PENDING_CUSTOMER'),
    fulfillmentMethod,
    createdAt: firstDate(order, 'createdAt', 'orderedAt'),
    /** When its status last changed. */
    confirmedAt: firstDate(order, 'updatedAt', 'lastStatusAt'),
    soldAt: firstDate(order, 'deliveredAt', 'completedAt', 'paidAt'),
    cancellationReason: writtenNote(firstText(order, 'cancellationReason', 'rejectionReason', 'cancelReason')) || null,
    items,
    itemNames: items.map(item => item.productName),
    productsCount:
      firstWhole(order, 'itemsCount', 'productsCount') ?? items.reduce((sum, item) => sum + item.quantity, 0),
    get statusHistory() {
      return history()
    },
    get invoices() {
      return invoices()
    },
    ...readCustomer(order),
    ...readPlace(order),
    ...readAmounts(order, payment, items),
  }
  return joined(joined(read, paying), paymentRules(paying))
}

export const MerchantOrderModel = { fromMap: readOrder }

function readCustomer(order: JsonMap) {
  const customer = firstMap(order, 'customer', 'client')
  const user = firstMap(order, 'user', 'customerUser')
  return {
    customerName: toText(
      first(order, 'customerName') ??
        first(customer, 'displayName', 'name', 'fullName') ??
        first(user, 'displayName', 'name') ??
        'عميل',
    ),
    customerPhone:
      firstText(order, 'customerPhone') ||
      firstText(customer, 'phone', 'phoneE164') ||
      firstText(user, 'phoneE164', 'phoneNormalized') ||
      null,
    customerEmail:
      firstText(order, 'customerEmail') || firstText(customer, 'email') || firstText(user, 'email') || null,
  }
}

function readPlace(order: JsonMap) {
  const branch = firstMap(order, 'branch', 'merchantBranch')
  const city = toMap(order.city ?? branch.city)
  const address = firstMap(order, 'address', 'deliveryAddress', 'shippingAddress')
  return {
    branchId: firstText(order, 'branchId', 'merchantBranchId') || firstText(branch, 'id', 'publicId') || null,
    branchPublicId:
      firstText(order, 'branchPublicId', 'merchantBranchPublicId') || firstText(branch, 'publicId') || null,
    branchName: firstText(order, 'branchName') || firstText(branch, 'branchName', 'name', 'nameAr') || null,
    cityName: firstText(order, 'cityName') || firstText(city, 'name', 'nameAr') || null,
    governorateName:
      firstText(order, 'governorateName', 'stateName') || firstText(city, 'state.nameAr', 'state.name') || null,
    addressText:
      firstText(order, 'addressText') || firstText(address, 'text', 'address', 'fullAddress', 'addressLine') || null,
  }
}

function readAmounts(order: JsonMap, payment: JsonMap, items: MerchantOrderItemModel[]) {
  const finance = toMap(
    first(order, 'finance', 'financials', 'moneyPlan', 'accounting') ?? first(payment, 'finance', 'financials'),
  )
  const share = (key: string) => firstNumber(finance, key) ?? firstNumber(order, key)
  const subtotalAmount =
    firstNumber(order, 'subtotalAmount', 'subtotal', 'itemsTotal') ??
    items.reduce((sum, item) => sum + (item.total || item.unitPrice * item.quantity), 0)
  const deliveryFee = firstAmount(order, 'deliveryFee', 'shippingFee')
  const discountAmount = firstAmount(order, 'discountAmount', 'discount')
  const platformDiscountShare = share('platformDiscountShare') ?? 0
  const merchantDiscountShare = share('merchantDiscountShare') ?? Math.max(0, discountAmount - platformDiscountShare)
  return {
    currency: firstText(order, 'currency', 'currencyCode') || 'YER',
    total: firstNumber(order, 'total', 'totalAmount', 'grandTotal') ?? subtotalAmount + deliveryFee - discountAmount,
    subtotalAmount,
    deliveryFee,
    discountAmount,
    refundedAmount: firstAmount(order, 'refundedAmount'),
    merchantDiscountShare,
    platformDiscountShare,
    /** What the store earns with its parts: without delivery, less its own share of the discount. */
    merchantNet: Math.max(0, subtotalAmount - merchantDiscountShare),
  }
}

/** The same proof may come with the order and again with its transaction. */
function readProofs(order: JsonMap, payment: JsonMap, transactions: JsonMap[]) {
  const inside = (holder: JsonMap) => first(holder, 'proofs', 'paymentProofs')
  const own = first(order, 'paymentProofs', 'proofs', 'receipts', 'paymentReceipts') ?? inside(payment)
  const all = [own, ...transactions.map(inside)].flatMap(mapsOrSingle)
  const keys = all.map(proof => firstText(proof, 'id', 'publicId', 'fileUrl', 'reference'))
  return all
    .filter((_, index) => !keys[index] || keys.indexOf(keys[index]) === index)
    .map(MerchantOrderPaymentProofModel.fromMap)
}

function normalizedFulfillment(method: unknown) {
  const code = toCode(method)
  if (['', 'PICK_UP', 'PICKUP_FROM_BRANCH', 'BRANCH_PICKUP'].includes(code)) return 'PICKUP'
  return code === 'SHIPPING' || code === 'COURIER' ? 'DELIVERY' : code
}

const mapsOrSingle = (value: unknown) => toMaps([value].flat())
