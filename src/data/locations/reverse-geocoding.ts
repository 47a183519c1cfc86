import { firstText, type JsonMap, toMap } from '@/core/read/read'
import type { Coordinates } from '@/platform/position'
import { locationsRepository } from './locations-repository'

/** What the server knows of a point; nothing when it fails or takes too long for a person who waits. */
export function describePoint({ latitude, longitude }: Coordinates): Promise<JsonMap> {
  const late = new Promise<JsonMap>(resolve => setTimeout(resolve, 8000, {}))
  return Promise.race([locationsRepository.reverseGeocode(latitude, longitude).catch(() => ({})), late])
}

/** The names around a point, from wide to narrow; an unknown one is empty. */
export interface GeocodedPlace {
  governorate: string
  county: string
  city: string
  district: string
  area: string
  street: string
  name: string
}

/** The names in the server's description of a point. Which keys it has depends on the map service behind it. */
export function geocodedPlace(reply: JsonMap): GeocodedPlace {
  const all = { ...reply, ...toMap(reply.components) }
  return {
    governorate: firstText(all, 'governorateName', 'state', 'principalSubdivision', 'administrativeArea', 'region'),
    county: firstText(all, 'subAdministrativeArea', 'county'),
    city: firstText(all, 'cityName', 'city', 'locality'),
    district: firstText(all, 'districtName', 'district', 'subLocality', 'suburb'),
    area: firstText(all, 'areaName', 'area'),
    street: firstText(all, 'street', 'road'),
    name: firstText(all, 'name'),
  }
}

/** The address that a person reads, or nothing when the server knows none. */
export function addressText(reply: JsonMap) {
  const named = { ...reply }
  for (const key in named) if (String(named[key]).trim().toLowerCase() === 'null') delete named[key]
  return firstText(named, 'displayName', 'addressLabel', 'formattedAddress', 'display_name', 'name')
}

/** The server knew only roughly where this is: the person should look at the address again. */
export function isApproximateAddress({ fallback, requiresManualAddress, provider }: JsonMap) {
  const source = String(provider ?? '').toUpperCase()
  return (
    fallback === true ||
    requiresManualAddress === true ||
    source.includes('FALLBACK') ||
    source === 'LOCAL_BRANCH_REFERENCE'
  )
}

/** Stands in for the server's description where it gave none and the person wrote the address. */
export const ownDescription = (address: string, { latitude, longitude }: Coordinates): JsonMap => ({
  provider: 'COORDINATE_FALLBACK',
  displayName: address,
  addressLabel: address,
  formattedAddress: address,
  latitude,
  longitude,
  fallback: true,
  requiresManualAddress: true,
})
