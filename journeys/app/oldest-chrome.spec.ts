import { expect, people, signIn, test } from '../market'
import { chooseFile } from '../waiting'

/** The real browser: what else was missing in it nobody had thought of. `npm test` fetches it and names it here. */
const executablePath = process.env.OLDEST_CHROME || undefined

test.skip(!executablePath, 'Needs Chromium 106, named in OLDEST_CHROME')
// Its software graphics stop drawing under load.
test.use({ launchOptions: { executablePath, args: ['--disable-gpu'] } })

test('in the oldest Chrome a receipt outlives a reload after the sign-in, and arrives', async ({ page, api }) => {
  await page.goto('/login')
  await signIn(page, people.customer)
  await page.goto('/marketplace/payment-result/7096')
  // As long as a photo: short values came where long ones never did.
  const receipt = { name: 'receipt.jpg', mimeType: 'image/jpeg', buffer: Buffer.alloc(300_000, 7) }
  await chooseFile(page.getByRole('button', { name: 'من الملفات' }), receipt)
  await page.getByLabel('رقم مرجع العملية').fill('TX-106')
  await page.reload()
  await expect(page.getByText(receipt.name).first()).toBeVisible()
  await page.getByRole('button', { name: 'رفع السند وإرساله للمراجعة' }).click()
  await expect(page.getByText('تم رفع سند الدفع وإرساله للمراجعة')).toBeVisible()
  expect(JSON.stringify(await api(people.customer, 'GET /orders/7096/payment'))).toContain('TX-106')
})
