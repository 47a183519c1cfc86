import tailwindcss from '@tailwindcss/vite'
import { type ConfigEnv, defineConfig, loadEnv, type Plugin, type ProxyOptions, type UserConfig } from 'vite'
import { sandbox } from './sandbox/vite-plugin'
import { brotliFiles } from './tools/vite/brotli'
import { chunkGroups } from './tools/vite/chunks'
import { compileAhead } from './tools/vite/compile-ahead'
import { finishDocument } from './tools/vite/document'
import { iconPaths } from './tools/vite/icons'
import { leaveOutMutations } from './tools/vite/leave-out-mutations'
import { licences } from './tools/vite/licences'
import { findLostFiles } from './tools/vite/lost-files'
import { releaseFiles } from './tools/vite/release'
import { faultOfSettings, settingNames, settingPrefixes } from './tools/vite/settings'
import { stillMissing } from './tools/vite/still-missing'
import { avoidWholeReact } from './tools/vite/whole-react'

const missing = stillMissing()

/** Ends a build for a real server, in one sentence, when its settings cannot work. */
const checkSettings = (settings: Record<string, string>): Plugin => ({
  name: 'check-settings',
  apply: (_, { command, mode }) => command === 'build' && mode !== 'sandbox',
  config({ base = '/' }) {
    const fault = base === '/' ? faultOfSettings(settings) : 'The app needs a name of its own, not a folder under one.'
    if (!fault) return
    console.error(fault)
    process.exit(1)
  },
})

/** Puts a real server behind the app, where else the sandbox stands. */
const proxyTo = (target: string, livePath = '/'): Record<string, ProxyOptions> => ({
  '^/(api|files|uploads)/': { target, changeOrigin: true },
  // The live channel has the address of the start page.
  '^/$': {
    target,
    changeOrigin: true,
    ws: true,
    bypass: ({ headers, url }) => (headers.upgrade ? null : url),
    rewrite: () => livePath,
  },
})

const { REAL_SERVER, REALTIME_PATH } = process.env

const configOf = ({ mode }: ConfigEnv, realServer?: string): UserConfig => ({
  // Several dev servers at once need a folder each.
  cacheDir: process.env.VITE_CACHE ?? 'node_modules/.vite',
  envPrefix: settingNames,
  resolve: {
    tsconfigPaths: true,
    // The interface is React's, the engine is Preact: a tenth of the code to fetch and start on a cheap phone.
    alias: [
      { find: /^react\/jsx(-dev)?-runtime$/, replacement: 'preact/jsx-runtime' },
      { find: /^react$/, replacement: 'preact/compat' },
      { find: 'use-sync-external-store/shim/index.js', replacement: 'preact/compat' },
    ],
  },
  // The dev server's scan misses what the compiler adds and what only workers import, and would reload at first use.
  optimizeDeps: {
    include: ['preact/jsx-dev-runtime', 'pdfkit', 'pdfkit/output', 'bidi-js', 'zxing-wasm/reader'],
  },
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  build: {
    // The tests' build talks to the sandbox and must never be taken for the real one.
    outDir: mode === 'sandbox' ? 'dist' : 'release',
    target: ['es2022', 'safari16'],
    assetsInlineLimit: 0,
    modulePreload: { polyfill: false, resolveDependencies: missing.resolveDependencies },
    // The PDF reader and its worker, which load only with a document. tools/sizes.mjs holds the sizes that matter.
    chunkSizeWarningLimit: 1500,
    rolldownOptions: {
      preserveEntrySignatures: 'allow-extension',
      // "use client" in libraries is for servers that render, and timings are no fault.
      checks: { pluginTimings: false },
      onLog: (level, log, print) => log.code !== 'MODULE_LEVEL_DIRECTIVE' && print(level, log),
      output: {
        codeSplitting: chunkGroups(),
        // Stock web servers send .mjs as a download, which a browser refuses to run.
        assetFileNames: ({ names }) => `assets/[name]-[hash]${names[0]?.endsWith('.mjs') ? '.js' : '[extname]'}`,
      },
    },
  },
  worker: { format: 'es' },
  server: { proxy: realServer ? proxyTo(realServer, REALTIME_PATH) : undefined },
  plugins: [
    tailwindcss(),
    iconPaths(),
    compileAhead(['start', 'pages', 'home']),
    findLostFiles(),
    licences(),
    leaveOutMutations(),
    avoidWholeReact(),
    checkSettings(loadEnv(mode, process.cwd(), settingPrefixes)),
    finishDocument(loadEnv(mode, process.cwd(), settingNames)),
    missing.plugin,
    releaseFiles(),
    brotliFiles(),
    !realServer && sandbox(),
  ],
})

export default defineConfig(env => {
  if (!['development', 'sandbox'].includes(env.mode)) return configOf(env)
  // There the sandbox is the server, and what a machine has set for a real one does not count.
  for (const name of settingNames) delete process.env[name]
  const realServer = env.mode === 'development' ? REAL_SERVER : undefined
  // It draws the maps too, so that they need no network.
  if (!realServer) process.env.MAP_TILE_URL = '/api/v1/map/tiles/{z}/{x}/{y}'
  return configOf(env, realServer)
})
