import type { Page } from '@playwright/test'
import { button, labelled } from '../controls'
import { expect, people, signIn, signInAs, test } from '../market'
import { neverAnswer } from '../waiting'

// Android ends the browser while the camera or the bank's app is in front, and empties the session storage of its tabs.

const address = '/organization/branches-employees'
const isRestored = (page: Page) => expect(page.getByText('هذه كتابتك السابقة التي لم تُحفظ بعد.')).toBeVisible()

/** The page goes out of sight, and from then on nothing of it runs. */
async function endBrowser(page: Page) {
  await page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' })
    document.dispatchEvent(new Event('visibilitychange'))
    sessionStorage.clear()
  })
}

/** Another app, for a moment. */
const lookAway = (page: Page) =>
  page.evaluate(() => {
    for (const value of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })

test('what was begun comes back, what was sent is not sent again, and the next person finds nothing', async ({
  page,
  context,
}) => {
  await signInAs(page, people.storeOwner, address)
  const openEmployee = () => button(page, 'إضافة موظف').click()
  const name = page.getByLabel('اسم الموظف')
  await openEmployee()
  await name.fill('هشام الوصابي')
  await page.getByLabel('جوال الموظف').fill('770555123')
  await endBrowser(page)
  await page.reload()
  await openEmployee()
  await isRestored(page)
  await expect(name).toHaveValue('هشام الوصابي')

  const { isThere } = await neverAnswer(page, '**/organizations/*/employees')
  await button(page, 'إضافة موظف بصلاحيات مبدئية').click()
  await isThere
  await endBrowser(page)
  await page.reload()
  await openEmployee()
  await expect(page.getByText('تمت إضافة الموظف')).toBeVisible()
  await expect(labelled(page, 'هشام الوصابي')).toHaveCount(1)

  await openEmployee()
  await name.fill('مختار الحاج')
  await endBrowser(page)
  const other = await context.newPage()
  await other.goto('/merchant/hub')
  await button(other, 'فتح القائمة').click()
  await button(other, 'تسجيل الخروج').click()
  await button(other.getByRole('dialog', { name: 'تسجيل الخروج' }), 'تسجيل الخروج').click()
  await signIn(other, people.warehouse)
  await page.goto(address)
  await openEmployee()
  await expect(name).toHaveValue('')
  expect(await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]))).not.toContain('مختار')
})

test('a tab that sleeps through a sign-out wakes without what its last person typed', async ({ page, context }) => {
  await signInAs(page, people.storeOwner, address)
  await button(page, 'إضافة موظف').click()
  await page.getByLabel('اسم الموظف').fill('مختار الحاج')
  // Put aside by the browser, a tab runs nothing and keeps its storage.
  await page.goto('about:blank')
  const other = await context.newPage()
  await signInAs(other, people.warehouse, '/organization/products')
  await page.goto(address)
  await expect(button(page, 'إضافة موظف')).toBeVisible()
  expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage }))).not.toContain('مختار')
})

test('a reason that was being typed comes back when its question is asked again', async ({ page }) => {
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const refuse = () => button(page, 'رفض').first().click()
  const reason = page.getByRole('dialog').getByRole('textbox')
  await refuse()
  await reason.fill('نفدت القطعة من الفرع')
  await endBrowser(page)
  await page.reload()
  await expect(button(page, 'رفض').first()).toBeVisible()
  await lookAway(page)
  await refuse()
  await expect(reason).toHaveValue('نفدت القطعة من الفرع')
  await isRestored(page)
  // A tapped notification leads away.
  await page.evaluate(() => history.pushState(null, '', '/merchant/hub'))
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.goBack()
  await refuse()
  await expect(reason).toHaveValue('نفدت القطعة من الفرع')
})

test('neither a password nor a one-time code stays on the phone', async ({ page }) => {
  await signInAs(page, people.customer, '/customer/identity-security')
  const form = page.getByRole('dialog')
  await button(page, 'إنشاء كلمة مرور').click()
  await form.getByLabel('كلمة المرور الجديدة').fill('Sanaa-2026')
  await form.getByLabel('رمز التحقق').fill('918273')
  expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage }))).not.toMatch(/Sanaa|918273/)
})
