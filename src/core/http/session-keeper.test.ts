import { beforeEach, expect, test } from 'vitest'
import { LocalStorageService } from '@/core/storage/local-storage-service'
import { SecureStorageService } from '@/core/storage/secure-storage-service'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import { SessionKeeper } from './session-keeper'
import { type Transport, TransportFailure, type TransportRequest } from './transport'

const secrets = memoryKeyValueStore<string>()
const secure = new SecureStorageService({
  get: async key => (await secrets.get(key)) ?? null,
  set: secrets.set,
  remove: secrets.remove,
  seal: async text => text,
  open: async text => text,
})
const local = new LocalStorageService(memoryKeyValueStore())

let sent: TransportRequest[]
let cleared: number
/** What the server makes of a token, and of a refresh. */
let answer: (request: TransportRequest, token: string) => object
const server: Transport = async request => {
  sent.push(request)
  await null
  const data = answer(request, request.headers.Authorization?.replace('Bearer ', '') ?? '')
  return { status: 200, headers: new Headers(), data }
}
const refuse = (code: string, status = 401) => {
  throw new TransportFailure('badResponse', `HTTP ${status}`, {
    status,
    headers: new Headers(),
    data: { errorCode: code },
  })
}
const ask = (path = '/orders') => keeper.transport({ method: 'GET', path, headers: {} })
const refreshes = () => sent.filter(({ path }) => path === '/auth/refresh').length
let keeper: SessionKeeper

beforeEach(async () => {
  sent = []
  cleared = 0
  keeper = new SessionKeeper(server, secure, local, () => {
    cleared += 1
  })
  await local.clearSessionData()
  await secure.saveAccessToken('old')
  await secure.saveRefreshToken('refresh-1')
  answer = ({ path }, token) => {
    if (path === '/auth/refresh') return { data: { access_token: 'new', refresh_token: 'refresh-2' } }
    return token === 'new' ? { data: 'yours' } : refuse('TOKEN_EXPIRED')
  }
})

test('five requests that find the token expired cost one refresh, and each gets its answer', async () => {
  const replies = await Promise.all(Array.from({ length: 5 }, () => ask()))
  expect(replies.map(reply => reply.data)).toEqual(Array(5).fill({ data: 'yours' }))
  expect(refreshes()).toBe(1)
  expect([await secure.getAccessToken(), await secure.getRefreshToken()]).toEqual(['new', 'refresh-2'])
})

test('a token that another tab has renewed meanwhile is used, not renewed again', async () => {
  const { transport } = new SessionKeeper(
    async request => {
      if (request.headers.Authorization === 'Bearer old') await secure.saveAccessToken('new')
      return server(request)
    },
    secure,
    local,
    () => {},
  )
  expect((await transport({ method: 'GET', path: '/orders', headers: {} })).data).toEqual({ data: 'yours' })
  expect(refreshes()).toBe(0)
})

test.each([
  ['the server refuses the refresh token', () => refuse('INVALID_REFRESH_TOKEN'), 1, 401],
  ['the reply holds no token', () => ({ data: {} }), 1, 401],
  ['the server refuses it in other words', () => refuse('TOKEN_EXPIRED'), 0, 401],
  [
    'the refresh does not get through',
    () => {
      throw new TransportFailure('connectionError', '')
    },
    0,
    503,
  ],
  ['the server is too busy', () => refuse('', 429), 0, 503],
])('when %s, the session is cleared %j times more', async (_case, refreshReply, times, status) => {
  const before = answer
  answer = (request, token) => (request.path === '/auth/refresh' ? refreshReply() : before(request, token))
  // A 401 tells people to sign in again.
  await expect(ask()).rejects.toMatchObject({ response: { status } })
  expect(cleared).toBe(times)
  expect(await secure.getAccessToken()).toBe(times ? null : 'old')
})

test('a repetition that finds the session over ends it here', async () => {
  const before = answer
  answer = (request, token) => (token === 'new' ? refuse('SESSION_INVALID') : before(request, token))
  await expect(ask()).rejects.toMatchObject({ response: { data: { errorCode: 'SESSION_INVALID' } } })
  expect(cleared).toBe(1)
})

test.each(['WRONG_CODE', 'ACCOUNT_NOT_ACTIVE'])(
  'a refusal with %s is no reason to renew or to end anything',
  async code => {
    answer = () => refuse(code, code === 'WRONG_CODE' ? 401 : 403)
    await expect(ask()).rejects.toThrow()
    expect([refreshes(), cleared]).toEqual([0, 0])
  },
)

test('a guest who meets a closed door keeps the guest session', async () => {
  await secure.clearTokens()
  await local.setGuestMode()
  await local.setGuestToken('g')
  await local.setGuestSessionId('1')
  answer = () => refuse('AUTHENTICATION_TOKEN_MISSING')
  await expect(ask()).rejects.toThrow()
  expect(await local.getGuestToken()).toBe('g')
  expect(cleared).toBe(0)
})

test('a detached request carries the token it was given and changes nothing, whatever comes back', async () => {
  answer = () => refuse('TOKEN_EXPIRED')
  const farewell = { method: 'POST', path: '/auth/logout', headers: { Authorization: 'Bearer gone' }, detached: true }
  await expect(keeper.transport(farewell)).rejects.toThrow()
  expect(sent).toHaveLength(1)
  expect(sent[0]?.headers.Authorization).toBe('Bearer gone')
  expect(cleared).toBe(0)
})
