import { bestPlaceMatch } from '@/core/places/place-names'
import type { LocationItem } from '@/data/locations/location-models'
import { areasQuery, citiesQuery, districtsQuery } from '@/data/locations/locations-queries'
import type { GeocodedPlace } from '@/data/locations/reverse-geocoding'
import type { CustomerLocationInfo } from '@/data/profile/customer-profile'
import { queryClient } from '@/data/query/query-client'
import type { Coordinates } from '@/platform/position'
import { noPlace, type Place, withPlace } from '@/shell/places/place'
import { mayLieIn, nearestCity } from './detect-place'

type Items = readonly LocationItem[]
type Find = (items: Items) => LocationItem | undefined

export const placeLists = {
  cities: (): Promise<Items> => queryClient.fetchQuery(citiesQuery()),
  districts: (cityId: number): Promise<Items> => queryClient.fetchQuery(districtsQuery(cityId)),
  areas: (districtId: number): Promise<Items> => queryClient.fetchQuery(areasQuery(districtId)),
}
export type PlaceLists = typeof placeLists

/**
 * From the city down to the quarter. Where a list has nothing that fits, the present choice holds, unless what stands
 * above it has changed. When a list does not load, what was found so far is worth keeping.
 */
async function descend(place: Place, find: { city: Find; district: Find; area: Find }, lists: PlaceLists) {
  const settle = (level: 'city' | 'district' | 'area', items: Items) => {
    const item = find[level](items)
    if (item && item.id !== place[`${level}Id`]) place = withPlace(place, level, item.id, item.name)
  }
  try {
    settle('city', await lists.cities())
    if (place.cityId !== null) settle('district', await lists.districts(place.cityId))
    if (place.districtId !== null) settle('area', await lists.areas(place.districtId))
  } catch {}
  return place
}

/**
 * Where a point on the map lies, in the server's lists. Streets are named after other places, so they speak last. Where
 * the names say nothing, a town too far away to hold the point gives way to the nearest one.
 */
export function matchPlace(now: Place, around: GeocodedPlace, point: Coordinates, lists = placeLists) {
  const { governorate, county, city, district, area, street, name } = around
  const mayStay = mayLieIn(now.cityName ?? '', point)
  return descend(
    now,
    {
      city: items =>
        bestPlaceMatch(items, [city, county, governorate, district]) ??
        (mayStay ? undefined : nearestCity(items, point)),
      district: items => bestPlaceMatch(items, [district, county, city]) ?? bestPlaceMatch(items, [street]),
      area: items => bestPlaceMatch(items, [area, district, street, name]) ?? bestPlaceMatch(items, ['عام']),
    },
    lists,
  )
}

/** The customer's own place. Old profiles know only the names. */
export function placeOfProfile(location: CustomerLocationInfo, lists = placeLists) {
  const named = (id: number | null, name: string) => (items: Items) =>
    items.find(item => item.id === id) ?? bestPlaceMatch(items, [name])
  return descend(
    noPlace,
    {
      city: named(location.cityId, location.cityName),
      district: named(location.districtId, location.districtName),
      area: named(location.areaId, location.areaName),
    },
    lists,
  )
}
