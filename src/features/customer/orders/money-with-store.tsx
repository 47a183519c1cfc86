import { paymentSummaryQuery } from '@/data/cart/cart-queries'
import { awaitsTransfer } from '@/data/cart/checkout/payment-hold'
import { askForTransfer } from '@/data/orders/order-cancellation'
import { paymentStateOf } from '@/data/orders/payment-state'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'

/** Before an order is cancelled: a transfer whose receipt was not accepted yet comes back by nobody but the store. */
export function MoneyWithStore({ orderId }: { orderId: string }) {
  const payment = usePageData(paymentSummaryQuery(orderId))
  return (
    <DependentsNotice of={payment} what="حالة الدفع">
      {summary =>
        (awaitsTransfer(summary) || paymentStateOf(summary.paymentStatus) === 'PENDING_REVIEW') && askForTransfer
      }
    </DependentsNotice>
  )
}
