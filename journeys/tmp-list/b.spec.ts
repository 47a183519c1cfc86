/*
 * Tries how the merchant forms behave when a write is answered with 504, when a button is tapped
 * many times, and when the page is reloaded in the middle of typing. Each failure is set through
 * `control` just before the action that meets it, and the driver and document tests expect the
 * success message all the same. The last tests type into four forms without saving, reload, and
 * expect the notice about earlier writing, before they cut off the orders read. The listing test
 * only logs its writes and asserts nothing about them.
 */
import type { JsonMap } from '@/core/read/read'
import { button, labelled } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { tapUntilChanged } from '../tapping'
test.setTimeout(170000)
const owner = people.storeOwner
test('status: 504, two taps', async ({ page, api, control }) => {
  await page.setViewportSize({ width: 412, height: 915 })
  const log: string[] = []
  // Listens from before the sign-in, so every write of the test is logged, with the first 80
  // characters of its body.
  page.on('request', r => r.method() !== 'GET' && log.push(`${r.method()} ${r.url().split('/v1')[1]} ${r.postData()?.slice(0, 80)}`))
  await signInAs(page, owner, '/merchant/listings')
  // The link does not hold the card's buttons, so the search for them starts from its parent.
  const card = page.getByRole('link', { name: /^المنتج / }).first().locator('..')
  await expect(card).toBeVisible()
  await page.screenshot({ path: '/tmp/L/pics/list.png' })
  await control({ failAfterWrite: { path: '/merchant/listings/*/status', status: 504, times: 1 } })
  const b = card.getByRole('button').filter({ hasText: /إيقاف مؤقت|تنشيط|نشر المنتج/ }).first()
  // With no such button this prints 0; asking for its text straight away would wait until the time
  // ran out.
  console.log('button', await b.count() && await b.innerText())
  if (await b.count()) {
    const box = await b.boundingBox()
    if (box) {
      // The point is worked out once. All twelve taps hit the same spot, even when the button
      // changes its label, is disabled or moves away, where a locator's click would wait for it.
      const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
      for (let i = 0; i < 12; i++) { await page.mouse.click(x, y); await page.waitForTimeout(150) }
    }
    // Leaves time for late requests to reach the log before it is printed.
    await page.waitForTimeout(2500)
  }
  console.log(log.join('\n'))
  await page.screenshot({ path: '/tmp/L/pics/list2.png' })
})
test('driver and campaign', async ({ page, api, control }) => {
  await page.setViewportSize({ width: 412, height: 915 })
  await signInAs(page, owner, '/merchant/shipments')
  await page.getByText('الموصلون ورسوم التوصيل').click()
  await control({ failAfterWrite: { path: '/delivery/drivers', method: 'POST', status: 504 } })
  await button(page, 'إضافة موصل').click()
  const form = page.getByRole('dialog')
  await form.getByLabel('اسم الموصل').fill('هاني')
  // The digits are Arabic-Indic on purpose of the check: the record printed at the end shows in
  // which form they were stored.
  await form.getByLabel('رقم الهاتف').fill('٧٧٠٥٥٥١٢٣')
  await form.getByLabel('رقم اللوحة').fill('٥/١٢٣')
  await button(form, 'حفظ').click()
  await expect(page.getByText('تم إضافة الموصل')).toBeVisible()
  // Searching the whole record as text finds the name whichever field holds it.
  const drivers = await api<JsonMap[]>(owner, 'GET /delivery/drivers')
  console.log(JSON.stringify(drivers.filter(d => JSON.stringify(d).includes('هاني'))).slice(0, 400))
})
test('document', async ({ page, control }) => {
  await page.setViewportSize({ width: 412, height: 915 })
  await signInAs(page, people.underReview, '/merchant/verification')
  await page.waitForTimeout(3000)
  console.log(page.url())
  await page.screenshot({ path: '/tmp/L/pics/verification.png', fullPage: true })
  const d = page.getByText('أو أدخل اسم الملف ورابطه')
  // `count` does not wait, so the three seconds above are what gives this choice time to appear;
  // without it the upload part is skipped.
  if (await d.count()) {
    await d.click()
    await page.getByLabel('اسم الملف').fill('ورقة')
    await page.getByLabel('رابط الملف').fill('https://a.example/1.png')
    await control({ failAfterWrite: { path: '/verification-requests/*', method: 'POST', status: 504 } })
    await button(page, 'إضافة المستند').click()
    await expect(page.getByText('تمت إضافة المستند بنجاح')).toBeVisible()
    await page.screenshot({ path: '/tmp/L/pics/verification2.png', fullPage: true })
  }
})
for (const [name, width] of [['phone', 412], ['wide', 1280]] as const)
  test(`pictures ${name}`, async ({ page }) => {
    await page.setViewportSize({ width, height: width === 412 ? 915 : 800 })
    await signInAs(page, owner, '/merchant/store-profile')
    await page.getByLabel('رقم الهاتف الرئيسي').fill('000')
    // Nothing is saved and no pause is made, so the draft has to be stored by the time the page
    // unloads.
    await page.reload()
    await expect(page.getByText('هذه كتابتك السابقة')).toBeVisible()
    await page.getByText('هذه كتابتك السابقة').scrollIntoViewIfNeeded()
    await page.screenshot({ path: `/tmp/L/pics/profile-${name}.png` })
    await page.goto('/merchant/policies')
    await page.getByLabel('متوسط تجهيز الطلب').fill('12')
    await page.reload()
    await expect(page.getByText('هذه كتابتك السابقة')).toBeVisible()
    await page.screenshot({ path: `/tmp/L/pics/policies-${name}.png` })
    await page.goto('/merchant/promotions')
    await page.getByLabel('الوصف').fill('عيد')
    await page.reload()
    await expect(page.getByText('هذه كتابتك السابقة')).toBeVisible()
    await page.screenshot({ path: `/tmp/L/pics/promotions-${name}.png` })
    await page.goto('/merchant/listings/create')
    await page.getByLabel('اسم المنتج').fill('عيد')
    await page.reload()
    await expect(page.getByText('هذه كتابتك السابقة')).toBeVisible()
    await page.screenshot({ path: `/tmp/L/pics/create-${name}.png` })
    // Comes last because the route stays in force for this page, and before `goto` so that the
    // first read is already cut off. The pattern must match the whole address, so paths below
    // orders still get through.
    await page.route('**/api/v1/merchant/orders', r => r.abort())
    await page.goto('/merchant/orders')
    await expect(page.getByText('تعذر تحميل الطلبات')).toBeVisible()
    await page.screenshot({ path: `/tmp/L/pics/orders-${name}.png` })
  })
