import { afterEach, expect, test, vi } from 'vitest'
import { sumOf } from '@/core/format/amounts'
import { ApiClient } from '@/core/http/api-client'
import type { JsonMap } from '@/core/read/read'
import { OrganizationManagementRepository } from '@/data/organizations/organizations-repository'
import { signedInAs } from '@/data/sandbox.fixture'
import { MerchantDashboardRepository } from '../dashboard/merchant-dashboard-repository'
import { MerchantFinanceRepository } from '../finance/merchant-finance-repository'
import { MerchantOrderModel } from '../orders/merchant-order'
import { MerchantReportModel } from './merchant-report'
import { MerchantReportsRepository } from './merchant-reports-repository'
import { buildMerchantReportFromOperationalData } from './report-from-orders'
import { rangeParameters, reportRange } from './report-range'

afterEach(() => vi.unstubAllEnvs())

const lastWeeks = { period: 'custom', dateFrom: new Date(Date.now() - 60 * 86_400_000), dateTo: new Date() } as const

test('the small store: three sales of 74,900 with a partial refund of 5,400, one order rejected, two open', async () => {
  const report = await new MerchantReportsRepository((await signedInAs('filterStoreOwner')).api).getMerchantReport(
    lastWeeks,
  )
  expect(report.summary).toMatchObject({
    totalSales: 74_900,
    netSales: 69_500,
    refundsAmount: 5400,
    ordersCount: 3,
    cancelledOrdersCount: 1,
    completionRate: 50,
  })
  expect(report.finance).toEqual({ grossSales: 74_900, commissionAmount: 0, netReceivable: 69_500, pendingAmount: 0 })
  expect(report.salesSeries.map(day => day.sales)).toEqual([20_300, 27_000, 27_600])
  expect(report.failedSources).toEqual([])
  expect(report.productPerformance.map(product => product.stockStatus)).not.toContain('UNKNOWN')
})

test.each(['merchantOwner', 'branchManager'] as const)(
  "%s's figures are those of the orders in each period",
  async who => {
    // The server's days are Yemen's.
    vi.stubEnv('TZ', 'Asia/Aden')
    const { api, call } = await signedInAs(who)
    const reports = new MerchantReportsRepository(api)
    const handedOver = (await call('GET', '/merchant/orders')).data.filter(
      (order: JsonMap) => order.status === 'DELIVERED' || order.status === 'COMPLETED',
    )
    const prices = new Map(
      (await call('GET', '/merchant/listings')).data.map((one: JsonMap) => [one.id, one.unitPrice]),
    )
    const { items } = (await call('GET', '/merchant/inventory')).data
    const worth = sumOf(items as JsonMap[], one => Number(one.currentStock) * Number(prices.get(one.listingId)))
    expect(worth).toBeGreaterThan(0)

    for (const period of ['day', 'week', 'month', 'year'] as const) {
      const range = reportRange({ period })
      const sold = handedOver.filter((order: JsonMap) => {
        const time = new Date(String(order.deliveredAt))
        return time >= range.start && time < range.endExclusive
      })
      const { summary, salesSeries, inventory } = await reports.getMerchantReport({ period })
      expect([period, summary.totalSales, summary.ordersCount]).toEqual([
        period,
        sumOf(sold, (order: JsonMap) => Number(order.totalAmount)),
        sold.length,
      ])
      expect(summary.netSales).toBe(summary.totalSales - summary.refundsAmount)
      expect(sumOf(salesSeries, day => day.netSales)).toBe(summary.netSales)
      expect(inventory.inventoryValue).toBe(worth)
    }
  },
)

test.each(['UTC', 'Asia/Aden'])('the net sales of the days add up to the report, on a phone set to %s', async zone => {
  vi.stubEnv('TZ', zone)
  const reports = new MerchantReportsRepository((await signedInAs('merchantOwner')).api)
  const { summary, salesSeries } = await reports.getMerchantReport(lastWeeks)
  expect(sumOf(salesSeries, day => day.netSales)).toBe(summary.netSales)
})

test.each([
  ['an order that came back whole is in neither sum', { status: 'RETURNED' }, 0, [100, 0, 100]],
  ['the server counts it among the refunds', { status: 'RETURNED' }, 40, [100, 0, 100]],
  ['a sale whose money went back', { paymentStatus: 'REFUNDED' }, 0, [140, 40, 100]],
  ['part of a sale, which only the server knows', {}, 15, [140, 15, 125]],
])('total, refunds and net: %s', (_, own, refundsAmount, figures) => {
  const order = (total: number, more = {}) =>
    MerchantOrderModel.fromMap({ status: 'COMPLETED', paymentStatus: 'PAID', total, createdAt: '2024-05-02', ...more })
  const { summary } = buildMerchantReportFromOperationalData({
    orders: [order(100), order(40, own)],
    server: MerchantReportModel.fromMap({ summary: { refundsAmount } }),
    range: reportRange({ period: 'month' }, new Date(2024, 4, 15)),
    stock: null,
    type: 'sales',
  })
  expect([summary.totalSales, summary.refundsAmount, summary.netSales]).toEqual(figures)
})

test('the finance page agrees with the report on money; hub, report and branches on low stock', async () => {
  const { api } = await signedInAs('filterStoreOwner')
  const report = await new MerchantReportsRepository(api).getMerchantReport(lastWeeks)
  const finance = await new MerchantFinanceRepository(api).getMerchantFinanceSummary()
  expect(finance.collected).toBe(report.summary.totalSales)

  const large = (await signedInAs('merchantOwner')).api
  const hub = (await new MerchantDashboardRepository(large).getDashboardSummary('year')).summary
  const { inventory } = await new MerchantReportsRepository(large).getMerchantReport({ period: 'year' })
  const { branches } = await new OrganizationManagementRepository(large).getMerchantOrganization()
  expect(hub.lowStockProducts).toBe(inventory.lowStockProducts)
  expect(sumOf(branches, branch => branch.lowStockCount)).toBe(hub.lowStockProducts)
})

/** A server that knows these paths, and fails at all others. */
function reportOf(replies: Record<string, unknown>) {
  const get = async (path: string) =>
    path in replies ? { data: { data: replies[path] } } : Promise.reject(new Error(path))
  return new MerchantReportsRepository(Object.assign(Object.create(ApiClient.prototype), { get })).getMerchantReport(
    lastWeeks,
  )
}

test('a source that failed is named or fails the report; it is never zero', async () => {
  const sent = { '/merchant/reports': { summary: { total_sales: 5000, refunds_amount: 70, currency: 'USD' } } }
  await expect(reportOf({ '/merchant/reports': {} })).rejects.toThrow('/merchant/orders')
  expect(await reportOf(sent)).toMatchObject({ summary: { totalSales: 5000 }, failedSources: ['orders', 'inventory'] })
  expect(await reportOf({ ...sent, '/merchant/orders': [] })).toMatchObject({
    summary: { totalSales: 0, refundsAmount: 0, currency: 'USD' },
    failedSources: ['inventory'],
  })
  const totalsOnly = { '/merchant/reports': { inventory: { total_products: 4 } }, '/merchant/orders': [] }
  expect(await reportOf(totalsOnly)).toMatchObject({ inventory: { totalProducts: 4 }, failedSources: ['inventory'] })
})

test.each([
  [{ period: 'week' }, '2024-12-23', '2024-12-29'],
  [{ period: 'month' }, '2024-12-01', '2024-12-31'],
  [{ period: 'custom', dateFrom: new Date(2024, 4, 10) }, '2024-12-01', '2024-12-31'],
  [{ period: 'custom', dateFrom: new Date(2024, 4, 10, 9), dateTo: new Date(2024, 4, 3) }, '2024-05-03', '2024-05-10'],
] as const)('the range of %j on a Sunday in December', (choice, from, to) =>
  expect(rangeParameters(reportRange(choice, new Date(2024, 11, 29, 15)))).toMatchObject({
    from,
    to,
    dateTo: `${to}T23:59:59.999999`,
  }),
)

test.each([
  [{ deliveredAt: '2024-05-31T23:59:59' }, 100],
  [{ deliveredAt: '2024-06-01T00:00:00', updatedAt: '2024-05-20' }, 0],
  [{ history: [{ status: 'DELIVERED', createdAt: '2024-05-02' }], updatedAt: '2024-06-02' }, 100],
  [{ createdAt: '2024-04-28', updatedAt: '2024-05-02' }, 100],
  [{ createdAt: '2024-05-02', status: 'RETURNED' }, 0],
  [{ createdAt: '2024-05-02', branchPublicId: 'other' }, 0],
  [{}, 0],
])("in a branch's May, %j sells for %d", (own, sales) => {
  const orders = [
    MerchantOrderModel.fromMap({ status: 'COMPLETED', total: 100, branchId: 4, branchPublicId: 'br_a', ...own }),
  ]
  const range = reportRange({ period: 'month' }, new Date(2024, 4, 15))
  const { summary } = buildMerchantReportFromOperationalData({
    orders,
    range,
    stock: null,
    type: 'sales',
    branchId: 'br_a',
  })
  expect([summary.totalSales, summary.netSales]).toEqual([sales, sales])
})

test.each([
  [{ data: { report: { summary: { totalSales: '1,250.5' } } } }, { summary: { netSales: 1250.5 } }],
  [
    { total_sales: 900, orders_count: 3 },
    { summary: { averageOrderValue: 300 }, finance: { commissionAmount: 0, netReceivable: 900 } },
  ],
  [
    { summary: { sales: {}, totalRevenue: 500, orders: 12.5, customers: '12.5' } },
    { summary: { totalSales: 0, ordersCount: 13, customersCount: 0 } },
  ],
  [{ finance: { grossSales: 1000, commission: 50 } }, { finance: { netReceivable: 950 } }],
  [
    {
      orderStatusCounts: [
        { status: 'PENDING', count: '3' },
        { status: 'PENDING', count: 5 },
      ],
    },
    { orderStatusCounts: { PENDING: 5 } },
  ],
  [
    { sales: { series: { items: [{ date: '2024-05-01', sales: 10 }] } } },
    { salesSeries: [{ date: new Date(2024, 4, 1), netSales: 10 }] },
  ],
])("the server's report %j", (sent, read) => expect(MerchantReportModel.fromMap(sent)).toMatchObject(read))
