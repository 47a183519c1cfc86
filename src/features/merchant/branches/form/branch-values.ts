import { bestPlaceMatch } from '@/core/places/place-names'
import { firstText } from '@/core/read/read'
import { fullWeek } from '@/core/time/week-hours'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import type { PickedMapLocation } from '@/shell/map/pick-map-location'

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
  businessHours: fullWeek(branch?.businessHours ?? [], { openTime: '09:00', closeTime: '21:00' }),
})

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
