import { first, firstMap, firstText, isMap, type JsonMap, toMap, toMaps, toNumber } from '@/core/read/read'

/** Figures may come as texts with thousands marks. */
const amount = (map: JsonMap, ...keys: string[]) => toNumber(firstText(map, ...keys).replaceAll(',', '')) ?? 0

function count(map: JsonMap, ...keys: string[]) {
  const value = amount(map, ...keys)
  return Math.sign(value) * Math.round(Math.abs(value))
}

const inner = (map: JsonMap, ...keys: string[]) => keys.map(key => map[key]).find(isMap) ?? map

function rows(map: JsonMap, ...keys: string[]) {
  const value = first(map, ...keys)
  const lists = isMap(value)
    ? ['items', 'orders', 'results', 'rows', 'data', 'records'].map(key => value[key])
    : [value]
  return toMaps(lists.find(Array.isArray))
}

const personName = ['name', 'fullName', 'displayName']

const readIdentity = (map: JsonMap) => ({
  id: firstText(map, 'id', 'organizationId', 'merchantId', 'storeId'),
  name:
    firstText(map, 'name', 'storeName', 'commercialName', 'organizationName', 'businessName', 'displayName') ||
    firstText(firstMap(map, 'user', 'owner', 'merchantUser', 'profile'), ...personName),
})

const readSummary = (map: JsonMap) => ({
  totalSales: amount(map, 'totalSales', 'sales', 'grossSales', 'revenue', 'totalRevenue', 'todaySales', 'periodSales'),
  newOrders: count(map, 'newOrders', 'pendingOrders', 'ordersNew', 'openOrders', 'ordersCount'),
  lowStockProducts: count(map, 'lowStockProducts', 'lowStock', 'lowStockCount', 'productsLowStock'),
  currency: firstText(map, 'currency', 'currencyCode') || 'YER',
})

const readPoint = (map: JsonMap) => ({
  sales: amount(map, 'sales', 'totalSales', 'amount', 'total', 'revenue', 'netSales'),
})

const countKeys = ['itemsCount', 'productsCount', 'quantity', 'totalQuantity']

/** Three of one part are three pieces. */
const piecesIn = (lines: unknown[]) =>
  lines.reduce<number>((sum, line) => sum + (count(toMap(line), 'quantity') || 1), 0)

function readRecentOrder(map: JsonMap) {
  const id = firstText(map, 'id', 'orderId', 'publicId')
  const lines = first(map, 'items', 'products', 'orderItems', 'lines')
  const isCounted = first(map, ...countKeys) !== undefined
  return {
    id,
    orderNumber: firstText(map, 'orderNumber', 'number', 'code', 'reference', 'publicId') || id,
    status: firstText(map, 'status', 'orderStatus', 'state'),
    totalAmount: amount(map, 'totalAmount', 'grandTotal', 'total', 'amount', 'netTotal'),
    customerName:
      firstText(map, 'customerName', 'clientName', 'buyerName', 'name') ||
      firstText(firstMap(map, 'customer', 'user', 'client'), ...personName, 'phone', 'mobile') ||
      'عميل',
    itemsCount: !isCounted && Array.isArray(lines) ? piecesIn(lines) : count(map, ...countKeys),
  }
}

function readDashboard(map: JsonMap) {
  const root = inner(map, 'dashboard', 'overview', 'analytics', 'report')
  const points = rows(root, 'salesChart', 'dailySales', 'salesSeries', 'chart', 'salesTrend', 'revenueSeries')
  return {
    identity: readIdentity(firstMap(root, 'merchant', 'organization', 'store', 'shop', 'profile')),
    summary: readSummary(inner(root, 'summary', 'stats', 'statistics', 'totals', 'kpis', 'cards')),
    salesChart: points.map(readPoint),
    recentOrders: rows(root, 'recentOrders', 'latestOrders', 'orders', 'newOrdersList').map(readRecentOrder),
  }
}

export type MerchantRecentOrder = ReturnType<typeof readRecentOrder>

/** The store's figures for a period. */
export type MerchantDashboardModel = ReturnType<typeof readDashboard>
export const MerchantDashboardModel = { fromMap: readDashboard }
