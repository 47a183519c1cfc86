import type { ApiResponse, TransportRequest } from '../http/transport'
import { CarriedOut, type WaitOut } from './until-answered'
import type { ReadBack } from './write-or-confirm'

/** Where the keys outlive a reload of the page. It never sees what was sent, only a hash of it. */
export type KeyShelf = Pick<Storage, 'getItem' | 'setItem'>

export interface ActionOptions {
  /** Decides how long to wait for answers that did not come. Without it nobody waits. */
  waitOut?: WaitOut
  /** The name of the stored draft that it saves, which asks after a reload what became of it: its keys stay until it is answered. */
  draft?: string
  /** The app does it by itself (a read mark, for one): it does not show that the person went on to something else. */
  isByItself?: boolean
}

/** One press of a button, with all the requests that it sends. */
export interface Action extends ActionOptions {
  /** How many of its requests are under way. */
  waiting: number
  /** The fingerprints of its writes, and of those that the server accepted. */
  sent: string[]
  accepted: string[]
  hasFailedRequest: boolean
  /** It sends again what an earlier one has sent. */
  isRetry?: boolean
  /** What its next write can be read back by. */
  hasHappened?: ReadBack
}

interface OpenWrite {
  key: string
  path: string
  at: number
  draft?: string
  before?: unknown
  /** Nobody waits for its answer any more. */
  isGivenUp?: boolean
  answer?: ApiResponse | CarriedOut
}

const shelfKey = 'brintova.open-writes'
/** The same request after this long is a new write rather than a second try, unless a draft still asks about it. */
const keptFor = 60 * 60_000

/**
 * Remembers the idempotency keys of POSTs whose actions have not come to their end. One is known by its path and content,
 * so a second try finds its key again without anybody handing it on:
 * - no answer, or a 5xx: the key stays, and the same request goes out under it again;
 * - accepted: it stays until the whole action has succeeded, so a second try does not repeat the first steps;
 * - refused, or the action succeeded: it is forgotten, and the same request is a new write;
 * - given up, and the person did something else since, or saw what became of it: forgotten too.
 */
export class WriteLedger {
  private readonly open: Map<string, OpenWrite>
  /** The one that last moved on stands last. */
  private running: Action[] = []
  private awake: Action | undefined

  constructor(private readonly shelf?: KeyShelf) {
    this.open = load(shelf)
  }

  async run<Result>(work: () => Promise<Result>, options: ActionOptions = {}): Promise<Result> {
    const action: Action = { ...options, waiting: 0, sent: [], accepted: [], hasFailedRequest: false }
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
      if (!(error instanceof CarriedOut)) action.hasFailedRequest = true
      throw error
    } finally {
      action.waiting -= 1
      this.wake(action)
    }
  }

  /**
   * Notes a write before it leaves. One that is open already keeps its key, and its answer when it had one. With a key of
   * its own it is known by that as well: the same words sent twice on purpose are two messages.
   */
  async enter(action: Action, request: TransportRequest, newKey: string, ownKey = '', before?: unknown) {
    const content = (await fingerprint(request)) + ownKey
    // The same request twice in one action is meant twice, unless the first did not get through.
    let turn = 0
    while (action.sent.includes(`${content}#${turn}`)) turn += 1
    const id = `${content}#${turn}`
    action.sent.push(id)

    const isOver = ({ at, draft }: OpenWrite) => !draft && Date.now() - at > keptFor
    for (const [other, write] of this.open) if (isOver(write)) this.open.delete(other)
    const isRetry = this.open.has(id)
    const { path } = request
    const write = this.open.get(id) ?? { key: newKey, path, at: Date.now(), draft: action.draft, before }
    write.isGivenUp = false
    action.isRetry ||= isRetry
    this.open.set(id, write)
    this.save()
    return {
      key: write.key,
      answer: write.answer,
      before: write.before,
      isRetry,
      accepted: (answer: ApiResponse | CarriedOut) => {
        write.answer = answer
        action.accepted.push(id)
        this.wentOn(action)
      },
      failed: () => {
        action.sent = action.sent.filter(one => one !== id)
      },
      giveUp: () => {
        for (const one of [id, ...action.accepted]) {
          const given = this.open.get(one)
          if (given) given.isGivenUp = true
        }
        this.save()
      },
      close: () => this.close(id),
    }
  }

  /** The person has seen what became of the writes to these paths. */
  settle(isSeen: (path: string) => boolean) {
    const seen = [...this.open].filter(([id, { path }]) => isSeen(path) && !this.isUnderWay(id))
    if (seen.length) this.close(...seen.map(([id]) => id))
  }

  /** The person has dropped this draft: the same again is a new write. */
  forgetDraft(name: string) {
    this.close(...[...this.open].filter(([, { draft }]) => draft === name).map(([id]) => id))
  }

  /** Another person's equal request is not a second try. */
  clear() {
    this.close(...this.open.keys())
  }

  /** A write of this action has gone through. Whoever gave up waiting before, and now does something else, means that anew. */
  wentOn(action: Action | undefined) {
    // Another action that is just beginning may be the second try.
    if (!action || action.isByItself || action.isRetry || this.running.length > 1) return
    const left = [...this.open].filter(([id, write]) => write.isGivenUp && !write.draft && !this.isUnderWay(id))
    if (left.length) this.close(...left.map(([id]) => id))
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
    // After a reload nobody waits for them.
    const rows = [...this.open].map(([id, { answer, ...write }]) => [id, { ...write, isGivenUp: true }])
    try {
      this.shelf?.setItem(shelfKey, JSON.stringify(rows))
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
