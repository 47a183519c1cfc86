import { formatMoney } from '@/core/format/number'
import { givenWhole } from '@/core/read/given'
import { first, type JsonMap, toNumber, toText, toTruth, toWhole } from '@/core/read/read'

/** Places are referred to by number; an entry without one cannot be chosen, and the list it stands in is broken. */
function idOf({ id }: JsonMap) {
  if (typeof id !== 'number' || !Number.isInteger(id)) throw new TypeError(`Not a whole number: ${id}`)
  return id
}

/** A governorate, city, district or area. */
export class LocationItem {
  constructor(
    readonly id: number,
    readonly name: string,
  ) {}

  static fromJson(item: JsonMap) {
    return new LocationItem(idOf(item), toText(first(item, 'nameAr', 'name')))
  }
}

/** An entry of another reference list, such as a make or model of vehicles. */
export class LookupItem {
  constructor(
    readonly id: number,
    readonly name: string,
  ) {}

  static fromJson(item: JsonMap) {
    return new LookupItem(idOf(item), toText(first(item, 'name_ar', 'trim_name', 'label')))
  }
}

/** A zone in which the platform delivers, or says that it doesn't. */
export class DeliveryServiceAreaModel {
  constructor(
    readonly id: number,
    readonly cityName: string,
    readonly districtName: string,
    readonly areaName: string,
    readonly feeAmount: number,
    readonly currency: string,
    readonly isServiceable: boolean,
    readonly estimatedMinMinutes: number | null,
    readonly estimatedMaxMinutes: number | null,
  ) {}

  static fromApi(area: JsonMap) {
    const text = (...keys: string[]) => toText(first(area, ...keys)).trim()
    return new DeliveryServiceAreaModel(
      toWhole(area.id) ?? 0,
      text('city_name', 'cityName'),
      text('district_name', 'districtName'),
      text('area_name', 'areaName'),
      toNumber(first(area, 'fee_amount')) ?? 0,
      text('currency') || 'YER',
      toTruth(first(area, 'is_serviceable')) ?? false,
      givenWhole(area, 'estimated_min_minutes'),
      givenWhole(area, 'estimated_max_minutes'),
    )
  }

  get feeLabel() {
    return this.isServiceable ? formatMoney(this.feeAmount, this.currency, { decimals: 2 }) : 'غير مخدوم'
  }

  get scopeLabel() {
    return [this.cityName, this.districtName, this.areaName].filter(Boolean).join(' - ') || 'النطاق العام'
  }
}
