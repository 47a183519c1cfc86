import { sumOf, toAmount } from '@/core/format/amounts'
import { first, firstMap, firstRead, isMap, type JsonMap } from '@/core/read/read'
import { amountIn, textIn, toRows } from './finance-readers'
import { merchantFinanceStatusKey } from './finance-status'

const statusIn = (map: JsonMap, ...keys: string[]) => merchantFinanceStatusKey(textIn(map, ...keys))
const currencyIn = (map: JsonMap) => textIn(map, 'currency', 'currencyCode', 'order.currency') || 'YER'
const inside = (holder: string, ...keys: string[]) => keys.map(key => `${holder}.${key}`)

const orderNumberIn = (map: JsonMap) =>
  textIn(map, 'order_number', 'orderCode', ...inside('order', 'orderNumber', 'code', 'number', 'id'))

const withCustomer = (map: JsonMap) => ({ ...map, customer: first(map, 'customer', 'user', 'order.customer') })

const customerNameIn = (map: JsonMap) =>
  textIn(withCustomer(map), 'customer_name', ...inside('customer', 'name', 'fullName', 'displayName')) || 'عميل'

const readAggregate = (map: JsonMap) => ({
  status: statusIn(map, 'status', 'state', 'paymentStatus', 'type'),
  count: Math.trunc(amountIn(map, 'count', 'totalCount')),
  total: amountIn(map, 'total', 'amount', 'sum'),
})

/** A list, or a map from a status to its count, its total or both. */
function readAggregates(value: unknown) {
  const rows = toRows(value)
  if (rows.length || !isMap(value)) return rows.map(readAggregate)
  return Object.entries(value)
    .filter(([, one]) => one != null && !Array.isArray(one))
    .map(([status, one]) =>
      readAggregate({ status, ...(isMap(one) ? one : { [typeof one === 'number' ? 'count' : 'total']: one }) }),
    )
}

export type MerchantLedgerEntry = ReturnType<typeof readLedgerEntry>

const readLedgerEntry = (map: JsonMap) => ({
  id: textIn(map, 'publicId', 'id', 'transactionId'),
  transactionType: statusIn(map, 'transaction_type', 'type', 'entryType'),
  amount: amountIn(map, 'amount', 'value', 'total'),
  currency: currencyIn(map),
  reference: textIn(map, 'reference', 'reference_id', 'orderNumber'),
  description: textIn(map, 'description', 'note', 'memo', 'transaction_type'),
  createdAt: textIn(map, 'created_at', 'date'),
})

export const MerchantLedgerEntry = { fromMap: readLedgerEntry }

export type MerchantPayment = ReturnType<typeof readPayment>

const readPayment = (map: JsonMap) => ({
  id: textIn(map, 'publicId', 'id', 'paymentId'),
  amount: amountIn(map, 'amount', 'total', 'paidAmount', 'totalAmount'),
  refundedAmount: amountIn(map, 'refundedAmount'),
  currency: currencyIn(map),
  status: statusIn(map, 'status', 'state', 'paymentStatus'),
  orderNumber: orderNumberIn(map),
  customerName: customerNameIn(map),
  providerCode: textIn(map, 'provider_code', 'gateway', 'method', 'paymentMethod'),
  /** The channel in words, where it is known. */
  providerLabel: textIn(map, 'providerLabel'),
  providerReference: textIn(map, 'provider_reference', 'reference', 'referenceNo', 'transactionId'),
  createdAt: textIn(map, 'created_at', 'paidAt', 'date'),
  confirmedAt: textIn(map, 'confirmed_at', 'paidAt', 'completedAt'),
})

export const MerchantPayment = { fromMap: readPayment }

function readLine(sent: JsonMap) {
  const line = { ...sent, product: first(sent, 'product', 'catalogProduct') }
  const quantity = Math.trunc(amountIn(line, 'quantity', 'qty', 'count'))
  const unitPrice = amountIn(line, 'unitPrice', 'price', 'salePrice')
  const elsewhere = [...inside('listing', 'title', 'name'), ...inside('product', 'nameAr', 'name', 'title')]
  return {
    productName: textIn(line, 'productName', 'name', 'title', ...elsewhere) || 'منتج',
    sku: textIn(line, 'sku', 'partNumber', 'product.sku', 'product.partNumber'),
    quantity,
    unitPrice,
    total: toAmount(first(line, 'total', 'totalAmount', 'lineTotal')) ?? unitPrice * quantity,
  }
}

export type MerchantInvoice = ReturnType<typeof readInvoice>

function readInvoice(sent: JsonMap) {
  const map = {
    ...withCustomer(sent),
    organization: first(sent, 'organization', 'merchant', 'order.organization'),
    branch: first(sent, 'branch', 'order.branch'),
  }
  const total = amountIn(map, 'total_amount', 'grandTotal', 'total', 'amount', 'order.total', 'order.totalAmount')
  const lines = ['items', 'lines', 'products', 'invoiceItems', 'orderItems']
  return {
    id: textIn(map, 'publicId', 'id', 'invoiceId', 'order.id'),
    invoiceNumber:
      textIn(map, 'invoice_number', 'number', 'code', 'reference', 'order.invoiceNumber', 'order.orderNumber') ||
      'فاتورة',
    orderNumber: orderNumberIn(map),
    customerName: customerNameIn(map),
    customerPhone: textIn(map, 'customer_phone', 'customer.phone', 'customer.phoneE164') || null,
    merchantName:
      textIn(map, 'merchant_name', 'organizationName', 'organization.displayName', 'organization.name') || null,
    branchId:
      textIn(
        map,
        'branch_id',
        'branchPublicId',
        'branch.publicId',
        'branch.id',
        'order.branchId',
        'order.branchPublicId',
      ) || null,
    branchName: textIn(map, 'branch_name', 'branch.branchName', 'branch.name') || null,
    status: statusIn(map, 'status', 'state', 'invoiceStatus', 'paymentStatus'),
    paymentMethodLabel: textIn(map, 'paymentMethodLabel'),
    subtotal: toAmount(first(map, 'subtotal_amount', 'subtotal', 'order.subtotal', 'order.subtotalAmount')) ?? total,
    discount: amountIn(map, 'discount_amount', 'discount', 'order.discount', 'order.discountAmount'),
    tax: amountIn(map, 'tax_amount', 'tax', 'vatAmount'),
    deliveryFee: amountIn(map, 'delivery_fee', 'shippingFee', 'order.deliveryFee', 'order.shippingFee'),
    total,
    currency: currencyIn(map),
    issuedAt: textIn(map, 'issued_at', 'invoiceDate', 'date'),
    createdAt: textIn(map, 'created_at', 'date', 'order.createdAt'),
    items: toRows(first(map, ...lines, ...inside('order', 'items', 'orderItems', 'lines', 'products'))).map(readLine),
  }
}

export const MerchantInvoice = { fromMap: readInvoice }

export type MerchantFinanceSummary = ReturnType<typeof readSummary>

function readSummary(body: JsonMap) {
  const root = isMap(body.data) ? body.data : body
  const mapUnder = (holder: JsonMap, keys: string[]) => firstRead(holder, keys, one => (isMap(one) ? one : null))
  const wrappers = ['finance', 'summary', 'report', 'analytics', 'data', 'item', 'record']
  const own = (root !== body && mapUnder(root, wrappers)) || root
  const block = (...keys: string[]) => mapUnder(own, keys) ?? firstMap(root, ...keys)
  const map = {
    ...own,
    paid: block('balances', 'balance', 'payments', 'paymentSummary', 'summary'),
    sold: block('sales', 'revenue', 'earnings', 'financials', 'finance', 'summary'),
    billed: block('invoices', 'invoiceSummary', 'billing', 'summary'),
    paymentLists: block('payments', 'paymentSummary'),
    statusLists: block('paymentSummary'),
  }
  const lists = ['items', 'rows', 'records', 'recent', 'data']
  const totalSales = amountIn(
    map,
    ...inside('sold', 'total_sales', 'total_revenue', 'gross_sales', 'revenue', 'sales', 'total'),
    ...['total_sales', 'salesTotal', 'grossSales', 'billed.total', 'billed.totalAmount'],
  )
  const net = first(map, ...inside('sold', 'net_sales', 'net_revenue', 'net_earnings'), 'net_sales', 'net_earnings')
  const recentInvoices = toRows(
    first(map, 'recentInvoices', 'latestInvoices', 'invoicesList', 'invoiceItems', ...inside('billed', ...lists)),
  ).map(readInvoice)
  return {
    currency: textIn(map, 'currency', 'paid.currency', 'sold.currency', 'billed.currency') || 'YER',
    totalSales,
    netSales: toAmount(net) ?? totalSales,
    collected: amountIn(
      map,
      ...inside('paid', 'collected', 'collectedPayments', 'confirmed', 'paid', 'available_balance', 'available'),
      ...['collected', 'collectedPayments', 'availableBalance'],
    ),
    pendingBalance: amountIn(
      map,
      ...inside('paid', 'pending_balance', 'pending', 'awaitingConfirmation'),
      ...['pendingBalance', 'pendingPayments'],
    ),
    invoiceCount:
      amountIn(map, ...inside('billed', 'count', 'invoiceCount', 'totalCount'), 'invoiceCount') ||
      recentInvoices.length,
    invoiceTotal:
      amountIn(map, ...inside('billed', 'total', 'invoiceTotal', 'totalAmount'), 'invoiceTotal') ||
      sumOf(recentInvoices, invoice => invoice.total),
    recentInvoices,
    recentPayments: toRows(
      first(
        map,
        'recentPayments',
        'latestPayments',
        'paymentsList',
        'paymentItems',
        ...inside('paymentLists', ...lists),
      ),
    ).map(readPayment),
    paymentStatuses: readAggregates(
      first(map, 'payments', 'paymentStatuses', ...inside('statusLists', 'items', 'statuses', 'data')),
    ),
    ledger: toRows(first(map, 'ledger', 'transactions', 'statement', 'entries', 'recentLedger')).map(readLedgerEntry),
    /** The figures were worked out from the store's orders, not sent by the server. */
    financeSummaryFromOrders: false,
  }
}

export const MerchantFinanceSummary = { fromMap: readSummary, empty: () => readSummary({}) }
