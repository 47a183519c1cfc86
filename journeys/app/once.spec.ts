import { connect } from 'node:net'
import { button } from '../controls'
import { code, expect, people, signIn, signInAs, test } from '../market'
import { holdRequests } from '../waiting'

test('a reorder that was carried out but answered with an error fills the cart once, and can be meant again', async ({
  page,
  control,
  api,
}) => {
  const inCart = async () => {
    const { items } = await api<{ items: { quantity: number }[] }>(people.customer, 'GET /cart')
    return items.reduce((sum, item) => sum + item.quantity, 0)
  }
  const before = await inCart()
  await signInAs(page, people.customer, '/marketplace/my-orders')
  const card = page.getByRole('link', { name: 'الطلب BR-7100' }).locator('..')
  const reorder = async () => {
    await button(card, 'المزيد').click()
    await button(page.getByRole('dialog'), 'إعادة الطلب').click()
  }
  await control({ failAfterWrite: { path: '/orders/7100/reorder', status: 502 } })
  await reorder()
  await button(page, 'التأكيد الآن').click()
  await expect(page).toHaveURL('/marketplace/cart')
  const once = await inCart()
  expect(once).toBeGreaterThan(before)

  await page.goBack()
  await reorder()
  await expect(page).toHaveURL('/marketplace/cart')
  expect(await inCart()).toBeGreaterThan(once)
})

for (const seenAt of ['/marketplace/cart', '/marketplace/checkout-preview']) {
  test(`an unanswered addition that was seen at ${seenAt} does not swallow the next`, async ({
    page,
    control,
    api,
  }) => {
    const add = () => button(page, 'إضافة للسلة').click()
    await api(people.customer, 'DELETE /cart')
    await signInAs(page, people.customer, '/marketplace/listing/109')
    await control({ failAfterWrite: { path: '/cart/items', status: 504 } })
    await add()
    await button(page, 'الخروج دون انتظار').click()
    await page.goto(seenAt)
    await expect(page.getByRole('button', { name: /إتمام الطلب|تأكيد الطلب/ })).toBeVisible()
    await api(people.customer, 'DELETE /cart')
    await page.goto('/marketplace/listing/109')
    await add()
    await expect(page.getByRole('dialog')).toBeVisible()
    expect(await api(people.customer, 'GET /cart')).toMatchObject({ items: [{ quantity: 1 }] })
  })
}

test('an open tab follows the sign-in and the sign-out of another', async ({ page, context }) => {
  await page.goto('/login')
  await expect(page.getByLabel('رقم الجوال')).toBeVisible()
  const other = await context.newPage()
  await other.goto('/login')
  await signIn(other, people.storeOwner)
  await expect(page).toHaveURL('/merchant/hub')

  await other.setViewportSize({ width: 1280, height: 800 })
  await other.getByRole('button', { name: 'تسجيل الخروج' }).click()
  await other.getByRole('dialog').getByRole('button', { name: /خروج/ }).click()
  await expect(page).toHaveURL(/\/login/)
})

test('whoever goes on to register is not pulled back to the code, which may be typed in Arabic digits', async ({
  page,
}) => {
  const start = async () => {
    await page.getByLabel('رقم الجوال').fill(people.customer)
    await page.getByRole('button', { name: 'تسجيل الدخول' }).click()
  }
  await page.goto('/login')
  const release = await holdRequests(page, '**/auth/login/start')
  const answer = page.waitForResponse('**/auth/login/start')
  await start()
  await page.getByText('إنشاء حساب جديد', { exact: true }).click()
  release()
  await answer
  await page.waitForTimeout(300)
  await expect(page).toHaveURL('/register')

  await page.goto('/login')
  await start()
  await page.getByLabel('رمز التحقق').fill(code.replace(/\d/g, digit => '٠١٢٣٤٥٦٧٨٩'.charAt(Number(digit))))
  await page.getByRole('button', { name: 'تأكيد' }).click()
  await expect(page).toHaveURL('/marketplace')
})

test('a malformed frame ends its connection, not the sandbox', async ({ baseURL, request }) => {
  const { hostname, port } = new URL(baseURL ?? '')
  const socket = connect(Number(port), hostname)
  const upgrade = ['GET / HTTP/1.1', `Host: ${hostname}`, 'Connection: Upgrade', 'Upgrade: websocket']
  socket.write([...upgrade, 'Sec-WebSocket-Version: 13', `Sec-WebSocket-Key: ${'A'.repeat(22)}==`, '\r\n'].join('\r\n'))
  socket.once('data', () => socket.write(Buffer.from([0xff, 0x00])))
  await new Promise(closed => socket.on('close', closed).on('error', closed))
  expect((await request.get('/api/v1/locations/states')).ok()).toBe(true)
})
