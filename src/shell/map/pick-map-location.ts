import type { JsonMap } from '@/core/read/read'
import type { Coordinates } from '@/platform/position'
import type { AppNavigationArea } from '@/shell/navigation/navigation-config'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'

export interface PickMapLocationOptions {
  latitude: number | null
  longitude: number | null
  /** The address that belongs to the position so far. */
  address?: string
  area?: AppNavigationArea
}

export interface PickedMapLocation extends Coordinates {
  /** Opens the position in the map app of whoever follows it. */
  mapLink: string
  /** Never empty. */
  address: string
  /** What the server told of the place. */
  details: JsonMap
}

export interface MapLocationPoint extends Coordinates {
  source: 'MAP' | 'DEVICE'
}

/** A position with its address, chosen on a map; nothing when the person backs out. */
export const pickMapLocation = (options: PickMapLocationOptions): Promise<PickedMapLocation | undefined> =>
  openOnce(async () => {
    const { MapLocationPickerPage } = await import('./map-location-picker-page')
    return ask(MapLocationPickerPage, options)
  })

export interface PickMapPointOptions {
  /** The position so far. */
  point: Coordinates | null
  /** Without one, the map opens here and nothing is chosen. */
  near?: Coordinates
  /** Without one, it is looked for where the device is. */
  startAtDevice?: boolean
}

/** A bare position. */
export const pickMapPoint = (options: PickMapPointOptions): Promise<MapLocationPoint | undefined> =>
  openOnce(async () => {
    const { MapLocationPicker } = await import('./map-location-picker')
    return ask(MapLocationPicker, options)
  })

let isOpen = false

/** The picker's file is fetched first, and a person who sees nothing happen presses again. */
async function openOnce<Answer>(open: () => Promise<Answer | undefined>) {
  if (isOpen) return
  isOpen = true
  try {
    return await open()
  } catch {
    showSnack('تعذر فتح الخريطة. تحقق من الاتصال وحاول مرة أخرى.', { tone: 'danger' })
  } finally {
    isOpen = false
  }
}
