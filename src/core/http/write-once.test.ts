/*
 * Plays presses of a button against a make-believe server and counts which writes take effect, and
 * under which keys. A press goes through `api.once`, and its requests end in `server`, which notes
 * them in `sent` and adds a write to `carriedOut` only under a key it has not met. Faults and
 * gates have to be set before the press that meets them. `shelved` and `keys` outlast `openPage`,
 * so a test can reload the page between two tries.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { toMaps } from '@/core/read/read'
import { ApiClient } from './api-client'
import { TransportFailure, type TransportRequest } from './transport'
import { writeOrConfirm } from './write-or-confirm'

/** A server that honours keys. `trouble` says what becomes of the next requests to a path. */
let carriedOut: string[]
let sent: TransportRequest[]
let trouble: Record<string, (number | 'lost')[]>
/**
 * The answer to a path waits for its promise, but the write has been carried out before that wait.
 */
let gates: Record<string, Promise<unknown>>
let shelved: Map<string, string>
let keys: Set<unknown>
let api: ApiClient

async function server(request: TransportRequest) {
  const { method, path, headers } = request
  sent.push(request)
  const fault = trouble[path]?.shift()
  const isRefused = typeof fault === 'number' && fault < 500
  // A lost answer or a 5xx still carries the write out, a 4xx does not. With `['lost', 429]` the
  // first press counts one write, the second none, and the third none either as long as it brings
  // the first key.
  if (method !== 'GET' && !isRefused && !keys.has(headers['Idempotency-Key'])) {
    keys.add(headers['Idempotency-Key'])
    carriedOut.push(`${method} ${path}`)
  }
  await (gates[path] ?? pause())
  const response = { status: Number(fault) || 200, headers: new Headers(), data: [{ id: carriedOut.length }] }
  if (fault === 'lost') throw new TransportFailure('connectionError', '')
  if (fault) throw new TransportFailure('badResponse', '', response)
  return response
}
const pause = () => new Promise(resolve => setTimeout(resolve, 2))
const openPage = () =>
  new ApiClient(server, { getItem: key => shelved.get(key) ?? null, setItem: shelved.set.bind(shelved) })
const press = (work: () => Promise<unknown>) =>
  api.once(work).then(
    () => 'done',
    () => 'failed',
  )
/**
 * Nothing but the key tells a second try of this from a second adjustment, as the content is equal
 * each time.
 */
const adjust = (by = 5) => api.post('/stock/1/adjust', { data: { by } })

beforeEach(() => {
  carriedOut = []
  sent = []
  trouble = {}
  gates = {}
  shelved = new Map()
  keys = new Set()
  // Has to follow the new `shelved`, because `openPage` binds `setItem` to the map of that moment.
  api = openPage()
})

test.each([['lost'], [500], [502], [504], ['lost', 429], ['lost', 401]] as (number | 'lost')[][])(
  'pressed again after %s %s, every verb happens once; after that, again is twice',
  async (...faults) => {
    // The POST passes another made-up key at each press, so a count of one shows that the first
    // try's key went out again.
    const writes = [
      () => api.post('/a/1', { idempotencyKey: `made-up-${Math.random()}` }),
      () => api.patch('/a/1', { data: { on: true } }),
      () => api.put('/a/1', { data: [1] }),
      () => api.delete('/a/1'),
    ]
    for (const write of writes) {
      carriedOut = []
      trouble['/a/1'] = [...faults]
      for (const _ of faults) expect(await press(write)).toBe('failed')
      expect(await press(write)).toBe('done')
      expect(carriedOut).toHaveLength(1)
      await press(write)
      expect(carriedOut).toHaveLength(2)
    }
  },
)

test('a clear no, other content, another person and an hour each bring a new key', async () => {
  // One fault for each press: the 422 ends the first key, and the lost ones leave theirs open, so
  // that only the content, the forgetting or the 61 minutes can bring the next.
  trouble['/stock/1/adjust'] = [422, 'lost', 'lost', 'lost', 'lost']
  await press(adjust)
  await press(adjust)
  await press(() => adjust(6))
  api.forgetWrites()
  await press(adjust)
  const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 61 * 60_000)
  await press(adjust)
  later.mockRestore()
  expect(new Set(sent.map(one => one.headers['Idempotency-Key'])).size).toBe(5)
})

test.each(['lost', 422] as const)(
  'steps before one that failed (%s) are neither repeated nor sent again',
  async fault => {
    // The two equal adjustments are both meant and need a key each. The pause lets the action fall
    // asleep, so the next request has to find it among the running ones.
    const publish = async () => {
      const form = new FormData()
      form.set('file', new File(['rows'], 'parts.csv'))
      await api.uploadMultipart('/product-imports/jobs/upload', form)
      await Promise.all([adjust(), adjust()])
      await pause()
      const [made] = toMaps((await api.post('/listings')).data)
      await api.put('/images', { data: made })
    }
    trouble['/images'] = [fault]
    expect([await press(publish), await press(publish)]).toEqual(['failed', 'done'])
    // The first press sends all five writes, the second only `/images`, which makes six. The
    // remembered answer of `/listings` gives the same id again, so the PUT has the same content
    // and finds its key.
    expect([carriedOut.length, sent.length]).toEqual([5, 6])
    await press(publish)
    expect(carriedOut).toHaveLength(10)
  },
)

test('a reload, even in the middle of the request, keeps the key and nothing of the content', async () => {
  const pay = () => api.post('/pay', { data: { account: 'secret-991' } })
  gates['/pay'] = new Promise(() => {})
  // Not awaited, since its gate never opens. Emptying `gates` afterwards frees only the request of
  // the reopened page.
  void press(pay)
  await pause()
  gates = {}
  expect([...shelved.values()].join()).not.toContain('secret')
  api = openPage()
  expect(await press(pay)).toBe('done')
  expect(carriedOut).toEqual(['POST /pay'])
})

test('of two actions at once, each keeps its own steps', async () => {
  const slow = async () => {
    await pause()
    await api.post('/listings')
    await api.post('/images')
  }
  // `/listings` leaves while the adjustment waits for its answer. Were it counted to that action,
  // the success after 30 ms would forget it, and the second round would create the listing twice.
  trouble['/images'] = ['lost']
  gates['/images'] = new Promise(resolve => setTimeout(resolve, 60))
  gates['/stock/1/adjust'] = new Promise(resolve => setTimeout(resolve, 30))
  expect(await Promise.all([press(slow), press(adjust)])).toEqual(['failed', 'done'])
  await Promise.all([press(slow), press(adjust)])
  expect(carriedOut.sort()).toEqual(['POST /images', 'POST /listings', 'POST /stock/1/adjust', 'POST /stock/1/adjust'])
})

// The last number counts the writes carried out. The note leaves the key of the lost POST open, so
// its repeat adds nothing: 1 + 1 + 0 = 2.
test.each([
  ['a switch', () => api.patch('/a/1', { data: { on: true } }), () => api.patch('/a/1', { data: { on: false } }), 3],
  ['something added and removed', () => api.post('/a/1'), () => api.delete('/a/1/7'), 3],
  ['but not money, by a note beside it', () => api.post('/a/1'), () => api.post('/a/1/notes'), 2],
])('an unanswered write that a later one undid is meant anew: %s', async (_case, write, between, times) => {
  trouble['/a/1'] = ['lost']
  for (const work of [write, between, write]) await press(work)
  expect(carriedOut).toHaveLength(times)
})

// A record without a digit in its path is found by cutting off the verb, and two different cars
// still undo each other because both paths end in "default".
test.each([
  ['/members/7/suspend', '/members/7/activate'],
  ['/members/abc/suspend', '/members/abc/activate'],
  ['/cars/1/set-default', '/cars/2/set-default'],
])('an unanswered POST %s is meant anew after %s', async (path, between) => {
  trouble[path] = ['lost']
  for (const next of [path, between, path]) await press(() => api.post(next))
  expect(carriedOut).toHaveLength(3)
})

test('a key ends when its outcome was seen, but not while its request is under way', async () => {
  trouble['/stock/1/adjust'] = ['lost', 'lost']
  gates['/stock/1/adjust'] = new Promise(resolve => setTimeout(resolve, 30))
  const slow = press(adjust)
  await pause()
  // Everything counts as seen here, yet the key has to stay, because the first request is still
  // behind its gate.
  api.outcomeSeen(() => true)
  await slow
  api.outcomeSeen(path => path === '/other')
  await press(adjust)
  expect(carriedOut).toHaveLength(1)
  api.outcomeSeen(() => true)
  await press(adjust)
  expect(carriedOut).toHaveLength(2)
})

test.each([
  [false, 0],
  [true, 1],
])('a second try is pointed out when something else was done in between: %s', async (isLate, times) => {
  const onLateRetry = vi.fn()
  trouble['/stock/1/adjust'] = ['lost']
  await press(adjust)
  if (isLate) await press(() => adjust(-2))
  // The reload shows that the mark of a late try is kept on the shelf. The second `once` below is
  // a new write and must not call back again.
  api = openPage()
  await api.once(adjust, onLateRetry)
  await api.once(adjust, onLateRetry)
  expect(onLateRetry).toHaveBeenCalledTimes(times)
})

test('a question by POST is always asked anew', async () => {
  const order = () => api.post('/quote', { onlyAsks: true }).then(() => api.post('/orders'))
  trouble['/orders'] = [410]
  await press(order)
  await press(order)
  // An accepted step would normally be answered from memory after the 410. The quote is listed
  // twice, so it went out twice and under different keys.
  expect(carriedOut).toEqual(['POST /quote', 'POST /quote', 'POST /orders'])
})

// The last column counts after one more plain press: a confirmed outcome has ended the key, so
// that press is a second write, while an unconfirmed one is tried again under the old key.
test.each([
  ['found', 502, true, 'done', 2],
  ['not found', 502, false, 'failed', 1],
  ['not to be read', 'lost', 'no line', 'failed', 1],
  ['not asked after a refusal', 409, true, 'failed', 1],
] as const)('an outcome that is read back: %s', async (_case, fault, found, outcome, inTheEnd) => {
  const hasHappened = async () => (found === 'no line' ? Promise.reject(new Error(found)) : found)
  trouble['/stock/1/adjust'] = [fault]
  expect(await press(() => writeOrConfirm(adjust, hasHappened))).toBe(outcome)
  await press(adjust)
  expect(carriedOut).toHaveLength(inTheEnd)
})
