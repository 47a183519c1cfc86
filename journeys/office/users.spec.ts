import { expect, people, signIn, signInAs, test } from '../market'
import { clickTheOnly } from '../waiting'

test('an administrator creates a merchant, once, who signs in and finds the store', async ({
  page,
  control,
  browser,
  enterMarket,
}) => {
  test.slow()
  await signInAs(page, people.administrator, '/admin/users')
  await page.getByRole('button', { name: 'إضافة مستخدم' }).click()
  await page.getByLabel('نوع الحساب').selectOption({ label: 'تاجر + اشتراك' })
  await page.getByLabel('رقم الجوال').fill('٧٧٠٥٥٥١٢٣')
  await page.getByLabel('الاسم الكامل').fill('إبراهيم الدبعي')
  const save = page.getByRole('button', { name: 'حفظ' })
  await save.click()
  await expect(page.getByText('اسم الجهة مطلوب')).toBeVisible()
  await page.getByLabel('اسم المتجر / الورشة').fill('قطع الدبعي')
  await page.getByLabel('الباقة (اختيارية)').selectOption({ index: 1 })

  await control({ failAfterWrite: { path: '/admin/users', method: 'POST', status: 504 } })
  await save.click()
  await expect(page.getByText('تمت إضافة المستخدم بنجاح')).toBeVisible()
  await page.getByRole('searchbox').fill('ابراهيم')
  await expect(page.getByText('متجر: قطع الدبعي')).toHaveCount(1)

  const phone = await browser.newContext()
  await enterMarket(phone)
  const merchant = await phone.newPage()
  await merchant.goto('/login')
  await signIn(merchant, '770555123')
  await expect(merchant).toHaveURL(/\/provider-onboarding\/status/)
  await expect(merchant.getByText('قطع الدبعي').first()).toBeVisible()
  await phone.close()
})

test('a user is blocked though the answer is lost, and a deletion names first who and what is left behind', async ({
  page,
  api,
  control,
  asPerson,
}) => {
  test.slow()
  const customer = await asPerson(people.customer, '/marketplace/my-orders')
  await signInAs(page, people.administrator, '/admin/users')
  await page.getByRole('searchbox').fill(`0${people.customer}`)
  await control({ failAfterWrite: { path: '/admin/users/*/status', status: 504 } })
  await clickTheOnly(page.getByRole('button', { name: 'حظر', exact: true }))
  await page.getByRole('dialog').getByRole('button', { name: 'حظر' }).click()
  await expect(page.getByText('تم حظر المستخدم بنجاح')).toBeVisible()
  await expect(page.getByRole('button', { name: 'تفعيل', exact: true })).toBeVisible()

  await customer.reload()
  await expect(customer).not.toHaveURL(/\/marketplace\/my-orders$/)

  const chooseDeletion = async () => {
    await page.getByRole('main').getByRole('button', { name: 'المزيد' }).click()
    await page.getByRole('dialog').getByText('حذف', { exact: true }).click()
  }
  await chooseDeletion()
  await expect(page.getByRole('dialog')).toContainText('أحمد سالم المقطري')
  await expect(page.getByRole('dialog')).toContainText(/طلبات اشتراها ولم تصله: \d/)
  await page.getByRole('button', { name: 'حذف' }).click()
  await expect(page.getByText('لهذا المستخدم طلبات لم تكتمل')).toBeVisible()

  await page.getByRole('searchbox').fill(people.storeOwner)
  await chooseDeletion()
  await expect(page.getByRole('dialog')).toContainText('يملك «متجر النور لقطع الغيار»')
  await expect(page.getByRole('dialog')).toContainText(/طلبات عملاء لم تكتمل: \d/)
  await expect(page.getByRole('dialog')).toContainText(/مستحقات لم تُدفع للمتجر: \d+ ر.ي/)
  await page.getByRole('button', { name: 'إلغاء' }).click()

  const phone = '770555127'
  await api(people.administrator, 'POST /admin/users', { phone, displayName: 'هشام الوصابي' })
  await page.getByRole('searchbox').fill(phone)
  await page.getByRole('button', { name: 'تحديث' }).click()
  await chooseDeletion()
  await page.getByRole('button', { name: 'حذف' }).click()
  await expect(page.getByText('لا توجد بيانات حالياً')).toBeVisible()
})

test('who adds an employee to an approved store is not told that the store lacks its approval', async ({ page }) => {
  await signInAs(page, people.administrator, '/admin/users')
  await page.getByRole('button', { name: 'إضافة مستخدم' }).click()
  const sheet = page.getByRole('dialog')
  await sheet.getByLabel('نوع الحساب').selectOption('موظف متجر/ورشة')
  await sheet.getByLabel('رقم الجوال').fill('770555128')
  const store = sheet.getByLabel('المتجر / الورشة', { exact: true })
  await store.selectOption(await store.getByText('متجر النور لقطع الغيار').innerText())
  await sheet.getByRole('button', { name: 'حفظ', exact: true }).click()
  await expect(page.getByText('تمت إضافة المستخدم بنجاح', { exact: true })).toBeVisible()
})

test('a server that sends all 2,000 users has the last of them found, in a small page', async ({ page, api }) => {
  test.slow()
  for (const list of ['users', 'stores']) {
    const rows = await api<object[]>(people.administrator, `GET /admin/${list}`)
    // Without what is nested in it: megabytes through `route.fulfill` outlast the list's six seconds of patience.
    const flat = Object.fromEntries(Object.entries(rows[0] ?? {}).filter(([, value]) => typeof value !== 'object'))
    const copyOf = (n: number) => ({ ...flat, id: `c${n}`, publicId: `c${n}`, phone: '', phoneNormalized: '' })
    const data = [...Array.from({ length: 2000 - rows.length }, (_, n) => copyOf(n)), ...rows]
    await page.route(`**/api/v1/admin/${list}*`, route => route.fulfill({ json: { data } }))
  }
  await signInAs(page, people.administrator, '/admin/users')
  await expect(page.getByText('2000 نتيجة')).toBeVisible({ timeout: 20_000 })
  expect(await page.locator('*').count()).toBeLessThan(3000)
  await page.getByRole('searchbox').fill(people.customer)
  await expect(page.getByText('أحمد سالم المقطري')).toBeVisible()
  await expect(page.getByRole('main')).not.toContainText(/300\+|300 مستخدم/)

  await page.getByRole('button', { name: 'إضافة مستخدم' }).click()
  await page.getByLabel('نوع الحساب').selectOption({ label: 'موظف متجر/ورشة' })
  await expect(page.getByText('تظهر أول 200 نتيجة')).toBeVisible({ timeout: 20_000 })
  expect(await page.locator('*').count()).toBeLessThan(3000)
})

test('the menu opens by a double tap too', async ({ page }) => {
  await signInAs(page, people.administrator, '/admin/users')
  const menu = page.getByRole('button', { name: 'القائمة' })
  await expect(page.getByRole('button', { name: 'إضافة مستخدم' })).toBeVisible()
  const { x = 0, y = 0 } = (await menu.boundingBox()) ?? {}
  for (const pause of [60, 900]) {
    await page.mouse.click(x + 20, y + 20)
    await page.waitForTimeout(pause)
  }
  await expect(page.getByRole('dialog', { name: 'القائمة' })).toBeVisible()
})
