import { describe, expect, test } from 'vitest'
import { testMarket } from '../sandbox.fixture'
import { deliveryDay } from './delivery-day'
import { DeliveryLiveTrackingModel, isLive, metersLabel } from './live-tracking'
import { LogisticsRepository } from './logistics-repository'
import { moneyAtDoor } from './money-at-door'
import { ownNotes, ShipmentModel } from './shipment'
import { inSmartOrder, matchesShipmentTimeFilter, nextStatus, shipmentNeedsAttention } from './shipment-rules'

const now = new Date('2026-05-01T12:00:00')
const ago = (minutes: number) => new Date(now.getTime() - minutes * 60_000).toISOString()
const shipment = (status: string, minutes?: number) =>
  ShipmentModel.fromMap({ id: `${status} ${minutes}`, status, createdAt: minutes === undefined ? '' : ago(minutes) })

test.each([
  [{ id: 'SH-A' }, { id: 0, shipmentNumber: 'SH-A', currency: 'YER', destinationLatitude: null }],
  [{ driver: { name: ' ' }, driverName: 'null', courier_name: 'سالم' }, { driverName: 'سالم' }],
  [{ status: 'delivered' }, { status: 'DELIVERED', chatCanSend: false }],
  [{ chatCanSend: true, chat_can_send: false }, { chatCanSend: false }],
  [{ status: 'DELIVERED', chat_can_send: 'false' }, { chatCanSend: true }],
  [{ address: { areaName: 'A', city: { name: 'B' }, street: 'C' } }, { destinationLabel: 'A - B - C' }],
  [
    { order: { delivery_address: { latitude: '', location: { lat: 0, lon: '44.2' } }, merchant_name: 'الأصيل' } },
    { destinationLatitude: 0, destinationLongitude: 44.2, organizationName: 'الأصيل' },
  ],
  [{ events: [{ note: 'أ' }, { distanceText: 'ب' }, { note: ' ' }, { note: ownNotes.status }] }, { distanceText: 'ب' }],
  [{ events: [{ note: ownNotes.accepted }] }, { isAccepted: true }],
  [
    {
      address: { driverNote: 'الدور الثالث، اتصل أولًا' },
      order: { customerNote: 'العنوان: المنزل - حدة\nملاحظات العنوان: اتصل أولًا\nنقدًا للموصل\nبسرعة' },
    },
    { notes: 'الدور الثالث، اتصل أولًا\nنقدًا للموصل\nبسرعة', payment: '' },
  ],
  [
    { order: { paymentStatus: 'PAID', customerNote: 'بسرعة\nطريقة التحصيل عند الاستلام: نقدًا للموصل وقت التوصيل.' } },
    { notes: 'بسرعة', payment: 'PAID' },
  ],
  [{ events: [{ note: ownNotes.accepted }, { status: 'READY_FOR_PICKUP' }] }, { isAccepted: false }],
])('a shipment is read from %j', (map, read) => expect(ShipmentModel.fromMap(map)).toMatchObject(read))

test.each([
  [{ paymentStatus: 'PENDING_COD', totalAmount: 19_500 }, 'حصّل نقدًا: 19500 YER مع التوصيل'],
  [{ paymentStatus: 'PENDING_COD' }, 'حصّل نقدًا: ثمن الطلب مع التوصيل'],
  [
    { paymentStatus: 'PENDING_COD', customerNote: 'طريقة التحصيل عند الاستلام: تحويل بنكي', totalAmount: 5 },
    'يحوّل العميل عند التسليم: 5 YER مع التوصيل',
  ],
  [{ paymentStatus: 'CONFIRMED', totalAmount: 19_500 }, 'مدفوع مع التوصيل، فلا تحصّل شيئًا'],
  [{ paymentStatus: 'PARTIALLY_REFUNDED' }, 'مدفوع مع التوصيل، فلا تحصّل شيئًا'],
  [{ paymentStatus: 'UNPAID', paymentMethod: 'CASH_ON_DELIVERY' }, 'حصّل نقدًا: ثمن الطلب مع التوصيل'],
  [
    { paymentStatus: 'UNPAID', paymentMethod: 'BANK_TRANSFER' },
    'لم يحوّل العميل ثمن الطلب بعد. اسأل المتجر قبل التسليم، ولا تحصّل شيئًا',
  ],
  [{ paymentStatus: 'PARTIALLY_PAID' }, 'لم يتأكد دفع ثمن الطلب كاملًا. اسأل المتجر قبل التسليم، ولا تحصّل شيئًا'],
  [{ paymentStatus: 'PENDING' }, 'لم يحوّل العميل ثمن الطلب بعد. اسأل المتجر قبل التسليم، ولا تحصّل شيئًا'],
  [{ paymentStatus: 'PENDING_REVIEW' }, 'لم يتأكد وصول تحويل العميل بعد. اسأل المتجر قبل التسليم، ولا تحصّل شيئًا'],
  [{ paymentStatus: 'REJECTED' }, 'رُفض سند تحويل العميل، فالطلب لم يُدفع. اسأل المتجر قبل التسليم، ولا تحصّل شيئًا'],
  [{}, undefined],
])('at the door of the order %j the driver reads "%s"', (order, text) =>
  expect(moneyAtDoor(ShipmentModel.fromMap({ order }))?.text).toBe(text),
)

test('a path keeps only points that are on the earth', () => {
  const path = [{ lat: 15, lng: 44 }, { lat: 95, lng: 44 }, { lat: 'x' }, { lat: 'NaN', lng: 1 }, 7]
  expect(DeliveryLiveTrackingModel.fromMap({ path }).path).toEqual([{ latitude: 15, longitude: 44 }])
})

test('a position is live by the clock', () => {
  const times = [ago(1), ago(2), ago(-1), ago(-2), '']
  expect(times.map(lastLocationAt => isLive({ lastLocationAt }, now))).toEqual([true, false, true, false, false])
})

test('distances', () => {
  const labels = ['1000 متر', '1.2 كم', '10.0 كم', '10 كم', 'غير متاح']
  expect([999.6, 1234, 9999, 10_000, null].map(meters => metersLabel(meters))).toEqual(labels)
})

test.each([
  ['2026-05-29 10:00', '2026-05-29 10:00'],
  ['2026-05-29T00:00:00.000', '2026-05-29'],
  ['2026-05-29T15:28:35.123', '2026-05-29'],
  ['2026-05-29', '2026-05-29'],
  ['بعد العيد', 'بعد العيد'],
  ['', ''],
])('the day "%s" reads "%s"', (sent, read) => expect(deliveryDay(sent)).toBe(read))

describe('rules of the list', () => {
  test.each([
    ['READY_FOR_PICKUP', 29, false],
    ['READY_FOR_PICKUP', 30, true],
    ['IN_TRANSIT', 59, false],
    ['PENDING', 119, false],
    ['PENDING', 120, true],
    ['FAILED', 999, false],
    ['PENDING', undefined, false],
  ])('%s after %s minutes needs attention: %s', (status, minutes, needs) =>
    expect(shipmentNeedsAttention(shipment(status, minutes), now)).toBe(needs),
  )

  test('a delivery for another day is late only from that day on', () => {
    const late = shipment('READY_FOR_PICKUP', 500)
    const onDay = (scheduledDeliveryAt: string) => shipmentNeedsAttention({ ...late, scheduledDeliveryAt }, now)
    expect(['2026-05-02T00:00:00.000', '2026-05-01 09:00', ''].map(onDay)).toEqual([false, true, true])
  })

  test('overdue first, then by stage, and the closed last', () => {
    const ordered = [
      shipment('PENDING', 200),
      shipment('READY_FOR_PICKUP', 20),
      shipment('READY_FOR_PICKUP', 10),
      shipment('PICKED_UP', 30),
      shipment('PENDING', 5),
      shipment('DELIVERED', 10),
      shipment('DELIVERED', 500),
      shipment('FAILED', 1),
    ]
    expect(inSmartOrder([...ordered].reverse(), now)).toEqual(ordered)
  })

  test('a shipment without a time passes no time filter', () => {
    const filters = ['SMART', 'LAST_HOUR', 'TODAY', 'NEEDS_ATTENTION', 'OLDER_24H']
    const passed = (minutes?: number) =>
      filters.filter(filter => matchesShipmentTimeFilter(shipment('PENDING', minutes), filter, now))
    expect(passed()).toEqual(['SMART'])
    expect(passed(59)).toEqual(['SMART', 'LAST_HOUR', 'TODAY'])
    expect(passed(1440)).toEqual(['SMART', 'NEEDS_ATTENTION', 'OLDER_24H'])
  })

  test('only the steps of the flow have a next one', () => {
    expect(['PICKED_UP', 'DELIVERED', 'FAILED'].map(nextStatus)).toEqual(['IN_TRANSIT', undefined, undefined])
  })
})

test('a delivery is followed by those it concerns, and only while it lasts', async () => {
  const market = testMarket()
  const driversPhone = await market.signIn('driver')
  const driver = new LogisticsRepository(driversPhone.api)
  const customer = new LogisticsRepository((await market.signIn('customer')).api)
  const stranger = new LogisticsRepository((await market.signIn('secondCustomer')).api)
  const owner = new LogisticsRepository((await market.signIn('merchantOwner')).api)
  const shipmentId = '57091'
  const here = { shipmentId, latitude: 15.36, longitude: 44.2 }

  await driver.updateDriverLocation({ ...here, accuracyMeters: Number.NaN, speedMps: -1, headingDegrees: 0 })
  expect(Object.keys(driversPhone.sent[0] ?? {}).slice(3)).toEqual([
    'latitude',
    'longitude',
    'headingDegrees',
    'source',
  ])
  expect(await customer.getShipmentLiveTracking(shipmentId)).toMatchObject({ fresh: true, driver: { latitude: 15.36 } })
  await expect(stranger.getShipmentLiveTracking(shipmentId)).rejects.toMatchObject({ statusCode: 403 })
  await expect(owner.getAdminShipments()).rejects.toMatchObject({ statusCode: 403 })
  const move = (mover: LogisticsRepository, to: string) =>
    mover.updateShipmentStatus(shipmentId, to, { readStatus: async () => undefined })
  await expect(move(customer, 'DELIVERED')).rejects.toMatchObject({ statusCode: 403 })

  await expect(move(driver, 'PICKED_UP')).rejects.toMatchObject({ statusCode: 400 })
  await move(driver, ' delivered ')
  await move(driver, 'DELIVERED')
  await expect(driver.updateDriverLocation(here)).rejects.toMatchObject({ statusCode: 400 })
  expect(await driver.getShipmentLiveTracking(shipmentId)).toMatchObject({ phase: 'COMPLETED', path: [] })
})

test('a step is not taken again over what somebody else has done meanwhile', async () => {
  const market = testMarket()
  const { api, sent } = await market.signIn('driver')
  const driver = new LogisticsRepository(api)
  const store = await market.signIn('merchantOwner')
  const path = '/delivery/shipments/57091/status'
  const readStatus = async () => (await driver.getDriverShipments()).find(one => one.id === 57091)?.status
  const goOut = (isOutdated = false) =>
    driver.updateShipmentStatus('57091', 'OUT_FOR_DELIVERY', { before: 'IN_TRANSIT', isOutdated, readStatus })
  const movedOn = 'غيّر شخص آخر حالة الشحنة إلى «فشلت».'

  await market.control({ fail: { path, status: 504 } })
  const waitOut = async ({ count }: { count: number }) => {
    if (count === 1) {
      await store.call('PATCH', path, { status: 'FAILED', note: 'لم يرد المستلم' })
      await market.control({ fail: { path: '/delivery/driver/shipments', status: 503 } })
    }
    return 'waited' as const
  }
  await expect(api.once(() => goOut(), { waitOut })).rejects.toThrow(movedOn)
  // Nor by a phone that still shows an old list.
  await expect(goOut(true)).rejects.toThrow(movedOn)
  expect(sent.filter(one => one.method === 'PATCH')).toHaveLength(1)
})
