import { ApiException } from '../http/api-exception'
import type { ApiResponse } from '../http/transport'
import { CarriedOut, isDropped, MovedOn, OnlyAlike, type WaitOut } from './until-answered'
import type { ReadBack } from './write-or-confirm'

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
  /** It only prepared the record, as a picture's file does. */
  isGroundwork?: boolean
}

/** By path, and by turn where one press sends several to the same. */
export type SentPosts = Record<string, SentPost>

export interface PressOptions {
  /** By which it can be ended. */
  name?: string
  /** Decides how long to wait for answers that did not come. Without it nobody waits. */
  waitOut?: WaitOut
  /** They wait no longer. Once an answer was missing, nothing more is sent then. */
  hasLeft?: () => boolean
  /** The same unchanged form was sent before without a clear end: this press goes on where that one stopped. */
  goesOn?: SentPosts
  /** Only finds out how that one ended. Nothing is sent before its record was found. */
  onlyLooks?: boolean
  /** It signs somebody in, and goes on in the new session. */
  opensSession?: boolean
  /** Each POST, as it leaves and when it is answered. */
  onSent?: (posts: SentPosts) => void
}

/** Looking did not find what was sent: it was certainly not saved, or nobody can tell. `stands` names a record like it. */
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
  /** What its next write can be read back by. */
  hasHappened?: ReadBack
  isLooking: boolean
  /** An answer was missing, now or in the press that it goes on with. So time has passed, and colleagues may have gone on. */
  isLate: boolean
  /** How many of its steps are reading what to send, or what became of it: an empty reply is a failure to them. */
  looks = 0
  private isOver = false
  private readonly posts: SentPosts = {}

  constructor(
    readonly options: PressOptions,
    readonly isSameSession: () => boolean,
  ) {
    this.isLooking = options.onlyLooks ?? false
    this.isLate = Object.keys(options.goesOn ?? {}).length > 0
  }

  /** Called before each of its requests, reads too: they may be what the next person's record is made of. */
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
    const earlier = this.options.goesOn?.[name]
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
    }
  }
}

export type EnteredPost = ReturnType<Press['enter']>

const pause = (time: number) => new Promise<void>(done => setTimeout(done, time))

/** Finds the press that a request belongs to. */
export class Presses {
  /** The one that last moved on stands last. */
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
      if (this.awake === press) this.awake = undefined
    }
  }

  /** Requests that `work` sends at once are this press's. */
  within<Result>(press: Press | undefined, work: () => Result): Result {
    if (press) this.wake(press)
    return work()
  }

  /**
   * Sends a request in the name of the press that asks for it. Browsers carry no context across an `await`, so that is
   * the one that has just been started or answered, or else the latest one that is not waiting for the server. One that
   * waits asks for nothing by itself, so what other parts of the page send meanwhile must not be taken for its own.
   */
  async follow<Reply>(request: (press: Press | undefined) => Promise<Reply>, isRead = false): Promise<Reply> {
    const press = this.awake ?? this.running.findLast(one => !one.waiting)
    if (!press) return request(undefined)
    press.check()
    // The page may read something while a press is busy on the phone, which can still send then.
    const waiting = isRead && !this.awake ? 0 : 1
    press.waiting += waiting
    try {
      const reply = await request(press)
      // What its work stores on the device would be the next person's.
      if (!press.isSameSession()) press.check()
      return reply
    } finally {
      press.waiting -= waiting
      // Two that are answered in the same moment would take each other's next requests.
      while (this.awake && this.awake !== press) await pause(0)
      this.wake(press)
    }
  }

  end(name: string) {
    for (const one of this.running) if (one.options.name === name) one.end()
  }

  private wake(press: Press) {
    if (!this.running.includes(press)) return
    this.running = [...this.running.filter(one => one !== press), press]
    this.awake = press
    setTimeout(() => {
      if (this.awake === press) this.awake = undefined
    })
  }
}

/** A slow server may still be at work on what it was sent. */
const settlesWithin = 10_000

/** Looks whether a POST has arrived of which nobody heard again, and throws what it finds. */
export async function lookFor(sentAt: number | undefined, hasHappened?: () => Promise<unknown>): Promise<never> {
  if (sentAt === undefined) throw new SaveNotFound(true)
  // The phone's clock may have been set back since.
  let age = Math.max(0, Date.now() - sentAt)
  for (let failures = 0; hasHappened && failures < 4; age += 2000, await pause(2000)) {
    let stands: string | undefined
    try {
      const found = await hasHappened()
      if (found) throw new CarriedOut(found)
    } catch (error) {
      if (error instanceof CarriedOut || error instanceof MovedOn || isDropped(error)) throw error
      if (error instanceof OnlyAlike) stands = error.stands
      else {
        failures += 1
        continue
      }
    }
    if (age >= settlesWithin) throw new SaveNotFound(stands === undefined, stands)
  }
  throw new SaveNotFound(false)
}
