import type { JsonMap } from '@/core/read/read'
import { button } from '../controls'
import { expect, people, signInAs, tapMap, test } from '../market'
import { neverAnswer } from '../waiting'

const path = '/organizations/11/branches'

test('a new branch whose page was lost is found when its form opens again; the next is another', async ({
  page,
  api,
}) => {
  const names = async () => (await api<JsonMap[]>(people.storeOwner, `GET ${path}`)).map(row => row.branchName)
  const before = await names()
  const field = page.getByLabel(/^اسم الفرع/)
  const open = () => page.getByRole('link', { name: 'إضافة فرع' }).click()
  async function send(name: string) {
    await expect(field).toHaveValue('')
    await field.fill(name)
    await button(page, 'تحديد الموقع على الخريطة').click()
    await tapMap(page, 150, 200)
    await expect(page.getByRole('dialog')).toContainText('صنعاء')
    await button(page, 'تأكيد الموقع').click()
    await button(page, 'حفظ الفرع').click()
  }

  await signInAs(page, people.storeOwner, '/merchant/branches')
  await open()
  const { isThere } = await neverAnswer(page, `**${path}`)
  await send('الروضة')
  await isThere
  await page.reload()
  await expect(page).toHaveURL('/merchant/branches')
  await open()
  await send('شعوب')
  await expect(page).toHaveURL('/merchant/branches')
  expect((await names()).filter(name => !before.includes(name)).sort()).toEqual(['الروضة', 'شعوب'])
})
