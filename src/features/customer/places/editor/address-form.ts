import { nothingLeft } from '@/core/http/body'
import { normalizePlaceName, uniqueNames } from '@/core/places/place-names'
import {
  addressTypeLabel,
  type CustomerAddressModel,
  type CustomerAddressPayload,
  vehicleLine,
} from '@/data/profile/customer-address'
import type { Coordinates } from '@/platform/position'
import type { Place } from '@/shell/places/place'

export interface AddressTexts {
  label: string
  recipientName: string
  phone: string
  alternativePhone: string
  vehicle: string
  addressLine1: string
  addressLine2: string
  landmark: string
  deliveryNotes: string
}

/** Everything that a person can say about an address. */
export interface AddressForm extends AddressTexts {
  addressType: string
  locationSource: string
  place: Place
  point: Coordinates | null
  isDefault: boolean
}

const requiredTexts: readonly (keyof AddressTexts)[] = ['label', 'recipientName', 'phone', 'addressLine1']

/** What must be said before the address can be saved. A point on the map says where it is as well as words do. */
export function isMissing(form: AddressForm, name: keyof AddressTexts) {
  return requiredTexts.includes(name) && !form[name].trim() && !(name === 'addressLine1' && form.point)
}

export const isComplete = (form: AddressForm) =>
  form.place.cityId !== null && !requiredTexts.some(name => isMissing(form, name))

export function formOf(address?: CustomerAddressModel): AddressForm {
  const { latitude = null, longitude = null } = address ?? {}
  const addressType = address?.addressType ?? 'HOME'
  return {
    label: address?.label ?? addressTypeLabel(addressType),
    recipientName: address?.recipientName ?? '',
    phone: address?.phone ?? '',
    alternativePhone: address?.alternativePhone ?? '',
    vehicle: '',
    addressLine1: address?.addressLine1 ?? '',
    addressLine2: address?.addressLine2 ?? '',
    landmark: address?.landmark ?? '',
    deliveryNotes: address?.deliveryNotes ?? '',
    addressType,
    locationSource: address?.locationSource ?? 'MANUAL',
    place: {
      stateId: null,
      cityId: address?.cityId ?? null,
      districtId: address?.districtId ?? null,
      areaId: address?.areaId ?? null,
      cityName: address?.cityName,
      districtName: address?.districtName,
      areaName: address?.areaName,
    },
    point: latitude === null || longitude === null ? null : { latitude, longitude },
    isDefault: address?.isDefault ?? false,
  }
}

/**
 * The texts of a saved address that came from the map: its detailed line ends with the town, and the street stands in it
 * once more. In another town they would be wrong.
 */
export function textsFromMap({ addressLine1, addressLine2, cityName }: CustomerAddressModel): Partial<AddressTexts> {
  const [street, ...around] = addressLine1.split(/ - |، /)
  const town = normalizePlaceName(cityName)
  if (!town || !around.some(name => normalizePlaceName(name) === town)) return {}
  return { addressLine1, ...(addressLine2 === street && { addressLine2 }) }
}

/** The name follows the type as long as the person has not named the address. */
export function withType(form: AddressForm, addressType: string): AddressForm {
  const isOwnName = form.label.trim() && form.label.trim() !== addressTypeLabel(form.addressType)
  return { ...form, addressType, label: isOwnName ? form.label : addressTypeLabel(addressType) }
}

export const placeLabel = ({ cityName, districtName, areaName }: Place) =>
  [cityName, districtName, areaName].filter(name => name?.trim()).join('، ')

/** A driver needs more than four letters: a short address is filled up with what else is known. */
export function fullAddressLine({ addressLine1, addressLine2, landmark, place, point }: AddressForm) {
  const typed = addressLine1.trim()
  const { areaName, districtName, cityName } = place
  const composed = uniqueNames([typed, addressLine2, landmark, areaName, districtName, cityName]).join(' - ')
  return [typed, composed].find(line => line.length >= 5) ?? (point ? 'موقع العميل المحدد على الخريطة' : typed)
}

/** The driver looks for the car, too. */
function notesWithVehicle({ deliveryNotes, vehicle }: AddressForm) {
  const notes = deliveryNotes.trim()
  const car = vehicle.trim()
  return !car || notes.includes(car) ? notes : [notes, vehicleLine + car].filter(Boolean).join('\n')
}

const sentAs: Partial<Record<string, keyof CustomerAddressPayload>> = {
  place: 'cityId',
  point: 'latitude',
  vehicle: 'deliveryNotes',
}

/** What an edit sends of the address. */
export const changedIn = (changes: Partial<AddressForm>) =>
  Object.keys(changes).map(name => sentAs[name] ?? (name as keyof CustomerAddressPayload))

/** Of a complete form. */
export function payloadOf(form: AddressForm): CustomerAddressPayload {
  const { label, recipientName, phone, alternativePhone, addressLine2, landmark, isDefault, ...more } = form
  // The name says the type, and the point where it came from. The others are put together below.
  const { place, point, addressType: _type, locationSource: _source, ...composed } = more
  const { addressLine1: _line, deliveryNotes: _notes, vehicle: _car, ...rest } = composed
  return {
    ...nothingLeft(rest),
    label,
    recipientName,
    phone,
    alternativePhone,
    cityId: place.cityId ?? 0,
    districtId: place.districtId,
    areaId: place.areaId,
    addressLine1: fullAddressLine(form),
    addressLine2,
    landmark,
    deliveryNotes: notesWithVehicle(form),
    latitude: point?.latitude ?? null,
    longitude: point?.longitude ?? null,
    isDefault,
  }
}
