import type { Page, Request } from '@playwright/test'
import { button, labelled } from '../controls'
import { expect, people, signIn, signInAs, test } from '../market'
import { neverAnswer } from '../waiting'

const owner = people.workshopOwner
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })
const price = 'السعر بالريال'

test('new records whose answers are lost are there once', async ({ page, api, control }) => {
  await control({ failAfterWrite: { path: '/workshop/*', method: 'POST', status: 504, times: 3 } })
  await signInAs(page, owner, '/workshop/services')
  await button(page, 'إضافة خدمة').click()
  const service = dialog(page, 'إضافة خدمة')
  await service.getByLabel('الاسم العربي المخصص').fill('خرط هوبات')
  await service.getByLabel(price).fill('٣٥٠٠')
  await button(service, 'حفظ').click()
  await expect(page.getByText('تم حفظ الخدمة')).toBeVisible()
  expect(await api(owner, 'GET /workshop/services?q=خرط')).toMatchObject([{ price: 3500 }])

  await page.goto('/workshop/technicians')
  await button(labelled(page, 'ماجد علي الحداد'), 'سجل الإجازات').click()
  await button(page, 'إضافة إجازة').click()
  const leave = dialog(page, 'تسجيل إجازة')
  const day = new Date(Date.now() + 40 * 86_400_000).toISOString().slice(0, 10)
  await leave.getByLabel('تاريخ البداية').fill(day)
  await leave.getByLabel('تاريخ النهاية').fill(day)
  await button(leave, 'حفظ').click()
  await expect(dialog(page, 'إجازات ماجد')).toContainText(`${day} ← ${day}`)
})

interface Edit {
  address: string
  /** The row, its button, and what is chosen behind that; without them the page itself is the form. */
  open?: [row: string, action: string, choice?: string]
  field: string
  /** Left out for a box that is ticked. */
  typed?: string
  /** Where the form is saved too, and what a colleague changes there meanwhile: something else, then the same. */
  call: `${'PUT' | 'PATCH'} /${string}`
  other: Record<string, unknown>
  same?: Record<string, unknown>
  /** A read, and what it must tell in the end. */
  stored: [call: `GET /${string}`, expected: Record<string, unknown> | unknown[]]
}

const week = (changes: Record<number, object>) =>
  [0, 1, 2, 3, 4, 5, 6].map(dayOfWeek => ({ dayOfWeek, ...changes[dayOfWeek] }))
const shift = { isWorking: true, startTime: '08:00', endTime: '17:00', capacity: 8 }
const hours = { openTime: '08:00', closeTime: '18:00', isClosed: false }
const all = <Row>(row: Row) => ({ 0: row, 1: row, 2: row, 3: row, 4: row, 5: row, 6: row })

const edits: Record<string, Edit> = {
  'a service': {
    address: '/workshop/services',
    open: ['توضيب محرك', 'تعديل'],
    field: 'وصف الخدمة',
    typed: 'مع ضمان سنة',
    call: 'PATCH /workshop/services/4',
    other: { durationMinutes: 95 },
    same: { description: 'بلا ضمان' },
    stored: ['GET /workshop/services?q=توضيب', [{ durationMinutes: 95, description: 'مع ضمان سنة' }]],
  },
  'a technician': {
    address: '/workshop/technicians',
    open: ['ماجد علي الحداد', 'تعديل بيانات الفني'],
    field: 'المسمى الوظيفي',
    typed: 'رئيس الكهرباء',
    call: 'PATCH /workshop/technicians/2',
    other: { yearsExperience: 20 },
    same: { title: 'كهربائي أول' },
    stored: ['GET /workshop/technicians?q=ماجد', [{ yearsExperience: 20, title: 'رئيس الكهرباء' }]],
  },
  "a technician's week": {
    address: '/workshop/technicians/1/schedule',
    field: 'الطاقة اليومية',
    typed: '٤',
    call: 'PUT /workshop/technicians/1/schedule',
    other: { rows: week({ ...all(shift), 1: { ...shift, capacity: 3 } }) },
    same: { rows: week({ ...all(shift), 0: { ...shift, capacity: 6 }, 1: { ...shift, capacity: 3 } }) },
    stored: ['GET /workshop/technicians/1/schedule', { rows: week({ 0: { capacity: 4 }, 1: { capacity: 3 } }) }],
  },
  "a branch's identity": {
    address: '/workshop/branches',
    open: ['ورشة الستين', 'بيانات الفرع'],
    field: 'الهاتف',
    typed: '٧٧١٢٠٠٢٩٨',
    call: 'PATCH /organizations/21/branches/br-211',
    other: { email: 'sixty@example.com' },
    same: { phone: '771200299' },
    stored: [
      'GET /workshop/branches',
      [{ phone: expect.stringContaining('771200298'), email: 'sixty@example.com' }, {}],
    ],
  },
  "a branch's settings": {
    address: '/workshop/branches',
    open: ['ورشة الستين', 'إعدادات التشغيل'],
    field: 'الطاقة اليومية',
    typed: '٩٩',
    call: 'PUT /workshop/branches/211/settings',
    other: { bookingLeadMinutes: 45 },
    same: { dailyCapacity: 20 },
    stored: ['GET /workshop/branches', [{ settings: { bookingLeadMinutes: 45, dailyCapacity: 99 } }, {}]],
  },
  "a branch's hours": {
    address: '/workshop/branches',
    open: ['ورشة الستين', 'المزيد', 'ساعات العمل'],
    field: 'فتح',
    typed: '06:00',
    call: 'PUT /workshop/branches/211/hours',
    other: { rows: week({ ...all(hours), 1: { ...hours, closeTime: '15:00' } }) },
    same: { rows: week({ ...all(hours), 0: { ...hours, openTime: '07:00' }, 1: { ...hours, closeTime: '15:00' } }) },
    stored: [
      'GET /workshop/branches',
      [{ businessHours: week({ 0: { openTime: '06:00' }, 1: { closeTime: '15:00' } }) }, {}],
    ],
  },
  'an employee': {
    address: '/workshop/team-permissions',
    open: ['هاني قاسم الشرعبي', 'الصلاحيات والفروع'],
    field: 'إدارة أوامر الصيانة',
    call: 'PATCH /organizations/21/employees/211/permissions',
    other: { permissions: ['workshop.inventory.manage'], allBranches: false, branchIds: ['212'] },
    stored: [
      'GET /organizations/21/employees',
      [{ permissions: ['workshop.inventory.manage', 'workshop.service_orders.manage'], branches: [{ id: '212' }] }],
    ],
  },
  'the profile': {
    address: '/workshop/profile',
    field: 'وصف الورشة',
    typed: 'كل ما تحتاجه سيارتك',
    call: 'PATCH /organizations/21',
    other: { legalName: 'ورشة الأمان المحدودة' },
    same: { description: 'ميكانيكا فقط' },
    stored: ['GET /organizations/21', { legal_name: 'ورشة الأمان المحدودة', description: 'كل ما تحتاجه سيارتك' }],
  },
}

for (const [name, { address, open, field, typed, call, other, same, stored }] of Object.entries(edits))
  test(`an edit of ${name} on a bad line leaves a colleague's, and is not repeated over one of the same`, async ({
    page,
    api,
    control,
  }) => {
    const [method, path] = call.split(' ')
    await signInAs(page, owner, address)
    if (open) await button(labelled(page, open[0]), open[1]).click()
    if (open?.[2]) await page.getByRole('dialog').getByText(open[2], { exact: true }).click()
    const input = (open ? page.getByRole('dialog') : page.getByRole('main')).getByLabel(field).first()
    await expect(input).toBeVisible()
    await api(owner, call, other)
    if (typed) await input.fill(typed)
    else await input.click()

    if (same) {
      const mine = await input.inputValue()
      const isSave = (request: Request) => request.method() === method
      await page.route(`**${path}`, route => (isSave(route.request()) ? route.abort() : route.fallback()))
      const lost = page.waitForEvent('requestfailed', isSave)
      await button(page, 'حفظ').click()
      await lost
      await api(owner, call, same)
      await page.unrouteAll()
      await expect(page.getByText('غيّر شخص آخر هذه البيانات أثناء الحفظ').first()).toBeVisible()
      await expect(input).toHaveValue(mine)
    }
    await control({ failAfterWrite: { path, method, status: 504 } })
    await button(page, 'حفظ').click()
    await expect(page.getByText(/^تم حفظ/)).toBeVisible()
    expect(await api(owner, stored[0])).toMatchObject(stored[1])
  })

test('a stock transfer that is made again after a lost answer and a reload is a second one', async ({ page, api }) => {
  await signInAs(page, owner, '/workshop/inventory')
  const form = dialog(page, 'تحويل مخزون بين الفروع')
  async function transfer() {
    await button(page, 'المزيد').first().click()
    await button(page, 'تحويل فرع').click()
    await form.getByLabel('الفرع المستلم').selectOption({ index: 1 })
    await form.getByLabel('الكمية').fill('٣')
    await button(form, 'تحويل').click()
  }
  const { isThere } = await neverAnswer(page, '**/workshop/inventory/*/transfer')
  await transfer()
  await isThere
  await page.reload()
  await page.unrouteAll()
  await transfer()
  await expect(form).toBeHidden()
  expect(await api(owner, 'GET /workshop/inventory/1')).toMatchObject({ availableQuantity: 6 })
})

test('a count is not saved over what a colleague has issued since the form opened, until it is pressed again', async ({
  page,
  api,
}) => {
  const item = '/workshop/inventory/1' as const
  await signInAs(page, owner, '/workshop/inventory')
  await button(page, 'المزيد').first().click()
  await button(page, 'تسوية').click()
  const form = dialog(page, 'تسوية جرد')
  await form.getByLabel('الرصيد الفعلي الجديد').fill('١٢')
  await api(owner, `POST ${item}/movements`, { type: 'ISSUE', quantity: 2, serviceOrderId: '501' })
  await button(form, 'حفظ الحركة').click()
  await expect(form.getByRole('alert')).toContainText('تغيّر الرصيد من 12 إلى 10')
  expect(await api(owner, `GET ${item}`)).toMatchObject({ availableQuantity: 10 })
  await button(form, 'حفظ الحركة').click()
  await expect(form).toBeHidden()
  expect(await api(owner, `GET ${item}`)).toMatchObject({ availableQuantity: 12 })
})

test('what was being typed when the session ended comes back to its own part alone', async ({ page, control }) => {
  const quantity = dialog(page, 'استلام مخزون').getByLabel('الكمية')
  const receive = (position: number) => button(page, 'استلام').nth(position).click()
  await signInAs(page, owner, '/workshop/inventory')
  await receive(0)
  await quantity.fill('٧')
  await control({ endSession: { phone: `+967${owner}` } })
  await button(page, 'حفظ الحركة').click()
  await expect(page).toHaveURL('/login')
  await signIn(page, owner)
  await receive(1)
  await expect(quantity).toHaveValue('')
  await button(page, 'تراجع').click()
  await receive(0)
  await expect(quantity).toHaveValue('7')
})

test('after a reload a payment is told as taken, and an equal one is a second', async ({ page, api }) => {
  const order = '/workshop/maintenance-orders/508' as const
  const done = page.getByText('تم تسجيل الدفعة وتحديث رصيد الفاتورة')
  const payments = async () => (await api<{ payments: { amount: number }[] }>(owner, `GET ${order}`)).payments
  const form = dialog(page, 'تسجيل دفعة على الفاتورة')
  async function pay() {
    await button(page, 'تسجيل دفعة').click()
    await form.getByLabel('المبلغ المحصّل').fill('١٠٠٠')
    await button(form, 'تأكيد التحصيل').click()
  }
  await signInAs(page, owner, order)
  const { isThere } = await neverAnswer(page, `**${order}/record-payment`)
  await pay()
  await isThere
  await page.reload()
  await page.unrouteAll()
  await button(page, 'تسجيل دفعة').click()
  await expect(done).toBeVisible()
  await expect(form).toBeHidden()
  expect(await payments()).toMatchObject([{ amount: 1000 }])

  await expect(done).toBeHidden()
  await pay()
  await expect(done).toBeVisible()
  expect(await payments()).toMatchObject([{ amount: 1000 }, { amount: 1000 }])
})

test('after a reload, a payment that never arrived is simply unsaved', async ({ page, api, control }) => {
  const order = '/workshop/maintenance-orders/508' as const
  await signInAs(page, owner, order)
  await button(page, 'تسجيل دفعة').click()
  const form = dialog(page, 'تسجيل دفعة على الفاتورة')
  await form.getByLabel('المبلغ المحصّل').fill('١٠٠٠')
  await control({ fail: { path: `${order}/record-payment`, status: 504 } })
  await button(form, 'تأكيد التحصيل').click()
  await expect(button(page, 'تأكيد الحفظ الآن')).toBeVisible()
  await page.reload()
  await button(page, 'تسجيل دفعة').click()
  await expect(page.getByText('هذه كتابتك السابقة التي لم تُحفظ بعد.')).toBeVisible({ timeout: 20_000 })
  await expect(form.getByLabel('المبلغ المحصّل')).toHaveValue('1000')
  await button(form, 'تأكيد التحصيل').click()
  await expect(page.getByText('تم تسجيل الدفعة وتحديث رصيد الفاتورة')).toBeVisible()
  expect(await api(owner, `GET ${order}`)).toMatchObject({ payments: [{ amount: 1000 }] })
})

test('a payment that a colleague overtakes on a dead line is not sent by itself, and goes out when pressed again', async ({
  page,
  api,
}) => {
  const order = '/workshop/maintenance-orders/508' as const
  await signInAs(page, owner, order)
  await button(page, 'تسجيل دفعة').click()
  const form = dialog(page, 'تسجيل دفعة على الفاتورة')
  await form.getByLabel('المبلغ المحصّل').fill('١٠٠٠')
  await page.route(`**${order}/record-payment`, route => route.abort())
  const lost = page.waitForEvent('requestfailed')
  await button(form, 'تأكيد التحصيل').click()
  await lost
  const { statusVersion } = await api(owner, `GET ${order}`)
  await api(owner, `POST ${order}/delivery-otp`, { statusVersion })
  await page.unrouteAll()
  await expect(form.getByRole('alert')).toContainText('تغيّر أمر الصيانة أثناء الحفظ')
  expect(await api(owner, `GET ${order}`)).toMatchObject({ payments: [] })
  await button(form, 'تأكيد التحصيل').click()
  await expect(page.getByText('تم تسجيل الدفعة وتحديث رصيد الفاتورة')).toBeVisible()
  expect(await api(owner, `GET ${order}`)).toMatchObject({ payments: [{ amount: 1000 }] })
})

test('a typed hand-over code outlives a reload, until a newer one is sent', async ({ page, api }) => {
  const order = '/workshop/maintenance-orders/508' as const
  const typed = dialog(page, 'تأكيد تسليم السيارة').getByLabel('رمز التسليم')
  await signInAs(page, owner, order)
  await button(page, 'تأكيد التسليم').click()
  await typed.fill('123456')
  await page.reload()
  await button(page, 'تأكيد التسليم').click()
  await expect(typed).toHaveValue('123456')
  const { statusVersion } = await api(owner, `GET ${order}`)
  await api(owner, `POST ${order}/delivery-otp`, { statusVersion })
  await page.reload()
  await button(page, 'تأكيد التسليم').click()
  await expect(typed).toHaveValue('')
})
