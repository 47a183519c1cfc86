import { centreNamed, placeCentres } from '@/core/places/place-centres'
import { bestPlaceMatch } from '@/core/places/place-names'
import { locateDevice, type PositionProblem } from '@/data/locations/device-position'
import type { LocationItem } from '@/data/locations/location-models'
import { citiesQuery, districtsQuery } from '@/data/locations/locations-queries'
import { describePoint, type GeocodedPlace, geocodedPlace } from '@/data/locations/reverse-geocoding'
import { queryClient } from '@/data/query/query-client'
import type { Coordinates } from '@/platform/position'

const problems: Record<PositionProblem, string> = {
  off: 'فعّل خدمة الموقع GPS من الجهاز ثم حاول مرة أخرى.',
  denied: 'لم يتم السماح بالوصول للموقع.',
  deniedForever: 'إذن الموقع مرفوض دائمًا. افتح إعدادات التطبيق وفعّل الموقع.',
  slow: 'تعذر الحصول على موقعك تلقائيًا. تأكد من تشغيل GPS ثم حاول مرة أخرى أو اختر المدينة يدويًا.',
}

/** The listed city and district in which the device is. What stands in the way is thrown as a sentence for the person. */
export async function detectPlace() {
  const cities = await queryClient.fetchQuery(citiesQuery()).catch(() => [])
  if (!cities.length) throw new Error('تعذر تحميل المدن. أعد المحاولة.')
  const located = await locateDevice({ timeLimit: 16_000, orLastKnown: true })
  if ('problem' in located) throw new Error(problems[located.problem])
  const { latitude, longitude } = located.position
  const around = geocodedPlace(await describePoint(located.position))
  const city = cityAt(cities, around, located.position)
  if (!city) throw new Error('عرفنا مكانك ولم نعرف مدينته. اختر المدينة يدويًا.')
  const district = districtAt(await queryClient.fetchQuery(districtsQuery(city.id)), around)
  return { city, district, point: { latitude, longitude } }
}

/** Streets are named after other towns, so a street speaks only when nothing better does. */
export const cityAt = (cities: readonly LocationItem[], around: GeocodedPlace, point: Coordinates) =>
  bestPlaceMatch(cities, [around.city, around.county, around.governorate]) ??
  bestPlaceMatch(cities, [around.street, around.name]) ??
  nearestCity(cities, point)

export const districtAt = (districts: readonly LocationItem[], around: GeocodedPlace) =>
  bestPlaceMatch(districts, [around.district]) ?? bestPlaceMatch(districts, [around.street, around.name])

/** In degrees, as the map shows them here: rough, and enough to tell towns apart. */
const distanceOf = (one: Coordinates, other: Coordinates) =>
  Math.abs(one.latitude - other.latitude) + 1.15 * Math.abs(one.longitude - other.longitude)

/** Whether the point may belong to the town. One whose place nobody knows gets the benefit of the doubt. */
export function mayLieIn(cityName: string, point: Coordinates) {
  const centre = centreNamed(cityName)
  return !centre || distanceOf(centre, point) < 1
}

/** By the nearest known centre that the list has a city for, unless that is too far off, in degrees. */
export function nearestCity(cities: readonly LocationItem[], point: Coordinates) {
  let nearest: LocationItem | undefined
  let distance = 1.8
  for (const centre of placeCentres) {
    const away = distanceOf(centre, point)
    const city = away <= distance ? bestPlaceMatch(cities, [centre.name]) : undefined
    if (!city || (nearest && away === distance)) continue
    nearest = city
    distance = away
  }
  return nearest
}
