import type { Page } from '@playwright/test'
import { button, labelled } from '../controls'
import { expect, people, signInAs, tapMap, test } from '../market'
import { neverAnswer, sendAgain } from '../waiting'

const address = '/organization/branches-employees'
const confirmNow = (page: Page) => button(page, 'تأكيد الحفظ الآن')

async function fillBranch(page: Page, name: string) {
  await button(page, 'إضافة فرع').first().click()
  const form = page.getByRole('dialog', { name: 'فرع جديد' })
  await form.getByLabel('اسم الفرع الجديد').fill(name)
  await form.getByLabel('المدينة').selectOption({ label: 'تعز' })
  return form
}

async function fillEmployee(page: Page, name: string) {
  await button(page, 'إضافة موظف').click()
  const form = page.getByRole('dialog', { name: 'موظف جديد' })
  await form.getByLabel('اسم الموظف').fill(name)
  await form.getByLabel('جوال الموظف').fill('770555123')
  return { form, save: button(form, 'إضافة موظف بصلاحيات مبدئية') }
}

/** The next employee is saved, but the answer is lost, and nobody can look until `page.unrouteAll()`. */
async function loseEmployee(page: Page, control: (order: object) => Promise<void>) {
  await control({ failAfterWrite: { path: '/organizations/*/employees', method: 'POST' } })
  await page.route('**/organizations/*/employees', route =>
    route.request().method() === 'GET' ? route.abort() : route.fallback(),
  )
}

test('a lost answer that can be read back passes unseen', async ({ page, control }) => {
  await signInAs(page, people.warehouse, address)
  await control({ failAfterWrite: { path: '/organizations/*/branches', method: 'POST', status: 504 } })
  await button(await fillBranch(page, 'مخزن إب'), 'إضافة فرع').click()
  await expect(page.getByText('تمت إضافة الفرع')).toBeVisible()
  await expect(labelled(page, 'مخزن إب')).toHaveCount(1)
})

test('while nothing can be read, the person waits and confirms; neither Escape nor a stray tap opens the form', async ({
  page,
  control,
}) => {
  await signInAs(page, people.storeOwner, address)
  const { form, save } = await fillEmployee(page, 'هشام الوصابي')
  await loseEmployee(page, control)
  await save.click()
  await expect(confirmNow(page)).toBeVisible()
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
  await page.mouse.click(200, 20)
  await expect(confirmNow(page)).toBeVisible()
  await page.unrouteAll()
  await sendAgain(page)
  await expect(page.getByText('تمت إضافة الموظف')).toBeVisible()
  await expect(form).toBeHidden()
  await expect(labelled(page, 'هشام الوصابي')).toHaveCount(1)
})

test('after a reload the form looks first: what arrived is told as saved, and the same again is a second record', async ({
  page,
}) => {
  await signInAs(page, people.storeOwner, address)
  const { save } = await fillEmployee(page, 'هشام الوصابي')
  const { isThere } = await neverAnswer(page, '**/organizations/*/employees')
  await save.click()
  await isThere
  await page.reload()
  await button(page, 'إضافة موظف').click()
  await expect(page.getByText('تمت إضافة الموظف')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(labelled(page, 'هشام الوصابي')).toHaveCount(1)
})

test('after a reload, what never arrived is simply unsaved', async ({ page, control }) => {
  await signInAs(page, people.storeOwner, address)
  const { save } = await fillEmployee(page, 'هشام الوصابي')
  await control({ fail: { path: '/organizations/*/employees', method: 'POST', status: 504 } })
  await save.click()
  await expect(confirmNow(page)).toBeVisible()
  await page.reload()
  await button(page, 'إضافة موظف').click()
  await expect(page.getByLabel('اسم الموظف')).toBeDisabled()
  await expect(page.getByText('هذه كتابتك السابقة التي لم تُحفظ بعد.')).toBeVisible()
  await save.click()
  await expect(page.getByText('تمت إضافة الموظف')).toBeVisible()
  await expect(labelled(page, 'هشام الوصابي')).toHaveCount(1)
})

test('whoever leaves an unanswered press finds the page as the server has it', async ({ page, control }) => {
  await signInAs(page, people.storeOwner, address)
  const branch = labelled(page, 'فرع حدة')
  await control({ failAfterWrite: { path: '/organizations/*/branches/*/closure', status: 504, times: 2 } })
  await button(branch, 'إغلاق').click()
  await button(page, 'إغلاق الفرع').click()
  await button(page, 'الخروج دون انتظار').click()
  await expect(page.getByText('لم يصل الرد بعد')).toBeHidden()
  await expect(branch).toContainText('مغلق مؤقتًا')
})

test('a page’s form waits for a dead line, and its record is there once', async ({ page }) => {
  await signInAs(page, people.storeOwner, '/merchant/branches')
  await page.getByRole('link', { name: 'إضافة فرع' }).click()
  await page.getByLabel('اسم الفرع *').fill('فرع الروضة')
  await button(page, 'تحديد الموقع على الخريطة').click()
  await tapMap(page, 150, 200)
  await expect(page.getByRole('dialog')).toContainText('صنعاء')
  await button(page, 'تأكيد الموقع').click()
  await page.route('**/organizations/*/branches', route => route.abort())
  await button(page, 'حفظ الفرع').click()
  await expect(confirmNow(page)).toBeVisible()
  await page.waitForTimeout(5000)
  await expect(button(page, 'حفظ الفرع')).toBeDisabled()
  await page.unroute('**/organizations/*/branches')
  await sendAgain(page)
  await expect(page.getByRole('link', { name: /^فرع فرع الروضة/ })).toHaveCount(1)
})

test('offline, nothing is sent and the form says so', async ({ page, context }) => {
  await signInAs(page, people.storeOwner, address)
  const { form, save } = await fillEmployee(page, 'هشام الوصابي')
  await context.setOffline(true)
  await save.click()
  await expect(form.getByRole('alert')).toContainText('لم يُرسل شيء')
  await context.setOffline(false)
  await save.click()
  await expect(page.getByText('تمت إضافة الموظف')).toBeVisible()
})

test('a photo that was taken without a line is held until there is one', async ({ page, context }) => {
  await signInAs(page, people.customer, '/customer/chat?chatId=404')
  await button(page, 'إرفاق صورة أو ملف').click()
  const choosing = page.waitForEvent('filechooser')
  await button(page, 'اختيار صورة أو PDF').click()
  const chooser = await choosing
  await context.setOffline(true)
  await chooser.setFiles({ name: 'chassis.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  const again = button(page, 'أعد المحاولة')
  await expect(again).toBeVisible()
  await context.setOffline(false)
  await again.click()
  await expect(again).toBeHidden()
  await expect(page.getByText('chassis.pdf')).toBeVisible()
})
