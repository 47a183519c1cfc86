import type { Page } from '@playwright/test'
import { button, messages } from '../controls'
import { download, pdfPages, xlsRows } from '../downloads'
import { expect, people, signInAs, test } from '../market'
import { holdRequests } from '../waiting'

test('a report and an invoice are exported and read back', async ({ page, api }) => {
  await signInAs(page, people.workshopOwner, '/workshop/reports')
  await page.getByLabel('الفرع', { exact: true }).selectOption({ label: 'ورشة الستين' })
  const report = await api<{ revenue: number }>(people.workshopOwner, 'GET /workshop/reports?branchId=211')
  await expect(page.getByLabel('الإيرادات', { exact: true })).toContainText(String(report.revenue))

  await button(page, 'تصدير').click()
  const sheet = await download(button(page, 'تصدير Excel'))
  expect(sheet.name).toMatch(/^workshop-report-\d{4}-\d\d-\d\d\.xls$/)
  expect(xlsRows(sheet.bytes)).toContainEqual(['الإيرادات', String(report.revenue)])
  expect(new TextDecoder().decode(sheet.bytes)).toMatch(/الورشة: .+<\/p>\n<p>الفرع: ورشة الستين</)
  await button(page, 'تصدير').click()
  const pdf = await download(button(page, 'تصدير PDF'))
  expect((await pdfPages(pdf.bytes)).join(' ')).toContain(String(report.revenue))

  await page.goto('/workshop/finance')
  await page.getByRole('searchbox').fill('INV-W٥٠٨')
  await expect(page.getByText('النتائج: 1', { exact: true })).toBeVisible()
  await button(page, 'INV-W508').click()
  const invoice = await download(button(page, 'تحميل PDF'))
  const { items } = await api<{ items: { grandTotal: number }[] }>(people.workshopOwner, 'GET /workshop/finance?q=W508')
  expect(invoice.name).toBe('workshop-invoice-INV-W508.pdf')
  const [text] = await pdfPages(invoice.bytes)
  expect(text).toContain('INV-W508')
  expect(text).toContain('لصيانة السيارات')
  expect(text).not.toMatch(/ISSUED|\dT\d/)
  expect(text).toContain(`${items[0]?.grandTotal} YER`)
})

test('an invoice that is paid in part says what is left, as soon as that is known, on screen as in its file', async ({
  page,
  api,
}) => {
  const order = '/workshop/maintenance-orders/509' as const
  type Repair = { payments: [{ amount: number }] }
  const { payments } = await api<Repair>(people.workshopOwner, `GET ${order}`)
  await signInAs(page, people.workshopOwner, '/workshop/finance')
  // The record names its order by its code.
  const release = await holdRequests(page, /workshop\/maintenance-orders\/[^/]+$/)
  await button(page, 'INV-W509').click()
  await expect(page.getByRole('dialog')).toContainText(/المحصل\s*—/)
  const saving = download(button(page, 'تحميل PDF'))
  await expect(page.getByRole('button', { name: 'تحميل PDF', exact: true })).toHaveAttribute('aria-busy', 'true')
  release()
  const [text = ''] = await pdfPages((await saving).bytes)
  await expect(page.getByRole('dialog')).toContainText(new RegExp(`المحصل\\D*${payments[0].amount} YER`))
  const left = /المتبقي\D*([\d.]+ YER)/.exec(await page.getByRole('dialog').innerText())?.[1]
  expect(text).toContain(`${payments[0].amount} YER`)
  expect(text).toContain(`${left}`)
})

test('a sum of tens of millions is read in one line on a small phone', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 })
  await page.route('**/api/v1/workshop/finance*', async route => {
    const response = await route.fetch()
    const { data } = await response.json()
    const summary = { ...data.summary, collected: 69_775_000, outstanding: 14_525_000 }
    await route.fulfill({ response, json: { data: { ...data, summary } } })
  })
  await signInAs(page, people.workshopOwner, '/workshop/finance')
  for (const sum of ['69775000', '14525000']) {
    const lines = await page.getByText(sum).evaluate(({ firstChild }, { length }) => {
      const digits = new Range()
      digits.setStart(firstChild as Text, 0)
      digits.setEnd(firstChild as Text, length)
      return digits.getClientRects().length
    }, sum)
    expect(lines).toBe(1)
  }
})

test('a customer and the workshop chat, and a message whose reply fails arrives once', async ({
  page,
  asPerson,
  control,
}) => {
  async function say(speaker: Page, text: string) {
    await speaker.getByRole('textbox').fill(text)
    await button(speaker, 'إرسال').click()
  }
  const customer = await asPerson(people.customer, '/customer/chat?chatId=409')
  await signInAs(page, people.workshopOwner, '/workshop/chats')
  await page.getByRole('link', { name: 'صوت في الفرامل الأمامية' }).click()
  await expect(messages(page)).toContainText('أسمع صفير عند الفرملة')

  await control({ failAfterWrite: { path: '/workshop/chats/*/messages', status: 504 } })
  await page.getByRole('textbox').fill('تفضل الساعة التاسعة')
  await page.getByRole('textbox').press('Control+Enter')
  const answer = messages(page).getByRole('listitem').filter({ hasText: 'تفضل الساعة التاسعة' })
  await expect(answer.getByRole('img', { name: 'أُرسلت' })).toBeVisible()
  await expect(messages(customer).getByText('تفضل الساعة التاسعة')).toHaveCount(1)

  await say(customer, 'تمام، شكرًا')
  await expect(messages(page)).toContainText('تمام، شكرًا')
  await button(page, 'الحالة: مفتوحة').click()
  await button(page, 'تم الحل').click()
  await expect(button(page, 'الحالة: تم الحل')).toBeVisible()
})

test('a stock transfer whose reply is lost moves once', async ({ page, api, control }) => {
  type Stock = { items: { name: string; branchId: string; availableQuantity: number }[] }
  const { name } = await api<{ name: string }>(people.workshopOwner, 'GET /workshop/inventory/1')
  await signInAs(page, people.workshopOwner, '/workshop/inventory')
  await button(page, 'المزيد').first().click()
  await button(page, 'تحويل فرع').click()
  const form = page.getByRole('dialog', { name: 'تحويل مخزون بين الفروع' })
  await form.getByLabel('الفرع المستلم').selectOption({ index: 1 })
  await form.getByLabel('الكمية').fill('١١')
  await button(form, 'تحويل').click()
  await expect(form.getByRole('alert')).toContainText('لا تكفي')

  await form.getByLabel('الكمية').fill('٣')
  await control({ loseReply: { path: '/workshop/inventory/*/transfer' } })
  await button(form, 'تحويل').click()
  await expect(form).toBeHidden()
  await expect(page.getByText('متاح 7')).toBeVisible()
  const { items } = await api<Stock>(people.workshopOwner, 'GET /workshop/inventory')
  expect(items.filter(item => item.name === name)).toMatchObject([
    { branchId: '212', availableQuantity: 3 },
    { branchId: '211', availableQuantity: 9 },
  ])

  await button(page, name).click({ position: { x: 20, y: 20 } })
  await button(page, 'كل الحركات').click()
  await expect(page.getByRole('dialog').getByText('الرصيد: 12 ← 9')).toHaveCount(1)
})

test('parts are issued to a maintenance order', async ({ page, api }) => {
  await signInAs(page, people.workshopOwner, '/workshop/inventory')
  await button(page, 'صرف لأمر').first().click()
  await page
    .getByLabel('أمر الصيانة', { exact: true })
    .selectOption({ label: 'تويوتا كورولا 2015 • قيد التشخيص • MO-501' })
  await page.getByLabel('الكمية').fill('2')
  await button(page, 'حفظ الحركة').click()
  await expect(page.getByText('متاح 8')).toBeVisible()
  expect(await api(people.workshopOwner, 'GET /workshop/maintenance-orders/501')).toMatchObject({
    compatibilityJson: { partsUsage: [{ type: 'ISSUE', quantity: 2 }] },
  })
})
