import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { holdRequests } from '../waiting'

test('a merchant whom the office has entered on the basic plan adds a first branch, and sells a first part', async ({
  page,
  api,
}) => {
  test.slow()
  const phone = '770555123'
  const plans = await api<{ id: string; code: string }[]>(people.administrator, 'GET /subscriptions/plans')
  await api(people.administrator, 'POST /admin/users', {
    ...{ phone, displayName: 'إبراهيم الدبعي', roleCodes: ['merchant'], accountKind: 'MERCHANT' },
    ...{ organizationName: 'قطع الدبعي', planId: plans.find(one => one.code === 'MERCHANT_BASIC_MONTHLY')?.id },
  })
  const queue = await api<{ id: string; organization_name: string }[]>(people.administrator, 'GET /admin/verifications')
  const request = queue.find(one => one.organization_name === 'قطع الدبعي')
  await api(people.administrator, `POST /admin/verifications/${request?.id}/approve`, {})

  await signInAs(page, phone, '/merchant/hub')
  await expect(page.getByRole('link', { name: 'إضافة فرع' })).toBeVisible()
  await page.goto('/merchant/listings/create')
  await page.getByLabel('اسم المنتج').fill('مضخة ماء')
  // On a slow line the page that leads there stays for a while. A form on it would take what is typed away with it.
  const letNextPageCome = await holdRequests(page, /provider-branch-page/)
  const citiesCome = page.waitForResponse(/locations\/cities/)
  await page.getByRole('link', { name: 'إضافة فرع' }).click()
  await expect(page).toHaveURL('/provider-onboarding/branch')
  await citiesCome
  await page.waitForTimeout(300)
  await expect(page.getByLabel('اسم الفرع')).toHaveCount(0)
  letNextPageCome()
  await page.getByLabel('اسم الفرع').fill('الحوبان')
  await page.getByLabel('المدينة').selectOption({ label: 'تعز' })
  await page.getByLabel('العنوان').fill('جولة القصر')
  await page.getByLabel('جوال الفرع').fill('٧٧٠٥٥٥١٢٣')
  await button(page, 'حفظ ومتابعة').click()

  await expect(page).toHaveURL('/merchant/listings/create')
  await expect(page.getByLabel('اسم المنتج')).toHaveValue('مضخة ماء')
  await page.getByLabel('الفئة').selectOption({ index: 2 })
  await page.getByLabel('الفرع *').selectOption({ label: 'الحوبان' })
  await page.getByLabel('السعر (ر.ي)').fill('12500')
  await page.getByLabel('الكمية المتوفرة').fill('9')
  const buffer = await page.screenshot()
  const chooser = page.waitForEvent('filechooser')
  await button(page, 'من المعرض').click()
  await (await chooser).setFiles({ name: 'pump.png', mimeType: 'image/png', buffer })
  await expect(page.getByText('تم اختيار صورة رئيسية واحدة')).toBeVisible()
  await button(page, 'إرسال للنشر').click()
  await expect(page.getByRole('link', { name: 'المنتج مضخة ماء - منشور الآن' })).toBeVisible()
  await page.goto('/merchant/hub')
  await expect(page.getByRole('link', { name: 'إضافة حساب دفع' })).toBeVisible()
  await expect(page.getByRole('link', { name: 'إضافة فرع' })).toHaveCount(0)
})
