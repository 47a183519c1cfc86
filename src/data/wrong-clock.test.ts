import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fetchTransport } from '@/core/http/transport'
import { serverNow } from '@/core/time/server-now'
import { isLive } from '@/data/logistics/live-tracking'
import { merchantListingsQuery } from '@/data/merchant/listings/listings-queries'
import { merchantReportQuery } from '@/data/merchant/reports/merchant-reports-queries'
import { merchantReportsRepository } from '@/data/merchant/reports/merchant-reports-repository'
import { queryClient } from '@/data/query/query-client'
import { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'

const real = Date.parse('2026-05-05T12:00:00Z')
const [minute, day] = [60_000, 86_400_000]

beforeEach(() => void vi.useFakeTimers())
afterEach(async () => {
  await hear(Date.now())
  vi.useRealTimers()
})

/** A reply comes that the server has written at this time. */
async function hear(time: number, Authorization = 'Bearer one') {
  const reply = () => new Response('{}', { headers: { Date: new Date(time).toUTCString() } })
  const request = fetchTransport('https://api.example.com', async () => reply())
  await request({ method: 'GET', path: '/orders', headers: Authorization ? { Authorization } : {} })
}

test.each([
  ['ahead', 3 * day],
  ['behind', -3 * day],
  ['two minutes ahead', 2 * minute],
])('on a phone whose clock is %s the server’s time decides what is over and what is live', async (_wrong, shift) => {
  vi.setSystemTime(real + shift)
  await hear(real)
  const plan = (days: number) =>
    MerchantSubscriptionModel.fromMap({ status: 'ACTIVE', ends_at: new Date(real + days * day).toISOString() })
  expect([plan(1).isExpired, plan(-1).isExpired]).toEqual([false, true])
  expect(isLive({ lastLocationAt: new Date(real - minute).toISOString() }, serverNow())).toBe(true)
  // The next reply is slower, which does not move the time.
  await hear(real - 3000)
  expect(serverNow().getTime()).toBe(real)
})

test('a slow line is no wrong clock, nor is a reply that a browser had kept', async () => {
  vi.setSystemTime(real)
  await hear(real - 15_000)
  await hear(real - day, '')
  expect(serverNow().getTime()).toBe(real)
})

test('a report that is the first thing to be read is about the server’s month', async () => {
  vi.setSystemTime(real + 30 * day)
  queryClient.setQueryData(merchantListingsQuery().queryKey, [])
  vi.spyOn(merchantReportsRepository, 'getMerchantReport').mockImplementation(async (_request, now) => {
    await hear(real)
    return { now } as never
  })
  expect(await queryClient.fetchQuery(merchantReportQuery({ period: 'month' }))).toEqual({ now: new Date(real) })
})
