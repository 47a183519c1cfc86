import { orderDetailQuery, orderInvoiceQuery } from '@/data/orders/orders-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { DeliveryConfirmationCard } from './detail/delivery-confirmation-card'
import { InvoicePanel } from './detail/invoice'
import { ActionPanel, QuickActions } from './detail/order-actions'
import {
  FeesCard,
  HistoryCard,
  NotesCard,
  OrderItems,
  PaymentAndReceipt,
  ProviderCard,
  TotalsCard,
} from './detail/order-facts'
import { JourneyCard, OrderHeader, TimelineCard } from './detail/order-overview'
import { PartialProposalCard } from './detail/partial-proposal-card'
import { PaymentDueCard } from './detail/payment-due-card'

const often = { every: 8000 }

export function OrderDetailPage({ orderId }: { orderId: string }) {
  const detail = usePageData(orderDetailQuery(orderId), often)
  const invoice = usePageData(orderInvoiceQuery(orderId), often)
  const reload = () => Promise.all([detail.reload(), invoice.reload()])
  return (
    <AppScaffold title="تفاصيل الطلب والفاتورة" onRefresh={reload}>
      <PageState of={detail} errorTitle="تعذر تحميل الطلب">
        {order => (
          <div className="grid grid-cols-1 gap-4">
            <OrderHeader order={order} />
            {order.deliveryConfirmation.requiresCustomerAction && <DeliveryConfirmationCard order={order} />}
            {order.pendingPartialProposal && (
              <PartialProposalCard order={order} proposal={order.pendingPartialProposal} />
            )}
            {order.awaitsPayment && !order.pendingPartialProposal && <PaymentDueCard orderId={orderId} />}
            <QuickActions order={order} />
            <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
              <div className="grid grid-cols-1 gap-4">
                <JourneyCard order={order} />
                <OrderItems items={order.items} />
                <TotalsCard order={order} />
                <FeesCard fees={order.fees} />
                <PaymentAndReceipt order={order} />
                <NotesCard order={order} />
              </div>
              <div className="grid grid-cols-1 gap-4">
                <TimelineCard timeline={order.timeline} />
                <ProviderCard order={order} />
                <InvoicePanel orderId={orderId} of={invoice} />
                <HistoryCard statusHistory={order.statusHistory} />
                <ActionPanel order={order} />
              </div>
            </div>
          </div>
        )}
      </PageState>
      {!detail.data && !!detail.error && (
        <div className="flex justify-center">
          <AppButton outlined label="العودة إلى طلباتي" href="/marketplace/my-orders" />
        </div>
      )}
    </AppScaffold>
  )
}
