import { button } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'
import { fillStep, link, sendDocument, soon, subscribe } from '../provider/applying'

test('a merchant registers and subscribes, sends what is asked for, and the hub opens by itself', async ({
  page,
  asPerson,
  control,
}) => {
  test.setTimeout(150_000)
  await signInAs(page, people.customer, '/provider-onboarding/status')
  await link(page, 'بدء تسجيل تاجر أو ورشة').click()
  await button(page, 'اختيار ومتابعة').first().click()
  // The new account opens none of a customer's pages.
  await expect(page.getByRole('dialog')).toContainText('في محفظتك 25000 YER')
  await button(page, 'المتابعة بهذا الرقم').click()
  // Each step is saved, and its answer is lost.
  await control({ failAfterWrite: { path: '/organizations*', method: 'POST', status: 504, times: 5 } })
  await fillStep(page, { 'الاسم التجاري': 'قطع العنسي', 'الاسم القانوني': 'العنسي', 'رقم الجوال': '٧٧٠١٢٣٤٥٦' })
  await page.getByLabel('المدينة').selectOption({ label: 'تعز' })
  await fillStep(page, { 'اسم الفرع': 'الحوبان', العنوان: 'جولة القصر', 'جوال الفرع': '770123456' })
  await fillStep(page, { 'فئة النشاط التجاري': 'auto-parts', 'الحد الأدنى للطلب': '١٬٥٠٠' })
  await expect(page).toHaveURL(/bank-account/)

  // The app is closed half-way.
  await page.goto('/')
  await link(page, 'متابعة التسجيل').click()
  await fillStep(page, { 'اسم البنك': 'الكريمي', 'اسم صاحب الحساب': 'صالح', 'رقم الحساب': '300123' })
  await expect(page.getByRole('switch', { name: 'الجمعة' })).not.toBeChecked()
  await fillStep(page, {})
  await sendDocument(page, 'register.pdf')
  await expect(page).toHaveURL(/subscription/)
  await control({ failAfterWrite: { path: '/subscriptions/apply', status: 504 } })
  await subscribe(page)
  await expect(page.getByText('قيد مراجعة الإدارة كطلب واحد')).toBeVisible()

  const office = await asPerson(people.administrator, '/admin/verifications', wide)
  const row = office.getByRole('row', { name: /قطع العنسي/ })
  await button(row, 'المزيد').click()
  await office.getByRole('dialog').getByText('مستندات', { exact: true }).click()
  const note = office.getByLabel('ملاحظة الإدارة')
  await note.fill('أرفق عقد الإيجار')
  await expect(office.getByLabel('المستندات (2)')).toBeVisible()
  await office.waitForResponse(/admin\/verifications$/)
  await expect(note).toHaveValue('أرفق عقد الإيجار')
  await button(office, 'تأكيد القرار').click()
  await expect(row).toContainText('مطلوب مستندات')

  await expect(page.getByText('ملاحظة الإدارة: أرفق عقد الإيجار')).toBeVisible(soon)
  await link(page, 'مستندات التوثيق').click()
  await sendDocument(page, 'lease.pdf')
  await expect(page.getByText('قيد مراجعة الإدارة كطلب واحد')).toBeVisible()

  await expect(row).not.toContainText('مطلوب مستندات', soon)
  await button(row, 'التفاصيل').click()
  const details = office.getByRole('dialog')
  for (const name of [/register\.pdf/, /lease\.pdf/, /proof\.pdf/]) await expect(details.getByText(name)).toBeVisible()
  await button(details, 'اعتماد الحساب والاشتراك').click()
  await control({ failAfterWrite: { path: '/admin/verifications/*/approve', status: 504 } })
  await button(office, 'تأكيد القرار').dblclick()
  await expect(office.getByText('تم اعتماد الحساب والاشتراك المرتبط به')).toBeVisible()
  await expect(details).toHaveCount(0)
  await expect(button(row, 'تعليق')).toBeVisible()
  await expect(page).toHaveURL('/merchant/hub', soon)
  await expect(page.getByText(/^الباقة: /)).toBeVisible({ timeout: 3000 })
})
