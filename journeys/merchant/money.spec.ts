import { writeFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { button } from '../controls'
import { download, pdfPages, xlsRows } from '../downloads'
import { expect, people, signInAs, test } from '../market'

const figure = (page: Page, name: string) => page.getByRole('group', { name, exact: true })

test('a report and an invoice are exported and say what the pages say', async ({ page }, info) => {
  test.slow()
  await signInAs(page, people.storeOwner, '/merchant/reports')
  await page.getByText('فترة مخصصة').click()
  await button(page, 'تطبيق').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page.getByText(/^الفترة: /)).toContainText(new Date().getFullYear().toString())
  const sales = (await figure(page, 'إجمالي المبيعات').innerText()).replace(/\D/g, '')
  expect(Number(sales)).toBeGreaterThan(0)

  const sheet = await download(button(page, 'Excel'))
  expect(sheet.name).toMatch(/^overview-report-[\d-]{10}\.xls$/)
  expect(xlsRows(sheet.bytes)[1]).toEqual(['إجمالي المبيعات', `${sales}.0`])
  const net = (await figure(page, 'صافي مبيعات المتجر').innerText()).replace(/\D/g, '')
  const refunds = (await figure(page, 'المرتجعات').innerText()).replace(/\D/g, '')
  expect(Number(net)).toBe(Number(sales) - Number(refunds))
  expect(xlsRows(sheet.bytes)[2]).toEqual(['صافي مبيعات المتجر', `${net}.0`])
  const report = await download(button(page, 'PDF'))
  await writeFile(info.outputPath('report.pdf'), report.bytes)
  for (const sum of [sales, net]) expect((await pdfPages(report.bytes))[0]).toContain(sum)

  await page.goto('/merchant/invoices')
  await page.getByPlaceholder('بحث برقم الفاتورة').fill('INV-61')
  await page
    .getByRole('button', { name: 'الفاتورة' })
    .or(page.getByRole('button', { name: /^INV-61/ }))
    .first()
    .click()
  const details = page.getByRole('dialog')
  const total = (await details.locator('dd').last().innerText()).replace(/\D/g, '')
  const invoice = await download(button(details, 'تصدير PDF'))
  await writeFile(info.outputPath('invoice.pdf'), invoice.bytes)
  expect(invoice.name).toMatch(/^invoice_INV-61\d+\.pdf$/)
  const [text] = await pdfPages(invoice.bytes)
  expect(text).toContain(total)
  expect(text).toContain('النور')
})

test("a promotion's coupon is saved once after a lost reply, and works in the cart", async ({
  page,
  control,
  asPerson,
}) => {
  test.slow()
  await signInAs(page, people.storeOwner, '/merchant/promotions')
  await page.getByLabel('كود الخصم').fill(' eid750 ')
  await page.getByLabel('نوع الخصم').selectOption({ label: 'مبلغ ثابت' })
  await page.getByLabel('قيمة الخصم').fill('٧٥٠')
  await control({ failAfterWrite: { path: '/merchant/coupons', status: 504 } })
  await button(page, 'حفظ العرض').click()
  await expect(page.getByText('EID750', { exact: true })).toBeVisible()
  await button(page, 'حفظ العرض').click()
  await expect(page.getByLabel('كود الخصم')).toHaveValue('')
  await expect(page.getByText('EID750', { exact: true })).toHaveCount(1)

  const customer = await asPerson(people.customer, '/marketplace/cart')
  await customer.getByRole('button', { name: 'إتمام الطلب' }).click()
  const total = async () =>
    Number((await figure(customer, 'إجمالي الطلب').locator('dd').last().innerText()).replace(/\D/g, ''))
  const before = await total()
  await customer.getByLabel('كود الخصم').fill('EID750')
  await customer.getByLabel('كود الخصم').press('Enter')
  await expect.poll(total).toBe(before - 750)
})

test("a payment account is added once after a lost answer; neither a colleague's new number nor the right one is lost", async ({
  page,
  api,
  control,
}) => {
  test.slow()
  const path = '/merchant/payment-accounts'
  const stored = async () =>
    (await api<Record<string, unknown>[]>(people.storeOwner, `GET ${path}`)).filter(
      one => one.bank_name === 'بنك التجربة',
    )
  await signInAs(page, people.storeOwner, '/merchant/payments')
  await page.getByRole('tab', { name: 'حساباتي للعملاء' }).click()
  await button(page, 'إضافة حساب يظهر للعملاء').click()
  await page.getByLabel('اسم البنك/المحفظة').fill('بنك التجربة')
  await page.getByLabel('اسم صاحب الحساب').fill('عبدالله')
  const number = page.getByRole('textbox', { name: 'رقم الحساب/المحفظة' })
  await number.fill('٣٠٠١٢٣')
  await control({ failAfterWrite: { path, method: 'POST', status: 504 } })
  await button(page, 'حفظ الحساب').dblclick()
  const account = figure(page, 'بنك التجربة')
  await expect(account).toContainText('300123')
  expect(await stored()).toMatchObject([{ account_number: '300123' }])

  await button(account, 'تعديل').click()
  const [{ id } = {}] = await stored()
  await api(people.storeOwner, `PATCH ${path}/${id}`, { accountNumber: '300999' })
  await page.getByLabel('اسم صاحب الحساب').fill('عبدالله النهاري')
  await control({ fail: { path: `${path}/*`, method: 'PATCH', status: 504 } })
  await button(page, 'حفظ الحساب').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(account).toContainText('300999')
  expect(await stored()).toMatchObject([{ account_number: '300999', account_name: 'عبدالله النهاري' }])

  // Nobody knows what the server has after this, so the number that is put back must be sent again.
  await button(account, 'تعديل').click()
  await number.fill('111')
  await control({ failAfterWrite: { path: `${path}/*`, method: 'PATCH', status: 500, times: 2 } })
  await button(page, 'حفظ الحساب').click()
  await expect(page.getByRole('alert').filter({ hasText: 'قد تكون العملية تمت' })).toBeVisible()
  await number.fill('300999')
  await button(page, 'حفظ الحساب').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  expect(await stored()).toMatchObject([{ account_number: '300999' }])

  await button(account, 'حذف').click()
  await button(page.getByRole('dialog'), 'حذف').click()
  await expect(account).toBeHidden()
})

test('the count of receipts is the same under every filter', async ({ page }) => {
  await signInAs(page, people.storeOwner, '/merchant/payments')
  await page.getByRole('tab', { name: 'سندات العملاء' }).click()
  const receipts = page.getByLabel('أرقام المدفوعات')
  await expect(receipts).toContainText(/[1-9]/)
  const count = await receipts.innerText()
  await page.getByRole('button', { name: 'مؤكد', exact: true }).click()
  await expect(page.getByRole('button', { name: 'مؤكد', exact: true })).toHaveAttribute('aria-pressed', 'true')
  expect(await receipts.innerText()).toBe(count)
})
