import type { BrowserContext } from '@playwright/test'
import { expect, people, signInAs, test } from '../market'

/** Android 6 gets no Chromium after 106. What it lacks is taken away here, in script and in styles. */
async function makeOld(context: BrowserContext) {
  await context.addInitScript(() => {
    for (const name of ['popover', 'showPopover', 'hidePopover', 'togglePopover'])
      Reflect.deleteProperty(HTMLElement.prototype, name)
    const young: [object, string[]][] = [
      [URLSearchParams.prototype, ['size']],
      [Array.prototype, ['toSorted', 'toReversed', 'toSpliced', 'with']],
      [Set.prototype, ['union', 'intersection', 'difference', 'isSubsetOf', 'isSupersetOf', 'isDisjointFrom']],
      [Object, ['groupBy']],
      [Promise, ['withResolvers', 'try']],
      [AbortSignal, ['any']],
      [URL, ['canParse', 'parse']],
    ]
    for (const [owner, names] of young) for (const name of names) Reflect.deleteProperty(owner, name)
    // There a read can end before its value has come.
    const { commit } = IDBTransaction.prototype
    IDBTransaction.prototype.commit = function () {
      commit.call(this)
      queueMicrotask(() => this.dispatchEvent(new Event('complete')))
    }
    const { setAttribute } = Element.prototype
    Element.prototype.setAttribute = function (name, value) {
      if (name !== 'popover') setAttribute.call(this, name, value)
    }
  })
  await context.route('**/*.css', async route => {
    const response = await route.fetch()
    const styles = (await response.text()).replace(/(?<=[;{])[\w-]+:[^;{}]*\ddvh[^;{}]*/g, '')
    await route.fulfill({ response, body: styles })
  })
}

test('on an old phone the menu reaches its end, and messages are seen, above a dialog too', async ({
  page,
  context,
}) => {
  await makeOld(context)
  await signInAs(page, people.customer, '/customer/addresses')
  const options = page.getByRole('button', { name: 'خيارات المحل' })
  await options.click()
  await page.getByText('تعيين افتراضي').click()
  const message = page.getByText('تم تعيين العنوان الافتراضي')
  await expect(message).toBeVisible()
  await options.click()
  await expect(page.getByRole('dialog').filter({ has: message })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(message).toBeVisible()

  await page.goto('/marketplace/search')
  await page.getByRole('searchbox').fill('فحمات')
  await expect(page).toHaveURL(/q=/)

  await signInAs(page, people.storeOwner, '/merchant/orders')
  await page.getByRole('button', { name: 'فتح القائمة' }).click()
  const menu = page.getByRole('dialog')
  await menu.getByRole('link').first().hover()
  await page.mouse.wheel(0, 5000)
  await expect(menu.getByRole('link').last()).toBeInViewport()
})
