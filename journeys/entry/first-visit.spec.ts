import { offeredCast } from '../../sandbox/seed/people'
import { expect, signIn, test } from '../market'

for (const [phone, , label] of offeredCast) {
  test(`${label} (${phone}) signs in and lands on a living page`, async ({ page }) => {
    const refused: string[] = []
    page.on('response', reply => reply.status() >= 400 && refused.push(`${reply.status()} ${reply.url()}`))
    await page.goto('/login')
    await signIn(page, phone)
    await expect(page.getByRole('main')).toHaveText(/.{60}/)
    await page.waitForLoadState('networkidle')
    await expect(page.getByRole('status', { name: 'جاري التحميل...' })).toHaveCount(0)
    await expect(page.getByRole('button', { name: 'إعادة المحاولة' })).toHaveCount(0)
    await expect(page.getByText('غير مصرح')).toHaveCount(0)
    expect(refused).toEqual([])
  })
}
