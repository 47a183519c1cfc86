import { expect, people, signInAs, test } from '../market'

test("an administrator's new coupon works in the checkout, and stops when paused", async ({ page, asPerson }) => {
  await signInAs(page, people.administrator, '/admin/coupons')
  await page.getByRole('button', { name: 'إضافة كوبون' }).click()
  const editor = page.getByRole('dialog')
  await editor.getByLabel('كود الكوبون').fill('winter 15')
  await editor.getByLabel('عنوان الكوبون').fill('خصم الشتاء')
  await editor.getByLabel('نسبة الخصم').fill('15')
  await editor.getByLabel('عدد الاستخدامات').fill('1O0')
  await editor.getByRole('button', { name: 'حفظ الكوبون' }).click()
  await expect(editor.getByText('أدخل رقمًا صحيحًا')).toBeVisible()
  await page.screenshot({ path: '/tmp/acc-editor.png' })
  await editor.getByLabel('عدد الاستخدامات').fill('١٠٠')
  await editor.getByRole('button', { name: 'حفظ الكوبون' }).click()
  const row = page.getByRole('group', { name: 'WINTER15' })
  await expect(row).toContainText('0 / 100')

  const customer = await asPerson(people.customer, '/marketplace/cart')
  await customer.getByRole('button', { name: 'إتمام الطلب' }).click()
  const total = customer.getByRole('group', { name: 'إجمالي الطلب' }).locator('dd').last()
  const full = (await total.textContent()) ?? ''
  await customer.getByRole('link', { name: 'اختيار من كوبوناتي' }).click()
  await customer.getByRole('group', { name: 'WINTER15' }).getByRole('button', { name: 'استخدم الآن' }).click()
  await expect(customer.getByText('تم تطبيق كوبون WINTER15')).toBeVisible()
  await expect(total).not.toHaveText(full)

  await row.getByRole('button', { name: 'إيقاف' }).click()
  await expect(page.getByText('تم تحديث حالة الكوبون إلى متوقف')).toBeVisible()
  await customer.getByLabel('أوافق على شروط الشراء').check()
  await customer.getByRole('button', { name: /^تأكيد/ }).click()
  await expect(customer.getByText('هذا الكوبون غير مفعّل حاليًا').first()).toBeVisible()
  await expect(customer).toHaveURL('/marketplace/checkout-preview')
})
