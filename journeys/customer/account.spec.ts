import { code, expect, people, signIn, signInAs, test, wide } from '../market'

test('points become credit once though the reply is lost, and the credit pays an order', async ({
  page,
  control,
  api,
}) => {
  await signInAs(page, people.customer, '/customer/rewards')
  const redeem = page.getByRole('button', { name: 'تحويل إلى المحفظة' })
  await page.getByLabel('عدد النقاط').fill('641')
  await redeem.click()
  await expect(page.getByText('أدخل عدد نقاط صحيح ومتاح')).toBeVisible()

  await control({ loseReply: { path: '/loyalty/redeem-to-wallet' } })
  await page.getByLabel('عدد النقاط').fill('٣٠٠')
  await redeem.dblclick()
  await expect(page.getByText('تم تحويل النقاط إلى المحفظة')).toBeVisible()
  await expect(page.getByText('28000 YER')).toBeVisible()
  expect(await api(people.customer, 'GET /loyalty/me')).toEqual({ balance: 340 })

  await page.goto('/marketplace/payment-result/7099')
  const pay = page.getByRole('button', { name: 'الدفع من محفظة برنتوفا الآن' })
  await expect(page.getByText('رصيد محفظة برنتوفا: 28000 YER')).toBeVisible()
  await pay.click()
  await expect(pay).toHaveCount(0)

  await page.goto('/customer/wallet')
  await expect(page.getByText('دفع طلب BR-7099')).toBeVisible()
  await expect(page.getByText('22400 YER')).toBeVisible()
})

test('a request to delete the account says what holds it back, and is withdrawn with new proof', async ({
  page,
  control,
  api,
}) => {
  await signInAs(page, people.customer, '/customer/profile')
  await page.getByRole('link', { name: 'حذف الحساب' }).click()
  await page.getByLabel('سبب الحذف').fill('بعت السيارة')
  await page.getByLabel('رمز التحقق').fill('9999')
  await page.getByRole('link', { name: 'قراءة سياسة الخصوصية' }).click()
  await expect(page.getByText('الحذف والاحتفاظ')).toBeVisible()
  await page.goBack()
  await expect(page.getByLabel('رمز التحقق')).toHaveValue('')
  await page.getByLabel('اكتب: حذف الحساب').fill('حذف الحساب')
  await page.getByRole('button', { name: 'إرسال الرمز' }).click()
  await page.getByLabel('رمز التحقق').fill('١٢٣٤')
  await page.getByLabel('أقر بأن').check()
  await control({ loseReply: { path: '/me/delete-request' } })
  await page.getByRole('button', { name: 'تأكيد حذف الحساب' }).click()
  await page.getByRole('button', { name: 'متابعة الحذف' }).click()
  await expect(page.getByRole('dialog')).toContainText(/تنتهي فترة السماح في \W?\d{4}-\d\d-\d\d/)
  await page.getByRole('button', { name: 'حسنًا' }).click()
  await expect(page.getByText('يوجد طلب شراء لم يصل إلى حالة نهائية بعد.')).toBeVisible()
  // A month is left, and until then the request can be withdrawn.
  await expect(page.getByText('انتهت أو قاربت فترة السماح')).toHaveCount(0)
  await expect(page.getByLabel('رمز التحقق لإلغاء الطلب')).toHaveValue('')

  await page.goto('/customer/profile')
  await expect(page.getByText('السبب: بعت السيارة')).toBeVisible()
  await page.getByRole('link', { name: 'إدارة', exact: true }).click()
  await page.getByRole('button', { name: 'إرسال الرمز' }).click()
  await page.getByLabel('رمز التحقق لإلغاء الطلب').fill(code)
  await page.getByRole('button', { name: 'إلغاء طلب حذف الحساب' }).click()
  // The request never arrives, and the server has nothing to say when it is asked: that is no success.
  await control({ fail: { path: '/me/delete-request/cancel', status: 504 } })
  await control({ fail: { path: '/me/delete-request', method: 'GET', status: 200, body: {} } })
  await page.getByRole('button', { name: 'إلغاء الطلب', exact: true }).click()
  await page.getByRole('button', { name: /الآن$/ }).click()
  await expect(page.getByText('تم إلغاء طلب حذف الحساب بنجاح')).toBeVisible()
  expect(await api(people.customer, 'GET /me/delete-request')).toMatchObject({ deletion_scheduled_for: null })
  await expect(page.getByRole('button', { name: 'تأكيد حذف الحساب' })).toBeVisible()
})

test('a new e-mail and a new password each end at the sign-in page, with their word', async ({ page }) => {
  await signInAs(page, people.customer, '/customer/identity-security')
  const manageEmail = () => page.getByRole('button', { name: 'إدارة', exact: true }).last().click()
  await manageEmail()
  const dialog = page.getByRole('dialog')
  const email = dialog.getByLabel('البريد الإلكتروني')
  await email.fill('ahmed@example.com')
  await dialog.getByRole('button', { name: 'إرسال الرمز' }).click()
  await expect(dialog.getByLabel('رمز التحقق')).toBeVisible()
  // While its owner reads the code in another app, the phone may end this one.
  await page.reload()
  await manageEmail()
  await expect(email).toHaveValue('ahmed@example.com')
  await dialog.getByLabel('رمز التحقق').fill('0000')
  await dialog.getByRole('button', { name: 'تأكيد' }).click()
  await expect(dialog.getByText('رمز التحقق غير صحيح')).toBeVisible()
  await dialog.getByLabel('رمز التحقق').fill(code)
  await dialog.getByRole('button', { name: 'تأكيد' }).click()
  await expect(page.getByText('تم تحديث الهوية. سجل الدخول مرة أخرى لحماية الحساب')).toBeVisible()
  await expect(page).toHaveURL(/\/login/)
  await expect(dialog).toHaveCount(0)

  await signIn(page, people.customer)
  await page.goto('/customer/identity-security')
  await page.getByRole('button', { name: 'إنشاء كلمة مرور' }).click()
  await dialog.getByLabel('كلمة المرور الجديدة').fill('Sanaa2026')
  await dialog.getByLabel('تأكيد كلمة المرور').fill('Sanaa2026')
  await dialog.getByRole('button', { name: 'إرسال رمز التحقق' }).click()
  await dialog.getByLabel('رمز التحقق').fill(code)
  await dialog.getByRole('button', { name: 'حفظ' }).click()
  await expect(page.getByText('تم تغيير كلمة المرور. سجل الدخول مرة أخرى')).toBeVisible()
  await expect(page).toHaveURL(/\/login/)
  await expect(dialog).toHaveCount(0)
})

test('unsaved settings wait while the policy is read, and saving keeps what was changed elsewhere', async ({
  page,
  api,
}) => {
  await signInAs(page, people.customer, '/customer/settings')
  await page.getByRole('switch', { name: 'واتساب' }).check()
  await page.getByLabel('من', { exact: true }).fill('22:30')
  await page.getByRole('link', { name: 'سياسة الخصوصية' }).first().click()
  await page.getByRole('button', { name: 'أوافق على سياسة الخصوصية' }).click()
  await expect(page.getByText('تم قبول هذه النسخة')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('switch', { name: 'واتساب' })).toBeChecked()
  await api(people.customer, 'PUT /me/settings', { promotions: true })
  await page.getByRole('button', { name: 'حفظ الإعدادات' }).click()
  await expect(page.getByText('تم حفظ الإعدادات بنجاح')).toBeVisible()
  expect(await api(people.customer, 'GET /me/settings')).toMatchObject({
    settings: { whatsappEnabled: true, promotions: true, quietHoursStart: '22:30' },
  })
})

test('a new name shows in the menu at once', async ({ asPerson }) => {
  const page = await asPerson(people.customer, '/customer/profile', wide)
  await page.getByLabel('الاسم الكامل').fill('سالم الجديد')
  await page.getByRole('button', { name: 'حفظ التعديلات' }).click()
  await expect(page.getByRole('heading', { name: 'سالم الجديد' })).toBeVisible()
  await expect(page.getByText('أحمد سالم المقطري')).toHaveCount(0)
})
