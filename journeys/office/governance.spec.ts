import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'

test('an administrator rewords a text, a customer sees it, and the audit log has it', async ({ page, asPerson }) => {
  test.slow()
  await signInAs(page, people.administrator, '/admin/translations')
  await page.getByRole('searchbox').fill('settings.title')
  await expect(page.getByText('1 من 7 مفاتيح')).toBeVisible()
  await button(page, 'تعديل').click()
  const editor = page.getByRole('dialog', { name: 'تعديل مفتاح الترجمة' })
  await editor.getByLabel('النص العربي').fill('ضبط التطبيق')
  await button(editor, 'حفظ الترجمة').click()
  await expect(editor).toBeHidden()
  await expect(page.getByRole('main').getByText('ضبط التطبيق')).toBeVisible()

  const customer = await asPerson(people.customer, '/settings')
  await expect(customer.getByRole('heading', { name: 'ضبط التطبيق' })).toBeVisible()

  await page.goto('/admin/audit-logs')
  await page.getByRole('searchbox').fill('settings.title')
  await page
    .getByRole('button', { name: /فلا?تر|تصفية/ })
    .first()
    .click()
  await page.getByLabel('التاريخ').selectOption({ label: 'اليوم' })
  await page.getByLabel('نوع المستخدم').selectOption({ label: 'الإدارة' })
  await button(page, 'تطبيق الفلاتر').click()
  await expect(page.getByText('2 سجل', { exact: true })).toBeVisible()
  await page
    .getByRole('button', { name: /عدّل نص ترجمة/ })
    .first()
    .click()
  await expect(page.getByRole('dialog')).toContainText('PUT /admin/i18n/catalog/settings.title')
  await expect(page.getByRole('dialog')).toContainText('• إدارة')
})

test('a text set back to draft leaves the open app, and adding its key again overwrites nothing', async ({ page }) => {
  await signInAs(page, people.administrator, '/admin/translations')
  const editor = page.getByRole('dialog')
  const add = async () => {
    await button(page, 'إضافة مفتاح ترجمة').click()
    await editor.getByLabel('مفتاح الترجمة').fill('admin.i18n_catalog')
    await editor.getByLabel('النص العربي').fill('دفتر النصوص')
    await button(editor, 'حفظ الترجمة').click()
  }
  await add()
  await expect(page.getByRole('heading', { name: 'دفتر النصوص' })).toBeVisible()
  // The new text shows while the dialog still waits for the list, and would take what is typed now.
  await expect(editor).toBeHidden()
  await page.getByRole('searchbox').fill('i18n_catalog')
  await expect(page.getByText('1 من 8 مفاتيح')).toBeVisible()
  await button(page, 'تعديل').click()
  await editor.getByLabel('الحالة').selectOption({ label: 'مسودة' })
  await button(editor, 'حفظ الترجمة').click()
  await expect(page.getByRole('heading', { name: 'كتالوج الترجمة' })).toBeVisible()
  await add()
  await expect(editor).toContainText('هذا المفتاح موجود بالفعل')
})

test('an edited setting keeps the type of its value', async ({ page, api, control }) => {
  const stored = async (key: string) =>
    (await api<{ key: string; value: unknown }[]>(people.administrator, 'GET /admin/settings')).find(
      one => one.key === key,
    )
  const before = await stored('support.hours')
  await signInAs(page, people.administrator, '/admin/settings')
  await page.getByRole('tab', { name: 'النظام' }).click()
  const maintenance = page.getByRole('switch', { name: 'وضع الصيانة' })
  await maintenance.click()
  await button(page.getByRole('dialog'), 'إلغاء').click()
  await expect(maintenance).not.toBeChecked()
  // However slowly the list comes again, the switch stands where it was put.
  await control({ slow: { ms: 2000 } })
  await maintenance.click()
  await button(page.getByRole('dialog'), 'تفعيل').click()
  await expect(maintenance).toBeChecked({ timeout: 1000 })
  await expect(page.getByText('تمت العملية بنجاح')).toBeVisible()
  await expect(maintenance).toBeChecked({ timeout: 1 })
  await control({ slow: { ms: 0 } })

  await page.getByRole('searchbox').fill('support.hours')
  await expect(page.getByText('النتائج: 1')).toBeVisible()
  await button(page, 'تعديل').click()
  const form = page.getByRole('dialog', { name: 'تعديل الإعداد' })
  await form.getByLabel('الوصف').fill('دوام الدعم')
  await control({ failAfterWrite: { path: '/admin/settings/*', method: 'PUT' } })
  await button(form, 'حفظ').click()
  await expect(form).toBeHidden()
  expect(await stored('support.hours')).toEqual({ ...before, description: 'دوام الدعم' })

  // Adding a key that exists leads to its stored value.
  await button(page, 'إضافة إعداد').click()
  await page.getByLabel('مفتاح الإعداد').fill(' subscriptions.reminder_days ')
  await button(page, 'حفظ').click()
  await expect(form.getByLabel('القيمة')).toHaveValue('7')
  await form.getByLabel('القيمة').fill('عشرة')
  await button(form, 'حفظ').click()
  await expect(form.getByText('أدخل رقماً')).toBeVisible()
  await form.getByLabel('القيمة').fill('١٠')
  await button(form, 'حفظ').click()
  await expect(form).toBeHidden()
  expect(await stored('subscriptions.reminder_days')).toMatchObject({ value: 10 })
})
