import { button, openTab, row } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'
import { holdRequests } from '../waiting'

test.use(wide)

test("a proof is refused, sent again and approved, and the customer's page follows", async ({
  page,
  control,
  asPerson,
}) => {
  test.slow()
  await control({ selfWalking: { on: false } })
  const customer = await asPerson(people.customer, '/orders/7099/payment')
  await button(customer, 'اختيار').first().click()
  await expect(customer).toHaveURL('/payments/7099/status')
  await button(customer, 'رفع الإثبات').click()
  await expect(customer.getByText('أرفق سند الدفع')).toBeVisible()

  await button(customer, 'اختيار ملف السند').click()
  const choosing = customer.waitForEvent('filechooser')
  await button(customer, 'اختيار صورة أو PDF').click()
  await (await choosing).setFiles({ name: 'receipt.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await expect(customer.getByLabel('رابط صورة/ملف إثبات التحويل')).toHaveValue(/uploaded-files/)
  const send = async (reference: string) => {
    await customer.getByLabel('رقم مرجع العملية').fill(reference)
    await button(customer, 'رفع الإثبات').click()
    await expect(customer.getByText('الحالة: قيد المراجعة')).toBeVisible()
  }
  await send('FIRST-1')

  await signInAs(page, people.finance, '/finance/review')
  await openTab(page, 'المدفوعات')
  await button(row(page, 'FIRST-1'), 'رفض').click()
  await expect(customer.getByText('الحالة: مرفوض')).toBeVisible()
  await expect(customer.getByText('فلا تحوّله مرة أخرى')).toBeVisible()

  await send('SECOND-2')
  await button(page, 'تحديث').click()
  await control({ failAfterWrite: { path: '/finance/payment-proofs/*', status: 504 } })
  await button(row(page, 'SECOND-2'), 'اعتماد').dblclick()
  await expect(page.getByText('تم اعتماد إثبات الدفع وتحديث الأرصدة')).toBeVisible()
  await expect(row(page, 'SECOND-2')).toContainText('تمت المراجعة')
  await expect(customer.getByText('الحالة: مدفوع')).toBeVisible()
  await expect(button(customer, 'رفع الإثبات')).toBeHidden()
})

test('ten proofs are decided one after another over a slow line, each beside its receipt', async ({
  page,
  api,
  control,
}) => {
  test.slow()
  type Proof = { id: number; status: string }
  const stored = () => api<Proof[]>(people.finance, 'GET /finance/payment-proofs')
  await control({ selfWalking: { on: false } })
  const isWaiting = (one: Proof) => one.status === 'PENDING_REVIEW'
  await control({ waitingProofs: { count: 10 - (await stored()).filter(isWaiting).length } })
  const waiting = (await stored()).filter(isWaiting).map(one => one.id)
  expect(waiting).toHaveLength(10)

  await signInAs(page, people.finance, '/finance/review')
  await openTab(page, 'المدفوعات')
  await page.getByRole('button', { name: /فلاتر|تصفية|فلترة/ }).click()
  await page.getByLabel('الحالة').selectOption({ label: 'بانتظار المراجعة' })
  await button(page, 'تطبيق').click()
  await expect(row(page, 'تمت المراجعة')).toHaveCount(0)
  await page.reload()
  const rows = page.locator('tbody[data-rows] tr')
  await expect(rows).toHaveCount(waiting.length)

  await control({ slow: { ms: 700 } })
  const details = page.getByRole('complementary', { name: 'تفاصيل إثبات الدفع' })
  for (let place = 0; place < waiting.length; place++) {
    const proof = rows.nth(place)
    await proof.getByRole('button').first().click()
    await expect(details.getByText('سند الدفع مرفق')).toBeInViewport()
    const decision = place === 2 ? 'رفض' : 'اعتماد'
    await button(proof, decision).dblclick()
    await expect(button(proof, decision === 'رفض' ? 'اعتماد' : 'رفض')).toBeDisabled()
  }
  await expect(row(page, 'تمت المراجعة')).toHaveCount(waiting.length)
  await control({ slow: { ms: 0 } })

  const decided = (await stored()).filter(one => waiting.includes(one.id)).map(one => one.status)
  expect(decided.sort()).toEqual([...Array(waiting.length - 1).fill('APPROVED'), 'REJECTED'])
})

test('news that is tapped over the open page shows all of it, and the way back what was searched', async ({ page }) => {
  await signInAs(page, people.finance, '/finance/review')
  const search = page.getByRole('searchbox')
  await openTab(page, 'التسويات')
  await search.fill('مؤسسة سبأ')
  await expect(row(page, 'متجر النور')).toHaveCount(0)
  await page.evaluate(() => history.pushState({ depth: 1, name: 'tapped' }, '', location.href))
  await expect(search).toHaveValue('')
  await expect(page.getByRole('tab', { name: 'الملخص' })).toHaveAttribute('aria-selected', 'true')
  await page.goBack()
  await expect(row(page, 'SETTLEMENT-4')).toBeVisible()
  await expect(search).toHaveValue('مؤسسة سبأ')
})

test('a refund reaches the wallet', async ({ page, api }) => {
  type Refund = { refundNumber: string; status: string; amount: number; orderId: number }
  const refund = (await api<Refund[]>(people.finance, 'GET /finance/refunds')).find(one => one.status === 'REQUESTED')
  if (!refund) throw new Error('No refund is waiting')
  const order = await api(people.administrator, `GET /admin/orders/${refund.orderId}`)
  const phone = String(order.customerPhone).slice(-9)
  const wallet = async () => Number((await api(phone, `GET /orders/${refund.orderId}/payment`)).walletBalance)
  const before = await wallet()

  await signInAs(page, people.finance, '/finance/refunds')
  const waiting = page.getByRole('row').filter({ has: page.getByText(refund.refundNumber, { exact: true }) })
  await expect(button(waiting, 'تنفيذ الاسترداد')).toBeDisabled()
  await button(waiting, 'اعتماد').click()
  await expect(button(waiting, 'اعتماد')).toHaveAttribute('disabled')
  await button(waiting, 'تنفيذ الاسترداد').click()
  await expect(waiting).toContainText('مسترد')
  await expect(waiting.getByRole('button')).toHaveCount(0)
  expect(await wallet()).toBe(before + refund.amount)

  // Nobody takes it for one of the wallets that finance transfers to.
  await page.goto('/finance/review')
  await openTab(page, 'الاسترداد')
  await button(row(page, String(order.orderNumber)), 'تفاصيل').click()
  await expect(page.getByRole('complementary', { name: 'تفاصيل الاسترداد' })).toContainText('إلى محفظة برنتوفا')
})

test("a settlement is made and paid, and the store's balance falls", async ({ page, api }) => {
  const made = await api(people.finance, 'POST /finance/settlements', { organizationId: 12, amount: 12_000 })
  await signInAs(page, people.finance, '/finance/review')
  await openTab(page, 'الأرصدة')
  await expect(row(page, '42550 ر.ي')).toBeVisible()
  await openTab(page, 'التسويات')
  const settlement = row(page, String(made.settlementNumber))
  await button(settlement, 'اعتماد').click()
  await expect(settlement).toContainText('معتمد')
  await button(settlement, 'مدفوعة').click()
  await expect(page.getByText('تم تعليم التسوية كمدفوعة')).toBeVisible()
  await openTab(page, 'الأرصدة')
  await expect(row(page, '30550 ر.ي')).toContainText('32000 ر.ي')
})

test('who pays what a colleague has just paid is told so, though the server would take it again', async ({
  page,
  api,
}) => {
  type Settlement = { id: number; status: string; amount: number }
  const all = await api<Settlement[]>(people.finance, 'GET /finance/settlements')
  const due = all.find(one => one.status === 'APPROVED')
  await signInAs(page, people.finance, '/finance/settlements')
  const settlement = row(page, `${due?.amount} YER`)
  await expect(button(settlement, 'مدفوعة')).toBeEnabled()
  let sent = 0
  await page.route('**/mark-paid', route => {
    sent++
    return route.fulfill({ json: { data: {} } })
  })
  // The page has not heard of it yet.
  const release = await holdRequests(page, '**/finance/settlements')
  await api(people.administrator, `POST /finance/settlements/${due?.id}/mark-paid`)
  await button(settlement, 'مدفوعة').click()
  release()
  await expect(page.getByText('هذا المبلغ مسجّل مدفوعًا')).toBeVisible()
  await expect(settlement).toContainText('مدفوع')
  expect(sent).toBe(0)
})

test('who may only review decides proofs, and sees no button that pays', async ({ page, api }) => {
  await signInAs(page, people.paymentReviewer, '/finance/review')
  await openTab(page, 'المدفوعات')
  await expect(button(page, 'اعتماد').first()).toBeVisible()

  // A colleague is quicker, and the page has not heard of it yet.
  const release = await holdRequests(page, '**/finance/payment-proofs')
  const proofs = await api<{ id: number; status: string }[]>(people.finance, 'GET /finance/payment-proofs')
  const first = proofs.find(one => one.status === 'PENDING_REVIEW')
  await api(people.finance, `POST /finance/payment-proofs/${first?.id}/reject`)
  await button(page, 'اعتماد').first().click()
  release()
  await expect(page.getByText('تمت مراجعة هذا السند مسبقاً، تم تحديث الصفحة.')).toBeVisible()

  for (const tab of ['الاسترداد', 'التسويات']) {
    await openTab(page, tab)
    await expect(button(page, 'تفاصيل').first()).toBeVisible()
    await expect(page.getByRole('button', { name: /^(اعتماد|منفذ|مدفوعة|رفض|المزيد)$/ })).toHaveCount(0)
  }
})
