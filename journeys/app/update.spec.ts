import type { Page } from '@playwright/test'
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'

/** Signs in on a phone that has kept these drafts, and opens the page. */
async function openWith(page: Page, phone: string, person: string, drafts: Record<string, object>, path: string) {
  await signInAs(page, phone, '/icon.svg')
  const entries = Object.entries(drafts).map(([key, draft]) => [key, JSON.stringify({ person, draft })] as const)
  await page.evaluate(all => {
    for (const [key, text] of all) sessionStorage.setItem(key, text)
  }, entries)
  await page.goto(path)
}

test('without a line a driver has the open delivery that another release has kept', async ({ page }) => {
  await page.route('**/delivery/driver/shipments', route => route.abort())
  const shipments = [{ id: 56172, status: 'IN_TRANSIT', destinationLabel: 'صنعاء - الصافية - شارع العشرين' }]
  await openWith(page, people.driver, 'u-12', { 'driver-open-deliveries': { shipments } }, '/driver/deliveries')
  await expect(page.getByText('شارع العشرين')).toBeVisible()
})

test('of a form that has changed since, what was typed stays where it fits', async ({ page }) => {
  const typed = { title: 'فلتر هواء', price: 4500, cars: 'كورولا', colour: 'أسود' }
  await openWith(page, people.storeOwner, 'u-3', { 'brintova.new-listing': typed }, '/merchant/listings/create')
  await expect(page.getByLabel('اسم المنتج')).toHaveValue('فلتر هواء')
})

test('a page that its own draft breaks opens at the second try', async ({ page }) => {
  const broken = { title: 'فلتر هواء', cars: [null] }
  await openWith(page, people.storeOwner, 'u-3', { 'brintova.new-listing': broken }, '/merchant/listings/create')
  const retry = button(page, 'إعادة المحاولة')
  await retry.click()
  await page.waitForLoadState()
  await retry.click()
  await expect(page.getByLabel('اسم المنتج')).toHaveValue('')
})

const chatFile = /customer-chat-page-[\w-]{8}/g

test.describe('with a worker', () => {
  test.use({ serviceWorkers: 'allow' })

  test('a release that is published under an open page takes over, and the page still finds its own files', async ({
    page,
    context,
  }) => {
    await signInAs(page, people.driver, '/driver/deliveries')
    const kept = () =>
      page.evaluate(async () =>
        Boolean(await (await caches.open('brintova-files')).match((window as { chatFile?: string }).chatFile ?? '')),
      )
    const worker = await (await context.request.get('/sw.js')).text()
    const [old = ''] = worker.match(chatFile) ?? []
    await page.evaluate(name => Object.assign(window, { chatFile: name }), `/assets/${old}.js`)
    await expect.poll(kept, { timeout: 30_000 }).toBe(true)
    // The next release: the chat's file has another name, and the server lacks the old one.
    const next = worker.replace(chatFile, 'customer-chat-page-nextnext').replace(/version:`\w+`/, 'version:`next`')
    expect(next).toContain('version:`next`')
    await context.route('**/sw.js?next', route => route.fulfill({ body: next, contentType: 'text/javascript' }))
    await context.route(`**/${old}.js*`, route => route.fulfill({ status: 404 }))
    await context.route('**/customer-chat-page-nextnext.js', route =>
      route.fulfill({ body: 'export {}', contentType: 'text/javascript' }),
    )
    await page.evaluate(async () => {
      let hasChanged = false
      navigator.serviceWorker.addEventListener('controllerchange', () => {
        hasChanged = true
      })
      // A worker that asks for its files before this journey's routes reach it finds one missing. As after a lost line, the
      // release before then stays in charge until the next try.
      while (!hasChanged) {
        await navigator.serviceWorker.register('/sw.js?next')
        await new Promise(done => setTimeout(done, 1000))
      }
    })
    await page
      .getByRole('main')
      .getByRole('link', { name: /دردشات طلباتي/ })
      .click()
    await expect(page.getByRole('heading', { level: 1, name: /دردشات/ })).toBeVisible()
    expect(await page.evaluate(() => 'chatFile' in window), 'it has not reloaded').toBe(true)
    await context.setOffline(true)
    await page.goto('/driver/deliveries')
    await expect(page.getByRole('heading', { level: 1, name: 'توصيلاتي' })).toBeVisible()
  })
})

test('a page whose file a release has replaced loads the new release', async ({ page }) => {
  await signInAs(page, people.driver, '/driver/deliveries')
  let isReplaced = true
  await page.route(chatFile, route => (isReplaced ? route.fulfill({ status: 404 }) : route.continue()))
  page.on('request', request => {
    if (request.isNavigationRequest()) isReplaced = false
  })
  await page
    .getByRole('main')
    .getByRole('link', { name: /دردشات طلباتي/ })
    .click()
  await expect(page.getByRole('heading', { level: 1, name: /دردشات/ })).toBeVisible()
  expect(isReplaced).toBe(false)
})

test('a page whose file the line has lost waits for it, and the app stays', async ({ page }) => {
  await signInAs(page, people.driver, '/driver/deliveries')
  const opened: string[] = []
  page.on('request', request => request.isNavigationRequest() && opened.push(request.url()))
  const lost = (url: URL) => url.pathname === '/' || /customer-chat-page/.test(url.pathname)
  // The browser has noticed nothing.
  await page.route(lost, route => route.abort())
  await page
    .getByRole('main')
    .getByRole('link', { name: /دردشات طلباتي/ })
    .click()
  await expect(page.getByText(/تعذر الوصول إلى الخدمة/)).toBeVisible()
  await page.unroute(lost)
  await expect(page.getByRole('heading', { level: 1, name: /دردشات/ })).toBeVisible()
  expect(opened).toEqual([])
})
