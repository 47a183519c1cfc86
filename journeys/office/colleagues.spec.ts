import type { JsonMap } from '@/core/read/read'
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { clickTheOnly } from '../waiting'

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
