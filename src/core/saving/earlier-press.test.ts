import { beforeEach, expect, test, vi } from 'vitest'
import { toMaps } from '@/core/read/read'
import { adjust, line, openLine, patch, pause, press, unchangedForm } from './line.fixture'
import type { SentPosts } from './press'
import { MovedOn } from './until-answered'
import { createNew, writeOrConfirm } from './write-or-confirm'

beforeEach(openLine)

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

test('a question by POST is always asked anew', async () => {
  const order = () => line.api.post('/quote', { onlyAsks: true }).then(() => line.api.post('/orders'))
  line.trouble['/orders'] = [410]
  const again = unchangedForm()
  await again(order)
  await again(order)
  expect(line.carriedOut).toEqual(['POST /quote', 'POST /quote', 'POST /orders'])
})

test('an unchanged form looks before it sends again, and an empty reply is no answer', async () => {
  line.trouble['/stock/1/adjust'] = ['lost']
  line.trouble['/request'] = ['empty']
  const isGone = async () => !(await line.api.get('/request')).data || line.carriedOut.length > 0
  const again = unchangedForm()
  const withdraw = () => writeOrConfirm(adjust, isGone)
  expect([await again(withdraw), await again(withdraw)]).toEqual(['failed', 'done'])
  expect(line.sent.filter(one => one.method === 'POST')).toHaveLength(1)
  // Elsewhere it may mean that there is none.
  line.trouble['/request'] = ['empty']
  const put = () => line.api.put('/a/1', { data: () => line.api.get('/a/1') })
  expect(await press(() => put().then(() => line.api.get('/request')))).toBe('done')
})

test.each([
  ['accepted', [], undefined, 2],
  ['refused', [422], { statusCode: 422 }, 1],
  ['lost', ['lost' as const], { isCertain: false }, 1],
])('who comes back while the answer is on its way gets that: %s', async (_case, faults, failure, sent) => {
  let goesOn: SentPosts = {}
  let posts: SentPosts = {}
  const work = () => adjust().then(patch)
  line.trouble['/stock/1/adjust'] = [...faults]
  const answer = line.hold('/stock/1/adjust')
  void press(work, { onSent: now => (goesOn = now), name: 'first' })
  await pause()
  line.api.endPress('first')
  const looking = line.api.once(work, { goesOn, onSent: now => (posts = now), onlyLooks: true })
  answer()
  if (failure) await expect(looking).rejects.toMatchObject(failure)
  else await looking
  expect(line.sent).toHaveLength(sent)
  expect(Boolean(Object.values(posts)[0]?.answer)).toBe(!failure)
})

test.each([
  ['lost', ['lost' as const]],
  ['answered', []],
])('a picture that was %s says nothing of its record, which never left', async (_case, faults) => {
  let goesOn: SentPosts = {}
  const publish = () => line.api.uploadMultipart('/images', new FormData()).then(() => adjust())
  line.trouble['/images'] = [...faults]
  const answer = line.hold('/images')
  void press(publish, { onSent: posts => (goesOn = posts), name: 'first' })
  await pause()
  line.api.endPress('first')
  const looking = line.api.once(publish, { goesOn, onlyLooks: true })
  answer()
  await expect(looking).rejects.toMatchObject({ isCertain: true })
  expect(line.sent).toHaveLength(1)
})

test('where nothing can be read the person is asked at once', { timeout: 1000 }, async () => {
  const goesOn = { '/stock/1/adjust#0': { key: 'one', at: 0 } }
  await expect(line.api.once(adjust, { goesOn, onlyLooks: true })).rejects.toMatchObject({ isCertain: false })
})

test('an unchanged form tells its own record from those that were there before its first try', async () => {
  let reads = 0
  const rows = async () => {
    reads += 1
    if (reads === 2) throw new Error('no line')
    return Array.from(['old', ...line.carriedOut], (_, id) => ({ id }))
  }
  const add = () => createNew(adjust, rows, () => true)
  line.trouble['/stock/1/adjust'] = ['lost']
  const again = unchangedForm()
  expect([await again(add), await again(add)]).toEqual(['failed', 'done'])
  expect(line.sent).toHaveLength(1)
})

const sentEarlier = { '/stock/1/adjust#0': { key: 'one', at: 0 } }

test.each([
  ['a colleague has gone on', () => Promise.reject(new MovedOn('غيّره شخص آخر')), 'غيّره شخص آخر'],
  ['the session is over', () => line.api.get('/record'), 'انتهى'],
])('a look ends at once when %s', { timeout: 1000 }, async (_case, look, sentence) => {
  const looking = line.api.once(() => writeOrConfirm(adjust, look), { goesOn: sentEarlier, onlyLooks: true })
  line.session = 2
  await expect(looking).rejects.toThrow(sentence)
})

test.each([
  ['arrives late', [0, 0, 1], 1000, 'found'],
  ['is in a list that cannot be read', [], 60_000, 'unknown'],
  ['never arrived', [0, 0, 0, 0, 0, 0, 0], 1000, 'unsaved'],
])('a record that %s', async (_case, counts, age, end) => {
  vi.useFakeTimers()
  const look = async () => {
    if (!counts.length) throw new Error('no line')
    return counts.shift()
  }
  const goesOn = { '/stock/1/adjust#0': { key: 'one', at: Date.now() - age } }
  const looking = line.api
    .once(() => writeOrConfirm(adjust, look), { goesOn, onlyLooks: true })
    .then(
      () => 'found',
      ({ isCertain }) => (isCertain ? 'unsaved' : 'unknown'),
    )
  await vi.advanceTimersByTimeAsync(15_000)
  expect(await looking).toBe(end)
  vi.useRealTimers()
})

test.each([
  ['the line', () => line.api.get('/record'), { statusCode: 504 }],
  ['a broken reply', () => Promise.reject(new TypeError()), { errorCode: 'unknown' }],
])('an edit that must be read first fails with %s', async (_case, look, failure) => {
  line.trouble['/record'] = [504]
  const edit = () => writeOrConfirm(patch, look)
  await expect(line.api.once(edit, { goesOn: sentEarlier })).rejects.toMatchObject(failure)
})
