import { button } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'
import { chooseFile, clickTheOnly, neverAnswer } from '../waiting'
import { fillStep, link, sendDocument, soon, subscribe } from './applying'

test('a rejected workshop applies again, and need not pay again', async ({ page, api }) => {
  test.slow()
  await signInAs(page, people.rejected, '/workshop/dashboard')
  await expect(page.getByText('صورة السجل التجاري غير واضحة')).toBeVisible()
  async function readsNothingOfPaying() {
    await expect(page.getByText(/لا تحوّل المبلغ مرة أخرى/)).toBeVisible()
    await expect(link(page, 'الاشتراك في باقة الورشة وإرفاق السند')).toHaveCount(0)
    await page.goto('/provider-onboarding/subscription')
    await expect(page.getByText(/لا تحوّل المبلغ مرة أخرى/)).toBeVisible()
    await expect(page.getByText(/ارفع السند|رفع صورة أو PDF/)).toHaveCount(0)
  }
  await readsNothingOfPaying()
  await link(page, 'مستندات التوثيق').click()
  await sendDocument(page, 'guarantee.pdf')
  await expect(page).toHaveURL(/provider-onboarding\/status/)
  await expect(page.getByText(/لا تحتاج لإعادة الاشتراك/)).toBeVisible()
  await readsNothingOfPaying()
  await page.goto('/provider-onboarding/status')

  const [request] = (await api<{ verification_requests: { id: string }[] }>(people.rejected, 'GET /organizations/42'))
    .verification_requests
  await api(people.administrator, `POST /admin/verifications/${request?.id}/approve`, {})
  await expect(page).toHaveURL('/workshop/dashboard', soon)
})

test('an applicant whose money never came sends another receipt', async ({ page, asPerson, control }) => {
  const office = await asPerson(people.administrator, '/admin/verifications', wide)
  await button(office.getByRole('row', { name: /بشير ثابت الذبحاني/ }), 'المزيد').click()
  await office.getByRole('dialog').getByText('رفض', { exact: true }).click()
  await office.getByRole('switch', { name: /لم يصل مبلغ الاشتراك/ }).check()
  // The receipt is refused, and the decision is not taken: the office reads how far it came.
  await control({ fail: { path: '/admin/verifications/*/reject', status: 422, body: { message: 'الملاحظة قصيرة' } } })
  await button(office, 'تأكيد القرار').click()
  await expect(office.getByText('الملاحظة قصيرة')).toBeVisible()
  await expect(office.getByText('رُفض سند هذا الاشتراك')).toBeVisible()
  await button(office, 'تأكيد القرار').click()
  await expect(office.getByText('تم حفظ قرار المراجعة بنجاح')).toBeVisible()

  await signInAs(page, people.underReview, '/provider-onboarding/status')
  await link(page, 'الاشتراك في باقة التاجر وإرفاق السند').click()
  await expect(page.getByText('لم يصل المبلغ.')).toBeVisible()
  await subscribe(page)
  await expect(page).toHaveURL(/provider-onboarding\/status/)
})

test('an account that is approved without a plan is said to lack one, to the office and to its owner', async ({
  page,
  api,
  asPerson,
}) => {
  await api(people.administrator, 'POST /admin/subscriptions/sub-41/reject', { note: 'لم يصل المبلغ.' })
  const office = await asPerson(people.administrator, '/admin/verifications', wide)
  await button(office.getByRole('row', { name: /بشير ثابت الذبحاني/ }), 'اعتماد الحساب والاشتراك').click()
  await expect(office.getByLabel('ملاحظة الإدارة')).toHaveValue(/اختر باقة/)
  await button(office, 'تأكيد القرار').click()
  await expect(office.getByText('تم اعتماد الحساب دون باقة')).toBeVisible()

  await signInAs(page, people.underReview, '/provider-onboarding/status')
  await expect(page.getByText('حسابك معتمد، لكن لا يوجد اشتراك فعال')).toBeVisible()
})

test('a paper that is refused stays in the form, and the request is made once', async ({ page, api }) => {
  await signInAs(page, people.rejected, '/provider-onboarding/documents')
  for (const [opener, name] of [
    ['رفع الملف الأول', 'guarantee.pdf'],
    ['رفع الملف الثاني', 'bank.pdf'],
  ] as const) {
    await button(page, opener).click()
    const file = { name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
    await chooseFile(button(page, 'اختيار صورة أو PDF'), file)
  }
  await page.route('**/verification-requests/*/documents', async route => {
    const isBank = route.request().postDataJSON().documentType === 'BANK_PROOF'
    return isBank ? route.fulfill({ status: 422, json: { message: 'الملف غير مقروء' } }) : route.fallback()
  })
  await button(page, 'إرسال طلب التوثيق').click()
  await expect(page.getByText('فشل إرفاق بعض المستندات: الملف غير مقروء')).toBeVisible()
  await expect(button(page, 'رفع الملف الأول')).toBeVisible()

  await page.unroute('**/verification-requests/*/documents')
  await page.reload()
  await expect(page.getByText('bank.pdf')).toBeVisible()
  await button(page, 'إرسال طلب التوثيق').click()
  await expect(page).toHaveURL(/provider-onboarding\/status/)
  const { verification_requests: requests } = await api<{
    verification_requests: { documents: { file_name: string }[] }[]
  }>(people.rejected, 'GET /organizations/42')
  expect(requests.map(one => one.documents.map(paper => paper.file_name))).toEqual([
    ['guarantee.pdf', 'bank.pdf'],
    expect.anything(),
  ])
})

test('a registration goes on after a reload where each step had no answer yet', async ({ page, api }) => {
  test.slow()
  await signInAs(page, people.customer, '/provider-onboarding/type')
  await button(page, 'اختيار ومتابعة').first().click()
  await button(page, 'المتابعة بهذا الرقم').click()
  async function reloadWithoutAnswer(address: string, press: () => Promise<unknown>) {
    const { isThere } = await neverAnswer(page, address)
    await press()
    await isThere
    await page.reload()
    await page.unroute(address)
  }
  const names = { 'الاسم التجاري': 'قطع العنسي', 'الاسم القانوني': 'العنسي', 'رقم الجوال': '770123456' }
  await reloadWithoutAnswer('**/organizations', () => fillStep(page, names))
  await page.getByLabel('المدينة').selectOption({ label: 'تعز' })
  await fillStep(page, { 'اسم الفرع': 'الحوبان', العنوان: 'جولة القصر', 'جوال الفرع': '770123456' })
  const profile = { 'فئة النشاط التجاري': 'auto-parts', 'الحد الأدنى للطلب': '1500' }
  await reloadWithoutAnswer('**/merchant-profile', () => fillStep(page, profile))
  await expect(page).toHaveURL(/bank-account/)
  await page.goto('/provider-onboarding/documents')
  await reloadWithoutAnswer('**/verification-requests', () => sendDocument(page, 'register.pdf'))
  await expect(page.getByText('لم تُحفظ بعد')).toBeVisible()
  await button(page, 'إرسال طلب التوثيق').click()
  await expect(page).toHaveURL(/provider-onboarding\/subscription/)

  const [own] = await api<{ id: string }[]>(people.customer, 'GET /organizations/me')
  const detail = await api(people.customer, `GET /organizations/${own?.id}`)
  expect(detail).toMatchObject({ merchant_profile: { minOrderAmount: 1500 }, branches: [{}] })
  expect(detail.verification_requests).toMatchObject([{ documents: [{ file_name: 'register.pdf' }] }])
})

test('an expired workshop renews, and is not shut out while the proof waits', async ({ page }) => {
  await signInAs(page, people.expiredWorkshop, '/provider-onboarding/status')
  await link(page, 'الاشتراك في باقة الورشة وإرفاق السند').click()
  await subscribe(page)
  await expect(page.getByText('وسند اشتراكك قيد مراجعة الإدارة')).toBeVisible()
  await link(page, 'الدخول إلى لوحة الورشة').click()
  await expect(page).toHaveURL('/workshop/dashboard')
  await expect(page.getByText('لا يستطيع العملاء الحجز الآن')).toBeVisible()
})

test('a warehouse goes on to its own hub, and a suspended store is shown whom to ask', async ({ page, asPerson }) => {
  await signInAs(page, people.warehouse, '/provider-onboarding/status')
  await expect(page).toHaveURL('/warehouse/hub')

  const suspended = await asPerson('733000043', '/merchant/hub')
  await expect(suspended.getByText('شكاوى متكررة من قطع غير مطابقة.')).toBeVisible()
  await link(suspended, 'تواصل مع الدعم').click()
  await expect(suspended.getByRole('link', { name: '+967771000013' })).toHaveAttribute('href', 'tel:+967771000013')
})

test('a store that was suspended in the approval queue is switched on among the stores, and its owner returns', async ({
  page,
  api,
  asPerson,
}) => {
  const { verification_requests: requests } = await api<{ verification_requests: { id: string }[] }>(
    people.basicStore,
    'GET /organizations/12',
  )
  await api(people.administrator, `POST /admin/verifications/${requests[0]?.id}/suspend`, { notes: 'شكوى قيد الفحص' })
  await signInAs(page, people.basicStore, '/merchant/hub')
  await expect(page.getByText('ملاحظة الإدارة: شكوى قيد الفحص')).toBeVisible()
  await expect(page).toHaveURL(/provider-onboarding\/status/)

  const office = await asPerson(people.administrator, '/admin/stores', wide)
  await office.getByRole('searchbox').fill('711000006')
  await clickTheOnly(office.getByRole('main').getByRole('button', { name: 'المزيد' }))
  await office.getByRole('dialog').getByText('تفعيل', { exact: true }).click()
  await expect(office.getByText('تم تفعيل المتجر')).toBeVisible()
  await expect(page).toHaveURL('/merchant/hub', soon)
})

test('a large photograph is made small before it goes over a slow line, and sent again after a failure', async ({
  page,
  control,
}) => {
  // Twice a megabyte at 512 kbit/s.
  test.slow()
  await signInAs(page, people.rejected, '/provider-onboarding/documents')
  await expect(button(page, 'رفع الملف الأول')).toBeVisible()
  const photo = Buffer.from(await page.evaluate(takeLargePhoto), 'base64')
  expect(photo.length).toBeGreaterThan(4_000_000)

  const line = await page.context().newCDPSession(page)
  const speed = 512_000 / 8
  await line.send('Network.emulateNetworkConditions', {
    ...{ offline: false, latency: 150, downloadThroughput: speed, uploadThroughput: speed },
  })
  await control({ fail: { path: '/files', method: 'POST', status: 503 } })
  const sent = page.waitForRequest(request => request.method() === 'POST' && request.url().endsWith('/files'))
  await button(page, 'رفع الملف الأول').click()
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, 'اختيار صورة أو PDF').click()])
  await chooser.setFiles({ name: 'register.jpg', mimeType: 'image/jpeg', buffer: photo })
  expect((await sent).postDataJSON().fileSizeBytes).toBeLessThan(1_500_000)

  const failure = page.getByRole('dialog', { name: 'لم يكتمل رفع الملف' })
  await expect(failure).toContainText('register.jpg', { timeout: 40_000 })
  await button(failure, 'أعد المحاولة').click()
  await expect(button(page, 'إزالة register.jpg')).toBeVisible({ timeout: 40_000 })
})

/** Runs in the browser: a picture as detailed as a phone's, in base64. */
function takeLargePhoto() {
  const canvas = document.createElement('canvas')
  ;[canvas.width, canvas.height] = [4000, 3000]
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D
  for (let n = 0; n < 60_000; n++) {
    pen.fillStyle = `hsl(${(n * 47) % 360} 40% ${30 + (n % 50)}%)`
    pen.fillRect((n * 7919) % 4000, (n * 104_729) % 3000, 24, 9)
  }
  return canvas.toDataURL('image/jpeg', 1).replace(/^.*,/, '')
}
