export interface Coordinates {
  latitude: number
  longitude: number
}

export interface DevicePosition extends Coordinates {
  /** Metres. */
  accuracy: number
  /** Metres a second. */
  speed: number | null
  /** Degrees from north. */
  heading: number | null
  time: Date
}

/** `denied` may still be asked for; after `deniedForever` only the device's settings help. */
export type PositionPermission = 'granted' | 'denied' | 'deniedForever'

export class PositionFailure extends Error {
  constructor(readonly kind: 'denied' | 'unavailable' | 'timeout') {
    super('The device gave no position')
  }
}

export interface PositionService {
  isServiceEnabled(): Promise<boolean>
  permission(): Promise<PositionPermission>
  requestPermission(): Promise<PositionPermission>
  /** An accurate position of this moment; `timeLimit` in milliseconds. */
  current(options: { timeLimit: number }): Promise<DevicePosition>
  /** A position the device has at hand, perhaps old or rough. */
  lastKnown(): Promise<DevicePosition | null>
  /** Tells the first position and then each that lies at least `distanceFilter` metres from the last one told. */
  watch(
    options: { distanceFilter: number },
    onPosition: (position: DevicePosition) => void,
    onFailure: (failure: PositionFailure) => void,
  ): () => void
}

/** The way over the ground, in metres. */
export function distanceBetween(from: Coordinates, to: Coordinates) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const north = Math.sin(radians(to.latitude - from.latitude) / 2)
  const east = Math.sin(radians(to.longitude - from.longitude) / 2)
  const half = north ** 2 + Math.cos(radians(from.latitude)) * Math.cos(radians(to.latitude)) * east ** 2
  return 2 * 6_371_000 * Math.asin(Math.min(1, Math.sqrt(half)))
}

const kinds = { 1: 'denied', 2: 'unavailable', 3: 'timeout' } as const
const toFailure = ({ code }: GeolocationPositionError) => new PositionFailure(kinds[code as 1 | 2 | 3])

const toPosition = ({ coords, timestamp }: GeolocationPosition): DevicePosition => ({
  latitude: coords.latitude,
  longitude: coords.longitude,
  accuracy: coords.accuracy,
  speed: coords.speed,
  heading: coords.heading,
  time: new Date(timestamp),
})

const locate = (options: PositionOptions) =>
  new Promise<DevicePosition>((resolve, reject) => {
    if (!navigator.geolocation) return reject(new PositionFailure('unavailable'))
    navigator.geolocation.getCurrentPosition(
      position => resolve(toPosition(position)),
      error => reject(toFailure(error)),
      options,
    )
  })

export const positionService: PositionService = {
  // A browser doesn't say whether the device's location is switched off; `current` then fails as unavailable.
  isServiceEnabled: async () => Boolean(navigator.geolocation),

  async permission() {
    const state = await navigator.permissions?.query({ name: 'geolocation' }).then(
      status => status.state,
      () => undefined,
    )
    return state === 'granted' ? 'granted' : state === 'denied' ? 'deniedForever' : 'denied'
  },

  async requestPermission() {
    // Browsers ask only when a position is wanted, so want one and don't wait for it.
    const refused = await locate({ maximumAge: Number.POSITIVE_INFINITY, timeout: 1 }).then(
      () => false,
      failure => failure.kind === 'denied',
    )
    return refused ? positionService.permission() : 'granted'
  },

  current: ({ timeLimit }) => locate({ enableHighAccuracy: true, timeout: timeLimit }),

  lastKnown: () => locate({ maximumAge: Number.POSITIVE_INFINITY, timeout: 2000 }).catch(() => null),

  watch({ distanceFilter }, onPosition, onFailure) {
    let last: DevicePosition | undefined
    const watch = navigator.geolocation?.watchPosition(
      reading => {
        const position = toPosition(reading)
        if (last && distanceBetween(last, position) < distanceFilter) return
        last = position
        onPosition(position)
      },
      error => onFailure(toFailure(error)),
      { enableHighAccuracy: true },
    )
    return () => navigator.geolocation?.clearWatch(watch)
  },
}
