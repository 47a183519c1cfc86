import { expect, test } from 'vitest'
import { growthOf, republish } from './hub-rules'

test.each([
  [[], 0],
  [[25_000], 0],
  [[0, 50, 100], 10_000],
  [[200, 150], -25],
])('sales of %j grew by %d%%', (series, growth) => expect(growthOf(series)).toBe(growth))

test('publishing again goes four at a time and tells how many were refused', async () => {
  let [running, most] = [0, 0]
  const publish = async (id: string) => {
    most = Math.max(most, ++running)
    await Promise.resolve()
    running--
    if (id.startsWith('bad')) throw new Error(id)
  }
  expect(await republish(['1', 'bad1', '2', '3', 'bad2', '4'], publish)).toContain('تم نشر 4 منتجات، وتعذر نشر 2 منتج.')
  expect(most).toBe(4)
  await expect(republish(['bad1', 'bad2'], publish)).rejects.toThrow('bad1')
})
