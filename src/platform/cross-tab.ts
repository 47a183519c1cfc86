const queues = new Map<string, Promise<unknown>>()

/** Runs the task while no other task of this name runs, here or in another tab. */
export function withLock<T>(name: string, task: () => Promise<T>): Promise<T> {
  // Missing on pages that are not served securely; those at least keep order within the tab.
  if (globalThis.navigator?.locks) return navigator.locks.request(name, task) as Promise<T>
  const run = (queues.get(name) ?? Promise.resolve()).then(task, task)
  queues.set(name, run)
  return run
}

const channel = globalThis.document && globalThis.BroadcastChannel ? new BroadcastChannel('brintova') : undefined

/** Tells the app's other tabs. */
export function announce(topic: string, data?: unknown) {
  channel?.postMessage({ topic, data })
}

export function onAnnounce(topic: string, listener: (data: unknown) => void) {
  const hear = ({ data }: MessageEvent) => {
    if (data.topic === topic) listener(data.data)
  }
  channel?.addEventListener('message', hear)
  return () => channel?.removeEventListener('message', hear)
}
