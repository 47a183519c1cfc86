import { first, firstText, type JsonMap, toDate, toMap, toMaps, toTruth, toWhole } from '@/core/read/read'

/** The customer's own place, by which the market sorts its offers. */
function readLocation(profile: JsonMap) {
  const cityName = firstText(profile, 'city_name', 'cityName')
  const districtName = firstText(profile, 'district_name', 'districtName')
  const areaName = firstText(profile, 'area_name', 'areaName')
  return {
    cityId: toWhole(first(profile, 'city_id', 'cityId')),
    districtId: toWhole(first(profile, 'district_id', 'districtId')),
    areaId: toWhole(first(profile, 'area_id', 'areaId')),
    cityName,
    districtName,
    areaName,
    label: [cityName, districtName, areaName].filter(Boolean).join('، ') || 'غير محدد',
  }
}
export type CustomerLocationInfo = ReturnType<typeof readLocation>

function readVehicle(vehicle: JsonMap) {
  const name = [
    firstText(vehicle, 'make_name', 'makeName'),
    firstText(vehicle, 'model_name', 'modelName'),
    firstText(vehicle, 'variant_name', 'variantName'),
  ]
  const year = firstText(vehicle, 'year_value', 'yearValue')
  return {
    isDefault: toTruth(first(vehicle, 'is_default', 'isDefault')) === true,
    label: (name.filter(Boolean).join(' ') || 'مركبة بدون اسم') + (year && ` • ${year}`),
  }
}
export type CustomerVehicleInfo = ReturnType<typeof readVehicle>

/** The customer as "/me" describes them, with place and vehicles. */
export type CustomerProfileModel = ReturnType<typeof CustomerProfileModel.fromApi>

export const CustomerProfileModel = {
  fromApi(payload: JsonMap) {
    const user = toMap(payload.user)
    const profile = toMap(payload.profile)
    const displayName =
      firstText(profile, 'display_name', 'displayName') || firstText(user, 'display_name', 'displayName')
    const status = firstText(user, 'status') || 'ACTIVE'
    return {
      id: firstText(user, 'id'),
      displayName,
      phone: firstText(user, 'phone'),
      email: firstText(user, 'email'),
      status,
      isPhoneVerified: toTruth(user.is_phone_verified) === true,
      isEmailVerified: toTruth(user.is_email_verified) === true,
      avatarUrl: firstText(profile, 'avatar_url', 'avatarUrl'),
      deletionRequestedAt: toDate(user.deletion_requested_at),
      deletionScheduledFor: toDate(user.deletion_scheduled_for),
      deletionReason: firstText(user, 'deletion_reason'),
      location: readLocation(profile),
      vehicles: toMaps(payload.vehicles).map(readVehicle),
      accountStatusLabel: { ACTIVE: 'نشط', BLOCKED: 'موقوف' }[status.toUpperCase()] ?? status,
      /** Stands where a picture would. */
      displayInitial: Array.from(displayName)[0] ?? 'ب',
    }
  },
}
