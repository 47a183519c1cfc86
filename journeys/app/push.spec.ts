import type { BrowserContext, Page } from '@playwright/test'
import { wholeChromium } from '../browsers'
import { expect, people, signInAs, test, wide } from '../market'

test.use({ launchOptions: { executablePath: wholeChromium }, permissions: ['notifications'], serviceWorkers: 'allow' })

const token = 'the-token-of-this-journeys-phone'
const shipped = {
  fcmMessageId: 'm-1',
  notification: { title: 'طلبك في الطريق', body: 'خرج الطلب للتوصيل.' },
  data: { category: 'ORDER', order_id: '7091' },
}

/** The sandbox's build has no Firebase project, so this stores what the customer's registration would have left. */
async function registerDevice(page: Page) {
  await page.evaluate(async token => {
    await navigator.serviceWorker.ready
    const opening = indexedDB.open('brintova')
    await new Promise(done => opening.addEventListener('success', done))
    const values = opening.result.transaction('values', 'readwrite').objectStore('values')
    values.put(token, 'brintova.notification.registered_token')
    values.put('u-1', 'brintova.notification.registered_user')
    await new Promise(done => values.transaction.addEventListener('complete', done))
  }, token)
}

/** Delivers messages as the browser's push service would, and sees the tray. */
async function pushService(context: BrowserContext, origin = '') {
  const session = await context.newCDPSession(await context.newPage())
  const registered = new Promise<string>(found =>
    session.on(
      'ServiceWorker.workerRegistrationUpdated',
      ({ registrations: [one] }) => one && found(one.registrationId),
    ),
  )
  await session.send('ServiceWorker.enable')
  const registrationId = await registered
  const worker = context.serviceWorkers()[0] ?? (await context.waitForEvent('serviceworker'))
  await worker.evaluate(`{
    const show = registration.showNotification.bind(registration)
    self.shownCount = 0
    registration.showNotification = (...what) => show(...what).then(() => shownCount++)
  }`)
  return {
    deliver: (message: object) =>
      session.send('ServiceWorker.deliverPushMessage', { origin, registrationId, data: JSON.stringify(message) }),
    /** To be waited for before the tray is read: Chromium loses a notification that is being shown at that moment. */
    shownCount: () => worker.evaluate<number>('shownCount'),
    tray: () => worker.evaluate<string[]>('registration.getNotifications().then(all => all.map(one => one.title))'),
    /** Gives the address that the worker opens: without a real finger the browser would not let it. */
    tap: () =>
      worker.evaluate<string>(`new Promise(async opened => {
        clients.openWindow = async address => opened(address)
        const [notification] = await registration.getNotifications()
        dispatchEvent(Object.assign(new NotificationEvent('notificationclick', { notification }), { waitUntil() {} }))
      })`),
  }
}

test('a push delivered to the closed app opens its order', async ({ page, context, baseURL }) => {
  await signInAs(page, people.customer, '/marketplace/my-orders')
  await registerDevice(page)
  const push = await pushService(context, baseURL)
  await page.close()

  await push.deliver(shipped)
  await expect.poll(push.shownCount).toBe(1)
  await expect.poll(push.tray).toEqual(['طلبك في الطريق'])
  const address = await push.tap()
  const app = await context.newPage()
  await app.goto(address)
  await expect(app).toHaveURL(/my-orders\/detail\/7091$/)
  await expect(app.getByText('BR-7091').first()).toBeVisible()
})

test('the next person neither sees nor opens what came for the last one', async ({ page, context, baseURL }) => {
  await signInAs(page, people.customer, '/marketplace/my-orders')
  await registerDevice(page)
  const push = await pushService(context, baseURL)
  await page.close()
  for (const fcmMessageId of ['m-1', 'm-2']) await push.deliver({ ...shipped, fcmMessageId })
  await expect.poll(push.shownCount).toBe(2)

  // A session that ends while the app is closed tidies nothing up.
  const next = await context.newPage()
  await signInAs(next, people.newCustomer, '/icon.svg')
  await next.close()
  const address = await push.tap()
  const app = await context.newPage()
  await app.goto(address)
  await expect.poll(push.tray).toEqual([])
  await expect(app).toHaveURL('/marketplace')
})

test('nothing arrives after the sign-out', async ({ page, context, baseURL, api }) => {
  const opening = page.waitForEvent('websocket')
  await api(people.customer, 'POST /notifications/devices', { token, deviceName: 'هاتف الرحلة' })
  await signInAs(page, people.customer, '/marketplace/my-orders')
  const line = await opening
  await registerDevice(page)
  const push = await pushService(context, baseURL)
  await push.deliver(shipped)
  await expect.poll(push.shownCount).toBe(1)
  await expect.poll(push.tray).toHaveLength(1)

  await page.bringToFront()
  await page.setViewportSize(wide.viewport)
  await page.getByRole('button', { name: 'تسجيل الخروج' }).first().click()
  await page.getByRole('dialog').getByRole('button', { name: /خروج/ }).click()
  await expect(page).toHaveURL(/\/login/)
  await expect.poll(() => line.isClosed()).toBe(true)
  await expect
    .poll(async () => JSON.stringify(await api(people.customer, 'GET /notifications/devices')))
    .not.toContain('هاتف الرحلة')
  await expect.poll(push.tray).toEqual([])

  await push.deliver({ ...shipped, fcmMessageId: 'm-2' })
  await page.waitForTimeout(1500)
  expect(await push.tray()).toEqual([])
})
