// Measures how fast pages show their product list on a cheap phone over a slow mobile network.
//
//   (Chromium is the one on the PATH, or the one named in CHROMIUM)
//   node web-vitals.mjs [--runs 9] [--json out.json] [--service-workers allow] 'name=URL::CSS selector' ...
//
// The selector marks "the product list is shown". Targets alternate, so that the machine's noise hits all
// of them. Each run is a cold load (new browser profile) and then a warm one (new tab, same profile).
// Put a reference page in the same run (serve.mjs --ideal): compare with it, not with another day's numbers.

import { createHash, X509Certificate } from 'node:crypto'
import fs from 'node:fs'
import path from 'node:path'
import { chromium } from '@playwright/test'
import { findChromium } from '../tools/install.mjs'
import { certificate } from './serve.mjs'

const phone = {
  viewport: { width: 412, height: 915 },
  deviceScaleFactor: 2.6,
  isMobile: true,
  hasTouch: true,
  locale: 'ar',
  userAgent:
    'Mozilla/5.0 (Linux; Android 11; SM-A125F) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36',
}
const cpuSlowdown = 4
const network = { offline: false, latency: 150, downloadThroughput: 1.6e6 / 8, uploadThroughput: 750e3 / 8 }
const quietMs = 3500 // a load is over when the list is shown and the network has been quiet this long
const limitMs = 90_000

const args = process.argv.slice(2)
const option = (name, fallback) => {
  const i = args.indexOf(name)
  return i < 0 ? fallback : args.splice(i, 2)[1]
}
const runs = Number(option('--runs', 9))
const jsonFile = option('--json')
// Off unless asked for: a worker's own traffic is neither slowed nor counted here.
// A module whose default export readies a new profile: `async (context, targetName) => {}`. Its cache is emptied after.
const prepareFile = option('--prepare')
const serviceWorkers = option('--service-workers', 'block') // or allow
const targets = args.map(a => {
  const m = /^([^=]+)=(.+?)::(.+)$/s.exec(a)
  if (!m) throw new Error(`not 'name=URL::selector': ${a}`)
  return { name: m[1], url: m[2], selector: m[3] }
})
if (!targets.length) throw new Error("give at least one 'name=URL::selector'")

// Runs in the page before its own scripts.
function observe(selector) {
  if (window !== window.top) return
  const m = { lcp: 0, blocking: 0, shown: 0 }
  window.__bench = m
  new PerformanceObserver(l => {
    for (const e of l.getEntries()) m.lcp = e.startTime
  }).observe({ type: 'largest-contentful-paint', buffered: true })
  new PerformanceObserver(l => {
    for (const e of l.getEntries()) m.blocking += Math.max(0, e.duration - 50)
  }).observe({ type: 'longtask', buffered: true })
  const look = () => {
    const e = document.querySelector(selector)
    if (
      e?.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
      e.getBoundingClientRect().height > 0
    ) {
      const { port1, port2 } = new MessageChannel() // its message comes after this frame is painted
      port1.onmessage = () => {
        m.shown = performance.now()
      }
      port2.postMessage(0)
    } else requestAnimationFrame(look)
  }
  requestAnimationFrame(look)
}

const kindOf = (type, mime) => {
  if (/javascript/.test(mime) || type === 'Script') return 'js'
  if (/css/.test(mime)) return 'css'
  if (/font/.test(mime) || type === 'Font') return 'font'
  if (/^image/.test(mime) || type === 'Image') return 'image'
  return 'other'
}

const prepare = prepareFile && (await import(path.resolve(prepareFile))).default
async function newProfile(browser, target) {
  const context = await browser.newContext({ ...phone, serviceWorkers })
  if (prepare) {
    await prepare(context, target)
    const page = await context.newPage()
    await (await context.newCDPSession(page)).send('Network.clearBrowserCache')
    await page.close()
  }
  return context
}

async function load(context, { url, selector }) {
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  const seen = new Map()
  const r = { js: 0, css: 0, font: 0, image: 0, other: 0, total: 0, requests: 0, failed: 0 }
  let open = 0
  let last = Date.now()
  const done = () => {
    open -= 1
    last = Date.now()
  }
  cdp.on('Network.requestWillBeSent', e => {
    if (!/^https?:/.test(e.request.url)) return
    if (!seen.has(e.requestId)) {
      open += 1
      seen.set(e.requestId, {})
    }
    last = Date.now()
  })
  cdp.on('Network.requestServedFromCache', e => {
    if (seen.has(e.requestId)) seen.get(e.requestId).cached = true
  })
  cdp.on('Network.responseReceived', e => {
    const s = seen.get(e.requestId)
    if (!s) return
    s.kind = kindOf(e.type, e.response.mimeType)
    s.cached ||= e.response.fromDiskCache || e.response.fromServiceWorker
  })
  cdp.on('Network.loadingFinished', e => {
    const s = seen.get(e.requestId)
    if (!s) return
    done()
    if (s.cached) return
    r.requests += 1
    r[s.kind || 'other'] += e.encodedDataLength
    r.total += e.encodedDataLength
  })
  cdp.on('Network.loadingFailed', e => {
    if (seen.has(e.requestId)) {
      done()
      r.failed += 1
    }
  })
  await cdp.send('Network.enable')
  await cdp.send('Network.emulateNetworkConditions', network)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: cpuSlowdown })
  await page.addInitScript(observe, selector)
  const start = Date.now()
  await page.goto(url, { waitUntil: 'commit', timeout: limitMs })
  for (;;) {
    await new Promise(ok => setTimeout(ok, 200))
    const shown = await page.evaluate(() => window.__bench?.shown)
    // What had to come before the page could be used.
    if (shown) r.untilShown ??= r.js + r.css + r.font
    if (shown && open <= 0 && Date.now() - last > quietMs) break
    if (Date.now() - start > limitMs)
      throw new Error(`${url}: ${shown ? 'the network never went quiet' : `'${selector}' was never shown`}`)
  }
  Object.assign(
    r,
    await page.evaluate(() => ({
      fcp: performance.getEntriesByName('first-contentful-paint')[0]?.startTime,
      ...window.__bench,
    })),
  )
  r.shown = Math.max(r.shown, r.fcp ?? 0) // the main thread is done with a frame a little before it is on the screen
  await cdp.send('HeapProfiler.collectGarbage')
  r.heap = (await cdp.send('Runtime.getHeapUsage')).usedSize
  await page.close()
  return r
}

const spki = createHash('sha256')
  .update(new X509Certificate(certificate().cert).publicKey.export({ type: 'spki', format: 'der' }))
  .digest('base64')
const browser = await chromium.launch({
  executablePath: findChromium(),
  args: [
    '--no-sandbox',
    `--ignore-certificate-errors-spki-list=${spki}`,
    '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost',
  ], // nothing leaves this machine
})
const results = Object.fromEntries(targets.map(t => [t.name, { cold: [], warm: [] }]))
try {
  for (const t of targets) {
    // one load that does not count, so that servers have compressed and cached their files
    const context = await newProfile(browser, t)
    await load(context, t)
    await context.close()
  }
  for (let i = 0; i < runs; i += 1) {
    for (let k = 0; k < targets.length; k += 1) {
      const t = targets[(i + k) % targets.length]
      const context = await newProfile(browser, t)
      try {
        results[t.name].cold.push(await load(context, t))
        results[t.name].warm.push(await load(context, t))
      } finally {
        await context.close()
      }
      process.stderr.write(`run ${i + 1}/${runs} ${t.name}\n`)
    }
  }
} finally {
  await browser.close()
}

const kb = v => (v / 1024).toFixed(v < 10_240 ? 1 : 0)
const ms = v => String(Math.round(v))
const columns = [
  ['js KB', 'js', kb],
  ['css KB', 'css', kb],
  ['font KB', 'font', kb],
  ['image KB', 'image', kb],
  ['other KB', 'other', kb],
  ['total KB', 'total', kb],
  ['requests', 'requests', ms],
  ['FCP ms', 'fcp', ms],
  ['LCP ms', 'lcp', ms],
  ['list shown ms', 'shown', ms],
  ['blocking ms', 'blocking', ms],
  ['heap MB', 'heap', v => (v / 1048576).toFixed(1)],
]
const cell = (list, key, show) => {
  const v = list.map(r => r[key] ?? NaN).sort((a, b) => a - b)
  const median = show((v[(v.length - 1) >> 1] + v[v.length >> 1]) / 2)
  const [min, max] = [show(v[0]), show(v.at(-1))]
  return min === max ? median : `${median} (${min}–${max})`
}
console.log(
  `Chromium ${browser.version()}, ${runs} runs, median (min–max), CPU ÷${cpuSlowdown}, 1.6 Mbit/s down, 750 kbit/s up, ${network.latency} ms`,
)
for (const visit of ['cold', 'warm']) {
  console.log(`\n| ${visit} load | ${columns.map(c => c[0]).join(' | ')} |\n|${' --- |'.repeat(columns.length + 1)}`)
  for (const t of targets)
    console.log(
      `| ${t.name} | ${columns.map(([, key, show]) => cell(results[t.name][visit], key, show)).join(' | ')} |`,
    )
}
for (const t of targets) {
  const failed = Math.max(...results[t.name].cold.map(r => r.failed))
  if (failed)
    console.log(
      `\n${t.name}: ${failed} requests failed in a cold load (other hosts are out of reach), so it really weighs more.`,
    )
}
if (jsonFile) fs.writeFileSync(jsonFile, JSON.stringify(results, null, 1))
