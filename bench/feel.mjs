// How the search feels on a cheap phone once a thousand offers are found: `node bench/feel.mjs http://localhost:4173`.
// The address is that of a built app with the sandbox behind it (`vite build --mode sandbox`, `vite preview`).
import { cpuSlowdown, openPhone } from './phone.mjs'

const url = process.argv[2] ?? 'http://localhost:4173'
const wanted = 1000

const { browser, page, phone, slowDown, memory, slowestLetter } = await openPhone(url, `feel-${Date.now()}-large`)

let found = 0
page.on('response', response => {
  const { pathname, searchParams } = new URL(response.url())
  if (pathname.endsWith('/listings') && response.ok()) found = Number(searchParams.get('page')) * 20
})

/** The frames from here on that took longer than a screen needs, in milliseconds. */
const watchFrames = () =>
  page.evaluate(() => {
    const frames = []
    window.feel = { frames }
    let last = performance.now()
    const step = now => {
      frames.push(now - last)
      last = now
      if (window.feel.frames === frames) requestAnimationFrame(step)
    }
    requestAnimationFrame(step)
  })
const frames = () => page.evaluate(() => window.feel.frames.splice(0).slice(1))

/** Flings through the list as far as it goes, until so many offers are there. */
async function scrollThrough() {
  const { width, height } = page.viewportSize()
  for (let fling = 0; found < wanted && fling < 200; fling += 1) {
    await phone.send('Input.synthesizeScrollGesture', {
      x: width / 2,
      y: height * 0.7,
      yDistance: -6000,
      speed: 8000,
      gestureSourceType: 'mouse',
    })
  }
  if (found < wanted) throw new Error(`Only ${found} offers came`)
}

/** From the tap on a result until its page names it; nothing when that page never does. */
async function tapToListing() {
  const title = await page.locator('main h3').first().textContent()
  await page.evaluate(title => {
    addEventListener(
      'click',
      ({ timeStamp }) => {
        const look = () => {
          const isThere =
            location.pathname.includes('/listing/') && !document.querySelector('[role=searchbox], [type=search]')
          if (isThere && document.querySelector('main')?.textContent.includes(title)) {
            setTimeout(() => {
              window.listingShown = performance.now() - timeStamp
            })
          } else requestAnimationFrame(look)
        }
        look()
      },
      { once: true, capture: true },
    )
  }, title)
  await page.getByRole('link', { name: title, exact: true }).first().tap()
  const shown = await page.waitForFunction(() => window.listingShown, null, { timeout: 5000 }).catch(() => null)
  return shown?.jsonValue()
}

try {
  await page.goto('/login')
  await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  await page.waitForURL('**/marketplace')
  await page.goto('/marketplace/search')
  await page.getByText('نتيجة متاحة').waitFor()
  await page.waitForTimeout(2500)

  const before = await memory()
  await slowDown(cpuSlowdown)
  await watchFrames()
  await page.waitForTimeout(3000)
  const resting = await frames()
  await scrollThrough()
  const scrolled = (await frames()).sort((one, other) => one - other)
  const after = await memory()
  const offers = found
  const letter = await slowestLetter(['فحم', 'ات ف', 'رامل'])
  const listing = await tapToListing()

  const ms = value => `${Math.round(value)} ms`
  const mb = ({ megabytes, nodes }) => `${megabytes.toFixed(1)} MB, ${nodes} elements`
  console.log(`\n| search with ${offers} offers, processor ÷${cpuSlowdown} | |\n|---|---|`)
  console.log(`| slowest letter, from the key to the screen | ${ms(letter)} |`)
  console.log(`| longest frame while scrolling through them | ${ms(scrolled.at(-1))} |`)
  console.log(`| longest frame at rest: what this machine adds | ${ms(Math.max(...resting))} |`)
  console.log(`| 99 of 100 frames within | ${ms(scrolled[Math.floor(scrolled.length * 0.99)])} |`)
  console.log(`| memory with the first page | ${mb(before)} |`)
  console.log(`| memory after scrolling | ${mb(after)} |`)
  console.log(`| from a tap on a result to the listing | ${listing ? ms(listing) : 'never shown'} |`)
} finally {
  await browser.close()
}
