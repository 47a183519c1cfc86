import { beforeEach, expect, test, vi } from 'vitest'
import { toMaps } from '@/core/read/read'
import { ApiClient } from '../http/api-client'
import { TransportFailure, type TransportRequest } from '../http/transport'
import type { PressOptions, SentPosts } from './press'
import { type Loss, MovedOn } from './until-answered'
import { createNew, writeOrConfirm } from './write-or-confirm'

/** A server that honours keys. `trouble` says what becomes of the next requests to a path. */
let carriedOut: string[]
let sent: TransportRequest[]
let trouble: Record<string, (number | 'lost' | 'empty')[]>
let gates: Record<string, Promise<unknown>>
let session: number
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
  if (fault === 'empty') return { ...response, data: null }
  if (fault === 'lost') throw new TransportFailure('connectionError', '')
  if (fault) throw new TransportFailure('badResponse', '', response)
  return response
}
const pause = () => new Promise(resolve => setTimeout(resolve, 2))
const openPage = () =>
  new ApiClient(server, () => {
    const began = session
    return () => began === session
  })
const press = (work: () => Promise<unknown>, options?: PressOptions) =>
  api.once(work, options).then(
    () => 'done',
    () => 'failed',
  )
const adjust = (by = 5) => api.post('/stock/1/adjust', { data: { by } })

beforeEach(() => {
  carriedOut = []
  sent = []
  trouble = {}
  gates = {}
  session = 1
  keys = new Set()
  api = openPage()
})

/** Presses again and again, as an unchanged form does that had no clear answer. */
function unchangedForm() {
  let goesOn: SentPosts | undefined
  const onSent = (posts: SentPosts) => {
    goesOn = structuredClone(posts)
  }
  return (work: () => Promise<unknown>, onlyLooks = false) => press(work, { goesOn, onSent, onlyLooks })
}

test('each press is a new intent, equal or not; only an unchanged form goes on with its last one', async () => {
  trouble['/stock/1/adjust'] = ['lost', 'lost', 'lost']
  await press(adjust)
  await press(adjust)
  expect(carriedOut).toHaveLength(2)
  const again = unchangedForm()
  expect([await again(adjust), await again(adjust)]).toEqual(['failed', 'done'])
  expect(carriedOut).toHaveLength(3)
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
    const again = unchangedForm()
    expect([await again(publish), await again(publish)]).toEqual(['failed', 'done'])
    expect([carriedOut.length, sent.length]).toEqual([5, 6])
  },
)

test('a refusal may be the echo of an earlier press that was lost', async () => {
  trouble['/stock/1/adjust'] = ['lost', 409]
  let goesOn: SentPosts = {}
  await press(adjust, { onSent: posts => (goesOn = posts) })
  await expect(api.once(adjust, { goesOn })).rejects.toMatchObject({ followsLoss: true })
})

test('after a reload a new record is looked for, and what follows it goes out; nothing else does', async () => {
  const list = async () => toMaps((await api.get('/payouts/list')).data) as { id: number }[]
  const pay = async () => {
    await createNew(
      () => api.post('/payouts'),
      list,
      () => true,
    )
    await api.put('/payouts/1/note', { data: {} })
  }
  const again = unchangedForm()
  gates['/payouts'] = new Promise(() => {})
  void again(pay)
  for (let count = 0; count < 5; count++) await pause()
  expect(carriedOut).toEqual(['POST /payouts'])
  gates = {}
  api = openPage()
  expect(await again(pay, true)).toBe('done')
  expect(carriedOut).toEqual(['POST /payouts', 'PUT /payouts/1/note'])
  expect(await unchangedForm()(pay, true)).toBe('failed')
  expect(sent.filter(one => one.method === 'POST')).toHaveLength(1)
})

test.each([
  ['nothing new', [], { isCertain: true }],
  ['an equal one', [{ id: 2, price: 950, name: 'مصد' }], undefined],
  ['one that differs', [{ id: 2, price: 9500, name: 'مصد' }], { isCertain: false, stands: 'مصد' }],
])('after a reload the list tells what became of a new record: %s', async (_case, added, failure) => {
  let rows = [{ id: 1, price: 950, name: 'مرآة' }]
  const add = () =>
    createNew(
      () => api.post('/parts'),
      async () => rows,
      one => one.price === 950,
      one => one.name,
    )
  let goesOn: SentPosts = {}
  const onSent = (posts: SentPosts) => {
    goesOn = structuredClone(posts)
  }
  trouble['/parts'] = ['lost']
  await press(add, { onSent })
  rows = [...rows, ...added]
  // Long enough ago for a slow server.
  for (const post of Object.values(goesOn)) post.at -= 20_000
  const looking = api.once(add, { goesOn, onlyLooks: true })
  if (failure) await expect(looking).rejects.toMatchObject(failure)
  else await expect(looking).resolves.toEqual(added[0])
})

test('a press ends with its session, also between a read and its write, and when a newer one takes its place', async () => {
  const work = async () => {
    await api.get('/record')
    await api.patch('/record', { data: { price: 5 } })
  }
  gates['/record'] = new Promise(resolve => setTimeout(resolve, 10))
  const pressed = press(work)
  session = 2
  expect(await pressed).toBe('failed')
  let isKept = false
  const keeping = press(async () => {
    await api.get('/record')
    isKept = true
  })
  session = 3
  expect([await keeping, isKept]).toEqual(['failed', false])
  const older = press(work, { name: 'first' })
  api.endPress('first')
  expect(await older).toBe('failed')
  expect(carriedOut).toEqual([])
})

test('a press that still waits when its session ends does not hold up the next person', async () => {
  gates['/slow'] = new Promise(() => {})
  void press(() => api.post('/slow'))
  await pause()
  session = 2
  await Promise.all([api.post('/sign-in'), api.get('/me')])
  expect(carriedOut).toEqual(['POST /slow', 'POST /sign-in'])
})

test.each(['another press', 'another person'])('reads that come after %s are not taken for the old one', async how => {
  trouble['/a/1'] = ['lost']
  let isAwake = () => {}
  const waitOut = () => new Promise<'waited'>(done => (isAwake = () => done('waited')))
  const old = press(() => writeOrConfirm(patch, () => api.get('/record').then(() => false)), { name: 'old', waitOut })
  for (let count = 0; count < 9; count++) await pause()
  if (how === 'another person') session = 2
  else api.endPress('old')
  await expect(api.get('/record')).resolves.toMatchObject({ status: 200 })
  isAwake()
  expect(await old).toBe('failed')
  expect(carriedOut).toEqual(['PATCH /a/1'])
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
  const again = unchangedForm()
  expect(await Promise.all([again(slow), press(adjust)])).toEqual(['failed', 'done'])
  await Promise.all([again(slow), press(adjust)])
  expect(carriedOut.sort()).toEqual(['POST /images', 'POST /listings', 'POST /stock/1/adjust', 'POST /stock/1/adjust'])
})

test('a press that asks the phone first keeps its write, though the page reads something meanwhile', async () => {
  trouble['/stock/1/adjust'] = ['lost']
  gates['/news'] = new Promise(resolve => setTimeout(resolve, 30))
  let waits = 0
  const sendAgain = async () => {
    waits += 1
    return 'confirmed' as const
  }
  const pressed = press(() => pause().then(() => adjust()), { waitOut: sendAgain })
  await new Promise(resolve => setTimeout(resolve))
  void api.get('/news')
  expect([await pressed, waits]).toEqual(['done', 1])
})

test('a question by POST is always asked anew', async () => {
  const order = () => api.post('/quote', { onlyAsks: true }).then(() => api.post('/orders'))
  trouble['/orders'] = [410]
  const again = unchangedForm()
  await again(order)
  await again(order)
  expect(carriedOut).toEqual(['POST /quote', 'POST /quote', 'POST /orders'])
})

test.each([
  ['found', 502, true, 'done', 2],
  ['not found', 502, false, 'failed', 2],
  ['not to be read', 'lost', 'no line', 'failed', 2],
  ['not asked after a refusal', 409, true, 'failed', 1],
] as const)('an outcome that is read back: %s', async (_case, fault, found, outcome, inTheEnd) => {
  const hasHappened = async () => (found === 'no line' ? Promise.reject(new Error(found)) : found)
  trouble['/stock/1/adjust'] = [fault]
  expect(await press(() => writeOrConfirm(adjust, hasHappened))).toBe(outcome)
  expect(api.writeCount).toBe(carriedOut.length)
  await press(adjust)
  expect(carriedOut).toHaveLength(inTheEnd)
})

test.each([
  ['fails before it leaves', () => JSON.parse('')],
  ['sends nothing', pause],
])('the look of a write that %s is not asked about the next one', async (_case, write) => {
  await writeOrConfirm(write, async () => true).catch(() => {})
  trouble['/stock/1/adjust'] = ['lost']
  expect(await press(adjust)).toBe('failed')
})

test('an unchanged form looks before it sends again, and an empty reply is no answer', async () => {
  trouble['/stock/1/adjust'] = ['lost']
  trouble['/request'] = ['empty']
  const isGone = async () => !(await api.get('/request')).data || carriedOut.length > 0
  const again = unchangedForm()
  const withdraw = () => writeOrConfirm(adjust, isGone)
  expect([await again(withdraw), await again(withdraw)]).toEqual(['failed', 'done'])
  expect(sent.filter(one => one.method === 'POST')).toHaveLength(1)
})

test('a step that follows a lost answer looks before it writes over what a colleague has done since', async () => {
  trouble['/stock/1/adjust'] = ['lost']
  const movesOn = () => Promise.reject(new MovedOn('غيّر شخص آخر السعر'))
  const both = () => writeOrConfirm(adjust, async () => true).then(() => writeOrConfirm(patch, movesOn))
  await expect(api.once(both)).rejects.toThrow('غيّر شخص آخر السعر')
  expect(carriedOut).toEqual(['POST /stock/1/adjust'])
})

test('without a line nothing is sent, and that is said at once', async () => {
  vi.stubGlobal('navigator', { onLine: false })
  await expect(api.once(adjust, { waitOut })).rejects.toMatchObject({ errorCode: 'offline' })
  vi.unstubAllGlobals()
  expect(sent).toEqual([])
})

/** Says how often it waited before it was known, and sends again when the person says so. */
async function waitFor(work: () => Promise<unknown>, wishes: boolean[] = []) {
  const waits: boolean[] = []
  const waitOut = async ({ canAsk, failure }: Loss) => {
    waits.push(canAsk)
    if (waits.length > 9) throw failure
    return wishes.shift() ? 'confirmed' : 'waited'
  }
  const end = await api.once(work, { waitOut }).then(
    () => 'done',
    error => (error.unknownOutcome ? 'unknown' : error.followsLoss ? 'refused after a loss' : 'refused'),
  )
  return { end, waits: waits.length, sent: sent.filter(({ method }) => method !== 'GET').length }
}
const patch = () => api.patch('/a/1', { data: { price: 5 } })
const remove = () => api.delete('/a/1')
let isThere = false
const confirmed = (write: () => Promise<unknown>) => () => writeOrConfirm(write, async () => isThere)

test.each([
  ['a PATCH repeats itself until it is answered', patch, ['lost', 504, 'lost'], [], { end: 'done', waits: 3, sent: 4 }],
  ['a refusal ends the wait', patch, ['lost', 409], [], { end: 'refused after a loss', waits: 1, sent: 2 }],
  [
    'so it does when the first try is seen to have been in vain',
    confirmed(patch),
    ['lost', 409],
    [],
    { end: 'refused', waits: 1, sent: 2 },
  ],
  ['a closed door does not', patch, ['lost', 429], [], { end: 'done', waits: 2, sent: 3 }],
  ['it does when nothing was lost before', patch, [429], [], { end: 'refused', waits: 0, sent: 1 }],
  [
    'a 408 may have been done, a 501 was not',
    patch,
    [408, 501],
    [],
    { end: 'refused after a loss', waits: 1, sent: 2 },
  ],
  ['what is gone was not edited', patch, ['lost', 404], [], { end: 'refused after a loss', waits: 1, sent: 2 }],
  ['what is gone was deleted by the first try', remove, ['lost', 404], [], { end: 'done', waits: 1, sent: 2 }],
  ['a POST goes out again only at a word', adjust, ['lost'], [false, false, true], { end: 'done', waits: 3, sent: 2 }],
  ['the same 500 twice opens the form', patch, [500, 500], [], { end: 'unknown', waits: 1, sent: 2 }],
  ['a POST that is not to be seen waits', confirmed(adjust), [504], [], { end: 'unknown', waits: 10, sent: 1 }],
] as const)('%s', async (_case, write, faults, wishes, outcome) => {
  for (const path of ['/a/1', '/stock/1/adjust']) trouble[path] = [...faults]
  expect(await waitFor(write, [...wishes])).toEqual(outcome)
  expect(new Set(sent.map(one => one.headers['Idempotency-Key'])).size).toBe(1)
})

test('a body that holds a whole record is built anew for each try, and a colleague who moved on ends it', async () => {
  let held = 1
  const put = () => api.put('/a/1', { data: async () => ({ stock: held++ }) })
  trouble['/a/1'] = ['lost', 'lost']
  expect((await waitFor(put)).end).toBe('done')
  expect(sent.map(one => one.data)).toEqual([{ stock: 1 }, { stock: 2 }, { stock: 3 }])
  trouble['/a/1'] = ['lost']
  const moved = writeOrConfirm(patch, () => Promise.reject(new MovedOn('غيّر شخص آخر السعر')))
  await expect(api.once(() => moved, { waitOut: async () => 'waited' })).rejects.toThrow('غيّر شخص آخر السعر')
})

const waitOut = async () => 'waited' as const
test('whoever has left is believed: nothing is sent any more, only read', async () => {
  trouble['/a/1'] = ['lost']
  let looks = 0
  const save = () => writeOrConfirm(patch, async () => ++looks > 3)
  await api.once(save, { waitOut, hasLeft: () => true })
  expect(sent).toHaveLength(1)
  trouble['/stock/1/adjust'] = ['lost']
  const asked = () => Promise.reject(new Error('waits for somebody who has left'))
  const unreadable = api.once(adjust, { waitOut: asked, hasLeft: () => true })
  await expect(unreadable).rejects.toMatchObject({ unknownOutcome: true })
})

test('whoever has left hears that it never arrived, once a slow server has had its time', async () => {
  trouble['/a/1'] = ['lost']
  let time = 0
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => time)
  const later = async ({ count, failure }: Loss) => {
    if (count > 9) throw failure
    time += 4000
    return 'waited' as const
  }
  await expect(api.once(confirmed(patch), { waitOut: later, hasLeft: () => true })).rejects.toThrow('خرجت قبل')
  clock.mockRestore()
  expect([time, sent.length]).toEqual([12_000, 1])
})

test('who has left a first step has the next one stay here, and is told', async () => {
  trouble['/papers'] = ['lost']
  let looks = 0
  const attach = () =>
    writeOrConfirm(
      () => api.post('/papers'),
      async () => ++looks > 2,
    )
  const both = api.once(() => attach().then(attach), { waitOut, hasLeft: () => true })
  await expect(both).rejects.toThrow('خرجت قبل اكتمال الحفظ')
  expect(carriedOut).toHaveLength(1)
  trouble['/papers'] = ['lost']
  looks = 0
  const ask = () => api.post('/quote', { onlyAsks: true })
  await api.once(() => attach().then(ask), { waitOut, hasLeft: () => true })
})

test('two equal movements are two, also when the first one had to be looked for', async () => {
  const move = () => writeOrConfirm(adjust, async () => carriedOut.length > 0)
  trouble['/stock/1/adjust'] = ['lost']
  await press(() => move().then(move))
  expect(carriedOut).toHaveLength(2)
})

test.each([
  ['at once', []],
  ['when the line is back', ['lost' as const]],
])(
  'what had not left when its person did stays here, and the form that opens again says so %s',
  async (_when, faults) => {
    trouble['/record'] = faults
    const publish = async () => {
      await api.post('/parts')
      await writeOrConfirm(patch, async () => !(await api.get('/record')))
    }
    const goesOn = { '/parts#0': { key: 'one', at: 0, answer: { status: 200, data: { id: 1 } } } }
    const looking = api.once(publish, { goesOn, onlyLooks: true, waitOut, hasLeft: () => true })
    await expect(looking).rejects.toThrow('خرجت قبل اكتمال الحفظ')
    expect(carriedOut).toEqual([])
  },
)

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
