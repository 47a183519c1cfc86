/*
 * Builds the seven starting coupons in the fuller shape that the coupon records use, with status,
 * limits and scope. Every call makes a new array with new objects, so keeping the result is up to
 * the caller.
 */
import type { Coupon } from '../../records/coupons'
import { days, fromNow, type World } from '../../server/world'

export function seedCoupons(world: World) {
  // Defaults come first and the entry's own fields override them. Higher numbers are older: coupon
  // 1 was created 41 days ago and coupon 7 47 days ago.
  const coupon = (id: number, own: Partial<Coupon> & Pick<Coupon, 'code' | 'title' | 'discountValue'>): Coupon => ({
    id,
    publicId: `cpn-${id}`,
    status: 'ACTIVE',
    description: '',
    discountType: 'FIXED',
    minimumOrderAmount: 0,
    organizationId: null,
    expiresAt: fromNow(world, days(25)),
    timesEach: 1,
    usedBy: [],
    usageLimit: null,
    maxDiscountAmount: null,
    scope: 'ALL',
    stackable: false,
    startsAt: null,
    createdAt: fromNow(world, -days(40 + id)),
    ...own,
  })
  // Status is stored and not worked out from the dates. RAMADAN was created 44 days ago and ran
  // out 30 days ago, yet keeps the default ACTIVE, so status alone does not tell whether a coupon
  // has expired.
  return [
    coupon(1, {
      code: 'WELCOME10',
      title: 'خصم 10% على طلبك',
      description: 'هدية الترحيب من برنتوفا، على كل المتاجر.',
      discountType: 'PERCENT',
      discountValue: 10,
    }),
    coupon(2, {
      code: 'SAVE3000',
      title: 'خصم 3000 ر.ي',
      description: 'على الطلبات الكبيرة.',
      discountValue: 3000,
      minimumOrderAmount: 60_000,
      expiresAt: fromNow(world, days(4)),
    }),
    coupon(3, {
      code: 'NOOR7',
      title: 'خصم 7.5% من متجر النور',
      description: 'على قطع متجر النور لقطع الغيار فقط.',
      discountType: 'PERCENT',
      discountValue: 7.5,
      organizationId: 11,
      timesEach: 5,
    }),
    coupon(4, { code: 'RAMADAN', title: 'خصم رمضان', discountValue: 2000, expiresAt: fromNow(world, -days(30)) }),
    coupon(5, { code: 'FIRST500', title: 'خصم أول طلب', discountValue: 500, timesEach: 0 }),
    coupon(6, { code: 'NOOR1000', title: 'خصم الفرامل', discountValue: 1000, organizationId: 11, status: 'PAUSED' }),
    coupon(7, { code: 'EID2500', title: 'خصم العيد', discountValue: 2500, usageLimit: 200, status: 'DRAFT' }),
  ]
}
