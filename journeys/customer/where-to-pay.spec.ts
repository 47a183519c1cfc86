import { expect, type Market, people, signInAs, test } from '../market'
import { chooseFile, neverAnswer } from '../waiting'

// The first account of the seeded cart's store.
const number = '1002200417'

/** By bank transfer, to be picked up at the store. */
async function placeOrder(api: Market['api']) {
  const choice = { fulfillmentMethod: 'PICKUP' }
  const quote = await api(people.customer, 'POST /checkout/preview', choice)
  const { orders } = await api<{ orders: { id: string }[] }>(people.customer, 'POST /orders', {
    ...choice,
    ...{ checkoutToken: quote.checkout_token, acceptedTerms: true },
    ...{ paymentMethod: 'BANK_TRANSFER', paymentOptionCode: 'MERCHANT_ACCOUNT_811' },
  })
  return orders[0]?.id
}

test.beforeEach(({ control }) => control({ selfWalking: { on: false } }))

test('the account unfolds where the terms are accepted, and goes with the parts', async ({ page, control }) => {
  await signInAs(page, people.customer, '/marketplace/checkout-preview')
  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  const account = page.locator('bdi').getByText(number, { exact: true })
  const notYet = page.getByRole('main').getByText('لا تحوّل المبلغ الآن')
  const agree = page.getByRole('button', { name: 'أوافق' })
  // At the upper edge, where a browser that lost its hold would scroll past the account.
  await agree.evaluate(button => scrollBy(0, button.getBoundingClientRect().top - 100))
  await expect(account).toBeHidden()
  await agree.click()
  await expect(account).toBeInViewport()
  await expect(page.getByLabel('أوافق على شروط الشراء')).toBeChecked()

  await control({ listing: { id: 101, stock: 0 } })
  await page.getByRole('button', { name: 'تحديث السعر والرسوم' }).click()
  await expect(notYet).toBeVisible()
  await expect(account).toBeHidden()
})

test('a lost line takes no account away; one that its store has replaced is not paid twice', async ({
  page,
  api,
  context,
}) => {
  await signInAs(page, people.customer, '/marketplace/checkout-preview')
  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  await page.getByLabel('أوافق على شروط الشراء').check()
  const account = page.locator('bdi').getByText(number, { exact: true })
  await expect(account).toBeVisible()
  const refresh = page.getByRole('button', { name: 'تحديث السعر والرسوم' })
  await context.setOffline(true)
  await refresh.click()
  await expect(page.getByRole('alert')).toContainText('تعذر الوصول')
  await expect(account).toBeVisible()
  await context.setOffline(false)

  await api(people.storeOwner, 'DELETE /merchant/payment-accounts/811')
  await api(people.storeOwner, 'DELETE /merchant/payment-accounts/812')
  const replaced = { bankName: 'بنك المدينة', accountName: 'متجر النور', accountNumber: '30099001' }
  await api(people.storeOwner, 'POST /merchant/payment-accounts', replaced)
  await refresh.click()
  await expect(page.getByText(`إن كنت قد حوّلت إلى بنك الوادي التجاري • ${number} فلا تحوّل مرة أخرى`)).toBeVisible()
  await page.getByLabel('رقم العملية أو المرجع').fill('TX-7788')
  const receipt = { name: 'سند.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
  await chooseFile(page.getByRole('button', { name: 'من الملفات' }), receipt)
  await page.getByRole('button', { name: /^تأكيد الطلب/ }).click()
  await expect(page).toHaveURL(/payment-result/)
  const id = page.url().split('/').at(-1)
  expect(JSON.stringify(await api(people.storeOwner, `GET /merchant/orders/${id}`))).toContain(
    `تحويل مسبق إلى بنك الوادي التجاري • ${number}`,
  )
})

test('an order is paid to the account that its store has now, and to nobody while the store has none or is suspended', async ({
  page,
  api,
}) => {
  const id = await placeOrder(api)
  const [order, payment] = [`/marketplace/my-orders/detail/${id}`, `/marketplace/payment-result/${id}`]
  await signInAs(page, people.customer, order)
  const shows = async (text: string) => {
    for (const address of [order, payment]) {
      await page.goto(address)
      await expect(page.getByText(text).first()).toBeInViewport()
      await expect(page.getByText(/MERCHANT_ACCOUNT/)).toHaveCount(0)
    }
  }
  await shows(number)

  const accounts = await api<{ id: string }[]>(people.storeOwner, 'GET /merchant/payment-accounts')
  for (const one of accounts) await api(people.storeOwner, `DELETE /merchant/payment-accounts/${one.id}`)
  await shows('لا تحوّل شيئًا حتى يظهر الحساب هنا')
  await expect(page.getByText('حوّل المبلغ إلى')).toHaveCount(0)

  const replaced = { bankName: 'بنك المدينة', accountName: 'متجر النور', accountNumber: '30099001' }
  await api(people.storeOwner, 'POST /merchant/payment-accounts', replaced)
  // Whoever has seen the old one may be back from the bank.
  await shows(`إن كنت قد حوّلت إلى بنك الوادي التجاري • ${number} فلا تحوّل مرة أخرى`)
  await expect(page.getByLabel('ملاحظة اختيارية')).toHaveValue(/الوادي التجاري • 1002200417/)
  await page.getByRole('button', { name: 'لم أحوّل بعد' }).click()
  await expect(page.getByLabel('ملاحظة اختيارية')).toHaveValue('')
  await shows('30099001')

  await api(people.administrator, 'PATCH /admin/stores/11/status', { status: 'SUSPENDED' })
  await shows('المتجر موقوف')
  await expect(page.getByText('30099001')).toHaveCount(0)
  await expect(page.getByRole('button', { name: /رفع السند|محفظة برنتوفا الآن/ })).toHaveCount(0)
})

test('after a refused receipt the next one begins with the sum that is due, though its sender had left', async ({
  page,
  api,
  control,
}) => {
  const id = await placeOrder(api)
  const payment = `/marketplace/payment-result/${id}`
  const amount = page.getByLabel('المبلغ المحوّل')
  const send = async (reference: string) => {
    await page.getByLabel('رقم مرجع العملية').fill(reference)
    await amount.fill('2130')
    const receipt = { name: `${reference}.pdf`, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
    await chooseFile(page.getByRole('button', { name: 'من الملفات' }), receipt)
    await page.getByRole('button', { name: 'رفع السند وإرساله' }).click()
  }
  await signInAs(page, people.customer, payment)
  await send('TX-1')
  await expect(page.getByText('تم رفع سند الدفع')).toBeVisible()
  await control({ order: { id, to: 'PAYMENT_REFUSED' } })
  await page.goto(payment)
  await expect(amount).toHaveValue('21300')

  const { isThere } = await neverAnswer(page, '**/payment/proof')
  await send('TX-2')
  await isThere
  await page.goto('/marketplace/my-orders')
  await control({ order: { id, to: 'PAYMENT_REFUSED' } })
  await page.goto(payment)
  await expect(amount).toHaveValue('21300')
  await expect(page.getByRole('button', { name: 'إزالة TX-2.pdf' })).toHaveCount(0)

  // A better picture of the same transfer is there after the phone has closed the app.
  await page.getByLabel('رقم مرجع العملية').fill('TX-2')
  const better = { name: 'أوضح.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
  await chooseFile(page.getByRole('button', { name: 'من الملفات' }), better)
  await page.reload()
  await expect(page.getByText(better.name)).toBeVisible()
})

test('an order that is cancelled while its customer chooses how to pay asks for no money', async ({ page, api }) => {
  const id = await placeOrder(api)
  await signInAs(page, people.customer, `/orders/${id}/payment`)
  const choose = page.getByRole('button', { name: 'اختيار' })
  await expect(choose).toHaveCount(2)
  await api(people.customer, `PATCH /orders/${id}/cancel`, {
    reasonCode: 'OTHER',
    reason: 'غيرت رأيي',
    acknowledged: true,
  })
  await expect(page.getByText('إن كنت قد حوّلت المبلغ فاطلب من المتجر إعادته')).toBeVisible()
  await expect(choose).toHaveCount(0)
})

test('a transfer and its receipt are there again after Android has ended the browser', async ({ page }) => {
  await signInAs(page, people.customer, '/marketplace/checkout-preview')
  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  await page.getByLabel('أوافق على شروط الشراء').check()
  await page.getByLabel('رقم العملية أو المرجع').fill('TX-7788')
  const receipt = { name: 'سند.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
  await chooseFile(page.getByRole('button', { name: 'من الملفات' }), receipt)
  await page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { get: () => 'hidden' })
    document.dispatchEvent(new Event('visibilitychange'))
    sessionStorage.clear()
    // A browser that is ended writes nothing more.
    Storage.prototype.setItem = () => {}
  })
  await page.reload()
  await expect(page.getByLabel('رقم العملية أو المرجع')).toHaveValue('TX-7788')
  await expect(page.getByText(receipt.name)).toBeVisible()
})
