import { first, firstAmount, firstCode, firstText, firstWhole, type JsonMap } from '@/core/read/read'
import { listedTexts, rowsIn, unwrapMap } from './subscription-readers'

/** A feature that the administration can put into a plan. */
export class SubscriptionFeatureOptionModel {
  readonly code: string
  readonly titleAr: string
  readonly titleEn: string
  readonly group: string
  readonly targetTypes: readonly string[]
  readonly moduleIds: readonly string[]
  readonly defaultEnabledFor: readonly string[]
  readonly description: string

  private constructor(map: JsonMap) {
    this.code = firstText(map, 'code', 'id', 'key')
    this.titleAr = firstText(map, 'title_ar', 'label', 'name', 'name_ar') || 'ميزة'
    this.titleEn = firstText(map, 'title_en', 'name_en')
    this.group = firstText(map, 'group', 'group_ar') || 'أخرى'
    this.targetTypes = listedTexts(first(map, 'target_types'))
    this.moduleIds = listedTexts(first(map, 'module_ids', 'allowed_modules'))
    this.defaultEnabledFor = listedTexts(first(map, 'default_enabled_for'))
    this.description = firstText(map, 'description_ar', 'description')
  }

  static fromMap(map: JsonMap) {
    return new SubscriptionFeatureOptionModel(map)
  }

  get label() {
    return this.titleAr || this.code
  }
}

/** A plan that can be bought. */
export class SubscriptionPlanModel {
  readonly id: string
  readonly numericId: number
  readonly code: string
  readonly nameAr: string
  readonly targetType: string
  readonly billingPeriod: string
  readonly priceAmount: number
  readonly currency: string
  readonly durationDays: number
  readonly features: readonly string[]
  readonly featureItems: readonly SubscriptionFeatureOptionModel[]
  readonly featureCodes: readonly string[]
  readonly limits: JsonMap
  readonly status: string

  private constructor(map: JsonMap) {
    this.id = firstText(map, 'id', 'public_id')
    this.numericId = firstWhole(map, 'numeric_id', 'id') ?? 0
    this.code = firstText(map, 'code')
    this.nameAr = firstText(map, 'name_ar', 'name') || 'اشتراك'
    this.targetType = firstCode(map, 'target_type') || 'MERCHANT'
    this.billingPeriod = firstCode(map, 'billing_period') || 'MONTHLY'
    this.priceAmount = firstAmount(map, 'price_amount', 'amount')
    this.currency = firstText(map, 'currency') || 'YER'
    this.durationDays = firstWhole(map, 'duration_days') ?? 30
    this.features = listedTexts(first(map, 'features', 'features_json'))
    this.featureItems = rowsIn(first(map, 'feature_items')).map(SubscriptionFeatureOptionModel.fromMap)
    this.featureCodes = listedTexts(first(map, 'feature_codes'))
    this.limits = unwrapMap(first(map, 'limits', 'limits_json'))
    this.status = firstText(map, 'status') || 'ACTIVE'
  }

  static fromMap(map: JsonMap) {
    return new SubscriptionPlanModel(map)
  }

  get label() {
    return this.nameAr || this.code
  }

  get isYearly() {
    return this.billingPeriod === 'YEARLY'
  }

  get effectiveFeatureCodes(): ReadonlySet<string> {
    return new Set([...this.featureCodes, ...this.featureItems.map(({ code }) => code)].filter(Boolean))
  }
}
