import { expect, people, signInAs, test } from '../market'
import { tapUntilChanged } from '../tapping'
import { findDelivery, takeNextStep, withLocation } from './driving'

test.use(withLocation)

test.describe('after the maps app', () => {
  test.use({ permissions: undefined, geolocation: { latitude: 15.377, longitude: 44.2 } })

  test('the driver is back on another page, and their marker moves on', async ({ page, context, api }) => {
    const [followed] = await api<{ id: number }[]>(people.driver, 'GET /delivery/driver/shipments')
    async function latitude() {
      const path = `GET /delivery/shipments/${followed?.id}/live-tracking` as const
      return (await api<{ driver: { latitude: number } }>(people.driver, path)).driver.latitude
    }
    await signInAs(page, people.driver, '/driver/chat')
    await expect(page.getByText('اسمح للموقع لبدء تتبع المهمة بين الفرع والعميل.')).toBeVisible()
    await context.grantPermissions(['geolocation'])
    await page.getByRole('button', { name: 'تفعيل الموقع' }).click()
    await expect.poll(latitude).toBe(15.377)

    await context.setGeolocation({ latitude: 15.366, longitude: 44.2 })
    await page.reload()
    await expect.poll(latitude).toBe(15.366)
  })
})

test('a driver without a record reads why there are no deliveries', async ({ page, api }) => {
  await api(people.administrator, 'PATCH /admin/users/u-1', { roleCodes: ['driver'] })
  await signInAs(page, people.customer, '/driver/deliveries')
  await expect(page.getByText('هذا الحساب غير مربوط بملف موصل')).toBeVisible()
})

test('a delivery is accepted once', async ({ page, control }) => {
  await signInAs(page, people.driver, '/driver/deliveries')
  await control({ order: { id: 7094, to: 'ASSIGNED' } })
  const accept = (await findDelivery(page, 7094)).getByRole('button', { name: 'قبول' })
  await accept.click()
  await expect(page.getByText('تم قبول الشحنة')).toBeVisible()
  await expect(accept).toHaveCount(0)
})

test('on a narrow phone a driver sees at the door whether there is money to collect', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 })
  await signInAs(page, people.driver, '/driver/deliveries')
  for (const [orderId, money] of [
    [7091, 'حصّل نقدًا: 30800 YER مع التوصيل'],
    [6163, 'مدفوع مع التوصيل، فلا تحصّل شيئًا'],
  ] as const) {
    const line = (await findDelivery(page, orderId)).getByText(money, { exact: true })
    await expect(line).toBeInViewport({ ratio: 1 })
    expect(await line.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0)
  }
  await findDelivery(page, 7091)
  await takeNextStep(page, 'خارج للتوصيل')
  await takeNextStep(page, 'تم التسليم')
  await expect(page.getByRole('dialog')).toContainText('حصّل نقدًا: 30800 YER')
})

test('a delivery that went to another carrier meanwhile is said to be theirs', async ({ page, control, api }) => {
  await signInAs(page, people.driver, '/driver/deliveries')
  await control({ order: { id: 7094, to: 'ASSIGNED' } })
  const card = await findDelivery(page, 7094)
  await expect(card).toContainText('اتصل قبل الوصول بربع ساعة')
  // Its driver has not heard of it yet.
  await page.context().route('**/delivery/driver/shipments', route => route.abort())
  await api(people.storeOwner, 'PATCH /delivery/shipments/57094/assign', { shippingCompanyId: 1 })
  await card.getByRole('button', { name: 'قبول' }).click()
  await expect(page.getByText('أُسندت هذه الشحنة إلى ناقل آخر.')).toBeVisible()
})

test('a double tap or a lost reply is one step', async ({ page, control, api }) => {
  await control({ order: { id: 7094, to: 'ASSIGNED' } })
  await signInAs(page, people.driver, '/driver/deliveries')
  const card = await findDelivery(page, 7094)
  await control({ slow: { ms: 500 } })
  await Promise.all([
    expect(page.getByText('حالة الشحنة الآن: تم الاستلام')).toBeVisible(),
    tapUntilChanged(card.getByRole('button', { name: 'الحالة التالية' })),
  ])
  await control({ slow: { ms: 0 } })

  await control({ failAfterWrite: { path: '/delivery/shipments/*/status', status: 504 } })
  await takeNextStep(page, 'في الطريق')
  await expect(page.getByText('حالة الشحنة الآن: في الطريق')).toBeVisible()
  expect(await api(people.customer, 'GET /orders/7094/shipment')).toMatchObject({ shipment: { status: 'IN_TRANSIT' } })
})

test('in a tunnel a step waits for the line, also when its card is filtered away', async ({ page, control }) => {
  await signInAs(page, people.driver, '/driver/deliveries')
  await findDelivery(page, 7091)
  await control({ fail: { path: '/delivery/shipments/*/status', status: 504 } })
  await takeNextStep(page, 'خارج للتوصيل')
  await page.getByRole('searchbox').fill('BR-7094')
  await expect(page.getByText('حالة الشحنة الآن: خارج للتوصيل')).toBeVisible()
})

test('a delivery that the store has failed meanwhile does not go out again', async ({ page, control, api }) => {
  await signInAs(page, people.driver, '/driver/deliveries')
  const card = await findDelivery(page, 7091)
  await page.route('**/shipments/*/status', route => route.abort())
  await takeNextStep(page, 'خارج للتوصيل')
  await expect(page.getByRole('dialog', { name: 'لم يصل الرد بعد' })).toBeVisible()
  await api(people.storeOwner, 'PATCH /delivery/shipments/57091/status', { status: 'FAILED', note: 'لم يرد المستلم' })
  // The line is back, and at first the list still cannot be read.
  await control({ fail: { path: '/delivery/driver/shipments', status: 503 } })
  await page.unroute('**/shipments/*/status')
  await expect(page.getByText('غيّر شخص آخر حالة الشحنة إلى «فشلت».')).toBeVisible()
  await expect(card).toContainText('فشلت')
  expect(await api(people.customer, 'GET /orders/7091/shipment')).toMatchObject({ shipment: { status: 'FAILED' } })
})

test('before goods are handed over that nobody has paid for, the driver reads so, and when the money is there', async ({
  page,
  control,
  api,
}) => {
  await control({ selfWalking: { on: false }, order: { id: 7098, to: 'ASSIGNED' } })
  await api(people.driver, 'PATCH /delivery/shipments/57098/status', { status: 'OUT_FOR_DELIVERY' })
  await signInAs(page, people.driver, '/driver/deliveries')
  await expect(await findDelivery(page, 7098)).toContainText('لم يتأكد وصول تحويل العميل بعد')
  await takeNextStep(page, 'تم التسليم')
  const question = page.getByRole('dialog')
  await expect(question).toContainText('اسأل المتجر قبل التسليم، ولا تحصّل شيئًا')
  await control({ order: { id: 7098, to: 'PAID' } })
  await expect(question).toContainText('مدفوع مع التوصيل، فلا تحصّل شيئًا')
})

test('a driver about to collect reads that the store has called the delivery off', async ({ page, api }) => {
  await api(people.driver, 'PATCH /delivery/shipments/57091/status', { status: 'OUT_FOR_DELIVERY' })
  await signInAs(page, people.driver, '/driver/deliveries')
  await findDelivery(page, 7091)
  await takeNextStep(page, 'تم التسليم')
  const question = page.getByRole('dialog')
  await expect(question).toContainText('حصّل نقدًا')
  await api(people.storeOwner, 'PATCH /delivery/shipments/57091/status', { status: 'FAILED', note: 'لم يرد المستلم' })
  await expect(question).toContainText('حالة الشحنة الآن «فشلت»')
  await api(people.storeOwner, 'PATCH /delivery/shipments/57091/assign', { shippingCompanyId: 1 })
  await expect(question).toContainText('أُسندت هذه الشحنة إلى ناقل آخر')
  await expect(question).not.toContainText('حصّل نقدًا')
})

test('address and phone stay in a dead spot, also when the phone closed the app', async ({ page }) => {
  await signInAs(page, people.driver, '/driver/deliveries')
  const phone = (await findDelivery(page, 7091)).getByRole('link', { name: /\+967/ })
  await expect(phone).toBeVisible()

  await page.context().route('**/api/v1/delivery/**', route => route.abort())
  await page.getByRole('button', { name: 'تحديث', exact: true }).click()
  await expect(page.getByRole('button', { name: 'إعادة المحاولة' })).toBeVisible()
  await expect(phone).toBeVisible()

  await page.reload()
  await expect(page.getByRole('button', { name: 'إعادة المحاولة' })).toBeVisible()
  await expect(phone).toBeVisible()
  await page.getByRole('button', { name: 'ملاحة' }).first().dblclick()
  await expect(page.getByRole('dialog')).toContainText('المسافة المباشرة من موقعك الحالي')
})

test('the administration ends a shipping company’s shipment, and hears refusals in words', async ({ page }) => {
  await signInAs(page, people.administrator, '/admin/delivery')
  await page.getByRole('button', { name: 'الفلاتر المتقدمة' }).click()
  await page.getByLabel('حالة الشحنة').selectOption({ label: 'في الطريق' })
  await page.getByLabel('شركة الشحن').selectOption({ label: 'السريع للشحن' })
  await page.getByRole('button', { name: 'تطبيق الفلاتر' }).click()

  async function setStatus(label: string) {
    const shipments = page.getByRole('region', { name: 'الشحنات' })
    await expect(shipments.locator('[aria-busy]')).toHaveCount(0)
    await shipments.getByRole('button', { name: 'المزيد' }).click()
    await page.getByRole('dialog').getByText('تحديث الحالة', { exact: true }).click()
    await page.getByLabel('الحالة الجديدة').selectOption({ label })
    await page.getByRole('button', { name: 'حفظ الحالة' }).click()
  }
  await setStatus('جديدة')
  await expect(page.getByText('من «في الطريق» إلى «جديدة»')).toBeVisible()
  await setStatus('تم التسليم')
  await page.getByRole('button', { name: 'تم التسليم' }).click()
  // It stays in its place, although the filter no longer finds it.
  await expect(page.getByRole('region', { name: 'الشحنات' }).getByText('تم التسليم')).toBeVisible()
})
