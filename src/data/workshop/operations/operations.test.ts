import { expect, test } from 'vitest'
import { testMarket } from '@/data/sandbox.fixture'
import { copySlots, proposedStart, tallyText } from './booking-slot'
import { WorkshopOperationsRepository } from './operations-repository'
import { entityName } from './readers'
import { priceLabel, serviceBody, serviceValues, WorkshopService } from './service'
import { breakError, capacityError, isCancellable, Leave, readWorkWeek, Technician, workDayBody } from './technician'

/** A Sunday, seven in the morning in Aden. */
const now = new Date('2030-05-05T04:00:00Z')

async function workshopOf(person: 'workshopOwner' | 'bookingClerk' = 'workshopOwner') {
  const client = await testMarket({ now: () => now }).signIn(person)
  return { ...client, workshop: new WorkshopOperationsRepository(client.api) }
}

test.each([
  [{ name: '—', full_name: ' سعيد ' }, 'سعيد'],
  [{ name: '', user: { branch: { branchName: 'حدة' } } }, 'حدة'],
  [{ name: 7 }, '7'],
  [{ name: '-' }, 'فني'],
])('%j is called %s', (record, name) => expect(entityName(record, 'فني')).toBe(name))

test("a technician without a name of their own bears the member's", () =>
  expect(Technician.fromMap({ title: 'كهربائي', member: { name: 'سعيد' } }).name).toBe('سعيد'))

test.each([
  [{}, '0 ر.ي'],
  [{ priceType: 'STARTING_FROM', price: 3000 }, 'يبدأ من 3000 ر.ي'],
  [{ priceType: 'QUOTE_REQUIRED', price: 1 }, 'حسب المعاينة'],
])('the price of %j', (service, label) => expect(priceLabel(WorkshopService.fromMap(service))).toBe(label))

test.each([
  ['07:30', '2030-05-05', '08:00'],
  ['07:45', '2030-05-05', '08:15'],
  ['10:07', '2030-05-05', '10:45'],
  ['23:40', '2030-05-06', '08:00'],
])('a slot made at %s begins on %s at %s', (time, date, startTime) => {
  expect(proposedStart('2030-05-05', new Date(`2030-05-05T${time}:20+03:00`))).toEqual({ date, startTime })
})

test.each([
  [{}, undefined],
  [{ breakStart: '08:00', breakEnd: '17:00' }, undefined],
  [{ breakStart: '13:00' }, 'تحقق من بداية ونهاية الاستراحة.'],
  [{ breakEnd: '13:00' }, 'تحقق من بداية ونهاية الاستراحة.'],
  [{ breakStart: '16:30', breakEnd: '17:30' }, 'يجب أن تكون الاستراحة داخل ساعات عمل الفني.'],
  [{ capacity: '٥٠' }, undefined],
  [{ capacity: 'كثير' }, 'الطاقة اليومية يجب أن تكون بين 1 و50.'],
])('a working day with %j', (changes, error) => {
  const days = readWorkWeek([{ dayOfWeek: 1 }]).map(day => ({ ...day, ...changes }))
  expect(days.map(day => capacityError(day) ?? breakError(day))).toEqual([error])
})

test('a stored day is sent as it is shown', () => {
  expect(readWorkWeek([{ id: 'r1', dayOfWeek: 9 }]).map(workDayBody)).toEqual([
    {
      isWorking: true,
      startTime: '08:00',
      endTime: '17:00',
      breakStartTime: '',
      breakEndTime: '',
      capacity: 1,
    },
  ])
})

test('a leave ends by the clock of the workshop', () => {
  const leave = Leave.fromMap({ endsAt: '2030-05-05T23:59:00.000' })
  expect(isCancellable(leave, new Date('2030-05-05T20:58:00Z'))).toBe(true)
  expect(isCancellable(leave, new Date('2030-05-05T21:00:00Z'))).toBe(false)
})

test('a service of one branch can be offered in all of them again', async () => {
  const { workshop } = await workshopOf()
  const [old = WorkshopService.fromMap({})] = await workshop.services({ q: ' توضيب ' })
  const { price, maxPrice } = serviceValues(old)
  const edit = { branchId: '', priceType: 'STARTING_FROM', price, minPrice: '٣٬٠٠٠', maxPrice }
  await workshop.updateService(old.id, serviceBody(edit))
  expect(await workshop.services({ q: 'توضيب', branchId: '212' })).toMatchObject([
    { branchId: '', price: 3000, minPrice: 3000, maxPrice: null },
  ])
})

test('a colleague’s new service of the same name is shown, and does not pass for one that never arrived', async () => {
  const { workshop, control, api, call } = await workshopOf()
  const mine = { customNameAr: 'خرط هوبات', priceType: 'FIXED', price: 3500, durationMinutes: 60 }
  const stood: (string | undefined)[] = []
  await control({ fail: { path: '/workshop/services', method: 'POST', status: 504 } })
  await api.once(() => workshop.createService(mine), {
    async waitOut({ count, stands }) {
      stood.push(stands)
      if (count === 1) await call('POST', '/workshop/services', { ...mine, price: 4000 })
      return count === 1 ? 'waited' : 'confirmed'
    },
  })
  expect(stood).toEqual([undefined, 'خرط هوبات، 4000 ر.ي'])
  expect((await workshop.services({ q: 'خرط' })).map(one => one.price)).toEqual([4000, 3500])
})

test('what has slots is archived or deactivated, the rest is deleted', async () => {
  const { workshop } = await workshopOf()
  await workshop.archiveService('1')
  await workshop.deleteTechnician('1')
  expect(await workshop.services({ status: 'ARCHIVED' })).toMatchObject([{ id: '1' }, { id: '5' }])
  expect(await workshop.technicians({ status: 'INACTIVE' })).toMatchObject([{ id: '1' }, { id: '6' }])
  await workshop.deleteTechnician('5')
  expect(await workshop.technicians({ status: 'ACTIVE', acceptsBookings: false })).toEqual([])
})

test('a copy skips what the server refuses, and ends at any other failure', async () => {
  const { workshop, control } = await workshopOf()
  const slots = await workshop.bookingSlots({ date: '2030-05-06', branchId: '211', serviceId: '2' })
  const copy = (date: string) => copySlots(slots, { date, repeatDays: 5 }, body => workshop.createBookingSlot(body))

  // The first two days have the slot already.
  expect(tallyText(await copy('2030-05-18'))).toBe('تم إنشاء 3 مواعيد، وتجاوز 2 موعد مكرر أو متعارض.')
  await control({ fail: { path: '/workshop/booking-slots', method: 'POST', status: 500 } })
  await expect(copy('2030-06-01')).rejects.toMatchObject({ statusCode: 500 })
  expect(await workshop.bookingSlots({ date: '2030-06-02' })).toEqual([])
})

test('a branch that a colleague has closed meanwhile keeps their reason', async () => {
  const { workshop, control, api, call } = await workshopOf()
  const path = '/organizations/21/branches/br-211/closure'
  const branch = await workshop.branch('211')
  await control({ fail: { path, status: 504 } })
  const waitOut = async () => {
    await call('PATCH', path, { temporarilyClosed: true, closedReason: 'وفاة' })
    return 'waited' as const
  }
  const closing = api.once(() => workshop.setBranchClosure('21', branch, true, 'صيانة المبنى'), { waitOut })
  await expect(closing).rejects.toThrow('غيّر شخص آخر')
  expect(await workshop.branch('211')).toMatchObject({ closedReason: 'وفاة' })
})

test('the booking clerk has the slots of one branch and changes nothing else', async () => {
  const { workshop } = await workshopOf('bookingClerk')
  const slots = await workshop.bookingSlots({ date: '2030-05-06' })
  expect([...new Set(slots.map(slot => slot.branchId))]).toEqual(['211'])
  expect((await workshop.dashboard('', 'day')).capabilities).toMatchObject({ bookings: true, services: false })
  await expect(workshop.archiveService('1')).rejects.toMatchObject({ statusCode: 403 })
  await expect(workshop.saveBranchHours('211', [])).rejects.toMatchObject({ statusCode: 403 })
})
