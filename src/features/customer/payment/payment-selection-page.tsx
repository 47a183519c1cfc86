import { formatMoney } from '@/core/format/number'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { paymentSummaryQuery } from '@/data/cart/cart-queries'
import { isStillOwed, leavesTransfer, transferHold } from '@/data/cart/checkout/payment-hold'
import type { CustomerPaymentSummary } from '@/data/cart/checkout/payment-models'
import { askForTransfer } from '@/data/orders/order-cancellation'
import { orderDetailQuery } from '@/data/orders/orders-queries'
import { customerPaymentsRepository, paymentMethodsQuery } from '@/data/payments/customer-payments'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { isolate } from '@/ui/text/isolate'
import { orderRoutes } from '../orders/order-routes'
import { HoldNotice, PerhapsPaid } from './payment-overview'
import { followOrder, useOwedTransfer, usePayment } from './use-payment'

export function PaymentSelectionPage({ orderId }: { orderId: string }) {
  const sources = useSources(
    { methods: paymentMethodsQuery(), due: paymentSummaryQuery(orderId), order: orderDetailQuery(orderId) },
    { needs: ['methods', 'due', 'order'], ...followOrder },
  )
  const { mayBePaid } = usePayment(orderId, sources.reload)
  const owed = useOwedTransfer(orderId, sources.data?.due)
  const select = useAction(
    (method: { code: string }) => customerPaymentsRepository.createPaymentIntent(orderId, method.code),
    {
      done: 'تم إنشاء عملية الدفع',
      lookIn: 'تفاصيل الطلب',
      onDone(id) {
        // There the transfer that was told is known, and nobody asks for another.
        if (owed) go(orderRoutes.payment(orderId), { replace: true })
        else if (id) go(addressOf('/payments/:id/status', { id }), { replace: true })
      },
    },
  )
  return (
    <AppScaffold title="اختيار طريقة الدفع" onRefresh={sources.reload}>
      <PageState of={sources}>
        {({ methods, due, order }) => {
          const hold = transferHold(due)
          if (order.isOver || !isStillOwed(due)) return <NothingToChoose orderId={orderId} due={due} />
          if (mayBePaid) return <PerhapsPaid of={sources} />
          if (hold && !due.canUploadProof) return <HoldNotice hold={hold} />
          if (!methods.length) return <AppEmptyState title="لا توجد طرق دفع مفعلة حالياً." />
          return (
            <div className="mx-auto grid max-w-2xl grid-cols-1 gap-3">
              <SectionTitle title="الدفع الآمن" subtitle="اختر كيف تدفع هذا الطلب." />
              {hold && <HoldNotice hold={hold} />}
              <p className="font-bold">
                {isolate(`طلب ${due.orderNumber} • ${formatMoney(due.amount, due.currency)}`)}
              </p>
              {methods.map(method => (
                <AppPanel stack key={method.code} title={method.name} subtitle={method.instructions}>
                  <AppButton
                    tone="soft"
                    label={select.busy ? 'جاري التنفيذ...' : 'اختيار'}
                    busy={select.busy}
                    onPress={() => select.run(method)}
                    className="sm:justify-self-end"
                  />
                </AppPanel>
              ))}
            </div>
          )
        }}
      </PageState>
    </AppScaffold>
  )
}

/** The order was paid, or is over. Whoever comes by an old link is not asked for money. */
const NothingToChoose = ({ orderId, due }: { orderId: string; due: CustomerPaymentSummary }) => (
  <AppEmptyState
    title="لا حاجة إلى اختيار طريقة دفع لهذا الطلب"
    message={leavesTransfer(due) ? askForTransfer : undefined}
    actionLabel="حالة الدفع"
    actionHref={orderRoutes.payment(orderId)}
  />
)
