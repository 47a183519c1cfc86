import type { JsonMap } from '@/core/read/read'
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { clickTheOnly } from '../waiting'

test.beforeEach(() => test.slow())

test("a product's price is edited and nothing else moves", async ({ page, api }) => {
  const products = () => api<JsonMap[]>(people.administrator, 'GET /admin/products')
  const before = await products()
  const paused = before.find(product => product.status === 'PAUSED') ?? {}

  await signInAs(page, people.administrator, '/admin/orders')
  await page.getByRole('searchbox').fill(`${paused.sku} موقوف`)
  await clickTheOnly(button(page, 'تعديل'))
  const form = page.getByRole('dialog')
  await form.getByLabel('السعر (ر.ي)').fill('١٤٩٩٩٫٦')
  await page.reload()
  await page.getByRole('searchbox').fill(`${paused.sku} موقوف`)
  await clickTheOnly(button(page, 'تعديل'))
  await expect(form).toContainText('هذه كتابتك السابقة')
  await button(form, 'حفظ التعديلات').click()
  await expect(page.getByText('تم تعديل المنتج بنجاح')).toBeVisible()
  await expect(page.getByText('14999.60')).toBeVisible()
  expect(await products()).toEqual(before.map(one => (one === paused ? { ...one, unitPrice: 14999.6 } : one)))
})

test('a product is added for a provider, and deleted by the filter that finds it, though the answer is lost', async ({
  page,
  api,
  control,
}) => {
  const products = () => api<JsonMap[]>(people.administrator, 'GET /admin/products')
  const before = await products()
  await signInAs(page, people.administrator, '/admin/orders')
  await button(page, 'إضافة منتج').click()
  const form = page.getByRole('dialog')
  await form.getByLabel('اسم المنتج').fill('مظلة تجريبية')
  await form.getByLabel('السعر (ر.ي)').fill('900')
  await form.getByText('اختيار المزود بفلترة ذكية').click()
  await form.getByLabel('بحث سريع عن مزود').press('Enter')
  await form.getByLabel('نوع المزود').selectOption({ label: 'ورش' })
  await form.getByLabel('المتجر / الورشة').selectOption({ index: 2 })
  await button(form, 'إضافة المنتج').click()
  await expect(form).toBeHidden()
  expect((await products())[0]).toMatchObject({ title: 'مظلة تجريبية', organizationType: 'WORKSHOP' })

  await button(page, 'تصفية النتائج').click()
  await page.getByLabel('نوع المزود').selectOption({ label: 'ورش' })
  await button(page, 'تطبيق').click()
  await page.getByRole('searchbox').fill('مظله')
  await button(page.getByRole('main'), 'المزيد').click()
  await page.getByRole('dialog').getByText('حذف حسب الفلترة (1)').click()
  await control({ failAfterWrite: { path: '/admin/products/*', method: 'DELETE', status: 504 } })
  await button(page, 'حذف المطابق فقط').click()
  await expect(page.getByText('تم حذف 1 منتج مطابق للفلاتر')).toBeVisible()
  expect(await products()).toEqual(before)
})

test('a double tap advances an order by one step', async ({ page, api, control }) => {
  await control({ selfWalking: { on: false } })
  const order = () => api(people.administrator, 'GET /admin/orders/7094')
  await signInAs(page, people.administrator, '/admin/orders')
  await page.getByRole('tab', { name: 'طلبات المنتجات' }).click()
  await page.getByRole('searchbox').fill(String((await order()).orderNumber))
  await clickTheOnly(page.getByRole('link', { name: 'تفاصيل', exact: true }))

  await button(page, 'قيد التجهيز').dblclick({ delay: 120 })
  await expect(button(page, 'جاهز للاستلام')).toBeEnabled()
  expect((await order()).status).toBe('PROCESSING')

  // The list is as it was left, knows the step, and proposes the next.
  await page.goBack()
  await button(page, 'تحديث الحالة').click()
  await button(page.getByRole('dialog'), 'تحديث الحالة').click()
  await expect(page.getByText('تم تحديث الطلب إلى جاهز للاستلام')).toBeVisible()
  await page.getByRole('link', { name: 'تفاصيل', exact: true }).click()
  await expect(button(page, 'تم التسليم')).toBeVisible()
})

test('2,000 stores keep the filter sheet light, and each can still be chosen', async ({ page, control }) => {
  await control({ longLists: {} })
  await signInAs(page, people.administrator, '/admin/orders')
  await expect(button(page, 'تعديل').first()).toBeVisible()
  await button(page, 'تصفية النتائج').click()
  const store = page.getByRole('dialog').getByLabel('المتجر / الورشة')
  await expect(store).toBeVisible()
  expect(await page.getByRole('dialog').locator('*').count()).toBeLessThan(500)

  await store.focus()
  await store.selectOption({ index: 1500 })
  const chosen = await store.locator('option:checked').textContent()
  await button(page, 'تطبيق').click()
  await button(page, 'تصفية النتائج').click()
  await expect(store.locator('option:checked')).toHaveText(chosen ?? '')
})
