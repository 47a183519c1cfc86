/*
 * Reads coupons, the list that holds them and the check of a single code from server maps into
 * typed models, and words the discount. Each model's type and its reader share one name. Listing
 * is lenient, with a default for what is absent, while the check of a code throws on a validity it
 * cannot read. Expiry is worked out on request and not stored, so it follows the time of asking.
 */
import { formatNumber } from '@/core/format/number'
import {
  first,
  firstAmount,
  firstText,
  firstWhole,
  type JsonMap,
  toDate,
  toMap,
  toMaps,
  toTruth,
  toWhole,
} from '@/core/read/read'
import { serverNow } from '@/core/time/server-now'

export interface CustomerCouponModel {
  id: string
  code: string
  title: string
  description: string
  discountType: string
  discountValue: number
  estimatedDiscount: number
  minimumOrderAmount: number
  isActive: boolean
  isApplicable: boolean
  statusLabel: string
  validityMessage: string
  expiresAt: Date | null
}

/**
 * A flag that is left out counts as true; one that is there must read as true, so an unreadable
 * value switches the coupon off.
 */
const unlessFalse = (value: unknown) => value === undefined || toTruth(value) === true

export const CustomerCouponModel = {
  fromMap(map: JsonMap): CustomerCouponModel {
    const code = firstText(map, 'code')
    const discountType = firstText(map, 'discountType') || 'FIXED'
    const discountValue = firstAmount(map, 'discountValue')
    // Needed before the model exists, hence the call with the type alone. It serves the title made
    // up for a coupon without one: PERCENT with 10 gives "خصم 10%", and a missing type counts as
    // FIXED and gets the rial sign.
    const sign = isPercent({ discountType }) ? '%' : ' ر.ي'
    return {
      id: firstText(map, 'publicId', 'id') || code,
      code,
      title: firstText(map, 'title') || `خصم ${formatNumber(discountValue)}${sign}`,
      description: firstText(map, 'description'),
      discountType,
      discountValue,
      estimatedDiscount: firstAmount(map, 'estimatedDiscount'),
      minimumOrderAmount: firstAmount(map, 'minimumOrderAmount'),
      isActive: unlessFalse(first(map, 'isActive')),
      isApplicable: unlessFalse(first(map, 'isApplicable')),
      statusLabel: firstText(map, 'statusLabel') || 'متاح',
      validityMessage: firstText(map, 'validityMessage'),
      expiresAt: toDate(first(map, 'expiresAt')),
    }
  },
}

export const isPercent = ({ discountType }: Pick<CustomerCouponModel, 'discountType'>) =>
  ['PERCENT', 'PERCENTAGE'].includes(discountType.toUpperCase())

/**
 * A percentage keeps one decimal, so 12.5 does not lose its half. The value plays no part in the
 * label for free delivery.
 */
export const discountLabel = (coupon: Pick<CustomerCouponModel, 'discountType' | 'discountValue'>) =>
  isPercent(coupon)
    ? `${formatNumber(coupon.discountValue, { decimals: 1 })}%`
    : coupon.discountType === 'FREE_DELIVERY'
      ? 'توصيل مجاني'
      : `${formatNumber(coupon.discountValue)} ر.ي`

/**
 * No date means no expiry, and at the very moment of expiry the coupon still holds. The default
 * time is taken anew on each call.
 */
export const isExpired = ({ expiresAt }: CustomerCouponModel, now = serverNow()) =>
  expiresAt !== null && expiresAt < now

export interface CustomerCouponResponse {
  coupons: readonly CustomerCouponModel[]
  stats: { available: number; expiringSoon: number; bestSavings: number }
  currency: string
}

export const CustomerCouponResponse = {
  /** What stands under "data": a map with counters, or the bare list of coupons. */
  from(data: unknown): CustomerCouponResponse {
    if (Array.isArray(data)) {
      const coupons = toMaps(data).map(CustomerCouponModel.fromMap)
      // A bare list brings no counters, so this one is counted here: of three coupons with one
      // inactive and one expired, 1 is available. Whether a coupon applies to the cart is not
      // considered. The other two counters stay 0 and are not estimated.
      const available = coupons.filter(one => one.isActive && !isExpired(one)).length
      return { coupons, stats: { available, expiringSoon: 0, bestSavings: 0 }, currency: 'YER' }
    }
    const map = toMap(data)
    // In this shape the counters are taken as sent and not checked against the coupons; a missing
    // one becomes 0.
    const stats = toMap(map.stats)
    return {
      coupons: toMaps(first(map, 'coupons', 'items', 'data')).map(CustomerCouponModel.fromMap),
      stats: {
        available: toWhole(stats.available) ?? 0,
        expiringSoon: firstWhole(stats, 'expiringSoon') ?? 0,
        bestSavings: firstWhole(stats, 'bestSavings') ?? 0,
      },
      currency: firstText(map, 'currency') || 'YER',
    }
  },
}

/** What a code is worth for the cart as it is now. */
export interface CouponValidationResult {
  valid: boolean
  code: string
  message: string
  subtotal: number
  discount: number
  total: number
  currency: string
}

export const CouponValidationResult = {
  fromMap(map: JsonMap): CouponValidationResult {
    // Only null or undefined falls back to true; an explicit false is kept. A text such as "false"
    // is not converted, since it would pass as truthy, but ends in the error below.
    const valid = first(map, 'valid', 'isValid') ?? true
    // A discount must not be promised on a guess.
    if (typeof valid !== 'boolean') throw new TypeError(`Neither valid nor invalid: ${valid}`)
    return {
      valid,
      code: firstText(map, 'code'),
      message: firstText(map, 'message') || 'تم التحقق من الكوبون',
      subtotal: firstAmount(map, 'subtotal'),
      discount: firstAmount(map, 'discount', 'discountAmount'),
      total: firstAmount(map, 'total'),
      currency: firstText(map, 'currency') || 'YER',
    }
  },
}
