import type { Page, Route, WebSocketRoute } from '@playwright/test'
import { messages } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'

const field = (page: Page) => page.getByRole('textbox')

async function say(page: Page, text: string) {
  await field(page).fill(text)
  await page.getByRole('button', { name: 'إرسال', exact: true }).click()
}

test('customer and store chat live, with an attachment, and the bell leads there', async ({ page, asPerson, api }) => {
  test.slow()
  const unreadChats = async () =>
    (await api<{ by_category: Record<string, number> }>(people.customer, 'GET /notifications/unread-count')).by_category
      .CHAT
  const before = await unreadChats()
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
  // Who has read it needs no bell for it; the bell still rings for the other conversations.
  await expect.poll(unreadChats).toBe(before)
  await expect(messages(store).getByRole('img', { name: 'مقروءة' })).toBeVisible()

  await page.getByRole('main').getByRole('button', { name: 'رجوع' }).click()
  await expect(page.getByText('المتجر: تركب على سيارتك')).toBeVisible()
})

test('a message stands in the chat at once, and what is typed while it travels stays whole', async ({ page }) => {
  await signInAs(page, people.customer, '/customer/chat?chatId=404')
  const held = new Promise<Route>(hold => page.route('**/me/chats/404/messages', hold))
  await say(page, 'لا')
  const message = messages(page).getByRole('listitem').last()
  await expect(message).toHaveText('لا')
  await expect(message.getByRole('img', { name: 'قيد الإرسال' })).toBeVisible()
  await field(page).fill('لا أريده الآن')
  await (await held).continue()
  await expect(message.getByRole('img', { name: 'أُرسلت' })).toBeVisible()
  await expect(field(page)).toHaveValue('لا أريده الآن')

  await page.goto('/customer/chat?chatId=401')
  await expect(field(page)).toHaveValue('')
})

test('a lost reply claims no failure, and a quick message tapped again on purpose goes again', async ({
  page,
  control,
}) => {
  await signInAs(page, people.driver, '/driver/chat?orderId=7091')
  const arrived = messages(page).getByRole('listitem').filter({ hasText: 'وصلت إلى الموقع المحدد' })
  const sayArrived = () => page.getByRole('button', { name: 'وصلت إلى الموقع المحدد' }).dblclick()
  const ticks = arrived.getByRole('img', { name: 'أُرسلت' })
  await control({ failAfterWrite: { path: '/driver/chats/*/messages', status: 504 } })
  await sayArrived()
  await expect(ticks).toHaveCount(1)
  await expect(page.getByRole('button', { name: 'إعادة الإرسال' })).toHaveCount(0)
  // On purpose, so later than the second tap of two.
  await page.waitForTimeout(800)
  await sayArrived()
  await expect(ticks).toHaveCount(2)
  await page.reload()
  await expect(arrived).toHaveCount(2)
})

test('a message that may not have arrived outlives a reload, and goes once', async ({ page, control }) => {
  const path = '/me/chats/404/messages'
  const [unsure, again] = [page.getByText('لم يتأكد وصول الرسالة'), page.getByRole('button', { name: 'إعادة الإرسال' })]
  await signInAs(page, people.customer, '/customer/chat?chatId=404')
  await control({ fail: { path, status: 503 } })
  await say(page, 'أريد حبتين')
  await expect(unsure).toBeVisible()

  await page.reload()
  await expect(unsure).toBeVisible()
  // It arrives now, but neither the answer nor the conversation says so.
  await control({ failAfterWrite: { path, status: 504 } })
  await page.route('**/me/chats/404', route => route.abort())
  await again.click()
  await expect(unsure).toBeHidden()
  await expect(unsure).toBeVisible()
  await again.click()
  await expect(unsure).toBeHidden()
  await expect(messages(page).getByRole('img', { name: 'قيد الإرسال' })).toHaveCount(0)
  await page.unroute('**/me/chats/404')

  await control({ fail: { path, status: 422, body: { message: 'الرسالة مخالفة' } } })
  await say(page, 'كلمة')
  await expect(messages(page).getByText('تعذر إرسال الرسالة: الرسالة مخالفة')).toBeVisible()
  await page.getByRole('button', { name: 'تعديل الرسالة' }).click()
  await expect(field(page)).toHaveValue('كلمة')
  await page.reload()
  await expect(messages(page).getByText('أريد حبتين')).toHaveCount(1)
  await expect(messages(page).getByText('كلمة')).toHaveCount(0)

  const held = new Promise<Route>(hold => page.route(`**${path}`, hold))
  await page.getByRole('button', { name: 'إرسال', exact: true }).click()
  await page.getByRole('main').getByRole('button', { name: 'رجوع' }).click()
  await expect(messages(page)).toBeHidden()
  await (await held).abort()
  await expect(page.getByText(/لم يتأكد وصول رسالتك/)).toBeVisible()
})

test('without a line a message waits to be sent again, and in a closed conversation it stays readable', async ({
  page,
  context,
  api,
}) => {
  await page.routeWebSocket(/./, socket => socket.close())
  await signInAs(page, people.customer, '/customer/chat?orderId=7091')
  await expect(messages(page).getByText(/أنا في شارع حدة/)).toBeVisible()
  await context.setOffline(true)
  await say(page, 'أنا عند الباب')
  await expect(messages(page).getByText('لم تُرسل الرسالة')).toBeVisible()
  await context.setOffline(false)
  await page.getByRole('button', { name: 'إعادة الإرسال' }).click()
  await expect(messages(page).getByRole('img', { name: 'أُرسلت' })).toBeVisible()

  // The customer hears of the delivery only by the answer to the next message.
  let hasSent = false
  page.on('request', request => {
    hasSent ||= request.method() === 'POST' && request.url().endsWith('/messages')
  })
  await page.route(/me\/chats\/\d+$/, route => (hasSent ? route.fallback() : route.abort()))
  for (const status of ['OUT_FOR_DELIVERY', 'DELIVERED'])
    await api(people.driver, 'PATCH /delivery/shipments/57091/status', { status })
  await say(page, 'الباب الأزرق')
  await expect(page.getByText('المحادثة للقراءة فقط حتى يتم تأكيد الاستلام.')).toBeVisible()
  await expect(messages(page).getByText('الباب الأزرق')).toBeVisible()
  await expect(page.getByRole('button', { name: 'تعديل الرسالة' })).toHaveCount(0)
  await messages(page).getByRole('button', { name: 'حذف' }).click()
  await expect(messages(page).getByText('الباب الأزرق')).toHaveCount(0)
})

test('an open conversation is read once, and again only for news of its own', async ({ page, api }) => {
  const reads: string[] = []
  page.on('request', request => {
    const [, id] = /me\/chats\/(\d+)$/.exec(request.url()) ?? []
    if (id) reads.push(id)
  })
  const online = page
    .waitForEvent('websocket')
    .then(socket => socket.waitForEvent('framereceived', frame => String(frame.payload).startsWith('40/realtime')))
  await signInAs(page, people.customer, '/customer/chat')
  await online
  const marked = page.waitForResponse('**/me/chats/404/read')
  await page.getByRole('link', { name: 'فلتر زيت تويوتا كورولا ويارس' }).click()
  await marked

  const bell = page.waitForResponse(/notifications\/my/)
  await api(people.storeOwner, 'POST /merchant/support-tickets/401/messages', { message: 'في محادثة أخرى' })
  await bell
  await api(people.storeOwner, 'POST /merchant/support-tickets/404/messages', { message: 'في هذه' })
  await expect(messages(page).getByText('في هذه')).toBeVisible()
  expect(reads).toEqual(['404', '404'])
})

test('a message that came while the live channel was still opening is shown when it opens', async ({ page, api }) => {
  let channel: WebSocketRoute | undefined
  await page.routeWebSocket(/./, socket => {
    channel = socket
  })
  await signInAs(page, people.customer, '/customer/chat?chatId=404')
  await expect(messages(page).getByRole('listitem').first()).toBeVisible()
  await expect.poll(() => channel).toBeDefined()
  await api(people.storeOwner, 'POST /merchant/support-tickets/404/messages', { message: 'وصلت القطعة' })
  channel?.connectToServer()
  await expect(messages(page)).toContainText('وصلت القطعة')
})

test('the driver finds an order’s chat, and the customer confirms a delivery in one', async ({ page, asPerson }) => {
  test.slow()
  const driver = await asPerson(people.driver, '/driver/chat?orderId=7091')
  await driver.getByRole('button', { name: 'وصلت إلى الموقع المحدد' }).click()
  await expect(messages(driver).getByText('وصلت إلى الموقع المحدد')).toBeVisible()

  await signInAs(page, people.customer, '/customer/chat?orderId=7088')
  await page.getByRole('button', { name: 'نعم، استلمت' }).click()
  await page.getByRole('button', { name: 'نعم، استلمت الطلب' }).click()
  await expect(page.getByText('تم تأكيد استلام الطلب وأُغلقت المحادثة نهائيًا.')).toBeVisible()
})

test('a customer’s ticket is answered by support, live', async ({ page, asPerson }) => {
  test.slow()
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
  await expect(messages(page).getByText('نعم', { exact: true })).toBeVisible()
  await expect.poll(() => said(404)).toBe(1)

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
