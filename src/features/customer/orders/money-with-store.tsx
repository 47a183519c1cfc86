import { paymentSummaryQuery } from '@/data/cart/cart-queries'
import { awaitsTransfer } from '@/data/cart/checkout/payment-hold'
import { askForTransfer } from '@/data/orders/order-cancellation'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'

/** Before an order is cancelled: of a transfer without an accepted receipt the server knows nothing. */
export function MoneyWithStore({ orderId }: { orderId: string }) {
  const payment = usePageData(paymentSummaryQuery(orderId))
  return (
    <DependentsNotice of={payment} what="حالة الدفع">
      {summary => awaitsTransfer(summary) && askForTransfer}
    </DependentsNotice>
  )
}
