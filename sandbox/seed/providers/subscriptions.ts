import { days, fromNow, perWorld } from '../../server/world'
import { organizations } from './organizations'
import { seedPaper } from './papers'
import { planFeatures } from './plan-features'

export interface Plan {
  id: string
  numeric_id: number
  code: string
  name_ar: string
  target_type: string
  billing_period: string
  price_amount: number
  currency: string
  duration_days: number
  feature_codes: string[]
  limits: Record<string, unknown>
  status: string
}

export interface Subscription {
  id: string
  organizationId: number
  planCode: string
  /** What was paid, once the plan has been edited; until then the plan's price. */
  amount?: number
  status: 'ACTIVE' | 'PENDING_REVIEW' | 'REJECTED' | 'EXPIRED' | 'CANCELLED'
  requestType: 'NEW' | 'UPGRADE'
  initialSignup: boolean
  /** Its payment was never in doubt. */
  refusedWithAccount?: boolean
  reviewNote: string
  startsAt: string | null
  endsAt: string | null
  createdAt: string
  senderName: string
  senderPhone: string
  proofReference: string
  proofFileId: string
}

const tiers = [
  { code: 'BASIC', name: 'الأساسية', MERCHANT: 6000, WORKSHOP: 5000, limits: [100, 1, 2] },
  { code: 'ADVANCED', name: 'المتقدمة', MERCHANT: 14000, WORKSHOP: 11000, limits: [1000, 4, 10] },
  { code: 'PRO', name: 'الاحترافية', MERCHANT: 26000, WORKSHOP: 20000, limits: [100000, 50, 200] },
] as const

const periods = [
  { code: 'MONTHLY', name: 'شهرية', months: 1, days: 30 },
  { code: 'YEARLY', name: 'سنوية', months: 10, days: 365 },
] as const

export const plans = perWorld(() => {
  const all: Plan[] = []
  for (const target of ['MERCHANT', 'WORKSHOP'] as const)
    for (const tier of tiers)
      for (const period of periods)
        all.push({
          id: String(all.length + 1),
          numeric_id: all.length + 1,
          code: `${target}_${tier.code}_${period.code}`,
          name_ar: `الباقة ${tier.name} ال${period.name}`,
          target_type: target,
          billing_period: period.code,
          price_amount: tier[target] * period.months,
          currency: 'YER',
          duration_days: period.days,
          feature_codes: planFeatures
            .filter(one => one.target_types.includes(target) && one.default_enabled_for.includes(tier.code))
            .map(one => one.code),
          limits: { products: tier.limits[0], branches: tier.limits[1], employees: tier.limits[2] },
          status: 'ACTIVE',
        })
  return all
})

// Organisation, plan, days until it ends; a negative number is a plan that has run out.
const running: [number, string, number][] = [
  [11, 'MERCHANT_PRO_YEARLY', 210],
  [12, 'MERCHANT_BASIC_MONTHLY', 6],
  [13, 'MERCHANT_ADVANCED_MONTHLY', 19],
  [14, 'MERCHANT_ADVANCED_YEARLY', 120],
  [21, 'WORKSHOP_PRO_YEARLY', 95],
  [22, 'WORKSHOP_BASIC_MONTHLY', -12],
  [23, 'WORKSHOP_ADVANCED_MONTHLY', 23],
]

export const subscriptions = perWorld(world => {
  const receiptOf = (organizationId: number, id = `sub-${organizationId}`) => {
    const organization = organizations(world).find(one => one.id === organizationId)
    return seedPaper(world, {
      id: `F-${id}`,
      ownerId: organization?.members[0]?.personId ?? '',
      organizationId,
      purpose: 'SUBSCRIPTION_PROOF',
      title: 'سند تحويل',
      lines: [`من ${organization?.name}`, 'إلى منصة برنتوفا', `رقم الحوالة ${organizationId}7043`],
    }).id
  }
  const subscribe = (organizationId: number, planCode: string, own: Partial<Subscription>): Subscription => ({
    id: `sub-${organizationId}`,
    organizationId,
    planCode,
    status: 'PENDING_REVIEW',
    requestType: 'NEW',
    initialSignup: false,
    reviewNote: '',
    startsAt: null,
    endsAt: null,
    createdAt: fromNow(world, -days(2)),
    senderName: '',
    senderPhone: organizations(world).find(one => one.id === organizationId)?.phone ?? '',
    proofReference: `TR-${organizationId}7043`,
    proofFileId: receiptOf(organizationId, own.id),
    ...own,
  })
  return [
    ...running.map(([organizationId, planCode, left]) => {
      const length = planCode.endsWith('YEARLY') ? 365 : 30
      const startsAt = fromNow(world, days(left - length))
      return subscribe(organizationId, planCode, {
        status: left > 0 ? 'ACTIVE' : 'EXPIRED',
        startsAt,
        createdAt: startsAt,
        endsAt: fromNow(world, days(left)),
      })
    }),
    subscribe(12, 'MERCHANT_ADVANCED_MONTHLY', {
      id: 'sub-12-upgrade',
      requestType: 'UPGRADE',
      proofReference: 'TR-127044',
    }),
    subscribe(41, 'MERCHANT_BASIC_MONTHLY', { initialSignup: true }),
    subscribe(43, 'WORKSHOP_ADVANCED_MONTHLY', { initialSignup: true }),
    subscribe(44, 'MERCHANT_BASIC_YEARLY', { initialSignup: true }),
    subscribe(45, 'MERCHANT_BASIC_MONTHLY', { status: 'CANCELLED', reviewNote: 'أُلغي عند تعليق الحساب' }),
    subscribe(42, 'WORKSHOP_BASIC_MONTHLY', {
      initialSignup: true,
      refusedWithAccount: true,
      status: 'REJECTED',
      reviewNote: 'صورة السجل التجاري غير واضحة',
    }),
  ]
})

/** What the administration has decided about subscriptions as a whole. */
export const subscriptionPolicy = perWorld((): Record<string, unknown> => ({}))
