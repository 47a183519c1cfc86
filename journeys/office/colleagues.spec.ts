import type { JsonMap } from '@/core/read/read'
import { button, openTab, row } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'
import { clickTheOnly, holdRequests } from '../waiting'

const edits = [
  {
    record: 'user',
    page: '/admin/users',
    list: '/admin/users',
    isIt: (row: JsonMap) => String(row.phone).endsWith(people.customer),
    query: (row: JsonMap) => String(row.phone),
    colleague: { status: 'BLOCKED' },
    field: 'الاسم الكامل',
    name: 'displayName',
    submit: 'حفظ',
  },
  {
    record: 'store',
    page: '/admin/stores',
    list: '/admin/stores',
    isIt: (row: JsonMap) => row.publicId === 'org-11',
    query: (row: JsonMap) => String(row.displayName),
    colleague: { status: 'SUSPENDED', primaryPhone: '777000999' },
    field: 'اسم المتجر / الورشة',
    name: 'displayName',
    submit: 'حفظ',
  },
  {
    record: 'product',
    page: '/admin/orders',
    list: '/admin/products',
    isIt: (row: JsonMap) => row.status === 'PAUSED',
    query: (row: JsonMap) => `${row.sku} موقوف`,
    colleague: { unitPrice: 987_654 },
    field: 'اسم المنتج *',
    name: 'title',
    submit: 'حفظ التعديلات',
  },
] as const

for (const { record, page: address, list, isIt, query, colleague, field, name, submit } of edits)
  test(`a ${record} whose name is mended keeps what a colleague changed meanwhile, also over a lost answer`, async ({
    page,
    api,
    control,
  }) => {
    const rows = () => api<JsonMap[]>(people.administrator, `GET ${list}`)
    const before = (await rows()).find(isIt) ?? {}
    const id = String(before.publicId ?? before.listingPublicId ?? before.id)
    await signInAs(page, people.administrator, address)
    await page.getByRole('searchbox').fill(query(before))
    await clickTheOnly(button(page, 'تعديل'))
    await page.getByLabel(field, { exact: true }).fill('اسم مصحح')

    await api(people.administrator, `PATCH ${list}/${id}`, colleague)
    await control({ failAfterWrite: { path: `${list}/*`, method: 'PATCH', status: 504 } })
    await button(page, submit).click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    const after = (await rows()).find(row => row.id === before.id)
    expect(after).toMatchObject({ ...colleague, [name]: 'اسم مصحح' })
  })

for (const [address, query, field] of [
  ['/admin/users', people.customer, 'الاسم الكامل'],
  ['/admin/vehicle-catalog', 'Toyota', 'الاسم بالعربية'],
] as const)
  test(`a name on ${address} can be put back before the saved one has come again`, async ({ page, api }) => {
    await signInAs(page, people.administrator, address)
    await page.getByRole('searchbox').fill(query)
    const name = page.getByRole('dialog').getByLabel(field)
    await clickTheOnly(button(page, 'تعديل'))
    const old = await name.inputValue()
    const release = await holdRequests(page, new RegExp(`/api/v1${address}(\\?.*)?$`))
    for (const typed of ['اسم مؤقت', old]) {
      await name.fill(typed)
      await button(page, 'حفظ').click()
      await expect(name).toHaveCount(0)
      if (typed !== old) await button(page, 'تعديل').click()
    }
    release()
    expect(JSON.stringify(await api(people.administrator, `GET ${address}`))).not.toContain('اسم مؤقت')
  })

test("an account and a plan whose names are mended keep a colleague's new number and price", async ({ page, api }) => {
  await page.setViewportSize(wide.viewport)
  const rows = (list: string) => api<JsonMap[]>(people.administrator, `GET /admin/subscriptions/${list}`)
  const [account = {}] = await rows('accounts')
  const plan = (await rows('plans')).find(one => one.name_ar === 'الباقة الأساسية الشهرية') ?? {}
  await signInAs(page, people.administrator, '/admin/subscriptions')

  await openTab(page, 'حسابات المنصة')
  await button(row(page, String(account.account_number)), 'تعديل').click()
  await page.getByLabel('اسم الحساب').fill('اسم مصحح')
  const moved = { bankName: account.bank_name, accountName: account.account_name, accountNumber: '777888' }
  await api(people.administrator, `PATCH /admin/subscriptions/accounts/${account.id}`, moved)
  await button(page, 'حفظ الحساب').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect((await rows('accounts'))[0]).toMatchObject({ account_name: 'اسم مصحح', account_number: '777888' })

  await openTab(page, 'الباقات')
  await button(page.getByLabel('الباقة الأساسية الشهرية (متجر)', { exact: true }), 'تعديل').click()
  await page.getByLabel('اسم الباقة').fill('الباقة الأولى')
  const priced = { code: plan.code, nameAr: plan.name_ar, priceAmount: 9999, durationDays: 30 }
  await api(people.administrator, `PATCH /admin/subscriptions/plans/${plan.id}`, priced)
  await button(page, 'حفظ وتفعيل صلاحيات الباقة').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const saved = (await rows('plans')).find(one => one.id === plan.id)
  expect(saved).toMatchObject({ name_ar: 'الباقة الأولى', price_amount: 9999 })
})

test('of two administrators who decide one request at the same moment, the second is told', async ({ page, api }) => {
  type Request = { id: string; status: string; organization_name: string }
  const queue = () => api<Request[]>(people.administrator, 'GET /admin/verifications')
  await signInAs(page, people.administrator, '/admin/verifications')
  await button(page, 'اعتماد الحساب والاشتراك').first().click()
  const sheet = page.getByRole('dialog')
  const text = await sheet.innerText()
  const request = (await queue()).find(one => text.includes(one.organization_name))
  // The decision leaves before the queue has told of the colleague's.
  await page.route('**/admin/verifications', route => route.abort())
  await api(people.administrator, `POST /admin/verifications/${request?.id}/reject`, { notes: 'ناقص' })
  await button(sheet, 'تأكيد القرار').click()
  await expect(page.getByText('تمت مراجعة هذا الطلب مسبقًا')).toBeVisible()
  expect((await queue()).find(one => one.id === request?.id)?.status).toBe('REJECTED')
})
