import type { Locator, Page } from '@playwright/test'
import { expect, people, signInAs, test } from '../market'

/** How many of them lie whole between the top bar and the menu. */
async function inSight(page: Page, things: Locator) {
  const bar = await page.getByRole('banner').boundingBox()
  const menu = await page.getByRole('navigation', { name: 'التنقل الرئيسي' }).boundingBox()
  const boxes = await Promise.all((await things.all()).map(thing => thing.boundingBox()))
  return boxes.filter(box => box && bar && menu && box.y >= bar.height && box.y + box.height <= menu.y).length
}

test('a phone shows a price, four results and two orders before anybody scrolls', async ({ page }) => {
  await signInAs(page, people.customer, '/marketplace')
  const price = page.getByRole('region', { name: 'قطع مناسبة لسيارتك' }).getByText(/^\d+ YER$/)
  await expect.poll(() => inSight(page, price)).toBeGreaterThanOrEqual(1)

  await page.goto('/marketplace/search')
  const results = page.getByRole('main').locator('a[href^="/marketplace/listing/"]')
  await expect.poll(() => inSight(page, results)).toBeGreaterThanOrEqual(4)

  await page.goto('/marketplace/my-orders')
  const orders = page.getByRole('link', { name: /^الطلب BR-/ })
  await expect.poll(() => inSight(page, orders)).toBeGreaterThanOrEqual(2)
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 360, height: 740 } })

  test('a driver sees a parcel with its next step before scrolling', async ({ page }) => {
    await signInAs(page, people.driver, '/driver/deliveries')
    const step = page.getByRole('region', { name: 'الشحنات' }).getByRole('button', { name: /^الحالة التالية/ })
    await expect.poll(() => inSight(page, step)).toBeGreaterThanOrEqual(1)
  })
})
