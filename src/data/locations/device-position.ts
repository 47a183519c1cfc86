import { type DevicePosition, PositionFailure, type PositionService, positionService } from '@/platform/position'

/** `off`: the device gives no positions now; `slow`: it found none in time. Only settings help after `deniedForever`. */
export type PositionProblem = 'off' | 'denied' | 'deniedForever' | 'slow'
export type Located = { position: DevicePosition } | { problem: PositionProblem }

const problems = { denied: 'denied', unavailable: 'off', timeout: 'slow' } as const

interface LocateOptions {
  /** Milliseconds for finding the position; the person may take longer to allow it. */
  timeLimit: number
  /** Without it only a permission that was given before is used. */
  askPermission?: boolean
  /** An old position is better than none. */
  orLastKnown?: boolean
}

/** Where the device is. Never fails: pages tell the person in their own words what stands in the way. */
export async function locateDevice(
  options: LocateOptions,
  device: PositionService = positionService,
): Promise<Located> {
  const { timeLimit, askPermission = true, orLastKnown } = options
  if (!(await device.isServiceEnabled())) return { problem: 'off' }
  let permission = await device.permission()
  if (permission === 'denied' && askPermission) permission = await device.requestPermission()
  if (permission !== 'granted') return { problem: permission }
  try {
    return { position: await device.current({ timeLimit }) }
  } catch (error) {
    const earlier = orLastKnown ? await device.lastKnown() : null
    if (earlier) return { position: earlier }
    return { problem: error instanceof PositionFailure ? problems[error.kind] : 'off' }
  }
}
