import type { Page } from '@playwright/test'
import { expect, people, signIn, signInAs, tapMap, test } from '../market'
import { chooseFile, holdRequests } from '../waiting'

test.beforeEach(async ({ page, control }) => {
  // However long a journey takes, what it has ordered stays as it was placed.
  await control({ selfWalking: { on: false } })
  await signInAs(page, people.customer)
})

const addToCart = async (page: Page, listing: number) => {
  await page.goto(`/marketplace/listing/${listing}`)
  await page.getByRole('button', { name: 'إضافة للسلة' }).click()
  await expect(page.getByRole('dialog')).toBeVisible()
}

const openCheckout = async (page: Page) => {
  await page.goto('/marketplace/cart')
  await page.getByRole('button', { name: 'إتمام الطلب' }).click()
  await expect(page.getByRole('heading', { name: 'راجع وأكد طلبك' })).toBeVisible()
}

const confirm = (page: Page) => page.getByRole('button', { name: /^تأكيد (الطلب|\d+ طلب)/ })
const accept = (page: Page) => page.getByLabel('أوافق على شروط الشراء').check()
const total = (page: Page) => page.getByRole('group', { name: 'إجمالي الطلب' }).locator('dd').last()
const paymentPage = /\/marketplace\/payment-result\/\d+$/

/** What is placed in a journey is numbered from 9000. */
async function expectNewOrders(page: Page, count: number) {
  await page.goto('/marketplace/my-orders')
  await expect(page.getByRole('link', { name: 'الطلب BR-7100' })).toBeVisible()
  await expect(page.getByRole('link', { name: /^الطلب BR-9/ })).toHaveCount(count)
}

async function declareTransfer(page: Page) {
  // An account is shown beside an order that can be placed.
  await accept(page)
  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  await page.getByLabel('رقم العملية أو المرجع').fill('TX-7788')
  await chooseFile(page.getByRole('button', { name: 'من الملفات' }), {
    name: 'سند.pdf',
    mimeType: 'application/pdf',
    buffer: Buffer.from('%PDF-1.4'),
  })
}

test('an address is put on the map on the way, and the order goes there', async ({ page }) => {
  await openCheckout(page)
  await page.getByLabel('ملاحظة للتاجر أو التوصيل').fill('اتصل قبل الوصول')
  await page.getByRole('radio', { name: 'توصيل للعنوان' }).check()
  await expect(confirm(page)).toHaveText('تأكيد الطلب والتوصيل')
  // Phones close the app to take a picture.
  await page.reload()
  await expect(confirm(page)).toHaveText('تأكيد الطلب والتوصيل')
  await page.getByRole('button', { name: 'تغيير عنوان الشحن' }).click()
  await tapMap(page, 120, 160)
  await page.getByRole('button', { name: 'حفظ العنوان' }).click()

  const location = page.getByRole('group', { name: 'عنوان التوصيل' })
  await expect(location).toContainText('عنوان الشحن •')
  await expect(page).toHaveURL('/marketplace/checkout-preview')
  await expect(page.getByLabel('ملاحظة للتاجر أو التوصيل')).toHaveValue('اتصل قبل الوصول')
  await expect(page.getByRole('radio', { name: 'توصيل للعنوان' })).toBeChecked()
  const [, street = ''] = ((await location.locator('p').first().textContent()) ?? '').split(' • ')

  await page.goBack()
  await expect(page).toHaveURL('/marketplace/cart')
  await page.getByRole('button', { name: 'إتمام الطلب' }).click()
  await expect(location).toContainText(street)
  await accept(page)
  await confirm(page).click()
  await expect(page).toHaveURL(paymentPage)
  await page.getByRole('link', { name: 'تفاصيل الطلب' }).click()
  await expect(page.getByText(street.slice(0, 20)).first()).toBeVisible()
  await expect(page.getByText('اتصل قبل الوصول').first()).toBeVisible()
})

test('an address that was saved for the order is taken, though the phone has closed the app over the map', async ({
  page,
}) => {
  await openCheckout(page)
  await page.getByRole('radio', { name: 'توصيل للعنوان' }).check()
  const location = page.getByRole('group', { name: 'عنوان التوصيل' })
  await expect(location).toContainText('المنزل •')
  await page.getByRole('button', { name: 'تغيير عنوان الشحن' }).click()
  await expect(page.getByRole('button', { name: 'حدد الموقع من الخريطة أولًا' })).toBeVisible()
  await page.reload()
  await tapMap(page, 120, 160)
  await page.getByRole('button', { name: 'حفظ العنوان' }).click()
  await expect(location).toContainText('عنوان الشحن •')
})

test('a part that its store does not deliver is named in the cart, and at the checkout in place of the branch', async ({
  page,
  api,
}) => {
  await openCheckout(page)
  await page.getByRole('radio', { name: 'توصيل للعنوان' }).check()
  await expect(confirm(page)).toHaveText('تأكيد الطلب والتوصيل')
  await api(people.storeOwner, 'PATCH /merchant/listings/101', { supportsDelivery: false })
  const why = page.getByText(/^المتجر لا يوصل «فحمات/)
  await page.reload()
  await expect(why).toBeVisible()
  await expect(page.getByText('الفرع المحدد لا يدعم التوصيل')).toHaveCount(0)
  await expect(confirm(page)).toHaveText('تأكيد الطلب للاستلام')
  await page.goto('/marketplace/cart')
  await expect(why).toBeVisible()
  await expect(page.getByRole('listitem', { name: /^فحمات/ })).toContainText('استلام من الفرع')
})

test('two stores at once, one fetched and one delivered, with a coupon; then one with a transfer', async ({ page }) => {
  test.slow()
  await addToCart(page, 109)
  await openCheckout(page)
  const stores = page.getByRole('group', { name: 'الفروع وطريقة الاستلام لكل تاجر' })
  const second = stores.getByRole('region', { name: 'مؤسسة سبأ للزيوت والفلاتر' })
  await second.getByRole('radio', { name: 'توصيل للعنوان' }).check()
  await expect(second).toContainText('رسوم التوصيل')
  await expect(page.getByText(/الحساب .* = \d+ ر\.ي$/)).toBeVisible()

  await page.getByRole('link', { name: 'اختيار من كوبوناتي' }).click()
  const coupon = page.getByRole('group', { name: 'WELCOME10' })
  await coupon.getByRole('button', { name: 'استخدم الآن' }).click()
  await expect(page.getByText('تم تطبيق كوبون WELCOME10')).toBeVisible()
  await expect(page).toHaveURL('/marketplace/checkout-preview')
  await expect(second.getByRole('radio', { name: 'توصيل للعنوان' })).toBeChecked()
  await expect(stores.getByRole('radio', { name: 'استلام من الفرع' }).first()).toBeChecked()

  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  await expect(page.getByText('التحويل بالسند متاح لطلب متجر واحد')).toBeVisible()
  await page.getByRole('radio', { name: 'الدفع عند الاستلام' }).check()
  await confirm(page).click()
  await expect(page.getByText('يجب الموافقة على الشروط')).toBeVisible()
  await accept(page)
  await confirm(page).dblclick()
  await expect(page).toHaveURL(paymentPage)
  await expectNewOrders(page, 2)

  await addToCart(page, 109)
  await openCheckout(page)
  await declareTransfer(page)
  await confirm(page).dblclick()
  await expect(page.getByText('تم إنشاء الطلب وإرسال سند الدفع للتاجر للمراجعة')).toBeVisible()
  await expect(page.getByRole('group', { name: 'سندات الدفع المرسلة' }).getByText('TX-7788')).toHaveCount(1)
  await expectNewOrders(page, 3)
})

test('however the answer gets lost, there is one order, and the customer is led to it', async ({ page, control }) => {
  await openCheckout(page)
  await accept(page)
  await control({ loseReply: { path: '/orders' } })
  await confirm(page).click()
  await expect(page).toHaveURL(paymentPage)
  await page.goBack()
  await expect(page).toHaveURL('/marketplace/cart')
  await expect(page.getByText('السلة فارغة')).toBeVisible()

  await addToCart(page, 109)
  await openCheckout(page)
  await accept(page)
  const carriedOut = new Promise(done => page.route('**/api/v1/orders', route => route.fetch().then(done)))
  await confirm(page).click()
  await carriedOut
  await page.reload()
  await expect(page).toHaveURL(paymentPage)
  await expectNewOrders(page, 2)
})

test('an order whose answer was lost is looked for before anybody transfers money, and the cart names it', async ({
  page,
}) => {
  await openCheckout(page)
  await accept(page)
  const ownOrders = '**/api/v1/orders/my*'
  await page.route('**/api/v1/orders', async route => {
    await route.fetch()
    await page.route(ownOrders, one => one.abort())
    await route.abort()
  })
  await confirm(page).click()
  await expect(page.getByRole('alert')).toContainText('انقطع الاتصال')
  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  await expect(page.getByText('لا تحوّل أي مبلغ حتى نتحقق من ذلك')).toBeVisible()
  await expect(page.getByLabel('رقم العملية أو المرجع')).toBeHidden()

  await page.goto('/marketplace/cart')
  await page.unroute(ownOrders)
  const retry = page.getByRole('button', { name: 'إعادة المحاولة' })
  const named = page.getByRole('heading', { name: /^أصبحت سلتك الطلب BR-9/ })
  await expect(named.or(retry)).toBeVisible()
  if (await retry.isVisible()) await retry.click()
  await expect(named).toBeVisible()
  await page.getByRole('link', { name: 'فتح الطلب' }).click()
  await expect(page).toHaveURL(paymentPage)
  await expect(page.getByText('الدفع نقدًا عند الاستلام من الفرع').first()).toBeVisible()
})

test('a price that changed is seen and accepted before it is paid', async ({ page, control }) => {
  await openCheckout(page)
  await accept(page)
  await expect(total(page)).toHaveText('21300 YER')
  await control({ listing: { id: 101, price: 19900 }, expireQuotes: {} })
  await confirm(page).click()
  await expect(page.getByText('تغير السعر من 15900 إلى 19900')).toBeVisible()
  await expect(total(page)).toHaveText('25300 YER')
  await expect(page).toHaveURL('/marketplace/checkout-preview')
  await confirm(page).click()
  await expect(page.getByText('راجع تغييرات السعر أو المخزون ووافق عليها')).toBeVisible()
  await page.getByLabel('راجعت تغيّر السعر').check()
  await confirm(page).click()
  await expect(page).toHaveURL(paymentPage)
  await expect(page.getByText('25300 YER').first()).toBeVisible()
})

test('what is missing of a transfer is marked, and the first of it has the focus', async ({ page }) => {
  await openCheckout(page)
  await accept(page)
  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  const [number, sender] = [page.getByLabel('رقم العملية أو المرجع'), page.getByLabel('اسم العميل المحوّل منه')]
  await sender.fill('')
  await confirm(page).click()
  await expect(number).toBeFocused()
  await expect(page.getByText('أرفق صورة سند الدفع أو ملف PDF')).toBeVisible()
  await page.keyboard.type('TX-٧٧')
  await confirm(page).click()
  await expect(sender).toBeFocused()
})

test('a receipt whose sum has changed since says so, and declares what was paid', async ({ page }) => {
  await openCheckout(page)
  await accept(page)
  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  await expect(total(page)).toHaveText('21300 YER')
  const proof = page.getByRole('group', { name: 'سند الدفع والتحويل' })
  await proof.getByLabel('رقم العملية أو المرجع').fill('TX-7788')
  const receipt = { name: 'سند.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
  await chooseFile(page.getByRole('button', { name: 'من الملفات' }), receipt)
  await page.getByRole('radio', { name: 'توصيل للعنوان' }).check()
  await expect(proof).toContainText('تغيّر المبلغ: حوّلت 21300 YER')
  await expect(proof).not.toContainText('إلى الحساب المختار')
  await confirm(page).click()
  await expect(page.getByRole('alert')).toContainText('حوّل الباقي وأرفق السندين معًا')

  const whole = (await total(page).textContent()) ?? ''
  await proof.getByRole('button', { name: /إزالة|حذف/ }).click()
  await chooseFile(page.getByRole('button', { name: 'من الملفات' }), { ...receipt, name: 'السندان.pdf' })
  await page.getByRole('radio', { name: 'استلام من الفرع' }).check()
  await expect(proof).toContainText(`حوّلت ${whole}، والمطلوب الآن 21300 YER`)
  await confirm(page).click()
  await expect(page).toHaveURL(paymentPage)
  await expect(page.getByRole('group', { name: 'سندات الدفع المرسلة' })).toContainText(whole)
})

test('whoever has paid and reloads before the proof is sent is asked for the proof, not for money', async ({
  page,
}) => {
  await openCheckout(page)
  await declareTransfer(page)
  const uploading = new Promise(done => page.route('**/api/v1/files', done))
  await confirm(page).click()
  await uploading
  await page.reload()
  await expect(page.getByText('تم إنشاء الطلب، لكن تعذر إرسال السند')).toBeVisible()
  await expect(page).toHaveURL(paymentPage)
  await page.reload()
  await expect(page.getByText('لا تحوّل المبلغ مرة أخرى')).toBeVisible()
  await expect(page.getByLabel('رقم مرجع العملية')).toHaveValue('TX-7788')
  await expect(page.getByText('حوّل المبلغ إلى')).toHaveCount(0)
})

test('whoever has paid when the server ends the session finds the transfer again', async ({ page, control }) => {
  await openCheckout(page)
  await declareTransfer(page)
  const upload = new Promise<() => void>(done =>
    page.route('**/api/v1/files', route => done(() => void route.continue())),
  )
  await confirm(page).click()
  const letGo = await upload
  await control({ endSession: { phone: `+967${people.customer}` } })
  letGo()
  await signIn(page, people.customer)
  await expect(page).toHaveURL(paymentPage)
  await expect(page.getByText('لا تحوّل المبلغ مرة أخرى')).toBeVisible()
  await expect(page.getByLabel('رقم مرجع العملية')).toHaveValue('TX-7788')
  await expect(page.getByText('حوّل المبلغ إلى')).toHaveCount(0)
})

test('on a weak line the price comes first and the accounts to transfer to follow; half a coupon waits for its end', async ({
  page,
}) => {
  const openRequests: (() => void)[] = []
  await page.route('**/checkout/merchant-payment-accounts*', route => {
    openRequests.push(() => void route.continue())
  })
  await openCheckout(page)
  await accept(page)
  await expect(confirm(page)).toBeEnabled()
  await page.getByRole('radio', { name: 'تحويل بنكي أو محفظة الآن' }).check()
  await expect(page.getByText('جاري تحميل حسابات المتجر')).toBeVisible()
  await page.getByLabel('كود الخصم').fill('WELC')
  await page.reload()
  await expect(page.getByText('جاري تحميل حسابات المتجر')).toBeVisible()
  await expect(page.getByLabel('كود الخصم')).toHaveValue('WELC')
  await page.getByLabel('كود الخصم').fill('')
  await accept(page)
  for (const letGo of openRequests) letGo()
  await expect(page.getByRole('radio', { name: /تحويل لحساب المتجر/ }).first()).toBeChecked()
  await expect(page.locator('bdi').getByText('1002200417', { exact: true })).toBeVisible()
})

test('whoever comes back from the bank confirms as soon as the price is there', async ({ page }) => {
  await page.clock.install()
  await openCheckout(page)
  await declareTransfer(page)
  const letGo = await holdRequests(page, '**/checkout/preview')
  await page.clock.fastForward(125_000)
  await expect(confirm(page)).toHaveAttribute('aria-busy', 'true')
  await page.waitForTimeout(1000)
  await confirm(page).evaluate(button => {
    const press = new MutationObserver(() => {
      if (button.ariaBusy) return
      press.disconnect()
      button.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
    })
    press.observe(button, { attributes: true })
  })
  letGo()
  await expect(page).toHaveURL(paymentPage)
})

test('a transfer for a cart that another tab has ordered in cash is not asked for again', async ({ page, context }) => {
  await openCheckout(page)
  await declareTransfer(page)
  const other = await context.newPage()
  await openCheckout(other)
  await accept(other)
  await confirm(other).click()
  await expect(other).toHaveURL(paymentPage)
  await confirm(page).click()
  await expect(page.getByText('لم يصلنا سند التحويل رقم TX-7788')).toBeVisible()
  await expect(page.getByRole('button', { name: 'الدفع من محفظة برنتوفا الآن' })).toHaveCount(0)
  await page.getByRole('link', { name: 'اختيار التحويل' }).click()
  await page.getByRole('group', { name: 'تحويل بنكي' }).getByRole('button', { name: 'اختيار' }).click()
  await expect(page).toHaveURL(other.url())
  await expect(page.getByLabel('رقم مرجع العملية')).toHaveValue('TX-7788')
})
