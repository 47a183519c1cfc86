import { button, openTab, row } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'
import { holdRequests } from '../waiting'

test.use(wide)

const address = '/admin/payments-bank-accounts'

test('a settlement is made from a suggestion and paid, once, though both replies are lost', async ({
  page,
  api,
  control,
}) => {
  await signInAs(page, people.finance, address)
  await openTab(page, 'الأرباح والعمولات')
  await page
    .getByRole('button', { name: /^إيداع / })
    .first()
    .press('Enter')
  const amount = page.getByLabel('المبلغ')
  await amount.fill('0')
  await amount.press('Enter')
  await expect(page.getByText('راجع البيانات المدخلة')).toBeVisible()
  await amount.fill('١٢٬٣٤٥')
  await amount.press('Enter')
  await expect(page.getByText('أقل من حد التسوية 50000 ر.ي')).toBeVisible()
  await page.getByLabel('تأكيد تسوية بمبلغ 12345 ر.ي فقط').check()
  await control({ loseReply: { path: '/finance/settlements', method: 'POST' } })
  await amount.press('Enter')
  await expect(page.getByText('تم إنشاء طلب التسوية')).toBeVisible()

  await page.goto('/finance/settlements')
  await button(row(page, '12345'), 'اعتماد').click()
  await expect(row(page, '12345')).toContainText('معتمد')
  await control({ loseReply: { path: '/finance/settlements/*', method: 'POST' } })
  await button(row(page, '12345'), 'مدفوعة').dblclick()
  await expect(page.getByText('تم تعليم التسوية كمدفوعة')).toBeVisible()
  for (const list of ['settlements', 'accounting/financial-transactions']) {
    const rows = await api<{ amount: number }[]>(people.finance, `GET /finance/${list}`)
    expect(rows.filter(one => one.amount === 12_345)).toHaveLength(1)
  }
})

test("a store's figures are its own, and an account is added to it and edited", async ({ page }) => {
  await signInAs(page, people.finance, address)
  await page.getByRole('button', { name: /فلاتر|تصفية|فلترة/ }).click()
  await page.getByLabel('المتجر / الورشة / المستودع').selectOption({ label: 'مؤسسة سبأ للزيوت والفلاتر' })
  await button(page, 'تطبيق').click()
  await expect(page.getByText('74900 ر.ي').first()).toBeVisible()

  await openTab(page, 'الحسابات البنكية')
  await button(page, 'إضافة حساب').click()
  await expect(button(page, 'حفظ الحساب')).toBeDisabled()
  await page.getByLabel('البنك اليمني').selectOption({ label: 'بنك التضامن' })
  await page.getByLabel('المحافظة').selectOption({ label: 'تعز' })
  await page.getByLabel('اسم صاحب الحساب').fill('خالد')
  await page.getByLabel('رقم الحساب البنكي').fill('٥٥٠٠١')
  await page.getByLabel('IBAN').fill('YE12')
  await page.keyboard.press('Enter')
  await expect(row(page, '55001')).toContainText('بنك التضامن - حساب بنكي - تعز')

  await button(row(page, '55001'), 'تفاصيل').click()
  await button(page, 'تعديل الحساب').click()
  await page.getByLabel('IBAN').fill('')
  await button(page, 'حفظ التعديل').click()
  await expect(page.getByText('تم تعديل حساب الدفع')).toBeVisible()
  await expect(row(page, '55001')).not.toContainText('YE12')

  await button(row(page, '1002295031'), 'تعديل').click()
  await page.getByLabel('رقم الحساب البنكي').fill('1002295032')
  await page.keyboard.press('Enter')
  await expect(row(page, '1002295032')).toContainText('بنك الوادي التجاري')
})

test("an account that was typed for one store is not offered as another's", async ({ page }) => {
  const number = page.getByLabel('رقم الحساب البنكي')
  async function addTo(label: string) {
    await button(page, 'تصفية النتائج').click()
    await page.getByLabel('المتجر / الورشة / المستودع').selectOption({ label })
    await button(page, 'تطبيق').click()
    await openTab(page, 'الحسابات البنكية')
    await button(page, 'إضافة حساب').click()
  }
  await signInAs(page, people.finance, address)
  await addTo('مؤسسة سبأ للزيوت والفلاتر')
  await number.fill('55001')
  const letGo = await holdRequests(page, /\/admin\/(stores|organizations)(\?|$)/)
  await page.reload()
  await expect(button(page, 'إضافة حساب')).toBeDisabled()
  letGo()
  await addTo('متجر النور لقطع الغيار')
  await expect(number).toHaveValue('')
})

test('an account number can be put back before the saved one has come again', async ({ page, api, control }) => {
  const stored = async () => JSON.stringify(await api<object[]>(people.finance, 'GET /admin/bank-accounts'))
  await signInAs(page, people.finance, address)
  await openTab(page, 'الحسابات البنكية')
  const field = page.getByLabel('رقم الحساب البنكي')
  await control({ slow: { ms: 1500 } })
  for (const [shown, typed] of [
    ['1002295031', '1002295032'],
    ['1002295032', '1002295031'],
  ] as const) {
    await button(row(page, 'خالد يحيى الريمي'), 'تعديل').click()
    await expect(field).toHaveValue(shown, { timeout: 1000 })
    await field.fill(typed)
    await page.keyboard.press('Enter')
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
  await control({ slow: { ms: 0 } })
  expect(await stored()).toContain('1002295031')
})

test('what is on its way to a store is not offered again while a filter hides it', async ({ page }) => {
  await signInAs(page, people.finance, address)
  await openTab(page, 'الأرباح والعمولات')
  const balance = row(page, 'متجر النور')
  const left = /يمكن تسوية (\d+)/.exec(await balance.innerText())?.[1] ?? 'nothing'
  await button(page, 'تصفية النتائج').click()
  await button(page, 'اليوم').click()
  await button(page, 'تطبيق').click()
  await expect(page.getByText(/^من \d/)).toBeVisible()
  await button(balance, 'تسوية').click()
  await expect(page.getByLabel('المبلغ')).toHaveValue(left)
})

test('what was typed for a settlement comes back whole, but not once a colleague has settled a part', async ({
  page,
  api,
}) => {
  await signInAs(page, people.finance, address)
  await openTab(page, 'الأرباح والعمولات')
  const balance = row(page, 'متجر النور')
  await button(balance, 'تسوية').click()
  const amount = page.getByLabel('المبلغ')
  const due = Number(await amount.inputValue())
  const note = page.getByLabel('ملاحظة')
  await amount.fill('60000')
  await note.fill('دفعة أولى')
  await page.reload()
  await openTab(page, 'الأرباح والعمولات')
  await button(balance, 'تسوية').click()
  await expect(note).toHaveValue('دفعة أولى')
  await expect(amount).toHaveValue('60000')
  const balances = await api<{ organizationId: number }[]>(people.finance, 'GET /finance/accounting/merchant-balances')
  const own = balances.find(one => JSON.stringify(one).includes('متجر النور'))
  const settled = { amount: due - 1000, periodStart: '2026-01-01', periodEnd: '2026-01-31', notes: 'زميل' }
  await api(people.finance, 'POST /finance/settlements', { organizationId: own?.organizationId, ...settled })
  await page.reload()
  await openTab(page, 'الأرباح والعمولات')
  await button(balance, 'تسوية').click()
  await expect(amount).toHaveValue('1000')
  await expect(note).not.toHaveValue('دفعة أولى')
})

test('the commission policy is changed, but not while it cannot be read', async ({ page, api, control }) => {
  await signInAs(page, people.finance, address)
  await button(page, 'تعديل النسب').press('Enter')
  await page.getByLabel('عمولة المتاجر %').fill('12,5')
  await page.getByLabel('أقل مبلغ للتسوية').fill('60,000')
  await control({ fail: { path: '/finance/payment-policy', method: 'GET', status: 400 } })
  await page.keyboard.press('Enter')
  await expect(page.getByText('تعذر حفظ سياسة العمولات')).toBeVisible()
  await button(page, 'حفظ').click()
  await expect(page.getByText('المتاجر 12.5%')).toBeVisible()

  await openTab(page, 'الأرباح والعمولات')
  await page.getByRole('button', { name: 'تعديل عمولة مؤسسة سبأ' }).press('Enter')
  await page.getByLabel('النسبة الخاصة %').fill('6')
  await page.keyboard.press('Enter')
  await expect(page.getByText('6.0%')).toBeVisible()
  expect(await api(people.finance, 'GET /finance/payment-policy')).toMatchObject({
    commissionRates: { MERCHANT: 12.5, WORKSHOP: 7 },
    minPayoutAmount: 60_000,
    organizationRates: { 12: 6, 14: 8 },
  })
})

test('who may only review decides proofs and sees no button that pays', async ({ page }) => {
  await signInAs(page, people.paymentReviewer, address)
  await openTab(page, 'المدفوعات')
  const search = page.getByPlaceholder('ابحث برقم العملية')
  await search.fill('لا يوجد مثله')
  await button(page, 'تطبيق').click()
  await expect(page.getByText('لا توجد عمليات دفع أو إثباتات دفع حالياً.')).toBeVisible()
  await search.fill('')
  await row(page, 'بانتظار اعتماد الإدارة').first().getByRole('button', { name: 'إثبات دفع' }).press('Enter')
  const details = page.getByRole('complementary', { name: 'تفاصيل العملية' })
  await expect(details.getByRole('img', { name: 'receipt.png' })).toBeInViewport()
  await expect(details.getByRole('button', { name: /^(اعتماد|رفض)$/ })).toHaveCount(0)
  // A key would not wait until the buttons have rested from the list's change.
  await button(page, 'اعتماد').first().click()
  await expect(page.getByText('تم اعتماد إثبات الدفع')).toBeVisible()
  for (const tab of ['الأرباح والعمولات', 'الحسابات البنكية']) {
    await openTab(page, tab)
    await expect(button(page, 'تفاصيل').first()).toBeVisible()
    await expect(page.getByRole('button', { name: /تعديل|إيداع|تسوية|فحص|إضافة/ })).toHaveCount(0)
  }
})
