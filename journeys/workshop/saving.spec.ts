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

test('an edit leaves what a colleague changed meanwhile, and what was put back goes back', async ({
  page,
  api,
  control,
}) => {
  const [stored] = await api<{ id: string }[]>(owner, 'GET /workshop/services?q=توضيب')
  const path = `/workshop/services/${stored?.id}` as const
  await signInAs(page, owner, '/workshop/services')
  const open = () => button(labelled(page, 'توضيب محرك'), 'تعديل').click()
  await open()
  const form = dialog(page, 'تعديل الخدمة')
  await expect(form).toBeVisible()
  await api(owner, `PATCH ${path}`, { durationMinutes: 95 })

  // Saved twice without an answer: the form opens again, and nobody knows what the server has.
  await control({ failAfterWrite: { path, method: 'PATCH', status: 500, times: 2 } })
  const before = await form.getByLabel('وصف الخدمة').inputValue()
  await form.getByLabel('وصف الخدمة').fill('خطأ')
  await button(form, 'حفظ').click()
  await expect(form.getByRole('alert')).toBeVisible()
  await form.getByLabel('وصف الخدمة').fill(before)
  await button(form, 'حفظ').click()
  await expect(form).toBeHidden()
  expect(await api(owner, 'GET /workshop/services?q=توضيب')).toMatchObject([
    { durationMinutes: 95, description: before },
  ])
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
