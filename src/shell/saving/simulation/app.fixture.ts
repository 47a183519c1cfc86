import type { ReactElement } from 'react'
import { vi } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { SessionKeeper } from '@/core/http/session-keeper'
import type { Transport } from '@/core/http/transport'
import { LocalStorageService } from '@/core/storage/local-storage-service'
import { SecureStorageService } from '@/core/storage/secure-storage-service'
import '@/data/auth/interruption'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import { clock } from './clock.fixture'

// The app without a browser: its own forms, client, drafts and session, drawn by its own engine onto nothing.

/** What stands in for the modules around them, under their own names. */
const app = vi.hoisted(() => {
  const listeners: ((person: string, before: string) => void)[] = []
  const sheets = new Map<object, ReactElement<Record<string, (() => void) | undefined>>>()
  return {
    apiClient: {} as ApiClient,
    mark: {} as SecureStorageService['mark'],
    state: { user: null as { id: string } | null },
    onPersonChange: (listener: (typeof listeners)[number]) => listeners.push(listener),
    setPerson(person: string) {
      const before = app.state.user?.id ?? ''
      app.state.user = person ? { id: person } : null
      if (before !== person) for (const listener of listeners) listener(person, before)
    },
    sheets,
    cover: (owner: object, sheet: ReactElement<never>) => sheets.set(owner, sheet),
    uncover: (owner: object) => sheets.delete(owner),
    showSnack: (_text: string) => {},
    currentEntry: () => ({ name: 'visit' }),
    goBack() {},
    afterWrite() {},
    restSteps() {},
  }
})

export { app }

vi.mock('@/core/http/api-client', async original => ({
  ...(await original<object>()),
  get apiClient() {
    return app.apiClient
  },
}))
vi.mock('@/core/routes/go', () => app)
// A page that is loaded anew holds no locks any more.
vi.mock('@/platform/cross-tab', async original => {
  const real = await original<typeof import('@/platform/cross-tab')>()
  const withLock: typeof real.withLock = (name, task) => real.withLock(`${clock.page} ${name}`, task)
  return { ...real, withLock }
})
vi.mock('@/data/auth/auth-controller', () => ({ authController: app }))
vi.mock('@/data/auth/session-store', () => ({ sessionStore: app }))
vi.mock('@/data/query/query-client', () => app)
vi.mock('@/ui/buttons/app-button', () => app)
vi.mock('@/ui/buttons/step-rest', () => app)
vi.mock('@/ui/dialogs/app-dialog', () => app)
vi.mock('@/ui/dialogs/ask', () => app)
vi.mock('@/ui/feedback/app-notice', () => app)
vi.mock('@/ui/feedback/snack', () => app)

vi.stubGlobal('location', { pathname: '/', search: '' })
vi.stubGlobal('document', { querySelectorAll: () => [] })
vi.stubGlobal('addEventListener', () => {})
vi.stubGlobal('removeEventListener', () => {})

class Shelf extends Map<string, string> {
  getItem = (name: string) => this.get(name) ?? null
  setItem = (name: string, text: string) => void this.set(name, text)
}

/** What a phone keeps while its page is loaded anew. */
export class Phone {
  private readonly secrets = memoryKeyValueStore<string>()
  private readonly shelf = new Shelf()
  private readonly tab = new Shelf()
  private secure = this.load()

  constructor(private readonly line: Transport) {
    clock.timers.clear()
    clock.shift = 0
    app.state.user = null
  }

  load() {
    clock.page += 1
    app.sheets.clear()
    vi.stubGlobal('sessionStorage', this.tab)
    const keep = async (text: string) => text
    const get = async (key: string) => (await this.secrets.get(key)) ?? null
    const secure = new SecureStorageService({ ...this.secrets, get, seal: keep, open: keep }, this.shelf)
    const local = new LocalStorageService(memoryKeyValueStore(), { seal: keep, open: keep })
    const send: Transport = request =>
      new Promise((done, failed) => this.line(request).then(clock.onThisPage(done), clock.onThisPage(failed)))
    const keeper = new SessionKeeper(send, secure, local, () => app.setPerson(''))
    app.mark = secure.mark
    app.apiClient = new ApiClient(keeper.transport, () => secure.mark.watch())
    this.secure = secure
    return secure
  }

  /** Signs out, where somebody is signed in, and in. */
  async signIn(person: string, token: string) {
    const { mark, clearTokens, saveAccessToken, saveRefreshToken } = this.secure
    if (app.state.user) await mark.replace(clearTokens)
    app.setPerson('')
    await mark.replace(() => Promise.all([saveAccessToken(token), saveRefreshToken(token)]))
    app.apiClient.forgetReads()
    app.setPerson(person)
  }
}
