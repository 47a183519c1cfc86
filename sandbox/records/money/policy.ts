import { findOrganization } from '../../seed/providers/organizations'
import { invalid, isRecord } from '../../server/reply'
import { perWorld, type World } from '../../server/world'
import type { Coupon } from '../coupons'

/** Of these the sandbox acts on the rates, the payout limits, `settlementApprovalRequired` and `discountFunding`; the rest is only kept. */
export const paymentPolicy = perWorld(() => ({
  commissionRates: { MERCHANT: 10, WORKSHOP: 7, WAREHOUSE: 5, SERVICE_ORDER: 7 } as Record<string, number>,
  /** By an organisation's id or public id. */
  organizationRates: { '14': 8 } as Record<string, number>,
  deliveryPlatformSharePercent: 0,
  merchantHoldHours: 48,
  minPayoutAmount: 50_000,
  /** 0: no limit. */
  maxPayoutAmount: 0,
  autoReleasePendingBalances: true,
  autoCreateSettlements: false,
  settlementApprovalRequired: true,
  settlementMode: 'MANUAL',
  payoutSchedule: 'MANUAL',
  discountFunding: 'PLATFORM',
  promotionFunding: 'PLATFORM',
  currency: 'YER',
}))

/** New rates hold for orders placed from now on. */
export function changePaymentPolicy(world: World, sent: Record<string, unknown>) {
  const policy = { ...paymentPolicy(world), ...sent }
  const rates = [policy.commissionRates, policy.organizationRates].flatMap(one =>
    isRecord(one) ? Object.values(one) : [Number.NaN],
  )
  if (![...rates, policy.deliveryPlatformSharePercent].every(one => typeof one === 'number' && one >= 0 && one <= 100))
    invalid('النسبة يجب أن تكون بين 0 و100')
  return Object.assign(paymentPolicy(world), policy)
}

/** What the platform pays of a discount. A store bears its own coupons alone. */
export function platformShareOf(world: World, discount: number, coupon: Pick<Coupon, 'organizationId'> | null) {
  if (!coupon || coupon.organizationId !== null) return 0
  const { discountFunding } = paymentPolicy(world)
  return Math.round(discount * (discountFunding === 'PLATFORM' ? 1 : discountFunding === 'SHARED' ? 0.5 : 0))
}

export function commissionRateOf(world: World, organizationId: number) {
  const { organizationRates, commissionRates } = paymentPolicy(world)
  const { publicId = '', type = '' } = findOrganization(world, organizationId) ?? {}
  return organizationRates[organizationId] ?? organizationRates[publicId] ?? commissionRates[type] ?? 0
}
