import { expect, test } from 'vitest'
import { MerchantReportsRepository } from '@/data/merchant/reports/merchant-reports-repository'
import { signedInAs } from '@/data/sandbox.fixture'
import { reportDate } from './report-labels'
import { reportDocument } from './report-pdf'
import { buildReportExcel, reportRows } from './report-sheet'

const lastWeeks = { period: 'custom', dateFrom: new Date(Date.now() - 60 * 86_400_000), dateTo: new Date() } as const

test("spreadsheet and PDF say the small store's sums, and no stock where it could not be read", async () => {
  const { api, control } = await signedInAs('filterStoreOwner')
  await control({ fail: { path: '/merchant/inventory', status: 500, times: 9 } })
  const report = await new MerchantReportsRepository(api).getMerchantReport(lastWeeks)

  expect(Object.fromEntries(reportRows(report, 'profit'))).toMatchObject({
    'إجمالي المبيعات': '74900.0',
    'صافي مبيعات المتجر': '69500.0',
    المرتجعات: '5400.0',
    'نسبة الإكمال': '50.0 بالمئة',
  })
  expect(reportRows(report, 'inventory')[1]?.slice(-2)).toEqual(['', ''])

  const pdf = JSON.stringify(reportDocument(report, 'profit', { storeName: 'سبأ' }, new Date()))
  for (const text of [
    '74900 ريال يمني',
    '69500 ريال يمني',
    '["صافي المستحقات","69500"]',
    '5400 ريال يمني',
    '["قيمة المخزون","-"]',
    'تعذر تحميل: المخزون',
  ])
    expect(pdf).toContain(text)
})

test("a branch's exports name it and its days, and do not say that it had no orders when those could not be read", async () => {
  const { api, control } = await signedInAs('merchantOwner')
  await control({ fail: { path: '/merchant/orders', status: 500, times: 9 } })
  const report = await new MerchantReportsRepository(api).getMerchantReport({ ...lastWeeks, branchId: '112' })

  const subject = { storeName: 'النور', branchName: 'حدة' }
  const pdf = JSON.stringify(reportDocument(report, 'sales', subject, new Date()))
  expect(pdf).toContain('المتجر: النور - حدة')
  expect(pdf).not.toContain('لا توجد حالات')
  const sheet = new TextDecoder().decode(buildReportExcel(report, 'overview', subject))
  expect(sheet).toContain('المتجر: النور')
  expect(sheet).toContain('الفرع: حدة')
  expect(sheet).toContain(`الفترة: ${reportDate(lastWeeks.dateFrom)} - ${reportDate(lastWeeks.dateTo)}`)
})
