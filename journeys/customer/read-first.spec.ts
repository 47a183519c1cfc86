import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'

test('whoever may have transferred money reads what becomes of it before the cart or the order goes', async ({
  page,
  control,
}) => {
  await control({ selfWalking: { on: false } })
  const question = page.getByRole('dialog')
  await signInAs(page, people.customer, '/marketplace/checkout-preview')
  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  await page.getByLabel('أوافق على شروط الشراء').check()
  await page.getByLabel('رقم العملية أو المرجع').fill('TX-7788')
  await page.getByRole('radio', { name: 'الدفع عند الاستلام' }).check()
  await expect(page.getByText('تدفع المبلغ نقدًا من جديد')).toBeVisible()
  await page.goto('/marketplace/cart')
  await button(page, 'تفريغ السلة').click()
  await expect(question).toContainText('سجّلت تحويلًا لهذه السلة')
  await button(question, 'إلغاء').click()
  await button(page, 'فتح القائمة').click()
  await button(page, 'تسجيل الخروج').click()
  await expect(page.getByRole('dialog', { name: 'تسجيل الخروج' })).toContainText('أدخلت بيانات تحويل')
  for (const [address, press] of [
    ['/security/sessions', 'إنهاء جميع الجلسات'],
    ['/customer/identity-security', 'إدارة'],
    ['/customer/identity-security', 'إنشاء كلمة مرور'],
  ] as const) {
    await page.goto(address)
    await button(page, press).first().click()
    await expect(question).toContainText('أدخلت بيانات تحويل')
  }

  await page.goto('/marketplace/my-orders/cancel/7099')
  await page.getByLabel('تفاصيل الإلغاء').fill('لم أعد أحتاجه')
  await page.getByLabel('أوافق على إلغاء').check()
  await button(page, 'تأكيد إلغاء الطلب').click()
  await expect(question).toContainText('إن كنت قد حوّلت المبلغ فاطلب من المتجر إعادته')
})

test('whoever cancels a visit reads that the technician is on his way', async ({ page, api }) => {
  const path = '/workshop/appointments/303'
  for (const [action, more] of [
    ['set-service-location', { serviceLocation: 'CUSTOMER_LOCATION' }],
    ['depart', {}],
  ] as const) {
    const { statusVersion } = await api(people.workshopOwner, `GET ${path}`)
    await api(people.workshopOwner, `POST ${path}/${action}`, { ...more, statusVersion })
  }
  await signInAs(page, people.customer, '/customer/workshop-appointments/303')
  await button(page, 'إلغاء الحجز').click()
  await expect(page.getByRole('dialog')).toContainText('الفني في الطريق إليك الآن')
})

test('a device is named before it is signed out, and credit before the account goes', async ({ page }) => {
  const question = page.getByRole('dialog')
  await signInAs(page, people.customer, '/security/sessions')
  await button(page, 'إنهاء الجلسات الأخرى').click()
  await expect(question).toContainText('سيخرج من حسابك: هاتف المحل')

  await page.goto('/customer/settings')
  await button(page, 'إنهاء').last().click()
  await expect(question).toContainText('هاتف المحل')
  await button(page, 'إلغاء').click()
  await expect(button(page, 'إنهاء')).toHaveCount(2)

  await page.goto('/customer/account-deletion')
  await page.getByLabel('اكتب: حذف الحساب').fill('حذف الحساب')
  await page.getByLabel('رمز التحقق').fill('1234')
  await page.getByLabel('أقر بأن').check()
  await button(page, 'تأكيد حذف الحساب').click()
  await expect(question).toContainText(/في محفظتك \W*25000 YER.*640 نقطة/)
})
