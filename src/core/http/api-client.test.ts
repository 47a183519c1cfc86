import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ApiClient } from './api-client'
import { type FailureKind, fetchTransport, TransportFailure, type TransportRequest } from './transport'

let sent: TransportRequest[]
let fail: (FailureKind | number)[]
let release: (() => void) | null
let waiting: Promise<void> | null
let api: ApiClient

beforeEach(() => {
  vi.useFakeTimers()
  sent = []
  fail = []
  waiting = null
  release = null
  api = new ApiClient(async request => {
    sent.push(request)
    const number = sent.length
    await waiting
    const failure = fail.shift()
    if (typeof failure === 'number') {
      throw new TransportFailure('badResponse', `HTTP ${failure}`, {
        status: failure,
        headers: new Headers(),
        data: null,
      })
    }
    if (failure) throw new TransportFailure(failure, 'no line')
    return { status: 200, headers: new Headers(), data: number }
  })
})
afterEach(() => {
  vi.useRealTimers()
})

const hold = () => {
  waiting = new Promise(resolve => {
    release = () => {
      waiting = null
      resolve()
    }
  })
}
const read = async (options = {}) => (await api.get('/orders', options)).data

test('equal questions share one request, and its answer for eight seconds', async () => {
  const both = await Promise.all([
    api.get('/l', { queryParameters: { a: 1, b: { y: [2], x: null } } }),
    api.get('/l', { queryParameters: { b: { x: null, y: [2] }, a: 1 } }),
  ])
  expect(both.map(reply => reply.data)).toEqual([1, 1])
  const others = [{ a: 2, b: { y: [2] } }, { a: 1, b: { y: [3] } }, {}]
  const replies = await Promise.all(others.map(queryParameters => api.get('/l', { queryParameters })))
  expect(replies.map(reply => reply.data)).toEqual([2, 3, 4])
  sent = []
  expect(await read()).toBe(1)
  vi.advanceTimersByTime(7999)
  expect(await read()).toBe(1)
  expect(await read({ forceRefresh: true })).toBe(2)
  vi.advanceTimersByTime(8000)
  expect(await read()).toBe(3)
})

test.each([
  ['a clock that was set back', -3_600_000, 8000],
  ['a phone that slept', 3_600_000, 0],
])('%s shows no old reply', async (_what, shift, passed) => {
  expect(await read()).toBe(1)
  vi.setSystemTime(Date.now() + shift)
  await vi.advanceTimersByTimeAsync(passed)
  expect(await read()).toBe(2)
})

test('an old reply leaves the memory although nothing is asked any more, and many do not fill it', async () => {
  await api.get('/orders')
  await api.get('/cities', { cacheTtl: 60_000 })
  await vi.advanceTimersByTimeAsync(9000)
  // biome-ignore lint/complexity/useLiteralKeys: what is held shows nowhere else
  const held = api['replies']
  expect([...held.keys()]).toEqual(['/cities'])
  for (let id = 0; id < 200; id++) await api.get(`/parts/${id}`)
  expect([held.size, held.has('/parts/199')]).toEqual([160, true])
})

test('what was read before or beside a write is not kept past it', async () => {
  expect(await read()).toBe(1)
  hold()
  const write = api.post('/orders')
  const beside = read()
  release?.()
  await Promise.all([write, beside])
  expect(await read()).toBe(4)
  hold()
  const older = read({ forceRefresh: true })
  waiting = null
  await api.post('/orders')
  const newer = read()
  release?.()
  expect([await older, await newer]).toEqual([5, 7])
  expect(await read()).toBe(7)
})

test('a read is not tried again with the session of the next person', async () => {
  let session = 1
  const transport = vi.fn(async () => Promise.reject(new TransportFailure('connectionError', '')))
  const client = new ApiClient(transport, () => {
    const began = session
    return () => began === session
  })
  const reading = expect(client.get('/wallet')).rejects.toMatchObject({ errorCode: 'cancel' })
  session = 2
  await vi.runAllTimersAsync()
  await reading
  expect(transport).toHaveBeenCalledTimes(1)
})

test.each<[string, 'get' | 'post', FailureKind | number, object, number]>([
  ['a read without a line is tried again', 'get', 'connectionError', {}, 2],
  ['a read that the server refuses is not', 'get', 503, {}, 1],
  ['a read that took too long is not', 'get', 'receiveTimeout', {}, 1],
  ['unless its caller wants that', 'get', 'receiveTimeout', { retryReceiveTimeout: true }, 2],
  ['a write is never repeated once it may have arrived', 'post', 'connectionError', { retryOnConnectFailure: true }, 1],
  ['nor one that cannot have arrived', 'post', 'connectionTimeout', {}, 1],
  ['which is repeated when its caller wants that', 'post', 'connectionTimeout', { retryOnConnectFailure: true }, 2],
])('%s', async (_case, verb, failure, options, requests) => {
  fail = [failure]
  const outcome = api[verb]('/orders', options).catch(error => error)
  await vi.runAllTimersAsync()
  await outcome
  expect(sent).toHaveLength(requests)
})

test('each press of a button has a key of its own, unless it names one', async () => {
  await api.post('/orders')
  await api.post('/orders')
  await api.post('/orders', { idempotencyKey: 'checkout-7' })
  const keys = sent.map(({ headers }) => headers['Idempotency-Key'])
  expect(new Set(keys).size).toBe(3)
  expect(keys[0]).toMatch(/.{20,}/)
  expect(keys[2]).toBe('checkout-7')
})

test.each([
  ['token', 'Bearer token'],
  ['', undefined],
])('a session that is gone here is ended on the server with its own token %j', async (token, Authorization) => {
  await api.sendDetached('/auth/logout', token, {})
  expect(sent[0]).toMatchObject({ method: 'POST', detached: true })
  expect(sent[0]?.headers.Authorization).toBe(Authorization)
})

test.each([
  ["the server's words", { message: 'نفدت القطعة' }, 'HTTP 409', 'نفدت القطعة'],
  ["the line's", null, 'HTTP 409', 'HTTP 409'],
  ['a general sentence', null, '', 'common.error.unexpected'],
])('a failure is told in %s', async (_case, data, message, text) => {
  const response = { status: 409, headers: new Headers(), data }
  const refusing = new ApiClient(() => Promise.reject(new TransportFailure('badResponse', message, response)))
  await expect(refusing.get('/orders')).rejects.toMatchObject({ message: text, statusCode: 409 })
})

test('a hotspot page in place of an answer is a failure, not an empty list', async () => {
  const hotspot = fetchTransport('http://api', async () => new Response('<html>Sign in to Wi-Fi</html>'))
  await expect(new ApiClient(hotspot).get('/orders')).rejects.toMatchObject({ errorCode: 'unknown' })
})

test('a server that stays silent is given up on, also when the reply breaks off half-way', async () => {
  const silent = fetchTransport('http://api', (_url, init) => {
    return new Promise((_, reject) => init?.signal?.addEventListener('abort', () => reject(new Error('aborted'))))
  })
  const outcome = expect(new ApiClient(silent).post('/orders', { receiveTimeout: 5000 })).rejects.toMatchObject({
    errorCode: 'receiveTimeout',
    isTransientNetworkFailure: true,
  })
  await vi.advanceTimersByTimeAsync(5000)
  await outcome
})
