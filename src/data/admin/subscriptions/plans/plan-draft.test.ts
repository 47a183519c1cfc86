import { expect, test } from 'vitest'
import { SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
import { planTiers } from './built-in-features'
import { defaultFeatureCodesFor, featureOptionsFor, planDraftOf, planFormOf } from './plan-draft'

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
  expect(planTiers.map(tier => defaultFeatureCodesFor(options, 'MERCHANT', tier).length)).toEqual([7, 13, 17])
  expect(planDraftOf(options, SubscriptionPlanModel.fromMap({ code: 'SHOP_PLUS' })).featureCodes).toHaveLength(13)
})
