/*
 * Turns coupon records into typed values and those values into display text. `AdminCoupon.fromMap`
 * reads a record, and `discountText` and `usageText` format the result, with amounts in Yemeni
 * rials. The label tables pair the codes with their Arabic names, while `NewCoupon` describes the
 * values for a coupon yet to be created.
 */
import { formatMoney, formatNumber } from '@/core/format/number'
import { firstAmount, firstCode, firstNumber, firstText, firstWhole, type JsonMap } from '@/core/read/read'

/** A coupon as the administration sees it. */
export type AdminCoupon = ReturnType<typeof AdminCoupon.fromMap>

/**
 * Shares its name with the type above, which is derived from `fromMap`, so a field added here
 * appears in the type as well. The counts are rounded to whole numbers, and a missing per-user
 * limit reads as 1.
 */
export const AdminCoupon = {
  fromMap: (map: JsonMap) => ({
    /** Without one its status cannot be changed. */
    id: firstWhole(map, 'id'),
    code: firstText(map, 'code'),
    titleAr: firstText(map, 'titleAr'),
    titleEn: firstText(map, 'titleEn'),
    description: firstText(map, 'description'),
    status: firstCode(map, 'status'),
    discountType: firstCode(map, 'discountType'),
    discountValue: firstAmount(map, 'discountValue'),
    scope: firstCode(map, 'scope'),
    minOrderAmount: firstAmount(map, 'minOrderAmount'),
    maxDiscountAmount: firstAmount(map, 'maxDiscountAmount'),
    usedCount: Math.round(firstAmount(map, 'usedCount')),
    /** 0: without limit. */
    usageLimit: Math.round(firstAmount(map, 'usageLimit')),
    perUserLimit: firstNumber(map, 'perUserLimit') ?? 1,
    startsAt: firstText(map, 'startsAt'),
    endsAt: firstText(map, 'endsAt'),
  }),
}

export interface NewCoupon {
  code: string
  titleAr: string
  discountType: string
  discountValue: number
  scope: string
  status: string
  stackable: boolean
  description?: string
  maxDiscountAmount?: number
  minOrderAmount?: number
  usageLimit?: number
  perUserLimit?: number
  startsAt?: string
  endsAt?: string
}

/**
 * Keys are the codes and values the labels shown. `fromMap` does not check a status against these
 * keys, so a lookup can miss.
 */
export const couponStatuses = { ACTIVE: 'نشط', DRAFT: 'مسودة', PAUSED: 'متوقف', EXPIRED: 'منتهي' }
export type CouponStatus = keyof typeof couponStatuses
export const couponTypes = { PERCENTAGE: 'نسبة مئوية', FIXED_AMOUNT: 'مبلغ ثابت', FREE_DELIVERY: 'توصيل مجاني' }
export const couponScopes = { ALL: 'الكل', MARKETPLACE: 'المتاجر', WORKSHOP: 'الورش' }

/**
 * An amount of 0 shows as a dash, not as zero money.
 */
export const moneyText = (amount: number) => (amount ? formatMoney(amount, 'YER', { decimals: 2 }) : '—')

/**
 * Only the two named types are special; a type outside the table falls through to a money amount.
 */
export function discountText({ discountType, discountValue }: AdminCoupon) {
  if (discountType === 'FREE_DELIVERY') return couponTypes.FREE_DELIVERY
  if (discountType === 'PERCENTAGE') return `${formatNumber(discountValue, { decimals: 1 })}%`
  return formatMoney(discountValue, 'YER', { decimals: 2 })
}

/**
 * A limit of 0 reads as unlimited, so the text always has two parts, as in "3 / 10".
 */
export const usageText = ({ usedCount, usageLimit }: AdminCoupon) =>
  `${usedCount} / ${usageLimit > 0 ? usageLimit : 'غير محدود'}`
