import { sumOf } from '@/core/format/amounts'
import { counted } from '@/core/format/counted'
import { formatNumber } from '@/core/format/number'
import { toDate } from '@/core/read/read'
import { adenDay } from '@/core/time/aden-time'
import { formatDay } from '@/core/time/dates'
import { lineTotal } from '../finance/finance-from-orders'
import { groupsOf } from '../finance/finance-readers'
import { isConfirmedFinanceStatus } from '../finance/finance-status'
import { isRefunded, refundsOf, totalOf } from '../finance/refunds'
import type { MerchantOrderModel as Order } from '../orders/merchant-order'
import { averageOf, type MerchantReportModel } from './merchant-report'
import type { ReportRange } from './report-range'

/** What a report needs of the store's inventory. */
export interface ReportStock {
  summary: Omit<MerchantReportModel['inventory'], 'inventoryValue'>
  items: readonly {
    listingId: string | null
    sku: string | null
    title: string
    onHand: number
    reservedQuantity: number
    availableQuantity: number
    status: string
  }[]
}

const completedStatuses = ['delivered', 'completed', 'complete', 'fulfilled', 'done', 'closed', 'تم التسليم', 'مكتمل']
export const isCompletedSale = (status: string) => completedStatuses.includes(status.trim().toLowerCase())

const latest = (times: (Date | null)[]) => times.reduce((a, b) => (b && (!a || b > a) ? b : a), null)

/** The day on which an order counts: that of its completion, else of its invoice, else of its last change. */
export const reportOrderSalesDate = (order: Order) =>
  order.soldAt ??
  latest(order.statusHistory.filter(entry => isCompletedSale(entry.status)).map(entry => entry.createdAt)) ??
  latest(order.invoices.map(invoice => invoice.issuedAt)) ??
  order.confirmedAt ??
  order.createdAt

const isOwed = ({ paymentStatus }: Order) =>
  !isConfirmedFinanceStatus(paymentStatus) && !paymentStatus.includes('REFUND')
const bestFirst = (one: { sales: number }, other: { sales: number }) => other.sales - one.sales

interface ReportBasis {
  orders: readonly Order[]
  stock: ReportStock | null
  /** By the listing's identifier; without them the stock's worth is unknown. */
  prices?: ReadonlyMap<string, number> | null
  /** The server's own report knows what an order does not tell: refunds of a part. */
  server?: Pick<MerchantReportModel, 'summary' | 'salesSeries'> | null
  range: ReportRange
  type: string
  /** Either identifier of the branch, or its name; none for the whole store. */
  branchId?: string
  currency?: string
}

export function buildMerchantReportFromOperationalData(basis: ReportBasis): MerchantReportModel {
  const { stock, range, branchId } = basis
  const orders = basis.orders.filter(order => {
    const time = reportOrderSalesDate(order)
    const isInBranch = !branchId || [order.branchId, order.branchPublicId, order.branchName].includes(branchId)
    return isInBranch && time !== null && time >= range.start && time < range.endExclusive
  })
  const sales = orders.filter(order => isCompletedSale(order.status))
  const cancelled = orders.filter(order => ['CANCELLED', 'REJECTED'].includes(order.status))
  // These are not among the sales, so what was given back for them is no part of the refunds either.
  const returned = orders.filter(({ status }) => ['RETURNED', 'REFUNDED'].includes(status))
  const customers = customerRows(sales)
  const totalSales = totalOf(sales)
  const refundsAmount = refundsOf(sales, (basis.server?.summary.refundsAmount ?? 0) - totalOf(returned))
  const netSales = totalSales - refundsAmount
  const countsBy = (field: 'status' | 'paymentStatus' | 'fulfillmentMethod') =>
    Object.fromEntries(groupsOf(orders, order => order[field]).map(([code, group]) => [code, group.length]))

  return {
    filters: { type: basis.type, dateFrom: range.start, dateTo: range.endInclusive },
    summary: {
      currency: basis.currency || orders[0]?.currency || 'YER',
      totalSales,
      netSales,
      refundsAmount,
      ordersCount: sales.length,
      completedOrdersCount: sales.length,
      cancelledOrdersCount: cancelled.length,
      returnedOrdersCount: returned.length + sales.filter(isRefunded).length,
      averageOrderValue: averageOf(totalSales, sales.length),
      completionRate: averageOf(sales.length * 100, orders.length),
      cancellationRate: averageOf(cancelled.length * 100, orders.length),
      customersCount: customers.length,
    },
    salesSeries: dayRows(sales, basis.server?.salesSeries ?? []),
    branchPerformance: branchRows(sales),
    productPerformance: productRows(sales, stock),
    customerPerformance: customers,
    inventory: inventoryBlock(stock, basis.prices),
    finance: {
      grossSales: totalSales,
      commissionAmount: 0,
      netReceivable: netSales,
      pendingAmount: totalOf(sales.filter(isOwed)),
    },
    orderStatusCounts: countsBy('status'),
    paymentStatusCounts: countsBy('paymentStatus'),
    fulfillmentCounts: countsBy('fulfillmentMethod'),
    insights: buildReportInsights(orders.length, sales.length, totalSales, stock?.summary.lowStockProducts ?? 0),
    failedSources: stock ? [] : ['inventory'],
  }
}

/** By Yemen's days, as the server has them. Its net of a day holds where both count the same sales on it. */
const dayRows = (sales: Order[], told: MerchantReportModel['salesSeries']) =>
  groupsOf(sales, order => adenDay(reportOrderSalesDate(order) ?? undefined))
    .map(([day, group]) => {
      const total = totalOf(group)
      const same = told.find(one => formatDay(one.date) === day && one.sales === total)
      return {
        date: toDate(day),
        sales: total,
        netSales: same?.netSales ?? total - refundsOf(group),
        ordersCount: group.length,
      }
    })
    .sort((one, other) => Number(one.date) - Number(other.date))

const branchRows = (sales: Order[]) =>
  groupsOf(sales, order => order.branchId ?? order.branchName ?? 'main')
    .map(([, group]) => ({
      branchId: group[0].branchId,
      branchName: group[0].branchName ?? 'الفرع الرئيسي',
      sales: totalOf(group),
      ordersCount: group.length,
      averageOrderValue: averageOf(totalOf(group), group.length),
    }))
    .sort(bestFirst)

const customerRows = (sales: Order[]) =>
  groupsOf(sales, order => (order.customerPhone?.trim() || order.customerName.trim() || order.id).toLowerCase())
    .map(([, group]) => {
      const { customerName, customerPhone } = group.at(-1) ?? group[0]
      return {
        customerName,
        phone: customerPhone,
        ordersCount: group.length,
        sales: totalOf(group),
        lastOrderAt: latest(group.map(order => order.createdAt ?? order.confirmedAt)),
      }
    })
    .sort(bestFirst)

function productRows(sales: Order[], stock: ReportStock | null) {
  const held = new Map(stock?.items.map(item => [(item.listingId ?? item.sku ?? item.title).toLowerCase(), item]))
  const lines = sales.flatMap(order => order.items)
  return groupsOf(lines, line => (line.listingId ?? line.partNumber ?? line.productName).toLowerCase())
    .map(([key, group]) => ({
      productName: group[0].productName,
      partNumber: group[0].partNumber,
      unitsSold: sumOf(group, line => line.quantity),
      ordersCount: group.length,
      sales: sumOf(group, lineTotal),
      availableQuantity: held.get(key)?.availableQuantity ?? 0,
      reservedQuantity: held.get(key)?.reservedQuantity ?? 0,
      stockStatus: held.get(key)?.status ?? 'UNKNOWN',
    }))
    .sort(bestFirst)
}

/** No cost price is known: stock is worth what it is offered for, whatever was sold in the period. */
function inventoryBlock(stock: ReportStock | null, prices: ReportBasis['prices']) {
  return {
    ...{ totalProducts: 0, lowStockProducts: 0, outOfStockProducts: 0, totalOnHand: 0, totalReserved: 0 },
    ...stock?.summary,
    inventoryValue:
      stock && prices ? sumOf(stock.items, item => item.onHand * (prices.get(item.listingId ?? '') ?? 0)) : null,
  }
}

function buildReportInsights(orders: number, completed: number, totalSales: number, lowStock: number) {
  return [
    orders === 0 && {
      title: 'لا توجد طلبات في الفترة',
      message: 'لم يتم تسجيل طلبات ضمن الفترة المحددة للتقرير.',
      severity: 'info',
      type: 'orders',
    },
    orders > 0 &&
      completed === 0 && {
        title: 'طلبات بدون إكمال',
        message: 'توجد طلبات في الفترة لكنها لم تكتمل بعد، لذلك المبيعات المكتملة قد تظهر منخفضة.',
        severity: 'warning',
        type: 'orders',
      },
    lowStock > 0 && {
      title: 'تنبيه مخزون منخفض',
      message: `يوجد ${counted(lowStock, 'منتج منخفض المخزون ويحتاج مراجعة', 'منتجات منخفضة المخزون وتحتاج مراجعة')}.`,
      severity: 'warning',
      type: 'inventory',
    },
    totalSales > 0 && {
      title: 'مبيعات مسجلة',
      message: `تم تسجيل مبيعات مكتملة بقيمة ${formatNumber(totalSales)} في الفترة المحددة.`,
      severity: 'success',
      type: 'sales',
    },
  ].filter(insight => insight !== false)
}
