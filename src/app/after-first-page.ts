// What nobody waits for: loaded once the first page is in use, so that it does not stand in that page's way.
import '@fontsource/tajawal/arabic-400.css'
import '@fontsource/tajawal/arabic-700.css'
import '@fontsource/tajawal/latin-400.css'
import '@fontsource/tajawal/latin-700.css'
import '@/data/cart/guest-cart'
import { localeController } from '@/data/translations/locale-controller'

declare global {
  /** What most pages after the first one need, as index.html names it. */
  var nextFiles: string[] | undefined
}

void localeController.start()

// Only fetched: running, they would take memory long before anybody needs them.
for (const href of globalThis.nextFiles ?? []) {
  document.head.append(Object.assign(document.createElement('link'), { rel: 'prefetch', href }))
}

// Keeps the app's files, so that it opens without a network. Fetching them all must not slow the person down.
if (import.meta.env.PROD && 'serviceWorker' in navigator) {
  setTimeout(() => {
    navigator.serviceWorker.register('/sw.js').catch(() => {
      // A browser that keeps no files only needs the network at every start.
    })
  }, 3000)
}
