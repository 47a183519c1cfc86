import { expect, people, signInAs, test } from '../market'

test('on a wide screen the menu stands beside the page and shows where one is', async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  await signInAs(page, people.storeOwner, '/merchant/orders/5')
  const menu = page.getByRole('complementary')
  await expect(menu.locator('[aria-current]')).toHaveText('الطلبات')
  const [beside, content] = await Promise.all([menu.boundingBox(), page.getByRole('main').boundingBox()])
  expect(content?.width).toBeGreaterThan(900)
  expect((content?.x ?? 0) + (content?.width ?? 0)).toBeLessThanOrEqual(beside?.x ?? 0)

  await signInAs(page, people.customer, '/marketplace')
  const cart = page.getByRole('banner').getByRole('link', { name: 'السلة' })
  await expect(
    page
      .getByRole('searchbox')
      .or(page.getByRole('link', { name: /ابحث/ }))
      .first(),
  ).toBeVisible()
  await expect(cart).toBeHidden()
  await page.getByRole('complementary').getByRole('link', { name: 'التصنيفات' }).click()
  await expect(cart).toBeVisible()
})

test('a narrow bar shows the number in a title', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 })
  for (const [person, path, title, number] of [
    [people.storeOwner, '/merchant/orders/7100', 'طلب BR-7100', 'BR-7100'],
    [people.workshopOwner, '/workshop/maintenance-orders/501', 'أمر الصيانة MO-501', 'MO-501'],
  ] as const) {
    await signInAs(page, person, path)
    const shown = page.getByRole('heading', { level: 1, name: title }).getByText(number)
    await expect(shown).toBeInViewport({ ratio: 1 })
    expect(await shown.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0)
  }
})

test('the menu on a phone opens once, back closes it, and an entry leads on once', async ({ page }) => {
  await signInAs(page, people.storeOwner)
  const open = page.getByRole('button', { name: 'فتح القائمة' })
  const drawer = page.getByRole('dialog', { name: 'القائمة' })
  await open.dblclick()
  await expect(drawer).toHaveCount(1)
  await page.goBack()
  await expect(drawer).toHaveCount(0)
  await expect(page).toHaveURL('/merchant/hub')
  await open.click()
  await drawer.getByRole('link', { name: 'فواتير المتجر' }).dblclick()
  await expect(page).toHaveURL('/merchant/invoices')
  await page.goBack()
  await expect(page).toHaveURL('/merchant/hub')
})

test("a workshop's page opens without a plan, and its back button leads to its own list", async ({ page }) => {
  await signInAs(page, people.expiredWorkshop, '/workshop/services')
  await expect(page.getByRole('main').getByRole('button', { name: 'إضافة خدمة' })).toBeVisible()
  await page.goto('/workshop/bookings/1')
  for (const parent of ['/workshop/bookings', '/workshop/dashboard']) {
    await page.getByRole('button', { name: 'رجوع' }).click()
    await expect(page).toHaveURL(parent)
  }
  await page.goto('/product-imports')
  await expect(page.getByRole('heading', { name: 'لا يوجد اشتراك فعال' })).toBeVisible()
})

test('the page stays until the next one has come over a slow line', async ({ page, context }) => {
  await signInAs(page, people.customer, '/settings')
  await page.getByRole('button', { name: 'فتح القائمة' }).click()
  const entry = page.getByRole('link', { name: 'مركباتي' })
  await expect(entry).toBeVisible()
  let arrive = () => {}
  const arrived = new Promise<void>(done => {
    arrive = done
  })
  await context.route('**/assets/*.js', async route => {
    await arrived
    await route.continue()
  })
  await entry.click()
  await expect(page).toHaveURL('/customer/vehicles')
  await expect(page.getByRole('progressbar')).toBeVisible()
  await expect(page.getByRole('heading', { name: 'الإعدادات' })).toBeVisible()
  arrive()
  await expect(page.getByRole('heading', { name: 'مركباتي' })).toBeVisible()
})

test('a file that the line loses comes later: a part of a page, and a page too', async ({ page, context }) => {
  let lost = 0
  await context.route('**/assets/home-rest*', route => {
    lost += 1
    return lost < 3 ? route.abort() : route.continue()
  })
  await page.goto('/login')
  await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  await expect(page.getByRole('heading', { name: 'قطع مختارة من السوق' })).toBeVisible()
  await expect(page.getByRole('heading', { name: 'تصفح حسب الصنف' })).toBeVisible()
  await context.setOffline(true)
  await page.getByRole('navigation').getByRole('link', { name: 'التصنيفات' }).last().click()
  const retry = page.getByRole('button', { name: 'إعادة المحاولة' })
  await retry.click()
  await expect(retry).toBeVisible()
  await context.setOffline(false)
  await expect(page.getByRole('heading', { name: 'تصنيفات قطع السيارات' })).toBeVisible()
})

test('a picture whose code never comes leaves its page standing, and comes when the line is back', async ({
  page,
  api,
}) => {
  const avatarUrl = '/api/v1/files/uploaded-files/portrait/view'
  await api(people.customer, 'PATCH /me/profile', { displayName: 'سالم', avatarUrl })
  await page.route(`**${avatarUrl}`, route => route.fulfill({ path: 'public/icon-192.png' }))
  await page.route('**/assets/protected-image*', route => route.abort())
  await signInAs(page, people.customer, '/customer/profile')
  await expect(page.getByRole('main').getByText('س', { exact: true })).toBeVisible()
  await page.unroute('**/assets/protected-image*')
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect(page.locator('img[src^="blob:"]')).toBeVisible()
})

test('filters cleared right after a letter, before a busy phone has painted it, stay cleared', async ({ page }) => {
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const search = page.getByRole('searchbox')
  await search.fill('71')
  const clear = page.getByRole('button', { name: 'مسح الفلاتر' })
  await clear.evaluate(async (button: HTMLElement) => {
    document.execCommand('insertText', false, '0')
    await Promise.resolve()
    button.focus()
    button.click()
    await new Promise(painted => requestAnimationFrame(() => setTimeout(painted, 50)))
  })
  await expect(search).toHaveValue('', { timeout: 2000 })
})
