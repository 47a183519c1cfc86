import { expect, people, signIn, test } from '../market'

test('a question gives the focus back, and one lost in a reload does not stand in the way back', async ({ page }) => {
  await page.goto('/login')
  await signIn(page, people.customer)
  await expect(page).toHaveURL('/marketplace')
  await page.goto('/security/sessions')
  const others = page.getByRole('button', { name: 'إنهاء الجلسات الأخرى' })
  const question = page.getByRole('dialog')

  await others.press('Enter')
  await expect(question.getByRole('button', { name: 'تأكيد' })).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(question).toBeHidden()
  await expect(others).toBeFocused()

  await others.click()
  await expect(question).toBeVisible()
  await page.reload()
  await expect(others).toBeVisible()
  await expect(question).toBeHidden()

  await others.click()
  await expect(question).toBeVisible()
  await page.goBack()
  await expect(question).toBeHidden()
  await expect(page).toHaveURL('/security/sessions')
  await page.goBack()
  await expect(page).toHaveURL('/marketplace')
})
