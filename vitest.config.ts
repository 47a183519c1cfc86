import { defineConfig } from 'vitest/config'

export default defineConfig({
  // The app's own engine, as in its build.
  resolve: { tsconfigPaths: true, alias: { react: 'preact/compat' } },
  test: {
    include: ['src/**/*.test.ts', 'src/**/*.test.tsx', 'sandbox/**/*.test.ts', 'tools/**/*.test.ts'],
    setupFiles: 'tools/without-browser.ts',
    silent: 'passed-only',
    // Generous, since a test may seed a whole market on a busy machine.
    testTimeout: 30_000,
    hookTimeout: 30_000,
  },
})
