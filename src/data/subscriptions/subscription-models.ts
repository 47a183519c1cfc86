import { first, firstAmount, firstCode, firstText, type JsonMap, toDate } from '@/core/read/read'
import { serverNow } from '@/core/time/server-now'
import { isPro, modulesOfPlan } from './plan-modules'
import { firstUnwrapped, isOn, listedTexts, unwrapMap } from './subscription-readers'

const day = 86_400_000
const waiting = ['PENDING_REVIEW', 'PENDING']
const over = ['REJECTED', 'SUSPENDED', 'EXPIRED', 'CANCELLED']

/** Where replies keep the subscription of an organisation, the best first. */
export const subscriptionNames = 'subscription active_subscription latest_subscription pending_subscription'

/** A subscription of a store or workshop, or its request for one. */
export class MerchantSubscriptionModel {
  readonly id: string
  readonly organizationId: string
  readonly organizationName: string
  readonly organizationType: string
  readonly planName: string
  readonly planCode: string
  readonly status: string
  readonly paymentStatus: string
  /** Refused only because the provider's papers were: what was paid stands, and is decided together with new ones. */
  readonly isPaymentKept: boolean
  readonly billingPeriod: string
  readonly amount: number
  readonly currency: string
  readonly senderName: string
  readonly senderPhone: string
  readonly proofReference: string
  readonly proofDataUrl: string
  readonly proofFileUrl: string
  readonly proofFileName: string
  readonly proofMimeType: string
  readonly reviewNote: string
  readonly startsAt: Date | null
  readonly endsAt: Date | null
  readonly createdAt: Date | null
  readonly features: readonly string[]
  readonly featureCodes: readonly string[]
  readonly allowedModules: readonly string[]
  readonly limits: JsonMap
  readonly revenuePosted: boolean
  readonly revenueAmount: number
  readonly requestType: string
  readonly requestSource: string
  readonly initialSignup: boolean
  readonly previousPlanName: string
  readonly previousPlanCode: string
  readonly noRefund: boolean
  readonly creditApplied: number

  private constructor(told: JsonMap) {
    const root = unwrapMap(told.data ?? told)
    const row = { ...root, ...firstUnwrapped(root, subscriptionNames) }
    const organization = unwrapMap(root.organization ?? row.organization ?? first(root, 'providerOrganization'))
    const plan = unwrapMap(first(row, 'plan', 'subscriptionPlan') ?? first(root, 'plan', 'subscriptionPlan'))
    const offer = { ...plan, ...row }
    const proof = (...names: string[]) => firstText(row, ...names).replace(/^null$/i, '')
    const date = (...names: string[]) => toDate(first(row, ...names) ?? first(root, ...names))

    this.id = firstText(row, 'id', 'public_id')
    this.organizationId = firstText(row, 'organization_id') || firstText(organization, 'id', 'public_id')
    this.organizationName =
      firstText(row, 'organization_name') || firstText(organization, 'display_name', 'legal_name', 'name') || 'منشأة'
    this.organizationType = firstText(row, 'organization_type') || firstText(organization, 'organization_type', 'type')
    this.planName = firstText(offer, 'plan_name', 'plan_name_ar', 'name_ar', 'name') || 'اشتراك'
    this.planCode = firstText(offer, 'plan_code', 'code')
    this.status = firstCode(row, 'status', 'subscription_status') || 'PENDING_REVIEW'
    const paid = firstCode(row, 'payment_status') || firstCode(root, 'payment_status')
    this.paymentStatus = paid || (this.isActive ? 'PAID' : 'PENDING_REVIEW')
    this.isPaymentKept = this.status === 'REJECTED' && waiting.includes(paid)
    this.billingPeriod = firstCode(row, 'billing_period') || 'MONTHLY'
    this.amount = firstAmount(offer, 'amount', 'price_amount')
    this.currency = firstText(offer, 'currency') || 'YER'
    this.senderName = firstText(row, 'sender_name')
    this.senderPhone = firstText(row, 'sender_phone')
    this.proofReference = proof('proof_reference')
    this.proofDataUrl = proof('proof_data_url')
    this.proofFileUrl = proof('proof_file_url')
    this.proofFileName = proof('proof_file_name')
    this.proofMimeType = proof('proof_mime_type')
    this.reviewNote = firstText(row, 'review_note')
    this.startsAt = date('starts_at')
    this.endsAt = date('ends_at')
    this.createdAt = date('created_at')
    this.features = listedTexts(first(row, 'features', 'plan_features') ?? first(plan, 'features', 'features_json'))
    this.featureCodes = listedTexts(first(row, 'feature_codes'))
    this.allowedModules = listedTexts(
      first(row, 'allowed_modules') ?? first(unwrapMap(row.entitlements), 'allowed_modules'),
    )
    this.limits = unwrapMap(first(row, 'limits', 'plan_limits') ?? first(plan, 'limits', 'limits_json'))
    this.revenuePosted = isOn(first(row, 'revenue_posted'))
    this.revenueAmount = firstAmount(row, 'revenue_amount')
    this.requestType = firstCode(row, 'request_type') || firstCode(root, 'request_type') || 'NEW'
    this.requestSource =
      firstText(row, 'request_source') || firstText(unwrapMap(row.meta), 'source') || firstText(root, 'request_source')
    this.initialSignup = isOn(first(row, 'initial_signup') ?? first(root, 'initial_signup'))
    this.previousPlanName = firstText(row, 'previous_plan_name')
    this.previousPlanCode = firstText(row, 'previous_plan_code')
    this.noRefund = isOn(first(row, 'no_refund'))
    this.creditApplied = firstAmount(row, 'credit_applied')
  }

  static fromMap(map: JsonMap) {
    return new MerchantSubscriptionModel(map)
  }

  get isActive() {
    return this.status === 'ACTIVE' || this.status === 'APPROVED'
  }

  /** Over, if it has an end. Until the server says so too, its status may still be "ACTIVE". */
  get isExpired() {
    return this.endsAt !== null && this.endsAt < serverNow()
  }

  /** Ends within seven days, begun days not counted. */
  get isExpiringSoon() {
    return this.endsAt !== null && !this.isExpired && this.endsAt.getTime() - serverNow().getTime() < 8 * day
  }

  /** Waits for the administration. What has been decided or has ended does not, whatever its payment says. */
  get isPending() {
    if (this.isActive || over.includes(this.status)) return false
    return waiting.includes(this.status) || waiting.includes(this.paymentStatus)
  }

  get isInitialSignupRequest() {
    const fromSignup = ['', 'merchant_signup_subscription'].includes(this.requestSource)
    return this.initialSignup || (this.requestType === 'NEW' && fromSignup)
  }

  get isUpgradeRequest() {
    return this.requestType === 'UPGRADE'
  }

  /** A plan for everything. */
  get isPro() {
    return isPro(this)
  }

  /** What the plan opens, as long as the subscription runs. */
  get allowedModuleIds() {
    return modulesOfPlan(this)
  }
}
