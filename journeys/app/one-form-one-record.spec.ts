import type { Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'
import { button } from '../controls'
import { expect, people, signInAs, tapMap, test } from '../market'

const forms = [
  {
    record: 'product',
    person: people.administrator,
    address: '/admin/orders',
    opener: (page: Page) => button(page, 'إضافة منتج لمزود'),
    path: '/admin/products',
    name: { label: /^اسم المنتج/, key: 'title' },
    fillRest: (page: Page) => page.getByLabel('السعر (ر.ي)').fill('900'),
    submit: 'إضافة المنتج',
    async discard(page: Page) {
      await button(page, 'إلغاء').click()
      await button(page, 'تجاهل').click()
    },
  },
  {
    record: 'branch',
    person: people.storeOwner,
    address: '/merchant/branches',
    opener: (page: Page) => page.getByRole('link', { name: 'إضافة فرع' }),
    path: '/organizations/11/branches',
    name: { label: /^اسم الفرع/, key: 'branchName' },
    async fillRest(page: Page) {
      await button(page, 'تحديد الموقع على الخريطة').click()
      await tapMap(page, 150, 200)
      await expect(page.getByRole('dialog')).toContainText('صنعاء')
      await button(page, 'تأكيد الموقع').click()
    },
    submit: 'حفظ الفرع',
    discard: (page: Page) => button(page, 'إلغاء').click(),
  },
] as const

const sequels = [
  { sequel: 'corrected', typed: 'الروضة الجديدة', stored: ['الروضة الجديدة'] },
  { sequel: 'sent unchanged', typed: 'الروضة', stored: ['الروضة'] },
  { sequel: 'discarded', typed: null, stored: ['الروضة'] },
]

for (const { record, person, address, opener, path, name, fillRest, submit, discard } of forms) {
  for (const { sequel, typed, stored } of sequels) {
    test(`a new ${record} that lost its reply and is ${sequel} after a reload is one, and the next is another`, async ({
      page,
      api,
      control,
    }) => {
      const names = async () => (await api<JsonMap[]>(person, `GET ${path}`)).map(row => row[name.key])
      const before = await names()
      const added = async () => (await names()).filter(one => !before.includes(one)).sort()
      const field = page.getByLabel(name.label)
      async function send(text: string) {
        await opener(page).click()
        await expect(field).toHaveValue('')
        await field.fill(text)
        await fillRest(page)
        await button(page, submit).click()
      }

      await signInAs(page, person, address)
      await control({ failAfterWrite: { path, method: 'POST' } })
      await send('الروضة')
      await expect(page.getByText('قد تكون العملية تمت')).toBeVisible()

      await page.goto(address)
      await opener(page).click()
      await expect(field).toHaveValue('الروضة')
      await expect(page.getByText('والحفظ الآن يعدّله ولا يكرره')).toBeVisible()
      if (typed) {
        await field.fill(typed)
        await button(page, submit).click()
      } else await discard(page)
      await expect(field).toBeHidden()
      expect(await added()).toEqual(stored)

      await send('شعوب')
      await expect(field).toBeHidden()
      expect(await added()).toEqual([...stored, 'شعوب'])
    })
  }
}
