import { hashKey, QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { realtimeClient } from '@/core/realtime/realtime-client'
import { reloadOnEvents } from './live-reload'
import { reloadQuery } from './reloading'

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

test('live: its own events reload, and so do the opening of the line and its return', async () => {
  const reload = vi.fn()
  const stop = reloadOnEvents(['chat.'], reload)
  for (const name of ['chat.message', 'order.updated']) realtimeClient.events.publish({ name, data: null })
  for (const state of ['connecting', 'connected', 'reconnecting', 'connected'] as const) {
    realtimeClient.states.publish(state)
  }
  await aMoment()
  stop()
  expect(reload).toHaveBeenCalledTimes(3)
})
