import { firstText, firstWhole, type JsonMap, toDate, toMap, toMaps, toTruth } from '@/core/read/read'
import { firstFlag } from '@/core/read/records'

/** The customer's own place, by which the market sorts its offers. */
function readLocation(profile: JsonMap) {
  const cityName = firstText(profile, 'city_name')
  const districtName = firstText(profile, 'district_name')
  const areaName = firstText(profile, 'area_name')
  return {
    cityId: firstWhole(profile, 'city_id'),
    districtId: firstWhole(profile, 'district_id'),
    areaId: firstWhole(profile, 'area_id'),
    cityName,
    districtName,
    areaName,
    label: [cityName, districtName, areaName].filter(Boolean).join('، ') || 'غير محدد',
  }
}
export type CustomerLocationInfo = ReturnType<typeof readLocation>

function readVehicle(vehicle: JsonMap) {
  const name = [firstText(vehicle, 'make_name'), firstText(vehicle, 'model_name'), firstText(vehicle, 'variant_name')]
  const year = firstText(vehicle, 'year_value')
  return {
    isDefault: firstFlag(vehicle, 'is_default'),
    label: (name.filter(Boolean).join(' ') || 'مركبة بدون اسم') + (year && ` • ${year}`),
  }
}

export const accountStatusLabel = (status: string) =>
  ({ ACTIVE: 'نشط', BLOCKED: 'موقوف' })[status.toUpperCase()] ?? status

/** The customer as "/me" describes them, with place and vehicles. */
export type CustomerProfileModel = ReturnType<typeof CustomerProfileModel.fromApi>

export const CustomerProfileModel = {
  fromApi(payload: JsonMap) {
    const user = toMap(payload.user)
    const profile = toMap(payload.profile)
    const displayName = firstText(profile, 'display_name') || firstText(user, 'display_name')
    const status = firstText(user, 'status') || 'ACTIVE'
    return {
      id: firstText(user, 'id'),
      displayName,
      phone: firstText(user, 'phone'),
      email: firstText(user, 'email'),
      status,
      isPhoneVerified: toTruth(user.is_phone_verified) === true,
      isEmailVerified: toTruth(user.is_email_verified) === true,
      avatarUrl: firstText(profile, 'avatar_url'),
      deletionRequestedAt: toDate(user.deletion_requested_at),
      deletionScheduledFor: toDate(user.deletion_scheduled_for),
      deletionReason: firstText(user, 'deletion_reason'),
      location: readLocation(profile),
      vehicles: toMaps(payload.vehicles).map(readVehicle),
      accountStatusLabel: accountStatusLabel(status),
      /** Stands where a picture would. */
      displayInitial: Array.from(displayName)[0] ?? 'ب',
    }
  },
}
