import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import type { Coordinates } from '@/platform/position'
import { PointAddress } from './point-address'
import { addressText, isApproximateAddress } from './reverse-geocoding'

const [aden, taiz] = [
  { latitude: 12.78, longitude: 45.04 },
  { latitude: 13.58, longitude: 44.02 },
]

let asked: { point: Coordinates; answer: (reply: JsonMap) => void }[] = []
const open = () => new PointAddress(point => new Promise(answer => asked.push({ point, answer })))
const answer = async (index: number, reply: JsonMap) => {
  asked[index]?.answer(reply)
  await vi.advanceTimersByTimeAsync(0)
}

beforeEach(() => {
  asked = []
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

test('points chosen in quick succession are looked up once, for the last', async () => {
  const look = open()
  for (const point of [aden, taiz, aden]) {
    look.choose(point)
    await vi.advanceTimersByTimeAsync(500)
  }
  await vi.advanceTimersByTimeAsync(600)
  expect(asked.map(({ point }) => point)).toEqual([aden])
  await answer(0, { displayName: ' كريتر، عدن ' })
  expect(look.store.getState()).toMatchObject({ step: 'found', point: aden, address: 'كريتر، عدن' })
})

test('an answer for an earlier point is dropped, even before the later one is looked up', async () => {
  const look = open()
  look.choose(aden)
  await vi.advanceTimersByTimeAsync(600)
  look.choose(taiz)
  await answer(0, { displayName: 'عدن' })
  expect(look.store.getState()).toEqual({ step: 'looking', point: taiz })
})

test('a point without an address can be asked for again', async () => {
  const look = open()
  look.choose(aden)
  await vi.advanceTimersByTimeAsync(600)
  await answer(0, {})
  expect(look.store.getState()).toEqual({ step: 'unknown', point: aden })
  look.retry()
  await vi.advanceTimersByTimeAsync(0)
  await answer(1, { name: 'عدن' })
  expect(look.store.getState().step).toBe('found')
})

test.each([
  [{ displayName: ' ', addressLabel: 'null', formattedAddress: 'كريتر', name: 'عدن' }, 'كريتر'],
  [{ display_name: null, name: 'عدن' }, 'عدن'],
  [{ displayName: 'NULL' }, ''],
])('the address in %j is "%s"', (reply, address) => expect(addressText(reply)).toBe(address))

test.each([
  [{ fallback: true }, true],
  [{ fallback: 'true', requiresManualAddress: 1 }, false],
  [{ provider: 'coordinate_fallback' }, true],
  [{ provider: 'local_branch_reference' }, true],
  [{ provider: 'MAP' }, false],
])('%j is approximate: %s', (reply, approximate) => expect(isApproximateAddress(reply)).toBe(approximate))
