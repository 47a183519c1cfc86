// `npm run bench`: the built app on a cheap phone and a slow line, beside a static page that does the least possible.
// It ends with how a long search and long lists feel. `npm run bench -- login` measures only the named pages; `--runs 3` is shorter.
import { spawn } from 'node:child_process'
import fs from 'node:fs'
import { createServer } from 'node:net'
import { installChromium, installPackages, root, run } from '../tools/install.mjs'
import { serve } from './serve.mjs'

const firstRow = 'main [data-rows] > *'

/** Pages and what tells that they can be used, with the bars they must stay under. */
const pages = {
  login: { path: '/login', shown: 'form button[type=submit]', bars: { firstPaint: 1.0, shown: 2.8, kB: 85 } },
  'guest-home': {
    path: '/marketplace',
    shown: 'section[aria-label="قطع مختارة من السوق"] h3',
    bars: { shown: 2.6, shownWarm: 1.7, kB: 85, blocking: 100, heap: 2.5 },
  },
  'merchant-orders': { path: '/merchant/orders', shown: firstRow, bars: { shown: 4.5, kB: 160 } },
  'admin-users': { path: '/admin/users', shown: firstRow, bars: { shown: 4.5, kB: 160 } },
}

await installPackages()
const chromium = installChromium()
const args = process.argv.slice(2)
const named = args.filter(arg => arg in pages)
const others = args.filter(arg => !(arg in pages))
const stdio = ['ignore', 'ignore', 'inherit']

if (run('vite', ['build', '--mode', 'sandbox', '--outDir', 'dist-bench'], { stdio }) !== 0) process.exit(1)
// Free ports, since whatever else answers on a fixed one would be measured in the app's place.
const port = await new Promise(resolve => {
  const probe = createServer().listen(0, () => {
    const { port } = probe.address()
    probe.close(() => resolve(port))
  })
})
const api = `http://localhost:${port}`
const preview = ['preview', '--outDir', 'dist-bench', '--port', String(port), '--strictPort', '--bypass-lock']
const market = spawn(process.execPath, ['node_modules/vite/bin/vite.js', ...preview], { cwd: root, stdio })
const servers = [
  await serve({ port: 0, dir: `${root}/dist-bench`, proxy: [['/api/', api]] }),
  await serve({ port: 0, ideal: true }),
]
const [app, yardstick] = servers.map(server => `https://127.0.0.1:${server.address().port}`)
const results = `${root}/dist-bench/bench.json`
const wanted = Object.entries(pages).filter(([name]) => named.length === 0 || named.includes(name))
const targets = wanted.map(([name, { path, shown }]) => `${name}=${app}${path}::${shown}`)
const measure = (...command) =>
  new Promise(resolve => {
    const env = { ...process.env, CHROMIUM: chromium }
    spawn(process.execPath, command, { cwd: root, stdio: 'inherit', env }).on('exit', resolve)
  })
const status = await measure(
  'bench/web-vitals.mjs',
  '--json',
  results,
  '--prepare',
  'bench/profiles.mjs',
  ...others,
  `yardstick=${yardstick}/::li.product`,
  ...targets,
)
if (status === 0 && named.length === 0) {
  await measure('bench/feel.mjs', api)
  await measure('bench/long-lists.mjs', api)
  await measure('bench/filters.mjs', api)
}
market.kill()
for (const server of servers) server.close()
if (status !== 0) process.exit(1)

const measured = JSON.parse(fs.readFileSync(results, 'utf8'))
const median = (name, visit, value) => {
  const sorted = measured[name][visit].map(value).sort((a, b) => a - b)
  return sorted[sorted.length >> 1]
}
console.log(
  '\n| page | first paint, cold | shown, cold | shown, warm | script, CSS, fonts | blocking | heap |\n|---|---|---|---|---|---|---|',
)
let missed = false
for (const [name, { bars }] of wanted) {
  const ratio = (visit, key) => median(name, visit, load => load[key]) / median('yardstick', visit, load => load[key])
  const blocking = median(name, 'cold', load => load.blocking)
  const heap = median(name, 'cold', load => load.heap / 1048576)
  const kB = median(name, 'cold', load => load.untilShown / 1024)
  const cell = (value, bar, unit) => {
    // Times differ from run to run, so one within a tenth of its bar is met.
    const over = bar !== undefined && value > bar * (unit === '×' || unit === 'ms' ? 1.1 : 1)
    missed ||= over
    return `${value.toFixed(unit === '×' ? 2 : 1)} ${unit}${bar === undefined ? '' : ` (at most ${bar}${over ? ', MISSED' : ''})`}`
  }
  const columns = [
    cell(ratio('cold', 'fcp'), bars.firstPaint, '×'),
    cell(ratio('cold', 'shown'), bars.shown, '×'),
    cell(ratio('warm', 'shown'), bars.shownWarm, '×'),
    cell(kB, bars.kB, 'kB'),
    cell(blocking, bars.blocking, 'ms'),
    cell(heap, bars.heap, 'MB'),
  ]
  console.log(`| ${name} | ${columns.join(' | ')} |`)
}
process.exit(missed ? 1 : 0)
