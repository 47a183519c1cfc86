import type { Page } from '@playwright/test'
import { button, labelled } from '../controls'
import { expect, people, signInAs, test } from '../market'

const name = 'هشام الوصابي'
const phone = '770555123'

async function manage(page: Page) {
  await page.getByRole('searchbox').fill(name)
  await expect(button(page, 'إدارة')).toHaveCount(1)
  await button(labelled(page, name), 'إدارة').click()
  return page.getByRole('dialog', { name: `إدارة ${name}` })
}

test('an employee invited to look at one branch has no write buttons, until the owner gives more', async ({
  page,
  control,
  asPerson,
}) => {
  test.slow()
  await control({ selfWalking: { on: false } })
  await signInAs(page, people.storeOwner, '/organization/branches-employees')
  await button(page, 'إضافة موظف').click()
  const form = page.getByRole('dialog', { name: 'موظف جديد' })
  await form.getByLabel('اسم الموظف').fill(name)
  await form.getByLabel('جوال الموظف').fill(phone)
  for (const label of ['جميع الفروع', 'فرع حدة', 'فرع الحصبة']) await form.getByLabel(label).uncheck()
  await form.getByLabel('عرض المخزون').check()
  await button(form, 'إضافة موظف بصلاحيات مبدئية').click()
  await expect(form).toBeHidden()

  const employee = await asPerson(phone, '/merchant/orders')
  const main = employee.getByRole('main')
  const places = [
    { path: '/merchant/orders', list: 'الطلبات', writes: /^(قبول|رفض|بدء|إسناد موصل)/ },
    { path: '/merchant/listings', list: 'المنتجات', writes: /^(تعديل|إضافة منتج|حذف)/ },
    { path: '/merchant/inventory', list: 'المخزون', writes: /^إضافة كمية/ },
  ]
  async function visit({ path, list, writes }: (typeof places)[number]) {
    await employee.goto(path)
    await expect(main.getByRole('region', { name: list, exact: true })).toContainText(/\d/)
    await expect(main).toContainText('الفرع الرئيسي')
    await expect(main).not.toContainText(/فرع حدة|فرع الحصبة/)
    return main.getByRole('button', { name: writes }).or(main.getByRole('link', { name: writes }))
  }
  for (const place of places) await expect(await visit(place)).toHaveCount(0)

  await page.goto('/merchant/employees')
  const sheet = await manage(page)
  await expect(sheet.getByRole('checkbox', { name: /^عرض/, checked: true })).toHaveCount(3)
  for (const right of [/^إدارة الطلبات/, /^إدارة المنتجات/, /^إدارة المخزون/])
    await sheet.getByRole('checkbox', { name: right }).check()
  await button(sheet, 'حفظ التعديلات').click()
  await expect(sheet).toBeHidden()

  for (const place of places) await expect((await visit(place)).first()).toBeVisible()
})

test('a branch manager invites a colleague once, takes back a half-saved change, and removes them', async ({
  page,
  control,
  api,
}) => {
  await signInAs(page, people.branchManager, '/merchant/employees')
  await expect(labelled(page, 'وليد ناصر الآنسي')).toBeVisible()
  await expect(button(page, 'إدارة')).toHaveCount(0)

  await button(page, 'إضافة موظف').click()
  const form = page.getByRole('dialog', { name: 'إضافة موظف' })
  await expect(form.getByRole('checkbox')).toHaveCount(1)
  await form.getByLabel('اسم الموظف').fill(name)
  await button(form, 'إضافة الموظف').click()
  await expect(form).toContainText('أدخل رقم الجوال أو البريد الإلكتروني')
  await form.getByLabel('رقم الجوال').fill('٧٧٠ ٥٥٥ ١٢٣')
  await control({ failAfterWrite: { path: '/organizations/*/employees', method: 'POST' } })
  await button(form, 'إضافة الموظف').click()
  await expect(page.getByText('تم حفظ الموظف بنجاح')).toBeVisible()

  const sheet = await manage(page)
  const right = sheet.getByRole('checkbox', { name: /^إدارة الطلبات/ })
  await right.uncheck()
  await sheet.getByLabel('الحالة').selectOption({ label: 'موقوف' })
  await control({ fail: { path: '/organizations/*/employees/*/status', status: 403 } })
  await button(sheet, 'حفظ التعديلات').click()
  await expect(sheet.getByText('ليس لديك صلاحية لإدارة الموظفين')).toBeVisible()
  await right.check()
  await button(sheet, 'حفظ التعديلات').click()
  await expect(labelled(page, name)).toContainText('موقوف')
  expect(await api(people.storeOwner, 'GET /organizations/11/employees')).toContainEqual(
    expect.objectContaining({ display_name: name, permissions: expect.arrayContaining(['merchant.orders.manage']) }),
  )

  await button(await manage(page), 'إزالة من الفريق').click()
  await button(page, 'إزالة').click()
  await expect(page.getByText('غيّر البحث أو الفلاتر لعرض الموظفين.')).toBeVisible()
})

test('a manager left with one right sees its pages alone, and an open tab stops showing what was taken away', async ({
  page,
  api,
}) => {
  const manager = await api(people.branchManager, 'GET /me').then(({ user }) => (user as { id: string }).id)
  const member = (
    await api<{ id: number; user_id: string }[]>(people.storeOwner, 'GET /organizations/11/employees')
  ).find(one => one.user_id === manager)
  const leave = (...permissions: string[]) =>
    api(people.storeOwner, `PUT /organizations/11/employees/${member?.id}/permissions`, { permissions })
  await leave('merchant.orders.view')
  await signInAs(page, people.branchManager, '/merchant/listings')
  await expect(page).toHaveURL(/merchant.orders/)
  const orders = page.getByRole('main').getByRole('region', { name: 'الطلبات', exact: true })
  await expect(orders).toContainText(/\d/)
  await expect(page.getByRole('link', { name: /^(المنتجات|المخزون|الفريق)/ })).toHaveCount(0)
  await page.goto('/merchant/hub')
  await expect(page.getByRole('group', { name: 'الفروع المسندة' })).toContainText('1 فرع')

  await page.goto('/merchant/orders')
  await expect(orders).toContainText(/\d/)
  await leave()
  await page
    .getByRole('button', { name: /^تحديث/ })
    .first()
    .click()
  await expect(page).not.toHaveURL(/merchant.orders/)
  await expect(orders).toBeHidden()
})

test('a step that is refused for lack of a right takes along the buttons that need it', async ({ page, api }) => {
  const manager = await api(people.branchManager, 'GET /me').then(({ user }) => (user as { id: string }).id)
  const team = await api<{ id: number; user_id: string }[]>(people.storeOwner, 'GET /organizations/11/employees')
  const member = team.find(one => one.user_id === manager)
  const access = `PUT /organizations/11/employees/${member?.id}/permissions` as const
  await api(people.storeOwner, access, { permissions: ['merchant.orders.manage'], memberRole: 'employee' })
  await signInAs(page, people.branchManager, '/merchant/orders')
  const step = button(page, 'جاهز')
  await expect(step).toBeVisible()
  await api(people.storeOwner, access, { permissions: ['merchant.orders.view'], memberRole: 'employee' })
  await step.click()
  await expect(page.getByText('ليس لديك صلاحية')).toBeVisible()
  await expect(step).toHaveCount(0)
  await expect(page.getByRole('region', { name: 'الطلبات', exact: true })).toContainText('BR-')
})

test('who may only see the team is offered no change', async ({ page }) => {
  await signInAs(page, people.viewer, '/merchant/team')
  await expect(page.getByText('آخر أعضاء الفريق')).toBeVisible()
  await expect(page.getByRole('link', { name: /الأدوار والصلاحيات|سجل النشاط/ })).toHaveCount(0)
  await page
    .getByRole('main')
    .getByRole('link', { name: /^الموظفون/ })
    .click()
  await expect(labelled(page, 'مروان عبده القدسي')).toBeVisible()
  await expect(page.getByRole('button', { name: /^(إدارة|إضافة موظف)$/ })).toHaveCount(0)
})
