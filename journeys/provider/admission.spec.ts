import type { Page } from '@playwright/test'
import { expect, people, signInAs, test } from '../market'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const link = (page: Page, name: string) => page.getByRole('main').getByRole('link', { name, exact: true })
const status = /\/provider-onboarding\/status/
/** The status page may be answered from the read cache for eight seconds. */
const soon = { timeout: 20_000 }

async function fillStep(page: Page, fields: Record<string, string>) {
  for (const [label, text] of Object.entries(fields)) await page.getByLabel(label, { exact: true }).fill(text)
  await button(page, 'حفظ ومتابعة').click()
}

async function chooseFile(page: Page, opener: string, name: string) {
  const choosing = page.waitForEvent('filechooser')
  await button(page, opener).click()
  await (await choosing).setFiles({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await expect(button(page, `إزالة ${name}`)).toBeVisible()
}

async function sendDocument(page: Page, name: string) {
  await button(page, 'رفع الملف الأول').click()
  await chooseFile(page, 'اختيار صورة أو PDF', name)
  await button(page, 'إرسال طلب التوثيق').click()
}

async function subscribe(page: Page) {
  await chooseFile(page, 'اختيار ملف', 'proof.pdf')
  await button(page, 'رفع السند وإرسال الاشتراك للمراجعة').click()
  await expect(page).toHaveURL(status)
}

test('a merchant registers and subscribes, sends what is asked for, and the hub opens by itself', async ({
  page,
  api,
  control,
}) => {
  test.setTimeout(150_000)
  await signInAs(page, people.customer, '/provider-onboarding/status')
  await link(page, 'بدء تسجيل تاجر أو ورشة').click()
  await button(page, 'اختيار ومتابعة').first().click()
  await fillStep(page, { 'الاسم التجاري': 'قطع العنسي', 'الاسم القانوني': 'العنسي', 'رقم الجوال': '٧٧٠١٢٣٤٥٦' })
  await page.getByLabel('المدينة').selectOption({ label: 'تعز' })
  await fillStep(page, { 'اسم الفرع': 'الحوبان', العنوان: 'جولة القصر', 'جوال الفرع': '770123456' })
  await fillStep(page, { 'فئة النشاط التجاري': 'auto-parts', 'الحد الأدنى للطلب': '١٬٥٠٠' })
  await expect(page).toHaveURL(/bank-account/)

  // The app is closed half-way.
  await page.goto('/')
  await link(page, 'متابعة التسجيل').click()
  await fillStep(page, { 'اسم البنك': 'الكريمي', 'اسم صاحب الحساب': 'صالح', 'رقم الحساب': '300123' })
  await expect(page.getByRole('switch', { name: 'الجمعة' })).not.toBeChecked()
  await fillStep(page, {})
  await sendDocument(page, 'register.pdf')
  await expect(page).toHaveURL(/subscription/)
  await control({ failAfterWrite: { path: '/subscriptions/apply', status: 504 } })
  await subscribe(page)
  await expect(page.getByText('قيد مراجعة الإدارة كطلب واحد')).toBeVisible()

  const queue = await api<{ id: string; organization_name: string }[]>(people.administrator, 'GET /admin/verifications')
  const id = queue.find(row => row.organization_name === 'قطع العنسي')?.id
  await api(people.administrator, `POST /admin/verifications/${id}/require-documents`, { notes: 'أرفق عقد الإيجار' })
  await expect(page.getByText('ملاحظة الإدارة: أرفق عقد الإيجار')).toBeVisible(soon)
  await link(page, 'مستندات التوثيق').click()
  await sendDocument(page, 'lease.pdf')
  await expect(page.getByText('قيد مراجعة الإدارة كطلب واحد')).toBeVisible()
  expect(await api(people.customer, `GET /verification-requests/${id}`)).toMatchObject({ documents_count: 2 })

  await api(people.administrator, `POST /admin/verifications/${id}/approve`, {})
  await expect(page).toHaveURL('/merchant/hub', soon)
})

test('a rejected workshop applies again', async ({ page, api }) => {
  test.slow()
  await signInAs(page, people.rejected, '/workshop/dashboard')
  await expect(page.getByText('صورة السجل التجاري غير واضحة')).toBeVisible()
  await link(page, 'مستندات التوثيق').click()
  await sendDocument(page, 'guarantee.pdf')
  await subscribe(page)

  const [request] = (await api<{ verification_requests: { id: string }[] }>(people.rejected, 'GET /organizations/42'))
    .verification_requests
  await api(people.administrator, `POST /admin/verifications/${request?.id}/approve`, {})
  await expect(page).toHaveURL('/workshop/dashboard', soon)
})

test('an expired workshop renews, and is not shut out while the proof waits', async ({ page }) => {
  await signInAs(page, people.expiredWorkshop, '/provider-onboarding/status')
  await link(page, 'الاشتراك في باقة الورشة وإرفاق السند').click()
  await subscribe(page)
  await expect(page.getByText('وسند اشتراكك قيد مراجعة الإدارة')).toBeVisible()
  await link(page, 'الدخول إلى لوحة الورشة').click()
  await expect(page).toHaveURL('/workshop/dashboard')
})

test('a warehouse goes on to its own hub, and a suspended store is shown whom to ask', async ({ page, asPerson }) => {
  await signInAs(page, people.warehouse, '/provider-onboarding/status')
  await expect(page).toHaveURL('/warehouse/hub')

  const suspended = await asPerson('733000043', '/merchant/hub')
  await expect(suspended.getByText('شكاوى متكررة من قطع غير مطابقة.')).toBeVisible()
  await link(suspended, 'تواصل مع الدعم').click()
  await expect(suspended.getByText('روابط واتساب', { exact: true })).toBeVisible()
})
