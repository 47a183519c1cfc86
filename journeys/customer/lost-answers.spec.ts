import type { Page } from '@playwright/test'
import { button, labelled } from '../controls'
import { expect, people, signInAs, test } from '../market'

const confirmNow = (page: Page) => button(page, 'تأكيد الحفظ الآن')

test('a top-up that lost its answer and its page is asked for once, and leaves an empty field', async ({
  page,
  control,
}) => {
  await signInAs(page, people.customer, '/customer/wallet')
  const sent: unknown[] = []
  page.on('request', request => {
    if (request.url().endsWith('/topups')) sent.push([request.headers()['idempotency-key'], request.postData()])
  })
  const amount = page.getByLabel('مبلغ الشحن')
  await control({ failAfterWrite: { path: '/wallet/me/topups', status: 504 } })
  await amount.fill('٥٠٠٠')
  await button(page, 'طلب شحن المحفظة').dblclick()
  await expect(confirmNow(page)).toBeVisible()
  await page.reload()
  await confirmNow(page).click()
  await expect(page.getByText('تم إرسال طلب الشحن للمراجعة')).toBeVisible()
  await expect(amount).toHaveValue('')
  expect(sent).toEqual([sent[0], sent[0]])
})

test('a booking keeps its slot over midnight, and is one after a lost answer and a reload', async ({
  page,
  control,
  api,
}) => {
  const bookings = async () => (await api<unknown[]>(people.customer, 'GET /customer/workshop-appointments')).length
  const before = await bookings()
  await page.clock.install()
  await signInAs(page, people.customer, '/customer/workshops/org-21')
  await page.getByRole('link', { name: 'حجز موعد' }).first().click()
  await labelled(page, 'الخدمة').selectOption({ label: 'فحص كمبيوتر' })
  await page
    .getByRole('button', { name: /^10:30 •/ })
    .nth(1)
    .click()
  await page.clock.fastForward('24:00:00')
  await labelled(page, 'وصف المشكلة').fill('لمبة المحرك مضاءة')
  await expect(page.locator('[aria-pressed=true]')).toContainText('10:30')

  // While the list can be read, the app finds out by itself what became of it.
  const list = '**/customer/workshop-appointments'
  await page.route(list, route => (route.request().method() === 'GET' ? route.abort() : route.fallback()))
  await control({ failAfterWrite: { path: '/customer/workshop-appointments', status: 504 } })
  await button(page, 'تأكيد الحجز').click()
  await page.clock.runFor(5000)
  await expect(confirmNow(page)).toBeVisible()
  await page.unroute(list)
  await page.reload()
  await confirmNow(page).click()
  await expect(page.getByRole('heading', { name: 'بيانات الحجز' })).toBeVisible()
  expect(await bookings()).toBe(before + 1)
})

test('a proof of payment is a file that its reviewer can open', async ({ page, control }) => {
  await control({ selfWalking: { on: false } })
  await signInAs(page, people.customer, '/orders/7099/payment')
  await button(page, 'اختيار').first().click()
  for (const link of ['صورتي', 'https://pictures.example/receipt.png']) {
    await page.getByLabel('رابط صورة/ملف إثبات التحويل').fill(link)
    await button(page, 'رفع الإثبات').click()
    await expect(page.getByText('اختر ملف السند من جهازك')).toBeVisible()
  }
})
