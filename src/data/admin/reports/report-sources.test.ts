import { expect, test } from 'vitest'
import { counted } from '@/core/format/counted'
import { firstAmount, firstText, toMaps } from '@/core/read/read'
import { signedInAs } from '@/data/sandbox.fixture'
import { AdminAnalyticsRepository } from '../analytics/admin-analytics-repository'
import { AdminDashboardRepository } from '../dashboard/admin-dashboard-repository'
import { AdminOrdersRepository } from '../orders/admin-orders-repository'
import { AdminStoresRepository } from '../stores/admin-stores-repository'
import { AdminSubscriptionsRepository } from '../subscriptions/admin-subscriptions-repository'
import { AdminUsersRepository } from '../users/admin-users-repository'
import { managementReportPdf } from './exports/report-pdf'
import { exportRows } from './exports/report-sheets'
import { buildReport, reportFilterOptions } from './report-bundle'
import { clearedFilters, filtersForPreset } from './report-filters'
import { insights, kpis } from './report-metrics'
import { dailyRevenueTrend } from './report-series'
import { roleLabel } from './report-words'

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0)

test('the overview, the subscriptions themselves and the daily revenue tell the same figures', async () => {
  const { api } = await signedInAs('reportReader')
  const analytics = new AdminAnalyticsRepository(api)
  const repository = new AdminSubscriptionsRepository(api)
  const subscriptions = await repository.adminSubscriptions()
  const told = buildReport(
    {
      subscriptions,
      subscriptionsOverview: await repository.adminOverview(),
      expiringSubscriptions: await repository.expiringSubscriptions(),
      dashboardSummary: await new AdminDashboardRepository(api).dashboardSummary(),
      enterpriseAnalytics: await analytics.enterpriseAnalytics(),
      revenueDaily: await analytics.revenueDaily(),
    },
    clearedFilters,
  )
  // The server's month begins at Aden's midnight and the device's at its own, so the month and the year are left out.
  const { totalUsers, subscriptionMonthlyRevenue, subscriptionYearlyRevenue, ...figures } = told.figures
  expect(buildReport({ subscriptions }, clearedFilters).figures).toMatchObject(figures)
  expect(figures.subscriptionCollectedRevenue).toBeGreaterThan(0)
  expect(sum(dailyRevenueTrend(told).points.map(point => point.value))).toBe(figures.subscriptionCollectedRevenue)
})

test.each([
  ['every period', clearedFilters],
  ['yesterday', filtersForPreset('yesterday', clearedFilters)],
  ['one town', { ...clearedFilters, city: 'عدن' }],
])('%s: cards, sentence and files tell how many providers the records hold', async (_name, filters) => {
  const { api, call } = await signedInAs('admin')
  const records = toMaps((await call('GET', '/admin/stores')).data)
  const workshops = records.filter(one => one.type === 'WORKSHOP').length
  const stores = records.length - workshops

  const report = buildReport({ stores: await new AdminStoresRepository(api).stores() }, filters)
  const { figures } = report
  const isNarrowed = figures.providers !== records.length
  expect(isNarrowed).toBe(filters !== clearedFilters)
  const shown = isNarrowed ? `${figures.stores} من ${stores}` : String(stores)
  expect(kpis(figures).find(one => one.figure === 'stores')).toMatchObject({ value: shown })
  expect(
    exportRows(report)
      .filter(row => row[1] === 'المتاجر المسجلة')
      .map(row => row[2]),
  ).toEqual([shown, shown])
  const sentence = insights(figures).find(one => one.figure === 'stores')?.message ?? ''
  expect(sentence).toContain(
    `${counted(stores, 'متجر', 'متاجر')} و ${counted(workshops, 'ورشة', 'ورش')} مسجلة في النظام.`,
  )
  expect(JSON.stringify(managementReportPdf(report, 'منى').blocks)).toContain(sentence)
})

test("one store's orders come to what finance has for it, and no status or role stays a code", async () => {
  const { api, call } = await signedInAs('admin')
  const sources = {
    orders: await new AdminOrdersRepository(api).orders(),
    stores: await new AdminStoresRepository(api).stores(),
    users: await new AdminUsersRepository(api).users(),
  }
  const query = sources.stores.find(store => store.ids.includes('12'))?.name ?? ''
  const report = buildReport(sources, { ...clearedFilters, query })
  const payments = toMaps((await call('GET', '/finance/payments')).data).filter(
    one => firstText(one, 'organization.name') === query,
  )
  expect(report.figures).toMatchObject({ stores: 1, workshops: 0 })
  expect(report.orders).toHaveLength(6)
  const stands = payments.filter(one => one.status !== 'CANCELLED')
  const [taken, paidBack] = ['amount', 'refundedAmount'].map(key => sum(stands.map(one => firstAmount(one, key))))
  expect(paidBack).toBeGreaterThan(0)
  expect(sum(dailyRevenueTrend(report).points.map(point => point.value))).toBe(Number(taken) - Number(paidBack))

  const roles = buildReport(sources, clearedFilters).users?.map(user => roleLabel(user.role)) ?? []
  expect([...reportFilterOptions(sources).statuses, ...roles].filter(label => /[a-z]/i.test(label))).toEqual([])
})
