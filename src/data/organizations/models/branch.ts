import {
  first,
  firstMaps,
  firstText,
  firstWhole,
  type JsonMap,
  spellings,
  toNumber,
  toText,
  toWhole,
} from '@/core/read/read'
import { cleanText, isReallyTrue } from '@/core/read/records'
import { serverNow } from '@/core/time/server-now'

const addressKeys = [
  ...['addressLabel', 'formattedAddress', 'locationAddress', 'mapAddress'],
  ...['address', 'addressLine1', 'address_line_1'],
]

function readHour(day: JsonMap) {
  return {
    /** Sunday is 0. */
    dayOfWeek: firstWhole(day, 'day_of_week') ?? 0,
    openTime: firstText(day, 'open_time') || null,
    closeTime: firstText(day, 'close_time') || null,
    isClosed: isReallyTrue(day, 'is_closed'),
  }
}

/** A branch of a store, a workshop or a warehouse. Other records name it by either of its two identifiers. */
export type MerchantBranchModel = ReturnType<typeof readBranch>

function readBranch(branch: JsonMap) {
  const count = (...keys: string[]) => firstWhole(branch, ...keys) ?? 0
  const isNotFalse = (key: string) => spellings(key).every(spelling => branch[spelling] !== false)
  const addressLabel = cleanText(first(branch, ...addressKeys))
  const cityName = firstText(branch, 'city_name') || null
  const districtName = firstText(branch, 'district_name') || null
  const areaName = firstText(branch, 'area_name') || null
  return {
    id: firstText(branch, 'id', 'publicId'),
    publicId: cleanText(first(branch, 'publicId')),
    branchName: toText(first(branch, 'branch_name', 'name') ?? 'فرع'),
    email: firstText(branch, 'email') || null,
    cityName,
    cityId: firstWhole(branch, 'city_id'),
    districtName,
    areaName,
    addressLabel,
    phone: firstText(branch, 'phone') || null,
    isHeadOffice: isReallyTrue(branch, 'is_head_office'),
    supportsPickup: isNotFalse('supports_pickup'),
    supportsDelivery: isReallyTrue(branch, 'supports_delivery'),
    supportsInstallation: isReallyTrue(branch, 'supports_installation'),
    supportsMobileService: isReallyTrue(branch, 'supports_mobile_service'),
    isActive: isNotFalse('is_active'),
    temporarilyClosed: isReallyTrue(branch, 'temporarily_closed'),
    latitude: toNumber(branch.latitude),
    longitude: toNumber(branch.longitude),
    productsCount: count('products_count', '_count.listings', 'listingsCount'),
    ordersCount: count('orders_count', '_count.orders'),
    inventoryQuantity: count('inventory_quantity'),
    lowStockCount: count('low_stock_count'),
    managerName: firstText(branch, 'manager_name') || null,
    businessHours: firstMaps(branch, 'business_hours').map(readHour),

    locationLabel: addressLabel ?? [cityName, districtName, areaName].filter(name => name?.trim()).join('، '),
  }
}

export const MerchantBranchModel = { fromMap: readBranch }

/** Both ends of the opening hours count. A day that closes before it opens runs into the next morning. */
export function isOpenNow(branch: MerchantBranchModel, now = serverNow()) {
  if (!branch.isActive || branch.temporarilyClosed) return false
  const minute = now.getHours() * 60 + now.getMinutes()
  const today = openingOn(branch, now.getDay())
  const yesterday = openingOn(branch, (now.getDay() + 6) % 7)
  if (yesterday && yesterday.closes < yesterday.opens && minute <= yesterday.closes) return true
  return today !== null && minute >= today.opens && (minute <= today.closes || today.closes < today.opens)
}

function openingOn({ businessHours }: MerchantBranchModel, dayOfWeek: number) {
  const day = businessHours.filter(one => one.dayOfWeek === dayOfWeek).at(-1)
  const opens = minutesOf(day?.openTime)
  const closes = minutesOf(day?.closeTime)
  return day?.isClosed || opens === null || closes === null ? null : { opens, closes }
}

function minutesOf(time: string | null | undefined) {
  const [hours = null, minutes = null, ...more] = toText(time).split(':').map(toWhole)
  return hours === null || minutes === null || more.length ? null : hours * 60 + minutes
}

/** Where the store or one of its branches lies. */
export type MerchantBranchManagementItem = ReturnType<typeof readLocation>

function readLocation(location: JsonMap) {
  return {
    id: firstText(location, 'id', 'publicId'),
    branchName: firstText(location, 'branchName', 'name') || 'فرع',
    addressLabel: cleanText(first(location, ...addressKeys)),
    cityName: firstText(location, 'cityName') || null,
    cityId: firstWhole(location, 'cityId', 'city.id'),
    districtId: firstWhole(location, 'districtId', 'district.id'),
    areaId: firstWhole(location, 'areaId', 'area.id'),
    latitude: toNumber(location.latitude),
    longitude: toNumber(location.longitude),
  }
}

export const MerchantBranchManagementItem = { fromMap: readLocation }
