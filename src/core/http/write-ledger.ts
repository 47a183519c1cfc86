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
}

interface OpenWrite {
  key: string
  method: string
  path: string
  at: number
  response?: ApiResponse
}

const shelfKey = 'brintova.open-writes'
/** The same request after this long is a new wish rather than a second try. */
const keptFor = 60 * 60_000

/**
 * Remembers the idempotency keys of actions that have not come to their end. A write is known by its method, path and
 * content, so a second try finds its key again without anybody handing it on:
 * - no answer, or a 5xx: the key stays, and the same request goes out under it again;
 * - accepted: it stays until the whole action has succeeded, so a second try does not repeat the first steps;
 * - refused, or the action succeeded: it is forgotten, and the same request is a new write.
 */
export class WriteLedger {
  private readonly open: Map<string, OpenWrite>
  /** The one that last moved on stands last. */
  private running: Action[] = []
  private awake: Action | undefined

  constructor(private readonly shelf?: KeyShelf) {
    this.open = load(shelf)
  }

  async run<Result>(work: () => Promise<Result>): Promise<Result> {
    const action: Action = { waiting: 0, sent: [], accepted: [], hasFailedRequest: false }
    this.running.push(action)
    this.wake(action)
    try {
      const result = await work()
      this.close(...action.accepted)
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

  /**
   * A later write has changed or removed what an open one was about: sending that one again is then a new wish (on, off,
   * on again). A POST may add money or stock, so it gives way to a removal only.
   */
  overtake({ method, path }: TransportRequest, action: Action | undefined) {
    const isOvertaken = ([id, write]: [string, OpenWrite]) =>
      !action?.sent.includes(id) &&
      (write.method === 'POST'
        ? method === 'DELETE' && areNested(path, write.path)
        : areNested(recordOf(path), recordOf(write.path)))
    const overtaken = [...this.open].filter(isOvertaken)
    if (overtaken.length) this.close(...overtaken.map(([id]) => id))
  }

  /** Another person's equal request is not a second try. */
  clear() {
    this.close(...this.open.keys())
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

/** "/users/7/status" is about "/users/7". */
const recordOf = (path: string) => /^.*\d[^/]*/.exec(path)?.[0] ?? path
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
