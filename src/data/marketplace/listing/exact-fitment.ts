import type { JsonMap } from '@/core/read/read'
import type { VehicleModel } from '@/data/vehicles/vehicle-models'
import { type MarketCar, readMarketCar } from '../market-context'
import {
  compatibilityLabel,
  type ListingCompatibilityResult,
  type ListingVehicleCompatibility,
  plainCode,
} from './fitment'
import type { ListingDetail } from './listing-detail'

// A closer look than the general verdict takes: cars without numbers are told apart by their names, and years by what
// the row's text says of them.

type Comparison = 'match' | 'otherCar' | 'otherYears' | 'otherDetails' | 'missingDetails'

/** Make and model are known, by number or by name, and the year is. */
const canBeCompared = ({ makeId, modelId, makeName, modelName, year }: MarketCar) =>
  year !== null && ((makeId !== null && modelId !== null) || Boolean(plainName(makeName) && plainName(modelName)))

/** Whether one of the registered rows is for this very car. */
export function fitsExactly(
  { compatibilities }: Pick<ListingDetail, 'compatibilities'>,
  vehicle: VehicleModel | JsonMap,
) {
  const car = readMarketCar(vehicle)
  return canBeCompared(car) && compatibilities.some(row => compareWithRow(row, car) === 'match')
}

function compareWithRow(row: ListingVehicleCompatibility, car: MarketCar): Comparison {
  const label = compatibilityLabel(row)
  const isSame = (rowId: number | null, carId: number | null, rowName: string, carName: string) => {
    if (rowId !== null && carId !== null) return rowId === carId
    const own = plainName(carName)
    return rowName ? own === plainName(rowName) : Boolean(own) && plainName(label).includes(own)
  }
  if (!isSame(row.makeId, car.makeId, row.makeName, car.makeName)) return 'otherCar'
  if (!isSame(row.modelId, car.modelId, row.modelName, car.modelName)) return 'otherCar'

  const year = car.year ?? 0
  const [from, to] = (row.yearFrom ?? row.yearTo) ? [row.yearFrom, row.yearTo] : yearsIn(label)
  if ((from ?? year) > year || (to ?? year) < year) return 'otherYears'

  if (row.variantId !== null && row.variantId !== car.variantId)
    return car.variantId === null ? 'missingDetails' : 'otherDetails'
  const [wanted, own] = [plainCode(row.engineCode), plainCode(car.engineCode)]
  if (!wanted || wanted === own) return 'match'
  return own ? 'otherDetails' : 'missingDetails'
}

/** The years that a text names: "2010 - 2015", or 2012 alone, which is then the only one. */
function yearsIn(label: string): (number | null)[] {
  const years = (label.match(/(19|20|21)\d\d/g) ?? []).slice(0, 2).map(Number)
  return years.length ? [Math.min(...years), Math.max(...years)] : [null, null]
}

/** For comparing names of cars: without hamzas, case, spaces and punctuation. */
const plainName = (name: string) =>
  name
    .toLowerCase()
    .replace(/[أإآ]/g, 'ا')
    .replaceAll('ة', 'ه')
    .replaceAll('ى', 'ي')
    .replace(/[\s•·|/\\_,.\-–—]+/g, '')

/**
 * The verdict that the listing's page shows and acts on: the general one, checked against the registered cars, because
 * the server may have judged an earlier car or known less of this one.
 */
export function resolveVehicleCompatibility(
  base: ListingCompatibilityResult,
  { compatibilities, isUniversal }: Pick<ListingDetail, 'compatibilities' | 'isUniversal'>,
  vehicle: VehicleModel | JsonMap | null,
): ListingCompatibilityResult {
  if (!vehicle || !compatibilities.length || isUniversal) return base
  const car = readMarketCar(vehicle)
  if (!canBeCompared(car)) return incompleteVehicle
  const found = new Set(compatibilities.map(row => compareWithRow(row, car)))
  if (found.has('match')) {
    if (base.status === 'notCompatible') return base
    return base.status === 'needsVerification' ? { ...base, ...confirmDetails } : match
  }
  if (found.has('missingDetails')) return detailsNeeded
  if (found.has('otherYears') && !found.has('otherDetails')) {
    const message = `سنة سيارتك (${car.year}) خارج نطاق السنوات المحدد لهذه القطعة.`
    return { ...noMatch, message }
  }
  return noMatch
}

const match: ListingCompatibilityResult = {
  status: 'compatible',
  title: 'متوافقة مع سيارتك',
  message: 'تطابق الشركة والموديل وسنة السيارة مع بيانات التوافق المحددة لهذه القطعة.',
  canOrder: true,
  requiresSellerConfirmation: false,
}

const confirmDetails = {
  message: 'تطابق الشركة والموديل والسنة، لكن يلزم تأكيد الفئة أو المحرك قبل الطلب.',
  requiresSellerConfirmation: true,
}

const detailsNeeded: ListingCompatibilityResult = {
  status: 'needsVerification',
  title: 'تحتاج تحققًا إضافيًا',
  message: 'الشركة والموديل والسنة متطابقة، لكن بيانات الفئة أو المحرك مطلوبة لتأكيد التوافق.',
  canOrder: true,
  requiresSellerConfirmation: true,
}

const noMatch: ListingCompatibilityResult = {
  status: 'notCompatible',
  title: 'غير متوافقة مع سيارتك',
  message: 'الشركة أو الموديل المحدد للقطعة لا يطابق السيارة المختارة.',
  canOrder: false,
  requiresSellerConfirmation: false,
}

const incompleteVehicle: ListingCompatibilityResult = {
  status: 'insufficientInformation',
  title: 'تعذر التحقق من التوافق',
  message: 'أكمل الشركة والموديل وسنة السيارة حتى يمكن التحقق من توافق القطعة بدقة.',
  canOrder: false,
  requiresSellerConfirmation: true,
}
