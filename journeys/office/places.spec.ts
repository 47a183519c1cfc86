import { button, openTab, row } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'

test.use(wide)

test('a governorate that returns says how many of its places stay closed, and a fee is not emptied', async ({
  page,
}) => {
  await signInAs(page, people.administrator, '/admin/locations')
  const aden = row(page, 'عدن').first()
  const question = page.getByRole('dialog')
  await button(aden, 'تعطيل').click()
  await expect(question).toContainText(/سيتعطل معها: المدن \d+، المديريات \d+/)
  await button(question, 'متابعة').click()
  await expect(aden).toContainText('معطل')

  await button(aden, 'تفعيل').click()
  await expect(question).toContainText(/يبقى معطلاً بعد التفعيل: المدن \d+، المديريات \d+/)
  await button(question, 'تفعيل').click()
  await expect(aden).toContainText('نشط')
  await expect(aden).toContainText(/ما زال معطلاً: المدن \d+، المديريات \d+/)

  await openTab(page, 'المدن')
  await button(row(page, 'عدن').first(), 'تعديل').click()
  await question.getByLabel('رسوم التوصيل الافتراضية').fill('')
  await button(question, 'حفظ').click()
  await expect(question.getByText('أدخل الرسوم، أو 0 للتوصيل المجاني')).toBeVisible()
})
