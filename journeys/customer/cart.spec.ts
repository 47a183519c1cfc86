import type { Page } from '@playwright/test'
import { button, pressIfThere } from '../controls'
import { expect, people, signIn, signInAs, test } from '../market'
import { chooseFile } from '../waiting'

const line = (page: Page, name: RegExp) => page.getByRole('listitem', { name })
const total = (page: Page) => page.getByText('الإجمالي المتوقع').locator('..')

test('fast changes on a slow line end at the right total, and the checkout waits for them', async ({
  page,
  control,
}) => {
  await signInAs(page, people.customer, '/marketplace/cart')
  const filter = line(page, /فلتر زيت/)
  await expect(total(page)).toContainText('21300')
  await control({ slow: { ms: 900 } })
  const more = filter.getByRole('button', { name: 'زيادة' })
  for (const _ of [1, 2, 3, 4]) await more.click()
  await filter.getByRole('button', { name: 'إنقاص' }).click()
  await expect(filter.getByRole('status')).toHaveText('5')
  await expect(total(page)).toContainText('29400')
  await page.getByRole('button', { name: 'إتمام الطلب' }).dblclick()
  await page.waitForURL('/marketplace/checkout-preview')
  await control({ slow: { ms: 0 } })
  await page.goBack()
  await expect(total(page)).toContainText('29400')
  await page.reload()
  await expect(total(page)).toContainText('29400')
  await expect(filter.getByRole('status')).toHaveText('5')
})

test("a guest's cart is there after the sign-in, once, and becomes an order", async ({ page, control }) => {
  await page.goto('/login')
  await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  await page.waitForURL('/marketplace')
  await page.goto('/marketplace/listing/126')
  const title = (await page.getByRole('heading', { level: 2 }).first().textContent()) ?? ''
  await page.getByRole('button', { name: /^إضافة/ }).click()
  await page.getByRole('button', { name: 'متابعة التسوق' }).click()
  await control({ loseReply: { path: '/cart/items' } })
  await page.goto('/marketplace/cart')
  await signIn(page, people.customer)
  await expect(page).toHaveURL('/marketplace/cart')
  const again = page.getByRole('button', { name: 'إعادة المحاولة' })
  const moved = line(page, new RegExp(title))
  await expect(moved.or(again)).toBeVisible()
  if (await again.isVisible()) await again.click()
  await expect(moved.getByRole('status')).toHaveText('1')
  await expect(page.getByText('3 منتجات').last()).toBeVisible()

  await page.getByRole('button', { name: 'إتمام الطلب' }).click()
  await page.getByLabel('أوافق على شروط الشراء').check()
  await page.getByRole('button', { name: /^تأكيد (الطلب|\d+ طلب)/ }).dblclick()
  await expect(page).toHaveURL(/\/marketplace\/payment-result\/\d+$/)
  await page.goto('/marketplace/my-orders')
  await expect(page.getByRole('link', { name: /^الطلب BR-9/ }).first()).toBeVisible()
})

// Its transfer was refused and can be proved anew.
const payment = '/marketplace/payment-result/7096'
const receipt = { name: 'receipt.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }

async function fillProof(page: Page, reference: string) {
  await page.getByLabel('رقم مرجع العملية').fill(reference)
  await chooseFile(page.getByRole('button', { name: 'من الملفات' }), receipt)
}

test('a proof whose reply was lost is there once, in every tab and after a reload', async ({
  page,
  context,
  control,
}) => {
  // Two tabs and a reload.
  test.slow()
  await control({ selfWalking: { on: false } })
  await signInAs(page, people.customer, payment)
  const other = await context.newPage()
  await other.goto(payment)
  // Phones close the app to take a picture.
  const reference = page.getByLabel('رقم مرجع العملية')
  await reference.fill('TX-55')
  await page.reload()
  await expect(reference).toHaveValue('TX-55')
  await fillProof(page, 'TX-55')
  await page.getByRole('link', { name: 'تفاصيل الطلب' }).click()
  await page.getByRole('link', { name: 'الدفع', exact: true }).click()
  await expect(reference).toHaveValue('TX-55')
  await expect(page.getByText(receipt.name).first()).toBeVisible()
  await fillProof(other, 'TX-56')

  await control({ loseReply: { path: '/orders/*/payment/proof' } })
  const send = { name: 'رفع السند وإرساله للمراجعة' }
  await page.getByRole('button', send).dblclick()
  await expect(page.getByText('تم رفع سند الدفع وإرساله للمراجعة')).toBeVisible()
  // The other tab may have noticed by itself.
  await pressIfThere(other.getByRole('button', send))
  await expect(other.getByText('لا يحتاج هذا الطلب إلى سند دفع الآن').first()).toBeVisible()
  await page.reload()
  for (const tab of [page, other]) {
    await expect(tab.getByRole('heading', { name: /^السند قيد المراجعة/ })).toBeVisible()
    await expect(tab.getByRole('button', send)).toBeHidden()
    const proofs = tab.getByRole('group', { name: 'سندات الدفع المرسلة' })
    await expect(proofs.getByText('TX-55')).toHaveCount(1)
    await expect(proofs.getByText('TX-56')).toHaveCount(0)
  }
})

test('a proof that was corrected after its answer was lost does not pass for the one that arrived', async ({
  page,
  control,
}) => {
  await control({ selfWalking: { on: false } })
  await signInAs(page, people.customer, payment)
  await fillProof(page, 'TX-57')
  await page.getByLabel('المبلغ المحوّل').fill('5000')
  await page.route('**/orders/*/payment', route => route.abort())
  await page.route('**/payment/proof', route => route.fetch().then(() => route.abort()))
  const send = page.getByRole('button', { name: 'رفع السند وإرساله للمراجعة' })
  await send.click()
  await page.getByRole('button', { name: 'الخروج دون انتظار' }).click()
  await page.unroute('**/payment/proof')
  await page.getByLabel('المبلغ المحوّل').fill('5600')
  await send.click()
  await expect(page.getByText('وصل سندك الأول بهذا الرقم قبل التصحيح، وهو القائم: 5000 YER')).toBeVisible()
})

test('two taps on one spot take one part out of the cart, and one out of the favourites', async ({ page, api }) => {
  const tapTwice = async (name: string) => {
    const spot = await button(page, name).first().boundingBox()
    const tap = () => page.mouse.click((spot?.x ?? 0) + 24, (spot?.y ?? 0) + 24)
    await tap()
    await page.waitForTimeout(180)
    await tap()
  }
  await signInAs(page, people.customer, '/marketplace/cart')
  await expect(button(page, 'حذف')).toHaveCount(2)
  await tapTwice('حذف')
  await expect(page.getByText('تم حذف القطعة من السلة')).toBeVisible()
  expect((await api<{ items: unknown[] }>(people.customer, 'GET /cart')).items).toHaveLength(1)

  const saved = async () => (await api<{ listings: unknown[] }>(people.customer, 'GET /me/favorites')).listings.length
  const before = await saved()
  await page.goto('/marketplace/favorites')
  await expect(button(page, 'إزالة')).toHaveCount(before)
  await tapTwice('إزالة')
  await expect(button(page, 'إزالة')).toHaveCount(before - 1)
  expect(await saved()).toBe(before - 1)
})
