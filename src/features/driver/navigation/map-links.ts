import type { Coordinates } from '@/platform/position'

const googleMaps = 'https://www.google.com/maps'
const openStreetMap = 'https://www.openstreetmap.org'

export interface Destination {
  label: string
  point: Coordinates | null
}

export type MapChoice = 'navigation' | 'locationOnly' | 'googleWeb' | 'openStreetMap'

const degrees = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : String(value))
const pair = ({ latitude, longitude }: Coordinates) => `${degrees(latitude)},${degrees(longitude)}`

const query = (values: Record<string, string | null>) =>
  Object.entries(values)
    .flatMap(([key, value]) => (value === null ? [] : `${key}=${encodeURIComponent(value).replaceAll('%20', '+')}`))
    .join('&')

/** The links that show the way to the customer, the best first; the next is tried when one does not open. */
export function mapLinks(choice: MapChoice, { label, point }: Destination, from: Coordinates | null): string[] {
  const target = point ? pair(point) : label
  const pin = point ? [`geo:${target}?q=${target}(${encodeURIComponent(label || 'موقع العميل')})`] : []
  const directions = `${googleMaps}/dir/?${query({ api: '1', destination: target, travelmode: 'driving', origin: from && pair(from) })}`
  switch (choice) {
    case 'navigation':
      return [`google.navigation:?${query({ q: target, mode: 'd' })}`, ...pin, directions]
    case 'locationOnly':
      return [...pin, `${googleMaps}/search/?${query({ api: '1', query: target })}`]
    case 'googleWeb':
      return [directions]
    case 'openStreetMap': {
      if (!point) return []
      if (from)
        return [
          `${openStreetMap}/directions?${query({ engine: 'fossgis_osrm_car', route: `${pair(from)};${target}` })}`,
        ]
      const [mlat, mlon] = [degrees(point.latitude), degrees(point.longitude)]
      return [`${openStreetMap}/?${query({ mlat, mlon })}#map=17/${mlat}/${mlon}`]
    }
  }
}

export const locationText = ({ label, point }: Destination) => [label, point && pair(point)].filter(Boolean).join('\n')
