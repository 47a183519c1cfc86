import type { Page } from '@playwright/test'
import { button, labelled } from '../controls'
import { expect, type Market, people, signInAs, test } from '../market'
import { chooseFile } from '../waiting'

const proof = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
const attach = (page: Page, name: string) => chooseFile(button(page, 'اختيار ملف'), proof(name))
const address = '/provider-onboarding/subscription'

/** Changes the plan that the expired workshop had. */
async function editPlan(api: Market['api'], changes: object) {
  const plans = await api<Record<string, unknown>[]>(people.administrator, 'GET /admin/subscriptions/plans')
  const plan = plans.find(one => one.code === 'WORKSHOP_BASIC_MONTHLY') ?? {}
  await api(people.administrator, `PATCH /admin/subscriptions/plans/${plan.id}`, {
    ...{ code: plan.code, nameAr: plan.name_ar, targetType: plan.target_type, durationDays: plan.duration_days },
    ...{ billingPeriod: plan.billing_period, featureCodes: plan.feature_codes, limits: plan.limits },
    ...{ priceAmount: plan.price_amount, ...changes },
  })
}

test('a refused upgrade stays on the page with its reason, until the next one is sent', async ({ page, api }) => {
  await signInAs(page, people.basicStore, address)
  await expect(page.getByText('الترقية قيد المراجعة')).toBeVisible()
  const note = 'السند لحوالة أخرى'
  await api(people.administrator, 'POST /admin/subscriptions/sub-12-upgrade/reject', { note })

  const refused = labelled(page, 'طلب ترقية • مرفوض')
  await expect(refused).toContainText(note, { timeout: 20_000 })
  await expect(refused).toContainText('فلا تحوّله مرة أخرى')
  await labelled(page, 'الباقة المتقدمة الشهرية').click()
  await attach(page, 'right.pdf')
  await button(page, 'رفع سند الترقية وإرساله للمراجعة').click()
  await expect(page.getByText('الترقية قيد المراجعة')).toBeVisible()
  await expect(refused).toBeHidden()
})

test('whoever has paid before the price rose pays the difference only', async ({ page, api }) => {
  await signInAs(page, people.expiredWorkshop, address)
  await attach(page, 'old.pdf')
  await editPlan(api, { priceAmount: 6500 })

  const send = button(page, 'رفع السند وإرسال الاشتراك للمراجعة')
  await send.click()
  await expect(page.getByText('فحوّل الباقي فقط، 1500 YER')).toBeVisible()
  await expect(send).toBeHidden()
  // The phone closes the app while its owner is at the bank.
  await page.reload()
  await expect(page.getByText('فحوّل الباقي فقط، 1500 YER')).toBeVisible()
  await attach(page, 'both.pdf')
  await expect(page.getByText('فحوّل الباقي')).toBeHidden()

  await editPlan(api, { priceAmount: 6000 })
  await page.reload()
  await expect(page.getByText('واطلب من الدعم إعادة الزيادة 500 YER')).toBeVisible()
  await attach(page, 'both.pdf')
  await send.click()
  await expect(page).toHaveURL(/provider-onboarding\/status/)

  // What was paid for this plan pays for no other.
  const { subscription } = await api<{ subscription: { id: string } }>(
    people.expiredWorkshop,
    'GET /merchant/subscription',
  )
  await api(people.administrator, `POST /admin/subscriptions/${subscription.id}/approve`, {})
  await page.goto(address)
  await expect(page.getByText('حسابات المنصة الرسمية')).toBeVisible()
  await expect(page.getByText('كان المطلوب')).toHaveCount(0)
})

test('whoever has paid for a plan that is withdrawn pays the difference to another, whichever they look at', async ({
  page,
  api,
}) => {
  await signInAs(page, people.expiredWorkshop, address)
  await expect(page.getByText('حسابات المنصة الرسمية')).toBeVisible()
  await editPlan(api, { status: 'ARCHIVED' })
  await page.reload()
  await expect(page.getByText(/كان المطلوب 5000 YER لـ«الباقة الأساسية الشهرية»/)).toBeVisible()
  await labelled(page, 'الباقة الاحترافية الشهرية').click()
  await expect(page.getByText('فحوّل الباقي فقط، 15000 YER')).toBeVisible()
  await button(page, 'لم أحوّل بعد').click()
  await expect(page.getByText('كان المطلوب')).toBeHidden()
})

test('whoever has paid to an account that was replaced since names that one, and pays once', async ({ page, api }) => {
  await signInAs(page, people.expiredWorkshop, address)
  const accounts = await api<Record<string, unknown>[]>(people.administrator, 'GET /admin/subscriptions/accounts')
  const second = accounts[1] ?? {}
  const old = String(second.account_number ?? second.accountNumber)
  await page.getByRole('radio', { name: String(second.bank_name ?? second.bankName) }).check()
  await api(people.administrator, `PATCH /admin/subscriptions/accounts/${second.id}`, {
    ...{ bankName: 'بنك آخر', accountName: 'منصة برنتوفا', accountNumber: '999000111' },
  })
  await page.reload()
  await expect(page.getByText('غيّرت المنصة حسابها')).toContainText(old)
  await expect(page.getByText('999000111')).toBeHidden()

  await attach(page, 'receipt.pdf')
  const sent = page.waitForRequest(/subscriptions\/apply/)
  await button(page, 'رفع السند وإرسال الاشتراك للمراجعة').click()
  const body = (await sent).postDataJSON()
  expect([body.paymentAccountId, body.proofFileName]).toEqual([second.id, expect.stringContaining(old)])
})

test('a receipt for an upgrade stays for that plan and account when the running one ends before it is sent', async ({
  page,
  control,
}) => {
  await signInAs(page, '733000007', address)
  const upgrade = labelled(page, 'الباقة الاحترافية الشهرية')
  await expect(upgrade).toHaveAttribute('aria-pressed', 'true')
  await page.getByRole('radio', { name: 'محفظة رصيدي' }).check()
  await attach(page, 'paid.pdf')
  await control({ endSubscription: { organizationId: 13 } })
  await button(page, 'تحديث').click()
  const send = button(page, 'رفع السند وإرسال الاشتراك للمراجعة')
  await expect(send).toBeVisible()
  await expect(upgrade).toHaveAttribute('aria-pressed', 'true')
  const sent = page.waitForRequest(/subscriptions\/apply/)
  await send.click()
  expect((await sent).postDataJSON()).toMatchObject({ amount: 26_000, paymentAccountId: 802 })
})

test('a plan that ends while an upgrade waits is said to have ended, and the office sees the hurry', async ({
  page,
  control,
  asPerson,
}) => {
  await control({ endSubscription: { organizationId: 12 } })
  await signInAs(page, people.basicStore, address)
  await expect(labelled(page, 'طلب ترقية قيد المراجعة')).toContainText('انتهت باقتك الحالية')
  await expect(page.getByText(/ما زالت فعالة|تبقى الباقة الحالية/)).toHaveCount(0)
  await expect(page.getByText(/لا تحوّل المبلغ مرة أخرى/)).toBeVisible()

  const office = await asPerson(people.administrator, '/admin/subscriptions')
  await expect(office.getByText('الحساب متوقف عن العمل حتى قرارك')).toHaveCount(1)
})
