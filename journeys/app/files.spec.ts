import type { Page } from '@playwright/test'
import { expect, people, signInAs, test } from '../market'

test.use({ serviceWorkers: 'allow' })

const keptFiles = (page: Page) =>
  page.evaluate(async () => (await (await caches.open('brintova-files')).keys()).map(({ url }) => url).join(' '))

for (const [person, own, foreign] of [
  ['customer', ['cart-page'], ['merchant', 'office']],
  ['storeOwner', ['merchant', 'provider'], ['cart-page', 'office', 'workshop']],
  ['administrator', ['office'], ['cart-page', 'merchant']],
] as const) {
  test(`the ${person} keeps the files of their own roles and no others`, async ({ page }) => {
    await signInAs(page, people[person], '/settings')
    const named = (name: string) => new RegExp(`/${name}-[\\w-]{8}\\.js`)
    for (const name of own) await expect.poll(() => keptFiles(page), { timeout: 30_000 }).toMatch(named(name))
    for (const name of [...foreign, 'pdf-view']) expect(await keptFiles(page)).not.toMatch(named(name))
  })
}

test('nothing is fetched ahead for somebody who saves data, and what they used opens offline', async ({
  page,
  context,
}) => {
  await page.addInitScript(() => Object.defineProperty(navigator, 'connection', { value: { saveData: true } }))
  await signInAs(page, people.customer, '/settings')
  await expect.poll(() => keptFiles(page), { timeout: 30_000 }).toMatch(/after-first-page/)
  await expect.poll(() => keptFiles(page)).toMatch(/woff2/)
  expect(await keptFiles(page)).not.toMatch(/cart-page|not-found-page/)
  await expect(page.locator('link[rel=prefetch]')).toHaveCount(0)
  await context.setOffline(true)
  await page.reload()
  await expect(page.getByRole('heading', { name: 'الإعدادات', level: 1 })).toBeVisible()
})

test('from the second visit on, the first page is drawn with the font', async ({ page }) => {
  await page.goto('/login')
  await page.waitForFunction(() => document.fonts.size > 0)
  await page.addInitScript(() => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector('h1')) return
      document.documentElement.dataset.fontsAtFirstPage = String(document.fonts.size)
      observer.disconnect()
    }).observe(document, { childList: true, subtree: true })
  })
  await page.reload()
  await expect(page.locator('html')).toHaveAttribute('data-fonts-at-first-page', '4')
})

test('after a page change the focus is on the new heading', async ({ page }) => {
  await signInAs(page, people.customer, '/customer/support')
  await page.getByRole('navigation', { name: 'مسارات المساعدة' }).getByText('طلباتي').click()
  await expect(page.getByRole('heading', { name: 'طلباتي', level: 1 })).toBeFocused()
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'الدعم', level: 1 })).toBeFocused()
})
