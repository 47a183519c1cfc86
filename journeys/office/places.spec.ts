import { button, openTab, row } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'

test.use(wide)

test('a governorate that returns says how many of its places stay closed, and a fee is not emptied', async ({
  page,
}) => {
  await signInAs(page, people.administrator, '/admin/locations')
  const aden = row(page, 'عدن').first()
  const question = page.getByRole('dialog')
  await button(aden, 'تعطيل').click()
  await expect(question).toContainText(/سيتعطل معها: المدن \d+، المديريات \d+/)
  await button(question, 'متابعة').click()
  await expect(aden).toContainText('معطل')

  await button(aden, 'تفعيل').click()
  await expect(question).toContainText(/يبقى معطلاً بعد التفعيل: المدن \d+، المديريات \d+/)
  await button(question, 'تفعيل').click()
  await expect(aden).toContainText('نشط')
  await expect(aden).toContainText(/ما زال معطلاً: المدن \d+، المديريات \d+/)

  await openTab(page, 'المدن')
  await button(row(page, 'عدن').first(), 'تعديل').click()
  await question.getByLabel('رسوم التوصيل الافتراضية').fill('')
  await button(question, 'حفظ').click()
  await expect(question.getByText('أدخل الرسوم، أو 0 للتوصيل المجاني')).toBeVisible()
})

test("a city comes back under the governorate it was typed for, and a fee not over a colleague's", async ({
  page,
  api,
}) => {
  await signInAs(page, people.administrator, '/admin/locations')
  const governorate = page.getByRole('dialog').getByLabel('المحافظة')
  async function beginCity(filtered: string) {
    await openTab(page, 'المدن')
    await button(page, 'تصفية النتائج').click()
    await governorate.selectOption({ label: filtered })
    await page.getByRole('dialog').getByRole('button', { name: 'تطبيق' }).click()
    await button(page, 'إضافة مدينة').click()
  }
  await beginCity('أمانة العاصمة')
  const name = page.getByLabel('اسم المدينة بالعربية')
  await name.fill('الحسوة')
  await page.reload()
  await beginCity('عدن')
  await expect(name).toHaveValue('الحسوة')
  await expect(governorate.locator('option:checked')).toHaveText('أمانة العاصمة')

  await page.reload()
  const fee = page.getByLabel('رسوم التوصيل بالريال اليمني')
  const openFee = async () => {
    await openTab(page, 'المدن')
    await button(row(page, 'صنعاء').first(), 'الرسوم').click()
  }
  await openFee()
  await fee.fill('700')
  await page.reload()
  const cities = await api<{ id: number; nameAr: string }[]>(people.administrator, 'GET /locations/cities')
  const city = cities.find(one => one.nameAr === 'صنعاء')
  const terms = { deliveryFee: 2500, currency: 'YER', estimatedMinDays: 1, estimatedMaxDays: 3 }
  await api(people.administrator, `PUT /locations/admin/cities/${city?.id}/delivery-fee`, terms)
  await page.reload()
  await openFee()
  await expect(fee).toHaveValue('2500')
})
