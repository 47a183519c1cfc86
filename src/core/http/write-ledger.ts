import type { ApiResponse, TransportRequest } from './transport'

/** Where the keys outlive a reload of the page. It never sees what was sent, only a hash of it. */
export type KeyShelf = Pick<Storage, 'getItem' | 'setItem'>

/** One press of a button, with all the requests that it sends. */
export interface Action {
  /** How many of its requests are under way. */
  waiting: number
  /** The fingerprints of its writes, and of those that the server accepted. */
  sent: string[]
  accepted: string[]
  hasFailedRequest: boolean
  /** It was taken for a second try, though the person had done other things since the first. */
  isLateRetry?: boolean
}

interface OpenWrite {
  key: string
  method: string
  path: string
  at: number
  /** Another action has written something since this was last sent. */
  isLeftBehind?: boolean
  response?: ApiResponse
}

const shelfKey = 'brintova.open-writes'
/** The same request after this long is a new write rather than a second try. */
const keptFor = 60 * 60_000

/**
 * Remembers the idempotency keys of actions that have not come to their end. A write is known by its method, path and
 * content, so a second try finds its key again without anybody handing it on:
 * - no answer, or a 5xx: the key stays, and the same request goes out under it again;
 * - accepted: it stays until the whole action has succeeded, so a second try does not repeat the first steps;
 * - refused, or the action succeeded: it is forgotten, and the same request is a new write;
 * - undone by a later write, or its outcome was shown to the person: forgotten too.
 */
export class WriteLedger {
  private readonly open: Map<string, OpenWrite>
  /** The one that last moved on stands last. */
  private running: Action[] = []
  private awake: Action | undefined

  constructor(private readonly shelf?: KeyShelf) {
    this.open = load(shelf)
  }

  async run<Result>(work: () => Promise<Result>, onLateRetry?: () => void): Promise<Result> {
    const action: Action = { waiting: 0, sent: [], accepted: [], hasFailedRequest: false }
    this.running.push(action)
    this.wake(action)
    try {
      const result = await work()
      this.close(...action.accepted)
      if (action.isLateRetry) onLateRetry?.()
      return result
    } catch (error) {
      // With every request answered, it is an answer that the action did not like, and a second try must get a new one.
      if (!action.hasFailedRequest) this.close(...action.accepted)
      throw error
    } finally {
      this.running = this.running.filter(one => one !== action)
      if (this.awake === action) this.awake = undefined
    }
  }

  /**
   * Sends a request in the name of the action that asks for it. Browsers carry no context across an `await`, so that is
   * the action that has just been started or answered, or else the latest one that is not waiting for the server.
   */
  async follow<Reply>(request: (action: Action | undefined) => Promise<Reply>): Promise<Reply> {
    const action = this.awake ?? this.running.findLast(one => !one.waiting) ?? this.running.at(-1)
    if (!action) return request(undefined)
    action.waiting += 1
    try {
      return await request(action)
    } catch (error) {
      action.hasFailedRequest = true
      throw error
    } finally {
      action.waiting -= 1
      this.wake(action)
    }
  }

  /** Notes a write before it leaves. One that is open already keeps its key, and its answer when it had one. */
  async enter(action: Action, request: TransportRequest, newKey: string) {
    const { method, path } = request
    const content = await fingerprint(request)
    // The same request twice in one action is meant twice, unless the first did not get through.
    let turn = 0
    while (action.sent.includes(`${content}#${turn}`)) turn += 1
    const id = `${content}#${turn}`
    action.sent.push(id)

    for (const [other, write] of this.open) if (Date.now() - write.at > keptFor) this.open.delete(other)
    const isRetry = this.open.has(id)
    const write = this.open.get(id) ?? { key: newKey, method, path, at: Date.now() }
    if (write.isLeftBehind) action.isLateRetry = true
    write.isLeftBehind = false
    this.open.set(id, write)
    this.save()
    return {
      key: write.key,
      response: write.response,
      isRetry,
      accepted: (response: ApiResponse) => {
        write.response = response
        action.accepted.push(id)
      },
      failed: () => {
        action.sent = action.sent.filter(one => one !== id)
      },
      close: () => this.close(id),
    }
  }

  /** A write has gone through: what it undid of an open one is meant anew when it is sent again (on, off, on again). */
  overtake(later: TransportRequest, action: Action | undefined) {
    const others = [...this.open].filter(([id]) => !action?.sent.includes(id))
    if (action) for (const [id, write] of others) write.isLeftBehind ||= !this.isUnderWay(id)
    if (others.length) this.close(...others.filter(([, write]) => undoes(later, write)).map(([id]) => id))
  }

  /** The person has seen what became of the writes to these paths. */
  settle(isSeen: (path: string) => boolean) {
    const seen = [...this.open].filter(([id, { path }]) => isSeen(path) && !this.isUnderWay(id))
    if (seen.length) this.close(...seen.map(([id]) => id))
  }

  /** Another person's equal request is not a second try. */
  clear() {
    this.close(...this.open.keys())
  }

  private isUnderWay(id: string) {
    return this.running.some(action => action.sent.includes(id))
  }

  private wake(action: Action) {
    if (!this.running.includes(action)) return
    this.running = [...this.running.filter(one => one !== action), action]
    this.awake = action
    setTimeout(() => {
      if (this.awake === action) this.awake = undefined
    })
  }

  private close(...ids: string[]) {
    for (const id of ids) this.open.delete(id)
    this.save()
  }

  private save() {
    try {
      this.shelf?.setItem(shelfKey, JSON.stringify([...this.open].map(([id, { response, ...write }]) => [id, write])))
    } catch {
      // A browser that keeps nothing still has the keys in memory.
    }
  }
}

function load(shelf?: KeyShelf) {
  try {
    return new Map<string, OpenWrite>(JSON.parse(shelf?.getItem(shelfKey) ?? '[]'))
  } catch {
    return new Map<string, OpenWrite>()
  }
}

type Write = Pick<TransportRequest, 'method' | 'path'>

/** Endings of POSTs that put a record into a state. Carried out twice, they move nothing twice. */
const stateVerb =
  /\/((de|re)?activate|enable|disable|suspend|(un)?block|close|reopen|restore|approve|reject|assign|set-default)$/
const setsState = ({ method, path }: Write) => method !== 'POST' || stateVerb.test(path)

function undoes(later: Write, earlier: Write) {
  // Any other POST may add money or stock, so it gives way to a removal only.
  if (!setsState(earlier)) return later.method === 'DELETE' && areNested(later.path, earlier.path)
  // One record's becoming the default ends another's.
  if (later.path.endsWith('default') && earlier.path.endsWith('default')) return true
  return areNested(recordOf(later.path), recordOf(earlier.path))
}

/** "/users/7/status" is about "/users/7". */
const recordOf = (path: string) => /^.*\d[^/]*/.exec(path)?.[0] ?? path.replace(stateVerb, '')
const areNested = (one: string, other: string) => `${one}/`.startsWith(`${other}/`) || `${other}/`.startsWith(`${one}/`)

async function fingerprint({ method, path, query, data }: TransportRequest) {
  const content = data instanceof FormData ? await Promise.all([...data].map(formPart)) : data
  return hash(new TextEncoder().encode(JSON.stringify([method, path, query, content])))
}

const formPart = async ([name, value]: [string, FormDataEntryValue]) =>
  typeof value === 'string' ? [name, value] : [name, value.name, hash(new Uint8Array(await value.arrayBuffer()))]

/** Two 32-bit multiplicative hashes and the length: quick on a photograph, and there without `crypto.subtle`. */
function hash(bytes: Uint8Array) {
  let [one, two] = [0x811c9dc5, 0x41c6ce57]
  for (let at = 0; at < bytes.length; at++) {
    const byte = bytes[at] as number
    one = Math.imul(one ^ byte, 0x01000193)
    two = Math.imul(two ^ byte, 0x5f356495) ^ (two >>> 15)
  }
  return [one >>> 0, two >>> 0, bytes.length].map(part => part.toString(36)).join('-')
}
