import { expect, people, signInAs, test } from '../market'

// The first account of the seeded cart's store.
const number = '1002200417'

test.beforeEach(({ control }) => control({ selfWalking: { on: false } }))

test('nobody reads an account beside an order that cannot be placed', async ({ page, control }) => {
  await signInAs(page, people.customer, '/marketplace/checkout-preview')
  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  const terms = page.getByLabel('أوافق على شروط الشراء')
  const account = page.getByText(number).first()
  const notYet = page.getByRole('main').getByText('لا تحوّل المبلغ الآن')
  await expect(notYet).toBeVisible()
  await expect(account).toBeHidden()
  await terms.check()
  await expect(account).toBeVisible()
  await expect(notYet).toBeHidden()

  await control({ listing: { id: 101, stock: 0 } })
  await page.getByRole('button', { name: 'تحديث السعر والرسوم' }).click()
  await expect(notYet).toBeVisible()
  await expect(account).toBeHidden()
})

test('an order is paid to the account that its store has now, and to nobody while the store has none or is suspended', async ({
  page,
  api,
}) => {
  const choice = { fulfillmentMethod: 'PICKUP' }
  const quote = await api(people.customer, 'POST /checkout/preview', choice)
  const { orders } = await api<{ orders: { id: string }[] }>(people.customer, 'POST /orders', {
    ...choice,
    ...{ checkoutToken: quote.checkout_token, acceptedTerms: true },
    ...{ paymentMethod: 'BANK_TRANSFER', paymentOptionCode: 'MERCHANT_ACCOUNT_811' },
  })
  const id = orders[0]?.id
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
  await shows('30099001')

  await api(people.administrator, 'PATCH /admin/stores/11/status', { status: 'SUSPENDED' })
  await shows('المتجر موقوف')
  await expect(page.getByText('30099001')).toHaveCount(0)
  await expect(page.getByRole('button', { name: /رفع السند|محفظة برنتوفا الآن/ })).toHaveCount(0)
})
