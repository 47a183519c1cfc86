import { beforeEach, expect, test, vi } from 'vitest'
import { toMaps } from '@/core/read/read'
import { ApiClient } from '../http/api-client'
import { TransportFailure, type TransportRequest } from '../http/transport'
import type { Loss } from './until-answered'
import { createOrFind, writeOrConfirm } from './write-or-confirm'

/** A server that honours keys. `trouble` says what becomes of the next requests to a path. */
let carriedOut: string[]
let sent: TransportRequest[]
let trouble: Record<string, (number | 'lost')[]>
let gates: Record<string, Promise<unknown>>
let shelved: Map<string, string>
let keys: Set<unknown>
let api: ApiClient

async function server(request: TransportRequest) {
  const { method, path, headers } = request
  sent.push(request)
  const fault = trouble[path]?.shift()
  const isRefused = typeof fault === 'number' && fault < 500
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
const adjust = (by = 5) => api.post('/stock/1/adjust', { data: { by } })

beforeEach(() => {
  carriedOut = []
  sent = []
  trouble = {}
  gates = {}
  shelved = new Map()
  keys = new Set()
  api = openPage()
})

test.each([['lost'], [500], [502], [504], ['lost', 429], ['lost', 401]] as (number | 'lost')[][])(
  'pressed again after %s %s, a POST happens once; after that, again is twice',
  async (...faults) => {
    const write = () => api.post('/a/1')
    trouble['/a/1'] = [...faults]
    for (const _ of faults) expect(await press(write)).toBe('failed')
    expect(await press(write)).toBe('done')
    expect(carriedOut).toHaveLength(1)
    await press(write)
    expect(carriedOut).toHaveLength(2)
  },
)

test('a clear no, other content, another person and an hour each bring a new key', async () => {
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
    const publish = async () => {
      const form = new FormData()
      form.set('file', new File(['rows'], 'parts.csv'))
      await api.uploadMultipart('/product-imports/jobs/upload', form)
      await Promise.all([adjust(), adjust()])
      await pause()
      const [made] = toMaps((await api.post('/listings')).data)
      await api.post('/images', { data: made })
    }
    trouble['/images'] = [fault]
    expect([await press(publish), await press(publish)]).toEqual(['failed', 'done'])
    expect([carriedOut.length, sent.length]).toEqual([5, 6])
    await press(publish)
    expect(carriedOut).toHaveLength(10)
  },
)

test('a reload, even in the middle of the request, keeps the key and nothing of the content', async () => {
  const pay = () => api.post('/pay', { data: { account: 'secret-991' } })
  gates['/pay'] = new Promise(() => {})
  void press(pay)
  await pause()
  gates = {}
  expect([...shelved.values()].join()).not.toContain('secret')
  api = openPage()
  expect(await press(pay)).toBe('done')
  expect(carriedOut).toEqual(['POST /pay'])
})

test('a new record whose answer a reload cut off is found among those that were not there before', async () => {
  const list = async () => toMaps((await api.get('/payouts/list')).data) as { id: number }[]
  const pay = () => createOrFind(() => api.post('/payouts'), list)
  gates['/payouts'] = new Promise(() => {})
  void press(pay)
  await pause()
  await pause()
  expect(carriedOut).toHaveLength(1)
  gates = {}
  api = openPage()
  expect(await press(pay)).toBe('done')
  expect(sent.filter(one => one.method === 'POST')).toHaveLength(1)
  await press(pay)
  expect(carriedOut).toHaveLength(2)
})

test('of two actions at once, each keeps its own steps', async () => {
  const slow = async () => {
    await pause()
    await api.post('/listings')
    await api.post('/images')
  }
  trouble['/images'] = ['lost']
  gates['/images'] = new Promise(resolve => setTimeout(resolve, 60))
  gates['/stock/1/adjust'] = new Promise(resolve => setTimeout(resolve, 30))
  expect(await Promise.all([press(slow), press(adjust)])).toEqual(['failed', 'done'])
  await Promise.all([press(slow), press(adjust)])
  expect(carriedOut.sort()).toEqual(['POST /images', 'POST /listings', 'POST /stock/1/adjust', 'POST /stock/1/adjust'])
})

test('whoever gave up waiting and did something else means the same anew; the app’s own writes are nothing else', async () => {
  trouble['/stock/1/adjust'] = ['lost']
  await press(adjust)
  await api.once(() => api.post('/chats/1/read'), { isByItself: true })
  await press(adjust)
  expect(carriedOut).toEqual(['POST /stock/1/adjust', 'POST /chats/1/read'])
  trouble['/stock/1/adjust'] = ['lost']
  await press(adjust)
  await press(() => api.patch('/a/1', { data: { on: false } }))
  await press(adjust)
  expect(carriedOut.filter(one => one === 'POST /stock/1/adjust')).toHaveLength(3)
})

test('a value that was saved before a later step failed is sent again when it is meant again', async () => {
  const save = (price: number) => async () => {
    await api.patch('/a/1', { data: { price } })
    await api.post('/images')
  }
  trouble['/images'] = [422]
  for (const price of [5, 6, 5]) await press(save(price))
  const prices = sent.filter(one => one.path === '/a/1').map(one => one.data)
  expect(prices).toEqual([{ price: 5 }, { price: 6 }, { price: 5 }])
})

test('a draft asks later: its keys outlast whatever else is done, also after a reload and an hour', async () => {
  const create = () =>
    api.once(() => api.post('/branches', { data: { name: 'A' } }), { draft: 'new-branch' }).catch(() => {})
  trouble['/branches'] = ['lost']
  await create()
  api = openPage()
  await press(adjust)
  const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 61 * 60_000)
  await create()
  later.mockRestore()
  expect(carriedOut).toEqual(['POST /branches', 'POST /stock/1/adjust'])
})

test('what is typed again after its draft was dropped is another record', async () => {
  const create = (draft: string) => api.once(() => api.post(`/${draft}`), { draft }).catch(() => {})
  for (const draft of ['payout', 'coupon']) {
    trouble[`/${draft}`] = ['lost']
    await create(draft)
  }
  api = openPage()
  api.forgetDraft('payout')
  await create('payout')
  await create('coupon')
  expect(carriedOut).toEqual(['POST /payout', 'POST /coupon', 'POST /payout'])
})

test('a key ends when its outcome was seen, but not while its request is under way', async () => {
  trouble['/stock/1/adjust'] = ['lost', 'lost']
  gates['/stock/1/adjust'] = new Promise(resolve => setTimeout(resolve, 30))
  const slow = press(adjust)
  await pause()
  api.outcomeSeen(() => true)
  await slow
  api.outcomeSeen(path => path === '/other')
  await press(adjust)
  expect(carriedOut).toHaveLength(1)
  api.outcomeSeen(() => true)
  await press(adjust)
  expect(carriedOut).toHaveLength(2)
})

test('a question by POST is always asked anew', async () => {
  const order = () => api.post('/quote', { onlyAsks: true }).then(() => api.post('/orders'))
  trouble['/orders'] = [410]
  await press(order)
  await press(order)
  expect(carriedOut).toEqual(['POST /quote', 'POST /quote', 'POST /orders'])
})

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

/** Says how often it waited before it was known, and sends again when the person says so. */
async function waitFor(work: () => Promise<unknown>, wishes: boolean[] = []) {
  const waits: boolean[] = []
  const waitOut = async ({ canAsk, failure }: Loss) => {
    waits.push(canAsk)
    if (waits.length > 9) throw failure
    return wishes.shift() ?? false
  }
  const end = await api.once(work, { waitOut }).then(
    () => 'done',
    error => (error.unknownOutcome ? 'unknown' : 'refused'),
  )
  return { end, waits: waits.length, sent: sent.filter(({ method }) => method !== 'GET').length }
}
const patch = () => api.patch('/a/1', { data: { price: 5 } })
const remove = () => api.delete('/a/1')
let isThere = false
const confirmed = (write: () => Promise<unknown>) => () => writeOrConfirm(write, async () => isThere)

test.each([
  ['a PATCH repeats itself until it is answered', patch, ['lost', 504, 'lost'], [], { end: 'done', waits: 3, sent: 4 }],
  ['a refusal ends the wait', patch, ['lost', 409], [], { end: 'refused', waits: 1, sent: 2 }],
  ['a closed door does not', patch, ['lost', 429], [], { end: 'done', waits: 2, sent: 3 }],
  ['what is gone was deleted by the first try', remove, ['lost', 404], [], { end: 'done', waits: 1, sent: 2 }],
  ['a POST goes out again only at a word', adjust, ['lost'], [false, false, true], { end: 'done', waits: 3, sent: 2 }],
  ['the same 500 twice opens the form', patch, [500, 500], [], { end: 'unknown', waits: 1, sent: 2 }],
  ['a POST that is not to be seen waits', confirmed(adjust), [504], [], { end: 'unknown', waits: 10, sent: 1 }],
] as const)('%s', async (_case, write, faults, wishes, outcome) => {
  for (const path of ['/a/1', '/stock/1/adjust']) trouble[path] = [...faults]
  expect(await waitFor(write, [...wishes])).toEqual(outcome)
  expect(new Set(sent.map(one => one.headers['Idempotency-Key'])).size).toBe(1)
})

test('a refusal that echoes the success of the first try is read back before it counts', async () => {
  trouble['/a/1'] = ['lost', 409]
  isThere = false
  const outcome = waitFor(confirmed(patch))
  setTimeout(() => {
    isThere = true
  })
  expect((await outcome).end).toBe('done')
  isThere = false
})

test('a key typed in Arabic digits travels in a header, and a Latin one as it is', async () => {
  await press(() => api.post('/proof', { idempotencyKey: 'transfer-٥٥٢١٠٧' }))
  await press(() => api.post('/proof', { idempotencyKey: 'transfer-552107' }))
  const keys = sent.map(one => String(one.headers['Idempotency-Key']))
  expect(() => new Headers({ key: String(keys[0]) })).not.toThrow()
  expect(keys[1]).toBe('transfer-552107')
})
