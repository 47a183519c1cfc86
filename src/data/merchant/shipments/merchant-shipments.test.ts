import { expect, test } from 'vitest'
import { signedInAs } from '@/data/sandbox.fixture'
import { MerchantOrdersRepository } from '../orders/merchant-orders-repository'
import { driversFor, MerchantDeliveryDriver, withBranch } from './delivery-driver'
import { MerchantShipment } from './merchant-shipment'
import { MerchantShipmentsRepository } from './merchant-shipments-repository'
import { findMerchantShipmentForOrder } from './shipment-for-order'

test.each([
  [{}, { canAssign: true, canFail: false, currency: 'YER' }],
  [{ status: 'completed' }, { isFinal: true, canFail: false, canReschedule: false }],
  [{ status: 'IN_TRANSIT' }, { canGoOut: false, canFail: true, canReschedule: true }],
  [{ status: 'READY_FOR_PICKUP' }, { isAssigned: true, canGoOut: true }],
  [{ status: 'FAILED' }, { isFinal: false, canAssign: false, canReschedule: false }],
  [
    { driver_name: 'null', driver: { user: { fullName: 'سالم' } } },
    { driverName: 'سالم', isAssigned: true },
  ],
  [
    { deliveryMethod: { nameAr: 'توصيل' }, order: { id: 9 } },
    { deliveryMethod: 'توصيل', orderId: '9' },
  ],
])('shipment %j', (sent, expected) => expect(MerchantShipment.fromMap(sent)).toMatchObject(expected))

test('the open shipment of an order goes before its cancelled one', () => {
  const shipments = [{ id: 1, orderId: 9, status: 'CANCELED' }, { id: 2 }, { id: 3, orderNumber: 'A-9' }]
  const found = findMerchantShipmentForOrder(shipments.map(MerchantShipment.fromMap), { id: '9', orderNumber: 'A-9' })
  expect(found?.id).toBe('3')
})

test('an order is offered the free drivers of its branch, then those of none', () => {
  const drivers = [
    { id: 'none' },
    { id: 'by name', branchId: 'br-4' },
    { id: 'busy', branchId: 4, isAvailable: ' BUSY ' },
    { id: 'suspended', branchId: 4, status: 'suspended' },
    { id: 'elsewhere', branchId: 5 },
  ].map(driver => MerchantDeliveryDriver.fromMap(withBranch(driver, [{ id: 4, publicId: 'br-4', nameAr: 'حدة' }])))
  expect(driversFor(drivers, { branchId: '4', branchName: 'حدة' }).map(driver => driver.id)).toEqual([
    'by name',
    'none',
  ])
})

test('assigning creates one shipment, also over a lost reply, and the next driver takes that one over', async () => {
  const { api, control } = await signedInAs('merchantOwner')
  const repository = new MerchantShipmentsRepository(api)
  const order = await new MerchantOrdersRepository(api).getMerchantOrderDetail('7094')
  const drivers = (await repository.getMerchantDeliveryDrivers()).slice(0, 2)
  expect(drivers).toHaveLength(2)
  await control({ failAfterWrite: { path: '/delivery/orders/*/shipments', status: 504 } })
  for (const driver of drivers) {
    await api.once(() => repository.assignMerchantOrderToDriver(order, driver))
    const { shipments } = await repository.getMerchantShipments({ query: ` ${order.orderNumber} `, status: 'ASSIGNED' })
    expect(shipments).toMatchObject([{ driverName: driver.fullName, deliveryFee: order.deliveryFee }])
  }
})

test('a bound of the fee stays when it is left out, and goes when it is null', async () => {
  const repository = new MerchantShipmentsRepository((await signedInAs('merchantOwner')).api)
  const read = async () => (await repository.getMerchantShipments()).feePolicy
  await repository.updateMerchantDeliveryFeePolicy(0.4, 500, 3000, 'تسعيرة الصيف')
  await repository.updateMerchantDeliveryFeePolicy(0.4, null)
  const feePolicy = await read()
  expect(feePolicy).toMatchObject({ ratePerMeter: 0.4, minFee: null, maxFee: 3000, description: 'تسعيرة الصيف' })
})

test('after a lost reply a new driver and a failed delivery are read back; a namesake proves nothing', async () => {
  const { api, control } = await signedInAs('merchantOwner')
  const repository = new MerchantShipmentsRepository(api)
  const { drivers, shipments } = await repository.getMerchantShipments({ status: 'OUT_FOR_DELIVERY' })
  const addNamesake = () => repository.createMerchantDriver({ fullName: drivers[0]?.title ?? '' })
  await control({ fail: { path: '/delivery/drivers', method: 'POST', status: 504 } })
  await expect(api.once(addNamesake)).rejects.toThrow()

  await control({ failAfterWrite: { path: '/delivery/*', status: 504, times: 2 } })
  await api.once(addNamesake)
  const [shipment] = shipments as [MerchantShipment]
  const fail = (reason: string) =>
    api.once(() => repository.updateMerchantShipmentStatus(shipment.id, 'FAILED', reason))
  await fail('الطريق مغلق')
  // It has failed for that reason, and keeps it.
  await expect(fail('لم يرد المستلم')).rejects.toMatchObject({ statusCode: 400 })
  expect((await repository.getMerchantShipments()).drivers).toHaveLength(drivers.length + 1)
})

test("a colleague's shipment for the same order, at another price, does not pass for one that never arrived", async () => {
  const { api, control, call } = await signedInAs('merchantOwner')
  const repository = new MerchantShipmentsRepository(api)
  const [order] = (await repository.getMerchantShipments()).ordersReadyForShipment
  const path = `/delivery/orders/${order?.id}/shipments`
  await control({ fail: { path, status: 504 } })
  const waitOut = async () => {
    await call('POST', path, { deliveryFee: 900 })
    return 'confirmed' as const
  }
  const create = () => repository.createMerchantShipment(order?.id ?? '', { deliveryFee: 1500 })
  await expect(api.once(create, { waitOut })).rejects.toMatchObject({ statusCode: 409 })
})

test.each(['fail', 'failAfterWrite'])("after a lost answer (%s) a colleague's newer day stands", async loss => {
  const { api, control, call } = await signedInAs('merchantOwner')
  const repository = new MerchantShipmentsRepository(api)
  const { shipments } = await repository.getMerchantShipments({ query: 'BR-7091' })
  const [shipment] = shipments as [MerchantShipment]
  const path = `/delivery/shipments/${shipment.id}/reschedule`
  await control({ [loss]: { path, status: 504 } })
  await control({ fail: { path: `/delivery/shipments/${shipment.id}`, method: 'GET', status: 504 } })
  const waitOut = async () => {
    await call('PATCH', path, { scheduledAt: '2099-05-08 10:00', note: 'يوم الزميل' })
    return 'waited' as const
  }
  const newDay = { scheduledAt: '2099-05-04 10:00', note: 'يومي' }
  const move = api.once(() => repository.rescheduleMerchantShipment(shipment.id, newDay, shipment), { waitOut })
  await (loss === 'fail' ? expect(move).rejects.toThrow('غيّر شخص آخر موعد التسليم') : move)
  const { scheduledDeliveryAt } = await repository.getMerchantShipmentDetail(shipment.id)
  expect(scheduledDeliveryAt).toBe('2099-05-08 10:00')
})
