import { expect, type Locator, type Page } from '@playwright/test'
import { button, pressIfThere } from './controls'

/** Answers the file chooser that `button` opens, and waits until the page has read the file and shows its name. */
export async function chooseFile(button: Locator, file: { name: string; mimeType: string; buffer: Buffer }) {
  const page = button.page()
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button.click()])
  await chooser.setFiles(file)
  await expect(page.getByText(file.name).first()).toBeVisible()
}

/** A list narrows a moment after the typing: this presses what is left of a kind once only one is. */
export async function clickTheOnly(target: Locator) {
  await expect(target).toHaveCount(1)
  await target.click()
}

/** Sends again what was lost. While the app itself looks what became of it, the button takes no press. */
export async function sendAgain(page: Page) {
  const confirm = button(page, 'تأكيد الحفظ الآن')
  await expect(async () => {
    await pressIfThere(confirm)
    await expect(confirm).toBeHidden({ timeout: 10_000 })
  }).toPass()
}

/** Keeps requests on their way for as long as the journey needs, however slow the machine. Gives what lets them go. */
export async function holdRequests(page: Page, url: string | RegExp) {
  let release = () => {}
  const released = new Promise<void>(done => {
    release = done
  })
  await page.route(url, route => released.then(() => route.fallback()))
  return release
}

/**
 * The next POST to this address is carried out, and its answer never comes; `isThere` ends when the server has it. Before
 * the page has left, `unroute` would let it go out again and be answered.
 */
export async function neverAnswer(page: Page, address: string) {
  let carriedOut = () => {}
  const isThere = new Promise<void>(done => {
    carriedOut = done
  })
  let isNext = true
  await page.route(address, async route => {
    if (!isNext || route.request().method() !== 'POST') return route.fallback()
    isNext = false
    await route.fetch()
    carriedOut()
  })
  return { isThere }
}
