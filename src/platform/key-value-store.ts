/** Named values that survive a restart. `change` reads and writes in one step that nothing else can come between. */
export interface KeyValueStore<Value = string | number | boolean> {
  get(key: string): Promise<Value | undefined>
  set(key: string, value: Value): Promise<void>
  remove(...keys: string[]): Promise<void>
  /** A step that gives nothing removes the value. */
  change(key: string, step: (old: Value | undefined) => Value | undefined): Promise<void>
}

export function memoryKeyValueStore<Value = string | number | boolean>(): KeyValueStore<Value> {
  const values = new Map<string, Value>()
  const put = (key: string, value: Value | undefined) => {
    if (value === undefined) values.delete(key)
    else values.set(key, value)
  }
  return {
    get: async key => values.get(key),
    set: async (key, value) => put(key, value),
    remove: async (...keys) => {
      for (const key of keys) values.delete(key)
    },
    change: async (key, step) => put(key, step(values.get(key))),
  }
}

type Table = 'values' | 'secrets'

let database: Promise<IDBDatabase | null> | undefined

/** Gives nothing where the browser keeps no data (a private window, a full disk); then memory has to do. */
function openDatabase() {
  database ??= new Promise<IDBDatabase | null>((resolve, reject) => {
    const request = indexedDB.open('brintova', 1)
    const close = () => {
      request.result.close()
      database = undefined
    }
    request.onupgradeneeded = () => {
      for (const table of ['values', 'secrets'] satisfies Table[]) request.result.createObjectStore(table)
    }
    request.onsuccess = () => {
      // Another tab wants to delete or replace the database, or the browser has cleared it: let go, open again later.
      request.result.onversionchange = close
      request.result.onclose = close
      resolve(request.result)
    }
    request.onerror = reject
    setTimeout(reject, 10_000)
  }).catch(() => null)
  return database
}

async function openTable(table: Table, mode: IDBTransactionMode) {
  const start = async () =>
    (await openDatabase())?.transaction(table, mode, { durability: 'relaxed' }).objectStore(table)
  try {
    return await start()
  } catch {
    // After a long rest in the background a browser may have dropped the connection without a word.
    database = undefined
    return start()
  }
}

function commit({ transaction }: IDBObjectStore) {
  try {
    transaction.commit()
  } catch {
    // A full phone has ended it already; `finished` hears of that.
  }
}

/**
 * Each use ends with `commit`, or its end waits for its page to hear of the answer. WebKit keeps a page that is left as it
 * stands, and the next one would wait for that use for ever.
 */
function finished<T>(store: IDBObjectStore, request?: IDBRequest<T>) {
  return new Promise<T>((resolve, reject) => {
    // Not at the end of a read: Chromium up to 127 ends it before a long value, such as a photo, has come.
    if (request) request.onsuccess = () => resolve(request.result)
    else store.transaction.oncomplete = () => resolve(undefined as T)
    store.transaction.onabort = () => reject(store.transaction.error)
  })
}

export function deviceStore<Value>(table: Table): KeyValueStore<Value> {
  const memory = memoryKeyValueStore<Value>()
  return {
    async get(key) {
      const store = await openTable(table, 'readonly')
      if (!store) return memory.get(key)
      const reading = store.get(key)
      commit(store)
      return finished(store, reading)
    },
    async set(key, value) {
      const store = await openTable(table, 'readwrite')
      if (!store) return memory.set(key, value)
      store.put(value, key)
      commit(store)
      return finished(store)
    },
    async remove(...keys) {
      const store = await openTable(table, 'readwrite')
      if (!store) return memory.remove(...keys)
      for (const key of keys) store.delete(key)
      commit(store)
      return finished(store)
    },
    async change(key, step) {
      const store = await openTable(table, 'readwrite')
      if (!store) return memory.change(key, step)
      const reading = store.get(key)
      // There is nothing to commit before the answer has come.
      const giveUp = () => reading.readyState === 'pending' && store.transaction.abort()
      addEventListener('pagehide', giveUp)
      reading.onsuccess = () => {
        const value = step(reading.result)
        if (value === undefined) store.delete(key)
        else store.put(value, key)
        commit(store)
      }
      return finished<void>(store).finally(() => removeEventListener('pagehide', giveUp))
    },
  }
}

export const keyValueStore = deviceStore<string | number | boolean>('values')
