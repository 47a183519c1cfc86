import type { Page } from '@playwright/test'
import { button } from '../controls'
import { expect } from '../market'

export const link = (page: Page, name: string) => page.getByRole('main').getByRole('link', { name, exact: true })
const status = /\/provider-onboarding\/status/
/** The status page may be answered from the read cache for eight seconds. */
export const soon = { timeout: 20_000 }

export async function fillStep(page: Page, fields: Record<string, string>) {
  for (const [label, text] of Object.entries(fields)) await page.getByLabel(label, { exact: true }).fill(text)
  await button(page, 'حفظ ومتابعة').click()
}

async function chooseFile(page: Page, opener: string, name: string) {
  const choosing = page.waitForEvent('filechooser')
  await button(page, opener).click()
  await (await choosing).setFiles({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await expect(button(page, `إزالة ${name}`)).toBeVisible()
}

export async function sendDocument(page: Page, name: string) {
  await button(page, 'رفع الملف الأول').click()
  await chooseFile(page, 'اختيار صورة أو PDF', name)
  await button(page, 'إرسال طلب التوثيق').click()
}

export async function subscribe(page: Page) {
  await chooseFile(page, 'اختيار ملف', 'proof.pdf')
  await button(page, 'رفع السند وإرسال الاشتراك للمراجعة').click()
  await expect(page).toHaveURL(status)
}
