import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ApiException } from '@/core/http/api-exception'
import { DeliveryLiveTrackingModel } from '@/data/logistics/live-tracking'
import { ShipmentModel } from '@/data/logistics/shipment'
import { type DevicePosition, PositionFailure, type PositionPermission } from '@/platform/position'
import { DriverLiveTrackingManager } from './driver-live-tracking-manager'
import { trackingTexts as texts } from './tracking-texts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const delivery = (id: number, status = 'IN_TRANSIT') => ShipmentModel.fromMap({ id, status })
const north = (meters: number) => ({ latitude: 15 + meters / 111_195, longitude: 44 }) as DevicePosition
const refusal = (statusCode: number, message = 'لا') => new ApiException(message, { statusCode })

function phone() {
  const device = { permission: 'granted' as PositionPermission, awake: 0, resume: () => {} }
  const watchers = new Set<(position: DevicePosition) => void>()
  const send = vi.fn(async (_: { shipmentId: string }) => DeliveryLiveTrackingModel.fromMap({ phase: 'TO_CUSTOMER' }))
  const list = vi.fn(async () => [delivery(1)])
  // As in Chromium: while a page watches, a device that lies still has no position to give.
  const current = vi.fn(async () => (watchers.size ? new Promise<DevicePosition>(() => {}) : north(0)))
  const prompt = vi.fn(async () => device.permission)
  const manager = new DriverLiveTrackingManager({
    repository: { updateDriverLocation: send, getDriverShipments: list },
    isDriver: () => true,
    onResume(listener) {
      device.resume = listener
      return () => (device.resume = () => {})
    },
    keepScreenAwake() {
      device.awake++
      return () => device.awake--
    },
    positions: {
      isServiceEnabled: async () => true,
      permission: async () => device.permission,
      requestPermission: prompt,
      current,
      lastKnown: async () => null,
      watch(_options, onPosition) {
        watchers.add(onPosition)
        return () => watchers.delete(onPosition)
      },
    },
  })
  async function moveTo(meters: number) {
    for (const tell of watchers) tell(north(meters))
    await wait(0)
  }
  return { manager, device, watchers, send, list, current, prompt, moveTo, now: manager.store.getState }
}

test.each([
  [5, 100, false],
  [20, 5, false],
  [13, 20, true],
  [56, 5, true],
])('after %i seconds and %i metres a position is sent: %s', async (seconds, meters, isSent) => {
  const { manager, send, moveTo } = phone()
  await manager.syncActiveShipment([delivery(1)])
  await wait(seconds)
  await moveTo(meters)
  expect(send).toHaveBeenCalledTimes(isSent ? 2 : 1)
})

test('the first delivery under way is followed, also standing and on return, and nothing after its end', async () => {
  const { manager, device, send, moveTo } = phone()
  await manager.syncActiveShipment([delivery(3, 'PENDING'), delivery(1, 'READY_FOR_PICKUP'), delivery(2)])
  await wait(60)
  device.resume()
  await wait(0)
  expect(send.mock.calls.map(([sent]) => sent.shipmentId)).toEqual(['1', '1', '1'])
  expect(device.awake).toBe(1)

  await manager.syncActiveShipment([delivery(1, 'DELIVERED')])
  await wait(300)
  await moveTo(500)
  device.resume()
  await wait(0)
  expect([send.mock.calls.length, device.awake]).toEqual([3, 0])
})

test('whoever stops after a drive is heard of within a minute, and a return from the maps app is no failure', async () => {
  const { manager, device, send, current, moveTo, now } = phone()
  await manager.syncActiveShipment([delivery(1)])
  await wait(20)
  await moveTo(100)
  await wait(60)
  expect(send).toHaveBeenCalledTimes(3)

  vi.setSystemTime(Date.now() + 600_000)
  current.mockReturnValueOnce(new Promise(found => setTimeout(found, 3000, north(900))))
  device.resume()
  expect(now()).toMatchObject({ state: 'stale', message: texts.locating })
  await wait(3)
  expect([now().state, send.mock.calls.length]).toEqual(['live', 4])
})

test('a clock that is set back during a delivery stops nothing', async () => {
  const { manager, send, moveTo, now } = phone()
  await manager.syncActiveShipment([delivery(1)])
  const setBack = () => vi.setSystemTime(Date.now() - 7_200_000)
  setBack()
  await wait(20)
  await moveTo(100)
  await wait(60)
  expect(send).toHaveBeenCalledTimes(3)
  send.mockRejectedValueOnce(refusal(503))
  await wait(30)
  setBack()
  await wait(60)
  expect([now().state, send.mock.calls.length]).toEqual(['live', 5])
})

test('only the driver’s own press asks for the permission, and two presses make one stream', async () => {
  const { manager, device, prompt, watchers, now } = phone()
  device.permission = 'denied'
  await manager.syncActiveShipment([delivery(1)])
  await wait(60)
  expect([now().message, prompt.mock.calls.length]).toEqual([texts.askPermission, 0])
  await manager.enableTracking()
  expect(now().message).toBe(texts.notGranted)
  device.permission = 'granted'
  await Promise.all([manager.enableTracking(), manager.enableTracking()])
  expect([now().state, watchers.size, device.awake]).toEqual(['live', 1, 1])
})

test('a failed send is not called live, and the next waits', async () => {
  const { manager, send, moveTo, now } = phone()
  send.mockRejectedValueOnce(refusal(503))
  await manager.syncActiveShipment([delivery(1)])
  await wait(19)
  await moveTo(100)
  expect([now().state, send.mock.calls.length]).toEqual(['stale', 1])
  await wait(1)
  await moveTo(200)
  expect(now().state).toBe('live')
})

test('who starts indoors is found later, and who loses the sky is no longer live', async () => {
  const { manager, current, now } = phone()
  current.mockRejectedValueOnce(new PositionFailure('timeout'))
  await manager.syncActiveShipment([delivery(1)])
  expect(now().state).toBe('error')
  await wait(60)
  expect(now().state).toBe('live')
  current.mockRejectedValue(new PositionFailure('timeout'))
  await wait(120)
  expect(now().state).toBe('stale')
})

test.each([
  [refusal(401), texts.sessionEnded],
  [refusal(403, 'DRIVER_PROFILE_REQUIRED'), texts.noProfile],
  [refusal(403), texts.noRight],
])('a refusal halts until the driver tries again: %s', async (error, message) => {
  const { manager, send, watchers, now } = phone()
  send.mockRejectedValueOnce(error)
  await manager.syncActiveShipment([delivery(1)])
  await wait(300)
  expect([now().message, send.mock.calls.length, watchers.size]).toEqual([message, 1, 0])
  await manager.enableTracking()
  expect(now().state).toBe('live')
})

test('a late refusal for the last delivery does not halt the next', async () => {
  const { manager, send, now } = phone()
  send.mockReturnValueOnce(new Promise((_, reject) => setTimeout(reject, 5000, refusal(403))))
  void manager.syncActiveShipment([delivery(1)])
  await wait(1)
  await manager.syncActiveShipment([delivery(2)])
  await wait(5)
  expect(now()).toMatchObject({ state: 'live', activeShipment: { id: 2 } })
})

test('a delivery that somebody else ended stops being followed without the page', async () => {
  const { manager, send, list, watchers, now } = phone()
  await manager.syncActiveShipment([delivery(1)])
  send.mockRejectedValue(refusal(400))
  list.mockResolvedValue([delivery(1, 'FAILED')])
  await wait(60)
  expect([now().state, watchers.size]).toEqual(['idle', 0])
})
