// `npm test`: everything that must hold, in the order in which a failure is cheapest to see.
// `npm test -- unit journeys` runs only the named steps.
import { spawnSync } from 'node:child_process'
import { installChromium, installPackages, root } from './install.mjs'

const steps = {
  lint: ['biome check --error-on-warnings', 'knip --no-progress'],
  types: ['tsc --noEmit'],
  unit: ['vitest run'],
  build: ['vite build --mode sandbox'],
  sizes: ['node tools/sizes.mjs dist'],
  journeys: ['playwright test'],
}

installPackages()
const wanted = process.argv.slice(2)
const env = { ...process.env }
for (const [name, commands] of Object.entries(steps)) {
  if (wanted.length && !wanted.includes(name)) continue
  if (name === 'journeys') env.CHROMIUM = installChromium()
  console.log(`\n── ${name}`)
  for (const command of commands) {
    const [program, ...args] = (command.startsWith('node ') ? command : `npx --no-install ${command}`).split(' ')
    const { status } = spawnSync(program, args, { cwd: root, stdio: 'inherit', env })
    if (status !== 0) process.exit(status ?? 1)
  }
}
