import type { Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'
import { button, pressIfThere } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { clickTheOnly, neverAnswer } from '../waiting'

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
  const typed = await phone.inputValue()
  await control({ failAfterWrite: { path: '/organizations/11', method: 'PATCH', status: 504 } })
  for (const number of ['٧٧٧٠٠٠٠٠٠', typed]) {
    await phone.fill(number)
    await save.click()
    await expect(save).toBeEnabled()
    await expect(page.getByText('تم تحديث ملف المتجر').last()).toBeVisible()
  }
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

test('a form that was opened by its address leads into the app when nobody waits for its answer, and nothing more is sent', async ({
  page,
  api,
}) => {
  const branch = '**/organizations/11/branches/112'
  await signInAs(page, owner, '/merchant/branches/112/edit')
  await page.getByLabel(/^اسم الفرع/).fill('فرع حدة الجديد')
  await page.route(branch, route => (route.request().method() === 'PATCH' ? route.abort() : route.continue()))
  await button(page, 'تحديث الفرع').click()
  await button(page, 'الخروج دون انتظار').click()
  await expect(page).toHaveURL('/merchant/hub')
  await page.unroute(branch)
  await page.waitForTimeout(6000)
  expect(await api(owner, 'GET /organizations/11/branches/112')).toMatchObject({ branchName: 'فرع حدة' })
})

/** What this page writes there gets no answer, and does not arrive. */
const cut = (page: Page, url: string) =>
  page.route(url, route => (route.request().method() === 'GET' ? route.fallback() : route.abort()))
const wait = (page: Page) => page.getByRole('button', { name: /^(تأكيد الحفظ|التأكيد) الآن$/ })

test('a price that nobody waits for any more does not come back over the one that was saved after it', async ({
  page,
  api,
}) => {
  const listing = '/merchant/listings/101'
  const price = page.getByLabel('السعر (ر.ي)')
  const save = button(page, 'حفظ جميع التعديلات')
  await api(owner, `PATCH ${listing}`, { salePrice: null })
  await signInAs(page, owner, `${listing}/edit`)
  await cut(page, `**/api/v1${listing}`)
  await price.fill('180000')
  await save.click()
  await button(page, 'الخروج دون انتظار').click()
  await page.unroute(`**/api/v1${listing}`)
  await page.goto(`${listing}/edit`)
  await price.fill('18000')
  await save.click()
  await expect(page).toHaveURL(`${listing}/details`)
  await page.waitForTimeout(8000)
  expect(await api(owner, `GET ${listing}`)).toMatchObject({ unitPrice: 18_000 })
})

test('an order that a colleague has taken on is not cancelled by a refusal that got no answer', async ({
  page,
  api,
}) => {
  const order = '/merchant/orders/7100'
  await signInAs(page, owner, order)
  await button(page, 'رفض').first().click()
  await page.getByLabel('سبب الرفض').fill('الكمية غير متوفرة')
  await cut(page, `**${order}/status`)
  await button(page, 'تأكيد الرفض').click()
  await expect(wait(page)).toBeVisible()
  await api(owner, `PATCH ${order}/status`, { status: 'CONFIRMED' })
  await page.unroute(`**${order}/status`)
  await pressIfThere(wait(page))
  await expect(page.getByRole('alert')).toContainText('غيّر شخص آخر حالة الطلب إلى «مقبول»')
  await expect(page.getByLabel('سبب الرفض')).toHaveValue('الكمية غير متوفرة')
  expect(await api(owner, `GET ${order}`)).toMatchObject({ status: 'CONFIRMED' })
})

test('a delivery price that was left unanswered is not written into the next store on the same phone', async ({
  page,
  api,
}) => {
  const policy = async (who: string) => (await api(who, 'GET /delivery/merchant/shipments')).feePolicy
  const [own, next] = [await policy(owner), await policy(people.basicStore)]
  await signInAs(page, owner, '/merchant/shipments')
  await page.getByText('الموصلون ورسوم التوصيل').click()
  await button(page, 'تعديل سعر المتر').click()
  await page.getByLabel('سعر المتر بالريال اليمني').fill('77')
  await cut(page, '**/delivery/merchant/fee-policy')
  await button(page, 'حفظ').click()
  await expect(wait(page)).toBeVisible()
  await signInAs(page, people.basicStore, '/merchant/hub')
  await page.unroute('**/delivery/merchant/fee-policy')
  await page.waitForTimeout(6000)
  expect([await policy(owner), await policy(people.basicStore)]).toEqual([own, next])
})

test('a right that a colleague takes away stays away, however late an edit of another one arrives', async ({
  page,
  api,
}) => {
  type Member = { id: number; display_name: string; permissions: string[] }
  const members = '/organizations/11/employees'
  const member = async () =>
    (await api<Member[]>(owner, `GET ${members}`)).find(one => one.permissions.length > 2) as Member
  const { id, display_name: name, permissions } = await member()
  const [taken] = permissions
  await signInAs(page, owner, '/merchant/employees')
  await page.getByRole('searchbox').fill(name)
  await clickTheOnly(button(page, 'إدارة'))
  const form = page.getByRole('dialog', { name: `إدارة ${name}` })
  await form.getByRole('checkbox', { name: 'عرض الفريق' }).uncheck()
  await cut(page, `**${members}/**`)
  await button(form, 'حفظ التعديلات').click()
  await expect(wait(page)).toBeVisible()
  await api(owner, `PUT ${members}/${id}/permissions`, { permissions: permissions.filter(one => one !== taken) })
  await page.unroute(`**${members}/**`)
  await pressIfThere(wait(page))
  await expect(form).toBeHidden()
  const left = permissions.filter(one => one !== taken && one !== 'merchant.team.view')
  expect((await member()).permissions.sort()).toEqual(left.sort())
})

test('an equal stock movement after a reload is a second one', async ({ page, api }) => {
  const held = async () => (await api(owner, 'GET /merchant/listings/101')).availableQuantity as number
  const before = await held()
  page.on('dialog', leaving => leaving.accept())
  await signInAs(page, owner, '/merchant/inventory')
  for (const count of [1, 2]) {
    await page.getByPlaceholder('اسم المنتج أو SKU').fill('04465-0K340')
    await clickTheOnly(button(page, 'إضافة كمية'))
    await page.getByLabel('الكمية', { exact: true }).fill('5')
    const { isThere } = await neverAnswer(page, '**/inventory/adjust')
    await button(page, 'إضافة').click()
    await isThere
    await page.reload()
    expect(await held()).toBe(before + 5 * count)
  }
})
