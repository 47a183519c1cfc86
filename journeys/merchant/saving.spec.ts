import type { Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'

const owner = people.storeOwner
const bankAccounts = '/organizations/11/bank-accounts'

const creations = [
  {
    record: 'a bank account',
    address: '/merchant/store-profile',
    path: bankAccounts,
    list: bankAccounts,
    async fill(page: Page) {
      await button(page, 'إضافة الحساب البنكي').click()
      const form = page.getByRole('dialog')
      await form.getByLabel('اسم البنك').fill('بنك اليمن')
      await form.getByLabel('اسم صاحب الحساب').fill('متجر النور')
      await form.getByLabel('رقم الحساب').fill('٥٥٢١٠٧')
      await button(form, 'إضافة الحساب البنكي').click()
    },
    done: 'تمت إضافة الحساب البنكي',
    stored: { account_number: '552107' },
  },
  {
    record: 'a coupon',
    address: '/merchant/promotions',
    path: '/merchant/coupons',
    list: '/merchant/coupons',
    async fill(page: Page) {
      await page.getByLabel('كود الخصم').fill('EID٢٥')
      await page.getByLabel('قيمة الخصم').fill('١٥')
      await button(page, 'حفظ العرض').click()
    },
    done: 'تم حفظ العرض',
    stored: { code: 'EID25' },
  },
] as const

for (const { record, address, path, list, fill, done, stored } of creations) {
  test(`${record} whose answer is lost is there once, with Latin digits, and its form is empty again`, async ({
    page,
    api,
    control,
  }) => {
    const before = await api<JsonMap[]>(owner, `GET ${list}`)
    await signInAs(page, owner, address)
    await control({ failAfterWrite: { path, method: 'POST', status: 504 } })
    await fill(page)
    await expect(page.getByText(done)).toBeVisible()
    const after = await api<JsonMap[]>(owner, `GET ${list}`)
    expect(after).toHaveLength(before.length + 1)
    expect(after).toContainEqual(expect.objectContaining(stored))
    await page.reload()
    await expect(page.getByText('هذه كتابتك السابقة')).toHaveCount(0)
  })
}

test("a store's profile saves what was changed; typing that was abandoned says so and does not go live", async ({
  page,
  api,
  control,
}) => {
  const store = () => api(owner, 'GET /organizations/11')
  const before = await store()
  const phone = page.getByLabel('رقم الهاتف الرئيسي')
  const save = button(page, 'حفظ بيانات المتجر')
  await signInAs(page, owner, '/merchant/store-profile')
  await phone.fill('000')
  await page.goto('/merchant/settings')
  await page.goto('/merchant/store-profile')
  await expect(page.getByText('هذه كتابتك السابقة التي لم تُحفظ بعد')).toBeVisible()
  await button(page, 'تجاهلها').click()
  await expect(phone).not.toHaveValue('000')

  await api(owner, 'PATCH /organizations/11', { legalName: 'اسم جديد من زميل' })
  // Nobody knows what the server has after this, so the phone that is put back must be sent again.
  const typed = await phone.inputValue()
  await control({ failAfterWrite: { path: '/organizations/11', method: 'PATCH', status: 500, times: 2 } })
  await phone.fill('٧٧٧٠٠٠٠٠٠')
  await save.click()
  await expect(page.getByText('قد تكون العملية تمت')).toBeVisible()
  await phone.fill(typed)
  await save.click()
  await expect(page.getByText('تم تحديث ملف المتجر')).toBeVisible()
  expect(await store()).toMatchObject({ primary_phone: before.primary_phone, legal_name: 'اسم جديد من زميل' })
})

test('a preparation time that was emptied stays empty when another policy is saved', async ({ page, api }) => {
  const minutes = page.getByLabel('متوسط تجهيز الطلب بالدقائق')
  await signInAs(page, owner, '/merchant/policies')
  await expect(minutes).toHaveValue('45')
  for (const [field, value] of [
    [minutes, ''],
    [page.getByRole('textbox', { name: 'سياسة الضمان' }), 'ضمان سنة'],
  ] as const) {
    await field.fill(value)
    await button(page, 'حفظ كل السياسات').click()
    await expect(page.getByText('تم حفظ السياسات التشغيلية')).toBeVisible()
    await page.reload()
    await expect(minutes).toHaveValue('')
  }
  expect((await api(owner, 'GET /organizations/11')).merchant_profile).toMatchObject({
    average_preparation_minutes: null,
  })
})

test("a branch's new hours that cannot be saved do not fail its name, and a colleague's phone and hours stand", async ({
  page,
  api,
  control,
}) => {
  const path = '/organizations/11/branches/112'
  await signInAs(page, owner, '/merchant/branches/112/edit')
  const name = page.getByLabel(/^اسم الفرع/)
  const save = button(page, 'تحديث الفرع')
  const before = await name.inputValue()
  const hours = async () => (await api<{ businessHours: JsonMap[] }>(owner, `GET ${path}`)).businessHours
  const sunday = { dayOfWeek: 0, openTime: '10:15', closeTime: '20:45', isClosed: false }
  await api(owner, `PATCH ${path}`, { phone: '+967777111222' })
  await api(owner, `PUT ${path}/business-hours`, { items: [sunday, ...(await hours()).slice(1)] })
  await control({ fail: { path: `${path}/business-hours`, method: 'PUT', status: 422 } })
  await name.fill('فرع حدة الجديد')
  const friday = page.getByRole('switch', { name: /الجمعة/ })
  const fridayWasOpen = await friday.isChecked()
  await friday.click()
  await save.click()
  await expect(page.getByText('حُفظ الفرع، لكن تعذر حفظ أوقات العمل')).toBeVisible()
  expect(await api(owner, `GET ${path}`)).toMatchObject({ branchName: 'فرع حدة الجديد', phone: '+967777111222' })
  await name.fill(before)
  await save.click()
  await expect(page).toHaveURL('/merchant/branches')
  expect(await api(owner, `GET ${path}`)).toMatchObject({ branchName: before })
  expect((await hours())[0]).toMatchObject(sunday)
  expect((await hours())[5]).toMatchObject({ isClosed: fridayWasOpen })
})

test('a form that was opened by its address leads into the app when nobody waits for its answer', async ({ page }) => {
  const branch = '**/organizations/11/branches/112'
  await signInAs(page, owner, '/merchant/branches/112/edit')
  await page.getByLabel(/^اسم الفرع/).fill('فرع حدة الجديد')
  await page.route(branch, route => (route.request().method() === 'PATCH' ? route.abort() : route.continue()))
  await button(page, 'تحديث الفرع').click()
  await button(page, 'الخروج دون انتظار').click()
  await expect(page).toHaveURL('/merchant/hub')
  await page.unroute(branch)
  await expect(page.getByText('تم تحديث الفرع بنجاح.')).toBeVisible()
})
