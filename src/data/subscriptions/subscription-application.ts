import { toCode } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import type { MerchantSubscriptionStatus } from './merchant-subscription-status'
import { planMoney } from './subscription-labels'
import type { MerchantSubscriptionModel } from './subscription-models'
import type { SubscriptionPlanModel } from './subscription-plan'
import type { SubscriptionApplication, SubscriptionsRepository } from './subscriptions-repository'

/** The request that waits for the administration; beside it no other can be sent. */
export function waitingRequestOf({ pendingUpgrade, subscription }: MerchantSubscriptionStatus) {
  return [pendingUpgrade, subscription].find(row => row?.isPending) ?? null
}

export const isUpgradeMode = (status: MerchantSubscriptionStatus) =>
  status.hasActiveUsableSubscription && status.canUpgrade && !status.pendingUpgrade?.isPending

/** All plans but the one that runs. */
export const selectablePlans = (plans: readonly SubscriptionPlanModel[], status: MerchantSubscriptionStatus) =>
  plans.filter(
    plan => !status.hasActiveUsableSubscription || toCode(plan.code) !== toCode(status.subscription?.planCode),
  )

/** What was paid for and refused is sent again with a better receipt, and a plan that has ended is renewed. */
export function planToRepeat({
  decidedUpgrade,
  subscription,
  hasActiveUsableSubscription,
}: MerchantSubscriptionStatus) {
  if (decidedUpgrade?.status === 'REJECTED') return decidedUpgrade
  return hasActiveUsableSubscription ? null : subscription
}

/** What its owner may have paid already: a refused request keeps its sum, whatever the plan costs since. */
export function sumAskedFor(plan: SubscriptionPlanModel, status: MerchantSubscriptionStatus) {
  const refused = planToRepeat(status)
  return refused?.status === 'REJECTED' && toCode(refused.planCode) === toCode(plan.code)
    ? refused.amount
    : plan.priceAmount
}

/** A running plan is given up without a refund, so only a dearer one of the same period is chosen for its owner. */
export function suggestedPlan(plans: readonly SubscriptionPlanModel[], status: MerchantSubscriptionStatus) {
  const repeated = toCode(planToRepeat(status)?.planCode)
  const same = plans.find(plan => repeated && toCode(plan.code) === repeated)
  const running = status.hasActiveUsableSubscription && status.subscription
  if (same || !running) return same ?? plans.at(0)
  return plans.find(
    plan =>
      plan.billingPeriod === running.billingPeriod && plan.priceAmount > running.amount && !isStepDown(plan, status),
  )
}

/** Costs less than the running plan did, or lacks one of its features. */
export function isStepDown(plan: SubscriptionPlanModel, status: MerchantSubscriptionStatus) {
  const running = status.hasActiveUsableSubscription && status.subscription
  if (!running) return false
  const offered = plan.effectiveFeatureCodes
  return (
    plan.priceAmount < running.amount || (offered.size > 0 && running.featureCodes.some(code => !offered.has(code)))
  )
}

/** What the running plan has and this one lacks. */
export const lostFeatures = ({ features }: SubscriptionPlanModel, { subscription }: MerchantSubscriptionStatus) =>
  features.length ? (subscription?.features ?? []).filter(one => !features.includes(one)) : []

/** A colleague may pay for the same plan in the same minutes, with another receipt. */
const isSame = (
  request: MerchantSubscriptionModel,
  { amount, billingPeriod, proofReference, senderName, proofFileName }: SubscriptionApplication,
) =>
  request.amount === amount &&
  request.billingPeriod === toCode(billingPeriod) &&
  request.proofReference === proofReference.trim() &&
  request.senderName === senderName.trim() &&
  (!request.proofFileName || request.proofFileName === proofFileName)

/** What a plan has and the others lack comes first: cards with the same five features tell nobody which one to take. */
export function tellingFeatures(plan: SubscriptionPlanModel, plans: readonly SubscriptionPlanModel[]) {
  const count = (feature: string) => plans.filter(one => one.features.includes(feature)).length
  return [...plan.features].sort((one, other) => count(one) - count(other)).slice(0, 5)
}

/** Sends a first subscription, a renewal or an upgrade. Only one can wait, and it may have come from another phone. */
export function sendSubscription(
  repository: SubscriptionsRepository,
  status: MerchantSubscriptionStatus,
  application: SubscriptionApplication,
) {
  if (status.pendingUpgrade?.isPending) throw new Error('لديك طلب ترقية قيد مراجعة الإدارة بالفعل.')
  if (status.subscription?.isPending) throw new Error('اشتراكك الأول قيد مراجعة الإدارة.')
  return writeOrConfirm(
    () =>
      isUpgradeMode(status) ? repository.upgradeSubscription(application) : repository.applySubscription(application),
    async () => {
      const waiting = waitingRequestOf(await repository.currentSubscription(application))
      if (!waiting || isSame(waiting, application)) return waiting
      const { planName, currency, amount } = waiting
      throw new MovedOn(
        `قيد المراجعة الآن طلب آخر أُرسل لمنشأتك: ${planName}، ${planMoney(currency, amount)}. لم يُقبل هذا الطلب.`,
      )
    },
  )
}
