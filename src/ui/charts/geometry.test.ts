import { expect, test } from 'vitest'
import { barAt, linePositions, slicesOf } from './geometry'

const series = (...values: number[]) => values.map(value => ({ label: '', value }))

test.each([
  [[0, 50, 100], '0,100 50,50 100,0'],
  [[25_000], '50,0'],
  [[0.5, 0.5], '0,50 100,50'],
  [[0, -20], '0,100 100,100'],
])('the line of %j stays inside its box', (values, line) => {
  const drawn = linePositions(series(...values)).map(({ x, y }) => `${x},${y}`)
  expect(drawn.join(' ')).toBe(line)
})

test('a negative slice counts by its size, and zeros make no slice', () => {
  expect(slicesOf(series(30, -10))).toEqual([
    { start: 0, length: 75 },
    { start: 75, length: 25 },
  ])
  expect(slicesOf(series(0))).toEqual([{ start: 0, length: 0 }])
})

test('a tap on or beyond an edge picks the outermost bar', () => {
  expect([-0.1, 0, 0.5, 1, 1.2].map(share => barAt(share, 7))).toEqual([0, 0, 3, 6, 6])
})
