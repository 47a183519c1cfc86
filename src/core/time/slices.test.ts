import { expect, test } from 'vitest'
import { mapInSlices } from './slices'

const rows = [...Array(60).keys()]

function slowly(row: number, index: number) {
  for (const end = performance.now() + 1; performance.now() < end; );
  return row + index
}

test('a long list lets other work in between, and comes whole and in order', async () => {
  let wasInterrupted = false
  setTimeout(() => {
    wasInterrupted = true
  })
  expect(await mapInSlices(rows, slowly)).toEqual(rows.map(row => 2 * row))
  expect(wasInterrupted).toBe(true)
})

test('work that is called off stops at the end of its slice', async () => {
  const stop = new AbortController()
  const done = mapInSlices(rows, slowly, stop.signal)
  stop.abort()
  expect((await done).length).toBeLessThan(20)
})
