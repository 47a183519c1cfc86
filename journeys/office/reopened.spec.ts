import type { Locator, Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'
import { button, labelled, openTab } from '../controls'
import { expect, people, signInAs, tapMap, test, wide } from '../market'
import { clickTheOnly, neverAnswer } from '../waiting'

interface Story {
  address: string
  /** Opens the form of a new record; gives its button. */
  open: (page: Page) => Promise<Locator>
  fill: (page: Page) => Promise<unknown>
  path: string
  /** Where the server lists it, if not at the same path. */
  list?: string
  done: string
  isIt: (row: JsonMap) => boolean
}

const pdf = { name: 'سند.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4 1') }

const stories: Record<string, Story> = {
  'a merchant with papers': {
    address: '/admin/users',
    async open(page) {
      await button(page, 'إضافة مستخدم').click()
      return button(page, 'حفظ')
    },
    async fill(page) {
      await page.getByLabel('نوع الحساب').selectOption({ label: 'تاجر + اشتراك' })
      await page.getByLabel('رقم الجوال').fill('٧٧٠٥٥٥١٢٣')
      await page.getByLabel('الاسم الكامل').fill('إبراهيم الدبعي')
      await page.getByLabel('اسم المتجر / الورشة').fill('قطع الدبعي')
      await page.getByLabel('الباقة (اختيارية)').selectOption({ index: 1 })
      const [chooser] = await Promise.all([
        page.waitForEvent('filechooser'),
        button(page, 'إرفاق سند دفع جديد (اختياري)').click(),
      ])
      await chooser.setFiles(pdf)
      await expect(page.getByText(pdf.name).first()).toBeVisible()
    },
    path: '/admin/users',
    done: 'تمت إضافة المستخدم بنجاح',
    isIt: row => String(row.phone).endsWith('770555123'),
  },
  'a settlement': {
    address: '/admin/payments-bank-accounts',
    async open(page) {
      await openTab(page, 'الأرباح')
      await button(page, 'تسوية').first().click()
      return button(page, 'إنشاء التسوية')
    },
    fill: page => page.getByLabel('ملاحظة').fill('دفعة الشتاء'),
    path: '/finance/settlements',
    done: 'تم إنشاء طلب التسوية',
    isIt: row => JSON.stringify(row).includes('دفعة الشتاء'),
  },
  "a store's account": {
    address: '/admin/payments-bank-accounts',
    async open(page) {
      await openTab(page, 'الحسابات')
      await button(page, 'إضافة حساب').click()
      return button(page, 'حفظ الحساب')
    },
    async fill(page) {
      await page.getByLabel('نطاق الحساب').selectOption({ label: 'حساب تاجر/ورشة للتسويات فقط' })
      await page.getByLabel('المتجر / الورشة / المستودع').selectOption({ index: 2 })
      await page.getByLabel('اسم صاحب الحساب / المحفظة').fill('الدبعي')
      await page.getByRole('textbox', { name: /رقم/ }).first().fill('٣٠٠٤٤٥٥')
    },
    path: '/bank-accounts',
    list: '/admin/bank-accounts',
    done: 'تم إضافة حساب الدفع',
    isIt: row => JSON.stringify(row).includes('3004455'),
  },
  'a city, whose fee follows': {
    address: '/admin/locations',
    async open(page) {
      await openTab(page, 'المدن')
      await button(page, 'إضافة مدينة').click()
      return button(page, 'حفظ')
    },
    async fill(page) {
      await page.getByRole('dialog').getByLabel('المحافظة').selectOption({ index: 2 })
      await page.getByLabel('اسم المدينة بالعربية').fill('الحسوة')
      await page.getByLabel('رسوم التوصيل الافتراضية').fill('١٥٠٠')
    },
    path: '/locations/admin/cities',
    done: 'تم تنفيذ العملية بنجاح',
    isIt: row => JSON.stringify(row).includes('الحسوة') && JSON.stringify(row).includes('1500'),
  },
  'an area': {
    address: '/admin/locations',
    async open(page) {
      await openTab(page, 'الفروع')
      await button(page, 'إضافة فرع/حي').click()
      return button(page, 'حفظ')
    },
    async fill(page) {
      for (const parent of ['المحافظة', 'المدينة', 'المديرية'])
        await labelled(page.getByRole('dialog'), parent).selectOption({ index: 1 })
      await page.getByLabel('اسم الفرع/الحي بالعربية').fill('حي الدبعي')
    },
    path: '/locations/admin/districts/*/areas',
    list: '/locations/areas',
    done: 'تم تنفيذ العملية بنجاح',
    isIt: row => row.nameAr === 'حي الدبعي',
  },
  'a model': {
    address: '/admin/vehicle-catalog',
    async open(page) {
      await openTab(page, 'الموديلات')
      await button(page, 'إضافة موديل').click()
      return button(page, 'حفظ')
    },
    fill: page => page.getByLabel('اسم الموديل بالعربية').fill('سوبرا'),
    path: '/admin/vehicle-catalog/models',
    list: '/admin/vehicle-catalog',
    done: 'تمت إضافة الموديل.',
    isIt: row => row.nameAr === 'سوبرا',
  },
  'a store': {
    address: '/admin/stores',
    async open(page) {
      await button(page, 'إضافة متجر').click()
      return button(page, 'حفظ')
    },
    async fill(page) {
      await page.getByLabel('بحث باسم التاجر').fill(people.customer)
      await expect(page.getByLabel('اختر مالك الحساب').locator('option')).toHaveCount(2)
      await page.getByLabel('اختر مالك الحساب').selectOption({ index: 1 })
      await page.getByLabel('اسم المتجر / الورشة').fill('قطع الدبعي')
      await page.getByLabel('رقم التواصل').fill('٧٧٧٠٠٠٩٩٩')
      await chooseSite(page)
    },
    path: '/admin/stores',
    done: 'ما زال «قطع الدبعي» يحتاج إلى: الاشتراك، طلب اعتماد يرسله مالكه من حسابه.',
    isIt: row => row.displayName === 'قطع الدبعي',
  },
  'a branch of a store': {
    address: '/admin/stores',
    async open(page) {
      await page.getByRole('searchbox').fill('متجر النور')
      await clickTheOnly(button(page, 'فرع'))
      return button(page, 'إضافة الفرع')
    },
    async fill(page) {
      await page.getByLabel('اسم الفرع').fill('فرع الدبعي')
      await page.getByLabel('هاتف الفرع').fill('٧٧٧٠٠٠٩٩٩')
      await chooseSite(page)
    },
    path: '/admin/stores/*/branches',
    list: '/admin/stores',
    done: 'تمت العملية بنجاح',
    isIt: row => JSON.stringify(row.branches).split('"فرع الدبعي"').length === 3,
  },
}

async function chooseSite(page: Page) {
  for (const level of ['المحافظة', 'المدينة', 'المديرية']) await page.getByLabel(level).selectOption({ index: 1 })
  await button(page, 'تحديد الموقع على الخريطة').click()
  await tapMap(page, 150, 200)
  await expect(page.getByRole('dialog').last()).toContainText('صنعاء')
  await button(page, 'تأكيد الموقع').click()
}

/** The rows of a list, or of the level that a catalogue names. */
const rowsIn = (answer: JsonMap[] | { models: JsonMap[] }) => (Array.isArray(answer) ? answer : answer.models)

for (const [name, { address, open, fill, path, list = path, done, isIt }] of Object.entries(stories))
  test(`${name} whose answer was lost before a reload is found, not made again`, async ({ page, api }) => {
    test.slow()
    await page.setViewportSize(wide.viewport)
    await signInAs(page, people.administrator, address)
    const save = await open(page)
    await fill(page)
    const { isThere } = await neverAnswer(page, `**${path}`)
    await save.click()
    await isThere
    await page.reload()
    await open(page)
    await expect(page.getByText(done)).toBeVisible()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    expect(rowsIn(await api<JsonMap[]>(people.administrator, `GET ${list as '/'}`)).filter(isIt)).toHaveLength(1)
  })

test('a settlement that nobody waited for is found when its form opens again, and an equal one is a second', async ({
  page,
  api,
  control,
}) => {
  test.slow()
  const { address, open, fill, done, isIt } = stories['a settlement'] as Story
  const made = async () => (await api<JsonMap[]>(people.administrator, 'GET /finance/settlements')).filter(isIt)
  await page.setViewportSize(wide.viewport)
  await signInAs(page, people.administrator, address)
  const save = await open(page)
  await fill(page)
  await page.getByLabel('المبلغ').fill('٦٠٠٠٠')
  // From the writing on, nothing can be read until they have left.
  let isSent = false
  await page.route(/\/finance\/settlements(\?|$)/, route => {
    if (isSent) return route.abort()
    isSent = route.request().method() === 'POST'
    return route.fallback()
  })
  await control({ failAfterWrite: { path: '/finance/settlements', method: 'POST', status: 504 } })
  await save.click()
  await button(page, 'الخروج دون انتظار').click()
  await open(page)
  await page.unrouteAll()
  await expect(page.getByText(done)).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await made()).toHaveLength(1)

  await open(page)
  await fill(page)
  await page.getByLabel('المبلغ').fill('٦٠٠٠٠')
  await save.click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await made()).toHaveLength(2)
})

test('whoever leaves an unanswered edit does not write over the number that a colleague then gives the account', async ({
  page,
  api,
  control,
}) => {
  const accounts = async () => await api<JsonMap[]>(people.administrator, 'GET /admin/bank-accounts')
  await page.setViewportSize(wide.viewport)
  await signInAs(page, people.administrator, '/admin/payments-bank-accounts')
  await openTab(page, 'الحسابات')
  await button(page.getByRole('row').filter({ hasText: 'حساب منصة' }).first(), 'تعديل').click()
  const number = page.getByRole('textbox', { name: /رقم/ }).first()
  const old = await number.inputValue()
  const held = (await accounts()).find(row => JSON.stringify(row).includes(old))
  await number.fill('٧٧٧٠٠١')
  await control({ fail: { path: '/admin/bank-accounts/*', method: 'PATCH', status: 504, times: 2 } })
  await button(page, 'حفظ التعديل').click()
  await button(page, 'الخروج دون انتظار').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await api(people.administrator, `PATCH /admin/bank-accounts/${held?.id}`, { ...held, accountNumber: '888002' })
  // Longer than the pause before the next try would have been.
  await page.waitForTimeout(6000)
  expect(JSON.stringify((await accounts()).find(row => row.id === held?.id))).toContain('888002')
})
