// TypeScript cannot load the types of the page and those of a worker in one project, so here is what the worker uses.

export interface ExtendableEvent {
  waitUntil(work: Promise<unknown>): void
}

interface WorkerEvents {
  install: ExtendableEvent
  activate: ExtendableEvent
  message: ExtendableEvent & Pick<MessageEvent, 'data'>
  push: ExtendableEvent & { data: { json(): unknown } | null }
  notificationclick: ExtendableEvent & { notification: Notification }
  fetch: ExtendableEvent & { request: Request; respondWith(response: Promise<Response>): void }
}

interface WorkerScope {
  addEventListener<Name extends keyof WorkerEvents>(name: Name, listener: (event: WorkerEvents[Name]) => void): void
  skipWaiting(): Promise<void>
  clients: {
    claim(): Promise<void>
    /** The window that was in front last comes first. */
    matchAll(options: ClientQueryOptions): Promise<{ postMessage(message: unknown): void; focus(): Promise<unknown> }[]>
    openWindow(address: string): Promise<unknown>
  }
  registration: ServiceWorkerRegistration
}

export const worker = self as unknown as WorkerScope
