import { expect, test } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { addDays } from '@/core/time/aden-time'
import { testMarket } from '@/data/sandbox.fixture'
import { Appointment, dayOf, hasBegun } from './appointment'
import { type ActionDetails, type AppointmentAction, WorkshopAppointmentsRepository } from './appointments-repository'

const because = { reason: 'ازدحام' }

test.each<[steps: [AppointmentAction, ActionDetails?][], status: string]>([
  [
    [['accept'], ['set-service-location', { serviceLocation: 'CUSTOMER_LOCATION' }], ['depart'], ['arrive']],
    'CHECKED_IN',
  ],
  [[['set-service-location', { serviceLocation: 'WORKSHOP' }], ['accept'], ['check-in']], 'CHECKED_IN'],
  [[['accept'], ['no-show']], 'NO_SHOW'],
  [[['accept'], ['cancel', because]], 'CANCELLED'],
  [[['reject', because]], 'REJECTED'],
  [[['reschedule', { ...because, startsAt: '2026-05-20T09:05:00+03:00' }]], 'RESCHEDULE_PROPOSED'],
])('the workshop’s steps %j are told as done, though every answer is lost', async (steps, status) => {
  const market = testMarket({ now: () => new Date('2026-05-04T06:00:00Z') })
  const workshop = new WorkshopAppointmentsRepository((await market.signIn('workshopOwner')).api)
  const id = (await workshop.workshopList()).find(one => one.status === 'PENDING')?.id ?? ''
  await market.control({ failAfterWrite: { path: '/workshop/*', method: 'POST', status: 504, times: steps.length } })
  for (const [action, details] of steps)
    await workshop.workshopAction(await workshop.workshopDetail(id), action, details)
  expect((await workshop.workshopDetail(id)).status).toBe(status)
})

test.each<[action: AppointmentAction, colleague: [AppointmentAction, ActionDetails?], status: string]>([
  ['reschedule', ['reschedule', { ...because, startsAt: '2026-05-21T09:05:00+03:00' }], 'موعد بديل مقترح'],
  ['reject', ['reject', { reason: 'عطلة' }], 'مرفوض'],
  ['accept', ['cancel', because], 'ملغي'],
])('a %s that never arrived does not pass for the colleague’s step %j', async (action, [step, details], status) => {
  const market = testMarket({ now: () => new Date('2026-05-04T06:00:00Z') })
  const { api } = await market.signIn('workshopOwner')
  const workshop = new WorkshopAppointmentsRepository(api)
  const clerk = new WorkshopAppointmentsRepository((await market.signIn('bookingClerk')).api)
  const [seen = Appointment.fromMap({})] = (await clerk.workshopList()).filter(one => one.status === 'PENDING')
  await market.control({ fail: { path: `/workshop/appointments/${seen.id}/${action}`, status: 504 } })
  const waitOut = async () => {
    await clerk.workshopAction(seen, step, details)
    return 'confirmed' as const
  }
  const mine = { ...because, startsAt: '2026-05-20T09:05:00+03:00' }
  await expect(api.once(() => workshop.workshopAction(seen, action, mine), { waitOut })).rejects.toThrow(
    `تغيّر الحجز أثناء الحفظ، وحالته الآن «${status}».`,
  )
})

test.each([
  ['2026-05-04T09:00:00', 'today', true],
  ['2026-05-04T09:01:00+03:00', 'today', false],
  // Its day in Yemen, where the device still has the one before.
  ['2026-05-03T21:30:00Z', 'today', true],
  ['2026-05-09T09:00:00', 'ahead', false],
  ['2026-05-03T23:00:00', 'past', true],
])('at nine o’clock on 4 May a booking for %s is %s, and whether somebody may be late for it: %s', (...told) => {
  const [startsAt, day, begun] = told
  const now = new Date('2026-05-04T06:00:00Z')
  expect([dayOf({ startsAt }, now), hasBegun({ startsAt }, now)]).toEqual([day, begun])
})

test('a busy branch has more bookings ahead than one list holds, and all are read', async () => {
  const booked = Array.from({ length: 250 }, (_, n) => ({
    id: String(n),
    scheduledAt: `${addDays('2026-05-05', Math.floor(n / 12))}T09:00:00`,
  }))
  const api = new ApiClient(async ({ query }) => {
    const { from, limit } = query as { from: string; limit: number }
    const data = booked.filter(one => one.scheduledAt >= from).slice(0, limit)
    return { status: 200, headers: new Headers(), data: { data } }
  })
  expect(await new WorkshopAppointmentsRepository(api).bookingsAhead({ from: '2026-05-04' })).toHaveLength(250)
})
