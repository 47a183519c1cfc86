import type { Page } from '@playwright/test'
import { button } from '../controls'
import { expect, people, signInAs, tapMap, test } from '../market'
import { holdRequests } from '../waiting'

const card = (page: Page, name: string) => page.getByRole('link', { name: `فرع ${name} - ` }).locator('..')

test('a new branch is offered at the checkout once it has stock, and until it is disabled', async ({
  page,
  api,
  control,
  asPerson,
}) => {
  test.slow()
  await signInAs(page, people.storeOwner, '/merchant/branches/create')
  await page.getByLabel('اسم الفرع').fill('فرع الروضة')
  await page.getByLabel('رقم الهاتف').fill('٧٧٧١٢٣٤٥٧')
  await button(page, 'تحديد الموقع على الخريطة').click()
  await tapMap(page, 150, 200)
  await expect(page.getByRole('dialog')).toContainText('صنعاء')
  await button(page, 'تأكيد الموقع').click()
  await page.getByRole('group', { name: 'الأحد' }).getByLabel('يفتح').fill('07:30')
  await page.getByLabel('الجمعة').getByRole('switch').uncheck()
  await page.reload()

  await control({ failAfterWrite: { path: '/organizations/*/branches', method: 'POST' } })
  await button(page, 'حفظ الفرع').click()
  await expect(card(page, 'فرع الروضة')).toHaveCount(1)
  await card(page, 'فرع الروضة').getByRole('link', { name: 'التفاصيل' }).click()
  for (const text of ['777123457', '07:30 – 21:00', 'صنعاء']) await expect(page.getByRole('main')).toContainText(text)
  const toBranchId = page.url().split('/').at(-2)

  await api(people.newCustomer, 'POST /cart/items', { listingId: 101, quantity: 1 })
  const offered = async () =>
    JSON.stringify(await api(people.newCustomer, 'POST /checkout/preview', { fulfillmentMethod: 'PICKUP' }))
  expect(await offered()).not.toContain('فرع الروضة')
  await api(people.storeOwner, 'POST /merchant/organizations/11/inventory/transfer', {
    inventoryId: 101,
    listingId: 101,
    toBranchId,
    quantity: 2,
  })
  await api(people.customer, 'POST /cart/items', { listingId: 101, quantity: 1 })
  const customer = await asPerson(people.customer, '/marketplace/checkout-preview')
  await expect(customer.getByRole('option', { name: /فرع الروضة/ })).toBeAttached()

  await page.goto('/merchant/branches')
  await button(card(page, 'فرع الروضة'), 'المزيد').click()
  await page.getByRole('dialog').getByText('تعطيل الفرع').click()
  await button(page.getByRole('dialog', { name: 'تعطيل الفرع' }), 'تعطيل الفرع').click()
  await expect(card(page, 'فرع الروضة')).toContainText('معطل')
  expect(await offered()).not.toContain('فرع الروضة')
  await page.goto('/merchant/listings/create')
  await expect(page.getByRole('option', { name: 'فرع الروضة (معطل)' })).toBeAttached()
})

test('branches stand where most orders wait, and what needs attention by its weight, however late the orders come', async ({
  page,
}) => {
  const releaseOrders = await holdRequests(page, /\/merchant\/orders$/)
  await signInAs(page, people.storeOwner, '/merchant/branches')
  const details = page.getByRole('link', { name: /^فرع .* - / })
  await expect(details.first()).toHaveAccessibleName(/الرئيسي/)
  releaseOrders()
  await expect(details.nth(1)).toHaveAccessibleName(/فرع حدة/)

  const releaseSummary = await holdRequests(page, /\/merchant\/dashboard\/summary/)
  await page.goto('/merchant/hub')
  await expect(page.getByRole('link', { name: 'الفروع', exact: true }).first()).toBeVisible()
  releaseSummary()
  const waiting = page.getByRole('region', { name: 'يحتاج انتباهك' }).getByRole('link')
  await expect(waiting.first()).toHaveAccessibleName(/طلبات جديدة/)
  await expect(waiting.nth(1)).toHaveAccessibleName(/محادث/)
})

test('who may see branches but no orders is not told of a failure that no retry can mend', async ({ page, api }) => {
  const employee = { displayName: 'هشام', phone: '+967770555123', permissions: ['merchant.branches.view'] }
  await api(people.storeOwner, 'POST /organizations/11/employees', { ...employee, branchIds: ['112'] })
  const refused: string[] = []
  page.on('response', reply => reply.status() === 403 && refused.push(reply.url()))
  await signInAs(page, '770555123', '/merchant/branches')
  await card(page, 'فرع حدة').getByRole('link', { name: 'التفاصيل' }).click()
  await expect(page.getByText('التواصل والموقع')).toBeVisible()
  expect(refused).toEqual([])
})

test('a branch manager edits his own branch and cannot touch another', async ({ page, api }) => {
  await signInAs(page, people.branchManager, '/merchant/branches')
  await expect(page.getByRole('link', { name: 'التفاصيل' })).toHaveCount(1)
  await expect(page.getByRole('link', { name: 'إضافة فرع' })).toHaveCount(0)
  await card(page, 'فرع حدة').getByRole('link', { name: 'تعديل' }).click()
  await page.getByLabel('البريد الإلكتروني').fill('hadda@example.com')
  await button(page, 'تحديث الفرع').click()
  await expect(page.getByText('تم تحديث الفرع بنجاح.')).toBeVisible()

  await page.goto('/merchant/branches/111/edit')
  await expect(page.getByText('لا تملك صلاحية تعديل هذا الفرع')).toBeVisible()
  await page.goto('/merchant/branches/111/details')
  await expect(page.getByText('لا تملك صلاحية الوصول إلى هذا الفرع.')).toBeVisible()
  await expect(
    api(people.branchManager, 'PATCH /organizations/11/branches/111/closure', { temporarilyClosed: true }),
  ).rejects.toThrow()
})
