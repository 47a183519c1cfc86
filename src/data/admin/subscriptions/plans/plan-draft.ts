import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { type JsonMap, toCode, toText } from '@/core/read/read'
import type { SubscriptionFeatureOptionModel, SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
import type { SubscriptionPlanForm } from '../admin-subscriptions-repository'
import { builtInFeatures, type PlanTier, planTiers } from './built-in-features'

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

/** "BOTH" beside one kind means the plans for everybody, not the plans of the other kind. */
export function optionAllowedForTarget({ targetTypes }: Option, targetType: string) {
  const kinds = targetTypes.map(type => type.toUpperCase()).filter(type => type !== 'BOTH')
  return targetType === 'BOTH' || !kinds.length || kinds.includes(targetType)
}

/** A tier's usual features. One that only the server knows says itself to which tiers it belongs. */
export const defaultFeatureCodesFor = (options: readonly Option[], targetType: string, tier: PlanTier) =>
  options
    .filter(option => {
      const { defaultEnabledFor } = builtInFeatures.find(({ code }) => code === option.code) ?? option
      return optionAllowedForTarget(option, targetType) && defaultEnabledFor.some(one => one.toUpperCase() === tier)
    })
    .map(({ code }) => code)

const kindNames: Record<string, string> = { MERCHANT: 'متجر', WORKSHOP: 'ورشة', BOTH: 'متجر أو ورشة' }
const tierNames = { BASIC: 'أساسية', ADVANCED: 'متقدمة', PRO: 'احترافية' }

export const isSameCode = (one: string, other: string) => toCode(one) === toCode(other)

/** A new plan's code, name and features: those of the smallest tier that is still missing. Beyond these it is named by hand. */
export function newPlanOf(
  options: readonly Option[],
  plans: readonly Plan[],
  { targetType, billingPeriod }: Pick<Plan, 'targetType' | 'billingPeriod'>,
) {
  const codeOf = (tier: PlanTier) => `${targetType}_${tier}_${billingPeriod}`
  const tier = planTiers.find(one => !plans.some(plan => isSameCode(plan.code, codeOf(one))))
  const period = billingPeriod === 'YEARLY' ? 'سنوي' : 'شهري'
  return {
    code: tier ? codeOf(tier) : '',
    name: tier ? `باقة ${kindNames[targetType] ?? ''} ${tierNames[tier]} - ${period}` : '',
    featureCodes: defaultFeatureCodesFor(options, targetType, tier ?? 'BASIC'),
  }
}

export type PlanDraft = ReturnType<typeof planDraftOf>

export function planDraftOf(options: readonly Option[], plan?: Plan, plans: readonly Plan[] = []) {
  const targetType = plan?.targetType ?? 'MERCHANT'
  const held = options.map(({ code }) => code).filter(code => plan?.effectiveFeatureCodes.has(code))
  const billingPeriod = plan?.billingPeriod ?? 'MONTHLY'
  const fresh = newPlanOf(options, plans, { targetType, billingPeriod })
  const usual = plan
    ? defaultFeatureCodesFor(options, targetType, tierFromPlan(plan.code, plan.nameAr))
    : fresh.featureCodes
  return {
    code: plan?.code ?? fresh.code,
    name: plan?.nameAr ?? fresh.name,
    price: String(plan?.priceAmount ?? (plans.length ? '' : 5000)),
    targetType,
    billingPeriod,
    status: plan?.status ?? 'ACTIVE',
    featureCodes: held.length ? held : usual,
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
