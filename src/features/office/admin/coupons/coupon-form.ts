import { parseTypedNumber } from '@/core/format/number'
import type { NewCoupon } from '@/data/admin/coupons/admin-coupon'
import { number, optional, required } from '@/ui/fields/checks'

export const blankCoupon = {
  code: '',
  titleAr: '',
  description: '',
  discountType: 'PERCENTAGE',
  scope: 'ALL',
  status: 'ACTIVE',
  stackable: false,
  discountValue: '10',
  minOrderAmount: '',
  maxDiscountAmount: '',
  usageLimit: '',
  perUserLimit: '1',
  startsAt: '',
  endsAt: '',
}
type CouponForm = typeof blankCoupon

const named = required('اكتب كود الكوبون والعنوان أولاً')
const amount = optional(number({ min: 0 }))
const percent = optional(number({ min: 0, max: 100 }))
// A ceiling or a limit of 0 would be taken for none.
const ceiling = optional(number({ above: 0 }))
const limit = optional(number({ whole: true, above: 0 }))

/** A number that cannot be read stops the save: left out, it would make a coupon without limit. */
export const couponChecks = {
  code: named,
  titleAr: named,
  discountValue: (typed: string, form: CouponForm) =>
    form.discountType !== 'FREE_DELIVERY' && (form.discountType === 'PERCENTAGE' ? percent : amount)(typed, form),
  minOrderAmount: amount,
  maxDiscountAmount: ceiling,
  usageLimit: limit,
  perUserLimit: limit,
}

export function couponOf(form: CouponForm): NewCoupon {
  const read = (typed: string) => parseTypedNumber(typed) ?? undefined
  return {
    ...form,
    titleAr: form.titleAr.trim(),
    description: form.description.trim(),
    discountValue: form.discountType === 'FREE_DELIVERY' ? 0 : (read(form.discountValue) ?? 0),
    minOrderAmount: read(form.minOrderAmount),
    maxDiscountAmount: read(form.maxDiscountAmount),
    usageLimit: read(form.usageLimit),
    perUserLimit: read(form.perUserLimit),
  }
}
