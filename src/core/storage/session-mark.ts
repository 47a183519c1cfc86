import { announce, onAnnounce, withLock } from '@/platform/cross-tab'

/** Shared by all tabs and read without waiting, as `localStorage` is. */
export type MarkShelf = Pick<Storage, 'getItem' | 'setItem'>

export const markKey = 'brintova.session'
const expired = '-expired'

/**
 * Tells one session on this device from the next. Every sign-in and sign-out leaves a new random mark, and a tab knows
 * the mark of the session it shows. Whatever began under another mark is neither sent, stored nor shown.
 *
 * A mark is the session's own name and, after a space, the name of the one that it ended. So a sign-out holds from the
 * press on, also when the app is closed before the tokens are removed.
 */
export class SessionMark {
  private own: string | null = null
  private changing: Promise<unknown> = Promise.resolve()
  private readonly listeners = new Set<() => void>()

  constructor(private shelf?: MarkShelf) {
    this.own = this.stored()
  }

  /** Asked when something begins; the function it gives says later whether the session is still the same. */
  watch() {
    const { own } = this
    if (own !== this.stored()) for (const listener of this.listeners) listener()
    return () => own === this.own && own === this.stored()
  }

  /** True from when the server ended the session until somebody signs in or goes on as a guest; true in all tabs. */
  get isExpired() {
    return this.name.endsWith(expired)
  }

  get name() {
    return this.own?.split(' ')[0] ?? ''
  }

  /**
   * Whether the present mark ended the session of this name. Any other name belongs to a living session, whose mark was
   * lost in a crash or on a full phone.
   */
  hasEnded(name: unknown) {
    return typeof name === 'string' && name === this.own?.split(' ')[1]
  }

  /**
   * Ends the session at once for all that is under way; `task` then stores what takes its place. `byServer: false` says
   * that a request had no token and was refused: there is no session to end then, and a sign-in under way goes on.
   */
  replace<Result>(task: () => Promise<Result>, { byServer }: { byServer?: boolean } = {}): Promise<Result> {
    if (byServer === false) return this.exclusively(task)
    const done = this.exclusively(task).finally(() => announce(markKey))
    this.changing = done.catch(() => {})
    this.own = `${crypto.getRandomValues(new Uint32Array(2)).join('-')}${byServer ? expired : ''} ${this.name}`
    try {
      this.shelf?.setItem(markKey, this.own)
    } catch {
      // A full shelf would go on showing the old mark, so from here on this tab goes by its own.
      this.shelf = undefined
    }
    return done
  }

  /** Waits for a sign-in or sign-out of this tab to be stored whole. */
  settled() {
    return this.changing
  }

  /** Runs while no tab signs in or out. */
  exclusively<Result>(task: () => Promise<Result>) {
    return withLock(markKey, task)
  }

  /** Makes the session that another tab left this tab's own, and reads it. */
  adopt<Result>(read: () => Promise<Result>) {
    const done = this.exclusively(() => {
      this.own = this.stored()
      return read()
    })
    this.changing = done.catch(() => {})
    return done
  }

  /** Another tab has signed in or out. A tab that slept through the news hears it with its next request. */
  onReplacedElsewhere(listener: () => void) {
    this.listeners.add(listener)
    onAnnounce(markKey, listener)
  }

  private stored() {
    try {
      return this.shelf ? this.shelf.getItem(markKey) : this.own
    } catch {
      return this.own
    }
  }
}
