import type { Page } from '@playwright/test'
import { button, labelled } from '../controls'
import { expect, people, signInAs, test } from '../market'

const orderPath = (id: number) => `/workshop/maintenance-orders/${id}` as const
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })
const main = (page: Page) => page.getByRole('main')
/** The step that fills its row stands before all others. */
const firstStep = (page: Page) => labelled(page, 'الإجراءات المتاحة').getByRole('button').first()

async function writeEstimate(page: Page) {
  await button(page, 'نسخة تقدير جديدة').click()
  return dialog(page, 'إنشاء نسخة تقدير جديدة')
}

test('a draft beside a running repair waits for a yes, and a newer one takes its place', async ({ page, api }) => {
  const line = { lineType: 'LABOR', description: 'غسيل', quantity: 1 }
  const price = (unitPrice: number, statusVersion: unknown) =>
    api(people.workshopOwner, `POST ${orderPath(506)}/estimates`, {
      ...{ statusVersion, discountAmount: 0, taxAmount: 0, lines: [{ ...line, unitPrice }] },
    })
  const { statusVersion } = await api(people.workshopOwner, `GET ${orderPath(506)}`)
  await price(4500, (await price(4000, statusVersion)).statusVersion)

  await signInAs(page, people.workshopOwner, orderPath(506))
  await expect(firstStep(page)).toHaveText('الاختبار وفحص الجودة')
  await button(page, 'إرسال التقدير للعميل').click()
  const question = dialog(page, 'إيقاف العمل حتى يرد العميل؟')
  await expect(question).toContainText('4500 YER')
  await button(question, 'تراجع').click()
  await expect(main(page)).toContainText('قيد التنفيذ')

  await button(page, 'إرسال التقدير للعميل').click()
  await button(question, 'إرسال التقدير').click()
  await expect(page.getByText('التقدير بانتظار رد العميل.')).toBeVisible()
})

test('whoever replaces an estimate that the customer is reading, or calls off a repair, reads what that costs', async ({
  page,
  api,
}) => {
  const { statusVersion } = await api(people.workshopOwner, `GET ${orderPath(501)}`)
  const lines = [{ lineType: 'LABOR', description: 'غسيل', quantity: 1, unitPrice: 4000 }]
  const draft = { statusVersion, lines, discountAmount: 0, taxAmount: 0 }
  await api(people.workshopOwner, `POST ${orderPath(501)}/estimates`, draft)
  await signInAs(page, people.workshopOwner, orderPath(501))
  await button(page, 'إرسال التقدير للعميل').click()
  await expect(page.getByRole('dialog')).toContainText('عند العميل تقدير لم يرد عليه بعد: 18500 YER')

  await page.goto(orderPath(506))
  await button(page, 'إلغاء الأمر').click()
  await expect(dialog(page, 'إلغاء أمر الصيانة')).toContainText(/صُرف له من المخزون: .+ × 1/)
})

test('a part found later is added to what was approved, on both sides and on the invoice', async ({
  page,
  api,
  asPerson,
}) => {
  const owner = people.workshopOwner
  const order = orderPath(501)
  const customer = await asPerson(people.customer, '/customer/maintenance-orders/501')
  async function approve() {
    await button(customer, 'اعتماد كامل التقدير').click()
    await button(dialog(customer, 'اعتماد التقدير'), 'تأكيد').click()
    await expect(customer.getByText('تم اعتماد التقدير')).toBeVisible()
  }

  await signInAs(page, owner, order)
  const editor = await writeEstimate(page)
  await expect(labelled(editor, 'البند 2').getByLabel('سعر الوحدة')).toHaveValue('14000')
  await button(editor, 'إضافة بند').click()
  const added = labelled(editor, 'البند 3')
  await added.getByLabel('الوصف').fill('سير المكينة')
  await added.getByLabel('سعر الوحدة').fill('٨٠٠٠')
  // The phone closes the app, and the customer answers meanwhile.
  await approve()
  await page.reload()
  await button(page, 'نسخة تقدير جديدة').click()
  await expect(editor).toContainText('18500 YER')
  await expect(added.getByLabel('الوصف')).toHaveValue('سير المكينة')
  await button(editor, 'حفظ المسودة').click()
  await expect(page.getByText('إجمالي المسودة: 26500 YER • يحل محل 18500 YER')).toBeVisible()
  await button(page, 'إرسال التقدير للعميل').click()
  await button(dialog(page, 'إيقاف العمل حتى يرد العميل؟'), 'إرسال التقدير').click()

  await expect(main(customer)).toContainText('يحل محل 18500 YER')
  await approve()

  for (const [step, body] of [
    ['start', {}],
    ['quality-check', { result: 'PASSED', testResult: 'يعمل' }],
    ['ready-for-delivery', { warrantyDays: 30, warrantyTerms: 'على التركيب' }],
  ] as const) {
    const { statusVersion } = await api(owner, `GET ${order}`)
    await api(owner, `POST ${order}/${step}`, { ...body, statusVersion })
  }
  await page.reload()
  await expect(page.getByText('المتبقي: 26500 YER')).toBeVisible()
  await customer.reload()
  await expect(main(customer)).toContainText('26500 YER')
})

test('a discount of 10 rials is not taken for 10 percent, neither when it is typed nor when it is sent', async ({
  page,
  api,
}) => {
  await signInAs(page, people.workshopOwner, orderPath(501))
  const editor = await writeEstimate(page)
  const bill = labelled(editor, 'الحساب كما كتبته')
  // Lines of 19000, less 500.
  await expect(bill).toContainText('18500 YER')
  await editor.getByLabel('الخصم').fill('10%')
  await button(editor, 'حفظ المسودة').click()
  await expect(editor.getByLabel('الخصم')).toHaveAttribute('aria-invalid', 'true')
  await editor.getByLabel('الخصم').fill('١٠')
  await expect(bill).toContainText('18990 YER')
  await expect(editor.getByText('إن قصدت 10% فالمبلغ 1900 YER')).toBeVisible()
  await button(editor, 'حفظ المسودة').click()
  await expect(page.getByText('إجمالي المسودة: 18990 YER')).toBeVisible()

  await button(page, 'إرسال التقدير للعميل').click()
  const question = page.getByRole('dialog').filter({ hasText: 'إن قصدت 10%' })
  await button(question, 'تراجع').click()
  const { estimates } = (await api(people.workshopOwner, `GET ${orderPath(501)}`)).compatibilityJson as {
    estimates: { status: string }[]
  }
  expect(estimates.at(-1)?.status).toBe('DRAFT')
})

test('an estimate that is opened again at once begins with what was just saved', async ({ page, control }) => {
  await signInAs(page, people.workshopOwner, orderPath(504))
  const editor = await writeEstimate(page)
  await button(editor, 'إضافة بند').click()
  await labelled(editor, 'البند 3').getByLabel('الوصف').fill('سير المكينة')
  await labelled(editor, 'البند 3').getByLabel('سعر الوحدة').fill('8000')
  await control({ slow: { ms: 1500 } })
  await button(editor, 'حفظ المسودة').click()
  await expect(editor).toBeHidden()
  await button(page, 'نسخة تقدير جديدة').click()
  await expect(labelled(editor, 'البند 3').getByLabel('الوصف')).toHaveValue('سير المكينة')
})

test('lines that were typed before a colleague sent an estimate do not take its place', async ({ page, api }) => {
  const owner = people.workshopOwner
  const order = orderPath(505)
  await signInAs(page, owner, order)
  const editor = await writeEstimate(page)
  await labelled(editor, 'البند 1').getByLabel('سعر الوحدة').fill('٥٠٠٠')

  const lines = [{ lineType: 'LABOR', description: 'سير المكينة', quantity: 1, unitPrice: 30_000 }]
  const bill = { lines, discountAmount: 0, taxAmount: 0 }
  const version = async () => (await api(owner, `GET ${order}`)).statusVersion
  await api(owner, `POST ${order}/estimates`, { ...bill, statusVersion: await version() })
  const { compatibilityJson } = await api<{ compatibilityJson: { estimates: { id: number }[] } }>(owner, `GET ${order}`)
  const sending = `POST ${order}/estimates/${compatibilityJson.estimates.at(-1)?.id}/send` as const
  await api(owner, sending, { statusVersion: await version() })

  // The first press may still be on the older version.
  await expect(async () => {
    await button(editor, 'حفظ المسودة').click()
    await expect(editor.getByRole('alert')).toContainText('تقدير آخر: 30000 YER', { timeout: 1000 })
  }).toPass()
  expect(await api(owner, `GET ${order}`)).toMatchObject({
    compatibilityJson: { estimates: [{ status: 'APPROVED' }, { status: 'SENT' }] },
  })
})

test("a refusal and what is owed stand before the steps, and a cancelled order's money is named", async ({
  page,
  api,
}) => {
  await signInAs(page, people.workshopOwner, orderPath(501))
  const editor = await writeEstimate(page)
  await expect(editor).toBeVisible()
  await api(people.customer, 'POST /customer/maintenance-orders/501/estimates/501/respond', {
    ...{ decision: 'REJECT', note: 'السعر مرتفع' },
    statusVersion: (await api(people.workshopOwner, `GET ${orderPath(501)}`)).statusVersion,
  })
  // Whoever is typing the next one learns why.
  await expect(page.locator('#snack')).toContainText('السعر مرتفع')
  await button(editor, 'تراجع').click()
  await expect(main(page).getByText('رفض العميل التقدير: السعر مرتفع')).toBeInViewport()
  await expect(firstStep(page)).toBeInViewport()

  await page.goto(orderPath(509))
  await expect(page.getByText(/^المتبقي: \d+ YER$/)).toBeInViewport()
  await expect(button(page, 'تسجيل دفعة')).toBeInViewport()
  await button(page, 'إلغاء الأمر').click()
  const question = dialog(page, 'إلغاء أمر الصيانة')
  await expect(question).toContainText(/دفع العميل \d+ YER على هذا الأمر/)
  await question.getByLabel('سبب الإلغاء').fill('طلب العميل سيارته')
  await button(question, 'تأكيد').click()
  await expect(page.getByText('تم إلغاء أمر الصيانة')).toBeVisible()
  await expect(button(page, 'تسجيل دفعة')).toBeHidden()
})

test('the same cash, written down by two people, is counted once', async ({ page, api }) => {
  const owner = people.workshopOwner
  await signInAs(page, owner, orderPath(508))
  await button(page, 'تسجيل دفعة').click()
  const form = dialog(page, 'تسجيل دفعة على الفاتورة')
  await form.getByLabel('المبلغ المحصّل').fill('5000')
  const { statusVersion } = await api(owner, `GET ${orderPath(508)}`)
  await api(owner, `POST ${orderPath(508)}/record-payment`, { amount: 5000, provider: 'CASH', statusVersion })
  await button(form, 'تأكيد التحصيل').click()
  await expect(form).toContainText('سُجلت الآن دفعة 5000 YER')
  await expect(form).toContainText('الرصيد المستحق: 20500 YER')
  expect(await api(owner, `GET ${orderPath(508)}`)).toMatchObject({ payments: [{ amount: 5000 }] })
})

test('an order is opened from a list of who has arrived, or by a code that is checked', async ({
  page,
  api,
  asPerson,
}) => {
  await signInAs(page, people.workshopOwner, '/workshop/maintenance-orders')
  await button(page, 'فتح من حجز').click()
  const form = dialog(page, 'فتح أمر صيانة من حجز وصل')
  await expect(form.getByLabel('معرّف الحجز').getByRole('option', { name: /WB-307/ })).toHaveCount(1)

  const permissions = ['workshop.service_orders.manage']
  await api(people.workshopOwner, 'POST /organizations/21/employees', {
    ...{ displayName: 'فني المحركات', phone: '+967770555321', memberRole: 'technician' },
    ...{ permissions, allBranches: true, branchIds: [] },
  })
  const technician = await asPerson('770555321', '/workshop/maintenance-orders')
  await button(technician, 'فتح من حجز').click()
  const typed = dialog(technician, 'فتح أمر صيانة من حجز وصل')
  await typed.getByLabel('معرّف الحجز').fill('WB-703')
  await typed.getByLabel('قراءة العداد عند الدخول').fill('1000')
  await button(typed, 'فتح الأمر').click()
  await expect(typed.getByRole('alert')).toContainText('لا يوجد حجز بهذا المعرّف')
  await typed.getByLabel('معرّف الحجز').fill('WB-٣٠٧')
  await button(typed, 'فتح الأمر').click()
  await expect(technician).toHaveURL(/maintenance-orders\/\d+$/)
})

test('a step over what the other side has just cancelled says so', async ({ page, api, asPerson }) => {
  const booking = 'GET /workshop/appointments/303' as const
  await signInAs(page, people.workshopOwner, '/workshop/bookings/303')
  await expect(button(page, 'تسجيل وصول العميل')).toBeVisible()
  // Five days before, nobody has failed to come.
  await expect(button(page, 'عدم حضور')).toHaveCount(0)
  await button(page, 'إلغاء').click()
  const question = dialog(page, 'إلغاء الحجز')
  await question.getByLabel('سبب الإلغاء').fill('ازدحام')
  const { statusVersion } = await api(people.workshopOwner, booking)
  const cancelling = { reason: 'سفر', statusVersion }
  await api(people.customer, 'PATCH /customer/workshop-appointments/303/cancel', cancelling)
  await expect(page.locator('#snack')).toContainText('ملغي: سفر')
  await button(question, 'تأكيد').click()
  await expect(question.getByRole('alert')).toContainText('ملغي: سفر')
  expect(await api(people.workshopOwner, booking)).toMatchObject({ cancellationReason: 'سفر' })

  const customer = await asPerson(people.customer, '/customer/maintenance-orders/501')
  await button(customer, 'اعتماد كامل التقدير').click()
  const repair = await api(people.workshopOwner, `GET ${orderPath(501)}`)
  const calledOff = { reason: 'لا توجد قطع', statusVersion: repair.statusVersion }
  await api(people.workshopOwner, `POST ${orderPath(501)}/cancel`, calledOff)
  const approval = dialog(customer, 'اعتماد التقدير')
  await button(approval, 'تأكيد').click()
  await expect(approval.getByRole('alert')).toContainText('ملغي')
})

test("today's cars stand above next week's", async ({ page }) => {
  await signInAs(page, people.workshopOwner, '/workshop/bookings')
  await expect(page.getByText('WB-303')).toBeVisible()
  const codes = (await main(page).innerText()).match(/WB-30[357]/g)
  expect([...new Set(codes)].at(-1)).toBe('WB-303')
})
