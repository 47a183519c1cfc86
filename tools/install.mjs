// Installs what this project needs and the machine does not have yet. Used by `npm start` and `npm test`,
// so it runs before any package is there and imports nothing but Node itself.
import { execFileSync, spawnSync } from 'node:child_process'
import fs from 'node:fs'
import path from 'node:path'
import { fileURLToPath } from 'node:url'

// The project's own configuration is bundled by Vite on purpose: it shares code with the app.
process.env.VITE_CONFIG_NATIVE_IGNORE_WARNING = 'true'

export const root = path.dirname(path.dirname(fileURLToPath(import.meta.url)))

export function installPackages() {
  const wanted = fs.readFileSync(path.join(root, 'package-lock.json'), 'utf8')
  const mark = path.join(root, 'node_modules', '.installed-lock.json')
  if (fs.existsSync(mark) && fs.readFileSync(mark, 'utf8') === wanted) return
  console.log('Installing packages…')
  execFileSync('npm', ['ci', '--no-audit', '--no-fund'], { cwd: root, stdio: 'inherit' })
  fs.writeFileSync(mark, wanted)
}

export function findChromium() {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const folders = (process.env.PATH ?? '').split(path.delimiter)
  const found = folders.flatMap(folder => names.map(name => path.join(folder, name))).find(file => fs.existsSync(file))
  return process.env.CHROMIUM || found
}

export function installChromium() {
  if (!findChromium()) {
    console.log('Installing Chromium…')
    const asRoot = process.getuid?.() === 0 ? [] : ['sudo']
    for (const args of [
      ['apt-get', 'update', '-qq'],
      ['apt-get', 'install', '-y', '-qq', 'chromium', 'chromium-headless-shell', 'fonts-noto-core'],
    ]) {
      const [command, ...rest] = [...asRoot, ...args]
      spawnSync(command, rest, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
    }
  }
  const chromium = findChromium()
  if (!chromium) throw new Error('Chromium is needed for the browser journeys. Install it, or name it in CHROMIUM.')
  return chromium
}
