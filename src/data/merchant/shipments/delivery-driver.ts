import { first, firstMap, firstText, isMap, type JsonMap, toMap, toTrimmed } from '@/core/read/read'
import { namedIn } from './merchant-shipment'

export type MerchantDeliveryDriver = ReturnType<typeof readDriver>

function readDriver(driver: JsonMap) {
  const own = (...keys: string[]) => namedIn(driver, ...keys)
  const city = firstMap(driver, 'city', 'branch.city', 'currentCity')
  const governorate = toMap(first(driver, 'governorate', 'state') ?? city.state)
  const status = own('status').toUpperCase() || 'ACTIVE'
  return {
    id: own('id', 'publicId'),
    fullName: own('fullName', 'displayName', 'name', 'user.displayName', 'user.fullName') || 'موصل',
    phone: own('phone', 'user.phoneNormalized', 'user.phoneE164'),
    branchId: own('branchId', 'branch.id', 'branch.publicId'),
    branchName: own('branchName', 'branch.branchName', 'branch.nameAr', 'branch.name'),
    cityName: own('currentCityName', 'cityName') || namedIn(city, 'nameAr', 'name'),
    governorateName: own('governorateName', 'stateName') || namedIn(governorate, 'nameAr', 'name'),
    vehicleType: own('vehicleType'),
    vehiclePlate: own('vehiclePlate'),
    status,
    isActive: status === 'ACTIVE',
    isAvailable: !/^(false|0|no|busy|unavailable)$/i.test(firstText(driver, 'isAvailable')),
  }
}

export const MerchantDeliveryDriver = { fromMap: readDriver }

/** A driver's row may name its branch by an identifier alone; the name and the city then come from the branch. */
export function withBranch(driver: JsonMap, branches: readonly JsonMap[]): JsonMap {
  const key = firstText(driver, 'branchId', 'branch.id', 'branch.publicId')
  const branch = key && branches.findLast(one => [one.id, one.publicId, one.public_id].map(toTrimmed).includes(key))
  if (!branch) return driver
  const { city } = branch
  return {
    ...driver,
    branch: { ...branch, ...toMap(driver.branch), ...(city != null && { city }) },
    ...(isMap(city) && { city, currentCityName: driver.currentCityName ?? first(city, 'nameAr', 'name') }),
  }
}

export function matchesBranch(driver: MerchantDeliveryDriver, branchId: string | null, branchName: string | null) {
  if (driver.branchId && driver.branchId === branchId?.trim()) return true
  return driver.branchName !== '' && driver.branchName.toLowerCase() === branchName?.trim().toLowerCase()
}

/** Who can take an order now: its branch's drivers by name, then those who belong to no branch. */
export function driversFor(
  drivers: readonly MerchantDeliveryDriver[],
  order: { branchId: string | null; branchName: string | null },
) {
  const free = drivers
    .filter(driver => driver.isActive && driver.isAvailable)
    .sort((one, other) => Number(one.fullName > other.fullName) - Number(one.fullName < other.fullName))
  return [
    ...free.filter(driver => matchesBranch(driver, order.branchId, order.branchName)),
    ...free.filter(driver => !driver.branchId && !driver.branchName),
  ]
}
