import { first, firstCode, firstText, type JsonMap, toMaps } from '@/core/read/read'
import { isFilled } from '@/core/read/records'
import { keys } from '@/data/auth/rights/user-rights'
import { allModules, modulesIn, opensEverything, withAliases } from './plan-modules'
import { MerchantSubscriptionModel, subscriptionNames } from './subscription-models'
import { cameAfterReview, firstUnwrapped, isOn, unwrapMap } from './subscription-readers'

interface StatusFields {
  organization?: JsonMap
  subscription?: MerchantSubscriptionModel | null
  pendingUpgrade?: MerchantSubscriptionModel | null
  decidedUpgrade?: MerchantSubscriptionModel | null
  subscriptionRequired: boolean
  canUpgrade: boolean
  entitlements?: JsonMap
}

const grants = keys('allowed_modules enabled_modules modules moduleIds features planFeatures')
const undecided = ['', 'PENDING', 'PENDING_REVIEW', 'SUBMITTED', 'UNDER_REVIEW']

/** Looked up for every entry of a menu, and worked out once for each answer of the server. */
const modulesOf = new WeakMap<MerchantSubscriptionStatus, ReadonlySet<string>>()

/** How a store or workshop stands with its subscription, and what that opens. */
export class MerchantSubscriptionStatus {
  readonly organization: JsonMap
  /** The running one, else the last or the one that waits. */
  readonly subscription: MerchantSubscriptionModel | null
  readonly pendingUpgrade: MerchantSubscriptionModel | null
  /** The last request for another plan, when the administration has decided it: most often a refusal. */
  readonly decidedUpgrade: MerchantSubscriptionModel | null
  readonly subscriptionRequired: boolean
  readonly canUpgrade: boolean
  /** What the server grants beside the plan. */
  readonly entitlements: JsonMap

  constructor(fields: StatusFields) {
    this.organization = fields.organization ?? {}
    this.subscription = fields.subscription ?? null
    this.pendingUpgrade = fields.pendingUpgrade ?? null
    this.decidedUpgrade = fields.decidedUpgrade ?? null
    this.subscriptionRequired = fields.subscriptionRequired
    this.canUpgrade = fields.canUpgrade
    this.entitlements = fields.entitlements ?? {}
  }

  static fromMap(map: JsonMap) {
    const root = unwrapMap(map.data ?? map)
    const told = firstUnwrapped(root, subscriptionNames)
    const subscription = subscriptionIn(told)
    const upgrade = subscriptionIn(unwrapMap(first(root, 'pending_upgrade')))
    const pendingUpgrade = upgrade?.isPending ? upgrade : null
    return new MerchantSubscriptionStatus({
      organization: unwrapMap(root.organization),
      subscription,
      pendingUpgrade,
      decidedUpgrade: pendingUpgrade ? null : upgrade,
      subscriptionRequired: isOn(first(root, 'subscription_required'), true),
      canUpgrade: isOn(first(root, 'can_upgrade'), Boolean(subscription?.isActive && !pendingUpgrade)),
      entitlements: { ...unwrapMap(told.entitlements), ...unwrapMap(root.entitlements) },
    })
  }

  /** The same from an organisation's own page, which also knows the plan that it was approved with. */
  static fromProviderOrganizationDetail(map: JsonMap) {
    const organization = unwrapMap(map.data ?? map)
    const verification = firstFilled(
      firstUnwrapped(organization, 'latest_verification verification_request'),
      toMaps(first(organization, 'verification_requests'))[0],
    )
    const told = firstFilled(
      firstUnwrapped(organization, 'active_subscription subscription latest_subscription pending_subscription'),
      firstUnwrapped(
        verification,
        'subscription initial_subscription subscription_request latestSubscription pendingSubscription',
      ),
    )
    const said =
      firstCode(told, 'status', 'subscription_status') ||
      firstCode(verification, 'subscription_status') ||
      firstCode(organization, 'subscription_status')
    const namesPlan =
      firstText(told, 'plan_id', 'plan_name', 'plan_code') || isFilled(firstUnwrapped(told, 'plan subscriptionPlan'))
    const isApprovedWithPlan =
      namesPlan &&
      !cameAfterReview(told, verification) &&
      firstCode(organization, 'status', 'organization_status') === 'APPROVED' &&
      firstCode(verification, 'request_status', 'verification_status', 'status') === 'APPROVED'
    const status = isApprovedWithPlan && undecided.includes(said) ? 'ACTIVE' : said

    const subscription = subscriptionIn(isFilled(told) ? { organization, ...told, ...(status && { status }) } : {})
    return new MerchantSubscriptionStatus({
      organization,
      subscription,
      subscriptionRequired: !subscription?.isActive,
      canUpgrade: isUsable(subscription),
      entitlements: { ...unwrapMap(told.entitlements), ...unwrapMap(organization.entitlements) },
    })
  }

  /** The same organisation with an older subscription that turned out to be running still. */
  withRunning(subscription: MerchantSubscriptionModel) {
    const { pendingUpgrade } = this
    return new MerchantSubscriptionStatus({
      ...this,
      subscription,
      subscriptionRequired: false,
      canUpgrade: !pendingUpgrade,
    })
  }

  get hasActiveUsableSubscription() {
    return isUsable(this.subscription)
  }

  /** A store that the office has opened may be without its first branch, which every plan holds, and then sells nothing. */
  get needsFirstBranch() {
    const { branches } = this.organization
    return this.hasActiveUsableSubscription && Array.isArray(branches) && !branches.length
  }

  get allowedModuleIds(): ReadonlySet<string> {
    if (!this.subscription || !this.hasActiveUsableSubscription) return new Set()
    const known = modulesOf.get(this)
    if (known) return known
    const granted = grants.flatMap(name => modulesIn(this.entitlements[name]))
    const modules = new Set([...granted, ...this.subscription.allowedModuleIds])
    const allowed = opensEverything(modules) ? allModules : modules
    modulesOf.set(this, allowed)
    return allowed
  }

  /** Whether the plan holds a module, under this name or another one for the same. */
  moduleAllowed(id: string) {
    if (!this.hasActiveUsableSubscription) return false
    const wanted = id.trim()
    const allowed = this.allowedModuleIds
    return !wanted || opensEverything(allowed) || withAliases(wanted).some(one => allowed.has(one))
  }
}

const firstFilled = (...maps: (JsonMap | undefined)[]) => maps.find(map => map && isFilled(map)) ?? {}
const subscriptionIn = (map: JsonMap) => (isFilled(map) ? MerchantSubscriptionModel.fromMap(map) : null)

/** Approved, and not over yet. */
export const isUsable = (subscription: MerchantSubscriptionModel | null) =>
  subscription?.isActive === true && !subscription.isExpired
