import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'

test('a workshop with other hours, and whoever deletes a booked car, read which bookings stay', async ({
  page,
  asPerson,
}) => {
  const question = page.getByRole('dialog')
  await signInAs(page, people.workshopOwner, '/workshop/branches')
  await button(page, 'المزيد').first().click()
  await question.getByText('ساعات العمل').click()
  for (const opens of await question.getByLabel('فتح').all()) if (await opens.isEnabled()) await opens.fill('15:00')
  await expect(question).toContainText(/حجوزات قادمة تبقى قائمة: \d+/)

  const customer = await asPerson(people.customer, '/customer/vehicles')
  await button(customer, 'خيارات تويوتا كورولا 1.6 بترول').click()
  await customer.getByRole('dialog').getByText('حذف', { exact: true }).click()
  await expect(customer.getByRole('dialog')).toContainText('لا يلغي ذلك حجوزاتها في الورشة (2)')
})

test('a store on holiday, or with all its branches closed, reads so where its day begins', async ({ page, api }) => {
  await api(people.storeOwner, 'PATCH /organizations/11', { isVacationMode: true })
  await signInAs(page, people.storeOwner, '/merchant/hub')
  await expect(page.getByText('متجرك في إجازة ولا يستقبل طلبات جديدة')).toBeVisible()
  await expect(page.getByText('كل فروعك معطلة')).toHaveCount(0)

  for (const id of [111, 112, 113])
    await api(people.storeOwner, `PATCH /organizations/11/branches/${id}/closure`, { temporarilyClosed: true })
  await page.reload()
  await expect(page.getByText('كل فروعك معطلة')).toBeVisible()
})
