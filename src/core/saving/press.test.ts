import { beforeEach, expect, test } from 'vitest'
import { ApiException } from '../http/api-exception'
import { adjust, line, openLine, patch, pause, press, unchangedForm } from './line.fixture'
import type { SentPosts } from './press'
import { MovedOn } from './until-answered'
import { createNew, followUp, writeOrConfirm } from './write-or-confirm'

beforeEach(openLine)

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

test('an ended press asks for nothing more', async () => {
  const ended = press(() => line.api.get('/record').then(() => line.api.get('/stock')), { name: 'old' })
  line.api.endPress('old')
  expect([await ended, line.sent.length]).toEqual(['failed', 1])
})

test('what goes on after its press has failed is not noted as its own', async () => {
  line.gates['/slow'] = pause(20)
  line.trouble['/a/1'] = [422]
  let posts: SentPosts = {}
  let next: Promise<unknown> = pause()
  const goOn = async () => {
    await line.api.post('/slow')
    next = line.api.post('/next')
  }
  await press(() => Promise.all([patch(), goOn()]), { onSent: now => (posts = now) })
  await pause(40)
  await next
  expect([line.carriedOut, Object.keys(posts)]).toEqual([['POST /slow', 'POST /next'], ['/slow#0']])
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

test('a press that is answered while another begins does not take what a third one sends', async () => {
  let answer = () => {}
  let wake = () => {}
  line.gates['/a'] = new Promise<void>(done => (answer = done))
  line.trouble['/stock/1/adjust'] = ['lost']
  const phone = new Promise<void>(done => (wake = done))
  const third = press(() => phone.then(() => adjust()), { waitOut: async () => 'confirmed' })
  const answered = press(() => line.api.get('/a'))
  await pause()
  answer()
  const beginning = press(() => line.api.post('/b'))
  setTimeout(wake)
  expect(await Promise.all([third, answered, beginning])).toEqual(['done', 'done', 'done'])
})

test('a read of the page that was taken for a press does not fail with it', async () => {
  const pressed = press(() => pause(30), { name: 'old' })
  await pause()
  const news = line.api.get('/news')
  line.api.endPress('old')
  await expect(news).resolves.toMatchObject({ status: 200 })
  expect(await pressed).toBe('failed')
})

test('whoever leaves while every answer comes has all of it sent, also after a refusal', async () => {
  line.trouble['/a/1'] = [409]
  await line.api.once(() => patch().catch(() => adjust()), { hasLeft: () => true })
  expect(line.carriedOut).toEqual(['POST /stock/1/adjust'])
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

test.each([
  ['found', 502, true, 'done', 2],
  ['not found', 502, false, 'failed', 2],
  ['not to be read', 'lost', 'no line', 'failed', 2],
  ['not asked after a refusal', 409, true, 'failed', 1],
] as const)('an outcome that is read back: %s', async (_case, fault, found, outcome, inTheEnd) => {
  const hasHappened = async () => (found === 'no line' ? Promise.reject(new Error(found)) : found)
  line.trouble['/stock/1/adjust'] = [fault]
  expect(await press(() => writeOrConfirm(adjust, hasHappened))).toBe(outcome)
  expect([line.api.writeCount, line.api.writtenPaths.size]).toEqual([line.carriedOut.length, line.carriedOut.length])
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

test('a write that begins with a read is refused, for its look would be lost', async () => {
  const readFirst = async () => line.api.get('/record').then(() => adjust())
  await expect(writeOrConfirm(readFirst, async () => true)).rejects.toThrow('takes one write')
  expect(line.sent).toEqual([])
})

test('a step that follows a lost answer looks before it writes over what a colleague has done since', async () => {
  line.trouble['/stock/1/adjust'] = ['lost']
  const movesOn = () => Promise.reject(new MovedOn('غيّر شخص آخر السعر'))
  const both = () => writeOrConfirm(adjust, async () => true).then(() => writeOrConfirm(patch, movesOn))
  await expect(line.api.once(both)).rejects.toThrow('غيّر شخص آخر السعر')
  expect(line.carriedOut).toEqual(['POST /stock/1/adjust'])
})
