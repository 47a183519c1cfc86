import { formatMoney } from '@/core/format/number'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { paymentSummaryQuery } from '@/data/cart/cart-queries'
import { customerPaymentsRepository, paymentMethodsQuery } from '@/data/payments/customer-payments'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { isolate } from '@/ui/text/isolate'

export function PaymentSelectionPage({ orderId }: { orderId: string }) {
  const methods = usePageData(paymentMethodsQuery())
  const { data: due } = usePageData(paymentSummaryQuery(orderId))
  const select = useAction(
    (method: { code: string }) => customerPaymentsRepository.createPaymentIntent(orderId, method.code),
    {
      done: 'تم إنشاء عملية الدفع',
      lookIn: 'تفاصيل الطلب',
      onDone: id => id && go(addressOf('/payments/:id/status', { id }), { replace: true }),
    },
  )
  return (
    <AppScaffold title="اختيار طريقة الدفع" onRefresh={methods.reload}>
      <PageState of={methods} empty={<AppEmptyState title="لا توجد طرق دفع مفعلة حالياً." />}>
        {list => (
          <div className="mx-auto grid max-w-2xl grid-cols-1 gap-3">
            <SectionTitle title="الدفع الآمن" subtitle="اختر كيف تدفع هذا الطلب." />
            {/* Its line is there before it is, or it would push the buttons down. */}
            <p className="min-h-6 font-bold">
              {due && isolate(`طلب ${due.orderNumber} • ${formatMoney(due.amount, due.currency)}`)}
            </p>
            {list.map(method => (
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
        )}
      </PageState>
    </AppScaffold>
  )
}
