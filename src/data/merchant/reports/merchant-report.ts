import { toAmount } from '@/core/format/amounts'
import { first, isMap, type JsonMap, toDate, toMap, toMaps, toText, toWhole } from '@/core/read/read'
import { amountIn, textIn, toRows } from '../finance/finance-readers'

function toCount(value: unknown) {
  if (typeof value === 'number') return Math.sign(value) * Math.round(Math.abs(value))
  return toWhole(toText(value).replaceAll(',', '')) ?? 0
}

const countIn = (map: JsonMap, ...keys: string[]) => toCount(first(map, ...keys))
const salesIn = (row: JsonMap) => amountIn(row, 'sales', 'totalSales', 'revenue')
const ordersIn = (row: JsonMap) => countIn(row, 'orders_count', 'orders')

export const averageOf = (total: number, count: number) => (count > 0 ? total / count : 0)

const readFilters = (map: JsonMap) => ({
  type: textIn(map, 'type', 'reportType') || 'overview',
  dateFrom: toDate(first(map, 'date_from', 'from')),
  dateTo: toDate(first(map, 'date_to', 'to')),
})

function readSummary(map: JsonMap) {
  const totalSales = amountIn(map, 'total_sales', 'sales', 'grossSales', 'revenue', 'totalRevenue')
  const refundsAmount = amountIn(map, 'refunds_amount', 'refunds')
  const ordersCount = countIn(map, 'orders_count', 'totalOrders', 'orders')
  return {
    currency: textIn(map, 'currency', 'currencyCode') || 'YER',
    totalSales,
    netSales: Math.max(0, totalSales - refundsAmount),
    refundsAmount,
    ordersCount,
    completedOrdersCount: countIn(map, 'completed_orders_count', 'completedOrders'),
    cancelledOrdersCount: countIn(map, 'cancelled_orders_count', 'canceledOrders', 'cancelledOrders'),
    returnedOrdersCount: countIn(map, 'returned_orders_count', 'returnedOrders'),
    averageOrderValue: amountIn(map, 'average_order_value', 'avgOrderValue') || averageOf(totalSales, ordersCount),
    /** The rates are percentages. */
    completionRate: amountIn(map, 'completion_rate'),
    cancellationRate: amountIn(map, 'cancellation_rate'),
    customersCount: countIn(map, 'customers_count', 'customers'),
  }
}

const readInventory = (map: JsonMap) => ({
  totalProducts: countIn(map, 'total_products', 'products'),
  lowStockProducts: countIn(map, 'low_stock_products', 'lowStock'),
  outOfStockProducts: countIn(map, 'out_of_stock_products', 'outOfStock'),
  totalOnHand: countIn(map, 'total_on_hand', 'onHand', 'quantity'),
  totalReserved: countIn(map, 'total_reserved', 'reservedQuantity'),
  /** At the listings' prices; null where those are not known. */
  inventoryValue: toAmount(first(map, 'inventory_value', 'stockValue')) ?? null,
})

/** There is a commission only where the server names one. */
function readFinance(map: JsonMap) {
  const grossSales = amountIn(map, 'gross_sales', 'totalSales')
  const commissionAmount = Math.max(0, amountIn(map, 'commission', 'commissionAmount', 'platformCommission'))
  const net = amountIn(map, 'net_receivable', 'netSales')
  const isNetKnown = net > 0 && (commissionAmount > 0 || net !== grossSales)
  const refunds = amountIn(map, 'refunds', 'refundsAmount')
  return {
    grossSales,
    commissionAmount,
    netReceivable: isNetKnown ? net : Math.max(0, grossSales - commissionAmount - refunds),
    pendingAmount: amountIn(map, 'pending_amount'),
  }
}

const readSalesPoint = (row: JsonMap) => ({
  date: toDate(first(row, 'date', 'day', 'period', 'createdAt')),
  sales: salesIn(row),
  ordersCount: ordersIn(row),
  netSales: toAmount(first(row, 'net_sales', 'netRevenue')) ?? salesIn(row),
})

const readBranch = (row: JsonMap) => ({
  branchId: textIn(row, 'branch_id', 'id') || null,
  branchName: textIn(row, 'branch_name', 'name') || 'بدون فرع',
  sales: salesIn(row),
  ordersCount: ordersIn(row),
  averageOrderValue: amountIn(row, 'average_order_value') || averageOf(salesIn(row), ordersIn(row)),
})

const readProduct = (row: JsonMap) => ({
  productName: textIn(row, 'product_name', 'name') || 'منتج',
  partNumber: textIn(row, 'part_number', 'sku') || null,
  unitsSold: countIn(row, 'units_sold', 'quantity', 'sold'),
  ordersCount: ordersIn(row),
  sales: salesIn(row),
  availableQuantity: countIn(row, 'available_quantity', 'stock'),
  reservedQuantity: countIn(row, 'reserved_quantity'),
  stockStatus: textIn(row, 'stock_status') || 'UNKNOWN',
})

const readCustomer = (row: JsonMap) => ({
  customerName: textIn(row, 'customer_name', 'name') || 'عميل',
  phone: textIn(row, 'phone', 'customerPhone') || null,
  ordersCount: ordersIn(row),
  sales: salesIn(row),
  lastOrderAt: toDate(first(row, 'last_order_at', 'createdAt')),
})

const readInsight = (row: JsonMap) => ({
  title: textIn(row, 'title'),
  message: textIn(row, 'message', 'description'),
  severity: textIn(row, 'severity', 'level') || 'info',
  type: textIn(row, 'type') || 'general',
})

function readCounts(value: unknown): Record<string, number> {
  const listed = toMaps(value).map(
    row =>
      [textIn(row, 'status', 'paymentStatus', 'type', 'label', 'name'), first(row, 'count', 'value', 'total')] as const,
  )
  const pairs = [...listed.filter(([code]) => code), ...Object.entries(toMap(value))]
  return Object.fromEntries(pairs.map(([code, count]) => [code, toCount(count)]))
}

export type ReportSource = 'orders' | 'inventory'
export type MerchantReportModel = ReturnType<typeof readReport>

function readReport(payload: JsonMap) {
  let root = payload
  for (const key of ['data', 'report', 'analytics', 'result', 'payload', 'merchantReport', 'merchant_report'])
    if (isMap(root[key])) root = root[key]
  const block = (name: string) => toMap(first(root, name, `${name}Report`))
  const map = {
    ...root,
    ...Object.fromEntries(['sales', 'orders', 'products', 'customers'].map(name => [name, block(name)])),
  }
  const rows = (...keys: string[]) => toRows(first(map, ...keys))
  const counts = (...keys: string[]) => readCounts(first(map, ...keys))
  const summary = toMap(first(root, 'summary', 'overview', 'totals', 'metrics', 'salesSummary') ?? root)
  return {
    filters: readFilters(toMap(first(root, 'filters', 'filter') ?? root)),
    summary: readSummary(summary),
    salesSeries: rows(
      'sales_series',
      'daily_sales',
      'sales_chart',
      'revenue_series',
      'sales.series',
      'sales.daily',
      'sales.chart',
    ).map(readSalesPoint),
    branchPerformance: rows(
      'branch_performance',
      'branches_performance',
      'branches',
      'sales.branches',
      'orders.branches',
    ).map(readBranch),
    productPerformance: rows(
      'product_performance',
      'products_performance',
      'top_products',
      'products.items',
      'products.top',
      'sales.products',
    ).map(readProduct),
    customerPerformance: rows(
      'customer_performance',
      'customers_performance',
      'top_customers',
      'customers.items',
      'customers.top',
    ).map(readCustomer),
    inventory: readInventory(block('inventory')),
    finance: readFinance(Object.keys(block('finance')).length ? block('finance') : summary),
    orderStatusCounts: counts('order_status_counts', 'status_counts', 'orders.status_counts'),
    paymentStatusCounts: counts('payment_status_counts', 'payment_counts', 'orders.payment_status_counts'),
    fulfillmentCounts: counts('fulfillment_counts', 'delivery_counts', 'orders.fulfillment_counts'),
    insights: rows('insights', 'alerts', 'recommendations').map(readInsight),
    /** What could not be read: its figures are unknown, not zero. */
    failedSources: [] as ReportSource[],
  }
}

export const MerchantReportModel = { fromMap: readReport }

export const hasInventoryTotals = ({ inventory }: MerchantReportModel) =>
  Boolean(inventory.totalProducts || inventory.totalOnHand || inventory.inventoryValue)

export function hasMeaningfulData(report: MerchantReportModel) {
  const { totalSales, ordersCount, customersCount } = report.summary
  const lists = [report.salesSeries, report.branchPerformance, report.productPerformance, report.customerPerformance]
  return (
    Boolean(totalSales || ordersCount || customersCount) ||
    hasInventoryTotals(report) ||
    [...lists, report.orderStatusCounts, report.paymentStatusCounts].some(rows => Object.keys(rows).length > 0)
  )
}
