import type { Page } from '@playwright/test'
import { button, labelled } from '../controls'
import { expect, people, signInAs, test } from '../market'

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
  wrong: string
  colleague: [call: `${'PUT' | 'PATCH'} /${string}`, change: Record<string, unknown>]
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
    wrong: 'خطأ',
    colleague: ['PATCH /workshop/services/4', { durationMinutes: 95 }],
    stored: [
      'GET /workshop/services?q=توضيب',
      [{ durationMinutes: 95, description: expect.not.stringMatching('خطأ') }],
    ],
  },
  'a technician': {
    address: '/workshop/technicians',
    open: ['ماجد علي الحداد', 'تعديل بيانات الفني'],
    field: 'المسمى الوظيفي',
    wrong: 'خطأ',
    colleague: ['PATCH /workshop/technicians/2', { yearsExperience: 20 }],
    stored: ['GET /workshop/technicians?q=ماجد', [{ yearsExperience: 20, title: 'كهربائي سيارات' }]],
  },
  "a technician's week": {
    address: '/workshop/technicians/1/schedule',
    field: 'الطاقة اليومية',
    wrong: '٤',
    colleague: [
      'PUT /workshop/technicians/1/schedule',
      { rows: week({ ...all(shift), 1: { ...shift, capacity: 3 } }) },
    ],
    stored: ['GET /workshop/technicians/1/schedule', { rows: week({ 0: { capacity: 8 }, 1: { capacity: 3 } }) }],
  },
  "a branch's identity": {
    address: '/workshop/branches',
    open: ['ورشة الستين', 'بيانات الفرع'],
    field: 'خط العرض',
    wrong: '١٢',
    colleague: ['PATCH /organizations/21/branches/br-211', { phone: '771200299' }],
    stored: ['GET /workshop/branches', [{ phone: expect.stringContaining('771200299'), latitude: 15.3607 }, {}]],
  },
  "a branch's settings": {
    address: '/workshop/branches',
    open: ['ورشة الستين', 'إعدادات التشغيل'],
    field: 'الطاقة اليومية',
    wrong: '٩٩',
    colleague: ['PUT /workshop/branches/211/settings', { bookingLeadMinutes: 45 }],
    stored: ['GET /workshop/branches', [{ settings: { bookingLeadMinutes: 45, dailyCapacity: 12 } }, {}]],
  },
  "a branch's hours": {
    address: '/workshop/branches',
    open: ['ورشة الستين', 'المزيد', 'ساعات العمل'],
    field: 'فتح',
    wrong: '06:00',
    colleague: [
      'PUT /workshop/branches/211/hours',
      { rows: week({ ...all(hours), 1: { ...hours, closeTime: '15:00' } }) },
    ],
    stored: ['GET /workshop/branches', [{ businessHours: week({ 0: hours, 1: { closeTime: '15:00' } }) }, {}]],
  },
  'an employee': {
    address: '/workshop/team-permissions',
    open: ['هاني قاسم الشرعبي', 'الصلاحيات والفروع'],
    field: 'إدارة أوامر الصيانة',
    wrong: '',
    colleague: ['PATCH /organizations/21/employees/211/permissions', { allBranches: false, branchIds: ['212'] }],
    stored: [
      'GET /organizations/21/employees',
      [{ permissions: ['workshop.bookings.manage'], branches: [{ id: '212' }] }],
    ],
  },
  'the profile': {
    address: '/workshop/profile',
    field: 'وصف الورشة',
    wrong: 'خطأ',
    colleague: ['PATCH /organizations/21', { legalName: 'ورشة الأمان المحدودة' }],
    stored: [
      'GET /organizations/21',
      { legal_name: 'ورشة الأمان المحدودة', description: expect.stringMatching(/^ميكانيكا/) },
    ],
  },
}

for (const [name, { address, open, ...edit }] of Object.entries(edits))
  test(`an edit of ${name} leaves what a colleague changed meanwhile, and what was put back goes back`, async ({
    page,
    api,
    control,
  }) => {
    await signInAs(page, owner, address)
    if (open) await button(labelled(page, open[0]), open[1]).click()
    if (open?.[2]) await page.getByRole('dialog').getByText(open[2], { exact: true }).click()
    const field = (open ? page.getByRole('dialog') : page.getByRole('main')).getByLabel(edit.field).first()
    await expect(field).toBeVisible()
    const before = await field.inputValue()
    const type = (text: string) => (edit.wrong ? field.fill(text) : field.click())
    await api(owner, ...edit.colleague)

    // Saved twice without an answer: the form opens again, and nobody knows what the server has.
    await control({ failAfterWrite: { path: '*', status: 500, times: 2 } })
    await type(edit.wrong)
    await button(page, 'حفظ').click()
    await expect(page.getByText('قد تكون العملية تمت')).toBeVisible()
    await type(before)
    await button(page, 'حفظ').click()
    await expect.poll(() => api(owner, edit.stored[0])).toMatchObject(edit.stored[1])
  })

test('a payment is taken once, also when the page is reloaded before anybody knows', async ({ page, api, control }) => {
  const order = '/workshop/maintenance-orders/508' as const
  await signInAs(page, owner, order)
  await button(page, 'تسجيل دفعة').click()
  const form = dialog(page, 'تسجيل دفعة على الفاتورة')
  await form.getByLabel('المبلغ المحصّل').fill('١٠٠٠')
  await control({ failAfterWrite: { path: `${order}/record-payment`, status: 504 } })
  await page.route(`**${order}`, route =>
    route.request().resourceType() === 'document' ? route.fallback() : route.abort(),
  )
  await button(form, 'تأكيد التحصيل').click()
  await expect(button(page, 'تأكيد الحفظ الآن')).toBeVisible()

  await page.unrouteAll()
  await page.reload()
  await button(page, 'تسجيل دفعة').click()
  await expect(dialog(page, 'هل حُفظ ما كتبته؟')).toBeVisible()
  await button(page, 'تأكيد الحفظ الآن').click()
  await expect(page.getByText('تم تسجيل الدفعة وتحديث رصيد الفاتورة')).toBeVisible()
  expect(await api(owner, `GET ${order}`)).toMatchObject({ payments: [{ amount: 1000 }] })
})
