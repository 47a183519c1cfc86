import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { type JsonMap, toText } from '@/core/read/read'
import type { SubscriptionFeatureOptionModel, SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
import type { SubscriptionPlanForm } from '../admin-subscriptions-repository'
import { builtInFeatures, type PlanTier } from './built-in-features'

type Option = SubscriptionFeatureOptionModel
type Plan = SubscriptionPlanModel

/** The limits that the editor shows, and the keys under which a plan may hold each. */
const limitKeys = {
  products: ['products', 'listings', 'maxProducts'],
  branches: ['branches', 'maxBranches'],
  employees: ['employees', 'staff', 'maxEmployees'],
}
export type LimitName = keyof typeof limitKeys
const limitNames = Object.keys(limitKeys) as LimitName[]

export const limitNameOf = (key: string) => limitNames.find(name => limitKeys[name].includes(key))

const limitText = (limits: JsonMap, name: LimitName) =>
  limitKeys[name].map(key => toText(limits[key])).find(text => text.trim()) ?? ''

export function tierFromPlan(code: string, name: string): PlanTier {
  const words = `${code} ${name}`.toLowerCase()
  return /pro|premium|احتراف/.test(words) ? 'PRO' : /advanced|plus|متقدم/.test(words) ? 'ADVANCED' : 'BASIC'
}

/** What the editor offers: the catalogue, and what the plan has besides. */
export function featureOptionsFor(catalogue: readonly Option[] | undefined, plan?: Plan) {
  const offered = catalogue?.length ? catalogue : builtInFeatures
  const own = plan?.featureItems.filter(item => item.code && !offered.some(({ code }) => code === item.code))
  return [...offered, ...(own ?? [])]
}

export const optionAllowedForTarget = ({ targetTypes }: Option, targetType: string) =>
  targetType === 'BOTH' ||
  !targetTypes.length ||
  targetTypes.some(type => [targetType, 'BOTH'].includes(type.toUpperCase()))

/** A tier's usual features. One that only the server knows says itself to which tiers it belongs. */
export const defaultFeatureCodesFor = (options: readonly Option[], targetType: string, tier: PlanTier) =>
  options
    .filter(option => {
      const { defaultEnabledFor } = builtInFeatures.find(({ code }) => code === option.code) ?? option
      return optionAllowedForTarget(option, targetType) && defaultEnabledFor.some(one => one.toUpperCase() === tier)
    })
    .map(({ code }) => code)

export type PlanDraft = ReturnType<typeof planDraftOf>

export function planDraftOf(options: readonly Option[], plan?: Plan) {
  const targetType = plan?.targetType ?? 'MERCHANT'
  const held = options.map(({ code }) => code).filter(code => plan?.effectiveFeatureCodes.has(code))
  const tier = tierFromPlan(plan?.code ?? '', plan?.nameAr ?? '')
  return {
    code: plan?.code ?? 'MERCHANT_BASIC_MONTHLY',
    name: plan?.nameAr ?? 'باقة متجر أساسية - شهري',
    price: String(plan?.priceAmount ?? 5000),
    targetType,
    billingPeriod: plan?.billingPeriod ?? 'MONTHLY',
    status: plan?.status ?? 'ACTIVE',
    featureCodes: held.length ? held : defaultFeatureCodesFor(options, targetType, tier),
    products: plan ? limitText(plan.limits, 'products') : '100',
    branches: plan ? limitText(plan.limits, 'branches') : '1',
    employees: plan ? limitText(plan.limits, 'employees') : '3',
  }
}

/** The plan's codes that the editor has no option for. */
export const hiddenFeatureCodes = (options: readonly Option[], plan?: Plan) =>
  [...(plan?.effectiveFeatureCodes ?? [])].filter(code => !options.some(option => option.code === code))

/** What is saved. Codes, texts and limits that the editor cannot show go back as they came: subscribers rely on them. */
export function planFormOf(draft: PlanDraft, options: readonly Option[], plan?: Plan): SubscriptionPlanForm {
  const { code, name, price, targetType, billingPeriod, status, featureCodes, ...limits } = draft
  const { products, branches, employees, ...rest } = limits
  const chosen = options.filter(({ code }) => featureCodes.includes(code))
  const codes = [...chosen.map(({ code }) => code), ...hiddenFeatureCodes(options, plan)]
  // A feature's texts open its modules too, so they go when it is taken out.
  const removedTexts = [...options, ...(plan?.featureItems ?? [])]
    .filter(({ code }) => plan?.effectiveFeatureCodes.has(code) && !featureCodes.includes(code))
    .flatMap(option => [option.code, option.label, ...option.moduleIds])
  const keptTexts = plan?.features.filter(text => !removedTexts.includes(text)) ?? []
  return {
    ...nothingLeft(rest),
    ...{ code, nameAr: name, targetType, billingPeriod, status },
    priceAmount: parseTypedNumber(price) ?? 0,
    durationDays: billingPeriod === 'YEARLY' ? 365 : 30,
    features: [...new Set([...chosen.map(({ label }) => label), ...keptTexts])],
    featureCodes: [...new Set([...(plan?.featureCodes.filter(code => codes.includes(code)) ?? []), ...codes])],
    limits: limitsOf({ products, branches, employees }, plan?.limits ?? {}),
  }
}

function limitsOf(typed: Record<LimitName, string>, held: JsonMap) {
  const limits = { ...held }
  for (const name of limitNames.filter(name => typed[name] !== limitText(held, name))) {
    for (const key of limitKeys[name]) delete limits[key]
    const limit = parseTypedNumber(typed[name]) ?? 0
    if (limit > 0) limits[name] = limit
  }
  return limits
}
