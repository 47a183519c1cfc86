import { fromBase64, toBase64 } from './base64'
import { announce, onAnnounce, withLock } from './cross-tab'
import { deviceStore, type KeyValueStore, memoryKeyValueStore } from './key-value-store'

/** Secrets at rest. They are encrypted with a key that this device holds and that cannot be taken out of it. */
export interface SecureStore {
  /** Remembers what it has read. `fresh` asks the device all the same, as another tab may just have written. */
  get(key: string, fresh?: boolean): Promise<string | null>
  set(key: string, value: string): Promise<void>
  remove(...keys: string[]): Promise<void>
  /** Encrypts a text that is to be kept elsewhere. */
  seal(text: string): Promise<string>
  /** Gives nothing when the text was damaged or sealed with a key that is gone. */
  open(sealed: string): Promise<string | null>
}

const keyName = 'encryption-key'

export function encryptedStore(table: KeyValueStore<string | CryptoKey>): SecureStore {
  const known = new Map<string, Promise<string | null>>()
  let encryptionKey: Promise<CryptoKey> | undefined
  onAnnounce('secrets', keys => {
    for (const key of keys as string[]) known.delete(key)
  })

  const remember = (key: string, value: Promise<string | null>) => {
    known.set(key, value)
    value.catch(() => known.delete(key))
    return value
  }

  const loadKey = () => {
    encryptionKey ??= findOrMakeKey(table)
    encryptionKey.catch(() => {
      encryptionKey = undefined
    })
    return encryptionKey
  }

  // One write after the other: a sign-out that overtakes a token on its way in would leave it behind.
  const write = (keys: string[], value: string | null, task: () => Promise<void>) =>
    withLock('brintova.secrets', async () => {
      await task()
      for (const key of keys) remember(key, Promise.resolve(value))
      announce('secrets', keys)
    })

  const store: SecureStore = {
    get(key, fresh) {
      const value = fresh ? undefined : known.get(key)
      return (
        value ??
        remember(
          key,
          table.get(key).then(sealed => (sealed ? store.open(sealed as string) : null)),
        )
      )
    },
    set: (key, value) => write([key], value, async () => table.set(key, await store.seal(value))),
    remove: (...keys) => write(keys, null, () => table.remove(...keys)),
    async seal(text) {
      const iv = crypto.getRandomValues(new Uint8Array(12))
      const bytes = new TextEncoder().encode(text)
      const sealed = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await loadKey(), bytes)
      return toBase64(iv) + toBase64(new Uint8Array(sealed))
    },
    async open(sealed) {
      const key = await loadKey()
      try {
        const iv = fromBase64(sealed.slice(0, 16))
        return new TextDecoder().decode(
          await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, key, fromBase64(sealed.slice(16))),
        )
      } catch {
        return null
      }
    },
  }
  return store
}

async function findOrMakeKey(table: KeyValueStore<string | CryptoKey>) {
  const stored = await table.get(keyName)
  if (stored) return stored as CryptoKey
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  // Another tab may have been quicker. Some private windows refuse to keep a key: then it lasts as long as the page.
  await table.change(keyName, old => old ?? made).catch(() => {})
  return ((await table.get(keyName)) ?? made) as CryptoKey
}

/** For pages that are not served securely, where browsers don't encrypt: nothing is written anywhere. */
function forgetfulStore(): SecureStore {
  const { get, set, remove } = memoryKeyValueStore<string>()
  return { get: async key => (await get(key)) ?? null, set, remove, seal: async () => '', open: async () => null }
}

export const secureStore = globalThis.crypto?.subtle ? encryptedStore(deviceStore('secrets')) : forgetfulStore()
