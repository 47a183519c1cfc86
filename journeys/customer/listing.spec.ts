import type { Page } from '@playwright/test'
import { expect, people, signIn, signInAs, test } from '../market'

// Brake discs for one model only: the customer's own car, but not the one they work with.
const discs = { id: 107, path: '/marketplace/listing/107' }

/** How many of a listing lie in the cart of whoever is signed in. */
async function inCart(page: Page, listingId: number) {
  const read = page.waitForRequest(request => 'authorization' in request.headers())
  await page.reload()
  const { authorization = '' } = (await read).headers()
  const { data } = await (await page.request.get('/api/v1/cart', { headers: { authorization } })).json()
  return data.items.find((item: { listingId: number }) => item.listingId === listingId)?.quantity ?? 0
}

const added = (page: Page) => page.getByRole('dialog', { name: 'تمت إضافة القطعة للسلة' })

test('what the list knew of an offer stands at once, and going back finds the list as it was', async ({ page }) => {
  await page.goto('/login')
  await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  const offer = page.getByRole('region', { name: 'عروض مخفضة' }).getByRole('link').first()
  await offer.scrollIntoViewIfNeeded()
  const title = (await offer.getAttribute('aria-label')) ?? ''
  const place = await page.evaluate(() => scrollY)

  let letThrough = () => {}
  const line = new Promise<void>(done => {
    letThrough = done
  })
  await page.route(/\/listings\/\d+\?/, route => line.then(() => route.continue()))
  // On the title: a press on the picture works too, but is not the link's own.
  await offer.click({ position: { x: 100, y: 190 } })
  await expect(page.getByRole('heading', { name: title, level: 2 })).toBeVisible()
  await expect(page.getByText(/^\d+ YER$/).first()).toBeVisible()
  letThrough()
  await expect(page.getByRole('heading', { name: 'ملخص التكلفة' })).toBeVisible()

  await page.goBack()
  await expect(offer).toBeInViewport()
  expect(await page.evaluate(() => scrollY)).toBeCloseTo(place, -1)
})

test('a guest puts an offer into the cart, once for a double tap, and keeps it when signing in', async ({ page }) => {
  await page.goto('/login')
  await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  await page.waitForURL('/marketplace')
  await page.goto(discs.path)
  await page.getByRole('button', { name: 'زيادة الكمية' }).click()
  await page.getByRole('button', { name: /^إضافة/ }).dblclick()
  await expect(added(page)).toContainText('2 × 28500 YER')

  const moved = page.waitForRequest(request => request.url().endsWith('/cart/items'))
  await added(page).getByRole('button', { name: 'إتمام الطلب' }).click()
  await signIn(page, people.customer)
  expect((await moved).postDataJSON()).toEqual({ listingId: discs.id, quantity: 2 })
})

test('when the customer changes the car, the verdict and what can be done follow', async ({ page }) => {
  await signInAs(page, people.customer, discs.path)
  const fit = page.getByRole('group', { name: 'التوافق مع سيارتك' })
  await expect(fit).toContainText('كورولا')
  await expect(fit.getByRole('heading', { name: 'متوافقة مع سيارتك', exact: true })).toBeVisible()
  await expect(page.getByRole('button', { name: 'إضافة للسلة' })).toBeEnabled()

  await fit.getByRole('link', { name: 'تغيير' }).click()
  await page.getByRole('button', { name: /^مركبة سيارة العمل/ }).click()
  await expect(page).toHaveURL('/marketplace')
  await page.goBack()
  await page.goBack()
  await expect(fit).toContainText('هايلكس')
  await expect(fit.getByRole('heading', { name: 'غير متوافقة مع سيارتك' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'غير متوافق' })).toBeDisabled()
})

test('a lost reply while adding does not add twice, whoever repeats it', async ({ page, control }) => {
  await signInAs(page, people.customer, discs.path)
  const add = page.getByRole('button', { name: 'إضافة للسلة' })

  await page.route('**/cart/items', async route => {
    await route.fetch()
    await route.abort()
  })
  await add.click()
  const confirmNow = page.getByRole('button', { name: 'التأكيد الآن' })
  await expect(confirmNow).toBeVisible()
  await page.unroute('**/cart/items')
  await confirmNow.click()
  await expect(added(page)).toBeVisible()
  expect(await inCart(page, discs.id)).toBe(1)

  // This browser sends a write again by itself when the line breaks before the answer.
  await control({ loseReply: { path: '/cart/items' } })
  await add.click()
  await expect(added(page)).toBeVisible()
  expect(await inCart(page, discs.id)).toBe(2)
})
