import { expect, people, signInAs, test } from '../market'
import { link, sendDocument, soon, subscribe } from './applying'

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
