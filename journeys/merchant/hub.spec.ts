import { expect, people, signInAs, test } from '../market'

test('the hub of a small store shows the sum of its orders, and names a source that failed', async ({ page, api }) => {
  const orders = await api<{ status: string }[]>(people.basicStore, 'GET /merchant/orders')
  const waiting = orders.filter(order => order.status === 'PENDING').length
  const { summary } = await api<{ summary: { total_sales: number } }>(
    people.basicStore,
    'GET /merchant/dashboard/summary?period=month',
  )
  await signInAs(page, people.basicStore, '/merchant/hub')
  const sales = page.getByLabel('مبيعات الفترة', { exact: true })
  await expect(page.getByRole('link', { name: new RegExp(`^${waiting} طلب`) })).toBeInViewport()
  await page.getByRole('button', { name: 'الشهر' }).click()
  await expect(sales).toContainText(`${summary.total_sales.toLocaleString('en')} ر.ي`)

  await page.route('**/merchant/dashboard/summary*', route => route.abort())
  await page.getByRole('button', { name: 'الأسبوع' }).click()
  await expect(page.getByText('تعذر تحديث بعض البيانات: المبيعات والطلبات')).toBeVisible({ timeout: 15_000 })
  await expect(sales).toContainText('—')
})

test('new orders are found from the hub, whichever branch they wait in and whatever was searched before', async ({
  page,
  api,
  control,
}) => {
  await control({ selfWalking: { on: false } })
  const orders = await api<{ status: string }[]>(people.storeOwner, 'GET /merchant/orders')
  const waiting = orders.filter(order => order.status === 'PENDING').length
  await signInAs(page, people.storeOwner, '/merchant/hub')
  const reminder = page.getByRole('link', { name: `${waiting} طلبات جديدة` })
  const search = page.getByRole('searchbox')
  await reminder.click()
  await search.fill('BR-7090')
  await page.getByRole('link', { name: 'طلب BR-7090 للعميل' }).click()
  await page.getByRole('button', { name: 'رجوع' }).click()
  await expect(search).toHaveValue('BR-7090')
  await page.goBack()

  await reminder.click()
  const stages = page.getByLabel('فلترة الطلبات حسب المرحلة')
  await expect(stages).toContainText(new RegExp(`جديدة\\s*\\(${waiting}\\)`))

  // A tapped notification may lead to the page one is on.
  await search.fill('BR-7090')
  await expect(stages).toContainText('الكل (1)')
  await page.evaluate(() => history.pushState({ depth: 3, name: 'tapped' }, '', location.href))
  await expect(search).toHaveValue('')
  await page.goBack()
  await expect(search).toHaveValue('BR-7090')
})

test('the menu leads to the orders of all branches as long as it counts new ones', async ({ page, control, api }) => {
  await control({ selfWalking: { on: false } })
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const entry = page.getByRole('navigation', { name: 'التنقل الرئيسي' }).getByRole('link', { name: 'الطلبات' })
  const newest = page.getByRole('region', { name: 'الطلبات', exact: true }).getByRole('link', { name: 'BR-7095' })
  await expect(entry).toContainText(/\d/)
  await expect(newest).toBeInViewport()
  await page.evaluate(() => scrollTo(0, 2000))
  await expect(newest).toBeHidden()
  await entry.click()
  await expect(page).toHaveURL('/merchant/orders?branchId=ALL')
  await expect(page.getByLabel('الفرع').locator('option:checked')).toHaveText('كل الفروع المتاحة')
  // The new ones still come first, and say which branch is to prepare them.
  await expect(newest).toBeInViewport()
  await expect(page.getByRole('region', { name: 'الطلبات', exact: true })).toContainText('الفرع الرئيسي')

  const search = page.getByPlaceholder('بحث برقم الطلب')
  await search.fill('أحمد')
  await expect(page.getByRole('link', { name: 'BR-7097' })).toBeHidden()
  await entry.click()
  await expect(search).toHaveValue('')
  await expect(newest).toBeInViewport()

  // One that has just come is not late yet, and still stands above all that are.
  const buyer = people.newCustomer
  await api(buyer, 'POST /cart/items', { listingId: 101, quantity: 1 })
  const { checkout_token: checkoutToken } = await api(buyer, 'POST /checkout/preview', { fulfillmentMethod: 'PICKUP' })
  const order = { checkoutToken, paymentMethod: 'CASH_ON_PICKUP', acceptedTerms: true }
  const { orders } = await api<{ orders: { orderNumber: string }[] }>(buyer, 'POST /orders', order)
  const fresh = page.getByRole('link', { name: `طلب ${orders[0]?.orderNumber}` })
  await expect(fresh).toBeInViewport()
  await entry.click()
  await expect(newest).toBeInViewport()
  await expect(fresh).toBeInViewport()
})

test('a store whose customers cannot transfer reads so, and is led to its accounts', async ({ page, api }) => {
  const accounts = await api<{ id: number }[]>(people.storeOwner, 'GET /merchant/payment-accounts')
  for (const { id } of accounts) await api(people.storeOwner, `DELETE /merchant/payment-accounts/${id}`)
  await signInAs(page, people.storeOwner, '/merchant/hub')
  await page.getByRole('link', { name: 'إضافة حساب دفع' }).click()
  await expect(page.getByRole('button', { name: 'إضافة حساب يظهر للعملاء' })).toBeEnabled()
})

test('a store keeps what was typed while an account is added, saves its policies and goes on vacation', async ({
  page,
  api,
}) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
  await signInAs(page, people.storeOwner, '/merchant/store-profile')
  await page.getByLabel('رسالة وضع الإجازة').fill('نعود بعد العيد')
  await button('إضافة الحساب البنكي').click()
  await page.getByLabel('اسم البنك').fill('بنك الأمل')
  await page.getByLabel('اسم صاحب الحساب').fill('النور')
  await page.getByLabel('رقم الحساب').fill('٤٥٦٧٨٩')
  await page.getByRole('dialog').getByRole('button', { name: 'إضافة الحساب البنكي' }).click()
  await expect(page.getByText('456789')).toBeVisible()
  await button('حفظ بيانات المتجر').click()
  await expect(page.getByText('تم تحديث ملف المتجر')).toBeVisible()

  await page.goto('/merchant/policies')
  await page.getByLabel('متوسط تجهيز الطلب بالدقائق').fill('٢٥')
  await button('حفظ كل السياسات').click()
  await expect(page.getByText('تم حفظ السياسات التشغيلية')).toBeVisible()

  await page.goto('/merchant/settings')
  const vacation = page.getByRole('switch', { name: 'تفعيل وضع الإجازة' })
  await vacation.click()
  await button('تفعيل').click()
  await expect(vacation).toBeChecked()
  expect(await api(people.storeOwner, 'GET /organizations/11')).toMatchObject({
    is_vacation_mode: true,
    vacation_message: 'نعود بعد العيد',
    merchant_profile: { average_preparation_minutes: 25 },
  })
})

test('orders, team and profile stay open while the subscription cannot be read', async ({ page, control }) => {
  await control({ fail: { path: '/merchant/subscription', method: 'GET', status: 500, times: 500 } })
  await signInAs(page, people.storeOwner, '/merchant/orders')
  await expect(page.getByRole('region', { name: 'الطلبات', exact: true })).toContainText(/\d/)
  await page.goto('/merchant/team')
  await expect(page.getByText('آخر أعضاء الفريق')).toBeVisible()
  await page.goto('/merchant/store-profile')
  await expect(page.getByLabel('رسالة وضع الإجازة')).toBeVisible()
})
