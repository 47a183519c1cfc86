import { seedCoupons } from '../seed/customers/coupons'
import { invalid, refuse, textOf } from '../server/reply'
import { nextId, perWorld, type World } from '../server/world'
import { isCalledOff, type Order } from './orders/order'
import { tradeBooks } from './trade'

const statuses = ['ACTIVE', 'PAUSED', 'EXPIRED', 'DRAFT'] as const

export interface Coupon {
  id: number
  publicId: string
  code: string
  title: string
  description: string
  status: (typeof statuses)[number]
  discountType: 'PERCENT' | 'FIXED' | 'FREE_DELIVERY'
  discountValue: number
  maxDiscountAmount: number | null
  minimumOrderAmount: number
  /** Nothing: for every store. */
  organizationId: number | null
  /** The administration's word for what it covers; only kept. */
  scope: string
  stackable: boolean
  startsAt: string | null
  expiresAt: string | null
  /** How often it may be used at all, and by one person. Nothing: without limit. */
  usageLimit: number | null
  timesEach: number | null
  /** Who has used it; somebody who did so twice stands here twice. */
  usedBy: string[]
  createdAt: string
}

export const coupons = perWorld((world): Coupon[] => seedCoupons(world))

export const hasExpired = (world: World, { status, expiresAt }: Coupon) =>
  status === 'EXPIRED' || (expiresAt !== null && Date.parse(expiresAt) <= world.now().getTime())

/** Whether customers are offered it now. */
export const isRunning = (world: World, coupon: Coupon) =>
  coupon.status === 'ACTIVE' &&
  !hasExpired(world, coupon) &&
  (coupon.startsAt === null || Date.parse(coupon.startsAt) <= world.now().getTime())

export const isUsedUp = ({ usedBy, usageLimit, timesEach }: Coupon, personId: string) =>
  usedBy.length >= (usageLimit ?? Infinity) || usedBy.filter(id => id === personId).length >= (timesEach ?? Infinity)

/** An order that is called off has used no coupon, unless another one of its purchase still profits by it. */
export function giveBackCoupon(world: World, { couponCode, checkoutToken, personId }: Order) {
  const coupon = coupons(world).find(one => one.code === couponCode)
  const profits = (one: Order) => one.checkoutToken === checkoutToken && one.discount > 0 && !isCalledOff(one)
  const use = coupon && !tradeBooks(world).orders.some(profits) ? coupon.usedBy.indexOf(personId) : -1
  if (use >= 0) coupon?.usedBy.splice(use, 1)
}

const statusIn = (sent: unknown) => statuses.find(one => one === sent) ?? invalid('حالة الكوبون غير معروفة')

/** A store's coupon, or with no organisation the platform's, from the merchant's or the administration's body. */
export function createCoupon(world: World, organizationId: number | null, sent: Record<string, unknown>) {
  const code = textOf(sent.code).toUpperCase() || invalid('أدخل كود الكوبون')
  if (coupons(world).some(one => one.code === code)) refuse(409, 'COUPON_EXISTS', 'يوجد كوبون بهذا الكود')
  const kind = textOf(sent.discountType)
  const discountType = kind === 'FREE_DELIVERY' ? kind : kind.startsWith('PERCENT') ? 'PERCENT' : 'FIXED'
  const discountValue = Number(sent.discountValue)
  const isSound = discountValue > 0 && (discountType !== 'PERCENT' || discountValue <= 100)
  if (!isSound && discountType !== 'FREE_DELIVERY') invalid('قيمة الخصم غير صحيحة')
  if (Date.parse(textOf(sent.endsAt)) <= Date.parse(textOf(sent.startsAt))) invalid('نهاية الكوبون تسبق بدايته')
  const limit = (value: unknown) => (Number(value) > 0 ? Number(value) : null)
  const id = nextId(world)
  const coupon: Coupon = {
    id,
    publicId: `cpn-${id}`,
    code,
    title: textOf(sent.titleAr) || textOf(sent.description) || code,
    description: textOf(sent.description),
    status: statusIn(sent.status ?? (sent.isActive === false ? 'PAUSED' : 'ACTIVE')),
    discountType,
    discountValue,
    maxDiscountAmount: limit(sent.maxDiscountAmount),
    minimumOrderAmount: limit(sent.minOrderAmount) ?? 0,
    organizationId,
    scope: textOf(sent.scope) || 'ALL',
    stackable: sent.stackable === true,
    startsAt: textOf(sent.startsAt) || null,
    expiresAt: textOf(sent.endsAt) || null,
    usageLimit: limit(sent.usageLimit),
    timesEach: limit(sent.perUserLimit),
    usedBy: [],
    createdAt: world.now().toISOString(),
  }
  coupons(world).unshift(coupon)
  return coupon
}

export function setCouponStatus(coupon: Coupon, status: unknown) {
  coupon.status = statusIn(status)
}
