import type { Page } from '@playwright/test'
import { expect } from '../market'

export const withLocation = { permissions: ['geolocation'], geolocation: { latitude: 15.35, longitude: 44.2 } }

export async function findDelivery(driver: Page, orderId: string | number) {
  await driver.getByRole('searchbox').fill(`BR-${orderId}`)
  await expect(driver.getByRole('group', { name: /^SH-\d+$/ })).toHaveCount(1)
  return driver.getByRole('group', { name: `SH-${50_000 + Number(orderId)}`, exact: true })
}

/** The button rests for a moment after each step, against double taps. */
export async function takeNextStep(driver: Page, status: string) {
  const step = driver.getByRole('button', { name: `الحالة التالية: ${status}` })
  await expect(step).toBeVisible()
  await expect(driver.getByRole('region', { name: 'الشحنات' }).locator('[aria-busy]')).toHaveCount(0)
  await step.click()
}
