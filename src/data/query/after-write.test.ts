import { QueryObserver } from '@tanstack/react-query'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { apiClient } from '@/core/http/api-client'
import { afterWrite, queryClient } from './query-client'

let reads: string[]
let leave: (() => void)[]
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)

beforeEach(async () => {
  vi.useFakeTimers()
  reads = []
  leave = ['orders', 'chats', 'locations', 'vehicle-catalogue'].map(name =>
    new QueryObserver(queryClient, { queryKey: [name, 1], queryFn: async () => reads.push(name) }).subscribe(() => {}),
  )
  await pass(0)
  reads = []
})
afterEach(async () => {
  await pass(1000)
  for (const stop of leave) stop()
  queryClient.clear()
  vi.useRealTimers()
})

test('of five quick writes the first shows at once, and the others share one reload', async () => {
  for (let writes = 0; writes < 5; writes++) {
    afterWrite()
    await pass(300)
    expect(reads).toEqual(['orders', 'chats'])
  }
  await pass(1000)
  expect(reads).toEqual(['orders', 'chats', 'orders', 'chats'])
})

test('a small write reloads what it names, and a reference list reloads when it was written to', async () => {
  apiClient.writtenPaths.add('/locations/admin/cities/3')
  afterWrite([['chats']])
  await pass(1000)
  expect(reads.splice(0)).toEqual(['chats'])
  afterWrite()
  await pass(1000)
  expect(reads).toEqual(['orders', 'chats', 'locations'])
})
