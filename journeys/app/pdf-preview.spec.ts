import { buffer } from 'node:stream/consumers'
import type { Locator } from '@playwright/test'
import PdfDocument from 'pdfkit'
import { expect, people, signInAs, test } from '../market'

/** As banks make them: one page in a standard font that the file does not carry, one in a font that it does. */
function receipt() {
  const pdf = new PdfDocument({ size: 'A6' })
  pdf.font('Helvetica').fontSize(28).text('Transfer 21300 YER')
  pdf.addPage().font('node_modules/@expo-google-fonts/tajawal/400Regular/Tajawal_400Regular.ttf').text('سند 21300')
  pdf.end()
  return buffer(pdf)
}

const hasInk = (canvas: Locator) =>
  canvas.evaluate((element: HTMLCanvasElement) => {
    const pixels = element.getContext('2d')?.getImageData(0, 0, element.width, element.height).data ?? []
    return pixels.some((red, at) => at % 4 === 0 && red < 100 && pixels[at + 3] === 255)
  })

test('a PDF is drawn with its text, and a broken one says so', async ({ page }) => {
  const sendAndOpen = async (name: string, content: Buffer) => {
    await page.getByRole('button', { name: 'إرفاق صورة أو ملف' }).click()
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: 'اختيار صورة أو PDF' }).click()
    await (await chooser).setFiles({ name, mimeType: 'application/pdf', buffer: content })
    await expect(page.getByText(name)).toBeVisible()
    await page.getByRole('button', { name: 'إرسال', exact: true }).click()
    await page.getByRole('log').getByRole('button', { name }).click()
  }
  await signInAs(page, people.customer, '/customer/chat?listingId=101')
  await expect(page).toHaveURL(/chatId=\d+$/)

  await sendAndOpen('receipt.pdf', await receipt())
  for (const name of ['صفحة 2 من 2', 'صفحة 1 من 2'])
    await expect.poll(() => hasInk(page.getByRole('img', { name })), name).toBe(true)

  await page.goBack()
  await sendAndOpen('broken.pdf', Buffer.from('%PDF-1.4'))
  await expect(page.getByText('تعذر فتح الملف حاليًا')).toBeVisible()
})
