import {
  environmentManager,
  focusManager,
  QueryClient,
  QueryObserver,
  type QueryObserverOptions,
} from '@tanstack/react-query'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { busiestSecond } from '@/platform/phones.fixture'
import { every } from './every'
import { queryClient } from './query-client'

// On a server the library starts no clocks.
environmentManager.setIsServer(() => false)
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** A phone on which something is on screen. */
function phone() {
  const client = new QueryClient({ defaultOptions: queryClient.getDefaultOptions() })
  client.mount()
  /** Gives the way to leave. */
  const show = (options: QueryObserverOptions) => new QueryObserver(client, options).subscribe(() => {})
  return { client, show }
}

test('what is on screen loads anew each minute and for whoever comes back, but for what may last or never came', async () => {
  const { client, show } = phone()
  let asked: string[] = []
  const open = (name: string, meta?: { lasts: true }) =>
    show({
      ...{ queryKey: [name], meta },
      queryFn: () => {
        asked.push(name)
        if (name === 'refused') throw new Error(name)
        return name
      },
    })
  for (const name of ['payouts', 'locations', 'refused']) open(name)
  open('quote', { lasts: true })
  const leave = open('left')
  await vi.advanceTimersByTimeAsync(4000)
  leave()
  asked = []
  focusManager.onFocus()
  await vi.advanceTimersByTimeAsync(1000)
  expect(asked).toEqual([])
  focusManager.onFocus()
  await vi.advanceTimersByTimeAsync(61_000)
  expect(asked).toEqual(['payouts', 'payouts'])
  client.clear()
})

test('two parts of a page that poll the same ask once', async () => {
  const { client, show } = phone()
  const queryFn = vi.fn(async () => 'here')
  for (let part = 0; part < 2; part++) {
    show({ queryKey: ['orders'], queryFn, refetchInterval: every(30_000) })
    await vi.advanceTimersByTimeAsync(4000)
  }
  await vi.advanceTimersByTimeAsync(600_000)
  expect(queryFn.mock.calls.length).toBeLessThan(23)
  client.clear()
})

test('phones poll less and less while the server fails, never all at once, and as before once it answers', async () => {
  let isDown = false
  const asked: number[] = []
  const queryFn = async () => {
    asked.push(Date.now())
    if (isDown) throw new Error('down')
    return 'here'
  }
  const phones = Array.from({ length: 100 }, phone)
  for (const { show } of phones) show({ queryKey: ['orders'], queryFn, refetchInterval: every(8000) })
  /** How often a phone asks in a minute. */
  const inMinutes = async (count: number) => {
    asked.length = 0
    await vi.advanceTimersByTimeAsync(count * 60_000)
    return asked.length / 100 / count
  }
  expect(await inMinutes(2)).toBeGreaterThan(7)
  isDown = true
  await inMinutes(3)
  expect(await inMinutes(10)).toBeLessThan(2)
  expect(busiestSecond(asked)).toBeLessThan(0.1)
  isDown = false
  await inMinutes(2)
  expect(await inMinutes(2)).toBeGreaterThan(7)
  for (const { client } of phones) client.clear()
})
