import { button, labelled } from '../controls'
import { expect, people, signInAs, test } from '../market'

test('whoever closes a branch, an account or the store reads first who counts on it', async ({ page, asPerson }) => {
  test.slow()
  const question = page.getByRole('dialog')
  await signInAs(page, people.storeOwner, '/organization/branches-employees')
  await button(labelled(page, 'الفرع الرئيسي'), 'إغلاق').click()
  await expect(question).toContainText(/طلبات فيه لم تكتمل: .*BR-/)

  await page.goto('/merchant/payments?tab=accounts')
  const account = labelled(page, 'بنك الوادي التجاري')
  await button(account, 'حذف').click()
  await expect(question).toContainText('BR-7096')
  await button(question, 'إلغاء').click()
  await button(account, 'تعديل').click()
  await expect(question).not.toContainText('BR-7096')
  await page.getByLabel('يظهر للعملاء عند الدفع').click()
  await expect(question).toContainText('BR-7096')

  await page.goto('/merchant/branches/111/edit')
  await page.getByLabel('العنوان التفصيلي *').fill('شارع الزبيري')
  await expect(page.getByText('سيأتي عملاء إلى هذا الفرع')).toContainText('BR-7096')

  await page.goto('/merchant/settings')
  await page.getByRole('switch', { name: 'تفعيل وضع الإجازة' }).click()
  await expect(question).toContainText(/طلبات لم تكتمل: \d+/)

  const workshop = await asPerson(people.workshopOwner, '/organization/branches-employees')
  await button(workshop, 'إغلاق').first().click()
  await expect(workshop.getByRole('dialog')).toContainText(/حجوزات قادمة تبقى قائمة: \d+/)
  await expect(workshop.getByRole('dialog')).toContainText('سيارات في الفرع لم تُسلّم: MO-501')
})

test('a driver who is stopped, or gets another role, is named with what he still carries', async ({ page, api }) => {
  const name = 'ناصر قاسم العريقي'
  const permissions = ['delivery.shipments.assigned', 'delivery.shipments.status.update']
  const driver = { displayName: name, phone: '770555321', memberRole: 'driver', permissions, branchIds: [111] }
  await api(people.storeOwner, 'POST /organizations/11/employees', driver)
  const drivers = await api<{ id: number; fullName: string }[]>(people.storeOwner, 'GET /delivery/drivers')
  const driverId = drivers.find(one => one.fullName === name)?.id
  await api(people.storeOwner, 'POST /delivery/orders/7094/shipments', { driverId })

  const dialog = page.getByRole('dialog')
  const carried = /طلبات لم يسلّمها بعد: BR-7094/
  await signInAs(page, people.storeOwner, '/organization/branches-employees')
  await button(labelled(page, name), 'إيقاف').click()
  await expect(dialog).toContainText(carried)

  await page.goto('/merchant/employees')
  await button(labelled(page, name), 'إدارة').click()
  await expect(dialog.getByLabel('الدور')).toBeVisible()
  await expect(dialog).not.toContainText(carried)
  await dialog.getByLabel('الدور').selectOption({ label: 'مدير فرع' })
  await expect(dialog).toContainText(carried)
})

test('whoever may not read the orders is told to ask before a branch closes', async ({ api, asPerson }) => {
  const member = { displayName: 'مدير الفريق', phone: '770555321', memberRole: 'merchant_employee', allBranches: true }
  await api(people.storeOwner, 'POST /organizations/11/employees', {
    ...member,
    permissions: ['merchant.employees.manage', 'merchant.branches.manage'],
  })
  const page = await asPerson('770555321', '/organization/branches-employees')
  await button(labelled(page, 'الفرع الرئيسي'), 'إغلاق').click()
  await expect(page.getByRole('dialog')).toContainText('لا تظهر لك الطلبات التي لم تكتمل')
})
