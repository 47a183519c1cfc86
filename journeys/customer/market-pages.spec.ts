import { expect, people, signInAs, test } from '../market'

test('the offers for one part are compared, and the best goes into the cart', async ({ page }) => {
  await signInAs(page, people.customer, '/marketplace/listing/101')
  await page.getByRole('link', { name: 'مقارنة الأسعار والضمان والتوفر' }).click()
  const best = page.getByRole('group', { name: 'أفضل اختيار مقترح' })
  await expect(best).toContainText('17400 YER شامل التوصيل')
  await best.getByRole('button', { name: 'أضف للسلة' }).dblclick()
  await expect(page.getByText('تمت إضافة فحمات فرامل أمامية سيراميك هايلكس 2016-2024 للسلة')).toBeVisible()
  const adding = await page.context().request.get('/api/v1/sandbox/log')
  expect((await adding.text()).match(/\/cart\/items/g)).toHaveLength(1)
  await page.getByRole('link', { name: 'السلة', exact: true }).first().click()
  await expect(page.getByText('فحمات فرامل أمامية سيراميك هايلكس 2016-2024').first()).toBeVisible()
})

test('a saved part and the price that the customer waits for are there on another device', async ({
  page,
  context,
  browser,
  control,
}) => {
  test.slow()
  await signInAs(page, people.customer, '/marketplace/listing/124')
  await page.getByRole('button', { name: 'المفضلة' }).click()
  await expect(page.getByText('تمت الإضافة إلى المفضلة مع تنبيهات السعر والتوفر')).toBeVisible()
  await page.goto('/marketplace/favorites')
  await page.getByRole('button', { name: 'التنبيهات' }).last().click()
  await page.getByLabel('السعر المستهدف').fill('٧٠٠٠')
  await page.getByRole('switch', { name: 'تنبيه عند عودة القطعة للمخزون' }).uncheck()
  const body = { message: 'السعر المستهدف غير مقبول' }
  await control({ fail: { path: '/me/favorites/listings/*', method: 'PATCH', status: 422, body } })
  await page.getByRole('button', { name: 'حفظ التنبيهات' }).click()
  // What could not be saved stands there again.
  await expect(page.getByText(body.message)).toBeVisible()
  await expect(page.getByLabel('السعر المستهدف')).toHaveValue('7000')
  await page.getByRole('button', { name: 'حفظ التنبيهات' }).click()
  await expect(page.getByText('تم حفظ تنبيهات المفضلة')).toBeVisible()

  const otherDevice = await browser.newContext()
  const world = (await context.cookies()).filter(({ name }) => name === 'sandbox-world')
  await otherDevice.addCookies(world)
  const other = await otherDevice.newPage()
  await signInAs(other, people.customer, '/marketplace/favorites')
  await other.getByRole('button', { name: 'التنبيهات' }).last().click()
  await expect(other.getByLabel('السعر المستهدف')).toHaveValue('7000')
  await expect(other.getByRole('switch', { name: 'تنبيه عند عودة القطعة للمخزون' })).not.toBeChecked()
  await other.getByRole('button', { name: 'إغلاق' }).click()
  await other.getByRole('button', { name: 'إزالة' }).last().click()
  await expect(other.getByRole('button', { name: 'إزالة' })).toHaveCount(3)
  await expect(other).toHaveURL('/marketplace/favorites')
  await otherDevice.close()
})

test('following a provider survives a lost reply', async ({ page, control }) => {
  await signInAs(page, people.customer, '/marketplace/provider/org-12')
  // The browser itself asks again on every connection that it had used before.
  await control({ loseReply: { path: '/me/followed-providers/*', method: 'POST', times: 9 } })
  await page.getByRole('button', { name: 'متابعة', exact: true }).click()
  await expect(page.getByText('تمت متابعة المزود')).toBeVisible()
  await expect(page.getByRole('button', { name: 'إلغاء المتابعة' })).toBeVisible()
  await page.goto('/marketplace/favorites')
  await page.getByRole('tab', { name: 'المتابعة' }).click()
  await expect(page.getByText('مؤسسة سبأ للزيوت والفلاتر')).toBeVisible()
})

test('a new device knows the default car, and a refresh repeats a fit check that failed', async ({ page }) => {
  await page.route(/\/listings\/\d+(\?|$)/, route => route.abort())
  await signInAs(page, people.customer, '/marketplace')
  const failed = page.getByText('تعذر التحقق من القطع المناسبة')
  await expect(failed).toBeVisible()
  await expect(page.getByText('اختر سيارتك لعرض قطع مطابقة')).toBeHidden()
  await page.unrouteAll()
  for (const [touch, clientY] of [
    ['touchstart', 100],
    ['touchmove', 300],
    ['touchend', 300],
  ] as const) {
    await failed.dispatchEvent(touch, { touches: [{ identifier: 0, clientX: 200, clientY }] })
  }
  await expect(failed).toBeHidden()
  await expect(page.getByRole('heading', { name: 'قطع مناسبة لسيارتك' })).toBeVisible()
})

test('a link can neither invent a shop nor rename one', async ({ page }) => {
  await signInAs(page, people.customer)
  for (const address of ['/marketplace/provider/nope', '/marketplace/provider/reviews/nope']) {
    await page.goto(`${address}?providerName=ANYTHING`)
    await expect(page.getByText('المزود غير موجود')).toBeVisible()
    await expect(page.getByText('ANYTHING')).toHaveCount(0)
  }
  await page.goto('/marketplace/provider/reviews/12?providerName=ANYTHING')
  await expect(page.getByText('مؤسسة سبأ للزيوت والفلاتر').first()).toBeVisible()
  await expect(page.getByText('ANYTHING')).toHaveCount(0)
})

test('what could not be loaded is told neither as new nor as done', async ({ page, control }) => {
  await signInAs(page, people.customer, '/settings')
  await control({ fail: { path: '/system/translations/catalog' } })
  await page.getByRole('button', { name: 'تحديث' }).click()
  await expect(page.getByRole('button', { name: 'إعادة المحاولة' })).toBeVisible()
  await expect(page.getByText('تمت العملية بنجاح')).toBeHidden()
  await page.getByRole('button', { name: 'إعادة المحاولة' }).click()
  await expect(page.getByText('تمت العملية بنجاح')).toBeVisible()

  await control({ fail: { path: '*/org-11*', times: 9 } })
  await page.goto('/marketplace/provider/org-11')
  await expect(page.getByText('تعذر التحميل')).toBeVisible()
  await expect(page.getByText('لا تقييمات بعد')).toBeHidden()
})
