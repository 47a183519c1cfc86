import { attachmentTypeOf } from '@/core/files/attachment-types'
import { writeOrConfirm } from '@/core/http/write-or-confirm'
import { toCode } from '@/core/read/read'
import type { MerchantSubscriptionStatus } from './merchant-subscription-status'
import type { SubscriptionPlanModel } from './subscription-models'
import type { SubscriptionApplication, SubscriptionsRepository } from './subscriptions-repository'

export const proofExtensions = ['jpg', 'jpeg', 'png', 'pdf']

/** Why a picked file cannot serve as the proof of a transfer. */
export function proofProblem({ name, bytes }: { name: string; bytes: Uint8Array }) {
  if (!bytes.length) return 'تعذر قراءة الملف'
  if (!attachmentTypeOf(name)) return 'نوع الملف غير مدعوم'
  return bytes.length > 3 * 1024 * 1024 ? 'حجم السند كبير، اختر ملف أقل من 3MB' : undefined
}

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

/** Sends a first subscription, a renewal or an upgrade. When the answer is lost, a request that now waits is this one. */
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
    async () => waitingRequestOf(await repository.currentSubscription(application)),
  )
}
