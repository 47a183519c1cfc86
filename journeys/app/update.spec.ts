import type { Page } from '@playwright/test'
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { chooseFile } from '../waiting'
import { earlierReleases, halfAddresses, halfReplies } from './earlier-releases'

const { '2efa9f0': last } = earlierReleases
const receipt = { name: 'receipt.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }

/** Signs in on a phone that has kept these drafts, and opens the page. */
async function openWith(page: Page, phone: string, person: string, drafts: Record<string, object>, path: string) {
  await signInAs(page, phone, '/icon.svg')
  const entries = Object.entries(drafts).map(([key, draft]) => [key, JSON.stringify({ person, draft })] as const)
  await page.evaluate(all => {
    for (const [key, text] of all) sessionStorage.setItem(key, text)
  }, entries)
  await page.goto(path)
}

const draftIn = (page: Page, key: string) =>
  page.evaluate(name => JSON.parse(sessionStorage.getItem(name) ?? '{}').draft, key)

for (const [release, { delivery, checkout, transfers, receipts }] of Object.entries(earlierReleases)) {
  test.describe(`after ${release}`, () => {
    test('a driver has the open delivery without a line, and the whole list with one', async ({ page }) => {
      const list = '**/delivery/driver/shipments'
      await page.route(list, route => route.abort())
      const kept = { 'driver-open-deliveries': { shipments: [delivery] } }
      await openWith(page, people.driver, 'u-12', kept, '/driver/deliveries')
      await expect(page.getByText(delivery.destinationLabel)).toBeVisible()
      await page.unroute(list)
      await page.reload()
      await expect(page.getByRole('definition').first()).not.toHaveText('—')
      // Should the last release come back, it reads what is kept now.
      const [row] = (await draftIn(page, 'driver-open-deliveries')).shipments
      for (const [name, value] of Object.entries(last.delivery))
        expect([name, typeof row[name]]).toEqual([name, typeof value])
    })

    test('whoever has transferred is not asked to do so again', async ({ page }) => {
      await signInAs(page, people.customer, '/marketplace/payment-result/7099', {
        order_transfers: JSON.stringify(transfers),
      })
      await expect(page.getByText('لم يصلنا سند التحويل رقم TX-7788 بعد')).toBeVisible()
      await openWith(page, people.customer, 'u-1', { 'brintova.checkout': checkout }, '/marketplace/checkout-preview')
      await expect(page.getByLabel('رقم العملية أو المرجع')).toHaveValue('TX-7788')
    })

    test('a receipt goes out with what was typed beside it, and with nothing else', async ({ page }) => {
      const draft = { 'brintova.order-proof.7099': receipts.order }
      await openWith(page, people.customer, 'u-1', draft, '/marketplace/payment-result/7099')
      await chooseFile(button(page, 'اختيار صورة أو PDF من الملفات'), receipt)
      const sent = page.waitForRequest(/payment\/proof$/)
      await button(page, 'رفع السند وإرساله للمراجعة').click()
      const body = (await sent).postDataJSON()
      expect(body).toMatchObject(receipts.order.changes)
      expect(body).not.toHaveProperty('changes')
    })

    test('a plan stays paid to the account that was chosen', async ({ page }) => {
      const draft = { 'brintova.subscription.22': receipts.plan }
      await openWith(page, people.expiredWorkshop, 'u-10', draft, '/provider-onboarding/subscription')
      await expect(page.getByRole('radio', { name: 'محفظة رصيدي' })).toBeChecked()
    })
  })
}

/** Runs in the browser. */
async function keep({ device = {}, tab = {} }: { device?: object; tab?: object }) {
  for (const [key, value] of Object.entries(tab)) sessionStorage.setItem(key, JSON.stringify(value))
  const opening = indexedDB.open('brintova')
  await new Promise(done => opening.addEventListener('success', done))
  const values = opening.result.transaction('values', 'readwrite').objectStore('values')
  for (const [key, value] of Object.entries(device)) values.put(JSON.stringify(value), key)
  await new Promise(done => values.transaction.addEventListener('complete', done))
  opening.result.close()
}

for (const [release, kept] of Object.entries(halfAddresses)) {
  test(`an address that was half-written in ${release} is there, until it is dropped`, async ({ page }) => {
    await signInAs(page, people.customer, '/icon.svg')
    await page.evaluate(keep, kept)
    await page.goto('/customer/addresses')
    const notes = page.getByLabel('ملاحظات للسائق')
    async function edit() {
      await button(page, 'خيارات المنزل').click()
      await button(page, 'تعديل').click()
    }
    await edit()
    await expect(notes).toHaveValue('البوابة الزرقاء')
    await button(page, 'تجاهلها').click()
    await page.reload()
    await edit()
    await expect(notes).not.toHaveValue('البوابة الزرقاء')
  })
}

for (const [release, tab] of Object.entries(halfReplies)) {
  test(`a reply that was half-written in ${release} is there, once`, async ({ page }) => {
    await signInAs(page, people.storeOwner, '/icon.svg')
    await page.evaluate(keep, { tab })
    await page.goto('/merchant/reviews')
    const text = page.getByRole('dialog').getByRole('textbox')
    const reply = () => button(page, 'إضافة رد').first().click()
    await reply()
    await expect(text).toHaveValue('نعتذر عن التأخير')
    await button(page, 'إلغاء').click()
    await button(page, 'تجاهل').click()
    await reply()
    await expect(text).toHaveValue('')
  })
}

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
