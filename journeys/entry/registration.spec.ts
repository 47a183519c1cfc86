import type { Page } from '@playwright/test'
import { expect, type Market, people, signIn, test } from '../market'
import { soon, subscribe } from '../provider/applying'

// Outside production the code that the server sends stands in its field already.
const codeField = (page: Page) => page.getByLabel('رمز التحقق', { exact: true })

async function fillIn(page: Page, fields: Record<string, string>) {
  for (const [label, text] of Object.entries(fields)) await page.getByLabel(label, { exact: true }).fill(text)
}

/** A photo as a phone's camera makes them, far larger than what may be sent. */
async function takePhoto(page: Page, side: string) {
  const picture = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 700, height: 500 })
    const context = canvas.getContext('2d') as CanvasRenderingContext2D
    const grain = context.createImageData(700, 500)
    grain.data.forEach((_, at) => {
      grain.data[at] = at % 4 === 3 ? 255 : 180 + Math.random() * 40
    })
    context.putImageData(grain, 0, 0)
    return canvas.toDataURL('image/png').split(',')[1] ?? ''
  })
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('group', { name: side }).getByRole('button', { name: 'المعرض' }).click()
  const file = { name: `${side}.png`, mimeType: 'image/png', buffer: Buffer.from(picture, 'base64') }
  await (await choosing).setFiles(file)
  await expect(page.getByRole('button', { name: `إزالة ${side}.jpg` })).toBeEnabled()
}

/** Everything up to the documents. */
async function apply(page: Page) {
  test.slow()
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 15.35, longitude: 44.2 })
  await page.goto('/register')
  await page.getByLabel('نوع الحساب').selectOption('تاجر')
  await fillIn(page, {
    'الاسم الكامل': 'صالح العنسي',
    'رقم الجوال': '770 123-456',
    'البريد الإلكتروني': 's@example.com',
  })
  for (const level of ['المحافظة', 'المدينة', 'المديرية']) await page.getByLabel(level).selectOption({ index: 1 })
  await fillIn(page, { 'اسم المتجر': 'قطع العنسي', 'وصف النشاط': 'قطع غيار أصلية ومستعملة' })
  await page.getByLabel('العنوان').click()
  await page.getByRole('button', { name: 'تحديد موقعي' }).click()
  await expect(page.getByRole('dialog')).toContainText('صنعاء')
  await page.getByRole('button', { name: 'تأكيد الموقع' }).click()
  await page.getByRole('button', { name: 'إرسال رمز التحقق' }).click()
  await page.getByRole('button', { name: 'متابعة إلى رفع الوثائق' }).click()
  await takePhoto(page, 'صورة الوجه الأمامي')
}

/** For certain; a connection that merely breaks makes some browsers send again by themselves. */
const loseAnswer = (page: Page) =>
  page.route(
    '**/auth/register/*',
    async route => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )

async function applications(api: Market['api']) {
  const queue = await api<{ organization_name: string }[]>(people.administrator, 'GET /admin/verifications')
  return queue.map(one => one.organization_name).filter(name => name.includes('العنسي'))
}

test('a new customer registers and lands where they were going', async ({ page }) => {
  await page.goto('/marketplace/my-orders')
  await page.getByRole('link', { name: 'إنشاء حساب جديد' }).click()
  await page.getByLabel('نوع الحساب').selectOption('عميل')
  await page.getByRole('button', { name: 'إرسال رمز التحقق' }).click()
  await expect(page.getByLabel('الاسم الكامل')).toBeFocused()
  await fillIn(page, { 'الاسم الكامل': 'ندى علي', 'رقم الجوال': '٧٧٠١٢٣٤٥٧', 'البريد الإلكتروني': 'nada@example.com' })
  await page.getByRole('button', { name: 'إرسال رمز التحقق' }).click()

  await expect(codeField(page)).toHaveValue(/^\d{6}$/)
  await page.goBack()
  await expect(page.getByLabel('الاسم الكامل')).toHaveValue('ندى علي')
  await page.getByRole('button', { name: 'إرسال رمز التحقق' }).click()
  await page.getByRole('button', { name: 'إنشاء حساب العميل' }).dblclick()
  await expect(page).toHaveURL('/marketplace/my-orders')
  await page.goBack()
  await expect(page).not.toHaveURL(/register|login/)
})

test('a merchant closes the app half-way, finds everything again, and goes on to the hub', async ({
  page,
  context,
  api,
}) => {
  await apply(page)
  await page.close()

  const again = await context.newPage()
  await again.goto('/')
  await expect(again.getByText('صورة الوجه الأمامي.jpg')).toBeVisible()
  await expect(codeField(again)).toHaveValue('')
  await takePhoto(again, 'صورة الوجه الخلفي')
  await again.goBack()
  await again.goBack()
  await expect(again.getByLabel('المديرية')).not.toHaveValue('-1')
  await expect(again.getByLabel('اسم المتجر')).toHaveValue('قطع العنسي')
  await expect(again.getByText('تم حفظ الموقع المحدد')).toBeVisible()

  await again.getByRole('button', { name: 'إرسال رمز التحقق' }).click()
  await again.getByRole('button', { name: 'متابعة إلى رفع الوثائق' }).click()
  await again.getByRole('button', { name: 'إرسال طلب الانضمام' }).click()
  await expect(again.getByText('تم إرسال طلبك بنجاح')).toBeVisible()
  await again.reload()
  await expect(again.getByText('تم إرسال طلبك بنجاح')).toBeVisible()
  await again.getByRole('button', { name: 'تأكيد' }).click()
  await expect(again).toHaveURL('/provider-onboarding/subscription')

  await subscribe(again)
  const queue = await api<{ id: string; organization_name: string }[]>(people.administrator, 'GET /admin/verifications')
  const request = queue.find(one => one.organization_name === 'قطع العنسي')
  await api(people.administrator, `POST /admin/verifications/${request?.id}/approve`, {})
  await expect(again).toHaveURL('/merchant/hub', soon)
})

test('the line drops while an application is sent: nothing is lost, nothing sent twice', async ({
  page,
  context,
  api,
}) => {
  await apply(page)
  await takePhoto(page, 'صورة الوجه الخلفي')
  const send = page.getByRole('button', { name: 'إرسال طلب الانضمام' })
  await context.setOffline(true)
  await send.click()
  await expect(page.getByText(/لم يُرسل شيء/)).toBeVisible()
  await context.setOffline(false)

  await loseAnswer(page)
  await send.click()
  await page.getByRole('button', { name: 'التأكيد الآن' }).click()
  await expect(page.getByText('تم إرسال طلبك بنجاح')).toBeVisible()

  expect(await applications(api)).toEqual(['قطع العنسي'])
  await page.getByRole('button', { name: 'تأكيد' }).click()
  await expect(page).toHaveURL('/provider-onboarding/subscription')
})

test('an application is corrected after its answer was lost: its owner learns which one stands', async ({
  page,
  api,
}) => {
  await apply(page)
  await takePhoto(page, 'صورة الوجه الخلفي')
  await loseAnswer(page)
  await page.getByRole('button', { name: 'إرسال طلب الانضمام' }).click()
  await page.getByRole('button', { name: 'الخروج دون انتظار' }).click()
  const unanswered = page.getByText('أُرسل طلبك من قبل ولم يصل الرد')
  await expect(unanswered).toBeVisible()
  await page.reload()
  await expect(unanswered).toBeVisible()

  await page.goBack()
  await page.goBack()
  await page.getByLabel('اسم المتجر').fill('العنسي لقطع الغيار')
  const note = page.getByText('سُجل ما أرسلته أولًا باسم «قطع العنسي»')
  const sendCode = page.getByRole('button', { name: 'إرسال رمز التحقق' })
  // Just after "back" a tap on the same spot counts as the second of two, and one taps again.
  await expect(async () => {
    if (await sendCode.isVisible()) await sendCode.click()
    await expect(note).toBeVisible({ timeout: 5000 })
  }).toPass()
  // It is written down as it appears, and nobody reloads in that very moment.
  await page.waitForTimeout(300)
  await page.reload()
  await expect(note).toBeVisible()
  expect(await applications(api)).toEqual(['قطع العنسي'])
  await page.getByRole('button', { name: 'تأكيد' }).click()
  await signIn(page, '770123456')
  await expect(page).toHaveURL('/provider-onboarding/subscription')
})
