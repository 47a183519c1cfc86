import { button, openTab } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { overflows } from '../tour/checks'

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
