import type { Page } from '@playwright/test'
import { button } from '../controls'
import { csvRows, download, pdfPages } from '../downloads'
import { expect, people, signInAs, test } from '../market'
import { chooseFile, clickTheOnly, neverAnswer, sendAgain } from '../waiting'

type Listing = { title: string; sku: string; availableQuantity: number; reservedQuantity: number }
type Inventory = { summary: { totalOnHand: number }; recentMovements: unknown[] }

async function pickSpreadsheet(page: Page, label: string) {
  const rows = [
    'product_name,part_number,price_yer,stock_quantity',
    'سير مكيف,99364-20870,7500,14',
    'غطاء زيت,12180-55010,,3',
    ',77-1,900,كثير',
  ]
  await chooseFile(button(page, label), {
    name: 'parts.csv',
    mimeType: 'text/csv',
    buffer: Buffer.from(rows.join('\n')),
  })
}

test('a transfer whose reply is lost moves the parts once', async ({ page, api, control }) => {
  const listing = () => api<Listing>(people.storeOwner, 'GET /merchant/listings/101')
  const received = async () =>
    (await api<Inventory>(people.storeOwner, 'GET /merchant/inventory?branchId=112')).summary.totalOnHand
  const [before, heldThere] = [await listing(), await received()]
  await signInAs(page, people.storeOwner, '/merchant/inventory')
  await page.getByPlaceholder('اسم المنتج أو SKU').fill(before.sku)
  await clickTheOnly(page.getByRole('region', { name: 'المخزون', exact: true }).getByRole('button', { name: 'المزيد' }))
  await button(page, 'تحويل').click()
  await page.getByLabel('الكمية', { exact: true }).fill('9999')
  await button(page, 'تحويل').click()
  await expect(page.getByText('اختر الفرع الوجهة')).toBeVisible()
  await expect(page.getByText('الكمية غير كافية في الفرع المصدر')).toBeVisible()

  await page.getByLabel('الفرع المستلم').selectOption({ index: 1 })
  await page.getByLabel('الكمية', { exact: true }).fill('٢')
  // The browser repeats a broken request by itself, so more than one reply must be lost.
  await control({ loseReply: { path: '/merchant/organizations/11/inventory/transfer', times: 5 } })
  await button(page, 'تحويل').click()
  await expect(page.getByText('تم تحويل المخزون بنجاح')).toBeVisible()
  expect((await listing()).availableQuantity).toBe(before.availableQuantity - 2)
  expect(await received()).toBe(heldThere + 2)
})

test('parts sent to a branch where they are a draft are published there', async ({ page, api }) => {
  const send = { listingId: 101, toBranchId: 112, quantity: 1 }
  const { listingId } = await api(people.storeOwner, 'POST /merchant/organizations/11/inventory/transfer', send)
  await api(people.storeOwner, `PATCH /merchant/listings/${listingId}/status`, { status: 'DRAFT' })
  const { sku } = await api<Listing>(people.storeOwner, 'GET /merchant/listings/101')
  const { name } = await api<{ name: string }>(people.storeOwner, 'GET /organizations/11/branches/112')
  await signInAs(page, people.storeOwner, '/merchant/inventory')
  await page.getByPlaceholder('اسم المنتج أو SKU').fill(sku)
  await clickTheOnly(page.getByRole('region', { name: 'المخزون', exact: true }).getByRole('button', { name: 'المزيد' }))
  await button(page, 'تحويل').click()
  await page.getByLabel('الفرع المستلم').selectOption({ label: name })
  await page.getByLabel('الكمية', { exact: true }).fill('1')
  await button(page, 'تحويل').click()
  await expect(page.getByRole('dialog', { name: 'المنتج غير معروض للبيع' })).toContainText(`${name} «مسودة»`)
  await button(page, 'نشر المنتج').click()
  await expect(page.getByText('تم نشر المنتج')).toBeVisible()
  expect(await api(people.storeOwner, `GET /merchant/listings/${listingId}`)).toMatchObject({ status: 'ACTIVE' })
})

test('a branch manager sends parts to a branch that is not theirs, over a line that is dead for a while', async ({
  page,
  api,
}) => {
  const held = async (branch: string) =>
    (await api<Inventory>(people.storeOwner, `GET /merchant/inventory?branchId=${branch}`)).summary.totalOnHand
  await signInAs(page, people.branchManager, '/merchant/inventory')
  const stock = page.getByRole('region', { name: 'المخزون', exact: true })
  await expect(page.getByLabel('الفرع', { exact: true }).locator('option', { hasText: 'فرع' })).toHaveCount(1)
  await stock.getByRole('button', { name: 'المزيد' }).first().click()
  await button(page, 'تحويل').click()
  const receiver = page.getByLabel('الفرع المستلم')
  await expect(receiver.locator('option', { hasText: 'فرع' })).not.toHaveCount(0)
  await receiver.selectOption({ label: 'الفرع الرئيسي' })
  await page.getByLabel('الكمية', { exact: true }).fill('١')
  const before = await held('111')
  await page.route('**/inventory/transfer', route => route.abort())
  await button(page, 'تحويل').click()
  await expect(page.getByText('لم يصل تأكيد الحفظ بعد')).toBeVisible()
  expect(await held('111')).toBe(before)
  await page.unroute('**/inventory/transfer')
  await sendAgain(page)
  await expect(page.getByText('تم تحويل المخزون بنجاح')).toBeVisible()
  expect(await held('111')).toBe(before + 1)
})

test('a stocktake sets the counted quantity and is listed with its note and who counted', async ({ page, api }) => {
  const { sku, availableQuantity: held } = await api<Listing>(people.storeOwner, 'GET /merchant/listings/101')
  await signInAs(page, people.storeOwner, '/merchant/inventory')
  await page.getByRole('tab', { name: 'الجرد' }).click()
  await button(page, 'بدء جرد جديد').click()
  await page.getByPlaceholder('اسم المنتج أو SKU').fill(sku)
  await clickTheOnly(page.getByRole('region', { name: 'المنتجات' }).getByRole('button'))
  await expect(page.getByLabel('الكمية الفعلية بعد الجرد')).toHaveValue(String(held))
  await page.getByLabel('الكمية الفعلية بعد الجرد').fill(String(held + 3))
  await page.getByLabel('ملاحظة الجرد').fill('كرتون خلف الرف')
  await button(page, 'اعتماد').click()

  const records = page.getByRole('region', { name: 'عمليات الجرد' })
  await expect(records).toContainText(new RegExp(`${held}.*${held + 3}.*\\+3.*عبدالله محمد النهاري.*كرتون خلف الرف`))
  expect((await api<Listing>(people.storeOwner, 'GET /merchant/listings/101')).availableQuantity).toBe(held + 3)
})

test('the CSV and the PDF hold the movements of the chosen branch', async ({ page, api }) => {
  const { recentMovements } = await api<Inventory>(people.storeOwner, 'GET /merchant/inventory?branchId=112')
  const { name } = await api<{ name: string }>(people.storeOwner, 'GET /organizations/11/branches/112')
  await signInAs(page, people.storeOwner, '/merchant/inventory')
  await page.getByRole('tab', { name: 'الحركات' }).click()
  await page.getByLabel('الفرع', { exact: true }).selectOption({ label: name })
  await expect(page.getByRole('region', { name: 'سجل الحركات' })).toContainText(name)

  const [titles, ...rows] = csvRows((await download(button(page, 'تصدير CSV'))).bytes)
  expect(titles).toHaveLength(13)
  expect(rows.map(row => row[4])).toEqual(recentMovements.map(() => name))
  expect(rows[0]?.[11]).toMatch(/^\d{4}-\d\d-\d\d$/)
  expect([rows[0]?.[1], rows.at(-1)?.[1]]).toEqual(['إضافة كمية', expect.stringContaining('بيع')])

  const pdf = await download(button(page, 'تصدير PDF'))
  expect(pdf.name).toMatch(/^inventory_movements_\d{8}_\d{4}\.pdf$/)
  const text = (await pdfPages(pdf.bytes)).join(' ')
  expect(text).toContain(name)
  expect(text).toContain(`عدد الحركات: ${rows.length}`)
  expect(text).toMatch(/الفترة: [\d-]+ إلى/)
})

test('an employee who may only look sees their branch, and no button that writes', async ({ page }) => {
  await signInAs(page, people.viewer, '/merchant/inventory')
  await expect(page.getByText('عرض فقط — لا توجد صلاحية لتعديل هذا المخزون')).toBeVisible()
  await expect(page.getByLabel('الفرع', { exact: true }).locator('option', { hasText: 'فرع' })).toHaveCount(1)
  await expect(page.getByRole('button', { name: /إضافة كمية|تصدير/ })).toHaveCount(0)
})

test('an import names its bad rows and lists the good one', async ({ page }) => {
  await signInAs(page, people.storeOwner, '/merchant/listings/create')
  await page.getByRole('tab', { name: 'استيراد Excel' }).click()
  await page.getByLabel('الفرع *').selectOption({ index: 1 })
  await pickSpreadsheet(page, 'رفع ملف Excel')
  await button(page, 'قراءة الملف وعرض المعاينة').click()
  for (const text of ['به أخطاء: 2', 'السعر غير صحيح', 'اسم المنتج مفقود، الكمية غير صحيحة'])
    await expect(page.getByText(text)).toBeVisible()

  await page.getByLabel('الفرع *').selectOption({ index: 2 })
  await expect(page.getByText('به أخطاء: 2')).toBeHidden()
  await button(page, 'قراءة الملف وعرض المعاينة').click()
  await button(page, 'استيراد 1 منتجًا صالحًا').click()
  await expect(page.getByText('تم استيراد 1 منتج بنجاح، وتم تجاهل 2 صف غير صالح أو مكرر')).toBeVisible()
  await expect(page).toHaveURL('/merchant/listings')
})

test('an import that ran before a reload says so, and one that did not can be dropped', async ({ page }) => {
  const importFile = async () => {
    await page.getByRole('tab', { name: 'استيراد Excel' }).click()
    await page.getByLabel('الفرع *').selectOption({ index: 1 })
    await pickSpreadsheet(page, 'رفع ملف Excel')
    await button(page, 'قراءة الملف وعرض المعاينة').click()
    await expect(button(page, 'استيراد 1 منتجًا صالحًا')).toBeVisible()
  }
  await signInAs(page, people.storeOwner, '/merchant/listings/create')
  await importFile()
  await page.reload()
  await page.getByRole('tab', { name: 'استيراد Excel' }).click()
  await expect(page.getByText('آخر ملف قرأته لم يُستورد بعد')).toBeVisible()
  await button(page, 'تجاهله').click()
  await expect(page.getByText('آخر ملف قرأته لم يُستورد بعد')).toBeHidden()

  await importFile()
  const { isThere } = await neverAnswer(page, '**/product-imports/jobs/*/confirm')
  await button(page, 'استيراد 1 منتجًا صالحًا').click()
  await isThere
  await page.reload()
  await expect(page.getByText('تم استيراد 1 منتج بنجاح')).toBeVisible()
  await expect(page).toHaveURL('/merchant/listings')
})

test('a warehouse confirms the good rows, and sees that they are there when the whole file comes again', async ({
  page,
}) => {
  await signInAs(page, people.warehouse, '/product-imports')
  await page.getByRole('combobox', { name: 'رقم الفرع' }).selectOption({ index: 1 })
  const upload = async () => {
    await pickSpreadsheet(page, 'اختيار ملف Excel')
    await button(page, 'رفع وقراءة').click()
    const errors = page.getByRole('dialog', { name: 'أخطاء الملف' })
    await expect(errors).toContainText(/السعر غير صحيح.*الكمية غير صحيحة/)
    await button(errors, 'إغلاق').click()
    await button(page, 'تأكيد الاستيراد').click()
  }
  const question = page.getByRole('dialog', { name: 'تأكيد الاستيراد' })
  await upload()
  await expect(question).toContainText(/إلى المستودع: 1 منتج.*سير مكيف.*7,500 ريال/)
  await button(question, 'استيراد').click()
  await expect(page.getByText('تم التأكيد. المستورد: 1')).toBeVisible()
  await upload()
  await expect(question).toContainText('موجود في هذا الفرع من قبل: 1 منتج')
})

test('2,000 listings keep the stock page and the stocktake sheet light', async ({ page, control }) => {
  await control({ longLists: {} })
  await signInAs(page, people.storeOwner, '/merchant/inventory')
  await expect(button(page, 'إضافة كمية').first()).toBeVisible()
  expect(await page.locator('*').count()).toBeLessThan(3000)
  await page.getByRole('tab', { name: 'الجرد' }).click()
  // Of a busy store the server sends only the latest movements, and the stocktakes among them.
  await expect(page.getByLabel('أرقام الجرد')).toContainText(/إجمالي عمليات الجرد منذ \d\d-\d\d-\d{4}/)
  await button(page, 'بدء جرد جديد').click()
  await expect(page.getByRole('region', { name: 'المنتجات' }).getByRole('button').first()).toBeVisible()
  expect(await page.locator('*').count()).toBeLessThan(3000)
})
