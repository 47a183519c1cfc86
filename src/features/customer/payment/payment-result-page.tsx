import { useEffect, useState } from 'react'
import { addressOf } from '@/core/routes/address'
import { paymentSummaryQuery } from '@/data/cart/cart-queries'
import { orderPlacement } from '@/data/cart/checkout/order-placement'
import { leavesTransfer, transferHold } from '@/data/cart/checkout/payment-hold'
import { askForTransfer } from '@/data/orders/order-cancellation'
import { ReplacedAccount } from '@/features/shared/payments/replaced-account'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppLoadingState } from '@/ui/feedback/states'
import { ActionsCard } from './actions-card'
import { AttemptsCard, EventsCard, ProofsHistoryCard } from './payment-history'
import {
  DestinationCard,
  HoldNotice,
  InstructionsCard,
  PaymentInfoCard,
  PerhapsPaid,
  ResultHero,
} from './payment-overview'
import { ProofCard } from './proof-card'
import { followOrder, useOwedTransfer, usePayment, useReplacedAccount } from './use-payment'

/** The server does not know of the transfer yet, and its own words would ask for it. */
const paidWithoutProof = { resultTitle: 'بانتظار سند التحويل', resultMessage: 'ارفع السند ليُراجع دفعك.' }
const perhapsPaid = { resultTitle: 'بانتظار تأكيد الدفع', resultMessage: 'نتحقق من وصول دفعك.' }

export function PaymentResultPage({ orderId }: { orderId: string }) {
  // Whoever comes back from the bank's app sees what holds now: the store may have changed its account.
  const loaded = usePageData(paymentSummaryQuery(orderId), followOrder)
  const { reload } = loaded
  const payment = usePayment(orderId, reload)
  const owed = useOwedTransfer(orderId, loaded.data)
  const { replaced, seeNew } = useReplacedAccount(orderId, loaded.data)
  const { mayBePaid } = payment
  const [hasAskedForProof, setHasAskedForProof] = useState(false)
  if (loaded.data?.canUploadProof && !hasAskedForProof) setHasAskedForProof(true)
  const isShown = Boolean(loaded.data)
  useEffect(() => {
    if (isShown) void orderPlacement.told(orderId)
  }, [isShown, orderId])
  return (
    <AppScaffold title="نتيجة الدفع" onRefresh={reload}>
      <PageState of={loaded} errorTitle="تعذر جلب نتيجة الدفع" loading={<AppLoadingState />}>
        {answered => {
          const hold = transferHold(answered)
          const summary = { ...answered, ...(mayBePaid ? perhapsPaid : owed ? paidWithoutProof : hold) }
          const isCalledOff = leavesTransfer(answered)
          // Of an order that was called off only the account that was paid to, to claim the money back.
          const showsAccount = !hold && !mayBePaid && !replaced && (!isCalledOff || answered.proofs.length > 0)
          return (
            <div className="grid grid-cols-1 gap-4">
              {mayBePaid && <PerhapsPaid of={loaded} />}
              {owed && !mayBePaid && (
                <AppNotice
                  tone="warning"
                  {...(!summary.canUploadProof && {
                    actionLabel: 'اختيار التحويل',
                    actionHref: addressOf('/orders/:id/payment', { id: orderId }),
                  })}
                >
                  لم يصلنا سند التحويل رقم <bdi>{owed.reference}</bdi> بعد. لا تحوّل المبلغ مرة أخرى؛ يكفي أن ترفع السند.
                  {!summary.canUploadProof && ' الطلب مسجّل الآن للدفع نقدًا، فاختر التحويل أولًا.'}
                </AppNotice>
              )}
              <ResultHero summary={summary} />
              {hold && !owed && !mayBePaid && <HoldNotice hold={hold} />}
              {isCalledOff && <AppNotice tone="warning">{askForTransfer}</AppNotice>}
              <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
                <div className="grid grid-cols-1 gap-4">
                  {replaced && !mayBePaid && <ReplacedAccount account={replaced} onNotPaid={seeNew} />}
                  {showsAccount && <DestinationCard summary={summary} />}
                  {!owed && !hold && !mayBePaid && !replaced && (
                    <InstructionsCard instructions={summary.instructions} />
                  )}
                  <PaymentInfoCard summary={showsAccount ? summary : { ...summary, destination: null }} />
                </div>
                <div className="grid grid-cols-1 gap-4">
                  {hasAskedForProof && (
                    <ProofCard orderId={orderId} summary={summary} payment={payment} paidTo={replaced} />
                  )}
                  {/* Whoever has transferred the money is not led to pay it again. */}
                  {(!owed || summary.canUploadProof) && <ActionsCard summary={summary} payment={payment} />}
                  <ProofsHistoryCard proofs={summary.proofs} />
                  <EventsCard events={summary.events} />
                  <AttemptsCard attempts={summary.attempts} />
                </div>
              </div>
              <div className="flex flex-wrap gap-2 max-sm:*:grow">
                <AppButton
                  outlined={summary.canUploadProof || summary.canPayFromWallet}
                  label="تفاصيل الطلب"
                  href={addressOf('/marketplace/my-orders/detail/:id', { id: orderId })}
                />
                <AppButton outlined label="طلباتي" href="/marketplace/my-orders" />
              </div>
            </div>
          )
        }}
      </PageState>
    </AppScaffold>
  )
}
