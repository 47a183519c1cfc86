// The service worker. It only connects events to the classes that do the work.
import { openTap, showPush } from '@/app/notifications/push-worker'
import { FileCache } from '@/app/offline/file-cache'
import type { Release } from '@/app/offline/release'
import { worker } from '@/app/offline/worker-scope'

/** Written in by the build. */
declare const RELEASE: Release

const files = new FileCache(RELEASE)

worker.addEventListener('install', event => {
  const savesData = new URLSearchParams(location.search).has('saveData')
  event.waitUntil(files.install({ savesData }).then(() => worker.skipWaiting()))
})

worker.addEventListener('activate', event => {
  event.waitUntil(worker.clients.claim())
  // Not waited for: until this event has ended no page opens.
  void files.purge()
})

worker.addEventListener('message', event => {
  if (event.data?.type === 'keep-files') event.waitUntil(files.keep(event.data))
})

worker.addEventListener('push', event => event.waitUntil(showPush(event.data)))
worker.addEventListener('notificationclick', event => event.waitUntil(openTap(event.notification)))

/** The server's own addresses, and files such as /icon.svg. */
const isNoPage = /^\/(api|files|uploads)\/|^\/[^/]+\.\w+$/

worker.addEventListener('fetch', event => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (request.method !== 'GET' || origin !== location.origin) return
  if (pathname.startsWith('/assets/')) {
    event.respondWith(files.file(pathname, work => event.waitUntil(work)))
  } else if (request.mode === 'navigate' && !isNoPage.test(pathname)) {
    event.respondWith(files.page().then(page => page ?? fetch(request)))
  }
})
