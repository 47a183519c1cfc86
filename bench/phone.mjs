import { chromium } from '@playwright/test'
import { findChromium } from '../tools/install.mjs'
import { signIn } from './profiles.mjs'

export const cpuSlowdown = 4

export const screens = {
  phone: { viewport: { width: 412, height: 915 }, deviceScaleFactor: 1.75, isMobile: true, hasTouch: true },
  desk: { viewport: { width: 1280, height: 800 } },
}

/** A phone's browser in a market of its own, with the things that are measured on it. */
export async function openPhone(url, world, screen = screens.phone) {
  const browser = await chromium.launch({ executablePath: findChromium() })
  const context = await browser.newContext({
    ...screen,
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

  /** Presses a control, and tells how long it took until the last change on the screen was painted. */
  async function timeToShow(control) {
    // With the mouse, and at a place found beforehand: a locator's own checks would run on the slowed processor too.
    await control.scrollIntoViewIfNeeded()
    const { x, y, width, height } = await control.boundingBox()
    await page.mouse.move(x + width / 2, y + height / 2)
    await page.evaluate(watchScreen)
    await page.waitForTimeout(400)
    await page.mouse.down()
    await page.waitForTimeout(80)
    await page.mouse.up()
    await page.waitForTimeout(1500)
    return page.evaluate(() => window.stopWatching())
  }

  const slowDown = rate => phone.send('Emulation.setCPUThrottlingRate', { rate })

  return { browser, page, phone, slowDown, memory, slowestLetter, timeToShow }
}

/** A console's list in a market that has 2,000 of everything, loaded and at rest. */
export async function openLongList(url, name, path, screen) {
  const opened = await openPhone(url, `long-${name}-${Date.now()}`, screen)
  const { page } = opened
  await page.request.post('/api/v1/sandbox/control', { data: { longLists: {} } })
  // The app asks for a few hundred users or entries; here the server sends them all.
  await page.route(/\/admin\/(users|audit-logs)\?.*take=/, route => {
    const asked = route.request().url()
    return route.continue({ url: asked.replace(/take=\d+/, 'take=2000') })
  })
  await signIn(page, name, url)
  await page.goto(path)
  await page.locator('main [data-rows] > *').first().waitFor({ timeout: 60_000 })
  await page.waitForTimeout(2500)
  return opened
}

export function judged(value, bar, decimals, unit = '') {
  return `${value.toFixed(decimals)} ${unit}`.trim() + (value > bar ? ', MISSED' : '')
}

/** Runs in the page. What changes out of sight does not count, nor does the line that says the server is being asked. */
function watchScreen() {
  let pressed = 0
  let shown = 0
  addEventListener('click', event => (pressed = event.timeStamp), { capture: true, once: true })
  const isInSight = node => {
    const element = node instanceof Element ? node : node.parentElement
    if (!element?.isConnected || element.closest('[role=progressbar]')) return false
    const { top, bottom, height } = element.getBoundingClientRect()
    return height > 0 && top < innerHeight && bottom > 0
  }
  const observer = new MutationObserver(changes => {
    const nodes = changes.flatMap(({ type, target, addedNodes, oldValue }) =>
      type === 'childList' ? [...addedNodes] : target.data === oldValue ? [] : [target],
    )
    const afterPaint = () => {
      const now = performance.now()
      if (nodes.some(isInSight)) shown = now
    }
    requestAnimationFrame(() => scheduler.postTask(afterPaint, { priority: 'user-blocking' }))
  })
  observer.observe(document.querySelector('main'), { subtree: true, childList: true, characterDataOldValue: true })
  window.stopWatching = () => {
    observer.disconnect()
    if (!pressed || shown < pressed) throw new Error('The press changed nothing on the screen.')
    return shown - pressed
  }
}
