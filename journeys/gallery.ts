import { test as base } from '@playwright/test'
import { createServer } from 'vite'

/** For shared pieces, tried in the gallery. It is no part of the built app, so these journeys serve it themselves. */
export const test = base.extend<object, { gallery: string }>({
  gallery: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads from this pattern what a fixture needs
    async ({}, use, { parallelIndex }) => {
      const server = await createServer({
        mode: 'sandbox',
        logLevel: 'error',
        cacheDir: `node_modules/.vite-gallery-${parallelIndex}`,
        optimizeDeps: { entries: 'gallery/index.html' },
        server: { port: 24_000 + parallelIndex * 10, watch: null },
      })
      await server.listen()
      await use(`${server.resolvedUrls?.local[0]}gallery/`)
      await server.close()
    },
    { scope: 'worker' },
  ],
})

export { expect } from '@playwright/test'
