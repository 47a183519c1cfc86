import { beforeEach, expect, test } from 'vitest'
import { toMaps } from '@/core/read/read'
import { ApiException } from '../http/api-exception'
import { adjust, line, openLine, patch, pause, press } from './line.fixture'
import type { SentPosts } from './press'
import { MovedOn } from './until-answered'
import { createNew, followUp, writeOrConfirm } from './write-or-confirm'

beforeEach(openLine)

/** Presses again and again, as an unchanged form does that had no clear answer. */
function unchangedForm() {
  let goesOn: SentPosts | undefined
  const onSent = (posts: SentPosts) => {
    goesOn = structuredClone(posts)
  }
  return (work: () => Promise<unknown>, onlyLooks = false) => press(work, { goesOn, onSent, onlyLooks })
}

test('each press is a new intent, equal or not; only an unchanged form goes on with its last one', async () => {
  line.trouble['/stock/1/adjust'] = ['lost', 'lost', 'lost']
  await press(adjust)
  await press(adjust)
  expect(line.carriedOut).toHaveLength(2)
  const again = unchangedForm()
  expect([await again(adjust), await again(adjust)]).toEqual(['failed', 'done'])
  expect(line.carriedOut).toHaveLength(3)
})

test.each(['lost', 422] as const)(
  'steps before one that failed (%s) are neither repeated nor sent again',
  async fault => {
    const publish = async () => {
      const form = new FormData()
      form.set('file', new File(['rows'], 'parts.csv'))
      await line.api.uploadMultipart('/product-imports/jobs/upload', form)
      await Promise.all([adjust(), adjust()])
      await pause()
      const [made] = toMaps((await line.api.post('/listings')).data)
      await line.api.post('/images', { data: made })
    }
    line.trouble['/images'] = [fault]
    const again = unchangedForm()
    expect([await again(publish), await again(publish)]).toEqual(['failed', 'done'])
    expect([line.carriedOut.length, line.sent.length]).toEqual([5, 6])
  },
)

test('a refusal may be the echo of an earlier press that was lost', async () => {
  line.trouble['/stock/1/adjust'] = ['lost', 409]
  let goesOn: SentPosts = {}
  await press(adjust, { onSent: posts => (goesOn = posts) })
  await expect(line.api.once(adjust, { goesOn })).rejects.toMatchObject({ followsLoss: true })
})

test('after a reload a new record is looked for, and what follows it goes out; nothing else does', async () => {
  const list = async () => toMaps((await line.api.get('/payouts/list')).data) as { id: number }[]
  const pay = async () => {
    await createNew(
      () => line.api.post('/payouts'),
      list,
      () => true,
    )
    await line.api.put('/payouts/1/note', { data: {} })
  }
  const again = unchangedForm()
  line.gates['/payouts'] = new Promise(() => {})
  void again(pay)
  for (let count = 0; count < 5; count++) await pause()
  expect(line.carriedOut).toEqual(['POST /payouts'])
  line.gates = {}
  line.api = line.openPage()
  expect(await again(pay, true)).toBe('done')
  expect(line.carriedOut).toEqual(['POST /payouts', 'PUT /payouts/1/note'])
  expect(await unchangedForm()(pay, true)).toBe('failed')
  expect(line.sent.filter(one => one.method === 'POST')).toHaveLength(1)
})

test.each([
  ['nothing new', [], { isCertain: true }],
  ['an equal one', [{ id: 2, price: 950, name: 'مصد' }], undefined],
  ['one that differs', [{ id: 2, price: 9500, name: 'مصد' }], { isCertain: false, stands: 'مصد' }],
])('after a reload the list tells what became of a new record: %s', async (_case, added, failure) => {
  let rows = [{ id: 1, price: 950, name: 'مرآة' }]
  const add = () =>
    createNew(
      () => line.api.post('/parts'),
      async () => rows,
      one => one.price === 950,
      one => one.name,
    )
  let goesOn: SentPosts = {}
  const onSent = (posts: SentPosts) => {
    goesOn = structuredClone(posts)
  }
  line.trouble['/parts'] = ['lost']
  await press(add, { onSent })
  rows = [...rows, ...added]
  // Long enough ago for a slow server.
  for (const post of Object.values(goesOn)) post.at -= 20_000
  const looking = line.api.once(add, { goesOn, onlyLooks: true })
  if (failure) await expect(looking).rejects.toMatchObject(failure)
  else await expect(looking).resolves.toEqual(added[0])
})

test('a press ends with its session, also between a read and its write, and when a newer one takes its place', async () => {
  const work = async () => {
    await line.api.get('/record')
    await line.api.patch('/record', { data: { price: 5 } })
  }
  line.gates['/record'] = new Promise(resolve => setTimeout(resolve, 10))
  const pressed = press(work)
  line.session = 2
  expect(await pressed).toBe('failed')
  let isKept = false
  const keeping = press(async () => {
    await line.api.get('/record')
    isKept = true
  })
  line.session = 3
  expect([await keeping, isKept]).toEqual(['failed', false])
  const older = press(work, { name: 'first' })
  const other = press(() => pause().then(() => adjust()), { name: 'other' })
  line.api.endPress('first')
  expect([await older, await other]).toEqual(['failed', 'done'])
  expect(line.carriedOut).toEqual(['POST /stock/1/adjust'])
})

test('a press that still waits when its session ends does not hold up the next person', async () => {
  line.gates['/slow'] = new Promise(() => {})
  void press(() => line.api.post('/slow'))
  await pause()
  line.session = 2
  await Promise.all([line.api.post('/sign-in'), line.api.get('/me')])
  expect(line.carriedOut).toEqual(['POST /slow', 'POST /sign-in'])
})

test.each(['another press', 'another person'])('reads that come after %s are not taken for the old one', async how => {
  line.trouble['/a/1'] = ['lost']
  let isAwake = () => {}
  const waitOut = () => new Promise<'waited'>(done => (isAwake = () => done('waited')))
  const old = press(() => writeOrConfirm(patch, () => line.api.get('/record').then(() => false)), {
    name: 'old',
    waitOut,
  })
  for (let count = 0; count < 9; count++) await pause()
  if (how === 'another person') line.session = 2
  else line.api.endPress('old')
  await expect(line.api.get('/record')).resolves.toMatchObject({ status: 200 })
  isAwake()
  expect(await old).toBe('failed')
  expect(line.carriedOut).toEqual(['PATCH /a/1'])
})

test('of two actions at once, each keeps its own steps', async () => {
  const slow = async () => {
    await pause()
    await line.api.post('/listings')
    await line.api.post('/images')
  }
  line.trouble['/images'] = ['lost']
  line.gates['/images'] = new Promise(resolve => setTimeout(resolve, 60))
  line.gates['/stock/1/adjust'] = new Promise(resolve => setTimeout(resolve, 30))
  const again = unchangedForm()
  expect(await Promise.all([again(slow), press(adjust)])).toEqual(['failed', 'done'])
  await Promise.all([again(slow), press(adjust)])
  expect(line.carriedOut.sort()).toEqual([
    'POST /images',
    'POST /listings',
    'POST /stock/1/adjust',
    'POST /stock/1/adjust',
  ])
})

test('a press that asks the phone first keeps its write, though the page reads something meanwhile', async () => {
  line.trouble['/stock/1/adjust'] = ['lost']
  line.gates['/news'] = new Promise(resolve => setTimeout(resolve, 30))
  let waits = 0
  const sendAgain = async () => {
    waits += 1
    return 'confirmed' as const
  }
  const pressed = press(() => pause().then(() => adjust()), { waitOut: sendAgain })
  await new Promise(resolve => setTimeout(resolve))
  void line.api.get('/news')
  expect([await pressed, waits]).toEqual(['done', 1])
})

test.each([
  ['reads', () => line.api.get('/record').then(() => adjust())],
  ['writes, after it asked the phone', () => pause().then(() => adjust())],
])('while a press %s, what the page writes elsewhere is not its own', async (_case, work) => {
  for (const path of ['/record', '/stock/1/adjust']) line.gates[path] = pause(40)
  line.trouble['/heart'] = ['lost']
  const waitOut = () => Promise.reject(new Error('asks about the wrong one'))
  const pressed = press(work, { waitOut })
  await pause(15)
  await expect(line.api.post('/heart')).rejects.toMatchObject({ unknownOutcome: true })
  expect(await pressed).toBe('done')
})

test('a read of the page that was taken for a press does not fail with it', async () => {
  const pressed = press(() => pause(30), { name: 'old' })
  await pause()
  const news = line.api.get('/news')
  line.api.endPress('old')
  await expect(news).resolves.toMatchObject({ status: 200 })
  expect(await pressed).toBe('failed')
})

test('what follows a creation tells why it failed, unless its press is over', async () => {
  const fail = (errorCode: string) => followUp(Promise.reject(new ApiException('لا ساعات', { errorCode })))
  expect(await fail('badResponse')).toBe('لا ساعات')
  await expect(fail('cancel')).rejects.toThrow()
})

test('of two equal steps at once only the one that was refused goes out again', async () => {
  const book = () =>
    createNew(
      adjust,
      async () => [],
      () => true,
    )
  line.trouble['/stock/1/adjust'] = [422]
  const again = unchangedForm()
  const both = () => Promise.all([book(), book()])
  expect(await again(both)).toBe('failed')
  await pause(9)
  expect(await again(both)).toBe('done')
  expect([line.carriedOut.length, line.sent.length]).toEqual([2, 3])
})

test('a question by POST is always asked anew', async () => {
  const order = () => line.api.post('/quote', { onlyAsks: true }).then(() => line.api.post('/orders'))
  line.trouble['/orders'] = [410]
  const again = unchangedForm()
  await again(order)
  await again(order)
  expect(line.carriedOut).toEqual(['POST /quote', 'POST /quote', 'POST /orders'])
})

test.each([
  ['found', 502, true, 'done', 2],
  ['not found', 502, false, 'failed', 2],
  ['not to be read', 'lost', 'no line', 'failed', 2],
  ['not asked after a refusal', 409, true, 'failed', 1],
] as const)('an outcome that is read back: %s', async (_case, fault, found, outcome, inTheEnd) => {
  const hasHappened = async () => (found === 'no line' ? Promise.reject(new Error(found)) : found)
  line.trouble['/stock/1/adjust'] = [fault]
  expect(await press(() => writeOrConfirm(adjust, hasHappened))).toBe(outcome)
  expect(line.api.writeCount).toBe(line.carriedOut.length)
  await press(adjust)
  expect(line.carriedOut).toHaveLength(inTheEnd)
})

test.each([
  ['fails before it leaves', () => JSON.parse('')],
  ['sends nothing', pause],
  ['reads what it sends', () => line.api.put('/a/1', { data: () => line.api.get('/a/1') })],
])('the look of a write that %s is not asked about the next one', async (_case, write) => {
  line.trouble['/stock/1/adjust'] = ['lost']
  const both = () =>
    writeOrConfirm(write, async () => true)
      .catch(() => {})
      .then(() => adjust())
  await expect(line.api.once(both)).rejects.toMatchObject({ unknownOutcome: true })
})

test('an unchanged form looks before it sends again, and an empty reply is no answer', async () => {
  line.trouble['/stock/1/adjust'] = ['lost']
  line.trouble['/request'] = ['empty']
  const isGone = async () => !(await line.api.get('/request')).data || line.carriedOut.length > 0
  const again = unchangedForm()
  const withdraw = () => writeOrConfirm(adjust, isGone)
  expect([await again(withdraw), await again(withdraw)]).toEqual(['failed', 'done'])
  expect(line.sent.filter(one => one.method === 'POST')).toHaveLength(1)
})

test('a step that follows a lost answer looks before it writes over what a colleague has done since', async () => {
  line.trouble['/stock/1/adjust'] = ['lost']
  const movesOn = () => Promise.reject(new MovedOn('غيّر شخص آخر السعر'))
  const both = () => writeOrConfirm(adjust, async () => true).then(() => writeOrConfirm(patch, movesOn))
  await expect(line.api.once(both)).rejects.toThrow('غيّر شخص آخر السعر')
  expect(line.carriedOut).toEqual(['POST /stock/1/adjust'])
})
