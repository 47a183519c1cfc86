import { button, openTab } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'
import { soon } from '../provider/applying'
import { tapWhatFollows } from '../tapping'

interface Standing {
  subscription: { plan_code: string; allowed_modules: string[]; limits: object; review_note: string }
}

test("a plan's price is changed and its subscribers keep their modules", async ({ page, control, api }) => {
  const subscription = async () => (await api<Standing>(people.basicStore, 'GET /merchant/subscription')).subscription
  const before = await subscription()

  // Without the server's catalogue the editor falls back on its own, whose codes are others.
  await control({ fail: { path: '/admin/subscriptions/features', times: 9 } })
  await signInAs(page, people.administrator, '/admin/subscriptions')
  await page.getByRole('tab', { name: 'الباقات' }).click()
  const plan = page.getByLabel('الباقة الأساسية الشهرية (متجر)', { exact: true })
  await button(plan, 'تعديل').click()

  const form = page.getByRole('dialog', { name: 'تعديل صلاحيات وميزات الباقة' })
  await form.getByLabel('السعر').fill('')
  await button(form, 'حفظ وتفعيل صلاحيات الباقة').click()
  await expect(form.getByText('أدخل سعر الباقة')).toBeVisible()
  await form.getByLabel('السعر').fill('٧٥٠٠')
  await form.getByLabel('حد المنتجات').fill('50')
  await expect(form.getByRole('status')).toContainText('يسري عليهم تغيير الميزات والحدود فور الحفظ')
  await form.getByLabel('حد المنتجات').fill('100')
  await button(form, 'حفظ وتفعيل صلاحيات الباقة').click()

  await expect(plan).toContainText('7500 YER')
  expect(await subscription()).toEqual(before)
})

test('a new plan takes its code, name and features from its kind, and no code twice', async ({ page, api }) => {
  const plans = await api<Record<string, unknown>[]>(people.administrator, 'GET /admin/subscriptions/plans')
  const taken = plans.find(one => one.code === 'WORKSHOP_BASIC_YEARLY') ?? {}
  await api(people.administrator, `PATCH /admin/subscriptions/plans/${taken.id}`, {
    ...{ ...taken, code: 'OLD', nameAr: 'قديمة', targetType: 'WORKSHOP', billingPeriod: 'YEARLY' },
    ...{ priceAmount: 50_000, durationDays: 365, featureCodes: taken.feature_codes, status: 'ARCHIVED' },
  })
  await signInAs(page, people.administrator, '/admin/subscriptions')
  await openTab(page, 'الباقات')
  await button(page, 'إضافة باقة').click()
  const form = page.getByRole('dialog', { name: 'إضافة باقة اشتراك' })
  await form.getByLabel('نوع الحساب').selectOption({ label: 'ورشة' })
  await form.getByLabel('الدورية').selectOption({ label: 'سنوي' })
  await expect(form.getByLabel('كود الباقة')).toHaveValue('WORKSHOP_BASIC_YEARLY')
  await expect(form.getByLabel('اسم الباقة')).toHaveValue('باقة ورشة أساسية - سنوي')
  await expect(form.getByRole('checkbox', { name: 'خدمات وحجوزات الورشة' })).toBeChecked()

  await form.getByLabel('السعر').fill('45000')
  await form.getByLabel('كود الباقة').fill('workshop_pro_yearly')
  await button(form, 'حفظ وتفعيل صلاحيات الباقة').click()
  await expect(form.getByText('هذا الكود لباقة أخرى')).toBeVisible()
  await form.getByLabel('كود الباقة').fill('WORKSHOP_BASIC_YEARLY')
  await button(form, 'حفظ وتفعيل صلاحيات الباقة').click()
  await expect(page.getByText('تم حفظ الباقة')).toBeVisible()
})

test('a subscription is approved once although the reply is lost', async ({ page, control, api }) => {
  const revenue = async () =>
    Number((await api(people.administrator, 'GET /admin/subscriptions/overview')).platformSubscriptionRevenue)
  const before = await revenue()

  await signInAs(page, people.administrator, '/admin/subscriptions')
  await page.getByLabel('ملاحظة المراجعة').fill('وصلت الحوالة')
  await page.getByRole('tab', { name: 'ترقية/تجديد' }).click()
  await expect(page.getByLabel('ملاحظة المراجعة')).toHaveValue('وصلت الحوالة')

  await control({ loseReply: { path: '/admin/subscriptions/*/approve' } })
  await button(page, 'اعتماد الترقية').dblclick()
  await expect(page.getByText('لا توجد طلبات ترقية أو تجديد تحتاج موافقة مستقلة حاليًا.')).toBeVisible()
  await expect(page.getByText('قد تكون العملية تمت')).toHaveCount(0)

  expect(await revenue()).toBe(before + 14000)
  expect(await api(people.basicStore, 'GET /merchant/subscription')).toMatchObject({
    subscription: { plan_code: 'MERCHANT_ADVANCED_MONTHLY', review_note: 'وصلت الحوالة' },
  })
})

test('who may not move money reads the subscriptions, and neither decides one nor changes an account', async ({
  page,
}) => {
  await signInAs(page, people.paymentReviewer, '/admin/subscriptions')
  await openTab(page, 'ترقية/تجديد')
  await expect(button(page, 'معاينة السند')).toBeVisible()
  const writes = page.getByRole('main').getByRole('button', { name: /اعتماد|رفض|تعديل|إضافة|حفظ/ })
  await expect(writes).toHaveCount(0)
  for (const [tab, text] of [
    ['الباقات', 'الباقة الأساسية الشهرية'],
    ['حسابات المنصة', 'منصة برنتوفا'],
    ['السياسة', 'إعدادات حالية'],
  ] as const) {
    await openTab(page, tab)
    await expect(page.getByText(text).first()).toBeVisible()
    await expect(writes).toHaveCount(0)
  }
})

test('a renewal is read and rejected, and a second tap does not hit the next request', async ({ page, api }) => {
  const [account] = await api<{ id: number }[]>(people.expiredWorkshop, 'GET /subscriptions/platform-accounts')
  await api(people.expiredWorkshop, 'POST /subscriptions/apply', {
    planId: '7',
    amount: 5000,
    paymentAccountId: account?.id,
    proofFileName: 'proof.pdf',
    proofMimeType: 'application/pdf',
    proofFileContentBase64: btoa('%PDF-1.4'),
  })
  await signInAs(page, people.administrator, '/admin/subscriptions')
  await page.getByRole('tab', { name: 'ترقية/تجديد' }).click()
  await button(page, 'معاينة السند').last().click()
  await expect(page.getByRole('dialog').getByRole('img').first()).toBeVisible()
  await page.keyboard.press('Escape')

  await page.getByLabel('ملاحظة المراجعة').first().fill('لم تصل الحوالة')
  await tapWhatFollows(page, 'رفض', () => button(page, 'رفض').first().click())
  await expect(page.getByText('تم رفض الاشتراك', { exact: true })).toBeVisible()
  expect(await api(people.expiredWorkshop, 'GET /merchant/subscription')).toMatchObject({
    subscription: { status: 'REJECTED', review_note: 'لم تصل الحوالة' },
  })
  expect((await api(people.basicStore, 'GET /merchant/subscription')).pending_upgrade).not.toBeNull()
})

test.describe('on a wide screen', () => {
  test.use(wide)

  test("the queue's rows stay in their places while a colleague decides one, until one refreshes", async ({
    page,
    api,
  }) => {
    await signInAs(page, people.administrator, '/admin/verifications')
    await page.getByRole('radio', { name: 'قيد المراجعة' }).or(button(page, 'قيد المراجعة')).click()
    const first = page.getByRole('row').nth(1)
    const text = await first.innerText()

    const queue = await api<{ id: string; organization_name: string }[]>(
      people.administrator,
      'GET /admin/verifications',
    )
    const request = queue.find(one => text.includes(one.organization_name))
    await api(people.administrator, `POST /admin/verifications/${request?.id}/reject`, { notes: 'ناقص' })
    await expect(first).toContainText('مرفوض', soon)
    await page.waitForResponse(/admin\/verifications$/)
    await expect(first).toContainText(request?.organization_name ?? '?')

    await button(page, 'تحديث').click()
    await expect(page.getByRole('row', { name: /مرفوض/ })).toHaveCount(0, soon)
  })

  test('an open approval learns that a colleague has asked for papers meanwhile', async ({ page, api }) => {
    await signInAs(page, people.administrator, '/admin/verifications')
    const first = page
      .getByRole('row')
      .filter({ has: button(page, 'اعتماد الحساب والاشتراك') })
      .first()
    const text = await first.innerText()
    await button(first, 'اعتماد الحساب والاشتراك').click()
    const sheet = page.getByRole('dialog')
    await expect(button(sheet, 'تأكيد القرار')).toBeEnabled()

    type Request = { id: string; organization_name: string }
    const queue = await api<Request[]>(people.administrator, 'GET /admin/verifications')
    const request = queue.find(one => text.includes(one.organization_name))
    await api(people.administrator, `POST /admin/verifications/${request?.id}/require-documents`, { notes: 'ناقص' })
    await expect(sheet.getByText('سبقك زميل إلى هذا الطلب')).toBeVisible(soon)
    await expect(button(sheet, 'تأكيد القرار')).toBeDisabled()
  })

  test('the control centre shows no zero for a failed source, and loads ahead once it is whole', async ({
    page,
    control,
  }) => {
    await control({ fail: { path: '/admin/stores' } })
    await signInAs(page, people.administrator, '/admin/control-center')
    const stores = page.getByLabel('المتاجر المسجلة', { exact: true })
    await expect(page.getByText('تعذر تحديث بعض البيانات: المتاجر والورش')).toBeVisible()
    await expect(stores).toContainText('...')

    const lastAhead = page.waitForResponse(/\/admin\/localization/)
    await button(page, 'إعادة المحاولة').click()
    await expect(stores).toContainText(/\d/)
    expect((await lastAhead).ok()).toBe(true)
  })
})
