import { button, labelled } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { neverAnswer } from '../waiting'

test('a top-up shows nowhere: nothing is promised, and after a reload the customer is asked', async ({ page }) => {
  await signInAs(page, people.customer, '/customer/wallet')
  const sent: unknown[] = []
  page.on('request', request => {
    if (request.url().endsWith('/topups')) sent.push(request.postData())
  })
  const amount = page.getByLabel('مبلغ الشحن')
  const send = button(page, 'طلب شحن المحفظة')
  for (const answer of ['الاحتفاظ بما كتبته', 'حُفظ، إزالة ما كتبته']) {
    const { isThere } = await neverAnswer(page, '**/wallet/me/topups')
    await amount.fill('٥٠٠٠')
    await send.dblclick()
    await isThere
    await page.reload()
    await page.unrouteAll()
    const question = page.getByRole('dialog', { name: 'هل حُفظ ما كتبته؟' })
    await expect(question).not.toContainText('راجع')
    await button(question, answer).click()
    await expect(amount).toHaveValue(answer.startsWith('حُفظ') ? '' : '5000')
  }
  expect(sent).toHaveLength(2)
  await amount.fill('5000')
  await send.click()
  await expect(page.getByText('تم إرسال طلب الشحن للمراجعة')).toBeVisible()
  await expect(amount).toHaveValue('')
})

test('a booking keeps its slot over midnight, and is one after a lost answer and a reload', async ({ page, api }) => {
  const bookings = async () => (await api<unknown[]>(people.customer, 'GET /customer/workshop-appointments')).length
  const before = await bookings()
  await page.clock.install()
  await signInAs(page, people.customer, '/customer/workshops/org-21')
  await page.getByRole('link', { name: 'حجز موعد' }).first().click()
  await labelled(page, 'الخدمة').selectOption({ label: 'فحص كمبيوتر' })
  await page
    .getByRole('button', { name: /^10:30 •/ })
    .nth(1)
    .click()
  await page.clock.fastForward('24:00:00')
  await labelled(page, 'وصف المشكلة').fill('لمبة المحرك مضاءة')
  await expect(page.locator('[aria-pressed=true]')).toContainText('10:30')

  const list = '**/customer/workshop-appointments'
  const { isThere } = await neverAnswer(page, list)
  await button(page, 'تأكيد الحجز').click()
  await isThere
  await page.reload()
  await expect(page.getByRole('heading', { name: 'بيانات الحجز' })).toBeVisible()
  expect(await bookings()).toBe(before + 1)
})

test('a proof of payment is a file that its reviewer can open', async ({ page, control }) => {
  await control({ selfWalking: { on: false } })
  await signInAs(page, people.customer, '/orders/7099/payment')
  await button(page, 'اختيار').first().click()
  for (const link of ['صورتي', 'https://pictures.example/receipt.png']) {
    await page.getByLabel('رابط صورة/ملف إثبات التحويل').fill(link)
    await button(page, 'رفع الإثبات').click()
    await expect(page.getByText('اختر ملف السند من جهازك')).toBeVisible()
  }
})

test('whoever leaves the sheet on the payment page is believed: nothing turns there, and the wallet pays once', async ({
  page,
  control,
  api,
}) => {
  const order = '7099'
  await control({ selfWalking: { on: false } })
  await page.clock.install()
  await signInAs(page, people.customer, `/marketplace/payment-result/${order}`)
  const pay = button(page, 'الدفع من محفظة برنتوفا الآن')
  await page.route('**/payment/retry', route => route.abort())
  await pay.click()
  await button(page, 'الخروج دون انتظار').click()
  await expect(pay).toBeEnabled()
  const notice = page.getByText('لا تحوّل أي مبلغ حتى نتحقق من ذلك')
  await expect(notice).toBeVisible()
  await expect(page.getByText('حوّل المبلغ إلى')).toHaveCount(0)
  await page.clock.fastForward(15_000)
  await expect(notice).toHaveCount(0)
  await page.unrouteAll()
  await pay.click()
  await expect(pay).toHaveCount(0)
  expect(await api(people.customer, `GET /orders/${order}/payment`)).toMatchObject({ paymentStatus: 'PAID' })
})

test('a heart whose answer never comes holds up nothing elsewhere, and is not taken off by who cannot see it', async ({
  page,
  api,
}) => {
  const ofListing = '/me/favorites/listings/109'
  const isShown = page.waitForResponse(`**${ofListing}/status`)
  await signInAs(page, people.customer, '/marketplace/listing/109')
  await isShown
  const heart = button(page, 'المفضلة')
  await expect(heart).toHaveAttribute('aria-pressed', 'false')
  // On another device meanwhile.
  await api(people.customer, `POST ${ofListing}`)
  const { isThere } = await neverAnswer(page, `**${ofListing}`)
  await heart.click()
  await isThere
  await page.getByRole('link', { name: /السلة/ }).first().click()
  const quantity = page.getByRole('group', { name: /^كمية/ }).first()
  const before = Number(await quantity.locator('output').textContent())
  await quantity.getByRole('button', { name: /^زيادة/ }).click()
  await expect
    .poll(async () => (await api<{ items: { quantity: number }[] }>(people.customer, 'GET /cart')).items[0]?.quantity)
    .toBe(before + 1)
  expect(await api(people.customer, `GET ${ofListing}/status`)).toEqual({ isFavorite: true })
})

test('a dispute whose answer was lost is known as sent, also once it is closed again', async ({
  page,
  api,
  control,
}) => {
  await control({ order: { id: 7093, to: 'COMPLETED' } })
  await signInAs(page, people.customer, '/marketplace/my-orders/dispute/7093')
  const { isThere } = await neverAnswer(page, '**/orders/7093/dispute-request')
  await page.getByLabel('اشرح المشكلة بالتفصيل').fill('وصلت القطعة مكسورة من طرفها')
  await page.getByLabel(/^أقر أن المعلومات/).check()
  await button(page, 'إرسال النزاع').click()
  await button(page.getByRole('dialog'), 'إرسال').click()
  await isThere
  const disputes = () => api<{ publicId: string }[]>(people.customer, 'GET /me/disputes')
  const [made, ...others] = await disputes()
  await api(people.customer, `POST /me/disputes/${made?.publicId}/close`, {})
  await page.reload()
  await expect(page).toHaveURL(new RegExp(`/${made?.publicId}$`))
  expect(await disputes()).toHaveLength(1 + others.length)
})
