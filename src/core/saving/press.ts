import { ApiException } from '../http/api-exception'
import type { ApiResponse } from '../http/transport'
import { isDropped, look, settlesWithin, type WaitOut } from './until-answered'

/** A POST that has left, as the draft of a form keeps it until the press is known to have ended. */
export interface SentPost {
  key: string
  at: number
  /** What the server had before it left, by which its own record is told from older ones. */
  before?: unknown
  /** The server has accepted it. */
  answer?: Pick<ApiResponse, 'status' | 'data'>
  /** No answer came, but what it has made was found. */
  isFound?: boolean
  /** The server has nothing of it: sent once more, it is a new one. */
  isRefused?: boolean
  /** It only prepared the record, as a picture's file does. */
  isGroundwork?: boolean
}

/** By their paths, with a number: one press may send several to the same. */
export type SentPosts = Record<string, SentPost>

export interface PressOptions {
  /** For `ApiClient.endPress`. */
  name?: string
  /** What happens while an answer is missing. Without it the write fails at once. */
  waitOut?: WaitOut
  /** Its person waits no longer. If an answer was missing by then, nothing more is sent. */
  hasLeft?: () => boolean
  /** The same unchanged form was sent before without a clear end: this press goes on where that one stopped. */
  goesOn?: SentPosts
  /** Only finds out how that one ended. Once its record is found, what follows the record is sent. */
  onlyLooks?: boolean
  /** It signs somebody in, and goes on in the new session. */
  opensSession?: boolean
  /** Each POST, as it leaves and when it is answered. */
  onSent?: (posts: SentPosts) => void
}

/** A look did not find what was sent: it was not saved, or nobody can tell. `stands` names a new record that may be it. */
export class SaveNotFound extends Error {
  constructor(
    readonly isCertain: boolean,
    readonly stands?: string,
  ) {
    super('لم يصل تأكيد الحفظ بعد.')
  }
}

/**
 * One press of a button, with all the requests that it sends. It is one intent of one person: what it sends has keys of
 * its own, whatever was sent before, and once it has ended, or its session, nothing of it is sent again.
 */
export class Press {
  /** How many of its requests are under way. */
  waiting = 0
  isLooking: boolean | undefined
  /** An answer was missing, now or in the press that it goes on with: colleagues may have changed things since. */
  isLate: boolean
  /** How many of its steps are reading what to send, or what became of it. They take an empty reply for a failure. */
  looks = 0
  private isOver = false
  private readonly posts: SentPosts = {}

  constructor(
    readonly options: PressOptions,
    readonly isSameSession: () => boolean,
  ) {
    this.isLooking = options.onlyLooks
    this.isLate = Object.keys(options.goesOn ?? {}).length > 0
  }

  /** Throws when it is over. Called before its reads too: what they bring must not reach the next person's record. */
  check() {
    if (this.isOver || !this.isSameSession())
      throw new ApiException('انتهى ما بدأ فيه هذا الحفظ.', { errorCode: 'cancel' })
  }

  /** From then on it only reads. */
  get hasLeft() {
    return this.isLate && this.options.hasLeft?.()
  }

  end() {
    this.isOver = true
  }

  /** Notes a POST before it leaves. */
  enter(path: string, post: SentPost) {
    let turn = 0
    while (`${path}#${turn}` in this.posts) turn += 1
    const name = `${path}#${turn}`
    const last = this.options.goesOn?.[name]
    const earlier = last?.isRefused ? undefined : last
    const own = earlier ?? post
    const note = (changes: Partial<SentPost>) => {
      this.posts[name] = { ...own, ...this.posts[name], ...changes }
      this.options.onSent?.({ ...this.options.goesOn, ...this.posts })
    }
    this.posts[name] = own
    // The record is there, so what follows it may go out.
    if (own.answer && !own.isGroundwork) this.isLooking = false
    return {
      ...own,
      isRetry: Boolean(earlier),
      leaves: (before: unknown) => note({ at: Date.now(), before }),
      answered: ({ status, data }: ApiResponse) => note({ answer: { status, data } }),
      found: () => note({ isFound: true }),
      /** Its answer may be missing still, or be that to an earlier try. */
      failed: (error: unknown) => isClear(error) && note({ isRefused: true }),
    }
  }
}

const isClear = (error: unknown) =>
  error instanceof SaveNotFound
    ? error.isCertain
    : !(error instanceof ApiException && (error.unknownOutcome || error.followsLoss || isDropped(error)))

export type EnteredPost = ReturnType<Press['enter']>

const pause = (time: number) => new Promise<void>(done => setTimeout(done, time))

/** Finds the press that a request belongs to. */
export class Presses {
  private running: Press[] = []
  private awake: Press | undefined

  async run<Result>(press: Press, work: () => Promise<Result>): Promise<Result> {
    this.running.push(press)
    try {
      const result = await this.within(press, work)
      press.check()
      return result
    } finally {
      this.running = this.running.filter(one => one !== press)
      this.awake = undefined
    }
  }

  /** Requests that `work` sends at once are this press's. */
  within<Result>(press: Press | undefined, work: () => Result): Result {
    if (press) this.wake(press)
    return work()
  }

  /**
   * Sends a request in the name of the press that asks for it. Browsers carry no context across an `await`, so it is
   * guessed: the press that was started or answered a moment ago, or else the latest one that has no request under way.
   * A press that waits for an answer sends nothing new, so what leaves then comes from another part of the page.
   */
  async follow<Reply>(request: (press: Press | undefined) => Promise<Reply>, isRead = false): Promise<Reply> {
    const press = this.awake ?? this.running.findLast(one => !one.waiting)
    if (!press) return request(undefined)
    press.check()
    // Such a read may be the page's own, and the press still be busy on the phone: it must not lose its next request.
    const waiting = isRead && !this.awake ? 0 : 1
    press.waiting += waiting
    try {
      const reply = await request(press)
      // What its work stores on the device would be the next person's.
      if (!press.isSameSession()) press.check()
      return reply
    } finally {
      // One after the other: two that are answered in the same moment would take each other's next requests.
      while (this.awake && this.awake !== press) await pause(0)
      press.waiting -= waiting
      this.wake(press)
    }
  }

  end(name: string) {
    for (const one of this.running) if (one.options.name === name) one.end()
  }

  private wake(press: Press) {
    if (!this.running.includes(press)) return
    this.awake = press
    setTimeout(() => {
      this.awake = undefined
    })
  }
}

/** Looks whether a POST has arrived of which nobody heard again, and throws what it finds. */
export async function lookFor(sentAt: number | undefined, hasHappened?: () => Promise<unknown>): Promise<never> {
  if (sentAt === undefined) throw new SaveNotFound(true)
  // The phone's clock may have been set back since.
  let age = Math.max(0, Date.now() - sentAt)
  for (let failures = 0; hasHappened && failures < 4; age += 2000, await pause(2000)) {
    const { isUndone, stands } = await look(hasHappened)
    if (!isUndone && stands === undefined) failures += 1
    else if (age >= settlesWithin) throw new SaveNotFound(isUndone, stands)
  }
  throw new SaveNotFound(false)
}
