import { InfiniteQueryObserver, QueryClient, QueryObserver } from '@tanstack/react-query'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ApiException } from '@/core/http/api-exception'
import { every } from '@/data/query/every'
import { whileLineIsLost } from '@/platform/line'
import { busiestSecond } from '@/platform/phones.fixture'
import { loadWhenLineIsBack } from './load-when-line-is-back'

const noLine = new ApiException('Connection error', { errorCode: 'connectionError' })
const refused = new ApiException('Forbidden', { statusCode: 403, errorCode: 'badResponse' })
const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000)
let client: QueryClient

beforeEach(() => {
  vi.useFakeTimers()
  client = new QueryClient({ defaultOptions: { queries: { retry: false, networkMode: 'always' } } })
  loadWhenLineIsBack(client)
})
afterEach(() => {
  client.clear()
  vi.useRealTimers()
})

test('what is on screen loads once the line is back, after ever longer pauses, and then rests', async () => {
  const queryFn = vi.fn().mockRejectedValue(noLine)
  const leave = new QueryObserver(client, { queryKey: ['orders'], queryFn }).subscribe(() => {})
  await minutes(1)
  const inFirstMinute = queryFn.mock.calls.length
  expect(inFirstMinute).toBeGreaterThan(2)
  await minutes(10)
  expect(queryFn.mock.calls.length - inFirstMinute).toBeLessThan(22)

  queryFn.mockClear().mockResolvedValue('here')
  await minutes(10)
  expect([client.getQueryData(['orders']), queryFn.mock.calls.length]).toEqual(['here', 1])

  queryFn.mockClear().mockRejectedValue(noLine)
  await client.refetchQueries()
  leave()
  await minutes(10)
  expect(queryFn).toHaveBeenCalledTimes(1)
})

test.each([
  ['an error in the words of the page', () => new Error('تعذر تجهيز الدفع', { cause: noLine })],
  ['a server that is being restarted', () => new ApiException('', { statusCode: 502, errorCode: 'badResponse' })],
  ['a file of the app that did not come', () => new TypeError('Failed to fetch dynamically imported module: /a.js')],
])('so it is with %s', async (_what, failure) => {
  const queryFn = vi.fn().mockRejectedValueOnce(failure()).mockResolvedValue('here')
  new QueryObserver(client, { queryKey: ['checkout'], queryFn }).subscribe(() => {})
  await minutes(1)
  expect([client.getQueryData(['checkout']), queryFn.mock.calls.length]).toEqual(['here', 2])
})

test.each([
  ['after a write, asks at once again', 0.1, every(60_000), 2],
  ['after a minute without news, waits for its next turn', 1, every(60_000), 1],
  ['asks at once again where its next turn is far', 1, every(300_000), 2],
  ['asks at once again where it has none', 1, false as const, 2],
])('a reload that a busy server refuses %s', async (_when, age, refetchInterval, times) => {
  const queryFn = vi.fn().mockResolvedValue('here')
  new QueryObserver(client, { queryKey: ['orders'], queryFn, refetchInterval }).subscribe(() => {})
  await minutes(age)
  queryFn.mockClear().mockRejectedValueOnce(new ApiException('', { statusCode: 503, errorCode: 'badResponse' }))
  await client.refetchQueries()
  await minutes(0.5)
  expect(queryFn).toHaveBeenCalledTimes(times)
})

test('a copy of the last visit gives way to the page itself', async () => {
  const queryFn = vi.fn().mockResolvedValueOnce({ isOffline: true }).mockResolvedValue({ isOffline: false })
  new QueryObserver(client, { queryKey: ['home'], queryFn }).subscribe(() => {})
  await minutes(10)
  expect([client.getQueryData(['home']), queryFn.mock.calls.length]).toEqual([{ isOffline: false }, 2])
})

test('the reason stands until the next answer, but not for the next person', async () => {
  const queryFn = vi.fn().mockRejectedValueOnce(refused)
  const page = new QueryObserver(client, { queryKey: ['orders'], queryFn })
  page.subscribe(() => {})
  await minutes(1)
  queryFn.mockReturnValue(new Promise(() => {}))
  void page.refetch()
  expect(page.getCurrentResult()).toMatchObject({ error: refused, isFetching: true })
  await client.cancelQueries()
  void client.resetQueries()
  expect(page.getCurrentResult()).toMatchObject({ error: null, isFetching: true })
})

test('so does the reason of what had failed before anybody looked after it', async () => {
  const early = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const queryFn = vi
    .fn()
    .mockRejectedValueOnce(refused)
    .mockReturnValue(new Promise(() => {}))
  const page = new QueryObserver(early, { queryKey: ['orders'], queryFn })
  page.subscribe(() => {})
  await minutes(1)
  loadWhenLineIsBack(early)
  void page.refetch()
  expect(page.getCurrentResult()).toMatchObject({ error: refused, isFetching: true })
  early.clear()
})

test('a town whose line is back does not ask in one second', async () => {
  const listeners: (() => void)[] = []
  vi.stubGlobal('window', {
    addEventListener: (name: string, run: () => void) => name === 'online' && listeners.push(run),
    removeEventListener() {},
  })
  const asked: number[] = []
  const stops = Array.from({ length: 300 }, () => whileLineIsLost(() => asked.push(Date.now())))
  await minutes(1)
  asked.length = 0
  for (const isBack of listeners) isBack()
  await vi.advanceTimersByTimeAsync(6000)
  for (const stop of stops) stop()
  vi.unstubAllGlobals()
  expect(asked).toHaveLength(300)
  expect(busiestSecond(asked)).toBeLessThan(0.36)
})

test('what the server refuses is not asked for again', async () => {
  const queryFn = vi.fn().mockRejectedValue(refused)
  new QueryObserver(client, { queryKey: ['orders'], queryFn }).subscribe(() => {})
  await minutes(10)
  expect(queryFn).toHaveBeenCalledTimes(1)
})

test('a long list goes on with the page that was missing', async () => {
  const queryFn = vi.fn(async ({ pageParam }: { pageParam: number }) => pageParam)
  const list = new InfiniteQueryObserver(client, {
    queryKey: ['notifications'],
    queryFn,
    initialPageParam: 1,
    getNextPageParam: (last: number) => last + 1,
  })
  list.subscribe(() => {})
  await minutes(1)
  queryFn.mockRejectedValueOnce(noLine)
  await list.fetchNextPage()
  await minutes(1)
  expect(list.getCurrentResult().data?.pages).toEqual([1, 2])
  expect(queryFn.mock.calls.map(([{ pageParam }]) => pageParam)).toEqual([1, 2, 2])
})
