import { test as base, expect, type Page } from '@playwright/test'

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
  administrator: '771000015',
  underReview: '781000016',
  rejected: '711000017',
  storeAndWorkshop: '733000018',
} as const

/**
 * Every journey has a market of its own, named by a cookie. One that asks the server for something it does not know,
 * or that breaks a page, fails, however well the rest went.
 */
export const test = base.extend<{ control: (order: object) => Promise<void> }>({
  context: async ({ context, baseURL }, use, info) => {
    const world = `journey-${info.testId}-${info.repeatEachIndex}-${info.retry}`
    await context.addCookies([{ name: 'sandbox-world', value: world, url: baseURL ?? '' }])
    const faults: string[] = []
    context.on('page', page => page.on('pageerror', error => faults.push(String(error))))
    context.on('response', response => {
      if (response.status() === 501) faults.push(`unknown to the server: ${response.url()}`)
    })
    context.on('console', message => {
      if (/Content Security Policy/.test(message.text())) faults.push(message.text())
    })
    await use(context)
    expect(faults).toEqual([])
  },
  control: async ({ context }, use) => {
    await use(async order => {
      const reply = await context.request.post('/api/v1/sandbox/control', { data: order })
      expect(reply.ok(), await reply.text()).toBe(true)
    })
  },
})

export { expect }

export async function signIn(page: Page, phone: string) {
  await page.getByLabel('رقم الجوال').fill(phone)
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
