import type { Locator, Page } from '@playwright/test'

type Within = Page | Locator

export const button = (within: Within, name: string) => within.getByRole('button', { name, exact: true })
export const labelled = (within: Within, name: string) => within.getByLabel(name, { exact: true })
export const row = (within: Within, text: string) => within.getByRole('row').filter({ hasText: text })
export const messages = (within: Within) => within.getByRole('log', { name: 'الرسائل' })
export const openTab = (within: Within, name: string) => within.getByRole('tab', { name }).click()

/** For what may go away by itself before one presses, since the app waits for its answer, too. */
export const pressIfThere = (button: Locator) => button.click({ timeout: 5000 }).catch(() => {})
