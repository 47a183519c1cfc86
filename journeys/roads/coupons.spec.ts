import { expect, people, signInAs, test } from '../market'

test("an administrator's new coupon works in the checkout, and stops when paused", async ({ page, asPerson }) => {
  await signInAs(page, people.administrator, '/admin/coupons')
  await page.getByRole('button', { name: 'إضافة كوبون' }).click()
  const editor = page.getByRole('dialog')
  await editor.getByLabel('كود الكوبون').fill('winter 15')
  await editor.getByLabel('عنوان الكوبون').fill('خصم الشتاء')
  await editor.getByLabel('نسبة الخصم').fill('15')
  await editor.getByLabel('عدد الاستخدامات').fill('1O0')
  await editor.getByRole('button', { name: 'حفظ الكوبون' }).click()
  await expect(editor.getByText('أدخل رقمًا صحيحًا')).toBeVisible()
  await editor.getByLabel('عدد الاستخدامات').fill('١٠٠')
  const end = editor.getByRole('group', { name: 'ينتهي في' }).locator('input').first()
  await end.pressSequentially('02')
  await editor.getByRole('button', { name: 'حفظ الكوبون' }).click()
  await expect(end).toBeFocused()
  await end.fill('2099-01-31')
  await editor.getByRole('button', { name: 'حفظ الكوبون' }).click()
  const list = page.getByRole('region', { name: 'الكوبونات' })
  await expect(list).toContainText(/^WINTER15.*0 \/ 100/)

  const customer = await asPerson(people.customer, '/marketplace/cart')
  await customer.getByRole('button', { name: 'إتمام الطلب' }).click()
  const total = customer.getByRole('group', { name: 'إجمالي الطلب' }).locator('dd').last()
  const full = (await total.textContent()) ?? ''
  await customer.getByRole('link', { name: 'اختيار من كوبوناتي' }).click()
  await customer.getByRole('group', { name: 'WINTER15' }).getByRole('button', { name: 'استخدم الآن' }).click()
  await expect(customer.getByText('تم تطبيق كوبون WINTER15')).toBeVisible()
  await expect(total).not.toHaveText(full)

  await list.getByRole('button', { name: 'إيقاف' }).first().click()
  await page.getByRole('dialog', { name: 'إيقاف WINTER15' }).getByRole('button', { name: 'إيقاف' }).click()
  await expect(page.getByText('تم تحديث حالة الكوبون إلى متوقف')).toBeVisible()
  await customer.getByLabel('أوافق على شروط الشراء').check()
  await customer.getByRole('button', { name: /^تأكيد/ }).click()
  await expect(customer.getByText('هذا الكوبون غير مفعّل حاليًا').first()).toBeVisible()
  await expect(customer).toHaveURL('/marketplace/checkout-preview')
})

test('a campaign is made with an end, and sent', async ({ page, api }) => {
  await signInAs(page, people.administrator, '/admin/coupons')
  await page.getByRole('tab', { name: 'الحملات' }).click()
  await page.getByRole('button', { name: 'إضافة حملة' }).click()
  await page.getByLabel('اسم الحملة').fill('حملة الشتاء')
  await page.getByLabel('عنوان الرسالة').fill('جهّز سيارتك')
  await page.getByLabel('نص الرسالة').fill('خصم على البطاريات')
  await page.getByRole('group', { name: 'تنتهي في' }).locator('input').fill('2099-01-31')
  await page.getByRole('button', { name: 'حفظ الحملة' }).click()
  await expect(page.getByRole('region', { name: 'الحملات' })).toContainText(/^حملة الشتاء/)
  await page.getByRole('button', { name: 'إرسال الحملة' }).first().click()
  await page.getByRole('dialog').getByRole('button', { name: 'إرسال', exact: true }).click()
  await expect(page.getByText('تم إرسال الحملة للعملاء المستهدفين')).toBeVisible()
  const [made] = await api<object[]>(people.administrator, 'GET /retention/campaigns/manage')
  expect(made).toMatchObject({ status: 'SENT', endsAt: '2099-01-31T23:59:00' })
})

test('free delivery warns on a fetched order, is good once, and costs a return nothing', async ({
  page,
  api,
  control,
}) => {
  const coupon = { code: 'FREE', titleAr: 'توصيل', discountType: 'FREE_DELIVERY', discountValue: 0 }
  expect(await api(people.administrator, 'POST /loyalty/coupons', coupon)).toMatchObject({ perUserLimit: 1 })
  await control({ selfWalking: { on: false } })
  await signInAs(page, people.customer, '/marketplace/cart')
  await page.getByRole('button', { name: 'إتمام الطلب' }).click()
  await page.getByLabel('كود الخصم').fill('FREE')
  await page.getByLabel('كود الخصم').press('Enter')
  await expect(page.getByText('هذا الكوبون لا يخصم شيئًا')).toBeVisible()
  await page.getByRole('radio', { name: 'توصيل للعنوان' }).check()
  await expect(page.getByText('تفاصيل حساب التوصيل')).toBeVisible()
  await expect(page.getByText('هذا الكوبون لا يخصم شيئًا')).toBeHidden()

  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  await expect(page.getByText('لتدفع من محفظة برنتوفا')).toBeVisible()
  await page.getByRole('radio', { name: 'الدفع عند الاستلام' }).check()
  await page.getByLabel('أوافق على شروط الشراء').check()
  await page.getByRole('button', { name: /^تأكيد/ }).click()
  await expect(page.getByRole('button', { name: 'الدفع من محفظة برنتوفا الآن' })).toBeVisible()

  const id = Number(page.url().split('/').at(-1))
  await control({ order: { id, to: 'COMPLETED' } })
  const { totalAmount } = await api(people.customer, `GET /orders/${id}/return-options`)
  const made = await api(people.customer, `POST /orders/${id}/return-request`, { reason: 'القطعة تالفة' })
  expect(made.amount).toBe(totalAmount)
})
