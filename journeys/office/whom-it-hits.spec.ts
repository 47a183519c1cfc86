import { button, openTab, row } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'

test.use(wide)

test('a city that loses its delivery names the stores there, in its question, its form and its fee', async ({
  page,
}) => {
  await signInAs(page, people.administrator, '/admin/locations')
  const question = page.getByRole('dialog')
  const isNamed = async () => {
    await expect(question).toContainText('يتوقف التوصيل إلى عدن')
    await expect(question).toContainText(/متاجر لها فروع هناك \(\d+\): .*بحر العرب/)
  }
  const leaveForm = async () => {
    await button(question, 'إلغاء').click()
    await button(page, 'تجاهل').click()
  }
  await openTab(page, 'المدن')
  const city = row(page, 'عدن').first()
  await button(city, 'المزيد').click()
  await question.getByText('تعطيل').click()
  await isNamed()
  await button(question, 'إلغاء').click()
  await button(city, 'تعديل').click()
  await question.getByRole('switch').click()
  await isNamed()
  await leaveForm()
  await button(city, 'الرسوم').click()
  await question.getByRole('switch').click()
  await isNamed()
  await leaveForm()
})

test('an account that is stopped, or gets another number or role, names what hangs on it', async ({ page }) => {
  await signInAs(page, people.administrator, '/admin/users')
  const dialog = page.getByRole('dialog')
  await page.getByRole('searchbox').fill(people.driver)
  await button(row(page, people.driver), 'حظر').click()
  await expect(dialog).toContainText(/شحنات لم يسلّمها بعد \(\d+\)/)
  await button(dialog, 'إلغاء').click()

  await page.getByRole('searchbox').fill(people.storeOwner)
  await button(row(page, people.storeOwner), 'تعديل').click()
  await dialog.getByLabel('رقم الجوال').fill('770555129')
  await expect(dialog).toContainText('لا يدخل الحساب إلا من يحمل الرقم الجديد')
  await expect(dialog).not.toContainText('يملك «')
  await dialog.getByLabel('الصلاحية').selectOption('عميل')
  await expect(dialog).toContainText('يملك «متجر النور لقطع الغيار»، ولن يديره أحد مكانه.')
  await expect(dialog).toContainText(/طلبات عملاء لم تكتمل: \d+. دفعوا فيها \d+ ر.ي/)
})

test('a coupon that stops names the campaigns that have promised it, and a campaign its stopped coupon', async ({
  page,
  control,
}) => {
  await signInAs(page, people.administrator, '/admin/coupons')
  const question = page.getByRole('dialog')
  await button(row(page, 'WELCOME10'), 'إيقاف').click()
  await expect(question).toContainText('تعد به حملات: «الترحيب بالعملاء»، ووصلت 32 من العملاء.')
  await button(question, 'إلغاء').click()
  await button(row(page, 'NOOR7'), 'إيقاف').click()
  await expect(question).toContainText('يدفع السعر كاملًا')
  await expect(question).not.toContainText('حملات')
  await button(question, 'إلغاء').click()

  await button(row(page, 'SAVE3000'), 'إيقاف').click()
  await button(question, 'إيقاف').click()
  await openTab(page, 'الحملات')
  await button(row(page, 'عودة العملاء'), 'إرسال الحملة').click()
  await expect(question).toContainText('الكوبون SAVE3000 متوقف')
  await button(question, 'إلغاء').click()

  await control({ fail: { path: '/retention/campaigns/manage', times: 9 } })
  await page.reload()
  await openTab(page, 'الكوبونات')
  await button(row(page, 'WELCOME10'), 'إيقاف').click()
  await expect(question).toContainText('تعذر التحقق من الحملات')
})

test('a plan that is switched off names its subscribers, and saved terms are not replaced without a question', async ({
  page,
  api,
}) => {
  await api(people.finance, 'PATCH /admin/subscription-policy', { subscriptionReminderDays: 3 })
  await signInAs(page, people.administrator, '/admin/subscriptions')
  const dialog = page.getByRole('dialog')
  await openTab(page, 'الباقات')
  await button(page.getByLabel('الباقة الأساسية الشهرية (متجر)', { exact: true }), 'تعديل').click()
  await dialog.getByLabel('الحالة').selectOption('موقوف')
  const subscribers = dialog.getByRole('status')
  await expect(subscribers).toContainText(/الآن: \d+ \(.+\)\. تبقى لهم حتى نهاية مدتهم/)
  await expect(subscribers).toContainText(/وينتظرون قرارك: \d+ \(.+\)/)
  await expect(subscribers).toBeInViewport()
  await button(dialog, 'إلغاء').click()
  await button(page, 'تجاهل').click()

  await openTab(page, 'السياسة')
  await button(page, 'حفظ السياسة الافتراضية').click()
  await expect(dialog).toContainText('أيام التنبيه قبل انتهاء الاشتراك')
  await button(dialog, 'إلغاء').click()
  expect(await api(people.finance, 'GET /admin/subscription-policy')).toEqual({ subscriptionReminderDays: 3 })
})

test('the control centre says that figures are coming while they are missing, not at each reload', async ({
  page,
  control,
}) => {
  await page.clock.install()
  await control({ slow: { ms: 500 } })
  await signInAs(page, people.administrator, '/admin/control-center')
  const news = page.getByText('تظهر المؤشرات فور وصولها')
  await expect(news).toBeVisible()
  await expect(news).toHaveCount(0)
  await page.evaluate(() => {
    const line = document.querySelector('main p[role=status]')
    const said = Object.assign(window, { said: [] as string[] }).said
    if (line)
      new MutationObserver(() => said.push(line.textContent)).observe(line, {
        childList: true,
        subtree: true,
        characterData: true,
      })
  })
  const reload = page.waitForResponse(/admin\/subscriptions\/overview/)
  await page.clock.fastForward(80_000)
  await reload
  await page.waitForTimeout(1000)
  expect(await page.evaluate(() => (window as unknown as { said: string[] }).said)).toEqual([])
  await button(page, 'تحديث').click()
  await expect(news).toBeVisible()
})
