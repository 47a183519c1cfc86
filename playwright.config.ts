import { defineConfig } from '@playwright/test'
import { lightChromium } from './journeys/browsers'

const port = Number(process.env.PORT ?? 4173)

export default defineConfig({
  testDir: 'journeys',
  fullyParallel: true,
  // Generous, since a busy machine is slow and a real fault stays one.
  timeout: 60_000,
  expect: { timeout: 15_000 },
  reporter: 'list',
  use: {
    baseURL: `http://localhost:${port}`,
    locale: 'ar',
    viewport: { width: 412, height: 915 },
    launchOptions: { executablePath: lightChromium },
  },
  webServer: {
    command: `"${process.execPath}" node_modules/vite/bin/vite.js preview --outDir "${process.env.DIST ?? 'dist'}" --port ${port} --strictPort --bypass-lock`,
    port,
    reuseExistingServer: false,
    env: { VITE_CONFIG_NATIVE_IGNORE_WARNING: 'true' },
  },
})
