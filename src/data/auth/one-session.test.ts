import { beforeEach, expect, test, vi } from 'vitest'
import { orderAttemptKey, orderTransfersKey } from '@/core/storage/secure-storage-service'
import { markKey } from '@/core/storage/session-mark'
import { type TestClient, testMarket } from '@/data/sandbox.fixture'
import { cast } from '../../../sandbox/seed/people'
import { AuthController } from './auth-controller'
import { authErrorMessage, isAccountTypeConflict } from './auth-errors'

let phone: TestClient
let now: Date

beforeEach(async () => {
  now = new Date()
  phone = await testMarket({ now: () => now }).signIn('merchantOwner')
})

async function openApp({ session, auth: authRepository } = phone.openTab()) {
  const app = new AuthController(session, async () => ({ authRepository, authErrorMessage, isAccountTypeConflict }))
  await app.initializeSession()
  await app.refreshCurrentUser()
  return app
}
/** Begins something, and holds back the answer to its request until the function that is given back is called. */
async function holdAnswer(path: string, begin: () => Promise<unknown>, skip = 0) {
  let release = () => {}
  const gate = new Promise<void>(resolve => {
    release = resolve
  })
  phone.api.forgetReads()
  phone.sent.length = 0
  Object.defineProperty(phone.line, 'opens', { get: () => (phone.sent.length === skip ? gate : undefined) })
  const outcome = begin().catch(error => error)
  await vi.waitFor(() => expect(phone.sent[skip]?.path).toBe(path))
  phone.sent.push({ method: '', path: 'held' })
  return () => {
    release()
    return outcome
  }
}
const isAlive = async (refreshToken: unknown) =>
  (await phone.call('POST', '/auth/refresh', { refreshToken })).status === 200
const farewells = () => phone.sent.filter(one => one.path === '/auth/logout')
const [merchant, customer] = [cast.merchantOwner[1], cast.customer[1]]

test('a refresh that answers after the sign-out stores nothing, and its tokens are revoked', async () => {
  await phone.control({ expireAccessTokens: {} })
  const spent = await phone.secure.getRefreshToken()
  const release = await holdAnswer('/auth/refresh', () => phone.api.get('/me'), 1)
  await phone.session.clear()
  await release()
  expect([await phone.secure.getAccessToken(), await phone.secure.getRefreshToken()]).toEqual([null, null])
  await vi.waitFor(() => expect(farewells()).toHaveLength(1))
  expect(farewells()[0]?.refreshToken).not.toBe(spent)
  await vi.waitFor(async () => expect(await isAlive(farewells()[0]?.refreshToken)).toBe(false))
})

test('a late /me does not write the last person over the next', async () => {
  const app = await openApp(phone)
  const release = await holdAnswer('/me', () => app.refreshCurrentUser())
  await app.logout()
  await app.startPhoneLogin(cast.customer[0])
  await app.verifyTrustedDeviceOtp({ phone: cast.customer[0], otpCode: '١٢٣٤' })
  await release()
  expect([app.state.user?.displayName, (await phone.session.cachedUser())?.displayName]).toEqual([customer, customer])
})

test("a write that meets an expired token is not sent again with the next person's", async () => {
  await phone.control({ expireAccessTokens: {} })
  const release = await holdAnswer('/cart', () => phone.api.delete('/cart'))
  await phone.auth.logout()
  await phone.signIn('customer')
  phone.sent.push({ method: '', path: 'held' })
  expect(await release()).toBeInstanceOf(Error)
  expect(phone.sent.filter(one => one.path === '/cart')).toEqual([])
  expect(await phone.session.isAuthenticated()).toBe(true)
})

test.each([
  ['asks the server', (app: AuthController) => app.refreshCurrentUser()],
  ['continues as a guest', (app: AuthController) => app.continueAsGuest()],
  ['signs out', (app: AuthController) => app.logout()],
])('a tab that slept through a sign-in and then %s sends nothing, ends nothing and follows', async (_what, act) => {
  const tab = phone.openTab()
  const app = await openApp(tab)
  expect(app.state.user?.displayName).toBe(merchant)
  await phone.signIn('customer')
  tab.api.forgetReads()
  await act(app)
  await vi.waitFor(() => expect(app.state.user?.displayName).toBe(customer))
  expect([app.state.status, phone.sent]).toEqual(['authenticated', []])
  expect((await phone.auth.getCurrentUser()).displayName).toBe(customer)
})

test("another tab's page that still asks after the sign-out does not cost the next sign-in its answer", async () => {
  const [app, other] = [await openApp(phone), phone.openTab()]
  await app.logout()
  await other.session.mark.adopt(async () => {})
  const release = await holdAnswer('/auth/login/start', () => app.startPhoneLogin(cast.customer[0]))
  await expect(other.api.get('/merchant/orders')).rejects.toThrow()
  await release()
  expect(app.state.status).toBe('otpSent')
})

test.each([
  ['by its own date', () => vi.spyOn(Date, 'now').mockReturnValue(now.getTime() + 3_600_000)],
  ['by the word of the server', () => phone.control({ expireAccessTokens: {} })],
])('signing out with a token that has expired %s still ends the session there', async (_how, expire) => {
  const token = await phone.secure.getAccessToken()
  await expire()
  await phone.auth.logout()
  await vi.waitFor(() => expect(phone.sent.slice(-2).map(one => one.path)).toEqual(['/auth/refresh', '/auth/logout']))
  vi.restoreAllMocks()
  await vi.waitFor(async () => expect(await isAlive(farewells().at(-1)?.refreshToken)).toBe(false))
  expect((await phone.call('GET', '/me', undefined, { authorization: `Bearer ${token}` })).status).toBe(401)
})

/** A sign-out that was pressed and got no further, since the app was closed. */
async function closeWhileSigningOut(app: AuthController) {
  const { remove } = phone.secrets
  phone.secrets.remove = () => Promise.reject(new Error('closed'))
  await app.logout()
  phone.secrets.remove = remove
}

test.each([
  ['an ordinary start', () => {}],
  ['a crash that lost the newest mark', (signOut: string) => phone.shelf.setItem(markKey, signOut)],
  [
    'an update from a release that named no sessions',
    async () => {
      phone.shelf.setItem(markKey, '1-2')
      await phone.local.setAuthenticatedUserCache({ id: '1', ...(await phone.session.cachedUser())?.toJson() })
    },
  ],
])('%s keeps the person, and their sign-out holds from the press on', async (_start, change) => {
  await phone.auth.logout()
  const signOut = phone.shelf.getItem(markKey) ?? ''
  await phone.signIn('customer')
  await change(signOut)
  const app = await openApp()
  expect(app.state.user?.displayName).toBe(customer)

  await closeWhileSigningOut(app)
  expect(await phone.secrets.get('access_token')).not.toBeNull()
  expect((await openApp()).state.status).toBe('initial')
  expect([await phone.secrets.get('access_token'), await phone.secrets.get('refresh_token')]).toEqual([null, null])
})

test('another tab follows a sign-out that was cut short, and leaves no tokens behind', async () => {
  const [app, other] = [await openApp(), await openApp()]
  await closeWhileSigningOut(app)
  await other.refreshCurrentUser()
  await vi.waitFor(() => expect(other.state.status).toBe('initial'))
  await vi.waitFor(async () => expect(await phone.secrets.get('refresh_token')).toBeNull())
})

test.each([
  ["another's unfinished registration goes", { phone: '777123456' }, false],
  ["one's own stays", { phone: '771 000 001' }, true],
  ['one that was sent stays', { phone: '777123456', stage: 'subscription' }, true],
])('at a sign-in, %s', async (_case, draft, stays) => {
  await phone.secrets.set(orderAttemptKey, '{}')
  await phone.auth.logout()
  expect(await phone.secrets.get(orderAttemptKey)).toBeNull()
  await phone.local.setProviderRegistrationDraft({ ...draft, documents: [{ photo: 'identity' }] })
  await phone.signIn('customer')
  expect(Boolean(await phone.local.getProviderRegistrationDraft())).toBe(stays)
})

test.each([
  ['waits for the same person when the server has ended the session', 'merchantOwner', true],
  ['goes when somebody else signs in then', 'customer', false],
] as const)('what an order still needs %s', async (_case, next, stays) => {
  const app = await openApp()
  const order = JSON.stringify({ personId: app.state.user?.id })
  await phone.secrets.set(orderAttemptKey, order)
  await phone.secrets.set(orderTransfersKey, order)
  await phone.control({ endSession: { phone: cast.merchantOwner[0] } })
  await expect(phone.api.get('/me')).rejects.toThrow()
  // The app is closed and opened again before anybody signs in.
  expect((await openApp()).state.status).toBe('initial')
  await phone.signIn(next)
  expect(await phone.secrets.get(orderAttemptKey)).toBe(stays ? order : null)
  expect(await phone.secrets.get(orderTransfersKey)).toBe(stays ? order : null)
})

test('a tab that wakes to another person tells all who listen; a guest who was signing in is still one', async () => {
  const kept = new Map([['brintova.person', '"another"']])
  vi.stubGlobal('sessionStorage', {
    getItem: (name: string) => kept.get(name) ?? null,
    setItem: (name: string, text: string) => kept.set(name, text),
  })
  const { session, auth: authRepository } = phone
  const wake = async () => {
    const app = new AuthController(session, async () => ({ authRepository, authErrorMessage, isAccountTypeConflict }))
    const heard: string[] = []
    app.onPersonChange((_, before) => {
      heard.push(before)
      kept.clear()
    })
    app.onPersonChange((_, before) => heard.push(before))
    await app.initializeSession()
    return { app, heard }
  }
  const { app, heard } = await wake()
  expect(heard).toEqual(['another', 'another'])
  await app.logout()
  await app.continueAsGuest()
  await app.startPhoneLogin(cast.customer[0])
  expect(app.state.status).toBe('otpSent')
  expect((await wake()).heard).toEqual([])
  vi.unstubAllGlobals()
})
