import { go } from '@/core/routes/go'
import { path } from '@/core/routes/path'
import { paymentSummaryQuery } from '@/data/cart/cart-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppLoadingState } from '@/ui/feedback/states'
import { ActionsCard } from './actions-card'
import { AttemptsCard, EventsCard, ProofsHistoryCard } from './payment-history'
import { DestinationCard, InstructionsCard, PaymentInfoCard, ResultHero } from './payment-overview'
import { ProofCard } from './proof-card'
import { usePayment } from './use-payment'

export function PaymentResultPage({ orderId }: { orderId: string }) {
  const loaded = usePageData(paymentSummaryQuery(orderId))
  const payment = usePayment(orderId, loaded.reload)
  return (
    <AppScaffold title="نتيجة الدفع" onRefresh={loaded.reload}>
      <PageState of={loaded} errorTitle="تعذر جلب نتيجة الدفع" loading={<AppLoadingState />}>
        {summary => (
          <div className="grid grid-cols-1 gap-4">
            <ResultHero summary={summary} />
            <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
              <div className="grid grid-cols-1 gap-4">
                <PaymentInfoCard summary={summary} />
                {summary.destination && <DestinationCard destination={summary.destination} />}
                <InstructionsCard instructions={summary.instructions} />
              </div>
              <div className="grid grid-cols-1 gap-4">
                {summary.canUploadProof && <ProofCard summary={summary} payment={payment} />}
                <ActionsCard summary={summary} payment={payment} />
                <ProofsHistoryCard proofs={summary.proofs} />
                <EventsCard events={summary.events} />
                <AttemptsCard attempts={summary.attempts} />
              </div>
            </div>
            <div className="grid grid-cols-2 gap-3">
              <AppButton
                outlined={summary.canUploadProof || summary.canPayFromWallet}
                label="تفاصيل الطلب"
                onPress={() => go(path`/marketplace/my-orders/detail/${orderId}`)}
              />
              <AppButton outlined label="طلباتي" onPress={() => go('/marketplace/my-orders')} />
            </div>
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}
