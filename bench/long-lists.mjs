// How the consoles' lists feel on a cheap phone when the market has 2,000 of everything:
// `node bench/long-lists.mjs http://localhost:4173`, the address of a built app with the sandbox behind it.
import { cpuSlowdown, judged, openLongList } from './phone.mjs'

const url = process.argv[2] ?? 'http://localhost:4173'
const polls = 100
/** Polls compile code that stays. So growth is counted from after the first ones, and under a megabyte is none. */
const firstPolls = 10
const noGrowth = 1
const lists = {
  'merchant-orders': '/merchant/orders',
  'merchant-listings': '/merchant/listings',
  'merchant-stock': '/merchant/inventory',
  'admin-users': '/admin/users',
  'admin-payments': '/finance/review',
  'admin-bank-accounts': '/admin/payments-bank-accounts',
  'admin-audit': '/admin/audit-logs',
}
/** The pages that are also loaded again and again, with the request that tells of it. */
const polled = { 'merchant-orders': '/api/v1/merchant/orders', 'admin-users': '/api/v1/admin/users' }

console.log(
  `\n| long lists, processor ÷${cpuSlowdown} | slowest letter (100 ms) | elements (3,000) | memory (25 MB) | after ${polls} polls |\n|---|---|---|---|---|`,
)
for (const [name, path] of Object.entries(lists)) {
  const { browser, page, slowDown, memory, slowestLetter } = await openLongList(url, name, path)
  try {
    const before = await memory()
    await slowDown(cpuSlowdown)
    const letter = await slowestLetter(['ال', 'م', 'قط'], { takesBack: true })
    await slowDown(1)

    const cells = [
      judged(letter, 110, 0, 'ms'),
      judged(before.nodes, 3000, 0),
      judged((await memory()).megabytes, 25, 1, 'MB'),
    ]
    if (name in polled) {
      await poll(page, polled[name], firstPolls)
      const start = await watchMemory(page, memory)
      await poll(page, polled[name], polls)
      const { least, most } = await watchMemory(page, memory)
      const grown = judged(least, start.least + noGrowth, 1, 'MB')
      cells.push(`${start.least.toFixed(1)} → ${grown}; with a fresh reply ${judged(most, 25, 1, 'MB')}`)
    }
    console.log(`| ${name} | ${cells.join(' | ')} |`)
  } finally {
    await browser.close()
  }
}

/** Over twenty seconds, since the read cache holds each raw reply for eight and the page also polls by itself. */
async function watchMemory(page, memory) {
  const seen = []
  for (let look = 0; look < 10; look++) {
    seen.push((await memory()).megabytes)
    await page.waitForTimeout(2000)
  }
  return { least: Math.min(...seen), most: Math.max(...seen) }
}

/** The refresh button takes the same way as a poll, without the wait between two. */
async function poll(page, path, times) {
  const refresh = page.locator('header button[aria-label^="تحديث"]')
  for (let round = 0; round < times; round++) {
    const answered = page.waitForEvent('requestfinished', request => new URL(request.url()).pathname === path)
    await refresh.dispatchEvent('click')
    await answered
    await page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' })
  }
}
