import { formatMoney } from '@/core/format/number'
import { paymentSummaryQuery } from '@/data/cart/cart-queries'
import { transferHold } from '@/data/cart/checkout/payment-hold'
import { followOrder } from '@/features/customer/payment/use-payment'
import { ReplacedAccount } from '@/features/shared/payments/replaced-account'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppSkeletonBox } from '@/ui/feedback/skeletons'
import { AppFacts } from '@/ui/layout/app-facts'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import { PerhapsPaid, RefusedReceipt } from '../../payment/payment-overview'
import { useOwedTransfer, usePayment, useReplacedAccount } from '../../payment/use-payment'
import { orderRoutes } from '../order-routes'

/** What is to be paid and to whom, or why nothing may be paid now. */
export function PaymentDueCard({ orderId }: { orderId: string }) {
  const loaded = usePageData(paymentSummaryQuery(orderId), followOrder)
  const { data: summary, error } = loaded
  const { mayBePaid } = usePayment(orderId, loaded.reload)
  const owed = useOwedTransfer(orderId, summary)
  const { replaced, seeNew } = useReplacedAccount(orderId, summary)
  const pay = <AppButton icon={PaymentIcon} label="الدفع" href={orderRoutes.payment(orderId)} />
  if (!summary) return error ? pay : <AppSkeletonBox className="h-36 rounded-card" />
  if (mayBePaid) return <PerhapsPaid of={loaded} />
  if (owed) {
    return (
      <AppPanel stack tone="warning" title="بانتظار سند التحويل">
        <p>
          لم يصلنا سند التحويل رقم <bdi>{owed.reference}</bdi> بعد. لا تحوّل المبلغ مرة أخرى؛ يكفي أن ترفع السند.
        </p>
        {pay}
      </AppPanel>
    )
  }
  const hold = transferHold(summary)
  if (hold) {
    return (
      <>
        <AppNotice tone="danger">
          {hold.resultTitle && <b className="block">{hold.resultTitle}</b>}
          {hold.resultMessage}
        </AppNotice>
        {/* Who has transferred before still sends the receipt there, and a wallet still pays. */}
        {(summary.canUploadProof || summary.canPayFromWallet) && pay}
      </>
    )
  }
  if (replaced) {
    return (
      <>
        <ReplacedAccount account={replaced} onNotPaid={seeNew} />
        {pay}
      </>
    )
  }
  const { destination } = summary
  return (
    <AppPanel stack title={summary.resultTitle || 'المطلوب منك الآن'} subtitle={summary.resultMessage}>
      <RefusedReceipt summary={summary} />
      <AppFacts
        facts={[
          ['المبلغ', formatMoney(summary.amount, summary.currency)],
          destination && ['إلى', [destination.accountName, destination.providerName].filter(Boolean).join('، ')],
          destination && ['رقم الحساب', destination.accountIdentifier],
        ]}
      />
      {pay}
    </AppPanel>
  )
}
