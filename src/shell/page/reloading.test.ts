import { hashKey, QueryClient, QueryObserver } from '@tanstack/react-query'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { apiClient } from '@/core/http/api-client'
import { realtimeClient } from '@/core/realtime/realtime-client'
import { busiestSecond } from '@/platform/phones.fixture'
import { reloadOnEvents } from './live-reload'
import { anyEvent, reloadQuery } from './reloading'

const aMoment = () => new Promise(resolve => setTimeout(resolve, 5))

test('reloads asked for during a load share one more load after it', async () => {
  const client = new QueryClient()
  let onServer = 'old'
  const queryFn = vi.fn(async () => {
    const answer = onServer
    await aMoment()
    return answer
  })
  const leave = new QueryObserver(client, { queryKey: ['chat'], queryFn }).subscribe(() => {})
  onServer = 'new'
  await Promise.all([1, 2, 3].map(() => reloadQuery(client, hashKey(['chat']))))
  expect(client.getQueryData(['chat'])).toBe('new')
  expect(queryFn).toHaveBeenCalledTimes(2)

  leave()
  await reloadQuery(client, hashKey(['chat']))
  expect(queryFn).toHaveBeenCalledTimes(2)
})

test('what loads anew in one moment and reads the same shares one request', async () => {
  const client = new QueryClient()
  const forget = vi.spyOn(apiClient, 'forgetReads')
  const stops = ['store', 'plan'].map(name =>
    new QueryObserver(client, { queryKey: [name], queryFn: () => name }).subscribe(() => {}),
  )
  await aMoment()
  const reload = () => Promise.all(['store', 'plan'].map(name => reloadQuery(client, hashKey([name]))))
  await reload()
  expect(forget).toHaveBeenCalledTimes(1)
  await reload()
  expect(forget).toHaveBeenCalledTimes(2)
  for (const stop of stops) stop()
})

test('live: its own events reload, and so does the opening of the line', async () => {
  const reload = vi.fn()
  const stop = reloadOnEvents(['chat.'], reload)
  for (const name of ['chat.message', 'order.updated']) realtimeClient.events.publish({ name, data: null })
  for (const state of ['connecting', 'connected'] as const) realtimeClient.states.publish(state)
  await aMoment()
  stop()
  expect(reload).toHaveBeenCalledTimes(2)
})

describe('any event', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  test('the first reloads at once, a position every two seconds six times a minute, and no news waits longer', async () => {
    const reload = vi.fn()
    const stop = reloadOnEvents(anyEvent, reload)
    const hear = async (name: string, wait: number) => {
      realtimeClient.events.publish({ name, data: null })
      await vi.advanceTimersByTimeAsync(wait)
    }
    await hear('order', 0)
    expect(reload).toHaveBeenCalledTimes(1)
    for (let n = 0; n < 150; n++) await hear('position', 2000)
    expect(reload.mock.calls.length).toBeLessThanOrEqual(31)
    reload.mockClear()
    await hear('order', 10_000)
    expect(reload).toHaveBeenCalled()
    stop()
  })
})

describe('many phones', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  test('whose channel is back at once do not all reload in the same second', async () => {
    const asked: number[] = []
    const stops = Array.from({ length: 1000 }, () => reloadOnEvents([], () => asked.push(Date.now())))
    for (const state of ['reconnecting', 'connected'] as const) realtimeClient.states.publish(state)
    await vi.advanceTimersByTimeAsync(10_000)
    for (const stop of stops) stop()
    expect(asked).toHaveLength(1000)
    expect(busiestSecond(asked)).toBeLessThan(0.16)
  })
})
