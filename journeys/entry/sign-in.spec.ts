import { code, expect, people, signIn, test } from '../market'

test('a person signs in, lands in their own area, and a reload opens the same page', async ({ page }) => {
  await page.goto('/')
  await signIn(page, people.storeOwner)
  await expect(page).toHaveURL('/merchant/hub')
  await page.goto('/settings')
  await expect(page.getByRole('heading', { name: 'الإعدادات' })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('heading', { name: 'الإعدادات' })).toBeVisible()
  await expect(page).toHaveURL('/settings')
})

test('whoever comes by a shared link signs in first and then arrives', async ({ page }) => {
  await page.goto('/marketplace/my-orders?status=NEW')
  await expect(page).toHaveURL(/\/login\?next=/)
  await signIn(page, people.customer)
  await expect(page).toHaveURL('/marketplace/my-orders?status=NEW')
  await page.goBack()
  await expect(page).not.toHaveURL(/login|otp/)
  await page.evaluate(() => indexedDB.deleteDatabase('brintova'))
  await page.goto('/login?returnTo=%2Fcustomer%2Frewards')
  await signIn(page, people.customer)
  await expect(page).toHaveURL('/customer/rewards')
})

test('a link that would lead out of the app does not', async ({ page }) => {
  for (const next of ['https://evil.example/marketplace', '//evil.example/marketplace', '/\\evil.example']) {
    await page.goto(`/login?next=${encodeURIComponent(next)}`)
    await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
    await expect(page).toHaveURL('/marketplace')
    await page.evaluate(() => indexedDB.deleteDatabase('brintova'))
  }
})

test('a device that was trusted once signs in without a code', async ({ page }) => {
  await page.goto('/login')
  await signIn(page, people.customer)
  await expect(page).toHaveURL('/marketplace')
  await page.getByRole('button', { name: 'فتح القائمة' }).click()
  await page.getByRole('button', { name: 'تسجيل الخروج' }).click()
  await page.getByRole('dialog', { name: 'تسجيل الخروج' }).getByRole('button', { name: 'تسجيل الخروج' }).click()
  await expect(page).toHaveURL('/login')
  await page.getByLabel('رقم الجوال').fill(people.customer)
  await page.getByRole('button', { name: 'تسجيل الدخول' }).click()
  await expect(page).toHaveURL('/marketplace')
})

test('what is typed wrongly is said under the field, and a lost line in words', async ({ page, context }) => {
  await page.goto('/login')
  await page.getByLabel('رقم الجوال').pressSequentially('72a1 234-567')
  await page.getByRole('button', { name: 'تسجيل الدخول' }).click()
  await expect(page.getByLabel('رقم الجوال')).toHaveValue('721 234-567')
  await expect(page.getByText('أدخل رقم جوال يمني صحيح')).toBeVisible()
  await context.setOffline(true)
  await page.getByLabel('رقم الجوال').fill('٧٧١٠٠٠٠٠١')
  await page.getByRole('button', { name: 'تسجيل الدخول' }).click()
  await expect(page.getByText('لا يوجد اتصال بالإنترنت، ولم يُرسل شيء')).toBeVisible()
  await expect(page.getByLabel('رقم الجوال')).toHaveValue('771000001')
})

test('a code whose answer is lost still signs in when it is pressed again', async ({ page, control }) => {
  await page.goto('/login')
  await page.getByLabel('رقم الجوال').fill(people.customer)
  await page.getByRole('button', { name: 'تسجيل الدخول' }).click()
  await page.getByLabel('رمز التحقق').fill(code)
  await control({ failAfterWrite: { path: '/auth/login/verify-device-otp', status: 504 } })
  await page.getByRole('button', { name: 'تأكيد' }).click()
  await expect(page.getByRole('alert')).toBeVisible()
  await page.getByRole('button', { name: 'تأكيد' }).click()
  await expect(page).toHaveURL('/marketplace')
})

test('who goes back from a sign-in that hangs neither holds up the next person nor takes their place later', async ({
  page,
}) => {
  let release = () => {}
  const held = new Promise<void>(done => {
    release = done
  })
  await page.route('**/auth/login/verify-device-otp', route => held.then(() => route.continue()), { times: 1 })
  await page.goto('/login')
  await page.getByLabel('رقم الجوال').fill(people.customer)
  await page.getByRole('button', { name: 'تسجيل الدخول' }).click()
  await page.getByLabel('رمز التحقق').fill(code)
  await page.getByRole('button', { name: 'تأكيد' }).click()
  await page.getByRole('button', { name: 'رجوع' }).click()
  await signIn(page, people.storeOwner)
  await expect(page).toHaveURL('/merchant/hub')
  const late = page.waitForResponse('**/auth/login/verify-device-otp')
  release()
  await late
  await page.reload()
  await expect(page).toHaveURL('/merchant/hub')
})
