import { onAnnounce } from '@/platform/cross-tab'
import type { KeyValueStore } from '@/platform/key-value-store'
import { markKey } from './session-mark'

interface Store<Value> {
  get(key: string, fresh?: boolean): Promise<Value | null | undefined>
  set(key: string, value: Value): Promise<void>
  remove(...keys: string[]): Promise<void>
  change?: KeyValueStore<Value>['change']
}

/** The same store for a full phone: what it refuses to keep is held in memory, and lasts until the app is closed. */
export function withSpareMemory<Value, Kind extends Store<Value>>(store: Kind & Store<Value>): Kind {
  const spare = new Map<string, Value | undefined>()
  // Another tab has signed in or out, and what is held here was the last person's.
  onAnnounce(markKey, () => spare.clear())

  const get = async (key: string, fresh?: boolean) => (spare.has(key) ? spare.get(key) : store.get(key, fresh))
  return {
    ...store,
    get,
    async set(key: string, value: Value) {
      try {
        await store.set(key, value)
        spare.delete(key)
      } catch {
        spare.set(key, value)
      }
    },
    async remove(...keys: string[]) {
      const isGone = await store.remove(...keys).then(
        () => true,
        () => false,
      )
      for (const key of keys) isGone ? spare.delete(key) : spare.set(key, undefined)
    },
    async change(key: string, step: (old: Value | undefined) => Value | undefined) {
      try {
        if (!spare.has(key)) return await store.change?.(key, step)
      } catch {}
      spare.set(key, step((await get(key)) ?? undefined))
    },
  }
}
