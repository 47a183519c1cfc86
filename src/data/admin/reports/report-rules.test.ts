import { describe, expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { managementReportPdf } from './exports/report-pdf'
import { exportRows } from './exports/report-sheets'
import { buildReport, type ReportSources, reportFilterOptions } from './report-bundle'
import { type AdminManagementFilters, clearedFilters, filtersForPreset, periodLabel } from './report-filters'
import { dateFrom, deepNumFrom, numFrom } from './report-readers'
import { dailyRevenueTrend } from './report-series'
import { formatCompact } from './report-words'

const records = (...rows: JsonMap[]) => rows.map(raw => ({ raw }))
const reportOf = (sources: ReportSources, filters: Partial<AdminManagementFilters> = {}) =>
  buildReport(sources, { ...clearedFilters, ...filters })

test('facts are read in whatever form they come', () => {
  expect(numFrom({ total: 'abc', grand_total: '1,250 YER' }, 'total grandTotal')).toBe(1250)
  const moment = new Date(2026, 2, 5)
  for (const at of [moment.getTime(), moment.getTime() / 1000, 20260305, '2026-03-05']) {
    expect(dateFrom({ at }, 'at')).toEqual(moment)
  }
  expect(deepNumFrom({ a: { users_count: 0, b: { usersCount: 5 } }, c: [{ USERS_COUNT: '7' }] }, 'usersCount')).toBe(7)
  const { users } = reportOf({
    users: records({ profile: null, account: '{"name":"Ali"}', status: { name: 'Active' } }),
  })
  expect(users).toMatchObject([{ name: 'Ali', status: 'Active' }])
  expect([1_250_000, 1500, 2000, 999].map(formatCompact)).toEqual(['1.25 مليون', '1.50 ألف', '2 ألف', '999'])
})

test.each([
  ['thisWeek', new Date(2026, 2, 8, 23), '02 03 2026 إلى 08 03 2026'],
  ['thisWeek', new Date(2026, 2, 9), '09 03 2026 إلى 15 03 2026'],
  ['thisMonth', new Date(2028, 1, 10), '01 02 2028 إلى 29 02 2028'],
  ['yesterday', new Date(2026, 2, 1), '28 02 2026 إلى 28 02 2026'],
  ['custom', new Date(2026, 2, 1), 'كل الفترات'],
] as const)('the period %s on %s', (preset, now, label) =>
  expect(periodLabel(filtersForPreset(preset, clearedFilters, now))).toBe(label),
)

describe('orders', () => {
  const orders = records(
    { id: 'a', paymentStatus: 'PAID', cityName: 'عدن', total: 5, createdAt: '2026-03-07T23:59:59.500' },
    { id: 'b', paymentStatus: 'UNPAID', total: 7, createdAt: '2025-03-07T10:00', customer: { phone: '770123456' } },
    { id: 'c', status: 'DELIVERED', store: { name: 'مُحَمـد', governorate: 'محافظة عدن' } },
  )

  test.each([
    [{ status: 'مدفوع' }, 'a'],
    [{ status: 'unpaid' }, 'b'],
    [{ city: 'عدن' }, 'ac'],
    [{ query: '٧٧٠١٢٣' }, 'b'],
    [{ query: 'محمد', city: ' ' }, 'c'],
    [{ dateFrom: new Date(2026, 2, 7, 12), dateTo: new Date(2026, 2, 7) }, 'ac'],
  ])('filtered by %j', (filters, ids) =>
    expect(
      reportOf({ orders }, filters)
        .orders?.map(row => row.id)
        .join(''),
    ).toBe(ids),
  )

  test('stand in for missing revenue days, year by year and in time order', () =>
    expect(dailyRevenueTrend(reportOf({ orders })).points).toEqual([
      { label: '3-7', value: 7 },
      { label: '3-7', value: 5 },
    ]))

  test('offer each place once', () =>
    expect(
      reportFilterOptions({ orders, stores: records({ city: ' عـدن ' }, { city: 'Aden' }, { city: 'aden' }) }).cities,
    ).toEqual(['Aden', 'عـدن', 'محافظة عدن']))
})

test('a governorate finds what lies in its cities, and a store counts wherever it has a branch', () => {
  const branches = [{ city: 'المكلا', governorate: 'حضرموت' }]
  const stores = records({ city: 'صنعاء', governorate: 'أمانة العاصمة', branches }, { governorate: 'مأرب' })
  const users = records({ city: 'صنعاء' }, { city: 'عدن' })
  const found = ['أمانة العاصمة', 'حضرموت', 'المكلا', 'مأرب', 'عدن'].map(city => {
    const report = reportOf({ stores, users }, { city })
    return [report.providers?.length, report.users?.length]
  })
  expect(found).toEqual([
    [1, 1],
    [1, 0],
    [1, 0],
    [1, 0],
    [0, 1],
  ])
})

test('waiting orders and what was sold are no subscriptions, and a name does not outweigh a type', () => {
  const sales = { monthlyRevenue: 900, annualRevenue: 900, platformProfit: 900 }
  const { figures } = reportOf({
    enterpriseAnalytics: { total: 40, orders: { pending: 12, balance: 900, sales } },
    subscriptions: [],
    stores: records({ type: 'STORE', name: 'مركز الصيانة' }, { name: 'ورشة النور' }),
  })
  expect(figures).toMatchObject({
    totalSubscriptions: 0,
    pendingSubscriptions: 0,
    subscriptionCollectedRevenue: 0,
    subscriptionMonthlyRevenue: 0,
    subscriptionYearlyRevenue: 0,
    stores: 1,
    workshops: 1,
  })
})

test('without an overview the subscriptions are counted', () => {
  const inDays = (count: number) => new Date(Date.now() + count * 86_400_000).toISOString()
  const subscriptions = [
    { status: 'ACTIVE', amount: 15000, revenue_amount: 12000, starts_at: inDays(0), ends_at: inDays(9) },
    { status: 'ACTIVE', amount: 100, ends_at: inDays(-1) },
    { status: 'REJECTED', amount: 7 },
    { status: 'UNDER_REVIEW', amount: 7 },
  ].map(MerchantSubscriptionModel.fromMap)
  expect(reportOf({ subscriptions, expiringSubscriptions: [] }).figures).toMatchObject({
    activeSubscriptions: 1,
    pendingSubscriptions: 1,
    expiringSubscriptions: 1,
    subscriptionMonthlyRevenue: 12000,
    subscriptionCollectedRevenue: 12100,
  })
})

test("without the server's total all accounts at hand are counted, and a cut list is told as one", () => {
  const users = records(...Array.from({ length: 300 }, (_, at) => ({ city: at ? 'صنعاء' : 'عدن' })))
  const rows = exportRows(reportOf({ users }, { city: 'عدن' }), false)
  expect(rows.find(row => row[1] === 'Total users')).toContain('300+')
})

test('what could not be read is no zero in an export, which says that it is incomplete', () => {
  const report = buildReport({ auditLogs: [] }, clearedFilters, { warnings: ['stores'] })
  const [, warning, ...rows] = exportRows(report, false)
  expect(warning).toContain('Incomplete report')
  expect(rows.filter(row => row[2] !== 'N/A').map(row => row[1])).toEqual([
    'Admin Events',
    'Audit records',
    'Period',
    'Generated',
  ])
  const { blocks } = managementReportPdf(report, 'سارة')
  expect(blocks[0]).toMatchObject({ tone: 'warning' })
  expect(JSON.stringify(blocks)).not.toContain('0 متجر')
})
