import { formatMoney } from '@/core/format/number'
import {
  first,
  firstCode,
  firstText,
  firstWhole,
  type JsonMap,
  toNumber,
  toText,
  toTruth,
  toWhole,
} from '@/core/read/read'
import { lookUp } from '@/core/texts/labels'

const minutesADay = 1440

export const coverageReasons: Record<string, string> = {
  AREA_RULE: 'متاح ضمن المنطقة المحددة',
  DISTRICT_RULE: 'متاح ضمن المديرية المحددة',
  GOVERNORATE_RULE: 'متاح ضمن المحافظة',
  PLATFORM_DEFAULT_RULE: 'متاح وفق نطاق التوصيل العام',
  EXPLICITLY_UNSERVICEABLE: 'هذه المنطقة مستبعدة من التوصيل حاليًا',
  NO_SERVICE_RULE: 'لا توجد خدمة توصيل مفعلة لهذه المنطقة',
  LEGACY_RECHECK_REQUIRED: 'يحتاج العنوان إلى إعادة التحقق من التغطية',
}

/** Whether the platform delivers to a place, by which rule, for how much and how fast. */
export type DeliveryCoverageModel = ReturnType<typeof DeliveryCoverageModel.fromApi>

export const DeliveryCoverageModel = {
  fromApi(map: JsonMap) {
    const told = first(
      map,
      'available',
      'isDeliveryAvailable',
      'is_delivery_available',
      'isServiceable',
      'is_serviceable',
    )
    const toldStatus = firstCode(map, 'status', 'deliveryCoverageStatus')
    const feeAmount = toNumber(first(map, 'feeAmount', 'deliveryFee', 'deliveryFeeAmount'))
    const available =
      told === undefined
        ? ['AVAILABLE', 'SERVICEABLE'].includes(toldStatus) || feeAmount !== null
        : toTruth(told) === true
    const status = toldStatus || 'NEEDS_REVIEW'
    const reason = firstText(map, 'reasonCode', 'deliveryCoverageReason')
    const reasonCode = reason || (available ? 'GOVERNORATE_RULE' : 'NOT_CHECKED')
    const currency = firstText(map, 'currency') || 'YER'
    const bounds = (unit: 'minutes' | 'days') =>
      ['Min', 'Max'].map(bound => {
        const camel = `estimated${bound}${unit === 'days' ? 'Days' : 'Minutes'}`
        return toWhole(first(map, camel, `estimated_${bound.toLowerCase()}_${unit}`))
      })
    const inMinutes = bounds('minutes')
    const isInMinutes = inMinutes.some(bound => bound !== null)
    const estimate = isInMinutes ? inMinutes : bounds('days').map(days => days && days * minutesADay)
    return {
      available,
      /** The server said no, which is more than not having been asked. */
      refused: told !== undefined && !available && !['NOT_CHECKED', 'LEGACY_RECHECK_REQUIRED'].includes(reason),
      status: available && status === 'NEEDS_REVIEW' ? 'AVAILABLE' : status,
      reasonCode,
      ruleId: firstWhole(map, 'ruleId', 'id'),
      feeAmount,
      currency,
      minOrderAmount: toNumber(first(map, 'minOrderAmount')),
      estimatedMinMinutes: estimate[0] ?? null,
      estimatedMaxMinutes: estimate[1] ?? null,
      reasonLabel: lookUp(coverageReasons, reasonCode) ?? (available ? 'التوصيل متاح' : 'التوصيل غير متاح'),
      feeLabel: available && feeAmount !== null ? formatMoney(feeAmount, currency, { decimals: 2 }) : '',
      estimateLabel: estimateLabel(estimate),
    }
  },
}

/** "30–45 دقيقة", "1–3 يوم", or one bound alone. */
function estimateLabel(bounds: (number | null)[]) {
  const known = bounds.filter(bound => bound !== null)
  if (!known.length) return ''
  const inDays = known.every(bound => bound % minutesADay === 0) && known.some(Boolean)
  const figures = known.map(bound => toText(inDays ? bound / minutesADay : bound))
  return `${figures.join('–')} ${inDays ? 'يوم' : 'دقيقة'}${known.length === 1 ? ' تقريبًا' : ''}`
}

/**
 * What the rules of a city say about one of its districts, or about the city when none is chosen. The narrower rule
 * holds; of several equally narrow ones (for single quarters, say) one that serves.
 */
export function coverageFromRules(
  { fees, zones }: { fees: readonly JsonMap[]; zones: readonly JsonMap[] },
  cityId: number,
  districtId: number | null,
) {
  const isOfCity = (rule: JsonMap) => firstText(rule, 'cityId') === String(cityId)
  const cityRule = fees.find(isOfCity)
  const city = cityRule && DeliveryCoverageModel.fromApi(cityRule)
  if (city && !city.available) return city

  const wanted = districtId === null ? '' : String(districtId)
  const districtOf = (zone: JsonMap) => firstText(zone, 'districtId')
  const applying = zones.filter(
    zone =>
      isOfCity(zone) &&
      toTruth(first(zone, 'isActive') ?? true) === true &&
      (!wanted || !districtOf(zone) || districtOf(zone) === wanted),
  )
  const narrow = applying.filter(zone => districtOf(zone) === wanted)
  const candidates = narrow.length ? narrow : applying
  const serves = (zone: JsonMap) => toTruth(first(zone, 'isServiceable')) !== false
  const zone = candidates.find(serves) ?? candidates[0]
  if (zone) {
    const verdict = serves(zone)
      ? { available: true, status: 'AVAILABLE', reasonCode: wanted ? 'DISTRICT_RULE' : 'GOVERNORATE_RULE' }
      : { available: false, status: 'UNAVAILABLE', reasonCode: 'EXPLICITLY_UNSERVICEABLE' }
    return DeliveryCoverageModel.fromApi({ ...zone, ...verdict })
  }
  const nothing = { available: false, status: 'UNAVAILABLE', reasonCode: 'NO_SERVICE_RULE' }
  return city ?? DeliveryCoverageModel.fromApi(nothing)
}
