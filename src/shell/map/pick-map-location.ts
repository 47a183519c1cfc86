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
export async function pickMapLocation(options: PickMapLocationOptions): Promise<PickedMapLocation | undefined> {
  const file = await import('./map-location-picker-page').catch(sayMissing)
  return file && ask(file.MapLocationPickerPage, options)
}

/** A bare position. */
export async function pickMapPoint(
  latitude: number | null,
  longitude: number | null,
): Promise<MapLocationPoint | undefined> {
  const file = await import('./map-location-picker').catch(sayMissing)
  return file && ask(file.MapLocationPicker, { latitude, longitude })
}

function sayMissing(): undefined {
  showSnack('تعذر فتح الخريطة. تحقق من الاتصال وحاول مرة أخرى.', { tone: 'danger' })
}
