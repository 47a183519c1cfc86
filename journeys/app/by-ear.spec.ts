import type { Page } from '@playwright/test'
import { expect, people, signInAs, test, wide } from '../market'

const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })

test('whoever does not see the screen hears a question whole, and in a dialog what was refused', async ({ page }) => {
  await signInAs(page, people.customer, '/customer/vehicles')
  await page.getByRole('button', { name: 'خيارات تويوتا كورولا 1.6 بترول' }).press('Enter')
  await page.getByRole('button', { name: 'حذف' }).press('Enter')
  const question = dialog(page, 'حذف المركبة')
  await expect(question.getByRole('button', { name: 'إلغاء' })).toBeFocused()
  await expect(question).toHaveAccessibleDescription(/هل تريد حذف تويوتا كورولا.+حجوزاتها في الورشة \(2\)/)

  // An open dialog silences whatever lies outside it.
  await page.goto('/customer/addresses')
  await page.getByRole('button', { name: 'إضافة عنوان' }).press('Enter')
  await page.getByRole('button', { name: 'فتح الخريطة' }).press('Enter')
  const map = dialog(page, 'تحديد الموقع على الخريطة')
  await map.getByRole('button', { name: 'تحديد موقعي' }).press('Enter')
  await expect(map.getByRole('alert')).toContainText('الموقع')
})

test("equal buttons of a list say whose they are, and an order's page says its next step", async ({
  page,
  control,
}) => {
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const order = page.getByRole('group', { name: 'طلب BR-7097 للعميل' })
  await expect(order.getByRole('button', { name: 'مقبول' })).toBeVisible()
  await page.setViewportSize(wide.viewport)
  const row = page.getByRole('row').filter({ has: page.getByRole('rowheader', { name: 'BR-7097' }) })
  await expect(row.getByRole('button', { name: 'مقبول' })).toBeVisible()

  await control({ selfWalking: { on: false } })
  await signInAs(page, people.customer, '/marketplace/my-orders/detail/7094')
  const step = page.getByRole('status').filter({ hasText: 'الخطوة التالية' })
  await expect(step).toContainText('يبدأ المتجر تجهيز القطع')
  await control({ order: { id: 7094, to: 'PREPARING' } })
  await expect(step).toContainText('يجهز المتجر القطع ويغلفها')
})
