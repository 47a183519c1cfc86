import type { Page } from '@playwright/test'
import { addDays } from '@/core/time/aden-time'
import { button, labelled } from '../controls'
import { expect, people, signInAs, test, wide } from '../market'
import { holdRequests } from '../waiting'

const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })

const start = Date.now()
/** Beyond the seeded slots. */
const day = (offset: number) => new Date(start + (30 + offset) * 86_400_000).toISOString().slice(0, 10)

test.describe('on a device far from Aden', () => {
  test.use({ timezoneId: 'America/Los_Angeles' })

  test("slots are made and copied around a technician's leave", async ({ page, api }) => {
    await signInAs(page, people.workshopOwner, '/workshop/technicians')
    await button(labelled(page, 'ماجد علي الحداد'), 'سجل الإجازات').click()
    await button(page, 'إضافة إجازة').click()
    const leave = dialog(page, 'تسجيل إجازة')
    await leave.getByLabel('تاريخ البداية').fill(day(2))
    await leave.getByLabel('تاريخ النهاية').fill(day(3))
    await button(leave, 'حفظ').click()
    await expect(dialog(page, 'إجازات ماجد')).toContainText(`${day(2)} ← ${day(3)}`)

    await api(people.workshopOwner, 'POST /workshop/booking-slots', {
      ...{ branchId: '211', serviceId: '1', capacity: 1, status: 'CLOSED' },
      ...{ date: day(0), startTime: '12:00', endTime: '12:30' },
    })
    await page.goto('/workshop/booking-slots')
    await button(page, 'إضافة موعد').click()
    const form = dialog(page, 'إضافة موعد متاح')
    await form.getByLabel('الفرع').selectOption({ label: 'ورشة الستين' })
    await form.getByLabel('الخدمة').selectOption({ label: 'فحص كمبيوتر' })
    await form.getByLabel('الفني').selectOption({ label: 'ماجد علي الحداد' })
    await form.getByLabel('اليوم').fill(day(2))
    await form.getByLabel('من', { exact: true }).fill('09:00')
    await form.getByLabel('السعة').fill('٢')
    await button(form, 'حفظ').click()
    await expect(form.getByRole('alert')).toContainText('الفني في إجازة')
    await form.getByLabel('اليوم').fill(day(0))
    await button(form, 'حفظ').click()
    await expect(page.getByRole('main')).toContainText('09:00 - 09:45 • فحص كمبيوتر')

    await button(page, 'نسخ اليوم / أسبوع').click()
    await button(page, 'بدء النسخ').click()
    await expect(page.getByText('تم إنشاء 5 مواعيد، وتجاوز 2 موعد مكرر أو متعارض.')).toBeVisible()
    const slotsOn = (offset: number) => api(people.workshopOwner, `GET /workshop/booking-slots?date=${day(offset)}`)
    expect(await slotsOn(3)).toEqual([])
    expect(await slotsOn(4)).toMatchObject([{ startAt: `${day(4)}T06:00:00.000Z`, capacity: 2 }])
  })
})

test('a slot is added while those of the day are still on their way', async ({ page }) => {
  const release = await holdRequests(page, '**/workshop/booking-slots?*')
  await signInAs(page, people.workshopOwner, '/workshop/booking-slots')
  await button(page, 'إضافة موعد').click()
  await expect(dialog(page, 'إضافة موعد متاح')).toBeVisible()
  release()
})

test('whoever moves a slot that customers have booked reads that they still come at the old time', async ({
  page,
  api,
}) => {
  const booking = await api<{ scheduledAt: string }>(people.workshopOwner, 'GET /workshop/appointments/303')
  await page.setViewportSize(wide.viewport)
  await signInAs(page, people.workshopOwner, '/workshop/booking-slots')
  await page.getByLabel('اليوم المعروض').fill(booking.scheduledAt.slice(0, 10))
  const isBooked = /[1-9]\/\d محجوز/
  await button(page.getByRole('row').filter({ hasText: isBooked }).first(), 'تعديل').click()
  const form = dialog(page, 'تعديل الموعد')
  await form.getByLabel('السعة').fill('2')
  await expect(form.getByRole('status')).toHaveCount(0)
  await form.getByLabel('من', { exact: true }).fill('16:15')
  await expect(form.getByRole('status')).toContainText('من حجز هذا الموعد يبقى على وقته')
})

test('whoever closes a branch, lets a technician go or ends a slot reads who comes all the same', async ({
  page,
  api,
}) => {
  const booking = await api<{ scheduledAt: string }>(people.workshopOwner, 'GET /workshop/appointments/303')
  const booked = booking.scheduledAt.slice(0, 10)
  await page.setViewportSize(wide.viewport)
  await signInAs(page, people.workshopOwner, '/workshop/branches')
  await button(page.getByRole('row').filter({ hasText: 'ورشة الستين' }), 'المزيد').click()
  await page.getByRole('dialog').getByText('إغلاق مؤقت').click()
  const closing = dialog(page, 'إغلاق الفرع مؤقتًا')
  await expect(closing).toContainText('حجوزات قادمة تبقى قائمة')
  await expect(closing).toContainText('سيارات في الفرع لم تُسلّم: MO-501')

  await page.goto('/workshop/technicians')
  const technician = page.getByRole('row').filter({ hasText: 'سعيد أحمد الريمي' })
  await button(technician, 'سجل الإجازات').click()
  await button(page, 'إضافة إجازة').click()
  const leave = dialog(page, 'تسجيل إجازة')
  await leave.getByLabel('تاريخ البداية').fill(booked)
  await leave.getByLabel('تاريخ النهاية').fill(booked)
  await expect(leave.getByRole('status').first()).toContainText(`تبقى قائمة: 1، أقربها ${booked}`)
  await expect(leave.getByRole('status').last()).toContainText('سيارات يعمل عليها: MO-506')
  await leave.getByLabel('تاريخ النهاية').fill(addDays(booked, 30))
  await leave.getByLabel('تاريخ البداية').fill(addDays(booked, 20))
  await expect(leave.getByText('سيارات يعمل عليها')).toHaveCount(0)

  await page.goto('/workshop/technicians/1/schedule')
  const starts = page.getByLabel('بداية العمل')
  await expect(starts).toHaveCount(6)
  for (const time of await starts.all()) await time.fill('11:30')
  await expect(page.getByText('حجوزات قادمة باسمه خارج وقته الجديد')).toBeInViewport()

  await page.goto('/workshop/services')
  await button(page.getByRole('row').filter({ hasText: 'تغيير زيت وفلتر' }), 'تعديل').click()
  const service = dialog(page, 'تعديل الخدمة')
  await service.getByLabel('السعر بالريال').fill('9000')
  await expect(service.getByText('رأى أصحابها السعر السابق')).toBeInViewport()
  await page.reload()

  await page.goto('/workshop/booking-slots')
  await page.getByLabel('اليوم المعروض').fill(booked)
  await button(
    page
      .getByRole('row')
      .filter({ hasText: /[1-9]\/\d محجوز/ })
      .first(),
    'حذف / إغلاق',
  ).click()
  await expect(dialog(page, 'حذف الموعد المتاح')).toContainText('من حجزه (1) يبقى على موعده')
})

test('whoever may not read the bookings is told to ask before a technician goes', async ({ api, asPerson }) => {
  await api(people.workshopOwner, 'POST /organizations/21/employees', {
    ...{ displayName: 'مشرف الفنيين', phone: '+967770555321', memberRole: 'workshop_employee' },
    ...{ permissions: ['workshop.technicians.manage'], allBranches: true, branchIds: [] },
  })
  const page = await asPerson('770555321', '/workshop/technicians')
  await button(labelled(page, 'سعيد أحمد الريمي'), 'المزيد').click()
  await page.getByRole('dialog').getByText('حذف / تعطيل الفني').click()
  await expect(dialog(page, 'إزالة الفني')).toContainText('لا تظهر لك الحجوزات القادمة')
})

test('a booking that is older than the days in the list is found by its number', async ({ page }) => {
  await signInAs(page, people.workshopOwner, '/workshop/bookings')
  await page.getByRole('searchbox').fill('WB-535')
  await button(page, 'كل السجل').click()
  await expect(page.getByRole('main').getByText('WB-535')).toBeVisible()
})

test('a branch that is closed is named where the day begins and beside its slots', async ({ page, api }) => {
  await api(people.workshopOwner, 'PATCH /organizations/21/branches/211/closure', { temporarilyClosed: true })
  const { scheduledAt } = await api<{ scheduledAt: string }>(people.workshopOwner, 'GET /workshop/appointments/303')
  await signInAs(page, people.workshopOwner, '/workshop/dashboard')
  await expect(page.getByText('لا حجوزات جديدة في: ورشة الستين')).toBeVisible()
  await page.goto('/workshop/booking-slots')
  await page.getByLabel('اليوم المعروض').fill(scheduledAt.slice(0, 10))
  await expect(page.getByText('لا يستطيع العملاء حجز مواعيد فرع مغلق مؤقتًا: ورشة الستين.')).toBeVisible()
})

test('a workshop without services is led to them before its slots', async ({ page, api }) => {
  const owner = people.workshopOwner
  for (const id of [1, 2, 3, 4]) await api(owner, `DELETE /workshop/services/${id}`)
  await signInAs(page, owner, '/workshop/dashboard')
  await expect(page.getByText('أضف أول خدمة')).toBeVisible()
  await page.goto('/workshop/booking-slots')
  await button(page, 'إضافة موعد').click()
  // On a Friday, which has no slots, the empty list says the same.
  const message = page.locator('#snack')
  await expect(message).toContainText('كل موعد يُفتح لخدمة')
  await button(message, 'خدمات الورشة').click()
  await expect(page).toHaveURL('/workshop/services')
})

test('a workshop without a branch is led to add one', async ({ page, api }) => {
  const names = { displayName: 'ورشة النور', legalName: 'النور', primaryPhone: '770000111' }
  const { id } = await api(people.customer, 'POST /organizations', { organizationType: 'WORKSHOP', ...names })
  const request = await api(people.customer, `POST /organizations/${id}/verification-requests`, {})
  await api(people.administrator, `POST /admin/verifications/${request.id}/approve`, {})
  await signInAs(page, people.customer, '/workshop/dashboard')
  await expect(page.getByText('لا يستطيع العملاء الحجز بعد: ورشتك بلا فرع.')).toBeVisible()
  await page.goto('/workshop/booking-slots')
  await button(page, 'إضافة موعد').click()
  await button(page, 'الفروع والتشغيل').click()
  await button(page, 'إضافة فرع').click()
  await expect(page.getByLabel('اسم الفرع')).toBeVisible()
})

test('a town that was chosen by mistake and put back leaves the branch where it is', async ({ page, api }) => {
  const pin = async () => {
    const [branch] = await api<{ latitude: number; longitude: number }[]>(
      people.workshopOwner,
      'GET /workshop/branches',
    )
    return [branch?.latitude, branch?.longitude]
  }
  const before = await pin()
  await signInAs(page, people.workshopOwner, '/workshop/branches')
  const form = dialog(page, 'تعديل بيانات الفرع')
  for (const city of ['عدن', 'صنعاء']) {
    await button(labelled(page, 'ورشة الستين'), 'بيانات الفرع').click()
    await form.getByLabel('المدينة').selectOption({ label: city })
    await button(form, 'حفظ').click()
    await expect(form).toBeHidden()
  }
  expect(await pin()).toEqual(before)

  await button(labelled(page, 'ورشة الستين'), 'بيانات الفرع').click()
  await form.getByLabel('الهاتف').fill('')
  await button(form, 'حفظ').click()
  await expect(form.getByText('أدخل هاتف الفرع')).toBeVisible()
})

test('an employee joins, becomes a technician and gets a service to do', async ({ page, api }) => {
  test.slow()
  await signInAs(page, people.workshopOwner, '/workshop/team-permissions')
  await button(page, 'إضافة موظف').click()
  const employee = dialog(page, 'إضافة موظف للورشة')
  await employee.getByLabel('اسم الموظف').fill('هشام الوصابي')
  await employee.getByLabel('رقم الهاتف').fill('٧٧٠٥٥٥١٢٣')
  await employee.getByLabel('ورشة شارع خولان').check()
  await employee.getByLabel('إدارة أوامر الصيانة').check()
  await button(employee, 'حفظ').click()
  await expect(labelled(page, 'هشام الوصابي')).toContainText('إدارة أوامر الصيانة')

  await page.goto('/workshop/technicians')
  await button(page, 'إضافة فني').click()
  const technician = dialog(page, 'إضافة فني')
  await technician.getByLabel('الفرع').selectOption({ label: 'ورشة شارع خولان' })
  await technician.getByLabel('عضو الفريق').selectOption({ label: 'هشام الوصابي' })
  await technician.getByLabel('ميكانيكا').check()
  await technician.getByLabel('فرامل').check()
  await technician.getByLabel('التخصص الرئيسي: فرامل').check()
  await button(technician, 'حفظ').click()
  await expect(technician).toBeHidden()
  expect(await api(people.workshopOwner, 'GET /workshop/technicians?q=هشام')).toMatchObject([
    { specialtyName: 'فرامل' },
  ])
  await page.goto('/workshop/team-permissions')
  await button(labelled(page, 'هشام الوصابي'), 'المزيد').click()
  await page.getByRole('dialog').getByText('إزالة من الورشة').click()
  await expect(dialog(page, 'إزالة الموظف')).toContainText('يبقى في قائمة الفنيين')
  await page.goto('/organization/branches-employees')
  await button(labelled(page, 'هشام الوصابي'), 'إيقاف').click()
  await expect(page.getByRole('dialog')).toContainText('يبقى في قائمة الفنيين')

  await page.goto('/workshop/services')
  await button(page, 'إضافة خدمة').click()
  const service = dialog(page, 'إضافة خدمة')
  await service.getByLabel('الاسم العربي المخصص').fill('خرط هوبات')
  await button(service, 'حفظ').click()
  await expect(service.getByText('أدخل سعرًا صحيحًا')).toBeVisible()
  await service.getByLabel('السعر بالريال').fill('٣٥٠٠')
  await button(service, 'حفظ').click()
  await expect(page.getByRole('main')).toContainText('3500 ر.ي')
})

test('a branch moves to another city, and the profile keeps what was saved while it loads anew', async ({
  page,
  api,
  control,
}) => {
  await signInAs(page, people.workshopOwner, '/workshop/branches')
  await button(labelled(page, 'ورشة شارع خولان'), 'بيانات الفرع').click()
  const form = dialog(page, 'تعديل بيانات الفرع')
  await form.getByLabel('المدينة').selectOption({ label: 'تعز' })
  await button(form, 'حفظ').click()
  await expect(form).toBeHidden()
  expect(await api(people.workshopOwner, 'GET /workshop/branches')).toMatchObject([
    {},
    { cityName: 'تعز', districtId: null },
  ])

  await page.goto('/workshop/profile')
  await page.getByLabel('الاسم القانوني').clear()
  await button(page, 'حفظ').click()
  await expect(page.getByText('أدخل الاسم القانوني')).toBeVisible()
  await page.getByLabel('الاسم القانوني').fill('ورشة الأمان المحدودة')
  await page.getByLabel('وصف الورشة').clear()
  await page.getByLabel('الطاقة اليومية').fill('٢٠')
  await control({ slow: { ms: 800 } })
  await button(page, 'حفظ').click()
  await expect(page.getByText('تم حفظ بيانات الورشة')).toBeVisible()
  expect(await page.getByLabel('الطاقة اليومية').inputValue()).toBe('20')
  expect(await page.getByLabel('وصف الورشة').inputValue()).toBe('')
})

test("a technician's week is checked, and a day that a colleague changes meanwhile stands", async ({ page, api }) => {
  const address = '/workshop/technicians/2/schedule'
  const times = { startTime: '08:00', endTime: '17:00', breakStartTime: '13:00', breakEndTime: '14:00' }
  const saveMonday = (capacity: number) =>
    api(people.workshopOwner, `PUT ${address}`, {
      rows: [8, capacity, 8, 8, 8, 8, 8].map((capacity, dayOfWeek) => ({
        ...{ dayOfWeek, capacity, isWorking: dayOfWeek < 5 },
        ...times,
      })),
    })
  await saveMonday(8)
  await signInAs(page, people.workshopOwner, address)
  const sunday = page.getByRole('group', { name: 'الأحد', exact: true })
  await sunday.getByLabel('نهاية العمل').fill('13:30')
  await saveMonday(3)
  await button(page, 'حفظ').click()
  await expect(sunday).toContainText('يجب أن تكون الاستراحة داخل ساعات عمل الفني.')
  await button(sunday, 'بدون استراحة').click()
  await button(page, 'حفظ').click()
  await expect(page.getByText('تم حفظ جدول الفني والاستراحات')).toBeVisible()
  expect(await api(people.workshopOwner, `GET ${address}`)).toMatchObject({
    rows: [{ endTime: '13:30', breakStartTime: '' }, { capacity: 3 }, {}, {}, {}, { isWorking: false }, {}],
  })
})
