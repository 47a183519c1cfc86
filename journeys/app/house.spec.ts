import { expect, people, signInAs, test } from '../market'

test.use({ serviceWorkers: 'allow' })

test('once visited, the app opens without a network and says what it cannot do', async ({ page, context }) => {
  await signInAs(page, people.customer)
  await expect(page).toHaveURL('/marketplace')
  await page.evaluate(async () => {
    const { active } = await navigator.serviceWorker.ready
    if (active?.state !== 'activated') await new Promise(done => active?.addEventListener('statechange', done))
  })
  await context.setOffline(true)
  await page.goto('/security/sessions')
  await expect(page.getByText('تعذر الوصول إلى الخدمة مؤقتًا')).toBeVisible()
  await context.setOffline(false)
  const retry = page.getByRole('button', { name: 'إعادة المحاولة' })
  // The page may have come back by itself.
  await retry.click({ timeout: 5000 }).catch(() => {})
  await expect(page.getByRole('heading', { name: 'حماية حسابك' })).toBeVisible()
})

test('two tabs whose token has expired renew it once, and both go on', async ({ page, context, control }) => {
  await signInAs(page, people.customer, '/security/sessions')
  const other = await context.newPage()
  await other.goto('/security/sessions')
  await expect(other.getByRole('heading', { name: 'حماية حسابك' })).toBeVisible()
  await control({ expireAccessTokens: {} })
  await Promise.all([page.reload(), other.reload()])
  for (const tab of [page, other]) await expect(tab.getByRole('heading', { name: 'حماية حسابك' })).toBeVisible()
  const log = await (await context.request.get('/api/v1/sandbox/log')).json()
  const refreshes = JSON.stringify(log).match(/\/auth\/refresh/g) ?? []
  expect(refreshes).toHaveLength(1)
})

test('signing out in one tab signs out the other', async ({ page, context }) => {
  await signInAs(page, people.customer)
  await expect(page).toHaveURL('/marketplace')
  const other = await context.newPage()
  await other.goto('/settings')
  await expect(other.getByRole('heading', { name: 'الإعدادات' })).toBeVisible()
  await page.getByRole('button', { name: 'فتح القائمة' }).click()
  await page.getByRole('button', { name: 'تسجيل الخروج' }).click()
  await page.getByRole('dialog', { name: 'تسجيل الخروج' }).getByRole('button', { name: 'تسجيل الخروج' }).click()
  await expect(page).toHaveURL('/login')
  await expect(other).toHaveURL('/login')
})

test('damaged stores and answers that make no sense end in a page, never in a blank screen', async ({ page }) => {
  await signInAs(page, people.customer)
  await page.evaluate(async () => {
    const database = await new Promise<IDBDatabase>(done => {
      const opening = indexedDB.open('brintova')
      opening.onsuccess = () => done(opening.result)
    })
    const values = database.transaction('values', 'readwrite').objectStore('values')
    for (const key of ['authenticated_user_cache', 'selected_vehicle', 'favorite_listings']) values.put('{"id":', key)
    await new Promise(done => {
      values.transaction.oncomplete = done
    })
    database.close()
  })
  await page.goto('/security/sessions')
  await expect(page.getByRole('heading', { name: 'حماية حسابك' })).toBeVisible()
  for (const body of ['<html>Wi-Fi</html>', '[1,', '7']) {
    await page.route('**/me/sessions', route => route.fulfill({ status: 200, body }))
    await page.reload()
    await expect(page.getByRole('heading', { name: 'الأجهزة والجلسات', exact: true })).toBeVisible()
    await expect(page.getByText(/تعذر|لا توجد جلسات/).first()).toBeVisible()
    await page.unroute('**/me/sessions')
  }
})

test('back closes a question and leaves the page, and a yes is carried out', async ({ page }) => {
  await signInAs(page, people.customer, '/security/sessions')
  await page.getByRole('button', { name: 'إنهاء الجلسات الأخرى' }).click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page).toHaveURL('/security/sessions')
  await page.getByRole('button', { name: 'إنهاء الجلسات الأخرى' }).click()
  await page.getByRole('button', { name: 'تأكيد' }).click()
  await expect(page.getByText('تم تحديث الجلسات بنجاح')).toBeVisible()
})
