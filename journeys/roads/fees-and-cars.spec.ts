import { expect, people, signInAs, test } from '../market'
import { clickTheOnly } from '../waiting'

test('an administrator changes a delivery fee and adds a car model; a customer and the audit log see both', async ({
  page,
  asPerson,
  control,
}) => {
  test.slow()
  await signInAs(page, people.administrator, '/admin/locations')
  const sheet = page.getByRole('dialog')
  const save = sheet.getByRole('button', { name: 'حفظ' })

  // Disabling a governorate takes its cities with it, so one stray tap is not enough.
  await page.getByRole('button', { name: 'تعطيل' }).first().click()
  await sheet.getByRole('button', { name: 'إلغاء' }).click()

  await page.getByRole('tab', { name: 'الرسوم' }).click()
  await page.getByPlaceholder('بحث ذكي بالاسم أو الكود').fill('أمانة')
  await clickTheOnly(page.getByRole('button', { name: 'تعديل' }))
  await expect(sheet).toHaveAccessibleName('رسوم توصيل صنعاء')
  await expect(sheet.getByLabel('أقصى مدة')).toHaveValue('2')
  await sheet.getByLabel('رسوم التوصيل بالريال اليمني').fill('')
  await save.click()
  await expect(sheet).toContainText('أدخل الرسوم، أو 0 للتوصيل المجاني')
  await sheet.getByLabel('رسوم التوصيل بالريال اليمني').fill('٨٥٠')
  await save.click()
  await expect(sheet).toHaveCount(0)
  await expect(page.getByText('850 YER')).toBeVisible()

  await page.goto('/admin/vehicle-catalog')
  await page.getByRole('tab', { name: 'الموديلات' }).click()
  await page.getByRole('button', { name: 'إضافة موديل' }).click()
  await save.click()
  await expect(sheet).toContainText('اختر الشركة واكتب اسم الموديل.')
  await sheet.getByLabel('اسم الموديل بالعربية').fill('فورتشنر')
  await control({ failAfterWrite: { path: '/admin/vehicle-catalog/models', status: 504 } })
  await save.click()
  await expect(page.getByText('تمت إضافة الموديل.')).toBeVisible()

  const customer = await asPerson(people.customer, '/customer/addresses')
  await expect(customer.getByText(/850/).first()).toBeVisible()
  await customer.goto('/vehicles/add')
  await customer.getByRole('button', { name: 'شركة المركبة' }).click()
  await customer.getByRole('dialog').getByRole('button', { name: 'تويوتا' }).click()
  await expect(customer.getByRole('dialog').getByRole('button', { name: 'فورتشنر' })).toHaveCount(1)

  await page.goto('/admin/audit-logs')
  await expect(page.getByText(/عدّل رسوم التوصيل/).first()).toBeVisible()
  await expect(page.getByText(/أضاف موديل سيارة/).first()).toBeVisible()
})
