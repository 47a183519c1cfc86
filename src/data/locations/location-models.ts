import { formatMoney } from '@/core/format/number'
import { first, firstText, firstWhole, type JsonMap, toNumber, toTruth, toWhole } from '@/core/read/read'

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
    return new LocationItem(idOf(item), firstText(item, 'nameAr', 'name'))
  }
}

/** An entry of another reference list, such as a make or model of vehicles. */
export class LookupItem {
  constructor(
    readonly id: number,
    readonly name: string,
  ) {}

  static fromJson(item: JsonMap) {
    return new LookupItem(idOf(item), firstText(item, 'name_ar', 'trim_name', 'label'))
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
    return new DeliveryServiceAreaModel(
      toWhole(area.id) ?? 0,
      firstText(area, 'city_name'),
      firstText(area, 'district_name'),
      firstText(area, 'area_name'),
      toNumber(first(area, 'fee_amount')) ?? 0,
      firstText(area, 'currency') || 'YER',
      toTruth(first(area, 'is_serviceable')) ?? false,
      firstWhole(area, 'estimated_min_minutes'),
      firstWhole(area, 'estimated_max_minutes'),
    )
  }

  get feeLabel() {
    return this.isServiceable ? formatMoney(this.feeAmount, this.currency, { decimals: 2 }) : 'غير مخدوم'
  }

  get scopeLabel() {
    return [this.cityName, this.districtName, this.areaName].filter(Boolean).join(' - ') || 'النطاق العام'
  }
}
