/*
 * Loads the root address and waits for one Arabic text.
 */
import { expect, test } from '@playwright/test'

test('the app opens', async ({ page }) => {
  await page.goto('/')
  await expect(page.getByText('برنتوفا').first()).toBeVisible()
})
