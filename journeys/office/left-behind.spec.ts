import type { JsonMap } from '@/core/read/read'
import { button, openTab, row } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'

test.use(wide)

test('whoever leaves a deletion of many over a dead line deletes nothing afterwards', async ({ page, api }) => {
  test.slow()
  const products = () => api<JsonMap[]>(people.administrator, 'GET /admin/products')
  await signInAs(page, people.administrator, '/admin/orders')
  await page.getByRole('searchbox').fill('فلتر زيت')
  const remove = page.getByRole('button', { name: /^حذف حسب الفلترة/ })
  await expect(remove).toHaveText(/\(\d{1,2}\)/)
  // Four are deleted at a time, so some have not begun when the line dies.
  expect(Number(/\d+/.exec(await remove.innerText()))).toBeGreaterThan(4)
  const before = await products()
  const tried: string[] = []
  await page.route('**/admin/products/*', route => {
    if (route.request().method() !== 'DELETE') return route.fallback()
    tried.push(route.request().url())
    return route.abort()
  })
  await remove.click()
  await button(page, 'حذف المطابق فقط').click()
  await expect(page.getByText('فراجع قائمة المنتجات قبل أن تعيد المحاولة')).toBeVisible()
  await button(page, 'الخروج دون انتظار').click()
  const { length } = tried
  await page.unrouteAll()
  // Longer than any pause before a next try.
  await page.waitForTimeout(12_000)
  expect(length).toBeGreaterThan(0)
  expect(await products()).toEqual(before)
  await expect(remove).toBeEnabled()
})

test("a city's fee that never arrived waits in its sheet, also for whoever has left", async ({
  page,
  control,
  api,
}) => {
  test.slow()
  const aden = async () =>
    (await api<JsonMap[]>(people.administrator, 'GET /locations/admin/cities')).find(one => one.nameAr === 'عدن')
  await signInAs(page, people.administrator, '/admin/locations')
  await openTab(page, 'المدن')
  const sheet = page.getByRole('dialog')
  const edit = async (nameEn: string, fee: string) => {
    await button(row(page, 'عدن').first(), 'تعديل').click()
    await sheet.getByLabel('الاسم بالإنجليزية').fill(nameEn)
    await sheet.getByLabel('رسوم التوصيل الافتراضية').fill(fee)
    await button(sheet, 'حفظ').click()
  }
  const path = '/locations/admin/cities/*/delivery-fee'
  await control({ fail: { path, status: 422, body: { message: 'الرسوم مرتفعة' } } })
  await edit('Aden 1', '١٧٥٠')
  await expect(page.getByText('حُفظت المدينة، لكن تعذر حفظ رسومها: الرسوم مرتفعة')).toBeVisible()
  await expect(sheet.getByLabel('رسوم التوصيل بالريال اليمني')).toHaveValue('1750')
  await button(sheet, 'حفظ').click()
  await expect(sheet).toHaveCount(0)
  expect(await aden()).toMatchObject({ nameEn: 'Aden 1', deliveryFee: { deliveryFee: 1750 } })

  await control({ fail: { path, status: 504, times: 3 } })
  await edit('Aden 2', '1800')
  await button(page, 'الخروج دون انتظار').click()
  await expect(sheet).toHaveCount(0)
  await button(row(page, 'عدن').first(), 'الرسوم').click()
  await expect(sheet.getByLabel('رسوم التوصيل بالريال اليمني')).toHaveValue('1800')
  expect(await aden()).toMatchObject({ nameEn: 'Aden 2', deliveryFee: { deliveryFee: 1750 } })
})

test('a record that a colleague has deleted is said to be gone, and leaves the list', async ({ page, api }) => {
  const phone = '770555126'
  const gone = await api(people.administrator, 'POST /admin/users', { phone, displayName: 'هشام الوصابي' })
  await signInAs(page, people.administrator, '/admin/users')
  await page.getByRole('searchbox').fill(phone)
  await button(row(page, phone), 'تعديل').click()
  await page.getByLabel('الاسم الكامل').fill('اسم مصحح')
  await api(people.administrator, `DELETE /admin/users/${gone.id}`)
  await button(page, 'حفظ').click()
  await expect(page.getByRole('alert')).toContainText('المستخدم غير موجود')
  await button(page.getByRole('dialog'), 'إلغاء').click()
  await button(page, 'تجاهل').click()
  await expect(row(page, phone)).toHaveCount(0)
})
