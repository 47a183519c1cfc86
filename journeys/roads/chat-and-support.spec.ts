import type { Page, Route } from '@playwright/test'
import { messages } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'

const field = (page: Page) => page.getByRole('textbox')

async function say(page: Page, text: string) {
  await field(page).fill(text)
  await page.getByRole('button', { name: 'إرسال', exact: true }).click()
}

test('customer and store chat live, with an attachment, and the bell leads there', async ({ page, asPerson }) => {
  const store = await asPerson(people.storeOwner, '/merchant/customer-chats', wide)
  await signInAs(page, people.customer, '/customer/chat?listingId=101')
  await expect(page).toHaveURL(/chatId=\d+$/)

  await page.getByRole('button', { name: 'إرفاق صورة أو ملف' }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'اختيار صورة أو PDF' }).click()
  await (await chooser).setFiles({ name: 'chassis.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await expect(page.getByText('chassis.pdf')).toBeVisible()
  await say(page, 'هذا رقم الشاصي')
  await expect(field(page)).toHaveValue('')

  await expect(store.getByRole('main').getByText('هذا رقم الشاصي')).toBeVisible()
  await store
    .getByRole('banner')
    .getByRole('link', { name: /إشعارات/ })
    .click()
  await expect(store.getByRole('heading', { name: /إشعارات/, level: 1 })).toBeVisible()
  await store.getByRole('main').getByText('هذا رقم الشاصي').click({ force: true })
  await expect(messages(store).getByText('chassis.pdf')).toBeVisible()
  await say(store, 'تركب على سيارتك')
  await expect(messages(page).getByText('تركب على سيارتك')).toBeVisible()
  await expect(messages(store).getByRole('img', { name: 'مقروءة' })).toBeVisible()

  await page.getByRole('main').getByRole('button', { name: 'رجوع' }).click()
  await expect(page.getByText('المتجر: تركب على سيارتك')).toBeVisible()
})

test('a lost reply sends a message once, and typed text stays with its conversation', async ({ page, control }) => {
  await signInAs(page, people.customer, '/customer/chat?chatId=404')
  // A gateway's time-out: after a broken line the browser would send the request again by itself.
  await control({ failAfterWrite: { path: '/me/chats/404/messages', status: 504 } })
  await say(page, 'أريد حبتين')
  await expect(page.getByText(/تعذر إرسال الرسالة/)).toBeVisible()

  await page.goto('/customer/chat?chatId=401')
  await expect(field(page)).toHaveValue('')
  await page.goto('/customer/chat?chatId=404')
  await page.getByRole('button', { name: 'هل السعر يشمل التوصيل؟' }).click()
  await expect(messages(page).getByText('هل السعر يشمل التوصيل؟')).toBeVisible()
  await expect(field(page)).toHaveValue('أريد حبتين')
  await page.getByRole('button', { name: 'إرسال', exact: true }).click()
  await expect(field(page)).toHaveValue('')
  await page.reload()
  await expect(messages(page).getByText('أريد حبتين')).toHaveCount(1)
})

test('the driver finds an order’s chat, and the customer confirms a delivery in one', async ({ page, asPerson }) => {
  const driver = await asPerson(people.driver, '/driver/chat?orderId=7091')
  await driver.getByRole('button', { name: 'وصلت إلى الموقع المحدد' }).click()
  await expect(messages(driver).getByText('وصلت إلى الموقع المحدد')).toBeVisible()

  await signInAs(page, people.customer, '/customer/chat?orderId=7088')
  await page.getByRole('button', { name: 'نعم، استلمت' }).click()
  await page.getByRole('button', { name: 'نعم، استلمت الطلب' }).click()
  await expect(page.getByText('تم تأكيد استلام الطلب وأُغلقت المحادثة نهائيًا.')).toBeVisible()
})

test('a customer’s ticket is answered by support, live', async ({ page, asPerson }) => {
  const desk = await asPerson(people.support, '/support/operations', wide)
  await signInAs(page, people.customer, '/customer/support-tickets')
  await page.getByRole('button', { name: 'إنشاء تذكرة' }).click()
  await page.getByLabel('عنوان التذكرة').fill('الفاتورة لا تفتح')
  await page.getByLabel('وصف المشكلة').fill('تظهر صفحة بيضاء')
  await page.getByRole('dialog').getByRole('button', { name: 'إنشاء تذكرة' }).click()
  await page.getByRole('link', { name: 'الفاتورة لا تفتح' }).click()

  await desk.getByRole('link', { name: 'الفاتورة لا تفتح' }).click()
  await expect(messages(desk).getByText('تظهر صفحة بيضاء')).toBeVisible()
  await say(desk, 'أصلحناها، جرّب الآن')
  await expect(messages(page).getByText('أصلحناها، جرّب الآن')).toBeVisible()
  await expect(page.getByText('بانتظار رد العميل')).toBeVisible()
})

test('the store says the same word anew after a lost reply, and leaves while it is on its way', async ({
  page,
  control,
  api,
}) => {
  const path = '/merchant/support-tickets/404/messages'
  const said = async (id: number) => {
    const chat = await api<{ messages: { message: string }[] }>(
      people.storeOwner,
      `GET /merchant/support-tickets/${id}`,
    )
    return chat.messages.filter(one => one.message === 'نعم').length
  }
  await signInAs(page, people.storeOwner, '/merchant/customer-chats?chatId=404')
  await control({ failAfterWrite: { path, status: 504 } })
  await say(page, 'نعم')
  await expect(page.getByText(/تعذر إرسال الرد/)).toBeVisible()
  await field(page).clear()

  const held = new Promise<Route>(hold => page.route(`**${path}`, hold))
  await say(page, 'نعم')
  await page.getByRole('main').getByRole('button', { name: 'رجوع' }).click()
  await page.getByRole('link', { name: 'الطلب BR-7091' }).click()
  await field(page).fill('نعم، خرج')
  await (await held).continue()
  await expect.poll(() => said(404)).toBe(2)
  expect(await said(401)).toBe(0)
  await expect(field(page)).toHaveValue('نعم، خرج')

  // As when the keyboard opens on a small phone, under a long message.
  await field(page).fill('سطر\n'.repeat(8))
  await page.setViewportSize({ width: 360, height: 330 })
  await expect(field(page)).toBeInViewport({ ratio: 1 })
  await expect(messages(page).getByText(/أنا في شارع حدة/)).toBeInViewport()
})

test('without the live channel, a new ticket still reaches the desk', async ({ page, api }) => {
  await page.routeWebSocket(/./, socket => socket.close())
  await page.clock.install()
  await signInAs(page, people.support, '/support/tickets')
  await expect(page.getByText('TK-620')).toBeVisible()
  await api(people.customer, 'POST /support/tickets', { subject: 'الفاتورة لا تفتح', description: 'صفحة بيضاء' })
  await page.clock.fastForward(60_000)
  await expect(page.getByText('الفاتورة لا تفتح')).toBeVisible()
})
