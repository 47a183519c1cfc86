import type { Page } from '@playwright/test'
import { pressIfThere } from '../controls'
import { code, expect, people, signIn, signInAs, test } from '../market'

const phoneField = (page: Page) => page.getByLabel('رقم الجوال')

/** Gives the button that confirms it. */
async function askSignOut(page: Page) {
  await page.getByRole('button', { name: 'فتح القائمة' }).click()
  await page.getByRole('button', { name: 'تسجيل الخروج' }).click()
  return page.getByRole('dialog', { name: 'تسجيل الخروج' }).getByRole('button', { name: 'تسجيل الخروج' })
}
const signOut = async (page: Page) => (await askSignOut(page)).click()

test('whoever presses "sign out" and closes the app in that instant is signed out', async ({ context }) => {
  for (let time = 1; time <= 3; time += 1) {
    const page = await context.newPage()
    await signInAs(page, people.finance)
    const button = await askSignOut(page)
    // A click would wait until the page has come to rest.
    await button.dispatchEvent('click')
    await page.close()
    const next = await context.newPage()
    await next.goto('/')
    await expect(next, `time ${time}`).toHaveURL('/login')
    await next.close()
  }
})

test('whoever closes the app as soon as the sign-in page shows stays signed out', async ({ context }) => {
  test.slow()
  for (let time = 1; time <= 8; time += 1) {
    const page = await context.newPage()
    await signInAs(page, people.finance)
    await signOut(page)
    await phoneField(page).waitFor()
    await page.close()
    const next = await context.newPage()
    await next.goto('/')
    await expect(next, `time ${time}`).toHaveURL('/login')
    await next.close()
  }
})

test('a full phone lets guests and people in, and keeps them over renewed tokens', async ({ page, control }) => {
  await page.addInitScript(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException('full', 'QuotaExceededError')
    }
    IDBObjectStore.prototype.put = function () {
      this.transaction.abort()
      return {} as IDBRequest<IDBValidKey>
    }
  })
  await page.goto('/')
  await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  await expect(page).toHaveURL('/marketplace')
  await page.goto('/')
  await signIn(page, people.storeOwner)
  // The second time it takes the refresh token that the first one brought.
  for (const link of ['الطلبات', 'المخزون']) {
    await control({ expireAccessTokens: {} })
    await page.getByRole('button', { name: 'فتح القائمة' }).click()
    await page
      .getByRole('dialog')
      .getByRole('link', { name: new RegExp(`^${link}( \\d+)?$`) })
      .click()
    await expect(page.getByRole('main').getByRole('searchbox')).toBeVisible()
  }
})

const policy = (page: Page) => page.getByLabel('متوسط تجهيز الطلب بالدقائق')

/** Writes on a page of the store until the server ends the session. */
async function interrupt(page: Page, control: (order: object) => Promise<void>) {
  await signInAs(page, people.storeOwner, '/merchant/policies?from=hub')
  await policy(page).fill('47')
  await control({ endSession: { phone: `+967${people.storeOwner}` } })
  await page.getByRole('button', { name: 'حفظ كل السياسات' }).click()
  await expect(page).toHaveURL('/login')
}

test('when the server ends the session, the same person finds page and text again', async ({ page, control }) => {
  await interrupt(page, control)
  await page.reload()
  await signIn(page, people.storeOwner)
  await expect(page).toHaveURL('/merchant/policies?from=hub')
  await expect(policy(page)).toHaveValue('47')
  await page.goto('/merchant/hub')
  await signOut(page)
  await phoneField(page).waitFor()
  expect(await page.evaluate(() => JSON.stringify(sessionStorage))).not.toContain('47')
})

test('another person finds neither', async ({ page, control }) => {
  await interrupt(page, control)
  await signIn(page, people.storeAndWorkshop)
  await expect(page).not.toHaveURL(/policies/)
  expect(await page.evaluate(() => JSON.stringify(sessionStorage))).not.toContain('47')
})

test('a form that lasts for one visit goes on after the session was ended in another tab', async ({
  page,
  control,
}) => {
  await signInAs(page, people.customer, '/customer/profile')
  const name = page.getByLabel('الاسم', { exact: false }).first()
  await name.fill('سالم باوزير الجديد')
  const other = await page.context().newPage()
  await other.goto('/marketplace')
  await control({ endSession: { phone: `+967${people.customer}` } })
  await other.goto('/marketplace/my-orders')
  await expect(other).toHaveURL(/login/)
  await expect(page).toHaveURL('/login')
  await signIn(page, people.customer)
  await expect(page).toHaveURL('/customer/profile')
  await expect(name).toHaveValue('سالم باوزير الجديد')
})

test('a new phone number whose answer is lost: the sign-in says which number to use', async ({ page, control }) => {
  await signInAs(page, people.customer, '/customer/identity-security')
  await page.getByRole('button', { name: 'إدارة', exact: true }).first().click()
  const dialog = page.getByRole('dialog')
  // The sign-in takes Yemeni numbers only, so another one would shut its owner out.
  await dialog.getByLabel('رقم الجوال').fill('+966501234567')
  await dialog.getByRole('button', { name: 'إرسال الرمز' }).click()
  await expect(dialog.getByText('أدخل رقم جوال يمني صحيح')).toBeVisible()
  await dialog.getByLabel('رقم الجوال').fill('+967771234599')
  await dialog.getByRole('button', { name: 'إرسال الرمز' }).click()
  await dialog.getByLabel('رمز التحقق').fill(code)
  await control({ loseReply: { path: '/auth/identity/confirm-verification' } })
  await dialog.getByRole('button', { name: 'تأكيد' }).click()
  await expect(page).toHaveURL('/login')
  await expect(page.getByText('على الأرجح أصبح رقم حسابك')).toContainText('+967771234599')
  await signIn(page, '771234599')
  await expect(page).toHaveURL('/customer/identity-security')
})

test('a reply that was being written in a dialog when the server ended the session is there again', async ({
  page,
  control,
}) => {
  const text = page.getByRole('dialog').getByRole('textbox')
  const open = () => page.getByRole('main').getByRole('button', { name: 'إضافة رد' }).first().click()
  await signInAs(page, people.storeOwner, '/merchant/reviews')
  await open()
  await text.fill('نعتذر عن التأخير')
  await control({ endSession: { phone: `+967${people.storeOwner}` } })
  // The live channel may tell of it before the press does.
  await pressIfThere(page.getByRole('dialog').locator('[type=submit]'))
  await expect(page).toHaveURL('/login')
  await signIn(page, people.storeOwner)
  await expect(page).toHaveURL('/merchant/reviews')
  await open()
  await expect(text).toHaveValue('نعتذر عن التأخير')
  await expect(page.getByText('هذه كتابتك السابقة التي لم تُحفظ بعد.')).toBeVisible()
})
