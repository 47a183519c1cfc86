import type { Page } from '@playwright/test'
import { button, openTab, row } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'

interface Proof {
  referenceNumber: string
  status: string
  createdAt: string
}

const rows = (page: Page) => page.locator('main [data-rows] > *')

/** Scrolls, and waits until rows cover the screen and the list has drawn what is near it. */
async function scrollDown(page: Page, pixels: number) {
  await page.evaluate(by => scrollBy(0, by), pixels)
  await expect.poll(async () => (await rows(page).first().boundingBox())?.y).toBeLessThan(-700)
  await expect.poll(async () => (await rows(page).last().boundingBox())?.y).toBeGreaterThan(1400)
}

test.beforeEach(({ control }) => {
  // Thousands of rows take their time on a busy machine.
  test.slow()
  return control({ longLists: {}, selfWalking: { on: false } })
})

test('on a slow phone, quick Tabs stay in the list both ways, and its last card can be reached', async ({ page }) => {
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const controls = rows(page).locator('a, button')
  await controls.first().focus()
  const first = await rows(page).first().getByText(/^BR-/).innerText()
  const firstCard = rows(page).filter({ hasText: first })

  const phone = await page.context().newCDPSession(page)
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  for (let press = 0; press < 60; press++) await page.keyboard.press('Tab')
  await expect(firstCard).toHaveCount(0)
  await expect(rows(page).locator(':focus')).toBeInViewport()
  for (let press = 0; press < 60; press++) await page.keyboard.press('Shift+Tab')
  await expect(firstCard.locator('a, button').first()).toBeFocused()

  await expect(async () => {
    await page.keyboard.press('End')
    const undrawnBelow = page.locator('main [data-rows] + *')
    await expect(undrawnBelow).toHaveCSS('height', '0px', { timeout: 1000 })
    await expect(rows(page).last()).toBeInViewport({ timeout: 1000 })
  }).toPass()
  expect(await page.locator('*').count()).toBeLessThan(3000)
})

test.describe('at a desk', () => {
  test.use(wide)

  test('a search of the log that finds nothing says that older entries were not searched', async ({ page }) => {
    await signInAs(page, people.administrator, '/admin/audit-logs')
    await expect(page.getByText('200+')).toBeVisible()
    await page.getByRole('searchbox').fill('قبل شهرين')
    await expect(page.getByText('لا توجد سجلات مطابقة', { exact: true })).toBeVisible()
    await expect(page.getByText('يشمل البحث أحدث 200 سجل فقط')).toBeVisible()
  })

  test('proofs that arrive above leave the focused one in its place, and it alone is decided', async ({
    page,
    api,
  }) => {
    const proofs = async () =>
      (await api<Proof[]>(people.finance, 'GET /finance/payment-proofs')).toSorted((one, other) =>
        other.createdAt.localeCompare(one.createdAt),
      )
    const waitingOf = (all: Proof[]) =>
      all.filter(one => one.status === 'PENDING_REVIEW').map(one => one.referenceNumber)
    const before = await proofs()
    const chosen = waitingOf(before).at(-1) ?? ''
    const earlier = { success: true, data: before.slice(12) }
    await page.route('**/finance/payment-proofs', route => route.fulfill({ json: earlier }), { times: 1 })

    await signInAs(page, people.finance, '/finance/review')
    await openTab(page, 'المدفوعات')
    const approve = button(row(page, chosen), 'اعتماد')
    await approve.focus()
    await row(page, chosen).evaluate(own => scrollBy(0, own.getBoundingClientRect().top - 150))
    await expect(rows(page).first()).not.toBeInViewport()
    const top = async () => (await approve.boundingBox())?.y ?? 0
    const place = await top()

    await button(page, 'تحديث').dispatchEvent('click')
    await expect(page.getByRole('tab', { name: 'المدفوعات' })).toContainText(String(before.length))
    await expect(approve).toBeFocused()
    expect(Math.abs((await top()) - place)).toBeLessThan(2)

    // The buttons rest for a moment when rows have moved.
    await expect(approve).toBeEnabled()
    await page.keyboard.press('Enter')
    await expect(row(page, chosen)).toContainText('تمت المراجعة')
    expect(waitingOf(await proofs())).toEqual(waitingOf(before).filter(one => one !== chosen))
  })

  test('columns stand still while rows come and go, and the filter sheet gives the focus back', async ({ page }) => {
    await signInAs(page, people.administrator, '/admin/payments-bank-accounts')
    await openTab(page, 'المدفوعات')
    await scrollDown(page, 2000)
    const actionsWidth = async () => (await page.getByRole('columnheader').last().boundingBox())?.width ?? 0
    const width = await actionsWidth()
    // Further down no proof waits, so the rows there have one button in place of three.
    while (await button(page, 'اعتماد').count()) await scrollDown(page, 1000)
    expect(await actionsWidth()).toBeGreaterThan(width - 10)

    await button(page, 'تصفية النتائج').click()
    await page.getByLabel('نوع التحويل', { exact: true }).selectOption({ label: 'الدفع عند الاستلام' })
    await button(page, 'تطبيق').press('Enter')
    await page.keyboard.press('Escape')
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await expect(page.getByRole('button', { name: 'تصفية النتائج' })).toBeFocused()
    await expect(page).toHaveURL('/admin/payments-bank-accounts')
    await expect(rows(page).first()).toBeVisible()
    await expect(rows(page).filter({ hasNotText: 'الدفع عند الاستلام' })).toHaveCount(0)
  })
})
