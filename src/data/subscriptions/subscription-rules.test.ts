import { expect, test } from 'vitest'
import { AdminSubscriptionsOverview } from '@/data/admin/subscriptions/admin-subscriptions-overview'
import { accountRowsIn } from '@/data/admin/subscriptions/platform-account-rows'
import { MerchantSubscriptionStatus } from './merchant-subscription-status'
import { isStepDown, suggestedPlan, sumAskedFor, tellingFeatures } from './subscription-application'
import { planMoney, subscriptionStatusLabel } from './subscription-labels'
import { MerchantSubscriptionModel } from './subscription-models'
import { SubscriptionPlanModel } from './subscription-plan'
import { listedTexts, rowsIn } from './subscription-readers'

const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString()
const read = MerchantSubscriptionModel.fromMap

test.each([
  ['nothing', null, 'BASIC', []],
  ['the middle plan', { amount: 14000, feature_codes: ['a', 'b'] }, 'PRO', ['BASIC']],
  ['the best plan', { amount: 30000, feature_codes: ['a', 'b', 'c'] }, undefined, ['BASIC', 'PRO']],
  ['a better plan as a gift', { amount: 0, feature_codes: ['a', 'b'] }, 'PRO', ['BASIC']],
  ['a yearly plan', { amount: 5000, billing_period: 'YEARLY' }, undefined, []],
  ['a plan that has ended', { status: 'EXPIRED', plan_code: 'pro' }, 'PRO', []],
])('whoever has %s is never steered to less', (_, running, suggested, lower) => {
  const plans = [
    { code: 'BASIC', price_amount: 6000, feature_codes: ['a'] },
    { code: 'PRO', price_amount: 26000, feature_codes: ['a', 'b', 'c'] },
  ].map(SubscriptionPlanModel.fromMap)
  const status = MerchantSubscriptionStatus.fromMap({ subscription: running && { status: 'ACTIVE', ...running } })
  expect(suggestedPlan(plans, status)?.code).toBe(suggested)
  expect(plans.filter(plan => isStepDown(plan, status)).map(plan => plan.code)).toEqual(lower)
})

test.each([
  ['a refused receipt', { subscription: { status: 'REJECTED', amount: 5000, plan_code: 'basic' } }, 5000],
  ['a refused upgrade', { pending_upgrade: { status: 'REJECTED', amount: 5000, plan_code: 'BASIC' } }, 5000],
  ['another plan refused', { subscription: { status: 'REJECTED', amount: 9000, plan_code: 'PRO' } }, 6500],
  ['a plan that has ended', { subscription: { status: 'EXPIRED', amount: 5000, plan_code: 'BASIC' } }, 6500],
])('since the price rose, whoever has %s may have paid', (_, standing, sum) => {
  const plan = SubscriptionPlanModel.fromMap({ code: 'BASIC', price_amount: 6500 })
  expect(sumAskedFor(plan, MerchantSubscriptionStatus.fromMap(standing))).toBe(sum)
})

test('each plan tells first what the ones beside it lack', () => {
  const plans = ['abcde', 'abcdefg', 'abcdefgh'].map(features =>
    SubscriptionPlanModel.fromMap({ features: [...features] }),
  )
  expect(plans.map(plan => tellingFeatures(plan, plans).join(''))).toEqual(['abcde', 'fgabc', 'hfgab'])
})

test.each([
  ['PENDING_REVIEW', { pendingUpgrade: { planName: 'أعلى' }, decidedUpgrade: null, canUpgrade: false }],
  ['REJECTED', { pendingUpgrade: null, decidedUpgrade: { planName: 'أعلى' }, canUpgrade: true }],
])('an upgrade that is %s keeps the next one waiting, or does not', (status, standing) => {
  const subscription = { status: 'ACTIVE', plan_name: 'أساسية' }
  const pending_upgrade = { status, plan_name: 'أعلى', request_type: 'UPGRADE' }
  expect(MerchantSubscriptionStatus.fromMap({ subscription, pending_upgrade })).toMatchObject(standing)
})

test('a subscription is read out of whatever envelope it comes in', () => {
  const told = {
    data: {
      organization: { public_id: 'org-1', legal_name: 'متجر النور' },
      pendingSubscription: '{"status":"approved","plan":{"name_ar":"أساسية","amount":"6000"},"proofFileUrl":"NULL"}',
      starts_at: '2026-01-02',
    },
  }
  expect(read(told)).toMatchObject({
    organizationId: 'org-1',
    organizationName: 'متجر النور',
    planName: 'أساسية',
    amount: 6000,
    status: 'APPROVED',
    paymentStatus: 'PAID',
    proofFileUrl: '',
    startsAt: new Date(2026, 0, 2),
    isActive: true,
  })
  expect(read({})).toMatchObject({ status: 'PENDING_REVIEW', paymentStatus: 'PENDING_REVIEW', isPending: true })
})

test.each([
  // What has been decided or has ended does not wait, though nobody ever said that it was paid.
  [{ status: 'REJECTED' }, 'over'],
  [{ status: 'SUSPENDED' }, 'over'],
  [{ status: 'EXPIRED' }, 'over'],
  [{ status: 'CANCELLED' }, 'over'],
  [{ status: 'NEW' }, 'pending'],
  [{ status: 'ACTIVE', payment_status: 'PENDING' }, 'usable'],
  [{ status: 'ACTIVE', ends_at: inDays(-0.01) }, 'over'],
  [{ status: 'ACTIVE', ends_at: inDays(7.9) }, 'usable, ends soon'],
  [{ status: 'ACTIVE', ends_at: inDays(8.1) }, 'usable'],
])('a subscription of %j is %s', (told, expected) => {
  const subscription = read(told)
  const { hasActiveUsableSubscription } = MerchantSubscriptionStatus.fromMap({ subscription: told })
  const state = hasActiveUsableSubscription ? 'usable' : subscription.isPending ? 'pending' : 'over'
  expect(state + (subscription.isExpiringSoon ? ', ends soon' : '')).toBe(expected)
})

test('lists come as lists, maps of switches, or one line of text', () => {
  expect(listedTexts('منتجات، طلبات;تقارير | فروع')).toEqual(['منتجات', 'طلبات', 'تقارير', 'فروع'])
  expect(listedTexts('["a", "b"]')).toEqual(['a', 'b'])
  expect(listedTexts({ a: true, b: false, c: null, d: 'لا' })).toEqual(['a', 'c'])
  expect(listedTexts([{ code: 'orders', title_ar: 'الطلبات', module_ids: ['merchant.orders'] }, 'orders'])).toEqual([
    'orders',
    'الطلبات',
    'merchant.orders',
  ])
  expect(rowsIn({ data: { payload: '[{"id":1},2]' } })).toEqual([{ id: 1 }])
  expect(rowsIn({ data: [], items: [{ id: 1 }] })).toEqual([])
})

const planOf = (plan: object, more: object = {}) =>
  MerchantSubscriptionStatus.fromMap({ subscription: { status: 'ACTIVE', plan_name: 'بداية', ...plan }, ...more })

test.each<[string, object, string[], string[]]>([
  ['no features', {}, ['merchant.hub', '', 'merchant.orders', 'merchant.products.view'], ['merchant.inventory']],
  ['an advanced name', { plan_name: 'الباقة المتقدّمة Plus' }, ['merchant.inventory'], ['merchant.team']],
  ['one module', { feature_codes: ['merchant.orders'] }, ['merchant.returns', 'view_orders'], ['merchant.listings']],
  ['the wallet', { features: ['merchant.wallet'] }, ['merchant.settlements', 'workshop.finance'], ['merchant.orders']],
  ['features in words', { features: 'المخزون، ورشة' }, ['workshop.inventory', 'workshop.bookings'], ['merchant.team']],
  [
    'products, which is no pro',
    { plan_code: 'PRODUCTS', features: ['منتجات'] },
    ['merchant.listings'],
    ['workshop.team'],
  ],
  ['a full package', { plan_code: 'MERCHANT_PRO_YEARLY' }, ['merchant.team', 'something.new'], []],
  ['all features', { features: ['جميع الميزات'] }, ['workshop.team', 'something.new'], []],
])('a plan with %s', (_what, plan, allowed, refused) => {
  const status = planOf(plan)
  expect(allowed.filter(id => !status.moduleAllowed(id))).toEqual([])
  expect(refused.filter(id => status.moduleAllowed(id))).toEqual([])
})

test('the server can grant more than the plan, and nothing without a running subscription', () => {
  const entitlements = { modules: { 'merchant.reports': true, 'merchant.team': false } }
  const granted = planOf({ feature_codes: ['merchant.orders'] }, { entitlements })
  expect(['merchant.reports', 'merchant.team'].map(id => granted.moduleAllowed(id))).toEqual([true, false])
  const rejected = planOf({ status: 'REJECTED' }, { entitlements })
  expect([rejected.moduleAllowed('merchant.hub'), rejected.moduleAllowed(''), rejected.allowedModuleIds.size]).toEqual([
    false,
    false,
    0,
  ])
})

test.each([
  ['approved with its plan', 'APPROVED', { status: 'PENDING_REVIEW', plan_name: 'أساسية' }, true],
  ['approved, its plan refused', 'APPROVED', { status: 'REJECTED', plan_name: 'أساسية' }, false],
  ['approved without a plan', 'APPROVED', { status: 'PENDING' }, false],
  ['not approved yet', 'UNDER_REVIEW', { status: 'PENDING_REVIEW', plan_name: 'أساسية' }, false],
])('an organisation that is %s', (_what, status, subscription_request, usable) => {
  const detail = { status: 'APPROVED', latest_verification: { status, subscription_request } }
  expect(MerchantSubscriptionStatus.fromProviderOrganizationDetail(detail)).toMatchObject({
    hasActiveUsableSubscription: usable,
    canUpgrade: usable,
    subscriptionRequired: !usable,
  })
})

test('what the administration reads', () => {
  expect(AdminSubscriptionsOverview.fromMap({ total: 3, summary: { active_count: '2', total: 4 } })).toMatchObject({
    subscriptionTotal: 4,
    activeSubscriptions: 2,
    platformProfit: 0,
  })
  const plan = SubscriptionPlanModel.fromMap({ feature_codes: ['a'], feature_items: [{ code: 'b' }, { code: 'a' }] })
  expect([...plan.effectiveFeatureCodes]).toEqual(['a', 'b'])
  const account = { bank_name: 'بنك', account_number: 5 }
  expect(
    accountRowsIn({ ok: true, data: { bankAccounts: JSON.stringify([account, { bank_name: 'بلا رقم' }]) } }),
  ).toEqual([account])
  expect([planMoney('YER', 15000), planMoney('YER', 12.5)]).toEqual(['15000 YER', '12.50 YER'])
  expect(['expired', 'odd'].map(subscriptionStatusLabel)).toEqual(['منتهي', 'odd'])
})
