/*
 * Builds the list of five sample coupons for a world, timed from that world's clock. A small
 * helper fills in the usual values, and each entry states only where it differs. Callers reach the
 * list through the function that perWorld returns, passing their world.
 */
import { days, fromNow, perWorld } from '../server/world'

export interface Coupon {
  id: string
  code: string
  title: string
  description: string
  discountType: 'PERCENT' | 'FIXED'
  /**
   * Read it together with discountType: 10 under PERCENT is ten percent, while 3000 under FIXED is
   * an amount of money.
   */
  discountValue: number
  minimumOrderAmount: number
  /** Nothing: for every store. */
  organizationId: number | null
  expiresAt: string
  /** How often one person may use it. */
  timesEach: number
  /** Who has used it; somebody who did so twice stands here twice. */
  usedBy: string[]
}

export const coupons = perWorld(world => {
  // The caller's fields are spread last, so they win over the defaults, even when the value given
  // is 0 as in FIRST500. The types force a code, a title and a value.
  const coupon = (id: number, own: Partial<Coupon> & Pick<Coupon, 'code' | 'title' | 'discountValue'>): Coupon => ({
    id: `cpn-${id}`,
    description: '',
    discountType: 'FIXED',
    minimumOrderAmount: 0,
    organizationId: null,
    expiresAt: fromNow(world, days(25)),
    timesEach: 1,
    usedBy: [],
    ...own,
  })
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
  ]
})
