// `npm test`: everything that must hold, in the order in which a failure is cheapest to see.
// `npm test -- unit journeys` runs only the named steps.
import { installChromium, installOldestChrome, installPackages, installWebKit, run } from './install.mjs'

const steps = {
  lint: ['biome check --error-on-warnings', 'knip --no-progress'],
  types: ['tsc --noEmit'],
  unit: ['vitest run'],
  build: ['vite build --mode sandbox'],
  sizes: ['tools/sizes.mjs dist'],
  journeys: ['playwright test'],
}

await installPackages()
const wanted = process.argv.slice(2)
const env = { ...process.env }
for (const [name, commands] of Object.entries(steps)) {
  if (wanted.length && !wanted.includes(name)) continue
  if (name === 'journeys') {
    env.CHROMIUM = installChromium()
    env.WEBKIT_DRIVER = installWebKit()
    env.OLDEST_CHROME = installOldestChrome()
  }
  console.log(`\n── ${name}`)
  for (const command of commands) {
    const [program, ...args] = command.split(' ')
    const status = run(program, args, { env })
    if (status !== 0) process.exit(status)
  }
}
