import { afterEach, expect, test, vi } from 'vitest'
import { testMarket } from '@/data/sandbox.fixture'
import { MerchantListingsRepository } from '../listings/merchant-listings-repository'
import { MerchantReportsRepository } from '../reports/merchant-reports-repository'
import { MerchantDashboardModel } from './merchant-dashboard'
import { MerchantDashboardRepository } from './merchant-dashboard-repository'

afterEach(() => vi.unstubAllEnvs())

test.each([
  [{}, { identity: { name: '' }, summary: { totalSales: 0, currency: 'YER' }, salesChart: [], recentOrders: [] }],
  [{ totalSales: '1,250.5', new_orders: '12.5' }, { summary: { totalSales: 1250.5, newOrders: 13 } }],
  [
    {
      overview: {
        stats: { revenue: 7 },
        sales_chart: { rows: [{ amount: 3 }] },
        store: { owner: { full_name: 'علي' } },
      },
    },
    { summary: { totalSales: 7 }, salesChart: [{ sales: 3 }], identity: { name: 'علي' } },
  ],
  [
    {
      orders: [
        { id: 55, customer: { phone: '777' }, items: [1, { quantity: 2 }] },
        { itemsCount: 0, items: [1] },
      ],
    },
    {
      recentOrders: [
        { orderNumber: '55', customerName: '777', itemsCount: 3 },
        { customerName: 'عميل', itemsCount: 0 },
      ],
    },
  ],
])('a dashboard of %j', (map, read) => expect(MerchantDashboardModel.fromMap(map)).toMatchObject(read))

test.each(['+967733000003', '+967711000006'])('the hub and the report of %s agree on every period', async phone => {
  vi.stubEnv('TZ', 'Asia/Aden')
  const now = new Date('2026-03-28T18:00:00Z')
  const { api } = await testMarket({ now: () => now }).signIn(phone as `+967${string}`)
  const low = (await new MerchantListingsRepository(api).getMyListings()).filter(one => one.needsStockAttention)
  const totals = []
  for (const period of ['day', 'week', 'month', 'year'] as const) {
    const { summary, salesChart } = await new MerchantDashboardRepository(api).getDashboardSummary(period)
    const report = await new MerchantReportsRepository(api).getMerchantReport({ period }, now)
    expect([period, summary.totalSales]).toEqual([period, report.summary.totalSales])
    expect(salesChart.reduce((sum, point) => sum + point.sales, 0)).toBe(summary.totalSales)
    expect(summary.lowStockProducts).toBe(low.length)
    totals.push(summary.totalSales)
  }
  // The small store sold twice this month, once of it this week, and for 20,300 before.
  if (phone.endsWith('6')) expect(totals).toEqual([0, 27_600, 54_600, 74_900])
})
