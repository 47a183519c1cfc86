import { button, labelled } from '../controls'
import { csvRows, download, pdfPages, xlsRows } from '../downloads'
import { expect, people, signInAs, test, wide } from '../market'

test.use(wide)

const address = '/admin/management-reports'

test('a filtered report is exported in its three forms, and each says what the screen says', async ({ page }) => {
  await signInAs(page, people.administrator, address)
  await button(page, 'مسح').click()
  await expect(page.getByText('الفترة: كل الفترات')).toBeVisible()
  await expect(labelled(page, 'المتاجر المسجلة')).toContainText(/\d/)
  const allStores = await labelled(page, 'المتاجر المسجلة').innerText()
  await page.getByLabel('بحث إداري').fill('عدن')
  await expect(labelled(page, 'المتاجر المسجلة')).not.toHaveText(allStores, { useInnerText: true })

  const csv = await download(button(page, 'CSV'))
  expect(csv.name).toMatch(/^brintova-management-report-\d{8}-\d{4}\.csv$/)
  await expect(page.getByText('تم تصدير التقرير بنجاح')).toBeVisible()
  const rows = csvRows(csv.bytes)
  expect(rows.slice(22).map(row => row.slice(1, 3))).toEqual([
    ['الفترة', 'كل الفترات'],
    ['البحث', 'عدن'],
    ['تاريخ الإنشاء', expect.stringMatching(/^\d\d \d\d \d{4} \d\d \d\d$/)],
  ])
  expect(xlsRows((await download(button(page, 'Excel'))).bytes)).toEqual(rows)

  const pdf = (await pdfPages((await download(button(page, 'تصدير PDF'))).bytes)).join(' ')
  expect(pdf).toContain('عدن')
  for (const [, label = '', value = ''] of rows.slice(1, 11)) {
    await expect(labelled(page, label).getByText(value, { exact: true })).toBeVisible()
    expect(pdf.split(' ')).toContain(value.split(' ')[0])
  }

  await page.getByRole('tab', { name: 'سجل الإدارة' }).click()
  await button(page, 'التاريخ').click()
  const dates = page.locator('tbody td:last-child')
  const firstPage = await dates.allInnerTexts()
  await button(page, 'الصفحة التالية').click()
  await expect(page.getByText('الصفحة 2 من')).toBeVisible()
  const times = [...firstPage, ...(await dates.allInnerTexts())].map(text =>
    text.replace(/(\d+) (\d+) (\d+)/, '$3$2$1'),
  )
  expect(times).toEqual([...times].sort())
})

test('a report without one of its sources says so, on screen and in its file', async ({ page, control }) => {
  await control({ fail: { path: '/admin/stores', times: 99 } })
  await signInAs(page, people.administrator, address)
  await expect(page.getByText('بعض مصادر البيانات لم ترجع نتيجة')).toBeVisible()
  await expect(labelled(page, 'المتاجر المسجلة')).toContainText('غير متاح')
  const [, warning, balance = []] = csvRows((await download(button(page, 'CSV'))).bytes)
  expect(warning).toContain('التقرير غير مكتمل')

  await control({ fail: { path: '/admin/*', times: 99 } })
  await button(page, 'تحديث').click()
  await expect(page.getByText('بعض مصادر البيانات لم ترجع نتيجة')).toBeHidden()
  await expect(button(page, 'إعادة المحاولة')).toBeVisible()
  await expect(labelled(page, 'رصيد المنصة')).toContainText(balance[2] ?? 'a balance')

  await page.reload()
  await button(page, 'CSV').click()
  await expect(page.getByText('تعذر تصدير التقرير')).toBeVisible()
})
