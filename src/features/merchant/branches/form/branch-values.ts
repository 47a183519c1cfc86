import { nothingLeft } from '@/core/http/body'
import { bestPlaceMatch } from '@/core/places/place-names'
import { firstText } from '@/core/read/read'
import { type DayHours, fullWeek } from '@/core/time/week-hours'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import type { PickedMapLocation } from '@/shell/map/pick-map-location'

/** Each day is a field of its own, so that an edit changes the days that the person has changed. */
export const dayNames = ['day0', 'day1', 'day2', 'day3', 'day4', 'day5', 'day6'] as const
type Week = Record<(typeof dayNames)[number], DayHours>

export const weekIn = (values: Week) => dayNames.map(name => values[name])
export const daysOf = (week: readonly DayHours[]) =>
  Object.fromEntries(week.map((day, index) => [dayNames[index], day])) as Week

/** A new branch starts without a city: one that nobody chose would be stored unnoticed. */
export const branchValues = (branch?: MerchantBranchModel) => ({
  branchName: branch?.branchName ?? '',
  cityId: branch?.cityId ?? null,
  phone: branch?.phone?.replace(/[\s()-]/g, '') ?? '',
  email: branch?.email ?? '',
  addressLine1: branch?.addressLabel ?? '',
  isHeadOffice: branch?.isHeadOffice ?? false,
  supportsPickup: branch?.supportsPickup ?? true,
  supportsDelivery: branch?.supportsDelivery ?? false,
  supportsInstallation: branch?.supportsInstallation ?? false,
  supportsMobileService: branch?.supportsMobileService ?? false,
  latitude: branch?.latitude ?? null,
  longitude: branch?.longitude ?? null,
  ...daysOf(fullWeek(branch?.businessHours ?? [], { openTime: '09:00', closeTime: '21:00' })),
})

export type BranchFormValues = ReturnType<typeof branchValues>

/** As the repository takes them. */
export function branchIn({ branchName, phone, email, addressLine1, cityId, ...others }: BranchFormValues) {
  const { isHeadOffice, latitude, longitude, ...services } = others
  const { supportsPickup, supportsDelivery, supportsInstallation, supportsMobileService, ...week } = services
  const { day0, day1, day2, day3, day4, day5, day6, ...rest } = week
  return {
    ...nothingLeft(rest),
    ...{ branchName, phone, email, addressLine1, isHeadOffice, latitude, longitude },
    ...{ supportsPickup, supportsDelivery, supportsInstallation, supportsMobileService },
    cityId: Number(cityId),
    businessHours: [day0, day1, day2, day3, day4, day5, day6],
  }
}

const placeKeys = [
  ...['cityName', 'governorateName', 'districtName', 'areaName'],
  ...['components.city', 'components.state', 'components.district', 'components.area'],
  ...['city', 'locality', 'principalSubdivision', 'administrativeArea', 'subAdministrativeArea'],
  ...['county', 'state', 'region', 'district', 'suburb', 'subLocality'],
]

/** What a point on the map changes in the form. A place that names none of the cities leaves the city as it is. */
export function pickedValues(picked: PickedMapLocation, cities: readonly { id: number; name: string }[]) {
  const city = bestPlaceMatch(cities, [...placeKeys.map(key => firstText(picked.details, key)), picked.address])
  return {
    latitude: Number(picked.latitude.toFixed(7)),
    longitude: Number(picked.longitude.toFixed(7)),
    addressLine1: picked.address.trim(),
    ...(city && { cityId: city.id }),
  }
}
