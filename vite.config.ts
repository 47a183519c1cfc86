import tailwindcss from '@tailwindcss/vite'
import icons from 'unplugin-icons/vite'
import { defineConfig, loadEnv } from 'vite'
import { VitePWA } from 'vite-plugin-pwa'
import { sandbox } from './sandbox/vite-plugin'
import { compileAhead } from './tools/vite/compile-ahead'
import { finishDocument } from './tools/vite/document'

const settings = ['API_BASE_URL', 'APP_ENV', 'MAP_']

export default defineConfig(({ mode }) => ({
  // Several dev servers at once need a folder each.
  cacheDir: process.env.VITE_CACHE ?? 'node_modules/.vite',
  envPrefix: settings,
  resolve: {
    tsconfigPaths: true,
    // The interface is React's, the engine is Preact: a tenth of the code to fetch and start on a cheap phone.
    alias: [
      { find: /^react\/jsx(-dev)?-runtime$/, replacement: 'preact/jsx-runtime' },
      { find: /^react-dom\/client$/, replacement: 'preact/compat/client' },
      { find: /^react(-dom)?$/, replacement: 'preact/compat' },
      { find: 'use-sync-external-store/shim/index.js', replacement: 'preact/compat' },
    ],
  },
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  build: {
    target: 'es2022',
    assetsInlineLimit: 0,
    modulePreload: { polyfill: false },
    rolldownOptions: {
      output: {
        // Few files for the first pages, since each costs a slow line a moment: the app itself, the sign-in, and what
        // all pages behind it share. Every other page is a file of its own.
        codeSplitting: {
          groups: [
            { name: 'start', test: /\/src\/(main|shell\/frame\/page-frame|ui\/layout\/logo)\.tsx$/, priority: 3 },
            { name: 'sign-in', test: /\/src\/features\/entry\/sign-in\/(login|otp)-page\.tsx$/, priority: 2 },
            {
              name: 'pages',
              test: /\/src\/(app\/(page-setting|dialogs)|features\/customer\/home\/marketplace-home-page)\.tsx$/,
              priority: 1,
            },
            { name: 'common', test: /~icons|\/src\/(ui|shell)\//, minShareCount: 2 },
          ],
        },
      },
    },
  },
  plugins: [
    tailwindcss(),
    icons({ compiler: 'jsx', jsx: 'react', scale: 1 }),
    compileAhead(['start', 'pages']),
    finishDocument(loadEnv(mode, process.cwd(), settings)),
    VitePWA({
      registerType: 'autoUpdate',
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
      workbox: {
        globPatterns: ['**/*.{js,css,html,woff2,svg}'],
        // Heavy, and of no use without the network that brings what they show.
        globIgnores: ['**/pdf*'],
        navigateFallbackDenylist: [/^\/api\//],
      },
    }),
    sandbox(),
  ],
}))
