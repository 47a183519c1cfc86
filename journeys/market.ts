import { type BrowserContext, type BrowserContextOptions, test as base, expect, type Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'

/** One-time code of everybody in the sandbox. */
export const code = '1234'

export const people = {
  customer: '771000001',
  newCustomer: '711000002',
  storeOwner: '733000003',
  basicStore: '711000006',
  viewer: '771000004',
  branchManager: '781000005',
  workshopOwner: '771000008',
  expiredWorkshop: '781000010',
  bookingClerk: '701000009',
  warehouse: '711000011',
  driver: '733000012',
  support: '771000013',
  finance: '701000014',
  paymentReviewer: '771000048',
  administrator: '771000015',
  underReview: '781000016',
  rejected: '711000017',
  storeAndWorkshop: '733000018',
} as const

export interface Market {
  /** Tells the sandbox to be slow, to fail, or to lose an answer: see sandbox/routes/control.ts. */
  control: (order: object) => Promise<void>
  /** Another person in the same market, on a phone of their own, signed in and on the page at `path`. */
  asPerson: (phone: string, path?: string, device?: BrowserContextOptions) => Promise<Page>
  /** Asks the server as that person, to prepare a record or to see what was saved. Gives what stands under "data". */
  api: <Answer = JsonMap>(phone: string, call: `${Verb} /${string}`, body?: object) => Promise<Answer>
  /** Lets a browser into this journey's market, and watches it. */
  enterMarket: (context: BrowserContext) => Promise<void>
}
type Verb = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'

/**
 * Every journey has a market of its own, named by a cookie. One that asks the server for something it does not know,
 * or that breaks a page, fails, however well the rest went.
 */
export const test = base.extend<Market>({
  enterMarket: async ({ baseURL }, use, info) => {
    const world = `journey-${info.testId}-${info.repeatEachIndex}-${info.retry}`
    const faults: string[] = []
    await use(async context => {
      await context.addCookies([{ name: 'sandbox-world', value: world, url: baseURL ?? '' }])
      context.on('page', page => page.on('pageerror', error => faults.push(String(error))))
      context.on('response', response => {
        if (response.status() === 501) faults.push(`unknown to the server: ${response.url()}`)
      })
      context.on('console', message => {
        if (/Content Security Policy/.test(message.text())) faults.push(message.text())
      })
    })
    expect(faults).toEqual([])
  },
  context: async ({ context, enterMarket }, use) => {
    await enterMarket(context)
    await use(context)
  },
  control: async ({ context }, use) => {
    await use(async order => {
      const reply = await context.request.post('/api/v1/sandbox/control', { data: order })
      expect(reply.ok(), await reply.text()).toBe(true)
    })
  },
  asPerson: async ({ browser, enterMarket }, use) => {
    const contexts: BrowserContext[] = []
    await use(async (phone, path, device) => {
      const context = await browser.newContext(device)
      contexts.push(context)
      await enterMarket(context)
      const page = await context.newPage()
      await signInAs(page, phone, path)
      return page
    })
    await Promise.all(contexts.map(context => context.close()))
  },
  api: async ({ context }, use) => {
    const tokens = new Map<string, string>()
    await use(async (phone, call, data) => {
      const [method, path] = call.split(' ')
      const token = tokens.get(phone) ?? (await openSession(context, phone)).access_token
      tokens.set(phone, token)
      const headers = { Authorization: `Bearer ${token}` }
      const reply = await context.request.fetch(`/api/v1${path}`, { method, data, headers })
      expect(reply.ok(), `${call}: ${await reply.text()}`).toBe(true)
      return (await reply.json()).data
    })
  },
})

export { expect }

export const wide = { viewport: { width: 1280, height: 800 } }

async function openSession({ request }: BrowserContext, number: string) {
  const phone = `+967${number}`
  await request.post('/api/v1/auth/login/start', { data: { phone } })
  const reply = await request.post('/api/v1/auth/login/verify-device-otp', { data: { phone, otpCode: code } })
  expect(reply.ok(), await reply.text()).toBe(true)
  const { access_token, refresh_token } = (await reply.json()).data as { access_token: string; refresh_token: string }
  return { access_token, refresh_token }
}

/** Signs in at the server, stores the tokens as the app does, and opens the app at `path`. */
export async function signInAs(page: Page, phone: string, path = '/') {
  const tokens = await openSession(page.context(), phone)
  await page.goto('/icon.svg')
  await page.evaluate(storeSecrets, tokens)
  await page.goto(path)
  await page.waitForURL(({ pathname }) => pathname !== '/')
}

/** Runs in the browser: what platform/secure-store.ts would have written. */
async function storeSecrets(secrets: Record<string, string>) {
  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  const rows: [string, unknown][] = [['encryption-key', key]]
  for (const [name, text] of Object.entries(secrets)) {
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const sealed = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(text))
    rows.push([name, btoa(String.fromCharCode(...iv, ...new Uint8Array(sealed)))])
  }
  const tables = ['values', 'secrets']
  const opening = indexedDB.open('brintova', 1)
  opening.onupgradeneeded = () => tables.map(table => opening.result.createObjectStore(table))
  await new Promise(done => opening.addEventListener('success', done))
  const writing = opening.result.transaction(tables, 'readwrite')
  for (const table of tables) writing.objectStore(table).clear()
  for (const [name, value] of rows) writing.objectStore('secrets').put(value, name)
  await new Promise(done => writing.addEventListener('complete', done))
  opening.result.close()
}

/** Signs in on the sign-in page, for journeys that are about that. */
export async function signIn(page: Page, phone: string) {
  // The page before stays until the sign-in has loaded, and may show the number under the same name.
  await page.getByRole('textbox', { name: 'رقم الجوال' }).fill(phone)
  await page.getByRole('button', { name: 'تسجيل الدخول' }).click()
  await page.getByLabel('رمز التحقق').fill(code)
  await page.getByRole('button', { name: 'تأكيد' }).click()
  await page.waitForURL(({ pathname }) => !['/login', '/otp'].includes(pathname))
}

/** Taps the map once there is one to tap. */
export async function tapMap(page: Page, x: number, y: number) {
  const map = page.getByRole('region', { name: 'الخريطة', exact: true })
  await expect(map.locator('img').first()).toBeVisible()
  await map.click({ position: { x, y } })
}
