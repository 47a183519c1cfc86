import type { Page } from '@playwright/test'
import { expect, people, signInAs, test } from '../market'

const phone = `+967${people.customer}`
const bellOf = (page: Page) => page.getByRole('group', { name: 'التنبيهات الذكية' })

test('a notification arrives live, the bell leads to it and it to its order', async ({ page, control }) => {
  await signInAs(page, people.customer, '/marketplace/my-orders')
  const unread = bellOf(page).getByText(/عدد الإشعارات/)
  const before = Number((await unread.textContent())?.replace(/\D/g, ''))

  await control({ notify: { phone, title: 'وصل طلبك', category: 'ORDER', data: { order_id: 7088 } } })
  // Sooner than a poll could bring it.
  await expect(unread).toHaveText(`عدد الإشعارات ${before + 1}`, { timeout: 8000 })
  await bellOf(page).getByRole('link', { name: 'الإشعارات' }).click()
  await page.getByRole('button', { name: 'وصل طلبك، غير مقروء' }).dblclick()
  await expect(page).toHaveURL(/my-orders\/detail\/7088$/)
  await expect(unread).toHaveText(`عدد الإشعارات ${before}`)

  await page.goBack()
  await control({ failAfterWrite: { path: '/notifications/*', method: 'DELETE', status: 504 } })
  await page.getByRole('button', { name: 'أرشفة وصل طلبك' }).click()
  await control({ notify: { phone, title: 'خبر ثانٍ' } })
  await expect(page.getByText('خبر ثانٍ')).toBeVisible()
  await expect(page.getByText('وصل طلبك')).toHaveCount(0)
  await expect(page.getByText(/قد تكون العملية تمت/)).toHaveCount(0)
  await page.getByRole('button', { name: 'تحديد الكل كمقروء' }).click()
  await expect(unread).toHaveCount(0)
})

test('a further page that fails is asked for again only by the person', async ({ page, control }) => {
  await control({ longLists: {} })
  let asked = 0
  await page.route(/notifications\/my.*cursor/, route =>
    ++asked === 1 ? route.fulfill({ status: 400, json: {} }) : route.fallback(),
  )
  await signInAs(page, people.customer, '/customer/notifications')
  await expect(bellOf(page).getByText(/عدد الإشعارات/)).toBeAttached()
  const retry = page.getByRole('button', { name: 'إعادة المحاولة' })
  await expect(async () => {
    await page.keyboard.press('End')
    await expect(retry).toBeVisible({ timeout: 1000 })
  }).toPass()
  expect(asked).toBe(1)
  await retry.click()
  await expect(retry).toHaveCount(0)
  await expect.poll(() => asked).toBeGreaterThan(1)
})

test('saving the preferences leaves the rest of the settings as they are now', async ({ page, api }) => {
  await signInAs(page, people.customer, '/settings/notifications')
  await expect(page.getByRole('switch', { name: /إشعارات الجهاز/ })).toBeDisabled()
  await page.getByRole('switch', { name: /العروض والكوبونات/ }).check()
  const choose = (time: string) =>
    page.getByRole('group', { name: time }).getByRole('button', { name: 'اختيار الوقت' }).click()
  await choose('البداية')
  await page.getByRole('dialog').getByRole('button', { name: 'اختيار' }).click()
  await choose('النهاية')
  await page.keyboard.press('Escape')
  await api(people.customer, 'PUT /me/settings', { showPhoneToMerchants: false })
  await page.getByRole('button', { name: 'حفظ الإعدادات' }).click()
  await expect(page.getByText('تم حفظ إعدادات الإشعارات.')).toBeVisible()
  expect(await api(people.customer, 'GET /me/settings')).toMatchObject({
    settings: {
      promotions: true,
      quietHoursStart: '22:00',
      quietHoursEnd: null,
      showPhoneToMerchants: false,
      pushEnabled: true,
    },
  })
})
