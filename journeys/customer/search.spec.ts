import type { Page } from '@playwright/test'
import { expect, people, signInAs, test } from '../market'

const cards = (page: Page) => page.getByRole('main').getByRole('heading', { level: 3 })
const total = (page: Page) => page.getByRole('heading', { name: /(نتيجة|نتائج) متاحة/ })
const field = (page: Page) => page.getByRole('searchbox')

/** The offers on the screen, and how far down each stands. */
const inSight = (page: Page) =>
  cards(page).evaluateAll(titles =>
    titles
      .map(title => ({ title: title.textContent, top: Math.round(title.getBoundingClientRect().top) }))
      .filter(({ top }) => top > 0 && top < innerHeight),
  )

async function openSearch(page: Page) {
  await page.goto('/login')
  await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  await page.getByRole('link', { name: 'بحث', exact: true }).click()
  await expect(total(page)).toBeVisible()
}

/** Types as people do, and waits for the answer to this very question. */
async function search(page: Page, text: string) {
  const answer = page.waitForResponse(reply => new URL(reply.url()).searchParams.get('q') === text)
  await field(page).fill(text)
  await answer
  await expect(page).toHaveURL(url => url.searchParams.get('q') === text)
}

test('a guest finds brake pads however they are spelt, narrows, sorts, opens an offer and comes back to it', async ({
  page,
  control,
}) => {
  await control({ largeMarket: {} })
  await openSearch(page)
  const everything = await total(page).innerText()
  await search(page, 'فحمات أمامية 2015')
  await expect(total(page)).not.toHaveText(everything)
  await expect(cards(page).first()).toContainText('فحمات')
  const found = await total(page).innerText()
  await search(page, 'فحمات اماميه ٢٠١٥')
  await expect(total(page)).toHaveText(found)

  await search(page, 'فحمات')
  await page.getByRole('button', { name: 'تصفية النتائج' }).click()
  const sheet = page.getByRole('dialog', { name: 'تصفية نتائج الكتالوج' })
  await sheet.getByRole('button', { name: 'جديدة' }).click()
  await sheet.getByRole('switch', { name: 'يدعم التوصيل' }).click()
  await sheet.getByRole('button', { name: 'تطبيق الفلاتر (2)' }).click()
  await expect(page.getByRole('button', { name: 'إزالة توصيل' })).toBeVisible()
  await page.getByRole('button', { name: 'إزالة جديدة' }).click()
  await page.getByRole('button', { name: 'ترتيب النتائج' }).click()
  await expect(page.getByRole('dialog').getByRole('button', { name: 'الأقرب إليك' })).toBeHidden()
  await page.getByRole('button', { name: 'الأقل سعرًا' }).last().click()
  await expect(page.getByText('مرتبة حسب الأقل سعرًا')).toBeVisible()
  await expect(page.getByRole('progressbar')).toBeHidden()
  const priceTags = page.getByRole('main').getByText(/^\d+ YER$/)
  await expect(priceTags.nth(5)).toBeAttached()
  const prices = (await priceTags.allInnerTexts()).map(Number.parseFloat)
  expect(prices).toEqual(prices.toSorted((one, other) => one - other))

  // Into the third page.
  await expect(async () => {
    await page.mouse.wheel(0, 2000)
    expect(await page.evaluate(() => scrollY)).toBeGreaterThan(6000)
  }).toPass({ intervals: [200] })
  // The wheel rolls on for a moment, and rows are drawn as they come near.
  let left = await inSight(page)
  await expect(async () => {
    const before = left
    await page.waitForTimeout(300)
    left = await inSight(page)
    expect(left).toEqual(before)
    expect(left).not.toEqual([])
  }).toPass()
  const [, pressed = { title: '', top: 0 }] = left
  await page.mouse.click(200, pressed.top + 10)
  await expect(page).toHaveURL(/\/marketplace\/listing\/\d+/)
  await page.goBack()
  const isInPlace = ({ title, top }: typeof pressed) => title === pressed.title && Math.abs(top - pressed.top) < 10
  await expect.poll(async () => (await inSight(page)).some(isInPlace)).toBe(true)

  await page.reload()
  await expect(page.getByText('مرتبة حسب الأقل سعرًا')).toBeVisible()
  await expect(field(page)).toHaveValue('فحمات')
  await expect(page.getByRole('button', { name: 'إزالة توصيل' })).toBeVisible()
})

test('on a slow line, fast typing and scrolling never mix two searches', async ({ page, control }) => {
  await control({ largeMarket: {} })
  await openSearch(page)
  await search(page, 'فلتر')
  await expect(cards(page).first()).toContainText('فلتر')

  const asked: string[] = []
  const answered: string[] = []
  await page.route('**/api/v1/listings?*', async route => {
    const { searchParams } = new URL(route.request().url())
    const q = searchParams.get('q') ?? ''
    const question = `${q} ${searchParams.get('page')}`
    asked.push(question)
    // The first question is answered last.
    await new Promise(done => setTimeout(done, q === 'رديتر' ? 2000 : 500))
    await route.fulfill({ response: await route.fetch() })
    answered.push(question)
  })
  await field(page).fill('رديتر')
  await expect.poll(() => asked).toEqual(['رديتر 1'])
  await field(page).fill('كشاف')
  await page.mouse.wheel(0, 6000)
  await expect(cards(page).first()).toContainText('كشاف')
  expect(await page.evaluate(() => scrollY)).toBe(0)
  await page.mouse.wheel(0, 3000)
  await expect.poll(() => answered.toSorted()).toEqual(['رديتر 1', 'كشاف 1', 'كشاف 2'])
  for (const title of await cards(page).allInnerTexts()) expect(title).toContain('كشاف')
})

test('a line that breaks keeps what was found, and says what to do where the person is', async ({ page, control }) => {
  await control({ largeMarket: {} })
  await openSearch(page)
  await control({ fail: { path: '/listings', times: 1 } })
  await page.mouse.wheel(0, 4000)
  const again = page.getByRole('button', { name: 'إعادة المحاولة' })
  await again.scrollIntoViewIfNeeded()
  await again.click()
  await expect(again).toBeHidden()
  await expect.poll(() => page.evaluate(() => document.body.scrollHeight)).toBeGreaterThan(4000)

  await control({ fail: { path: '/listings', times: 1 } })
  await field(page).fill('بطارية')
  await expect(page.getByText('حدث خطأ في الخادم')).toBeVisible()
  expect(await cards(page).count()).toBeGreaterThan(5)
  await again.click()
  await expect(cards(page).first()).toContainText('بطارية')
})

test('who finds nothing for their own car is led to the parts for other cars', async ({ page }) => {
  await signInAs(page, people.customer, '/marketplace/search?q=فحمات')
  await expect(page.getByText('لا توجد نتائج مطابقة')).toBeVisible()
  await page.getByRole('button', { name: 'البحث في جميع السيارات' }).click()
  await expect(cards(page).first()).toContainText('فحمات')
  await expect(page.getByRole('button', { name: 'إزالة كل السيارات' })).toBeVisible()
})
