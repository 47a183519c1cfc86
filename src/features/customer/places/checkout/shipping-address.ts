import { bestPlaceMatch } from '@/core/places/place-names'
import type { JsonMap } from '@/core/read/read'
import type { LocationItem } from '@/data/locations/location-models'
import { geocodedPlace } from '@/data/locations/reverse-geocoding'
import { type CustomerAddressPayload, chosenOnMap } from '@/data/profile/customer-address'
import type { CustomerProfileModel } from '@/data/profile/customer-profile'
import type { Coordinates } from '@/platform/position'
import { nearestCity } from '../detect-place'

/** What was chosen on the map, with the address that belongs to it. */
export interface ShippingChoice {
  point: Coordinates
  address: string
  details: JsonMap
  /** Four letters and four digits, or nothing. */
  shortCode: string
}

interface Customer {
  profile: CustomerProfileModel
  /** The number that signed in. */
  phone: string
  cities: readonly LocationItem[]
}

export const isShortCode = (code: string) => /^([A-Z]{4}\d{4})?$/.test(code)

/** Everything but the place is the customer's own. The district is known only where they live. */
export function shippingPayload(
  { point, address, details, shortCode }: ShippingChoice,
  { profile, phone, cities }: Customer,
): CustomerAddressPayload {
  const { location } = profile
  const { city, county, governorate } = geocodedPlace(details)
  const found = bestPlaceMatch(cities, [city, county, governorate, address]) ?? nearestCity(cities, point)
  const cityId = found?.id ?? location.cityId
  if (!cityId || cityId < 0) throw new Error('تعذر تحديد المحافظة من الموقع. استخدم إدخال العنوان يدويًا.')
  const isHome = cityId === location.cityId
  return {
    label: shortCode || 'عنوان الشحن',
    recipientName: profile.displayName || 'عميل برنتوفا',
    phone: profile.phone || phone || '000000000',
    alternativePhone: '',
    cityId,
    districtId: isHome ? location.districtId : null,
    areaId: isHome ? location.areaId : null,
    addressLine1: address,
    addressLine2: shortCode && `العنوان المختصر: ${shortCode}`,
    landmark: '',
    deliveryNotes: chosenOnMap,
    ...point,
    isDefault: true,
  }
}
