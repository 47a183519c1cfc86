import type { Page } from '@playwright/test'
import { button, pressIfThere } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { neverAnswer } from '../waiting'

const title = 'مضخة ماء يابانية'
type Listing = { id: number; title: string; status: string; availableQuantity: number; reservedQuantity: number }

const choose = (page: Page, field: string, label: string) => page.getByLabel(field).selectOption({ label })

async function fillNewListing(page: Page) {
  await signInAs(page, people.storeOwner, '/merchant/listings/create')
  await page.getByLabel('اسم المنتج').fill(title)
  await page.getByLabel('الفئة').selectOption({ index: 2 })
  await page.getByLabel('الفرع *').selectOption({ index: 1 })
  await page.getByLabel('السعر (ر.ي)').fill('١٢٥٠٠')
  await page.getByLabel('الكمية المتوفرة').fill('9')
  const buffer = await page.screenshot()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'من المعرض' }).click()
  await (await chooser).setFiles({ name: 'pump.png', mimeType: 'image/png', buffer })
  await expect(page.getByText('تم اختيار صورة رئيسية واحدة')).toBeVisible()
}

test('a part is listed with a picture and two cars, a customer finds that it fits and buys it, and the stock falls', async ({
  page,
  asPerson,
  api,
  control,
}) => {
  test.slow()
  await control({ selfWalking: { on: false } })
  await fillNewListing(page)
  await page.getByRole('button', { name: 'إضافة توافق مع سيارة' }).click()
  await choose(page, 'الشركة', 'تويوتا')
  for (const model of ['هايلكس', 'كورولا']) {
    await choose(page, 'الموديل', model)
    await choose(page, 'من سنة', '2010')
    await page.getByRole('button', { name: 'إضافة سيارة متوافقة' }).click()
  }
  await expect(page.getByRole('button', { name: /^إزالة تويوتا/ })).toHaveCount(2)
  await page.getByRole('button', { name: 'إرسال للنشر' }).click()
  await expect(page.getByRole('link', { name: `المنتج ${title} - منشور الآن` })).toBeVisible()

  const customer = await asPerson(people.customer, `/marketplace/search?q=${title}`)
  await customer.getByRole('link', { name: title }).first().click()
  await expect(customer.getByText('متوافقة مع سيارتك').first()).toBeVisible()
  await expect(customer.locator('img[src^="blob:"]').first()).toBeVisible()

  // The merchant's form stands open while the part is sold and handed over.
  const [{ id }] = await api<[Listing]>(people.storeOwner, 'GET /merchant/listings')
  await page.goto(`/merchant/listings/${id}/edit`)
  await expect(page.getByLabel('الكمية المتوفرة')).toHaveValue('9')

  for (const line of (await api<{ items: { id: number }[] }>(people.customer, 'GET /cart')).items)
    await api(people.customer, `DELETE /cart/items/${line.id}`)
  const added = customer.waitForResponse('**/cart/items')
  await customer.getByRole('button', { name: 'إضافة للسلة' }).click()
  await added
  await customer.goto('/marketplace/cart')
  await customer.getByRole('button', { name: 'إتمام الطلب' }).click()
  await customer.getByLabel('أوافق على شروط الشراء').check()
  await customer.getByRole('button', { name: /^تأكيد الطلب/ }).click()
  await expect(customer).toHaveURL(/payment-result\/\d+$/)
  await control({ order: { id: customer.url().split('/').at(-1), to: 'DELIVERED' } })

  await page.getByLabel('السعر (ر.ي)').fill('13000')
  await page.getByRole('button', { name: 'حذف التوافق' }).first().click()
  await page.getByRole('button', { name: 'حفظ جميع التعديلات' }).click()
  await expect(page).toHaveURL(`/merchant/listings/${id}/details`)
  for (const text of ['13000 YER', '8 قطع', 'تويوتا كورولا 2010'])
    await expect(page.getByText(text, { exact: true })).toBeVisible()
})

test("a store's picture joins those of the shared product, also while its only competitor is on holiday", async ({
  page,
  api,
  control,
}) => {
  const [own, rivals] = ['/merchant/listings/122', '/merchant/listings/123'] as const
  const pictures = async () => {
    const { media } = await api<{ media: { mediaUrl: string }[] }>(people.basicStore, `GET ${rivals}`)
    return media.map(one => one.mediaUrl)
  }
  const before = await pictures()
  await api(people.basicStore, `PATCH ${rivals}/status`, { status: 'PAUSED' })

  await signInAs(page, people.storeOwner, `${own}/edit`)
  const buffer = await page.screenshot()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'اختيار من المعرض' }).click()
  await (await chooser).setFiles({ name: 'pads.png', mimeType: 'image/png', buffer })
  await expect(page.getByText('تم اختيار الصورة وستُرفع عند الحفظ')).toBeVisible()
  await control({ fail: { path: '/catalog/products/*/media', method: 'POST', status: 400, times: 2 } })
  await button(page, 'حفظ جميع التعديلات').click()
  await expect(page.getByText('الصورة الجديدة تحتاج إعادة رفع فقط')).toBeVisible()
  // It waits in the form for the next try.
  await page.getByRole('link', { name: 'تعديل' }).first().click()
  await expect(page.getByText('صورة جديدة', { exact: true })).toBeVisible()
  await button(page, 'حفظ جميع التعديلات').click()
  await expect(page.getByText('أضيفت صورتك إلى صور المنتج')).toBeVisible()
  expect(before).not.toEqual([])
  expect(await pictures()).toEqual([...before, expect.any(String)])
})

const made = (listings: Listing[]) => listings.filter(one => one.title.startsWith(title))

test('a publication whose page was lost is found when the form opens again, goes on and makes one listing', async ({
  page,
  api,
}) => {
  test.slow()
  const listings = async () => made(await api<Listing[]>(people.storeOwner, 'GET /merchant/listings'))
  await fillNewListing(page)
  const { isThere } = await neverAnswer(page, '**/api/v1/merchant/listings')
  await button(page, 'إرسال للنشر').click()
  await isThere
  await page.reload()
  await expect(page).toHaveURL('/merchant/listings')
  expect(await listings()).toMatchObject([{ title, status: 'ACTIVE', availableQuantity: 9 }])

  await page.getByRole('link', { name: 'إضافة منتج' }).click()
  await expect(page.getByLabel('اسم المنتج')).toHaveValue('')
})

test('a publication that nobody waits for does not put back on sale what was paused since', async ({ page, api }) => {
  test.slow()
  const statuses = '**/merchant/listings/*/status'
  await fillNewListing(page)
  await page.route(statuses, route => route.abort())
  await button(page, 'إرسال للنشر').click()
  await button(page, 'الخروج دون انتظار').click()
  await page.unroute(statuses)
  const [draft] = made(await api<Listing[]>(people.storeOwner, 'GET /merchant/listings'))
  await api(people.storeOwner, `PATCH /merchant/listings/${draft?.id}/status`, { status: 'PAUSED' })

  await page.goto('/merchant/listings/create')
  await expect(page.getByText('وتغيّرت حالته بعد ذلك')).toBeVisible()
  expect(made(await api<Listing[]>(people.storeOwner, 'GET /merchant/listings'))).toMatchObject([{ status: 'PAUSED' }])
})

test('whoever left a publication unanswered and corrected its price in the list comes to an empty form for the next product', async ({
  page,
  api,
}) => {
  test.slow()
  const listings = async () => made(await api<Listing[]>(people.storeOwner, 'GET /merchant/listings'))
  await fillNewListing(page)
  const path = '**/api/v1/merchant/listings'
  await page.route(path, async route => {
    if (route.request().method() === 'POST') await route.fetch()
    await route.abort()
  })
  await button(page, 'إرسال للنشر').click()
  await button(page, 'الخروج دون انتظار').click()
  await api(people.storeOwner, `PATCH /merchant/listings/${(await listings())[0]?.id}`, { unitPrice: 95_000 })
  await page.unroute(path)
  await page.goto('/merchant/listings')
  await page.getByRole('link', { name: 'إضافة منتج' }).click()
  await expect(page.getByText('تم حفظ المنتج كمسودة')).toBeVisible()
  await expect(page.getByLabel('اسم المنتج')).toHaveValue('')
  await expect(page.getByText('لم تُحفظ بعد')).toBeHidden()
  expect(await listings()).toMatchObject([{ status: 'DRAFT', unitPrice: 95_000 }])
})

test('a part that is added by its code does not get the price and stock of one that was left unsaved', async ({
  page,
}) => {
  const name = page.getByLabel('اسم المنتج')
  const price = page.getByLabel('السعر (ر.ي)')
  async function add(code: string) {
    await page.goto('/merchant/listings')
    await button(page, 'بحث بالباركود').click()
    await page.getByLabel('أدخل الباركود أو رقم القطعة').fill(code)
    await page.keyboard.press('Enter')
  }
  await signInAs(page, people.storeOwner, '/merchant/listings')
  await add('BR-904')
  await expect(name).toHaveValue(/^فلتر هواء/)
  await price.fill('12500')
  await page.getByLabel('الكمية المتوفرة').fill('9')
  await add('BR-904')
  await expect(name).toHaveValue(/^فلتر هواء/)
  await expect(price).toHaveValue('12500')
  await add('BR-921')
  await expect(name).toHaveValue(/^كيبل/)
  await expect(price).toHaveValue('')
  await expect(page.getByLabel('الكمية المتوفرة')).toHaveValue('')
})

test('cars that follow an edit and never arrive wait in the form for whoever left', async ({ page, api }) => {
  const cars = '/catalog/merchant/listings/101/compatibilities'
  const stored = async () => (await api<unknown[]>(people.storeOwner, `GET ${cars}`)).length
  const before = await stored()
  await signInAs(page, people.storeOwner, '/merchant/listings/101/edit')
  await page.getByLabel('اسم المنتج').fill('فحمات فرامل أمامية')
  await page.getByRole('button', { name: 'حذف التوافق' }).first().click()
  await page.route(`**${cars}/replace`, route => route.abort())
  await button(page, 'حفظ جميع التعديلات').click()
  await button(page, 'الخروج دون انتظار').click()
  await page.unroute(`**${cars}/replace`)
  await page.goto('/merchant/listings/101/edit')
  await expect(page.getByText('لم يكتمل حفظ توافق السيارات')).toBeVisible()
  await expect(page.getByText('تغييرات التوافق جاهزة للحفظ')).toBeVisible()
  expect(await stored()).toBe(before)
  await button(page, 'حفظ جميع التعديلات').click()
  await expect(page).toHaveURL('/merchant/listings/101/details')
  expect(await stored()).toBe(before - 1)
})

test('the car that is being changed is still meant when a colleague takes another from the list', async ({
  page,
  api,
}) => {
  const path = '/catalog/merchant/listings/101/compatibilities'
  const [, ...items] = await api<object[]>(people.storeOwner, `GET ${path}`)
  await page.clock.install()
  await signInAs(page, people.storeOwner, '/merchant/listings/101/edit')
  await button(page, 'تعديل التوافق').nth(1).click()
  await choose(page, 'إلى سنة', '2022')
  await api(people.storeOwner, `POST ${path}/replace`, { items })
  await page.clock.fastForward(70_000)
  await expect(page.getByText('التوافق الحالي (1)')).toBeVisible()
  await button(page, 'تحديث هذا التوافق').click()
  await expect(page.getByText('التوافق الحالي (1)')).toBeVisible()
  await expect(page.getByText('2019 - 2022')).toBeVisible()
})

test('a mistyped price does not stay on sale, and the price and stock that others change meanwhile do', async ({
  page,
  api,
  control,
}) => {
  test.slow()
  const listing = '/merchant/listings/101'
  const stored = () => api(people.storeOwner, `GET ${listing}`)
  const price = page.getByLabel('السعر (ر.ي)')
  const save = button(page, 'حفظ جميع التعديلات')
  await api(people.storeOwner, `PATCH ${listing}`, { salePrice: null })
  await signInAs(page, people.storeOwner, `${listing}/edit`)
  await control({ failAfterWrite: { path: listing, method: 'PATCH', status: 504 } })
  await price.fill('٧٧٧٧٧')
  await save.click()
  await expect(page).toHaveURL(`${listing}/details`)
  await page.goto(`${listing}/edit`)
  await expect(price).toHaveValue('77777')
  await price.fill('18000')
  await save.click()
  await expect(page).toHaveURL(`${listing}/details`)
  expect(await stored()).toMatchObject({ unitPrice: 18_000 })

  // The line is dead when the name is sent; a colleague and a customer are quicker.
  await page.goto(`${listing}/edit`)
  await page.getByLabel('اسم المنتج').fill('فحمات فرامل أمامية')
  await page.route(`**/api/v1${listing}`, route =>
    route.request().method() === 'PATCH' ? route.abort() : route.continue(),
  )
  await save.click()
  await expect(button(page, 'تأكيد الحفظ الآن')).toBeVisible()
  await api(people.storeOwner, `PATCH ${listing}`, { unitPrice: 17_500, availableQuantity: 21 })
  await page.unroute(`**/api/v1${listing}`)
  await pressIfThere(button(page, 'تأكيد الحفظ الآن'))
  await expect(page).toHaveURL(`${listing}/details`)
  expect(await stored()).toMatchObject({ title: 'فحمات فرامل أمامية', unitPrice: 17_500, availableQuantity: 21 })
})

test('a stock that was typed before a reload does not bring back what was sold since', async ({ page, api }) => {
  const listing = '/merchant/listings/101'
  const stored = async () => (await api<Listing>(people.storeOwner, `GET ${listing}`)).availableQuantity
  const before = await stored()
  const quantity = page.getByLabel('الكمية المتوفرة')
  const save = button(page, 'حفظ جميع التعديلات')
  await signInAs(page, people.storeOwner, `${listing}/edit`)
  await quantity.fill(String(before + 3))
  await expect(quantity).toHaveValue(String(before + 3))
  await api(people.storeOwner, `PATCH ${listing}`, { availableQuantity: before - 2 })
  await page.reload()
  await save.click()
  await expect(page.getByText(`وأصبحت ${before - 2}`)).toBeVisible()
  expect(await stored()).toBe(before - 2)
  await quantity.fill(String(before + 1))
  await save.click()
  await expect(page).toHaveURL(`${listing}/details`)
  expect(await stored()).toBe(before + 1)
})

/** The server needs its time for 2,000 rows and shares the machine with the other journeys. */
const longList = { timeout: 45_000 }

test('a long list stays light, only what the search shows is deleted, and a viewer has no buttons', async ({
  page,
  control,
  asPerson,
}) => {
  test.slow()
  await control({ longLists: {} })
  await signInAs(page, people.storeOwner, '/merchant/listings')
  await expect(page.getByRole('link', { name: /^المنتج / }).first()).toBeVisible(longList)
  expect(await page.locator('*').count()).toBeLessThan(3000)
  await page.getByRole('button', { name: /^مسودة/ }).click()
  await page.getByTitle('يحذف المنتجات الظاهرة فقط').getByRole('button').click()
  await page.getByRole('button', { name: /^حذف حسب الفلترة \(\d\)/ }).click()
  await page.getByRole('button', { name: 'حذف حسب الفلترة', exact: true }).click()
  await expect(page.getByText('لا توجد منتجات مطابقة')).toBeVisible()
  await expect(page.getByRole('button', { name: /^منشور \(\d{4}\)/ })).toBeVisible()

  const viewer = await asPerson(people.viewer, '/merchant/listings')
  await expect(viewer.getByRole('link', { name: /^المنتج / }).first()).toBeVisible(longList)
  await expect(viewer.getByRole('main').getByText(/^(تعديل|إضافة منتج|حذف)/)).toHaveCount(0)
})

test('quick typing in a long list loses no letter, and the cards below the screen follow', async ({
  page,
  control,
}) => {
  test.slow()
  await control({ longLists: {} })
  await signInAs(page, people.storeOwner, '/merchant/listings')
  const cards = page.getByRole('link', { name: /^المنتج / })
  await expect(cards.nth(4)).toBeAttached(longList)
  await expect(cards.nth(4)).not.toBeInViewport()
  const search = page.getByRole('searchbox')

  await search.pressSequentially('فلتر زيت')
  await expect(search).toHaveValue('فلتر زيت')
  await expect(cards.and(page.getByRole('link', { name: /^(?!.*فلتر)/ }))).toHaveCount(0)
  await expect(cards.nth(4)).toHaveAccessibleName(/فلتر.*زيت/)

  await page.getByRole('button', { name: 'مسح الفلاتر' }).click()
  await expect(search).toHaveValue('')
})

test('a raised price does not hide behind the offer, and a part without delivery says so', async ({ page, api }) => {
  const path = '/merchant/listings/101'
  await api(people.storeOwner, `PATCH ${path}`, { unitPrice: 4000, salePrice: 3000, supportsDelivery: false })
  await api(people.storeOwner, 'PATCH /organizations/11/branches/111', { supportsDelivery: false })
  await signInAs(page, people.storeOwner, `${path}/edit`)
  await page.getByLabel('السعر (ر.ي) *').fill('5000')
  await button(page, 'حفظ جميع التعديلات').click()
  const question = page.getByRole('dialog', { name: 'سعر العرض باقٍ' })
  await expect(question).toContainText('3,000 ريال')
  await button(question, 'رجوع').click()
  await button(page, 'إنهاء العرض').click()
  await button(page, 'إضافة التوصيل').click()
  await expect(page.getByText('هذا الفرع لا يدعم التوصيل')).toBeVisible()
  await button(page, 'حفظ جميع التعديلات').click()
  await expect(page.getByText('تم حفظ جميع التعديلات')).toBeVisible()
  const saved = { unitPrice: 5000, salePrice: null, supportsDelivery: true }
  expect(await api(people.storeOwner, `GET ${path}`)).toMatchObject(saved)
})
