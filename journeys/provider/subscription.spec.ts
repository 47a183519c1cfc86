import type { Page } from '@playwright/test'
import { button, labelled } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { chooseFile } from '../waiting'

const proof = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
const attach = (page: Page, name: string) => chooseFile(button(page, 'اختيار ملف'), proof(name))
const address = '/provider-onboarding/subscription'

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

test('a proof of the old price is not sent for the new one', async ({ page, api }) => {
  await signInAs(page, people.expiredWorkshop, address)
  await attach(page, 'old.pdf')
  const plans = await api<Record<string, unknown>[]>(people.administrator, 'GET /subscriptions/plans')
  const plan = plans.find(one => one.code === 'WORKSHOP_BASIC_MONTHLY') ?? {}
  await api(people.administrator, `PATCH /admin/subscriptions/plans/${plan.id}`, {
    ...{ code: plan.code, nameAr: plan.name_ar, targetType: plan.target_type, durationDays: plan.duration_days },
    ...{ billingPeriod: plan.billing_period, featureCodes: plan.feature_codes, limits: plan.limits, priceAmount: 6500 },
  })

  await button(page, 'رفع السند وإرسال الاشتراك للمراجعة').click()
  await expect(page.getByText('السند السابق لمبلغ 5000 YER، والمطلوب الآن 6500 YER')).toBeVisible()
  await expect(button(page, 'رفع السند وإرسال الاشتراك للمراجعة')).toBeHidden()
  await attach(page, 'new.pdf')
  await button(page, 'رفع السند وإرسال الاشتراك للمراجعة').click()
  await expect(page).toHaveURL(/provider-onboarding\/status/)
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
