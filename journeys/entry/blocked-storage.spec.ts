import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { wholeChromium } from '../browsers'
import { expect, people, signIn, test } from '../market'

test('a browser that blocks all cookies, and with them all storage, lets guests and people in', async ({
  playwright,
  baseURL,
  enterMarket,
}, info) => {
  const profile = info.outputPath('profile')
  mkdirSync(`${profile}/Default`, { recursive: true })
  const settings = { profile: { default_content_setting_values: { cookies: 2 } } }
  writeFileSync(`${profile}/Default/Preferences`, JSON.stringify(settings))
  const options = { executablePath: wholeChromium, baseURL, locale: 'ar', viewport: { width: 412, height: 915 } }
  const context = await playwright.chromium.launchPersistentContext(profile, options)
  await enterMarket(context)
  const page = await context.newPage()

  await page.goto('/')
  expect(await page.evaluate(() => navigator.locks.request('any', () => 'granted').catch(String))).toMatch(/denied/)
  await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  await expect(page).toHaveURL('/marketplace')

  await page.goto('/')
  await signIn(page, people.storeOwner)
  await page.getByRole('link', { name: 'الطلبات', exact: true }).last().click()
  await expect(page).toHaveURL('/merchant/orders')
  await expect(page.getByRole('main').getByRole('searchbox')).toBeVisible()

  await page.getByRole('button', { name: 'فتح القائمة' }).click()
  await page.getByRole('button', { name: 'تسجيل الخروج' }).click()
  await page.getByRole('dialog', { name: 'تسجيل الخروج' }).getByRole('button', { name: 'تسجيل الخروج' }).click()
  await expect(page).toHaveURL('/login')
  await context.close()
  rmSync(profile, { recursive: true })
})
