import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import { parsed, toText } from '@/core/read/read'
import { tabStorage } from '@/platform/browser-storage'
import type { AuthRepository, BusinessRegistration, CustomerRegistration, VerifyOtp } from './auth-repository'
import { AuthState } from './auth-state'
import { type SessionStore, sessionStore } from './session-store'
import type { UserModel } from './user-model'

interface Server {
  authRepository: Pick<AuthRepository, keyof AuthRepository>
  authErrorMessage: (error: unknown) => string
  isAccountTypeConflict: (error: unknown) => boolean
}

/**
 * Owns the one `AuthState`. Its steps never throw: how they ended stands in the state, and in what they return.
 * The way to the server is loaded when it is first needed, which for a new visitor is after the sign-in page is shown.
 */
export class AuthController {
  readonly store = createStore<AuthState>(() => AuthState.initial)
  /** A stored session is being opened: whoever is found there was mostly here before. */
  private isOpening = false
  /** Who used this tab before it was opened anew, if it knows. */
  private lastHere: unknown = null
  private following: Promise<unknown> = Promise.resolve()
  /** How often the state was taken over from another tab. */
  private follows = 0
  /** How many steps have begun. Only the newest one says how it ended. */
  private steps = 0
  /** A sign-out is under way, and the page must not change yet. */
  isLeaving = false

  constructor(
    private readonly session: SessionStore,
    private readonly loadServer: () => Promise<Server>,
  ) {
    session.mark.onReplacedElsewhere(() => this.followOtherTab())
  }

  get state() {
    return this.store.getState()
  }

  /** Fetches what a sign-in will need, while the person still types. */
  prepare() {
    this.loadServer().catch(() => {})
  }

  /** At the start of the app: opens the stored session without waiting for the server. True when a person is signed in. */
  async initializeSession(): Promise<boolean> {
    this.isOpening = !personOf(this.state)
    this.lastHere = parsed(tabStorage.get(lastKey))
    try {
      return await this.openSession()
    } finally {
      this.isOpening = false
    }
  }

  private async openSession() {
    const { session } = this
    this.set(this.state.copyWith({ status: 'loading' }))
    if (!(await session.isAuthenticated())) {
      const guest = await session.isGuest()
      if (!guest) await session.mark.exclusively(() => session.sweep())
      this.set(guest ? AuthState.guest : AuthState.initial)
      return false
    }
    const cached = await session.cachedUser()
    if (cached) {
      this.set(signedIn(cached))
      void this.refreshCachedSession(cached)
      return true
    }
    return this.fetchUser()
  }

  async refreshCurrentUser(): Promise<UserModel | null> {
    try {
      const { authRepository } = await this.loadServer()
      const user = await authRepository.getCurrentUser()
      this.set(this.state.renewed(user))
      return user
    } catch {
      return this.state.user
    }
  }

  startPhoneLogin(phone: string) {
    return this.step(
      server => server.startPhoneLogin(phone),
      started =>
        started.user ? signedIn(started.user) : this.state.copyWith({ status: 'otpSent', phone: started.phone }),
    )
  }

  requestOtp(phone: string) {
    return this.step(
      server => server.requestOtp(phone),
      ({ phone }) => this.state.copyWith({ status: 'otpSent', phone }),
    )
  }

  async verifyOtp(code: VerifyOtp) {
    return Boolean(await this.step(server => server.verifyOtp(code), signedIn))
  }

  async verifyTrustedDeviceOtp(code: { phone: string; otpCode: string }) {
    return Boolean(await this.step(server => server.verifyTrustedDeviceOtp(code), signedIn))
  }

  async registerCustomer(registration: CustomerRegistration) {
    return Boolean(await this.step(server => server.registerCustomer(registration), signedIn))
  }

  /**
   * The result says whether the server also opened a session. Without one nobody is signed in, although the
   * application was accepted, and the next step is an ordinary sign-in.
   */
  registerBusiness(registration: BusinessRegistration) {
    return this.step(
      server => server.registerBusiness(registration),
      ({ user, signedIn: open }) => (open && user ? signedIn(user) : AuthState.initial),
    )
  }

  async continueAsGuest(): Promise<boolean> {
    const opened = await this.step(
      async server => {
        await server.continueAsGuest()
        if (!(await this.session.isGuest())) throw new Error('تعذر حفظ دخولك كزائر على هذا الجهاز. حاول مرة أخرى.')
        return true
      },
      () => AuthState.guest,
    )
    return Boolean(opened)
  }

  /** Ends the session at once. The sign-in page waits until `pageIsFree`, since a dialog may still have to close. */
  async logout(pageIsFree?: Promise<unknown>) {
    const ending = this.endSession(pageIsFree)
    if (!ending) return void (await this.following)
    this.loadServer()
      .then(server => server.authRepository.logout(ending.clearing))
      .catch(() => {})
    await ending.shown
  }

  /** The server has ended the session, and the client has cleared it from this device. */
  sessionExpired() {
    if (personOf(this.state) && this.session.mark.watch()()) this.set(AuthState.initial)
  }

  /** Ends the session on this device alone, because the person has ended it at the server. */
  async clearAuthSession() {
    await (this.endSession()?.shown ?? this.following)
  }

  /** Nothing when another tab has put a new session in this one's place: that is not this tab's to end. */
  private endSession(pageIsFree?: Promise<unknown>) {
    const isOwnSession = this.session.mark.watch()
    if (!isOwnSession()) return null
    this.isLeaving = true
    // Whoever sees the sign-in page may close the app at once, and the tokens must be gone by then.
    const clearing = this.session.clear()
    const shown = Promise.allSettled([clearing, pageIsFree]).then(() => {
      this.isLeaving = false
      this.set(AuthState.initial)
    })
    return { clearing, shown }
  }

  /** All tabs share one store of tokens, so all show the person who signed in last. */
  private followOtherTab() {
    const { session } = this
    const read = async () => {
      const hasToken = await session.isAuthenticated(true)
      const user = hasToken ? await session.cachedUser() : null
      this.follows += 1
      this.set(user ? signedIn(user) : !hasToken && (await session.isGuest()) ? AuthState.guest : AuthState.initial)
      if (!hasToken) await session.sweep()
      return hasToken && !user
    }
    this.following = session.mark
      .adopt(read)
      .then(isNameless => (isNameless ? this.refreshCurrentUser() : null))
      .catch(() => {})
  }

  /**
   * Calls back when somebody else, or nobody, uses the app from now on. A start of the app with the same person is no
   * change; but a tab that the browser had put aside sleeps through a sign-out, and may wake to another one.
   */
  onPersonChange(listener: (person: string, before: string) => void) {
    return this.store.subscribe((now, before) => {
      const person = personOf(now)
      const last = this.isOpening ? toText(this.lastHere ?? person) : personOf(before)
      if (now.status !== 'loading' && person !== last) listener(person, last)
    })
  }

  private async fetchUser() {
    const { session } = this
    try {
      const { authRepository, isAccountTypeConflict, authErrorMessage } = await this.loadServer()
      try {
        this.set(signedIn(await authRepository.getCurrentUser()))
        return true
      } catch (error) {
        if (!isAccountTypeConflict(error)) throw error
        await session.clear()
        this.set(new AuthState({ status: 'error', errorMessage: authErrorMessage(error) }))
        return false
      }
    } catch {
      const known = (await session.isAuthenticated()) ? await session.cachedUser() : null
      this.set(known ? signedIn(known) : AuthState.initial)
      return Boolean(known)
    }
  }

  private async refreshCachedSession(cached: UserModel) {
    try {
      const { authRepository } = await this.loadServer()
      const user = await authRepository.getCurrentUser()
      const { status, user: shown } = this.state
      if (status === 'authenticated' && shown?.id === cached.id && user.id === cached.id)
        this.set(this.state.renewed(user))
    } catch {
      // The cached state stays; whatever the person does next will tell if the session has ended.
    }
  }

  private async step<Result>(
    work: (server: Server['authRepository']) => Promise<Result>,
    next: (result: Result) => AuthState,
  ): Promise<Result | null> {
    const { follows } = this
    this.steps += 1
    const own = this.steps
    this.set(this.state.copyWith({ status: 'loading' }))
    let errorMessage = 'تعذر الوصول إلى الخدمة مؤقتًا. تحقق من الاتصال وحاول مرة أخرى.'
    try {
      const server = await this.loadServer()
      try {
        const result = await work(server.authRepository)
        if (own === this.steps) this.set(next(result))
        return result
      } catch (error) {
        errorMessage = server.authErrorMessage(error)
      }
    } catch {
      // The server's module could not be loaded: there is no line, and the sentence above says so.
    }
    // When another tab has signed in or out meanwhile, that is the state, and this step came too late.
    await this.following
    if (follows === this.follows && own === this.steps) this.set(this.state.copyWith({ status: 'error', errorMessage }))
    return null
  }

  private set(state: AuthState) {
    this.store.setState(state, true)
    // A guest who begins to sign in is still one after a reload.
    if (['initial', 'guest', 'authenticated'].includes(state.status))
      tabStorage.set(lastKey, JSON.stringify(personOf(state)))
  }
}

const signedIn = (user: UserModel) => new AuthState({ status: 'authenticated', phone: user.phone, user })
const lastKey = 'brintova.person'

const personOf = ({ user, status }: AuthState) => user?.id ?? (status === 'guest' ? 'guest' : '')

export const authController = new AuthController(sessionStore, () => import('./auth-server'))

/** What a page needs of the signed-in person. A selector that builds a list or a set goes through `useShallow`. */
export const useAuth = <Selected>(select: (state: AuthState) => Selected) => useStore(authController.store, select)
