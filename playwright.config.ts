import { createServer } from 'node:net'
import { defineConfig } from '@playwright/test'
import { lightChromium } from './journeys/browsers'

// A free one, so that two runs at once don't meet. The workers read this file too, and take the same.
process.env.PORT ??= await freePort()
const port = Number(process.env.PORT)

export default defineConfig({
  testDir: 'journeys',
  fullyParallel: true,
  // Generous, since a busy machine is slow and a real fault stays one.
  timeout: 60_000,
  expect: { timeout: 15_000 },
  // Whoever runs them first should not stop at a machine's hiccup. A flaky one is a fault all the same: find its cause.
  retries: 1,
  // A broken build would else take hours.
  maxFailures: 20,
  reporter: 'list',
  use: {
    baseURL: `http://localhost:${port}`,
    locale: 'ar',
    viewport: { width: 412, height: 915 },
    // What passes a worker can get past `page.route`, and each journey would first fetch all files of its person's roles.
    // Journeys about the worker, or about pages that open without a line, allow it.
    serviceWorkers: 'block',
    launchOptions: { executablePath: lightChromium },
  },
  webServer: {
    command: `"${process.execPath}" node_modules/vite/bin/vite.js preview --outDir "${process.env.DIST ?? 'dist'}" --port ${port} --strictPort --bypass-lock`,
    port,
    reuseExistingServer: false,
    env: { VITE_CONFIG_NATIVE_IGNORE_WARNING: 'true' },
  },
})

function freePort() {
  return new Promise<string>(resolve => {
    const probe = createServer().listen(0, () => {
      const address = probe.address()
      probe.close(() => resolve(String(typeof address === 'object' && address?.port)))
    })
  })
}
