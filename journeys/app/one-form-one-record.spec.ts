import type { JsonMap } from '@/core/read/read'
import { button } from '../controls'
import { expect, people, signInAs, tapMap, test } from '../market'

const path = '/organizations/11/branches'

for (const answer of ['confirmed', 'dropped'] as const) {
  test(`a new branch whose answer is lost, and that is ${answer} after a reload, is one; the next is another`, async ({
    page,
    api,
    control,
  }) => {
    const names = async () => (await api<JsonMap[]>(people.storeOwner, `GET ${path}`)).map(row => row.branchName)
    const before = await names()
    const added = async () => (await names()).filter(name => !before.includes(name)).sort()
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
    await control({ failAfterWrite: { path, method: 'POST', status: 504 } })
    await page.route(`**${path}`, route => (route.request().method() === 'GET' ? route.abort() : route.continue()))
    await send('الروضة')
    await expect(button(page, 'تأكيد الحفظ الآن')).toBeVisible()

    await page.unroute(`**${path}`)
    await page.reload()
    await expect(page.getByRole('dialog', { name: 'هل حُفظ ما كتبته؟' })).toBeVisible()
    if (answer === 'confirmed') {
      await button(page, 'تأكيد الحفظ الآن').click()
      await expect(page).toHaveURL('/merchant/branches')
      await open()
    } else await button(page, 'تجاهل ما كتبته').click()

    await send('شعوب')
    await expect(page).toHaveURL('/merchant/branches')
    expect(await added()).toEqual(['الروضة', 'شعوب'])
  })
}
