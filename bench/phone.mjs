import { chromium } from '@playwright/test'
import { findChromium } from '../tools/install.mjs'

export const cpuSlowdown = 4

/** A phone's browser in a market of its own, with the two things that are measured on it. */
export async function openPhone(url, world) {
  const browser = await chromium.launch({ executablePath: findChromium() })
  const context = await browser.newContext({
    viewport: { width: 412, height: 915 },
    deviceScaleFactor: 1.75,
    isMobile: true,
    hasTouch: true,
    locale: 'ar',
    baseURL: url,
    serviceWorkers: 'block',
  })
  await context.addCookies([{ name: 'sandbox-world', value: world, url }])
  const page = await context.newPage()
  const phone = await context.newCDPSession(page)

  async function memory() {
    await phone.send('HeapProfiler.collectGarbage')
    const { usedSize } = await phone.send('Runtime.getHeapUsage')
    const nodes = await page.evaluate(() => document.querySelectorAll('*').length)
    return { megabytes: usedSize / 1048576, nodes }
  }

  /** Types at a quick pace, with a rest in which the results change, and tells how long the slowest letter took to show. */
  async function slowestLetter(parts, { takesBack = false } = {}) {
    await page.evaluate(() => {
      window.letters = []
      new PerformanceObserver(list => {
        for (const { name, duration } of list.getEntries()) if (/^key|input/.test(name)) window.letters.push(duration)
      }).observe({ type: 'event', durationThreshold: 16 })
    })
    await page.getByRole('searchbox').first().focus()
    for (const part of parts) {
      await page.keyboard.type(part, { delay: 90 })
      await page.waitForTimeout(320)
    }
    // Taking letters back brings rows back, which is the heavier way.
    for (const _letter of takesBack ? parts.join('') : '') await page.keyboard.press('Backspace', { delay: 120 })
    await page.waitForTimeout(1000)
    return page.evaluate(() => Math.max(16, ...window.letters))
  }

  return { browser, page, phone, memory, slowestLetter }
}
