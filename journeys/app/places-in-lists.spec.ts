import type { Page } from '@playwright/test'
import { expect, people, signInAs, test } from '../market'
import { holdRequests } from '../waiting'

const cards = (page: Page) => page.locator('[data-rows] > *')
const numberOf = (text: string | null) => text?.match(/BR-\d+/)?.[0] ?? ''

/** The row that one reads: the first below the upper third of the screen. */
const readRow = (page: Page) =>
  page.evaluate(() => {
    const rows = [...document.querySelectorAll<HTMLElement>('[data-rows] > *')]
    return rows.find(row => row.getBoundingClientRect().top >= innerHeight / 3)?.textContent ?? ''
  })

/** Down the store's disputes. Gives how far that was. */
async function readToEnd(page: Page) {
  await signInAs(page, people.storeOwner, '/merchant/disputes')
  await expect(cards(page).first()).toBeVisible()
  await page.keyboard.press('End')
  await page.waitForTimeout(800)
  return page.evaluate(() => scrollY)
}

test('whoever turns the phone goes on reading the same row, as a card and in the table', async ({ page }) => {
  // A slow phone is still drawing rows when it is turned, and looks at them before it hears of that.
  await page.addInitScript(() => addEventListener('resize', () => dispatchEvent(new Event('scroll'))))
  await signInAs(page, people.storeOwner, '/merchant/orders')
  await expect(cards(page).first()).toBeVisible()
  for (let turn = 0; turn < 8; turn++) {
    await page.mouse.wheel(0, 900)
    await page.waitForTimeout(50)
  }
  await page.waitForTimeout(500)
  const number = numberOf(await readRow(page))
  const row = cards(page).filter({ hasText: number })
  await page.setViewportSize({ width: 915, height: 412 })
  await expect(page.getByRole('table')).toBeVisible()
  await expect(row).toBeInViewport()
  await page.setViewportSize({ width: 412, height: 915 })
  await expect(page.getByRole('table')).toBeHidden()
  await expect(row).toBeInViewport()
})

test('a turned page keeps the row one reads, also where another list has one of the same number', async ({ page }) => {
  await page.route(/\/organizations\/\w+\/(branches|employees)$/, async route => {
    const response = await route.fetch()
    const { data } = await response.json()
    await route.fulfill({ response, json: { data: data.map((row: object, at: number) => ({ ...row, id: at + 1 })) } })
  })
  await signInAs(page, people.storeOwner, '/organization/branches-employees')
  await expect(cards(page).first()).toBeVisible()
  await page.mouse.wheel(0, 120)
  await page.waitForTimeout(500)
  const branch = cards(page).nth(1)
  await expect(branch).toBeInViewport()
  for (const size of [
    { width: 915, height: 412 },
    { width: 412, height: 915 },
  ]) {
    await page.setViewportSize(size)
    await page.waitForTimeout(500)
    await expect(branch).toBeInViewport()
  }
})

test('a printed list has all its rows', async ({ page }) => {
  await signInAs(page, people.storeOwner, '/merchant/orders')
  await expect(cards(page).first()).toBeVisible()
  const undrawn = () =>
    page.evaluate(() => document.querySelector<HTMLElement>('[data-rows] + *')?.offsetHeight ?? Number.NaN)
  expect(await undrawn()).toBeGreaterThan(1000)
  await page.evaluate(() => {
    addEventListener('beforeprint', () => {
      document.title = `${document.querySelector<HTMLElement>('[data-rows] + *')?.offsetHeight}`
    })
  })
  await page.pdf()
  await expect(page).toHaveTitle('0')
  expect(await undrawn()).toBeGreaterThan(1000)
})

test('on the way back the place in a list waits for a slow line', async ({ page }) => {
  const place = await readToEnd(page)
  await page.reload()
  await page.route('**/merchant/disputes*', route => setTimeout(() => route.fallback(), 6000))
  await page.reload()
  await expect(cards(page).first()).toBeAttached()
  await expect.poll(() => page.evaluate(() => scrollY)).toBeGreaterThan(place - 100)
})

test('on a slow phone the last page tells late that it scrolled, and the list keeps its place', async ({ page }) => {
  const place = await readToEnd(page)
  await page.locator('header a[href*=notifications]').first().dispatchEvent('click')
  await expect(page.getByRole('heading', { level: 1, name: /إشعارات/ })).toBeVisible()
  await page.evaluate(() => {
    const tellLate = () => dispatchEvent(new Event('scroll'))
    new MutationObserver(tellLate).observe(document.body, { childList: true, subtree: true })
  })
  await page.goBack()
  await expect(cards(page).first()).toBeAttached()
  await expect.poll(() => page.evaluate(() => scrollY)).toBeGreaterThan(place - 100)
})

test('whoever reads on with a screen reader, which no key or touch tells of, is not pulled back', async ({ page }) => {
  await signInAs(page, people.storeOwner, '/merchant/disputes')
  await expect(cards(page).first()).toBeVisible()
  const lengthen = () => page.evaluate(() => document.body.style.setProperty('min-height', '4000px'))
  await lengthen()
  await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
  await page.waitForTimeout(100)
  await page.reload()
  await expect(cards(page).first()).toBeVisible()
  await page.waitForTimeout(500)
  await page.evaluate(() => scrollTo(0, 100))
  await page.waitForTimeout(100)
  await lengthen()
  await page.waitForTimeout(100)
  expect(await page.evaluate(() => scrollY)).toBe(100)
})

for (const [person, list, tab] of [
  ['customer', '/marketplace/my-orders', 'السابقة'],
  ['support', '/support/operations', 'التذاكر'],
  ['storeOwner', '/merchant/customer-chats', ''],
] as const) {
  test(`whoever opens a row of ${list} finds the tab and the place again`, async ({ page }) => {
    await page.setViewportSize({ width: 412, height: 400 })
    await signInAs(page, people[person], list)
    const chosen = page.getByRole('tab', { name: tab || 'none' })
    if (tab) await chosen.click()
    await expect(cards(page).first()).toBeVisible()
    await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
    await page.waitForTimeout(500)
    const place = await page.evaluate(() => scrollY)
    await cards(page).last().getByRole('link').first().dispatchEvent('click')
    await expect(cards(page)).toHaveCount(0)
    await page.goBack()
    if (tab) await expect(chosen).toHaveAttribute('aria-selected', 'true')
    await expect.poll(() => page.evaluate(() => scrollY)).toBeGreaterThan(place - 100)
  })
}

test('until a slow line has brought what was searched for, no other rows pass for it', async ({ page }) => {
  await signInAs(page, people.storeOwner, '/merchant/returns')
  await expect(cards(page).first()).toBeVisible()
  const release = await holdRequests(page, /merchant\/returns\?.*BR-7082/)
  await page.getByRole('searchbox').fill('BR-7082')
  await expect(cards(page)).toHaveCount(0)
  release()
  await expect(cards(page)).toHaveCount(1)
})
