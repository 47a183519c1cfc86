import { button, labelled } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'

const path = '/organization/branches-employees'

test('a warehouse adds a branch, and closes and reopens it', async ({ page }) => {
  await signInAs(page, people.warehouse)
  await page.getByRole('main').getByRole('link', { name: 'الفروع والموظفون' }).click()
  await button(page, 'إضافة فرع').click()

  const form = page.getByRole('dialog', { name: 'فرع جديد' })
  await form.getByLabel('اسم الفرع الجديد').fill('مخزن عدن')
  await form.getByLabel('العنوان').fill('خط الحوبان')
  await button(form, 'إضافة فرع').click()
  await expect(form.getByText('اختر المدينة', { exact: true })).toBeVisible()

  // The server refuses the name, and the form keeps what was typed.
  await form.getByLabel('المدينة').selectOption({ label: 'تعز' })
  await button(form, 'إضافة فرع').click()
  await expect(form.getByRole('alert')).toContainText('يوجد فرع بهذا الاسم بالفعل')
  await form.getByLabel('اسم الفرع الجديد').fill('مخزن تعز')
  await button(form, 'إضافة فرع').click()

  const branch = labelled(page, 'مخزن تعز')
  await expect(branch).toContainText('تعز - خط الحوبان')
  await button(branch, 'إغلاق').click()
  await button(page, 'إغلاق الفرع').click()
  await expect(branch).toContainText('مغلق مؤقتًا')
  await button(branch, 'إعادة فتح').click()
  await expect(branch).toContainText('نشط')
})

test('an invited employee signs in, until they are suspended', async ({ page, control, asPerson, api }) => {
  await signInAs(page, people.storeOwner, path)
  await button(page, 'إضافة موظف').click()
  const form = page.getByRole('dialog', { name: 'موظف جديد' })
  await form.getByLabel('اسم الموظف').fill('هشام الوصابي')
  await form.getByLabel('جوال الموظف').fill('٧٧٠٥٥٥١٢٣')
  await form.getByLabel('جميع الفروع').uncheck()
  await form.getByLabel('الفرع الرئيسي').uncheck()
  await form.getByLabel('فرع الحصبة').uncheck()

  await control({ failAfterWrite: { path: '/organizations/*/employees', method: 'POST' } })
  await button(form, 'إضافة موظف بصلاحيات مبدئية').click()
  await expect(form).toBeHidden()

  const employee = labelled(page, 'هشام الوصابي')
  await employee.scrollIntoViewIfNeeded()
  await expect(employee).toContainText('عرض المنتجات، عرض الطلبات')
  await expect(await asPerson('770555123')).toHaveURL(/\/merchant\//)
  expect(await api('770555123', 'GET /merchant/branches')).toMatchObject([{ name: 'فرع حدة' }])

  await button(employee, 'إيقاف').click()
  await button(page.getByRole('dialog'), 'إيقاف').click()
  await expect(employee).toContainText('موقوف')
  expect(await api('770555123', 'GET /organizations/me')).toEqual([])
})

test('a branch manager changes only their own branch and its people', async ({ page }) => {
  await signInAs(page, people.branchManager, path)
  await expect(button(labelled(page, 'فرع حدة'), 'إغلاق')).toBeVisible()
  await expect(labelled(page, 'الفرع الرئيسي')).toHaveCount(0)
  for (const name of ['وليد ناصر الآنسي', 'عادل مهيوب السامعي']) {
    await expect(labelled(page, name)).toBeVisible()
    await expect(labelled(page, name).getByRole('button')).toHaveCount(0)
  }

  await button(page, 'إضافة موظف').click()
  const form = page.getByRole('dialog', { name: 'موظف جديد' })
  await expect(form.getByLabel('فرع حدة')).toBeChecked()
  await expect(form.getByLabel('جميع الفروع')).toHaveCount(0)
  await expect(form.getByLabel('إدارة الإعدادات')).toHaveCount(0)
})

test.describe('on a wide screen', () => {
  test.use(wide)

  test('a failed load is tried again, and an employee is removed only after a yes', async ({ page, control }) => {
    await control({ fail: { path: '/organizations/*/employees', status: 500 } })
    await signInAs(page, people.storeOwner, path)
    await button(page, 'إعادة المحاولة').click()

    const row = page.getByRole('row', { name: 'مروان عبده القدسي' })
    const question = page.getByRole('dialog', { name: 'إزالة الموظف' })
    await button(row, 'إزالة').click()
    await button(question, 'إلغاء').click()
    await button(row, 'إزالة').click()
    await button(question, 'إزالة').click()
    await expect(page.getByText('تمت إزالة الموظف')).toBeVisible()
    await expect(row).toHaveCount(0)
  })
})
