import type { Locator } from '@playwright/test'

/** An impatient finger: taps all the while the button waits, and three times more after its label has changed. */
export const tapUntilChanged = (button: Locator) =>
  button.evaluate(async (element: HTMLElement) => {
    const label = element.textContent
    for (let late = 0; late < 3; late += Number(element.textContent !== label || !element.isConnected)) {
      element.click()
      await new Promise(resolve => setTimeout(resolve, 50))
    }
  })
