import tailwindcss from '@tailwindcss/vite'
import { type ConfigEnv, defineConfig, loadEnv, type Plugin, type UserConfig } from 'vite'
import { VitePWA } from 'vite-plugin-pwa'
import { sandbox } from './sandbox/vite-plugin'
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

const release = releaseFiles()
const missing = stillMissing()

/** Ends a build for a real server, in one sentence, when its settings cannot work. */
const checkSettings = (settings: Record<string, string>): Plugin => ({
  name: 'check-settings',
  apply: (_, { command, mode }) => command === 'build' && mode !== 'sandbox',
  config() {
    const fault = faultOfSettings(settings)
    if (!fault) return
    console.error(fault)
    process.exit(1)
  },
})

const configOf = ({ mode }: ConfigEnv): UserConfig => ({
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
    include: ['preact/jsx-dev-runtime', 'pdfkit', 'pdfkit/output', 'bidi-js', 'barcode-detector/ponyfill'],
  },
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  build: {
    // The tests' build talks to the sandbox and must never be taken for the real one.
    outDir: mode === 'sandbox' ? 'dist' : 'release',
    target: 'es2022',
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
  plugins: [
    tailwindcss(),
    iconPaths(),
    compileAhead(['start', 'pages', 'home']),
    findLostFiles(),
    licences(),
    leaveOutMutations(),
    checkSettings(loadEnv(mode, process.cwd(), settingPrefixes)),
    finishDocument(loadEnv(mode, process.cwd(), settingNames)),
    missing.plugin,
    release.plugin,
    VitePWA({
      strategies: 'injectManifest',
      srcDir: 'src',
      filename: 'sw.ts',
      injectManifest: {
        injectionPoint: undefined,
        rollupFormat: 'iife',
        buildPlugins: { vite: [release.workerPlugin] },
      },
      injectRegister: null,
      manifest: {
        name: 'برنتوفا',
        short_name: 'برنتوفا',
        description: 'كل ما تحتاجه لسيارتك في مكان واحد',
        lang: 'ar',
        dir: 'rtl',
        start_url: '/',
        display: 'standalone',
        background_color: '#194a24',
        theme_color: '#194a24',
        icons: [
          { src: '/icon-192.png', sizes: '192x192', type: 'image/png' },
          { src: '/icon-512.png', sizes: '512x512', type: 'image/png', purpose: 'any' },
          { src: '/icon-512.png', sizes: '512x512', type: 'image/png', purpose: 'maskable' },
        ],
      },
    }),
    sandbox(),
  ],
})

export default defineConfig(env => {
  // There the sandbox is the server, and what a machine has set for a real one does not count.
  if (['development', 'sandbox'].includes(env.mode)) for (const name of settingNames) delete process.env[name]
  return configOf(env)
})
