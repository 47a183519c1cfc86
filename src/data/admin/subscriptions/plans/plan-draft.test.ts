import { expect, test } from 'vitest'
import { SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
import { planTiers } from './built-in-features'
import { defaultFeatureCodesFor, featureOptionsFor, newPlanOf, planDraftOf, planFormOf } from './plan-draft'

const plan = SubscriptionPlanModel.fromMap({
  id: '4',
  code: 'SHOP',
  price_amount: 12.5,
  feature_codes: ['orders', 'reviews', 'auctions'],
  features: ['إدارة الطلبات', 'التقييمات والمراجعات', 'دعم هاتفي'],
  limits: { maxProducts: 50, staff: 'unlimited', branches: 2, photos: 9 },
})
const options = featureOptionsFor(undefined, plan)
const saved = (changes: object) => planFormOf({ ...planDraftOf(options, plan), ...changes }, options, plan)

test('a new price leaves alone the codes, texts and limits, also those that the editor cannot show', () => {
  const { featureCodes, features, limits } = plan
  expect(saved({ price: '٧٬٥٠٠' })).toMatchObject({ priceAmount: 7500, featureCodes, features, limits })
  expect(saved({}).priceAmount).toBe(12.5)
})

test('a feature that is taken out takes its text along, and an edited limit replaces its other spellings', () => {
  const form = saved({ featureCodes: ['orders'], products: '80', branches: '0', billingPeriod: 'YEARLY' })
  expect(form).toMatchObject({
    featureCodes: ['orders', 'auctions'],
    features: ['إدارة الطلبات', 'دعم هاتفي'],
    durationDays: 365,
  })
  expect(form.limits).toEqual({ products: 80, staff: 'unlimited', photos: 9 })
})

test('the tiers grow, and a plan without codes starts from the tier that it names', () => {
  expect(planTiers.map(tier => defaultFeatureCodesFor(options, 'MERCHANT', tier).length)).toEqual([6, 12, 16])
  expect(planDraftOf(options, SubscriptionPlanModel.fromMap({ code: 'SHOP_PLUS' })).featureCodes).toHaveLength(12)
})

test.each([
  ['MERCHANT', [], 'MERCHANT_BASIC_MONTHLY', 'باقة متجر أساسية - شهري', 'products'],
  ['MERCHANT', ['merchant_basic_monthly '], 'MERCHANT_ADVANCED_MONTHLY', 'باقة متجر متقدمة - شهري', 'inventory'],
  ['WORKSHOP', ['MERCHANT_BASIC_MONTHLY'], 'WORKSHOP_BASIC_MONTHLY', 'باقة ورشة أساسية - شهري', 'workshop_services'],
  ['WORKSHOP', planTiers.map(tier => `WORKSHOP_${tier}_MONTHLY`), '', '', 'workshop_services'],
])('a new plan for a %s beside %j copies none of them', (targetType, codes, code, name, feature) => {
  const plans = codes.map(one => SubscriptionPlanModel.fromMap({ code: one }))
  const proposed = newPlanOf(options, plans, { targetType, billingPeriod: 'MONTHLY' })
  expect(proposed).toMatchObject({ code, name })
  expect(proposed.featureCodes).toContain(feature)
  expect(proposed.featureCodes).not.toContain(targetType === 'WORKSHOP' ? 'products' : 'workshop_services')
})
