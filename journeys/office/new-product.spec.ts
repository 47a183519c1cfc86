import type { Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { neverAnswer } from '../waiting'

const open = (page: Page) => button(page, 'إضافة منتج').click()

async function fillWithPicture(page: Page, title: string) {
  await page.getByLabel('اسم المنتج *').fill(title)
  await page.getByLabel('السعر (ر.ي)').fill('٩٠٠')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, 'من المعرض').click()])
  await chooser.setFiles({ name: 'part.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await expect(page.getByRole('img', { name: 'صورة المنتج' })).toBeVisible()
}

test('a new product whose page was closed before the answer is found when its form opens again, with its picture', async ({
  page,
  api,
}) => {
  test.slow()
  const stored = async () =>
    (await api<JsonMap[]>(people.administrator, 'GET /admin/products')).filter(row => row.title === 'مساحات')
  await signInAs(page, people.administrator, '/admin/orders')
  await open(page)
  await fillWithPicture(page, 'مساحات')
  const { isThere } = await neverAnswer(page, '**/admin/products')
  await button(page, 'إضافة المنتج').click()
  await isThere

  await page.reload()
  await open(page)
  await expect(page.getByText('تم إضافة المنتج بنجاح')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await stored()).toMatchObject([{ unitPrice: 900, imageUrl: expect.stringContaining('/files/') }])
  await open(page)
  await expect(page.getByLabel('اسم المنتج *')).toHaveValue('')
})
