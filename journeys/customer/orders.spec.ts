import type { Locator, Page } from '@playwright/test'
import { expect, people, signInAs, test } from '../market'
import { holdRequests } from '../waiting'

/** The page's own timers, without the waiting. */
const nextLook = (page: Page) => page.clock.fastForward(8100)

/** What the order's card keeps behind "المزيد". */
async function openMore(page: Page, order: string) {
  await page
    .getByRole('link', { name: `الطلب ${order}` })
    .locator('..')
    .getByRole('button', { name: 'المزيد' })
    .click()
  return page.getByRole('dialog', { name: `الطلب ${order}` })
}

test.beforeEach(async ({ page }) => {
  await signInAs(page, people.customer)
})

test('an order is followed from placed to delivered on an open page, confirmed and reviewed', async ({
  page,
  control,
}) => {
  test.slow()
  await page.clock.install()
  await page.goto('/marketplace/my-orders')
  await page.getByRole('searchbox').fill('br-7094')
  await expect(page.getByRole('link', { name: /^الطلب BR-/ })).toHaveCount(1)
  await page.getByRole('link', { name: 'الطلب BR-7094' }).click()
  const journey = page.getByRole('group', { name: 'الحالة الآن' })
  await expect(journey).toContainText('يبدأ المتجر تجهيز القطع')

  const steps = [
    ['PREPARING', 'يجهز المتجر القطع ويغلفها'],
    ['OUT_FOR_DELIVERY', 'الموصل في طريقه إليك'],
    ['DELIVERED', 'أكد استلام الطلب'],
  ]
  for (const [to, next = ''] of steps) {
    await control({ order: { id: 7094, to } })
    await nextLook(page)
    await expect(journey).toContainText(next)
  }

  await page.getByRole('button', { name: 'إثبات التسليم', exact: true }).click()
  await page.getByRole('button', { name: 'عرض ملف الإثبات' }).click()
  await expect(page.getByRole('img', { name: 'delivery-proof.svg' })).toBeVisible()
  await page.goBack()
  await page.goBack()

  const body = { message: 'ملاحظتك طويلة' }
  await control({ fail: { path: '/orders/*/delivery-confirmation', status: 422, body } })
  await page.getByRole('button', { name: 'نعم، استلمت' }).click()
  await page.getByLabel('ملاحظة اختيارية').fill('وصل سليمًا')
  await page.getByRole('button', { name: 'نعم، استلمت الطلب' }).click()
  await expect(page.getByText(body.message)).toBeVisible()
  await page.getByRole('button', { name: 'نعم، استلمت' }).click()
  await expect(page.getByLabel('ملاحظة اختيارية')).toHaveValue('وصل سليمًا')
  await page.getByRole('button', { name: 'نعم، استلمت الطلب' }).click()
  await expect(page.getByRole('group', { name: 'هل تم تسليم الطلب لك؟' })).toBeHidden()

  await page.getByRole('link', { name: 'تقييم الطلب' }).click()
  const quality = page.getByRole('radiogroup', { name: 'جودة القطع' })
  await quality.getByRole('radio', { name: '3 من 5' }).check()
  await page.getByLabel('اكتب تجربتك باختصار').fill('القطعة جيدة')
  await page.getByRole('button', { name: 'إضافة صورة للتقييم' }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'اختيار صورة من الملفات' }).click()
  await (await chooser).setFiles({ name: 'part.PNG', mimeType: 'image/png', buffer: Buffer.from('a picture') })
  await expect(page.getByText('part.PNG')).toBeVisible()
  await page.getByLabel('أؤكد أن التقييم').check()
  await page.getByRole('button', { name: 'إرسال التقييم' }).click()
  await expect(page.getByText('تم إرسال التقييم بنجاح')).toBeVisible()
  await expect(page).toHaveURL('/marketplace/my-orders/detail/7094')
  await page.getByRole('link', { name: 'تقييم الطلب' }).click()
  await expect(page.getByText('قيّمت هذا الطلب من قبل.')).toBeVisible()
})

test('an order is cancelled once, although the reply is lost', async ({ page, control }) => {
  await page.goto('/marketplace/my-orders')
  await (await openMore(page, 'BR-7100')).getByRole('button', { name: 'إلغاء' }).click()
  const cancel = page.getByRole('button', { name: 'تأكيد إلغاء الطلب' })
  await page.getByRole('button', { name: 'وجدت سعرًا أفضل' }).click()
  await page.getByLabel('أوافق على إلغاء الطلب').check()
  await page.getByLabel('تفاصيل الإلغاء').fill(' قصير ')
  await expect(cancel).toBeDisabled()
  await page.getByLabel('تفاصيل الإلغاء').fill('وجدتها أرخص')

  await control({ loseReply: { path: '/orders/7100/cancel' } })
  await cancel.click()
  await page.getByRole('button', { name: 'نعم، إلغاء الطلب' }).click()
  await expect(page.getByText('تم إلغاء الطلب', { exact: true })).toBeVisible()
  await expect(page).toHaveURL('/marketplace/my-orders/detail/7100')
  await expect(page.getByRole('group', { name: 'ملاحظات الطلب' })).toContainText('وجدت سعرًا أفضل - وجدتها أرخص')
  // The browser may have sent it a second time by itself.
  await expect(page.getByRole('group', { name: 'سجل حالات الطلب' }).getByText('ملغي')).toHaveCount(1)

  await page.getByRole('navigation').getByRole('link', { name: 'طلباتي' }).click()
  await page.getByRole('tab', { name: 'السابقة' }).click()
  await expect(page.getByRole('link', { name: 'الطلب BR-7100' })).toBeVisible()
})

test('a partial offer is refused only after a second thought, and a failed delivery gets another day', async ({
  page,
}) => {
  await page.goto('/marketplace/my-orders/detail/7095')
  await page.getByRole('button', { name: 'رفض وإلغاء الطلب' }).click()
  await page.getByRole('button', { name: 'تراجع' }).click()
  await page.getByRole('button', { name: 'موافقة على الكميات' }).dblclick()
  await expect(page.getByText('تم اعتماد الكميات المتاحة وسيبدأ المتجر بالتجهيز')).toBeVisible()
  await expect(page.getByRole('group', { name: 'عرض توفر جزئي يحتاج قرارك' })).toBeHidden()

  await page.goto('/customer/tracking')
  await page.getByRole('link', { name: 'BR-7090' }).click()
  await page.getByRole('button', { name: 'إعادة جدولة' }).click()
  await page.getByLabel('ملاحظة للسائق أو المتجر').fill('بعد العصر')
  await page.getByRole('button', { name: 'حفظ' }).click()
  await expect(page.getByText('تم إرسال طلب إعادة الجدولة')).toBeVisible()
  await expect(page.getByRole('group', { name: 'سجل التتبع' })).toContainText('بعد العصر')
  await expect(page.getByRole('button', { name: 'إعادة جدولة' })).toBeHidden()
})

test('parts are ordered again, and who has left meanwhile stays where they are', async ({ page }) => {
  await page.goto('/marketplace/my-orders')
  const reorder = async () => (await openMore(page, 'BR-7100')).getByRole('button', { name: 'إعادة الطلب' }).click()
  const release = await holdRequests(page, '**/orders/7100/reorder')
  const answer = page.waitForResponse('**/orders/7100/reorder')
  await reorder()
  await page.getByRole('navigation').getByRole('link', { name: 'التصنيفات' }).click()
  release()
  await answer
  await page.waitForTimeout(300)
  await expect(page).toHaveURL('/marketplace/categories')
  await page.goBack()
  await reorder()
  await expect(page).toHaveURL('/marketplace/cart')
})

test('an order that never came is followed up until its dispute ends, and its notice leads there', async ({
  page,
  api,
}) => {
  const order = '/marketplace/my-orders/detail/7088'
  await page.goto(order)
  const [yes, no] = ['نعم، استلمت', 'لا، لم أستلم'].map(name => page.getByRole('button', { name, exact: true }))
  const release = await holdRequests(page, '**/orders/7088/delivery-confirmation')
  await no?.click()
  await page.getByRole('button', { name: 'فتح بلاغ عدم استلام' }).click()
  await expect(no as Locator).toHaveAttribute('aria-busy')
  await expect(yes as Locator).toBeDisabled()
  release()
  const followedUp = page.getByRole('group', { name: 'بلاغ عدم الاستلام قيد المتابعة' })
  await expect(followedUp).toBeVisible()

  const [dispute] = await api<{ publicId: string }[]>(people.customer, 'GET /me/disputes')
  const answer = { resolution: 'MERCHANT_REJECTED', note: 'وقّع أخوك على الاستلام' }
  await api(people.storeOwner, `PATCH /merchant/disputes/${dispute?.publicId}/resolve`, answer)
  await page.goto('/customer/notifications')
  await page.getByRole('button', { name: /^رُفض النزاع/ }).click()
  await expect(page).toHaveURL('/marketplace/my-orders/disputes')
  await page.goto(order)
  await expect(page.getByRole('group', { name: 'هل تم تسليم الطلب لك؟' })).toBeVisible()
  await expect(followedUp).toBeHidden()
})

test('on a wide screen an order offers its details first, and no second purchase beside them', async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.goto('/marketplace/my-orders')
  const order = page.getByRole('row').filter({ hasText: 'BR-7099' })
  await expect(order.getByRole('link', { name: 'التفاصيل' })).toBeVisible()
  await expect(order.getByRole('button')).toHaveText(['تتبع', ''])
})
