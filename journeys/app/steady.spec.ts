import type { Locator, Page } from '@playwright/test'
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'

/** Taps one spot all the while its button waits, and for a moment more after another has taken its place. */
const tapOneSpot = (page: Page, spot: { x: number; y: number }) =>
  page.evaluate(async ({ x, y }) => {
    const buttonThere = () => document.elementFromPoint(x, y)?.closest('button')
    const label = buttonThere()?.textContent
    let end = Number.POSITIVE_INFINITY
    while (performance.now() < end) {
      if (end === Number.POSITIVE_INFINITY && buttonThere()?.textContent !== label) end = performance.now() + 300
      const tap = { bubbles: true, cancelable: true, clientX: x, clientY: y, detail: 1 }
      buttonThere()?.dispatchEvent(new PointerEvent('pointerdown', tap))
      buttonThere()?.dispatchEvent(new MouseEvent('click', tap))
      await new Promise(resolve => setTimeout(resolve, 40))
    }
  }, spot)

test('two taps on one spot let a person in again, and do not ask to block them', async ({ page, control, api }) => {
  const users = await api<{ id: string; phone: string }[]>(people.administrator, 'GET /admin/users')
  const user = users.find(one => one.phone.endsWith(people.newCustomer))
  await api(people.administrator, `PATCH /admin/users/${user?.id}/status`, { status: 'BLOCKED' })
  await signInAs(page, people.administrator, '/admin/users')
  await page.getByRole('searchbox').fill(people.newCustomer)
  const admit = button(page, 'تفعيل')
  await expect(admit).toHaveCount(1)
  const asked: string[] = []
  page.on('request', request => request.method() === 'PATCH' && asked.push(request.postDataJSON().status))
  await control({ slow: { ms: 300 } })
  await admit.scrollIntoViewIfNeeded()
  const { x, y, width, height } = (await admit.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  await tapOneSpot(page, { x: x + width / 2, y: y + height / 2 })
  expect(asked).toEqual(['ACTIVE'])
  await expect(page.getByRole('dialog')).toHaveCount(0)

  // Whoever means it presses again a moment later.
  await button(page, 'حظر').click()
  await button(page.getByRole('dialog'), 'حظر').click()
  await expect(admit).toBeVisible()
  expect(asked).toEqual(['ACTIVE', 'BLOCKED'])
})

test('two taps on "delete" delete nothing, also where the question puts its "yes" under the finger', async ({
  page,
}) => {
  await page.setViewportSize({ width: 412, height: 740 })
  await signInAs(page, people.workshopOwner, '/workshop/services')
  const deleted: string[] = []
  page.on('request', request => request.method() === 'DELETE' && deleted.push(request.url()))
  const remove = button(page, 'حذف / أرشفة').nth(1)
  const yes = button(page.getByRole('dialog'), 'متابعة')
  const middleOf = async (target: Locator) => {
    const { x, y, width, height } = (await target.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
    return { x: x + width / 2, y: y + height / 2 }
  }
  await remove.click()
  const answer = await middleOf(yes)
  await page.keyboard.press('Escape')
  await expect(yes).toHaveCount(0)
  const { x, y } = await middleOf(remove)
  await page.evaluate(far => scrollBy({ top: far, behavior: 'instant' }), y - answer.y)
  await tapOneSpot(page, { x, y: answer.y })
  expect(deleted).toEqual([])

  // Whoever has read the question presses a moment later.
  await yes.click({ delay: 500 })
  await expect.poll(() => deleted).toHaveLength(1)
})

test('news changes what an order says, not where it stands, until the person refreshes', async ({
  page,
  api,
  control,
}) => {
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const cards = page.getByRole('link', { name: /^طلب .* للعميل/ })
  await expect(cards.first()).toBeVisible()
  const names = () => cards.evaluateAll(links => links.slice(0, 3).map(link => link.getAttribute('aria-label') ?? ''))
  const before = await names()

  const orders = await api<{ id: string; orderNumber: string }[]>(people.storeOwner, 'GET /merchant/orders')
  const first = orders.find(order => before[0]?.includes(order.orderNumber))
  await api(people.storeOwner, `PATCH /merchant/orders/${first?.id}/status`, {
    status: 'CANCELLED',
    note: 'نفدت القطعة',
  })
  await control({ publish: { phone: `+967${people.storeOwner}`, event: 'notification.created' } })
  await expect(cards.first().locator('..')).toContainText('ملغ')
  expect(await names()).toEqual(before)

  await button(page, 'تحديث').click()
  await expect.poll(names).not.toContain(before[0])
})

test('a step that a colleague has taken does not turn into the next one under the finger', async ({ page, api }) => {
  const order = '/merchant/orders/7100'
  await page.clock.install()
  await signInAs(page, people.storeOwner, order)
  await expect(button(page, 'مقبول')).toBeVisible()
  // The finger is on its way when the page changes, and nobody can stop it that fast.
  await page.evaluate(() => {
    const press = new MutationObserver(() => {
      const next = [...document.querySelectorAll('button')].find(one => one.textContent === 'قيد التجهيز')
      if (next) press.disconnect()
      next?.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
    })
    press.observe(document.body, { subtree: true, childList: true, characterData: true })
  })
  await api(people.storeOwner, `PATCH ${order}/status`, { status: 'CONFIRMED' })
  await page.clock.fastForward(61_000)
  await expect(button(page, 'قيد التجهيز')).toBeEnabled()
  expect(await api(people.storeOwner, `GET ${order}`)).toMatchObject({ status: 'CONFIRMED' })
})

test('a long list that lets go of rows while it is scrolled takes the next press', async ({ page }) => {
  await page.clock.install()
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const step = button(page, 'مقبول').first()
  await expect(step).toBeVisible()
  // Whoever reads the list has pressed nothing for a while.
  await page.clock.fastForward(11_000)
  const restingWhileScrolled = async () => {
    let count = 0
    for (let turn = 0; turn < 14; turn++) {
      await page.mouse.wheel(0, 190)
      await page.waitForTimeout(100)
      count += await page.locator('[data-rows] [aria-disabled]').count()
    }
    return count
  }
  expect(await restingWhileScrolled()).toBe(0)
  await page.mouse.wheel(0, -9000)
  await step.click()
  await page.waitForTimeout(1500)
  expect(await restingWhileScrolled()).toBe(0)
})

test('a code is kept in Latin digits, and the caret stays where one types', async ({ page }) => {
  await signInAs(page, people.customer, '/marketplace/coupons')
  const code = page.getByLabel('اكتب كود الخصم')
  await code.pressSequentially('SAVE')
  await code.evaluate((field: HTMLInputElement) => field.setSelectionRange(2, 2))
  await page.keyboard.insertText('٢')
  await page.keyboard.insertText('۵')
  await expect(code).toHaveValue('SA25VE')

  // A phone's keyboard builds a word before it gives it away.
  const phone = await page.context().newCDPSession(page)
  await phone.send('Input.imeSetComposition', { text: '٧', selectionStart: 1, selectionEnd: 1 })
  await phone.send('Input.insertText', { text: '٧٨' })
  await expect(code).toHaveValue('SA2578VE')
})

test('orders that arrive above push none under the finger, also where the browser does not see to it', async ({
  page,
  control,
}) => {
  // As on an iPhone.
  await page.addInitScript(() => {
    CSS.supports = () => false
    addEventListener('DOMContentLoaded', () => document.documentElement.style.setProperty('overflow-anchor', 'none'))
  })
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const cards = page.getByRole('link', { name: /^طلب .* للعميل/ })
  const name = (await cards.nth(5).getAttribute('aria-label')) ?? ''
  const placeOf = async () => Math.round((await page.getByRole('link', { name }).boundingBox())?.y ?? 0)
  await page.evaluate(by => scrollBy({ top: by, behavior: 'instant' }), (await placeOf()) - 300)
  // Fonts that come late move it by a pixel or two.
  const isInPlace = async () => Math.abs((await placeOf()) - 300) < 10
  await expect.poll(isInPlace).toBe(true)
  // Other things scroll too, and the page must not lose its hold by that.
  await page.evaluate(async () => {
    const wide = Array.from(document.querySelectorAll('main *')).filter(one => one.scrollWidth > one.clientWidth + 9)
    for (const one of wide) one.scrollBy({ left: -9, behavior: 'instant' })
    await new Promise(done => setTimeout(done, 100))
  })
  const height = () => page.evaluate(() => document.body.scrollHeight)
  const before = await height()
  await control({
    waitingProofs: { count: 3 },
    publish: { phone: `+967${people.storeOwner}`, event: 'notification.created' },
  })
  await expect.poll(height).toBeGreaterThan(before + 400)
  expect(await isInPlace()).toBe(true)
})
