import type { Page } from '@playwright/test'
import { button } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'

const orderId = 7093

async function attach(page: Page, label: string, name: string) {
  await button(page, label).click()
  const chooser = page.waitForEvent('filechooser')
  await button(page, 'اختيار صورة أو PDF').click()
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer: Buffer.from('a picture') })
}

/** Fills the note of the topmost dialog and sends it. */
async function answer(page: Page, text: string, submit: string) {
  const dialog = page.getByRole('dialog').filter({ has: page.getByRole('textbox') })
  await dialog.getByRole('textbox').fill(text)
  await button(dialog, submit).click()
  await expect(dialog).toBeHidden()
}

/** The customer says which part came broken. */
async function beginReturn(page: Page) {
  await signInAs(page, people.customer, `/marketplace/my-orders/return/${orderId}`)
  await page
    .getByRole('checkbox', { name: /قابل للإرجاع/ })
    .first()
    .check()
  await page.getByLabel('سبب الإرجاع').selectOption({ label: 'القطعة تالفة' })
  await page.getByLabel('وصف المشكلة').fill('وصلت مكسورة من الطرف')
}

/** All that the store can sell. */
async function inStock(api: <Answer>(phone: string, call: `GET /${string}`) => Promise<Answer>) {
  const listings = await api<{ availableQuantity: number }[]>(people.storeOwner, 'GET /merchant/listings')
  return listings.reduce((sum, one) => sum + one.availableQuantity, 0)
}

test.beforeEach(async ({ control }) => {
  await control({ selfWalking: { on: false } })
  await control({ order: { id: orderId, to: 'COMPLETED' } })
})

test('a return is requested, approved, received and refunded, once', async ({
  page,
  context,
  asPerson,
  api,
  control,
}) => {
  test.slow()
  const wallet = async () => Number((await api(people.customer, `GET /orders/${orderId}/payment`)).walletBalance)
  const before = await wallet()
  const stock = await inStock(api)

  await beginReturn(page)
  await page.getByLabel('حالة القطعة').selectOption({ label: 'وصلت تالفة' })

  // The line drops under the photo, a file is refused, and the page is loaded anew: nothing is lost.
  await context.route('**/api/v1/files', route => route.abort(), { times: 1 })
  await attach(page, 'إضافة صورة أو PDF', 'broken.png')
  await button(page, 'أعد المحاولة').click()
  await expect(button(page, 'إزالة broken.png')).toBeVisible()
  await attach(page, 'إضافة صورة أو PDF', 'notes.exe')
  await expect(page.getByText(/نوع الملف غير مدعوم.*notes\.exe/)).toBeVisible()
  await page.reload()
  await expect(button(page, 'إزالة broken.png')).toBeVisible()
  await expect(page.getByLabel('وصف المشكلة')).toHaveValue('وصلت مكسورة من الطرف')

  await page.getByLabel('أوافق على سياسة الإرجاع').check()
  await control({ failAfterWrite: { path: `/orders/${orderId}/return-request`, status: 504 } })
  await button(page, 'إرسال طلب الإرجاع').dblclick()
  await expect(page).toHaveURL(`/marketplace/my-orders/detail/${orderId}`)
  type Made = { orderId: number; publicId: string; orderNumber: string; amount: number; attachments: string[] }
  const [made, ...others] = (await api<Made[]>(people.customer, 'GET /me/returns')).filter(
    one => one.orderId === orderId,
  )
  if (!made) throw new Error('No return was made')
  expect([made.attachments.length, others]).toEqual([1, []])

  const store = await asPerson(people.storeOwner, '/merchant/returns', wide)
  const row = store.getByRole('row').filter({ hasText: made.orderNumber })
  await button(row, 'قبول').click()
  await answer(store, 'أحضرها بكرتونها', 'تأكيد')
  await button(row, 'استلام').click()
  await expect(store.getByRole('switch')).not.toBeChecked()
  await answer(store, '', 'تأكيد')
  await expect(row).toContainText('تم الاستلام')
  expect(await inStock(api)).toBe(stock)
  await button(row, 'التفاصيل').click()
  const photo = store.waitForResponse(/secure-view/)
  await button(store, 'مرفق 1').click()
  expect((await photo).ok()).toBe(true)
  await store.keyboard.press('Escape')
  for (const choice of ['استلام من العنوان', 'إلى محفظة برنتوفا', 'وصلت تالفة'])
    await expect(store.getByRole('dialog')).toContainText(choice)
  await button(store, 'تنفيذ الاسترداد المالي').click()
  await control({ failAfterWrite: { path: `/merchant/returns/${made.publicId}/refund`, status: 504 } })
  await answer(store, '', 'تأكيد')
  await expect(store.getByRole('dialog')).toHaveCount(0)
  await expect(row).toContainText('بانتظار الاسترداد')

  const refunds = (await api<{ id: number; orderId: number }[]>(people.finance, 'GET /finance/refunds')).filter(
    one => one.orderId === orderId,
  )
  expect(refunds).toHaveLength(1)
  for (const step of ['approve', 'mark-refunded'])
    await api(people.finance, `POST /finance/refunds/${refunds[0]?.id}/${step}`, {})
  expect(await wallet()).toBe(before + made.amount)
  await store.reload()
  await expect(row).toContainText('تم الاسترداد')

  await page.goto('/customer/after-sales')
  await page.getByRole('link', { name: /الإرجاعات والاستردادات/ }).click()
  await page.getByRole('link', { name: `الطلب ${made.orderNumber}` }).click()
  await expect(page.getByText('أعيد المبلغ إلى المحفظة')).toBeVisible()
  await page.getByRole('link', { name: 'تفاصيل الطلب' }).click()
  await expect(page.getByText('أُعيد إليك')).toBeVisible()
})

test('a refund by bank reaches the account that its customer named', async ({ page, asPerson, api }) => {
  test.slow()
  const wallet = async () => (await api(people.customer, `GET /orders/${orderId}/payment`)).walletBalance
  const before = await wallet()
  const stock = await inStock(api)
  await beginReturn(page)
  await page.getByLabel('ملاحظة تواصل اختيارية').fill('بعد العصر')
  await page.getByLabel('طريقة الاسترداد').selectOption({ label: 'تحويل بنكي' })
  await page.getByLabel('أوافق على سياسة الإرجاع').check()
  await button(page, 'إرسال طلب الإرجاع').click()
  const account = page.getByLabel('الحساب الذي يُحوّل إليه المبلغ')
  await expect(account).toBeFocused()
  await expect(page.getByText('اكتب البنك ورقم الحساب واسم صاحبه')).toBeVisible()
  await account.fill('بنك عدن، ٣٠٠١٢٣٤٥٦، أحمد ناجي')
  await button(page, 'إرسال طلب الإرجاع').click()
  await expect(page).toHaveURL(`/marketplace/my-orders/detail/${orderId}`)

  const store = await asPerson(people.storeOwner, '/merchant/returns', wide)
  const request = store.getByRole('row').filter({ hasText: 'وصلت مكسورة من الطرف' })
  await button(request, 'قبول').click()
  await answer(store, '', 'تأكيد')
  await button(request, 'استلام').click()
  // The customer called it broken; the store, which holds it, finds it whole.
  await store.getByRole('switch', { name: 'سليمة وتعود إلى البيع' }).check()
  await answer(store, 'خربانة؟ لا، تشتغل', 'تأكيد')
  await expect(store.getByText('وإرجاعه للمخزون')).toBeVisible()
  expect(await inStock(api)).toBe(stock + 1)
  await button(request, 'التفاصيل').click()
  await expect(store.getByRole('dialog')).toContainText('تحويل بنكي')
  await button(store, 'تنفيذ الاسترداد المالي').click()
  await answer(store, '', 'تأكيد')

  const finance = await asPerson(people.finance, '/finance/refunds', wide)
  const refund = finance.getByRole('row').filter({ hasText: 'بنك عدن، ٣٠٠١٢٣٤٥٦، أحمد ناجي' })
  await button(refund, 'اعتماد').click()
  await button(refund, 'تنفيذ الاسترداد').click()
  await expect(refund).toContainText('مسترد')

  await page.goto('/customer/notifications')
  await page.getByRole('button', { name: 'حُوّل المبلغ إلى حسابك البنكي' }).first().click()
  await expect(page.getByText('أُعيد إليك')).toBeVisible()
  await page.goto('/marketplace/my-orders/returns')
  await page
    .getByRole('link', { name: /الطلب BR-/ })
    .first()
    .click()
  await expect(page.getByText('حُوّل المبلغ إلى البنك')).toBeVisible()
  expect(await wallet()).toBe(before)
})

test('a dispute is opened, answered and resolved', async ({ page, asPerson }) => {
  test.slow()
  await signInAs(page, people.customer, `/marketplace/my-orders/dispute/${orderId}`)
  await page.getByRole('radio', { name: 'القطعة تالفة أو مكسورة' }).check()
  await page.getByLabel('اشرح المشكلة بالتفصيل').fill('في الفحمات شرخ واضح')
  await page.getByLabel('أقر أن المعلومات').check()
  await button(page, 'إرسال النزاع').click()
  await button(page, 'إرسال').click()
  await expect(page).toHaveURL(/disputes\/detail\/DSP-\d+$/)

  const store = await asPerson(people.storeOwner, '/merchant/disputes', wide)
  const row = store.getByRole('row').filter({ hasText: 'في الفحمات شرخ واضح' })
  await button(row, 'رد').click()
  await answer(store, 'أرسل صورة الشرخ', 'حفظ')

  await page.getByLabel('اكتب ردك').fill('هذه صورتها')
  await attach(page, 'إرفاق صورة أو PDF', 'crack.png')
  await expect(button(page, 'إزالة crack.png')).toBeVisible()
  await page.reload()
  await expect(page.getByRole('log')).toContainText('أرسل صورة الشرخ')
  await button(page, 'إرسال الرد').click()
  await expect(page.getByRole('log').getByRole('button', { name: 'مرفق' })).toHaveCount(1)
  await expect(page.getByLabel('اكتب ردك')).toHaveValue('')

  await store.reload()
  await button(row, 'التفاصيل').click()
  await expect(store.getByRole('dialog')).toContainText('هذه صورتها')
  await expect(button(store, 'مرفق')).toBeVisible()
  await button(store, 'حل لصالح العميل').click()
  const goesBack = store.getByText(/يعود إلى العميل بهذا القرار: [1-9]/)
  await expect(goesBack).toContainText('إن اتفقتما على استبدال القطعة فاكتب ذلك بزر «إضافة رد»')
  const [sum = ''] = /[\d,.]+ YER/.exec((await goesBack.textContent()) ?? '') ?? []
  await answer(store, 'يعود إليك المبلغ', 'حفظ')
  await expect(row).toContainText('تم الحل')
  await expect(button(row, 'رد')).toBeHidden()

  await page.reload()
  await expect(page.getByText('قبل التاجر المطالبة. يعود إليك المبلغ')).toBeVisible()
  await expect(page.getByText(sum)).toBeVisible()
  await expect(button(page, 'إعادة فتح النزاع')).toBeVisible()
  await expect(button(page, 'إرسال الرد')).toBeHidden()
})

test('the store answers a review and the market shows it', async ({ page, asPerson }) => {
  const store = await asPerson(people.storeOwner, '/merchant/reviews')
  await button(store, 'إضافة رد').first().click()
  await answer(store, 'شكرًا لثقتك بنا', 'حفظ الرد')
  await expect(store.getByText('رد المتجر: شكرًا لثقتك بنا')).toBeVisible()

  await signInAs(page, people.customer, '/marketplace/provider/reviews/org-11')
  await expect(page.getByText('شكرًا لثقتك بنا')).toBeVisible()
})
