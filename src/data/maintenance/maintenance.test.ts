import { expect, test } from 'vitest'
import { testMarket } from '@/data/sandbox.fixture'
import { Appointment, dateTimeLabel } from './appointments/appointment'
import { WorkshopAppointmentsRepository } from './appointments/appointments-repository'
import { estimateForm, newEstimateLine } from './orders/estimate-form'
import { MaintenanceOrder } from './orders/maintenance-order'
import { MaintenanceOrdersRepository } from './orders/maintenance-repository'
import { isWrittenOn, writingOn } from './versioned'
import { distanceText } from './workshop-directory'

async function workshopMarket() {
  const market = testMarket({ now: () => new Date('2026-05-04T06:00:00Z') })
  const side = async (name: 'customer' | 'workshopOwner') => {
    const { api, call } = await market.signIn(name)
    return { call, bookings: new WorkshopAppointmentsRepository(api), orders: new MaintenanceOrdersRepository(api) }
  }
  return { market, customer: await side('customer'), workshop: await side('workshopOwner') }
}

const started = { execution: { startedAt: '2026-05-05T08:00:00Z' } }

test.each([
  ['OPEN', { inspection: {} }, 'DRAFT'],
  ['OPEN', '{"inspection":{"text":"x"}}', 'DRAFT'],
  ['OPEN', { inspection: { text: 'x' } }, 'INSPECTION'],
  ['WAITING_CUSTOMER_APPROVAL', {}, 'DIAGNOSIS'],
  ['WAITING_PARTS', started, 'APPROVED'],
  ['IN_REPAIR', { qualityChecks: [{ result: 'PASSED' }] }, 'QUALITY_CHECK'],
  ['IN_REPAIR', { ...started, qualityChecks: [{ result: 'PASSED' }, { result: 'FAILED' }] }, 'IN_PROGRESS'],
  ['ON_HOLD', {}, 'ON_HOLD'],
])('an order %s with %j is %s', (status, compatibilityJson, folded) =>
  expect(MaintenanceOrder.fromMap({ status, compatibilityJson }).status).toBe(folded),
)

test.each([
  [1500.3, [1000.1], 500.2],
  [300.3, [100.1, '200.2'], 0],
])('an invoice of %d with %j paid leaves %d', (grandTotal, amounts, balance) => {
  const payments = [...amounts.map(amount => ({ amount, status: 'PAID' })), { amount: 9, status: 'PENDING' }]
  expect(MaintenanceOrder.fromMap({ invoice: { grandTotal }, payments }).balance).toBe(balance)
})

test('older words of the server are understood', () => {
  const record = { id: 7, status: 'IN_PROGRESS', workshopService: { data: { nameAr: 'زيت' } }, serviceMode: 'mobile' }
  const expected = { code: '7', status: 'CHECKED_IN', service: { name: 'زيت' }, isAtCustomer: true, statusVersion: 1 }
  expect(Appointment.fromWorkshopMap(record)).toMatchObject(expected)
  expect(Appointment.fromMap({ status: 'REQUESTED' }).status).toBe('PENDING')
  expect(['2026-05-01T22:30:00Z', '2026-05-02T01:30:00', ''].map(dateTimeLabel)).toEqual([
    '2026-05-02  01:30',
    '2026-05-02  01:30',
    'غير محدد',
  ])
  expect([0.35, '2.46', 9.96, 12.6, null].map(distanceText)).toEqual(['350 م', '2.5 كم', '10.0 كم', '13 كم', ''])
})

test('a booking whose answer was lost is found, a repeated one is the same, and a cancelled one can be made anew', async () => {
  const { market, customer } = await workshopMarket()
  const { bookings } = customer
  const choice = { organizationId: '21', serviceId: '3', branchId: '211', technicianId: '', date: '2026-05-05' }
  const freeSlots = async () => (await bookings.availability(choice))[0]?.slots ?? []
  const [slot = { id: '', startsAt: '' }] = await freeSlots()
  const wanted = { ...choice, slot, vehicleId: '701', problemDescription: '', customerNote: '', attachmentFileIds: [] }
  await expect(bookings.create({ ...wanted, branchId: '212' })).rejects.toMatchObject({ statusCode: 422 })
  await market.control({ failAfterWrite: { path: '/customer/workshop-appointments' } })
  const first = await bookings.create(wanted)
  expect(await bookings.create(wanted)).toEqual(first)
  expect(await freeSlots()).toEqual([])
  const corrected = { ...wanted, problemDescription: 'صوت في المحرك' }
  await expect(bookings.create(corrected)).rejects.toThrow(`لديك في هذا الموعد الحجز ${first.code} كما أرسلته`)
  await bookings.cancelCustomer(await bookings.customerDetail(first.id), 'سفر')
  const second = await bookings.create(corrected)
  expect(await bookings.customerDetail(second.id)).toMatchObject({ problemDescription: 'صوت في المحرك' })
})

test('a corrected rating does not pass for the one that arrived', async () => {
  const { market, customer } = await workshopMarket()
  const { orders } = customer
  const [unrated] = (await orders.customerOrders('DELIVERED')).filter(one => !one.isRated)
  const id = unrated?.id ?? ''
  const path = `/customer/maintenance-orders/${id}`
  await market.control({ failAfterWrite: { path: `${path}/rating` }, fail: { path, method: 'GET', status: 503 } })
  await expect(orders.rate(id, { workshop: 1, service: 1 })).rejects.toMatchObject({ unknownOutcome: true })
  await expect(orders.rate(id, { workshop: 5, service: 1 })).rejects.toThrow('وصل تقييمك الأول')
  await orders.rate(id, { workshop: 1, service: 1 })
})

test.each([
  ['ACCEPT', 'CONFIRMED', '2026-05-20  09:05'],
  ['REJECT', 'CONFIRMED', '2026-05-09  11:00'],
] as const)('another time answered with %s', async (decision, status, time) => {
  const { customer, workshop } = await workshopMarket()
  const proposal = { reason: 'ازدحام', startsAt: '2026-05-20T09:05:00+03:00' }
  await workshop.bookings.workshopAction(await workshop.bookings.workshopDetail('303'), 'reschedule', proposal)
  const asked = await customer.bookings.customerDetail('303')
  await customer.bookings.respondToReschedule(asked, decision)
  const after = await workshop.bookings.workshopDetail('303')
  expect([after.status, dateTimeLabel(after.startsAt), after.proposal]).toEqual([status, time, undefined])
})

test('an answer that never arrived does not pass for the other one, from a second device', async () => {
  const { market, customer, workshop } = await workshopMarket()
  const { api } = await market.signIn('customer')
  const [bookings, orders] = [new WorkshopAppointmentsRepository(api), new MaintenanceOrdersRepository(api)]
  const proposal = { reason: 'ازدحام', startsAt: '2026-05-20T09:05:00+03:00' }
  await workshop.bookings.workshopAction(await workshop.bookings.workshopDetail('303'), 'reschedule', proposal)
  const [booking, repair] = [await bookings.customerDetail('303'), await orders.customerOrder('501')]
  const estimate = repair.estimates[0]?.id ?? ''
  const overtaken = async (mine: () => Promise<unknown>, other: () => Promise<unknown>) => {
    await market.control({ fail: { path: '/customer/*', method: 'POST', status: 504 } })
    return api.once(mine, { waitOut: () => other().then(() => 'waited') })
  }
  await expect(
    overtaken(
      () => bookings.respondToReschedule(booking, 'ACCEPT'),
      () => customer.bookings.respondToReschedule(booking, 'REJECT'),
    ),
  ).rejects.toThrow('موعده الآن 2026-05-09  11:00')
  await expect(
    overtaken(
      () => orders.respondToEstimate(repair, estimate, 'APPROVE'),
      () => customer.orders.respondToEstimate(repair, estimate, 'REJECT', 'غالٍ'),
    ),
  ).rejects.toThrow('«مرفوض»')
})

test('an estimate that was replaced while the customer read it cannot be approved', async () => {
  const { customer, workshop } = await workshopMarket()
  const seen = await customer.orders.customerOrder('501')
  const lines = [{ ...newEstimateLine(0), description: 'فحص', quantity: '١٫٥', unitPrice: '1,000.10' }]
  await workshop.orders.createEstimate(await workshop.orders.workshopOrder('501'), {
    ...estimateForm(),
    lines,
    discount: '٠٫٠٥',
  })
  const revised = await workshop.orders.workshopOrder('501')
  await workshop.orders.sendEstimate(revised, revised.estimates[1]?.id ?? '')

  const write = writingOn(seen, id => customer.orders.customerOrder(id))
  const approve = (id = '') => write(at => customer.orders.respondToEstimate(at, id, 'APPROVE'))
  await expect(approve(seen.estimates[0]?.id)).rejects.toMatchObject({ statusCode: 409 })
  await expect(approve(seen.estimates[0]?.id)).rejects.toMatchObject({ statusCode: 409 })
  await approve(revised.estimates[1]?.id)
  expect(await customer.orders.customerOrder('501')).toMatchObject({ status: 'APPROVED', total: 1500.1 })
})

test.each([
  ['failAfterWrite', 'done', 5000],
  ['fail', 'refused', 500],
] as const)(
  'a payment whose answer is lost by %s is %s, and a corrected one is never a second',
  async (trouble, outcome, paid) => {
    const { market, workshop } = await workshopMarket()
    const write = writingOn(await workshop.orders.workshopOrder('508'), id => workshop.orders.workshopOrder(id))
    const pay = (amount: number) =>
      write(at => workshop.orders.recordPayment(at, { amount, provider: 'CASH' })).then(
        () => 'done',
        () => 'refused',
      )
    await market.control({ [trouble]: { path: '/workshop/maintenance-orders/508/record-payment', status: 504 } })
    expect(await pay(5000)).toBe(outcome)
    if (outcome === 'refused') expect(await pay(500)).toBe('done')
    expect((await workshop.orders.workshopOrder('508')).paid).toBe(paid)
  },
)

const path = '/workshop/maintenance-orders/508'

test.each([
  ['a correction', 'the first try, which nobody saw arrive', 500],
  ['another payment', 'one from a second phone', 500],
  ['an equal payment', 'one from a second phone', 5000],
])('%s does not pass for saved under the key of %s, and can be made then', async (_what, earlier, amount) => {
  const { market, workshop } = await workshopMarket()
  const { orders } = workshop
  const phone = async () => {
    const write = writingOn(await orders.workshopOrder('508'), id => orders.workshopOrder(id))
    return (amount: number) => write(at => orders.recordPayment(at, { amount, provider: 'CASH' }))
  }
  const [pay, payOnSecond] = [await phone(), await phone()]
  if (earlier.startsWith('one')) await payOnSecond(5000)
  else {
    await market.control({
      failAfterWrite: { path: `${path}/record-payment`, status: 500 },
      fail: { path, method: 'GET', status: 503 },
    })
    await expect(pay(5000)).rejects.toMatchObject({ statusCode: 500 })
  }
  await expect(pay(amount)).rejects.toThrow('سبقه حفظ آخر بحسابك')
  expect((await orders.workshopOrder('508')).payments).toMatchObject([{ amount: 5000 }])
  await pay(amount)
  expect((await orders.workshopOrder('508')).payments).toMatchObject([{ amount: 5000 }, { amount }])
})

test('a payment that never arrived is neither repeated nor taken for one that was paid in another way', async () => {
  const { market, workshop } = await workshopMarket()
  const client = await market.signIn('workshopOwner')
  const orders = new MaintenanceOrdersRepository(client.api)
  const seen = await orders.workshopOrder('508')
  await market.control({ fail: { path: `${path}/record-payment`, status: 504 } })
  const waitOut = async () => {
    await workshop.orders.recordPayment(seen, { amount: 100, provider: 'BANK_TRANSFER' })
    return 'confirmed' as const
  }
  const paying = client.api.once(() => orders.recordPayment(seen, { amount: 100, provider: 'CASH' }), { waitOut })
  await expect(paying).rejects.toThrow('تغيّر أمر الصيانة أثناء الحفظ، وحالته الآن «جاهز للتسليم»')
})

test('a step over a repair that a colleague has ended says what it is now, at every press', async () => {
  const { workshop } = await workshopMarket()
  const { orders } = workshop
  const seen = await orders.workshopOrder('506')
  const write = writingOn(
    seen,
    id => orders.workshopOrder(id),
    now => now.statusLabel,
  )
  await orders.cancel(seen, 'سحب العميل سيارته')
  for (const _press of [1, 2]) await expect(write(at => orders.progress(at, 'فُكّ المحرك'))).rejects.toThrow('«ملغي»')
})

test('after a wrong code the next change of the repair is somebody else’s', async () => {
  const { orders } = (await workshopMarket()).workshop
  await orders.issueDeliveryOtp(await orders.workshopOrder('508'))
  const seen = await orders.workshopOrder('508')
  const write = writingOn(seen, id => orders.workshopOrder(id))
  const deliver = (otp: string) => write(at => orders.deliver(at, { otp, odometerOut: seen.odometerIn }))
  await expect(deliver('999999')).rejects.toThrow('رمز التسليم غير صحيح')
  expect(isWrittenOn(seen)).toBe(false)
  await deliver('123456')
  expect(isWrittenOn(seen)).toBe(true)
})

test("a payment is not taken for another that was recorded on the owner's second phone", async () => {
  const { workshop } = await workshopMarket()
  const { orders } = workshop
  const seen = await orders.workshopOrder('508')
  await orders.recordPayment(seen, { amount: 5000, provider: 'CASH' })
  await expect(orders.recordPayment(seen, { amount: 700, provider: 'CASH' })).rejects.toMatchObject({ statusCode: 409 })
  expect((await orders.workshopOrder('508')).payments).toMatchObject([{ amount: 5000 }])
})

test('every step of a repair is read back when its answer is lost', async () => {
  const { market, customer, workshop } = await workshopMarket()
  const { orders } = workshop
  await market.control({
    failAfterWrite: { path: '/workshop/maintenance-orders/*', method: 'POST', status: 504, times: 99 },
  })
  await workshop.bookings.workshopAction(await workshop.bookings.workshopDetail('303'), 'check-in')
  const id = await orders.openFromBooking('303', { odometerIn: 146_500 })
  const order = () => orders.workshopOrder(id)
  await orders.inspection(await order(), { text: ' الهيكل سليم ', photos: [] })
  await orders.diagnosis(await order(), { text: 'سلك مقطوع', photos: [] })
  const lines = [{ ...newEstimateLine(0), description: ' سلك ', quantity: '١٫٥', unitPrice: '1,000.10' }]
  await orders.createEstimate(await order(), { ...estimateForm(), lines, discount: '٠٫٠٥' })
  const [draft] = (await order()).estimates
  await orders.sendEstimate(await order(), draft?.id ?? '')
  await customer.orders.respondToEstimate(await customer.orders.customerOrder(id), draft?.id ?? '', 'APPROVE')
  await orders.start(await order())
  await orders.progress(await order(), 'رُكّب السلك')
  await orders.qualityCheck(await order(), { result: 'PASSED', test: 'يعمل', photos: [] })
  await orders.readyForDelivery(await order(), { days: 30, terms: 'على التركيب' })
  await orders.issueDeliveryOtp(await order())
  await orders.deliver(await order(), { otp: '123456', odometerOut: 146_501 })
  expect(await order()).toMatchObject({ status: 'DELIVERED', odometerIn: 146_500, paid: 0 })
})

test.each([
  ['was saved', {}],
  [
    'was saved without anybody learning of it',
    {
      failAfterWrite: { path: '/workshop/maintenance-orders/508/record-payment', status: 504 },
      fail: { path: '/workshop/maintenance-orders/508', method: 'GET', status: 503 },
    },
  ],
])('a second payment before the page has reloaded is not taken for the first, which %s', async (_how, trouble) => {
  const { market, workshop } = await workshopMarket()
  const { orders } = workshop
  const shown = await orders.workshopOrder('508')
  await market.control(trouble)
  for (const amount of [100, 200]) {
    const write = writingOn(shown, id => orders.workshopOrder(id))
    await write(at => orders.recordPayment(at, { amount, provider: 'CASH' })).catch(() => {})
  }
  expect((await orders.workshopOrder('508')).payments).toMatchObject([{ amount: 100 }, { amount: 200 }])
})

test("only one's own finished repair entitles to a review", async () => {
  const { call } = (await workshopMarket()).customer
  const review = async (serviceOrderId: number) =>
    (
      await call('POST', '/reviews/workshops', {
        organizationId: 21,
        serviceOrderId,
        rating: 4,
        title: 'جيد',
        body: 'شغل نظيف',
      })
    ).status
  expect([await review(501), await review(512), await review(511), await review(511)]).toEqual([422, 422, 201, 409])
})
