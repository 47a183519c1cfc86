import {
  recoveredSubscriptionQuery,
  verificationDetailQuery,
} from '@/data/admin/verifications/admin-verifications-queries'
import type { VerificationDetails } from '@/data/admin/verifications/verification-details'
import { planMoney } from '@/data/subscriptions/subscription-labels'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppLoadingState } from '@/ui/feedback/states'
import { isolate } from '@/ui/text/isolate'

/** Money that never came, which the office has said before or in a decision that did not go through. */
export const paymentRefused = 'رُفض سند هذا الاشتراك، ولم يصل سند جديد.'

/** The plan that starts with an approval, and whether anything shows that it was paid. */
export function PlanPayment({ requestId }: { requestId: string }) {
  const details = usePageData(verificationDetailQuery(requestId))
  return (
    <PageState of={details} loading={<AppLoadingState />}>
      {loaded => <Payment details={loaded} />}
    </PageState>
  )
}

function Payment({ details }: { details: VerificationDetails }) {
  const recovered = usePageData(recoveredSubscriptionQuery(details))
  const data = details.subscription ?? recovered.data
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
        </div>
      )}
    </PageState>
  )
}
