// How the consoles' lists feel on a cheap phone when the market has 2,000 of everything:
// `node bench/long-lists.mjs http://localhost:4173`, the address of a built app with the sandbox behind it.
import { cpuSlowdown, openPhone } from './phone.mjs'
import { signIn } from './profiles.mjs'

const url = process.argv[2] ?? 'http://localhost:4173'
const polls = 100
/** The first polls compile code that stays, so growth is counted from after them, and half a megabyte is none. */
const firstPolls = 10
const noGrowth = 0.5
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
  const { browser, page, phone, memory, slowestLetter } = await openPhone(url, `long-${name}-${Date.now()}`)
  try {
    await page.request.post('/api/v1/sandbox/control', { data: { longLists: {} } })
    await signIn(page, name, url)
    await page.goto(path)
    await page.locator('main [data-rows] > *').first().waitFor({ timeout: 60_000 })
    await page.waitForTimeout(2500)
    const before = await memory()
    await phone.send('Emulation.setCPUThrottlingRate', { rate: cpuSlowdown })
    const letter = await slowestLetter(['ال', 'م', 'قط'])
    await phone.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    await page.getByRole('searchbox').first().fill('')

    const atRest = async () => {
      // Until the read cache has let go of the last raw reply.
      await page.waitForTimeout(9000)
      return (await memory()).megabytes
    }
    const cells = [
      judged(letter, 110, 0, 'ms'),
      judged(before.nodes, 3000, 0),
      judged((await memory()).megabytes, 25, 1, 'MB'),
    ]
    if (name in polled) {
      const start = await poll(page, polled[name], firstPolls).then(atRest)
      const peak = (await poll(page, polled[name], polls).then(memory)).megabytes
      const end = await atRest()
      cells.push(
        `${start.toFixed(1)} → ${judged(end, start + noGrowth, 1, 'MB')}, with a fresh reply ${judged(peak, 25, 1, 'MB')}`,
      )
    }
    console.log(`| ${name} | ${cells.join(' | ')} |`)
  } finally {
    await browser.close()
  }
}

function judged(value, bar, decimals, unit = '') {
  return `${value.toFixed(decimals)} ${unit}${value > bar ? ', MISSED' : ''}`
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
