import type { Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'

const open = (page: Page) => button(page, 'إضافة منتج').click()

async function fillWithPicture(page: Page, title: string) {
  await page.getByLabel('اسم المنتج *').fill(title)
  await page.getByLabel('السعر (ر.ي)').fill('٩٠٠')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, 'من المعرض').click()])
  await chooser.setFiles({ name: 'part.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await expect(page.getByRole('img', { name: 'صورة المنتج' })).toBeVisible()
}

for (const answer of ['confirmed', 'dropped'] as const)
  test(`a new product whose page was closed before the answer is one, with its picture: ${answer}`, async ({
    page,
    api,
  }) => {
    test.slow()
    const stored = async () =>
      (await api<JsonMap[]>(people.administrator, 'GET /admin/products')).filter(row => row.title === 'مساحات')
    await signInAs(page, people.administrator, '/admin/orders')
    await open(page)
    await fillWithPicture(page, 'مساحات')
    let isCarriedOut = false
    // It stays to the end: taken away while the page loads, it would take requests with it.
    await page.route('**/admin/products', async route => {
      if (isCarriedOut || route.request().method() !== 'POST') return route.fallback()
      await route.fetch()
      isCarriedOut = true
    })
    await button(page, 'إضافة المنتج').click()
    await expect.poll(() => isCarriedOut).toBe(true)

    await page.reload()
    await open(page)
    await expect(page.getByRole('dialog', { name: 'هل حُفظ ما كتبته؟' })).toBeVisible()
    if (answer === 'confirmed') {
      await button(page, 'تأكيد الحفظ الآن').click()
      await expect(page.getByText('تم إضافة المنتج بنجاح')).toBeVisible()
    } else {
      await button(page, 'تجاهل ما كتبته').click()
      await expect(page.getByLabel('اسم المنتج *')).toHaveValue('')
    }
    expect(await stored()).toMatchObject([{ unitPrice: 900, imageUrl: expect.stringContaining('/files/') }])
  })
