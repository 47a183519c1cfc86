import { camelKeys, type JsonMap, toCode, toTrimmed, toWhole } from '@/core/read/read'
import type { VehicleModel } from '@/data/vehicles/vehicle-models'
import { isKnownCar, type MarketCar, readMarketCar } from '../market-context'
import type { ListingDetail } from './listing-detail'

/** Cars that a part is registered for. What a row leaves open fits any car. */
export interface ListingVehicleCompatibility extends Omit<MarketCar, 'year'> {
  yearFrom: number | null
  yearTo: number | null
  notes: string
}

export const ListingVehicleCompatibility = {
  fromMap(sent: JsonMap): ListingVehicleCompatibility {
    const row = camelKeys(sent)
    const nameOf = (part: unknown) => toTrimmed(camelKeys(part).nameAr) || toTrimmed(camelKeys(part).name)
    const { year, ...car } = readMarketCar(row)
    return {
      ...car,
      makeName: nameOf(row.make) || car.makeName,
      modelName: nameOf(row.model) || car.modelName,
      variantName: nameOf(row.variant) || car.variantName,
      yearFrom: toWhole(row.yearFrom),
      yearTo: toWhole(row.yearTo),
      notes: toTrimmed(row.notes),
    }
  },
}

/** "تويوتا • كورولا • 2012 - 2018 • محرك 2ZR" */
export function compatibilityLabel(row: ListingVehicleCompatibility) {
  const { yearFrom, yearTo, engineCode } = row
  const years = (yearFrom ?? yearTo) !== null && `${yearFrom ?? '...'} - ${yearTo ?? '...'}`
  const engine = engineCode && `محرك ${engineCode}`
  const names = [row.makeName, row.modelName, row.variantName, years, engine, row.transmissionType, row.fuelType]
  return names.filter(Boolean).join(' • ') || row.notes || 'توافق مسجل في بيانات المنتج.'
}

export type ListingCompatibilityStatus =
  'compatible' | 'notCompatible' | 'needsVerification' | 'insufficientInformation'

/** Whether a part fits the customer's car, and whether it may be ordered on that ground. */
export interface ListingCompatibilityResult {
  status: ListingCompatibilityStatus
  title: string
  message: string
  canOrder: boolean
  requiresSellerConfirmation: boolean
}

const statuses: Record<string, ListingCompatibilityStatus> = {
  COMPATIBLE: 'compatible',
  EXACT: 'compatible',
  UNIVERSAL: 'compatible',
  NOT_COMPATIBLE: 'notCompatible',
  NEEDS_VERIFICATION: 'needsVerification',
  UNCERTAIN: 'needsVerification',
}

export const ListingCompatibilityResult = {
  fromBackend(sent: JsonMap): ListingCompatibilityResult {
    const { status, title, message, description, canOrder, requiresSellerConfirmation } = camelKeys(sent)
    return {
      status: statuses[toCode(status)] ?? 'insufficientInformation',
      title: toTrimmed(title) || 'لا توجد معلومات كافية',
      message:
        toTrimmed(message) || toTrimmed(description) || toTrimmed(title) || 'أكمل بيانات السيارة أو اسأل البائع.',
      canOrder: canOrder === true,
      requiresSellerConfirmation: requiresSellerConfirmation === true,
    }
  },
}

const verdict = (
  status: ListingCompatibilityStatus,
  title: string,
  message: string,
  { canOrder = false, requiresSellerConfirmation = false } = {},
): ListingCompatibilityResult => ({ status, title, message, canOrder, requiresSellerConfirmation })

const unknown = (message: string) => verdict('insufficientInformation', 'لا توجد معلومات كافية', message)
const fitting = (message: string) => verdict('compatible', 'متوافقة مع سيارتك', message, { canOrder: true })

type Detail = Pick<ListingDetail, 'compatibilityResult' | 'isUniversal' | 'compatibilities'>

/** The server's own verdict where the listing carries one, else what its registered cars say. */
export function compatibilityFor(detail: Detail, vehicle: VehicleModel | JsonMap | null): ListingCompatibilityResult {
  const { compatibilityResult, isUniversal, compatibilities } = detail
  if (compatibilityResult) return compatibilityResult
  if (isUniversal) return fitting('هذه القطعة مسجلة كقطعة عامة ولا تتطلب فئة محددة.')
  const car = vehicle && readMarketCar(vehicle)
  if (!car || !isKnownCar(car)) return unknown('اختر مركبة مكتملة العلامة والموديل وسنة الصنع لفحص التوافق.')
  if (!compatibilities.length) return unknown('لم يسجل الكتالوج بيانات توافق لهذه القطعة بعد.')

  let closest: string[] | undefined
  for (const row of compatibilities) {
    const missing = missingDetails(row, car)
    if (missing?.length === 0) return fitting(compatibilityLabel(row))
    if (missing && !(closest && closest.length <= missing.length)) closest = missing
  }
  if (!closest) return verdict('notCompatible', 'غير متوافقة', 'لا توجد قاعدة توافق تطابق بيانات السيارة المختارة.')
  return verdict(
    'needsVerification',
    'تحتاج تحقق',
    `تطابق البيانات الأساسية، لكن يلزم استكمال ${closest.join('، ')} أو التأكد من البائع.`,
    { canOrder: true, requiresSellerConfirmation: true },
  )
}

/** What must still be known of the car before the row can be trusted; nothing at all when it is for another car. */
function missingDetails(row: ListingVehicleCompatibility, car: MarketCar): string[] | null {
  const year = car.year ?? 0
  if ((row.makeId ?? car.makeId) !== car.makeId || (row.modelId ?? car.modelId) !== car.modelId) return null
  if ((row.yearFrom ?? year) > year || (row.yearTo ?? year) < year) return null
  const details = [
    ['الفئة', String(row.variantId ?? ''), String(car.variantId ?? '')],
    ['رمز المحرك', plainCode(row.engineCode), plainCode(car.engineCode)],
    ['ناقل الحركة', plainCode(row.transmissionType), plainCode(car.transmissionType)],
    ['نوع الوقود', plainCode(row.fuelType), plainCode(car.fuelType)],
  ] as const
  if (details.some(([, wanted, own]) => wanted && own && wanted !== own)) return null
  return details.filter(([, wanted, own]) => wanted && !own).map(([name]) => name)
}

/** Engine codes and the like are written with and without spaces and dashes. */
export const plainCode = (code: string) => code.toUpperCase().replace(/[\s._/-]+/g, '')
