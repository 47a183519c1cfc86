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

for (const sequel of ['kept', 'removed']) {
  test(`the picture of a new product that lost its reply is ${sequel} after a reload`, async ({
    page,
    api,
    control,
  }) => {
    const [{ person, address, opener, path, name, fillRest, submit }] = forms
    const stored = async () => (await api<JsonMap[]>(person, `GET ${path}`)).filter(row => row.title === 'مساحات')
    const preview = page.getByRole('img', { name: 'صورة المنتج' })
    await signInAs(page, person, address)
    await opener(page).click()
    await page.getByLabel(name.label).fill('مساحات')
    await fillRest(page)
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, 'من المعرض').click()])
    await chooser.setFiles({ name: 'part.png', mimeType: 'image/png', buffer: await page.screenshot() })
    await expect(preview).toBeVisible()
    await control({ failAfterWrite: { path, method: 'POST' } })
    await button(page, submit).click()
    await expect(page.getByText('قد تكون العملية تمت')).toBeVisible()
    const imageUrl = (await stored())[0]?.imageUrl
    expect(imageUrl).toContain('/files/')

    await page.goto(address)
    await opener(page).click()
    await button(page, 'إزالة الصورة').scrollIntoViewIfNeeded()
    await expect(preview).toBeVisible()
    if (sequel === 'removed') await button(page, 'إزالة الصورة').click()
    await button(page, submit).click()
    await expect(page.getByLabel(name.label)).toBeHidden()
    expect((await stored()).map(row => row.imageUrl || '')).toEqual([sequel === 'kept' ? imageUrl : ''])
  })
}
