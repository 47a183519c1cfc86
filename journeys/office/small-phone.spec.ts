import { button, openTab } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { overflows } from '../tour/checks'
import { clickTheOnly } from '../waiting'

test.use({ viewport: { width: 360, height: 740 } })

test('on a small phone the next step of the first row is in sight', async ({ page }) => {
  await signInAs(page, people.administrator, '/settings')
  for (const [path, tab, step] of [
    ['/finance/review', 'المدفوعات', 'رفض'],
    ['/admin/subscriptions', 'ترقية/تجديد', 'اعتماد الترقية'],
    ['/admin/payments-bank-accounts', 'الحسابات البنكية', 'تعديل'],
  ] as const) {
    await page.goto(path)
    await openTab(page, tab)
    const first = await button(page, step).first().boundingBox()
    const menu = await page.getByRole('navigation').last().boundingBox()
    expect(first && first.y + first.height, path).toBeLessThan(menu?.y ?? 0)
  }
})

test('a name of 80 letters without a blank breaks in the list of users', async ({ page, api }) => {
  await api(people.administrator, 'PATCH /admin/users/u-1', { displayName: 'عبدالله'.repeat(12).slice(0, 80) })
  await signInAs(page, people.administrator, '/admin/users')
  await page.getByRole('searchbox').fill('عبداللهعبدالله')
  await expect(button(page, 'تعديل')).toHaveCount(1)
  expect(await overflows(page, 'on a small phone')).toEqual([])
})

test('on a small phone a form says whom it hits beside its button, wherever the field stands', async ({ page }) => {
  await signInAs(page, people.administrator, '/admin/users')
  const form = page.getByRole('dialog')
  const edit = async (search: string) => {
    await page.getByRole('searchbox').fill(search)
    await clickTheOnly(button(page, 'تعديل'))
  }
  const isRead = (text: string) => expect(form.getByText(text)).toBeInViewport({ ratio: 0.5 })
  await edit(people.storeOwner)
  await form.getByLabel('الصلاحية').selectOption('عميل')
  await isRead('ولن يديره أحد مكانه')
  await button(form, 'إلغاء').click()
  await button(page, 'تجاهل').click()

  await page.goto('/admin/locations')
  await openTab(page, 'المدن')
  await edit('عدن')
  await form.getByRole('switch').click()
  await isRead('يتوقف التوصيل إلى عدن')
})
