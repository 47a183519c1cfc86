import type { Locator, Page } from '@playwright/test'

/** An impatient finger: taps all the while the button waits, and for a moment more after its label has changed. */
export const tapUntilChanged = (button: Locator) =>
  button.evaluate(async (element: HTMLElement) => {
    const label = element.textContent
    // By the clock and not by count: on a machine that stalls, a third tap would come as late as a deliberate one.
    let end = 0
    let hasChanged = false
    while (!hasChanged || performance.now() < end) {
      hasChanged = element.textContent !== label || !element.isConnected
      if (!hasChanged) end = performance.now() + 200
      element.click()
      await new Promise(resolve => setTimeout(resolve, 50))
    }
  })

/**
 * The late half of a double tap: after `firstTap`, the button with this text is tapped the moment it is the only one.
 * The page watches for that itself, since a tap sent from here may take longer than the buttons rest.
 */
export async function tapWhatFollows(page: Page, text: string, firstTap: () => Promise<void>) {
  const watch = await page.evaluateHandle(text => {
    const tapped = new Promise<void>(done => {
      new MutationObserver((_, observer) => {
        const [button, other] = [...document.querySelectorAll('button')].filter(one => one.textContent === text)
        if (!button || other) return
        observer.disconnect()
        setTimeout(() => done(button.click()))
      }).observe(document.body, { childList: true, characterData: true, subtree: true })
    })
    return { tapped }
  }, text)
  await firstTap()
  await watch.evaluate(({ tapped }) => tapped)
}
