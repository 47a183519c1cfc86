import { InfiniteQueryObserver, QueryClient, QueryObserver } from '@tanstack/react-query'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ApiException } from '@/core/http/api-exception'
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
