import type { Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'
import { button, openTab } from '../controls'
import { expect, people, signInAs, tapMap, test } from '../market'
import { clickTheOnly, holdRequests } from '../waiting'

async function chooseAction(page: Page, name: string) {
  await clickTheOnly(page.getByRole('main').getByRole('button', { name: 'المزيد' }))
  await page.getByRole('dialog').getByText(name, { exact: true }).click()
}

test('an administrator creates a store for a user, once, who signs in and finds it', async ({
  page,
  control,
  asPerson,
}) => {
  test.slow()
  await signInAs(page, people.administrator, '/admin/stores')
  await button(page, 'إضافة متجر').click()
  await button(page, 'حفظ').click()
  for (const text of ['اختيار مالك الحساب مطلوب', 'الاسم مطلوب ولا يقل عن 3 أحرف', 'من الخريطة أولًا'])
    await expect(page.getByRole('dialog')).toContainText(text)

  await page.getByLabel('بحث باسم التاجر').fill('٠٧٧١٠٠٠٠٠١')
  await expect(page.getByLabel('اختر مالك الحساب').locator('option')).toHaveCount(2)
  await page.getByLabel('اختر مالك الحساب').selectOption({ index: 1 })
  await page.getByLabel('اسم المتجر / الورشة').fill('قطع المقطري')
  for (const level of ['المحافظة', 'المدينة', 'المديرية']) await page.getByLabel(level).selectOption({ index: 1 })
  await button(page, 'تحديد الموقع على الخريطة').click()
  await tapMap(page, 150, 200)
  await expect(page.getByRole('dialog').last()).toContainText('صنعاء')
  await button(page, 'تأكيد الموقع').click()

  await page.getByLabel('رقم التواصل').fill('٧٧٧٠٠٠٩٩٩')

  await page.reload()
  await button(page, 'إضافة متجر').click()
  await expect(page.getByText('هذه كتابتك السابقة')).toBeVisible()
  await control({ failAfterWrite: { path: '/admin/stores', method: 'POST', status: 504 } })
  await button(page, 'حفظ').click()
  await expect(page.getByText('تمت العملية بنجاح')).toBeVisible()
  await page.getByRole('searchbox').fill('قطع المقطري')
  await expect(page.getByText('قطع المقطري', { exact: true })).toHaveCount(1)
  await expect(page.getByRole('main')).toContainText('777000999')

  const owner = await asPerson(people.customer, '/merchant/hub')
  await expect(owner.getByText('قطع المقطري').first()).toBeVisible()
})

test('the offers of a store that is suspended leave the market though the answer is lost, and come back', async ({
  page,
  api,
  control,
}) => {
  const name = 'متجر النور لقطع الغيار'
  const market = async () => JSON.stringify(await api(people.customer, 'GET /listings/customer-home'))
  expect(await market()).toContain(name)

  await signInAs(page, people.administrator, '/admin/stores')
  await page.getByRole('searchbox').fill(name)
  await control({ failAfterWrite: { path: '/admin/stores/*/status', status: 504 } })
  await chooseAction(page, 'تعطيل')
  const question = page.getByRole('dialog', { name: `تعطيل ${name}` })
  await question.getByLabel('السبب').fill('شكاوى من قطع مقلدة')
  await button(question, 'تعطيل').click()
  await expect(page.getByText('تم تعطيل المتجر')).toBeVisible()
  expect(await market()).not.toContain(name)
  const own = await api(people.storeOwner, 'GET /organizations/org-11')
  expect(own.latest_verification).toMatchObject({ review_summary: 'شكاوى من قطع مقلدة' })

  await chooseAction(page, 'تفعيل')
  await expect(page.getByText('تم تفعيل المتجر')).toBeVisible()
  expect(await market()).toContain(name)

  // What the first question has read may not hold any more.
  await holdRequests(page, /admin\/orders$/)
  await chooseAction(page, 'حذف')
  await expect(page.getByRole('dialog')).toContainText('جاري التحقق من الطلبات المفتوحة')
  await expect(page.getByRole('dialog')).toContainText(`هل تريد حذف ${name}؟`)
})

test('the owner of a store that is switched on again at once works again', async ({ page, asPerson }) => {
  await signInAs(page, people.administrator, '/admin/stores')
  await page.getByRole('searchbox').fill('متجر النور لقطع الغيار')
  await expect(button(page, 'تعديل')).toHaveCount(1)
  // Until it has loaded anew, the list does not know that the approval is suspended too.
  await holdRequests(page, /admin\/stores$/)
  await chooseAction(page, 'تعطيل')
  await page.getByRole('dialog').getByLabel('السبب').fill('بلاغ تبيّن أنه خطأ')
  await button(page.getByRole('dialog'), 'تعطيل').click()
  await chooseAction(page, 'تفعيل')
  await expect(page.getByText('تم تفعيل المتجر')).toBeVisible()
  await expect(await asPerson(people.storeOwner)).toHaveURL('/merchant/hub')
})

test('a suspended store is not switched on over a receipt that nobody has judged', async ({ page, api }) => {
  const [office, owner] = [people.administrator, people.underReview]
  const decide = (path: string) => api(office, `POST /admin/${path}`, { notes: 'قرار', channel: 'BOTH' })
  await decide('subscriptions/sub-41/reject')
  await decide('verifications/541/approve')
  const [plan] = await api<JsonMap[]>(owner, 'GET /subscriptions/plans?targetType=MERCHANT')
  const [account] = await api<JsonMap[]>(owner, 'GET /subscriptions/platform-accounts')
  await api(owner, 'POST /subscriptions/apply', {
    planId: plan?.id,
    amount: plan?.price_amount,
    paymentAccountId: account?.id,
    proofReference: 'TR-990041',
    proofFileContentBase64: 'JVBERi0xLjQ=',
  })
  await decide('verifications/541/suspend')

  await signInAs(page, office, '/admin/stores')
  const search = () => page.getByRole('searchbox').fill('متجر الوادي')
  await search()
  await chooseAction(page, 'تفعيل')
  await expect(page.getByText('سند اشتراكه ينتظر القرار')).toBeVisible()

  await page.goto('/admin/subscriptions')
  await openTab(page, 'ترقية/تجديد')
  await button(page.getByRole('group', { name: 'متجر الوادي' }), 'رفض').click()
  await expect(page.getByText('تم رفض الاشتراك')).toBeVisible()
  await page.goto('/admin/stores')
  await search()
  await chooseAction(page, 'تفعيل')
  await expect(page.getByText('تم تفعيل المتجر')).toBeVisible()
})

test('an untouched store is sent back as it was, and takes a branch in its own city', async ({ page, api }) => {
  test.slow()
  const stores = () => api(people.administrator, 'GET /admin/stores')
  const before = await stores()
  await signInAs(page, people.administrator, '/admin/stores')
  await page.getByRole('searchbox').fill('متجر النور')
  await clickTheOnly(button(page, 'تعديل'))
  // Enter in the search for an owner must not send the form.
  await page.getByLabel('بحث باسم التاجر').press('Enter')
  await button(page, 'حفظ').click()
  await expect(page.getByText('تمت العملية بنجاح')).toBeVisible()
  expect(await stores()).toEqual(before)

  await button(page, 'فرع').click()
  await page.getByLabel('المديرية').selectOption({ index: 1 })
  await button(page, 'تحديد الموقع على الخريطة').click()
  await tapMap(page, 150, 200)
  await expect(page.getByRole('dialog').last()).toContainText('صنعاء')
  await button(page, 'تأكيد الموقع').click()
  await button(page, 'إضافة الفرع').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(JSON.stringify(await stores())).toContain('فرع جديد')
})
