import { expect, test } from 'vitest'
import {
  type DevicePosition,
  PositionFailure,
  type PositionPermission,
  type PositionService,
} from '@/platform/position'
import { locateDevice } from './device-position'

const positionAt = (latitude: number) => ({ latitude, longitude: 44 }) as DevicePosition
const here = positionAt(15)

interface Device {
  enabled?: boolean
  permission?: PositionPermission
  /** What the person says when asked. */
  allows?: PositionPermission
  fails?: PositionFailure['kind']
  earlier?: DevicePosition
}

function device({ enabled = true, permission = 'granted', allows = 'granted', fails, earlier }: Device) {
  const asked: string[] = []
  const service: Partial<PositionService> = {
    isServiceEnabled: async () => enabled,
    permission: async () => permission,
    requestPermission: async () => {
      asked.push('permission')
      return allows
    },
    current: async () => {
      if (fails) throw new PositionFailure(fails)
      return here
    },
    lastKnown: async () => earlier ?? null,
  }
  return { asked, service: service as PositionService }
}

test.each<[Device, object, number]>([
  [{}, { position: here }, 0],
  [{ permission: 'denied' }, { position: here }, 1],
  [{ permission: 'denied', allows: 'denied' }, { problem: 'denied' }, 1],
  [{ permission: 'denied', allows: 'deniedForever' }, { problem: 'deniedForever' }, 1],
  [{ permission: 'deniedForever' }, { problem: 'deniedForever' }, 0],
  [{ enabled: false, permission: 'denied' }, { problem: 'off' }, 0],
  [{ fails: 'unavailable' }, { problem: 'off' }, 0],
  [{ fails: 'timeout' }, { problem: 'slow' }, 0],
  [{ fails: 'timeout', earlier: positionAt(14) }, { position: positionAt(14) }, 0],
])('with %j the app learns %j', async (state, located, questions) => {
  const { asked, service } = device(state)
  expect(await locateDevice({ timeLimit: 1, orLastKnown: true }, service)).toEqual(located)
  expect(asked).toHaveLength(questions)
})

test('without leave to ask, the person is not asked', async () => {
  const { asked, service } = device({ permission: 'denied' })
  expect(await locateDevice({ timeLimit: 1, askPermission: false }, service)).toEqual({ problem: 'denied' })
  expect(asked).toEqual([])
})
