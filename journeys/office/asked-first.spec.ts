import type { JsonMap } from '@/core/read/read'
import { button, openTab, row } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'

test.use(wide)

test('an unpaid transfer is seen as unpaid, and neither confirmed nor approved for too little without a question', async ({
  page,
  api,
  control,
}) => {
  await control({ selfWalking: { on: false } })
  const order = await api(people.administrator, 'GET /admin/orders/7099')
  await signInAs(page, people.administrator, '/admin/orders/7099')
  await expect(page.getByText('لم يُدفع')).toBeVisible()
  await button(page, 'مؤكد').click()
  const question = page.getByRole('dialog')
  await expect(question).toContainText(`لم يدفع العميل ${order.totalAmount}`)
  await button(question, 'إلغاء').click()

  const file = { fileName: 'a.png', mimeType: 'image/png', fileContentBase64: 'iVBORw0KGgo=', purpose: 'PAYMENT_PROOF' }
  const { id: proofFileId } = await api(people.customer, 'POST /files', file)
  const sent = { reference: 'SHORT-1', senderName: 'أحمد', declaredAmount: 1000, currency: 'YER', proofFileId }
  await api(people.customer, 'POST /orders/7099/payment/proof', sent)
  await page.reload()
  await expect(page.getByText('السند قيد المراجعة')).toBeVisible()
  await button(page, 'ملغي').click()
  await expect(question).toContainText(`حوّل ثمن الطلب (${order.totalAmount} YER)، والإلغاء لا يعيده إليه`)
  await button(question, 'إلغاء').click()

  await signInAs(page, people.finance, '/finance/review')
  await openTab(page, 'المدفوعات')
  const proof = row(page, 'SHORT-1')
  await expect(proof).toContainText(`${order.totalAmount} ر.ي`)
  await expect(proof).toContainText('ذكر العميل 1000 ر.ي')
  await button(proof, 'اعتماد').click()
  await expect(question).toContainText(`ذكر العميل أنه حوّل 1000 ر.ي، والمطلوب ${order.totalAmount} ر.ي`)
  await button(question, 'ليس بعد').click()
  await expect(button(proof, 'رفض')).toBeEnabled()

  await page.goto('/admin/payments-bank-accounts')
  await openTab(page, 'المدفوعات')
  await button(row(page, 'ذكر العميل 1000 ر.ي'), 'اعتماد').click()
  await button(question, `نعم، وصل ${order.totalAmount} ر.ي`).click()
  await expect(page.getByText('تم اعتماد إثبات الدفع')).toBeVisible()
  expect(await api(people.administrator, 'GET /admin/orders/7099')).toMatchObject({ paymentStatus: 'PAID' })
})

test('a transfer that has paid for another order is not approved for a second without a question', async ({ page }) => {
  // Not every server refuses a number that is named again. The first of these waits, the second is approved.
  await page.route('**/finance/payment-proofs', async route => {
    const { data } = (await (await route.fetch()).json()) as { data: JsonMap[] }
    const waiting = data.find(one => one.status === 'PENDING_REVIEW')
    const approved = data.find(one => one.status === 'APPROVED')
    const pair = [
      { ...waiting, referenceNumber: 'tr ٧٧-١' },
      { ...approved, referenceNumber: 'TR-771', orderNumber: 'BR-1' },
    ]
    await route.fulfill({ json: { data: pair } })
  })
  await signInAs(page, people.finance)
  for (const address of ['/finance/review', '/admin/payments-bank-accounts']) {
    await page.goto(address)
    await openTab(page, 'المدفوعات')
    await button(page, 'اعتماد').click()
    await expect(page.getByRole('dialog')).toContainText('رقم الحوالة tr ٧٧-١ مسجل أيضًا للطلب BR-1.')
    await button(page, 'ليس بعد').click()
  }
})

test('under a kept filter nothing is approved before the proofs outside it are there to compare', async ({ page }) => {
  let isReloaded = false
  let hasFailed = false
  await page.route(/payment-proofs(\?|$)/, async route => {
    const { data } = (await (await route.fetch()).json()) as { data: JsonMap[] }
    const waiting = { ...data.find(one => one.status === 'PENDING_REVIEW'), referenceNumber: 'TR-771' }
    const approved = { ...data.find(one => one.status === 'APPROVED'), referenceNumber: 'TR-771', orderNumber: 'BR-1' }
    const isWhole = !new URL(route.request().url()).search
    if (isWhole) await new Promise(done => setTimeout(done, 2000))
    if (isWhole && isReloaded && !hasFailed) {
      hasFailed = true
      return route.fulfill({ status: 500, json: {} })
    }
    await route.fulfill({ json: { data: isWhole ? [waiting, approved] : [waiting] } })
  })
  await signInAs(page, people.finance, '/admin/payments-bank-accounts')
  await openTab(page, 'المدفوعات')
  await button(page, 'تصفية النتائج').click()
  await button(page, 'آخر 7 أيام').click()
  await button(page, 'تطبيق').click()
  isReloaded = true
  await page.reload()
  await expect.poll(() => hasFailed).toBe(true)
  await expect(button(page, 'اعتماد')).toBeDisabled()
  await expect(page.getByText('تعذر تحديث بعض البيانات: إثباتات الدفع')).toBeVisible()
  await button(page, 'إعادة المحاولة').click()
  await button(page, 'اعتماد').click()
  await expect(page.getByRole('dialog')).toContainText('رقم الحوالة TR-771 مسجل أيضًا للطلب BR-1.')
})

test('a settlement shows where it goes, and asks before it is paid to a store without an account', async ({
  page,
  api,
}) => {
  const stores = await api<{ id: string; name: string }[]>(people.administrator, 'GET /admin/stores')
  const organizationId = stores.find(one => one.name === 'بحر العرب لقطع السيارات')?.id
  const made = await api(people.finance, 'POST /finance/settlements', { organizationId, amount: 1234 })
  await api(people.finance, `POST /finance/settlements/${made.id}/approve`)
  await signInAs(page, people.finance, '/finance/settlements')
  await expect(row(page, '879000')).toContainText('30064410')
  const settlement = row(page, '1234')
  await expect(settlement).toContainText('لم يُذكر حساب المزود')
  await button(settlement, 'مدفوعة').click()
  await expect(page.getByRole('dialog')).toContainText('هل حوّلت 1234 ر.ي إلى بحر العرب لقطع السيارات؟')
  await button(page.getByRole('dialog'), 'ليس بعد').click()
  await expect(settlement).toContainText('معتمد')
  await button(settlement, 'مدفوعة').click()
  await button(page.getByRole('dialog'), 'نعم، حوّلته').click()
  await expect(page.getByText('تم تعليم التسوية كمدفوعة')).toBeVisible()
})

test('a customer is told why the office called an order off', async ({ page, api, control }) => {
  await control({ selfWalking: { on: false } })
  await signInAs(page, people.administrator, '/admin/orders/7100')
  await button(page, 'ملغي').click()
  const question = page.getByRole('dialog')
  await button(question, 'تحديث الحالة').click()
  await expect(question).toContainText('هذا الحقل مطلوب')
  await question.getByLabel('السبب').fill('أُغلق الفرع')
  await control({ failAfterWrite: { path: '/admin/orders/*', status: 504 } })
  await button(question, 'تحديث الحالة').click()
  await expect(page.getByText('تم تحديث الطلب')).toBeVisible()
  await expect(page.getByText('ملغي')).toBeVisible()
  const order = (await api<JsonMap[]>(people.customer, 'GET /orders/my')).find(one => one.id === 7100)
  expect(order).toMatchObject({ status: 'CANCELLED', cancellationReason: 'أُغلق الفرع' })
})

test('settlements for all who are due name each sum first, less what open ones claim', async ({ page, api }) => {
  type Due = { isDue: boolean; organizationName: string; suggestedAmount: number }
  const due = (await api<Due[]>(people.finance, 'GET /finance/settlement-suggestions')).filter(one => one.isDue)
  await signInAs(page, people.finance, '/admin/payments-bank-accounts')
  await openTab(page, 'الأرباح والعمولات')
  await button(page, 'فحص تلقائي').click()
  const question = page.getByRole('dialog')
  for (const { organizationName, suggestedAmount } of due)
    await expect(question).toContainText(`${organizationName}: ${suggestedAmount} ر.ي`)
  await button(question, 'إنشاء').click()
  await expect(page.getByText('وإنشاء التسويات المستحقة')).toBeVisible()
  const made = await api<JsonMap[]>(people.finance, 'GET /finance/settlements')
  expect(
    made
      .slice(0, due.length)
      .map(one => one.amount)
      .sort(),
  ).toEqual(due.map(one => one.suggestedAmount).sort())
})

test('a settlement that refunds have left too little for says so before anybody transfers it', async ({
  page,
  api,
  control,
}) => {
  type Balance = { organizationId: number; availableBalance: number }
  await control({ selfWalking: { on: false }, order: { id: 7099, to: 'COMPLETED' } })
  const order = await api(people.administrator, 'GET /admin/orders/7099')
  const organizationId = Number(order.organizationId)
  const available = async () =>
    (await api<Balance[]>(people.finance, 'GET /finance/accounting/merchant-balances')).find(
      one => one.organizationId === organizationId,
    )?.availableBalance
  const amount = await available()
  await api(people.finance, 'POST /finance/settlements', { organizationId, amount })
  for (const status of ['RETURN_REQUESTED', 'REFUNDED'])
    await api(people.administrator, 'PATCH /admin/orders/7099/status', { status })
  await signInAs(page, people.finance, '/finance/settlements')
  await expect(row(page, String(amount))).toContainText(`رصيده المتاح الآن ${await available()} فقط`)
})
