import { authController } from '@/data/auth/auth-controller'
import { fileListsOf } from './file-lists'
import type { KeepFiles } from './release'

declare global {
  /** What most pages after the first one need, as index.html names it. */
  var nextFiles: string[] | undefined
}

/** The person has asked the browser to save data: nothing is fetched before it is needed. */
const savesData = () => (navigator as { connection?: { saveData?: boolean } }).connection?.saveData === true

/** Only fetched: running, they would take memory long before anybody needs them. */
export function prefetchNextFiles() {
  if (savesData()) return
  for (const href of globalThis.nextFiles ?? []) {
    document.head.append(Object.assign(document.createElement('link'), { rel: 'prefetch', href }))
  }
}

/** Installs the service worker and tells it, now and after every sign-in, whose files to keep. */
export async function startOfflineFiles() {
  let registration: ServiceWorkerRegistration
  try {
    await navigator.serviceWorker.register(savesData() ? '/sw.js?saveData' : '/sw.js')
    registration = await navigator.serviceWorker.ready
  } catch {
    // A browser that keeps no files only needs the network at every start.
    return
  }
  const tell = () => {
    if (authController.state.status === 'loading') return
    registration.active?.postMessage({
      type: 'keep-files',
      lists: savesData() ? [] : fileListsOf(authController.state),
      used: performance.getEntriesByType('resource').map(({ name }) => name.replace(location.origin, '')),
    } satisfies KeepFiles)
  }
  tell()
  authController.store.subscribe(tell)
  // What a dropped line left out is fetched when it is back.
  addEventListener('online', tell)
}
