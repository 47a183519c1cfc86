// `npm run tour -- merchant`: walks the tour over the pages whose role or address matches, and lays their pictures
// (phone, dark, wide, small, failing) side by side on contact sheets, to be looked at.
import fs from 'node:fs'
import path from 'node:path'
import { pathToFileURL } from 'node:url'
import { installChromium, installPackages, root, run } from './install.mjs'

const [pages = '', ...playwrightOptions] = process.argv.slice(2)
const dist = process.env.DIST ?? 'dist-tour'
const folder = path.resolve(root, process.env.TOUR_PICTURES ?? 'tour-pictures')

await installPackages()
const env = { ...process.env, DIST: dist, TOUR_PICTURES: folder, CHROMIUM: installChromium() }
const build = ['build', '--mode', 'sandbox', '--outDir', dist, '--logLevel', 'error', '--bypass-lock']
if (run('vite', build, { env })) process.exit(1)
const began = Date.now()
const tour = ['test', 'tour.spec', '--grep', `tour: .*(${pages})`, ...playwrightOptions]
process.exitCode = run('playwright', tour, { env })

const { chromium } = await import('@playwright/test')
const browser = await chromium.launch({ executablePath: env.CHROMIUM })
const page = await browser.newPage({ viewport: { width: 2000, height: 600 } })
for (const view of fs.existsSync(folder) ? fs.readdirSync(folder, { recursive: true }) : []) {
  if (/[\\/](phone|dark|wide|small|failing)$/.test(view)) await drawSheets(view)
}
await browser.close()

async function drawSheets(view) {
  const [columns, perSheet] = view.endsWith('wide') ? [2, 6] : [5, 10]
  const isNew = name => fs.statSync(path.join(folder, view, name)).mtimeMs > began
  const pictures = fs.readdirSync(path.join(folder, view)).filter(isNew).sort()
  for (let from = 0; from < pictures.length; from += perSheet) {
    const sheet = path.join(folder, `${view.replace(path.sep, '-')}-${from / perSheet + 1}`)
    const cells = pictures
      .slice(from, from + perSheet)
      .map(name => `<div>${name}<img src="${view}/${name}" style="width:100%"></div>`)
    const grid = `display:grid;grid-template-columns:repeat(${columns},1fr);gap:12px;background:#999;font:16px sans-serif`
    fs.writeFileSync(`${sheet}.html`, `<body style="${grid}">${cells.join('')}`)
    await page.goto(pathToFileURL(`${sheet}.html`).href)
    await page.screenshot({ path: `${sheet}.png`, fullPage: true })
    fs.rmSync(`${sheet}.html`)
    console.log(`${sheet}.png`)
  }
}
