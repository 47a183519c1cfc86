import { beforeEach, expect, test, vi } from 'vitest'
import { adjust, line, openLine, patch, press } from './line.fixture'
import { type Loss, MovedOn } from './until-answered'
import { createNew, writeOrConfirm } from './write-or-confirm'

beforeEach(openLine)

test('without a line nothing is sent, and that is said at once', async () => {
  vi.stubGlobal('navigator', { onLine: false })
  await expect(line.api.once(adjust, { waitOut })).rejects.toMatchObject({ errorCode: 'offline' })
  expect(line.sent).toEqual([])
  // What may have arrived before is not called unsent.
  await line.api.once(adjust, { waitOut, goesOn: { '/stock/1/adjust#0': { key: 'one', at: 0 } } })
  vi.unstubAllGlobals()
})

/** Says how often it waited before it was known, and sends again when the person says so. */
async function waitFor(work: () => Promise<unknown>, wishes: boolean[] = []) {
  const waits: boolean[] = []
  const waitOut = async ({ canAsk, failure }: Loss) => {
    waits.push(canAsk)
    if (waits.length > 9) throw failure
    return wishes.shift() ? 'confirmed' : 'waited'
  }
  const end = await line.api.once(work, { waitOut }).then(
    () => 'done',
    error => (error.unknownOutcome ? 'unknown' : error.followsLoss ? 'refused after a loss' : 'refused'),
  )
  return { end, waits: waits.length, sent: line.sent.filter(({ method }) => method !== 'GET').length }
}
const remove = () => line.api.delete('/a/1')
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
  ['nor deleted, where it was refused', remove, ['lost', 409], [], { end: 'refused after a loss', waits: 1, sent: 2 }],
  ['what is gone was deleted by the first try', remove, ['lost', 404], [], { end: 'done', waits: 1, sent: 2 }],
  ['a POST goes out again only at a word', adjust, ['lost'], [false, false, true], { end: 'done', waits: 3, sent: 2 }],
  [
    'a slow server may still be at work on a first POST',
    confirmed(adjust),
    ['lost', 409],
    [true],
    { end: 'refused after a loss', waits: 1, sent: 2 },
  ],
  ['a POST that has not left is pressed again', adjust, ['unsent'], [], { end: 'refused', waits: 0, sent: 1 }],
  ['a PATCH goes by itself', patch, ['unsent'], [], { end: 'done', waits: 1, sent: 2 }],
  ['only the repeat has not left', adjust, ['lost', 'unsent'], [true, true], { end: 'done', waits: 2, sent: 3 }],
  ['a lost line after a 500 is no second fault', patch, [500, 'lost'], [], { end: 'done', waits: 2, sent: 3 }],
  ['the same 500 twice opens the form', patch, [500, 500], [], { end: 'unknown', waits: 1, sent: 2 }],
  ['a POST that is not to be seen waits', confirmed(adjust), [504], [], { end: 'unknown', waits: 10, sent: 1 }],
] as const)('%s', async (_case, write, faults, wishes, outcome) => {
  for (const path of ['/a/1', '/stock/1/adjust']) line.trouble[path] = [...faults]
  expect(await waitFor(write, [...wishes])).toEqual(outcome)
  expect(new Set(line.sent.map(one => one.headers['Idempotency-Key'])).size).toBe(1)
})

test.each([
  ['cannot be read', 504, 3],
  ['is refused', 403, 1],
] as const)('a PATCH whose record %s (%i) goes out again after %i waits', async (_case, fault, waits) => {
  line.trouble['/a/1'] = ['lost']
  line.trouble['/record'] = [fault, fault, fault]
  const look = () => line.api.get('/record').then(() => false)
  expect(await waitFor(() => writeOrConfirm(patch, look))).toEqual({ end: 'done', waits, sent: 2 })
})

test('whoever waits is told what stands there, as long as it does, and whether the app finds out by itself', async () => {
  line.trouble['/stock/1/adjust'] = ['lost', 'lost']
  const told: unknown[] = []
  const listen = async ({ canAsk, stands, failure }: Loss) => {
    told.push([canAsk, stands])
    if (told.length > 1) throw failure
    return 'waited' as const
  }
  const lists = [[{ id: 1, name: 'مرآة' }], [{ id: 2, name: 'مصد' }]]
  const add = () =>
    createNew(
      adjust,
      async () => lists.shift() ?? [],
      () => false,
      one => one.name,
    )
  await expect(line.api.once(add, { waitOut: listen })).rejects.toMatchObject({ unknownOutcome: true })
  await expect(line.api.once(adjust, { waitOut: listen })).rejects.toMatchObject({ unknownOutcome: true })
  line.trouble['/stock/1/adjust'] = ['lost']
  // What was there before could not be read, so nothing new can be told from it.
  const addBlindly = () =>
    writeOrConfirm(
      adjust,
      Object.assign(async () => true, { before: () => Promise.reject() }),
    )
  await expect(line.api.once(addBlindly, { waitOut: listen })).rejects.toMatchObject({ unknownOutcome: true })
  expect(told).toEqual([
    [true, 'مصد'],
    [true, undefined],
    [false, undefined],
    [false, undefined],
  ])
})

test('a body that holds a whole record is built anew for each try, and a colleague who moved on ends it', async () => {
  let held = 1
  const put = () => line.api.put('/a/1', { data: async () => ({ stock: held++ }) })
  line.trouble['/a/1'] = ['lost', 'lost']
  expect((await waitFor(put)).end).toBe('done')
  expect(line.sent.map(one => one.data)).toEqual([{ stock: 1 }, { stock: 2 }, { stock: 3 }])
  line.trouble['/a/1'] = ['lost']
  await waitFor(() => line.api.put('/a/1', { data: async () => ({ stock: 9 }) }))
  const keys = line.sent.map(one => one.headers['Idempotency-Key'])
  // Another body has a key of its own, and the same one keeps it.
  expect([new Set(keys).size, keys[3]]).toEqual([4, keys[4]])
  line.trouble['/a/1'] = ['lost']
  const overtaken = () => (held++ > 4 ? Promise.reject(new MovedOn('غيّر شخص آخر المخزون')) : { stock: held })
  expect((await waitFor(() => line.api.put('/a/1', { data: async () => overtaken() }))).end).toBe('refused')
  line.trouble['/a/1'] = ['lost']
  const moved = writeOrConfirm(patch, () => Promise.reject(new MovedOn('غيّر شخص آخر السعر')))
  await expect(line.api.once(() => moved, { waitOut: async () => 'waited' })).rejects.toThrow('غيّر شخص آخر السعر')
})

const waitOut = async () => 'waited' as const
test('whoever has left is believed: nothing is sent any more, only read', async () => {
  line.trouble['/a/1'] = ['lost']
  let looks = 0
  const save = () => writeOrConfirm(patch, async () => ++looks > 3)
  await line.api.once(save, { waitOut, hasLeft: () => true })
  expect(line.sent).toHaveLength(1)
  line.trouble['/stock/1/adjust'] = ['lost']
  const asked = () => Promise.reject(new Error('waits for somebody who has left'))
  const unreadable = line.api.once(adjust, { waitOut: asked, hasLeft: () => true })
  await expect(unreadable).rejects.toMatchObject({ unknownOutcome: true })
})

test('whoever has left hears that it never arrived, once a slow server has had its time', async () => {
  line.trouble['/a/1'] = ['lost']
  let time = 0
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => time)
  const later = async ({ count, failure }: Loss) => {
    if (count > 9) throw failure
    time += 4000
    return 'waited' as const
  }
  await expect(line.api.once(confirmed(patch), { waitOut: later, hasLeft: () => true })).rejects.toThrow('خرجت قبل')
  clock.mockRestore()
  expect([time, line.sent.length]).toEqual([12_000, 1])
})

test('who has left a first step has the next one stay here, and is told', async () => {
  line.trouble['/papers'] = ['lost']
  let looks = 0
  const attach = () =>
    writeOrConfirm(
      () => line.api.post('/papers'),
      async () => ++looks > 2,
    )
  const both = line.api.once(() => attach().then(attach), { waitOut, hasLeft: () => true })
  await expect(both).rejects.toThrow('خرجت قبل اكتمال الحفظ')
  line.trouble['/papers'] = ['lost']
  looks = 0
  const another = line.api.once(() => attach().then(() => adjust()), { waitOut, hasLeft: () => true })
  await expect(another).rejects.toMatchObject({ message: expect.stringContaining('خرجت قبل اكتمال الحفظ') })
  expect(line.carriedOut).toEqual(['POST /papers', 'POST /papers'])
  line.trouble['/papers'] = ['lost']
  looks = 0
  const ask = () => line.api.post('/quote', { onlyAsks: true })
  await line.api.once(() => attach().then(ask), { waitOut, hasLeft: () => true })
})

test('two equal movements are two, also when the first one had to be looked for', async () => {
  const move = () => writeOrConfirm(adjust, async () => line.carriedOut.length > 0)
  line.trouble['/stock/1/adjust'] = ['lost']
  await press(() => move().then(move))
  expect(line.carriedOut).toHaveLength(2)
})

test.each([
  ['at once', []],
  ['when the line is back', ['lost' as const]],
])(
  'what had not left when its person did stays here, and the form that opens again says so %s',
  async (_when, faults) => {
    line.trouble['/record'] = faults
    const publish = async () => {
      await line.api.post('/parts')
      await writeOrConfirm(patch, async () => !(await line.api.get('/record')))
    }
    const goesOn = { '/parts#0': { key: 'one', at: 0, answer: { status: 200, data: { id: 1 } } } }
    const looking = line.api.once(publish, { goesOn, onlyLooks: true, waitOut, hasLeft: () => true })
    await expect(looking).rejects.toThrow('خرجت قبل اكتمال الحفظ')
    expect(line.carriedOut).toEqual([])
  },
)

test('a refusal that echoes the success of the first try is read back before it counts', async () => {
  line.trouble['/a/1'] = ['lost', 409]
  isThere = false
  const outcome = waitFor(confirmed(patch))
  setTimeout(() => {
    isThere = true
  })
  expect((await outcome).end).toBe('done')
  isThere = false
})

test('a key typed in Arabic digits travels in a header, and a Latin one as it is', async () => {
  await press(() => line.api.post('/proof', { idempotencyKey: 'transfer-٥٥٢١٠٧' }))
  await press(() => line.api.post('/proof', { idempotencyKey: 'transfer/552107' }))
  const keys = line.sent.map(one => String(one.headers['Idempotency-Key']))
  expect(() => new Headers({ key: String(keys[0]) })).not.toThrow()
  expect(keys[1]).toBe('transfer/552107')
})
