const queues = new Map<string, Promise<unknown>>()

/** Runs the task while no other task of this name runs, here or in another tab. */
export async function withLock<T>(name: string, task: () => Promise<T>): Promise<T> {
  let hasBegun = false
  const begin = () => {
    hasBegun = true
    return task()
  }
  try {
    if (globalThis.navigator?.locks) return await navigator.locks.request(name, begin)
  } catch (error) {
    if (hasBegun) throw error
  }
  // Pages that are not served securely have no locks, and a browser that blocks all cookies refuses them: then order
  // holds within the tab alone.
  const run = (queues.get(name) ?? Promise.resolve()).then(begin, begin)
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
