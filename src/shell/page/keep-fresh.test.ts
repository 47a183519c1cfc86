import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { keepFresh } from './keep-fresh'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('what is on screen loads anew within a minute or so, but for what may last', async () => {
  const client = new QueryClient()
  const asked: Record<string, number> = {}
  const show = (name: string, meta?: { lasts: true }) =>
    new QueryObserver(client, {
      ...{ queryKey: [name], meta },
      queryFn: () => {
        asked[name] = (asked[name] ?? 0) + 1
        return name
      },
    }).subscribe(() => {})
  const stops = [show('payouts'), show('locations'), show('quote', { lasts: true }), keepFresh(client)]
  const leave = show('left')
  await vi.advanceTimersByTimeAsync(5000)
  leave()
  await vi.advanceTimersByTimeAsync(65_000)
  expect(asked).toEqual({ payouts: 2, locations: 1, quote: 1, left: 1 })
  for (const stop of stops) stop()
})
