import { useEffect } from 'react'
import { adminSubscriptionsQuery } from '@/data/admin/subscriptions/admin-subscriptions-queries'
import { twinOf } from '@/data/admin/subscriptions/subscription-rows'
import {
  recoveredSubscriptionQuery,
  verificationDetailQuery,
} from '@/data/admin/verifications/admin-verifications-queries'
import type { VerificationDetails } from '@/data/admin/verifications/verification-details'
import { planMoney } from '@/data/subscriptions/subscription-labels'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppLoadingState } from '@/ui/feedback/states'
import { isolate } from '@/ui/text/isolate'

/** Money that never came, which the office has said before or in a decision that did not go through. */
export const paymentRefused = 'رُفض سند هذا الاشتراك، ولم يصل سند جديد.'

interface PlanPaymentProps {
  requestId: string
  /** Called once it is known whether a plan comes with the account. */
  onKnown: (hasPlan: boolean) => void
}

/** The plan that starts with an approval, and whether anything shows that it was paid. */
export function PlanPayment({ requestId, onKnown }: PlanPaymentProps) {
  const details = usePageData(verificationDetailQuery(requestId))
  return (
    <PageState of={details} loading={<AppLoadingState />}>
      {loaded => <Payment details={loaded} onKnown={onKnown} />}
    </PageState>
  )
}

function Payment({ details, onKnown }: { details: VerificationDetails } & Pick<PlanPaymentProps, 'onKnown'>) {
  const recovered = usePageData(recoveredSubscriptionQuery(details))
  const data = details.subscription ?? recovered.data
  const opens = useOpens()
  const others = usePageData({ ...adminSubscriptionsQuery(), enabled: opens('/admin/subscriptions') })
  const hasPlan = data === undefined ? undefined : data?.startsWithAccount === true
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once for each answer
  useEffect(() => {
    if (hasPlan !== undefined) onKnown(hasPlan)
  }, [hasPlan])
  return (
    <PageState of={{ ...recovered, data }} loading={<AppLoadingState />}>
      {plan => (
        <div className="grid grid-cols-1 gap-2">
          {plan && <b>{isolate(`${plan.planName}: ${planMoney(plan.currency, plan.amount)}`)}</b>}
          {plan?.isPaymentRefused ? (
            <AppNotice tone="warning">{paymentRefused}</AppNotice>
          ) : plan?.proof ? (
            <p className="text-sm text-muted">{isolate(`سند الدفع موجود. رقم الحوالة: ${plan.reference || '-'}`)}</p>
          ) : (
            plan?.amount !== 0 && (
              <AppNotice tone="warning">
                {plan ? 'لا يوجد سند دفع لهذا الاشتراك.' : 'لا يوجد اشتراك ولا سند دفع.'}
              </AppNotice>
            )
          )}
          {plan?.reference && (
            <DependentsNotice of={others} what="الاشتراكات بالحوالة نفسها">
              {all => {
                const twin = twinOf({ id: plan.id, proofReference: plan.reference }, all)
                return (
                  twin &&
                  `رقم الحوالة نفسه مسجل لاشتراك «${twin.organizationName}»: ${twin.planName}. تأكد من وصول مبلغ جديد.`
                )
              }}
            </DependentsNotice>
          )}
          {hasPlan === false && <p>لن تُفعّل باقة مع الحساب، وعلى صاحبه أن يختار باقة بعد الاعتماد.</p>}
        </div>
      )}
    </PageState>
  )
}
