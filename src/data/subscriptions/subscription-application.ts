import { toCode } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import type { MerchantSubscriptionStatus } from './merchant-subscription-status'
import { money } from './subscription-labels'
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

/** A running plan is given up without a refund, so only a dearer one of the same period is chosen for its owner. */
export function suggestedPlan(plans: readonly SubscriptionPlanModel[], status: MerchantSubscriptionStatus) {
  const running = status.hasActiveUsableSubscription && status.subscription
  if (!running) return plans.at(0)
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

const isSame = (
  request: MerchantSubscriptionModel,
  { amount, billingPeriod, proofReference }: SubscriptionApplication,
) =>
  request.amount === amount &&
  request.billingPeriod === toCode(billingPeriod) &&
  (!request.proofReference || request.proofReference === proofReference.trim())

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
        `قيد المراجعة الآن طلب آخر أُرسل لمنشأتك: ${planName}، ${money(currency, amount)}. لم يُقبل هذا الطلب.`,
      )
    },
  )
}
