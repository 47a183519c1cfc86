import type { Page } from '@playwright/test'
import { pressIfThere } from '../controls'
import { expect, people, signInAs, test } from '../market'
import { tapWhatFollows } from '../tapping'

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const follow = (page: Page, name: string | RegExp) => page.getByRole('link', { name }).first().click()

/** Opens a dialog, fills it, sends it and waits until it is accepted. */
async function step(page: Page, opener: string, fields: Record<string, string>, submit = 'تأكيد') {
  const dialog = page.getByRole('dialog')
  // What the last step has changed takes no press for a moment.
  if (opener) {
    await expect(async () => {
      await pressIfThere(page.getByRole('button', { name: opener, exact: true }))
      await expect(dialog).toBeVisible({ timeout: 3000 })
    }).toPass()
  }
  for (const [label, text] of Object.entries(fields)) await dialog.getByLabel(label, { exact: true }).fill(text)
  await dialog.getByRole('button', { name: submit, exact: true }).click()
  await expect(dialog).toBeHidden()
}

const firstSlot = (page: Page) => page.getByRole('button', { name: /^10:30 •/ }).first()

test.describe('on a device in another time zone', () => {
  test.use({ timezoneId: 'America/Los_Angeles' })

  test("from finding a workshop to the car's history", async ({ page, asPerson }) => {
    test.slow()
    await signInAs(page, people.customer, '/customer/workshops')
    await page.locator('a[href="/customer/workshops/org-21"]').click()
    await expect(page.getByText('يبدأ من 6000 YER')).toBeVisible()
    await follow(page, 'حجز موعد')
    await page.getByLabel('الخدمة', { exact: true }).selectOption({ label: 'فحص كمبيوتر' })
    await firstSlot(page).click()
    const offered = await page.locator('fieldset:has([aria-pressed=true]) > legend bdi').innerText()
    await page.getByLabel('وصف المشكلة', { exact: true }).fill('لمبة المحرك مضاءة')
    const chooser = page.waitForEvent('filechooser')
    await press(page, 'إضافة صورة')
    await press(page, 'اختيار صورة من الملفات')
    await (await chooser).setFiles({ name: 'lamp.png', mimeType: 'image/png', buffer: Buffer.from('a picture') })
    await expect(page.getByText('lamp.png')).toBeVisible()
    await page.reload()
    await press(page, 'تأكيد الحجز')
    await expect(page.getByRole('heading', { name: 'بيانات الحجز' })).toBeVisible()
    await expect(page.getByText(`${offered} 10:30`)).toBeVisible()

    const bookingId = page.url().split('/').at(-1)
    const shop = await asPerson(people.workshopOwner, `/workshop/bookings/${bookingId}`, { timezoneId: 'Asia/Tokyo' })
    for (const text of [`${offered} 10:30`, 'ماجد علي الحداد', 'لمبة المحرك مضاءة', 'lamp.png'])
      await expect(shop.getByText(text)).toBeVisible()
    await press(shop, 'قبول الحجز')
    await press(shop, 'تسجيل وصول العميل')
    await follow(shop, 'فتح أمر صيانة')
    await step(shop, '', { 'قراءة العداد عند الدخول': '١٤٦٥٠٠' }, 'فتح الأمر')
    await step(shop, 'الفحص الأولي والصور قبل', { 'نتائج الفحص والملاحظات': 'الهيكل سليم' })
    await step(shop, 'التشخيص', { 'التشخيص الفني التفصيلي': 'سلك الحساس مقطوع' })
    await step(shop, 'نسخة تقدير جديدة', { الوصف: 'إصلاح السلك', 'سعر الوحدة': '2,000.3', الخصم: '٥٠٠' }, 'حفظ المسودة')
    await press(shop, 'إرسال التقدير للعميل')
    await expect(shop.getByText('تم إرسال التقدير للعميل')).toBeVisible()

    await page.goto(`/customer/maintenance-orders/${shop.url().split('/').at(-1)}`)
    await expect(page.getByText('الإصدار 1 • 1500.30 YER')).toBeVisible()
    await step(page, 'اعتماد كامل التقدير', {})

    await shop.reload()
    await press(shop, 'بدء التنفيذ')
    await step(shop, 'الاختبار وفحص الجودة', { 'نتائج الاختبار': 'انطفأت اللمبة' }, 'حفظ')
    await step(shop, 'الضمان والفاتورة والجاهزية', { 'شروط الضمان': 'على التركيب' }, 'إصدار الفاتورة والجاهزية')
    await shop.getByRole('tab', { name: 'التقدير والفاتورة' }).click()
    await step(shop, 'تسجيل دفعة', { 'المبلغ المحصّل': '1000.1' }, 'تأكيد التحصيل')
    await expect(shop.getByText('500.20 YER', { exact: true }).first()).toBeVisible()
    await step(shop, 'تسجيل دفعة', {}, 'تأكيد التحصيل')
    await expect(shop.getByRole('button', { name: 'تسجيل دفعة' })).toBeHidden()
    await press(shop, 'إرسال رمز التسليم')
    await step(shop, 'تأكيد التسليم', { 'رمز التسليم': '\u200f١٢٣ ٤٥٦' }, 'تأكيد التسليم')

    await page.goto('/customer/maintenance')
    await follow(page, 'سجل السيارة')
    await follow(page, /سلك الحساس مقطوع/)
    await step(page, 'تقييم الورشة والفني والخدمة', {}, 'إرسال التقييم')
    await expect(page.getByRole('button', { name: 'تقييم الورشة والفني والخدمة' })).toBeHidden()
  })
})

test('two customers after the last place: one gets it, the other is told', async ({ asPerson }) => {
  const form = '/customer/workshop-booking?organizationId=21&serviceId=3'
  const [first, second] = [await asPerson(people.customer, form), await asPerson(people.newCustomer, form)]
  for (const page of [first, second]) await firstSlot(page).click()
  const slots = second.getByRole('button', { name: /^10:30 •/ })
  const offered = await slots.count()
  await press(first, 'تأكيد الحجز')
  await expect(first.getByText('بانتظار قبول الورشة').first()).toBeVisible()
  await press(second, 'تأكيد الحجز')
  await expect(second.getByText('هذا الموعد لم يعد متاحًا')).toBeVisible()
  await expect(slots).toHaveCount(offered - 1)
})

test('a booking under way does not move to another branch when its own closes', async ({ page, api }) => {
  await signInAs(page, people.customer, '/customer/workshop-booking?organizationId=21&serviceId=1')
  const branch = page.getByLabel('الفرع', { exact: true })
  await page
    .getByRole('button', { name: /^08:30 •/ })
    .first()
    .click()
  await expect(branch).toHaveValue('0')
  await api(people.workshopOwner, 'PATCH /organizations/21/branches/211/closure', { temporarilyClosed: true })
  await page.reload()
  await expect(branch.getByRole('option', { name: 'ورشة الستين' })).toHaveCount(0)
  await press(page, 'تأكيد الحجز')
  await expect(page.getByText('اختر الفرع', { exact: true })).toBeVisible()
})

test('the booking clerk sees the bookings of their branch and nothing else', async ({ page }) => {
  await signInAs(page, people.bookingClerk, '/workshop/bookings')
  await expect(page.getByText('WB-301')).toBeVisible()
  await expect(page.getByText('WB-304')).toBeHidden()
  await page.locator('a[href="/workshop/bookings/301"]').click()
  // A second tap that comes late finds the next step under the finger.
  await tapWhatFollows(page, 'تسجيل وصول العميل', () => press(page, 'قبول الحجز'))
  await press(page, 'تسجيل وصول العميل')
  await expect(page.getByText('تم تسجيل الوصول').first()).toBeVisible()
  await expect(page.getByRole('link', { name: 'فتح أمر صيانة' })).toBeHidden()
  for (const address of ['/workshop/maintenance-orders', '/workshop/maintenance-orders/501', '/workshop/services']) {
    await page.goto(address)
    await expect(page).toHaveURL('/workshop/bookings')
  }
})
