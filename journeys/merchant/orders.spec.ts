import type { Page } from '@playwright/test'
import { formatDate } from '@/core/time/time'
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { tapUntilChanged } from '../tapping'
import { holdRequests } from '../waiting'

interface Order {
  status: string
  orderNumber: string
  items: { productName: string }[]
  statusHistory: { status: string }[]
}

/** An order's card, searched for in all branches. */
async function findOrder(page: Page, { orderNumber: number, items }: Order) {
  await page.getByLabel('الفرع', { exact: true }).selectOption({ label: 'كل الفروع المتاحة' })
  await page.getByPlaceholder('بحث برقم الطلب').fill(`${number} ${items[0]?.productName}`)
  // The list has narrowed; the same digits may stand in one other order.
  await expect.poll(() => page.getByRole('link', { name: /^طلب .* للعميل/ }).count()).toBeLessThan(3)
  return page.getByRole('link', { name: `طلب ${number} للعميل` }).locator('..')
}

test('an order is accepted, prepared and assigned: a double tap or a lost reply is one step', async ({
  page,
  api,
  control,
}) => {
  const order = () => api<Order>(people.storeOwner, 'GET /merchant/orders/7100')
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const { orderNumber } = await order()
  const card = await findOrder(page, await order())

  const steps: string[] = []
  page.on('request', request => request.method() === 'PATCH' && steps.push(request.postDataJSON().status))
  await control({ slow: { ms: 500 } })
  await tapUntilChanged(button(card, 'مقبول'))
  await control({ slow: { ms: 0 } })
  await expect(button(card, 'قيد التجهيز')).toBeEnabled()
  expect(steps).toEqual(['CONFIRMED'])

  await control({ failAfterWrite: { path: '/merchant/orders/*/status', status: 504 } })
  await button(card, 'قيد التجهيز').click()
  await expect(page.getByText('تم تحويل الطلب إلى قيد التجهيز')).toBeVisible()
  await expect(button(card, 'جاهز')).toBeVisible()

  await control({ failAfterWrite: { path: '/delivery/orders/*/shipments', status: 504 } })
  await button(card, 'إسناد موصل').click()
  const picker = page.getByRole('dialog', { name: 'إسناد الطلب إلى موصل' })
  await expect(button(picker, 'تأكيد الإسناد')).toBeDisabled()
  await picker.getByRole('radio').first().check()
  await picker.getByRole('searchbox').fill('موصل آخر')
  await expect(button(picker, 'تأكيد الإسناد')).toBeDisabled()
  await picker.getByRole('searchbox').clear()
  await button(picker, 'تأكيد الإسناد').dblclick()
  await expect(button(card, 'تغيير الموصل')).toBeVisible()
  expect((await order()).statusHistory.map(one => one.status)).toEqual(['PENDING', 'CONFIRMED', 'PREPARING'])
  expect(await api(people.storeOwner, `GET /delivery/merchant/shipments?q=${orderNumber}`)).toMatchObject({
    shipments: [{ status: 'ASSIGNED' }],
  })
})

test('a pickup order paid by transfer is accepted only after its proof was seen', async ({ page, api, control }) => {
  await signInAs(page, people.storeOwner, '/merchant/orders/7096')
  await button(page, 'رفض').click()
  await control({ order: { id: 7096, to: 'PROOF' } })
  await expect(page.getByRole('dialog')).toContainText('أرسل العميل سند تحويل')
  await page.reload()
  await expect(button(page, 'افتح سند الدفع أولاً')).toBeDisabled()
  await expect(page.getByRole('checkbox')).toBeDisabled()
  await button(page, 'فتح السند').last().click()
  const preview = page.getByRole('dialog', { name: 'سند الدفع' })
  await expect(preview.locator('img')).toBeVisible()
  await button(preview, 'إغلاق').first().click()
  await expect(button(page, 'أكد مطابقة السند ووصول المبلغ')).toBeDisabled()
  await page.getByRole('checkbox').check()

  const take = async (step: string) => {
    await button(page, step).click()
    await expect(page.getByText(`تم تحديث الحالة إلى ${step}`)).toBeVisible()
  }
  for (const step of ['مقبول', 'قيد التجهيز', 'جاهز']) await take(step)
  const question = page.getByRole('dialog', { name: 'تسليم طلب لم يُدفع' })
  await button(page, 'تم التسليم').click()
  await button(question, 'رجوع').click()
  expect(await api(people.customer, 'GET /orders/7096')).toMatchObject({ status: 'READY_FOR_PICKUP' })
  // Some servers refuse it, too.
  await control({ guardHandOver: { on: true } })
  await button(page, 'تم التسليم').click()
  await button(question, 'تم التسليم').click()
  await expect(page.getByText('لم تؤكد المالية وصول مبلغ هذا الطلب بعد').first()).toBeVisible()
  await control({ order: { id: 7096, to: 'PAID' } })
  await take('تم التسليم')
  await expect(button(page, 'لا إجراء')).toBeDisabled()
  expect(await api(people.customer, 'GET /orders/7096')).toMatchObject({ status: 'DELIVERED' })
})

test('an order that nobody fetches is no sale: whoever looks for a way to end it is led to the support', async ({
  page,
  api,
  control,
}) => {
  await control({ order: { id: 7096, to: 'READY_FOR_PICKUP' } })
  await control({ order: { id: 7096, to: 'PAYMENT_REFUSED' } })
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const card = await findOrder(page, await api<Order>(people.storeOwner, 'GET /merchant/orders/7096'))
  await expect(card).toContainText('السند مرفوض')
  await button(card, 'تم التسليم').click()
  await expect(page.getByRole('dialog')).toContainText('اطلب من الدعم إلغاء الطلب')
  await button(page, 'رجوع').click()
  await button(card, 'المزيد').click()
  await page.getByRole('dialog').getByText('إلغاء الطلب؟').click()
  await expect(page.getByRole('dialog', { name: 'إلغاء الطلب' })).toContainText('فلا يلغيه الآن إلا الدعم')
  await button(page, 'التواصل مع الدعم').click()
  await expect(page).toHaveURL(/help-center/)
  expect(await api(people.customer, 'GET /orders/7096')).toMatchObject({ status: 'READY_FOR_PICKUP' })

  // Two days old and paid.
  await control({ order: { id: 7089, to: 'READY_FOR_PICKUP' } })
  await page.goto('/merchant/orders/7089')
  await button(page, 'تم التسليم').click()
  await button(page.getByRole('dialog', { name: 'هل استلم العميل الطلب؟' }), 'تم التسليم').click()
  await expect(page.getByText('تم تحديث الحالة إلى تم التسليم')).toBeVisible()
})

test('from the list it is two taps to the receipt and the decision about it', async ({ page, control }) => {
  await control({ order: { id: 7096, to: 'PROOF' } })
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const card = page.getByRole('link', { name: 'طلب BR-7096 للعميل' }).locator('..')
  await card.getByRole('link', { name: 'معاينة السند' }).click()
  const receipt = page.getByRole('dialog', { name: 'سند الدفع' })
  await expect(receipt.locator('img')).toBeVisible()
  await button(receipt, 'إغلاق').first().click()
  await expect(page.getByRole('checkbox')).toBeInViewport({ ratio: 1 })
  await page.getByRole('checkbox').check()
  await expect(button(page, 'مقبول')).toBeEnabled()
  await page.reload()
  await expect(button(page, 'افتح سند الدفع أولاً')).toBeVisible()
  await expect(receipt).toHaveCount(0)
})

test('three orders are in sight, the chips count what the list shows, and a number finds its order first', async ({
  page,
}) => {
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const cards = page.getByRole('link', { name: /^طلب .* للعميل/ })
  const menu = await page.getByRole('navigation').last().boundingBox()
  const third = await cards.nth(2).boundingBox()
  expect((third?.y ?? Infinity) + (third?.height ?? 0)).toBeLessThanOrEqual(menu?.y ?? 0)

  const stages = page.getByRole('group', { name: 'فلترة الطلبات حسب المرحلة' })
  const newOnes = stages.getByRole('button', { name: /^جديدة/ })
  for (const branch of ['الفرع الرئيسي', 'كل الفروع المتاحة']) {
    await page.getByLabel('الفرع', { exact: true }).selectOption({ label: branch })
    if ((await newOnes.getAttribute('aria-pressed')) === 'false') await newOnes.click()
    await expect(newOnes).toHaveText(`جديدة (${await cards.count()})`)
  }
  // Its store offered fewer parts, and the customer has not answered.
  const waiting = page.getByRole('link', { name: 'طلب BR-7095 للعميل' }).locator('..')
  await expect(button(waiting, 'بانتظار رد العميل')).toBeDisabled()
  await expect(button(waiting, 'مقبول')).toHaveCount(0)

  await page.getByPlaceholder('بحث برقم الطلب').fill('BR-7100')
  await expect(cards.first()).toHaveAccessibleName(/BR-7100/)
})

test('a step that a colleague took first is refused, and the page catches up; a rejection needs its reason', async ({
  page,
  api,
}) => {
  await signInAs(page, people.storeOwner, '/merchant/orders/7100')
  await expect(button(page, 'مقبول')).toBeVisible()
  // The page has not heard of it yet.
  const release = await holdRequests(page, '**/merchant/orders/7100')
  await api(people.storeOwner, 'PATCH /merchant/orders/7100/status', { status: 'CONFIRMED' })
  await button(page, 'مقبول').click()
  release()
  await expect(button(page, 'قيد التجهيز')).toBeVisible()

  await button(page, 'رفض').click()
  await button(page, 'تأكيد الرفض').click()
  await expect(page.getByText('اكتب سبب الرفض')).toBeVisible()
  await button(page, 'المنتج غير متاح').click()
  await button(page, 'تأكيد الرفض').click()
  await expect(page.getByRole('group', { name: 'ملاحظات' })).toContainText('المنتج غير متاح')
})

test('what is not paid is sent off only by a press that says so, wherever it leaves from', async ({
  page,
  api,
  control,
}) => {
  await control({ waitingProofs: { count: 1 } })
  for (const status of ['CONFIRMED', 'PROCESSING', 'READY_FOR_PICKUP'])
    await api(people.storeOwner, 'PATCH /merchant/orders/3000000/status', { status })
  const order = await api(people.storeOwner, 'GET /merchant/orders/3000000')
  const dialog = page.getByRole('dialog')
  const warned = async (usual: string) => {
    await expect(dialog).toContainText('لم تؤكد المالية بعد وصول')
    await expect(button(dialog, usual)).toHaveCount(0)
  }
  await signInAs(page, people.storeOwner, '/merchant/orders/3000000')
  await button(page, 'إسناد إلى موصل').click()
  await warned('تأكيد الإسناد')

  await page.goto('/merchant/shipments')
  await button(page, 'إنشاء شحنة').click()
  await dialog.getByLabel('الطلب الجاهز للشحن').selectOption({ label: `${order.orderNumber} - ${order.customerName}` })
  await warned('إنشاء')
  await button(dialog, 'إرسال قبل الدفع').click()
  const card = page.getByRole('group', { name: `طلب ${order.orderNumber}` })
  await button(card, 'إسناد').click()
  await warned('حفظ')
  await dialog.getByLabel('شركة الشحن').selectOption({ label: 'السريع للشحن' })
  await button(dialog, 'إرسال قبل الدفع').click()
  await button(card, 'خارج للتوصيل').click()
  await warned('تأكيد')
  await control({ order: { id: 3000000, to: 'PAID' } })
  await page.reload()
  await button(card, 'خارج للتوصيل').click()
  await button(dialog, 'تأكيد').click()
  await expect(card).toContainText('الموصل في الطريق')
})

test('an employee who may only look has no button that writes', async ({ page }) => {
  const writing = page.getByRole('button', { name: /^(مقبول|قيد التجهيز|جاهز|تم التسليم|رفض|إسناد.*|تغيير الموصل)$/ })
  await signInAs(page, people.viewer, '/merchant/orders')
  const details = page.getByRole('link', { name: 'التفاصيل', exact: true }).first()
  await expect(details).toBeVisible()
  await expect(writing).toHaveCount(0)
  await details.click()
  await expect(button(page, 'بيانات العميل')).toBeVisible()
  await expect(writing).toHaveCount(0)
})

test('a shipment is created, given to a company, sent out, fails and gets a new day', async ({ page, api }) => {
  const { orderNumber } = await api<Order>(people.storeOwner, 'GET /merchant/orders/7094')
  await signInAs(page, people.storeOwner, '/merchant/shipments')
  const dialog = page.getByRole('dialog')
  await button(page, 'إنشاء شحنة').click()
  await dialog.getByLabel('الطلب الجاهز للشحن').selectOption({ label: `${orderNumber} - أحمد سالم المقطري` })
  await dialog.getByLabel('رسوم التوصيل').fill('١٬٥٠٠')
  await button(dialog, 'إنشاء').click()

  const card = page.getByRole('group', { name: `طلب ${orderNumber}` })
  await expect(card).toContainText('رسوم التوصيل: 1500 YER')
  await button(card, 'إسناد').click()
  await button(dialog, 'حفظ').click()
  await expect(dialog.getByText('اختر السائق أو شركة الشحن')).toBeVisible()
  await dialog.getByLabel('شركة الشحن').selectOption({ label: 'السريع للشحن' })
  await button(dialog, 'حفظ').click()
  await button(card, 'خارج للتوصيل').click()
  await button(dialog, 'تأكيد').click()
  await expect(card).toContainText('الموصل في الطريق')

  await button(card, 'المزيد').click()
  await dialog.getByText('فشل', { exact: true }).click()
  await dialog.getByLabel('سبب فشل التسليم').fill('الطريق مغلق')
  await button(dialog, 'تأكيد').click()
  await button(card, 'إعادة جدولة').click()
  await dialog.getByLabel('موعد التسليم الجديد').fill(formatDate(new Date(), 'yyyy-MM-dd'))
  await dialog.getByLabel('الوقت').fill('00:00')
  await button(dialog, 'حفظ').click()
  await expect(dialog).toContainText('مضى هذا الوقت')
  await dialog.getByLabel('موعد التسليم الجديد').fill('2099-06-25')
  await button(dialog, 'حفظ').click()
  await expect(card).toContainText('مسندة')
  await button(card, 'التفاصيل').click()
  await expect(dialog).toContainText('الطريق مغلق')
})

test('an order of another branch is found by its number, and its parcel that came back gets another driver', async ({
  page,
}) => {
  await signInAs(page, people.storeOwner, '/merchant/orders')
  await expect(page.getByRole('link', { name: /^طلب .* للعميل/ }).first()).toBeVisible()
  await page.getByRole('searchbox').fill('BR-7090')
  await button(page, 'عرض كل الفروع').click()
  await expect(page.getByRole('link', { name: 'طلب BR-7090 للعميل' })).toBeVisible()

  await page.goto('/merchant/shipments')
  const card = page.getByRole('group', { name: 'طلب BR-7090' })
  const dialog = page.getByRole('dialog')
  await page.getByRole('searchbox').fill('BR-7090')
  await button(card, 'المزيد').click()
  await dialog.getByText('إسناد إلى غيره').click()
  await dialog.getByLabel('السائق').selectOption({ label: 'عادل منصور الوصابي - باص صغير' })
  await button(dialog, 'حفظ').click()
  await expect(card).toContainText('تم إسناد الشحنة إلى عادل منصور الوصابي')
})

test('on a wide screen shipments are a table, and the top bar loads it anew', async ({ page, api }) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  await signInAs(page, people.storeOwner, '/merchant/shipments')
  await page.getByRole('searchbox').fill('BR-7091')
  await expect(page.getByRole('row')).toHaveCount(2)
  const row = page.getByRole('row', { name: 'طلب BR-7091' })
  await api(people.driver, 'PATCH /delivery/shipments/57091/status', { status: 'DELIVERED' })
  await button(page, 'تحديث').click()
  await expect(row).toContainText('تم التسليم')
  await button(row, 'التفاصيل').click()
  await expect(page.getByRole('dialog')).toContainText('مسار التتبع')
})

test('a new rate is saved as typed, and its description follows it', async ({ page }) => {
  await signInAs(page, people.storeOwner, '/merchant/shipments')
  await page.getByText('الموصلون ورسوم التوصيل').click()
  await button(page, 'تعديل سعر المتر').click()
  await page.getByLabel('سعر المتر بالريال').fill('٠٫٥')
  await button(page, 'حفظ').click()
  await expect(page.getByText('المسافة بالمتر × 0.5 ريال')).toBeVisible()
})

test('a shipment that was delivered meanwhile cannot fail: the merchant reads why, and sees it', async ({
  page,
  api,
}) => {
  await signInAs(page, people.storeOwner, '/merchant/shipments')
  await page.getByRole('searchbox').fill('BR-7091')
  await expect(page.getByRole('group', { name: /^طلب BR-/ })).toHaveCount(1)
  const card = page.getByRole('group', { name: 'طلب BR-7091' })
  await button(card, 'المزيد').click()
  await page.getByRole('dialog').getByText('فشل', { exact: true }).click()
  await page.getByLabel('سبب فشل التسليم').fill('لم يرد المستلم')
  await api(people.driver, 'PATCH /delivery/shipments/57091/status', { status: 'DELIVERED' })
  await button(page, 'تأكيد').click()
  await expect(page.getByRole('dialog')).toContainText('من «تم التسليم» إلى «فشلت»')
  await expect(card).toContainText('تم التسليم')
})

test('a proof without a file needs only the tick', async ({ page, control }) => {
  await control({ order: { id: 7096, to: 'PROOF' } })
  await page.route('**/api/v1/merchant/orders/7096', async route => {
    const json = await (await route.fetch()).json()
    await route.fulfill({ json: { data: { ...json.data, paymentProofs: [{ id: 1, reference: '4471' }] } } })
  })
  await signInAs(page, people.storeOwner, '/merchant/orders/7096')
  await expect(button(page, 'أكد مطابقة السند ووصول المبلغ')).toBeDisabled()
  await page.getByRole('checkbox').check()
  await expect(button(page, 'مقبول')).toBeEnabled()
})

test('on a phone whose clock is days behind, late orders are late from the start', async ({ page }) => {
  await page.clock.setSystemTime(Date.now() - 2 * 86_400_000)
  await signInAs(page, people.storeOwner, '/merchant/orders')
  const late = page.getByText('تحتاج متابعة', { exact: true }).first().locator('..')
  await expect(late).toContainText(/\d/)
  // Now the page stands before the reply that tells the time.
  await page.reload()
  await expect(late).toContainText(/\d\d/)
})
