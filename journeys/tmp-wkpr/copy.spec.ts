/*
 * Copies booking slots to a later day, once undisturbed and once with four writes set to answer
 * 504, and logs when each slot request was answered.
 */
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'
for (const times of [0, 4])
test(`copy ${times}`, async ({ page, control }) => {
  test.setTimeout(60_000)
  await signInAs(page, people.workshopOwner, '/workshop/booking-slots')
  await expect(button(page, 'تعديل').first()).toBeVisible()
  await button(page, 'نسخ اليوم / أسبوع').click()
  // Fifty days of 86,400,000 ms ahead, cut to the yyyy-mm-dd that a date field takes; the day is
  // counted in UTC.
  await page.getByLabel('ابتداءً من').fill(new Date(Date.now() + 50 * 86_400_000).toISOString().slice(0, 10))
  if (times) await control({ failAfterWrite: { path: '/workshop/booking-slots', method: 'POST', status: 504, times } })
  const start = Date.now()
  const seen: string[] = []
  page.on('response', r => r.url().includes('slots') && seen.push(`${Date.now() - start} ${r.request().method()} ${r.status()} ${new URL(r.url()).search}`))
  await button(page, 'بدء النسخ').click()
  // A message that never comes is let pass, so that the log is still printed.
  await expect(page.getByText(/تم إنشاء/)).toBeVisible({ timeout: 25_000 }).catch(() => {})
  console.log(`## ${times}`, seen.length, seen.slice(0, 14).join('\n'), '...\n', seen.slice(-8).join('\n'))
})
