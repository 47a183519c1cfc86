import { formatMoney } from '@/core/format/number'
import { earnedNet, paidBackOf, platformPaysOf, wasPaid } from '@/data/merchant/orders/order-rules'
import { statusGroup } from '@/data/merchant/orders/order-status'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { AppFacts } from '@/ui/layout/app-facts'
import CopyIcon from '~icons/material-symbols/content-copy-outline-rounded'
import type { OfOrder } from './order-sections'

function settlementText(order: OfOrder['order']) {
  if (earnedNet(order) || !order.merchantNet)
    return 'مدفوعات هذا الطلب تخص متجرك وتُحوّل إلى حساب الدفع الذي أضفته. اشتراك المنصة مستقل ولا توجد عمولة تُخصم من كل طلب.'
  // Of a transfer to the store's own account nobody but the store knows whether it came, or can give it back.
  const mayHaveCome = order.hasPaymentProof && !wasPaid(order)
  return `لا مستحقات لمتجرك عن هذا الطلب.${mayHaveCome ? ' إن وصل تحويل العميل إلى حسابك فأعده إليه.' : ''}`
}

export const FinanceSettlementCard = ({ order }: OfOrder) => (
  <AppPanel title="حساب المتجر" subtitle={settlementText(order)}>
    <AppAmountRow
      label={wasPaid(order) ? 'العميل دفع' : 'إجمالي الطلب'}
      amount={formatMoney(order.total, order.currency)}
    />
    {paidBackOf(order) > 0 && (
      <AppAmountRow label="أُعيد إلى العميل" amount={`- ${formatMoney(paidBackOf(order), order.currency)}`} />
    )}
    {platformPaysOf(order) > 0 && earnedNet(order) > 0 && (
      <AppAmountRow label="تدفعه المنصة من الخصم" amount={formatMoney(platformPaysOf(order), order.currency)} />
    )}
    <AppAmountRow saved label="صافي التاجر" amount={formatMoney(earnedNet(order), order.currency)} />
  </AppPanel>
)

export function SummaryCard({ order }: OfOrder) {
  const money = (amount: number) => formatMoney(amount, order.currency)
  return (
    <AppPanel title="ملخص المبلغ">
      <AppAmountRow label="سعر منتجاتك" amount={money(order.subtotalAmount)} />
      <AppAmountRow label="خصم يتحمله التاجر" amount={`- ${money(order.merchantDiscountShare)}`} />
      {order.platformDiscountShare > 0 && (
        <AppAmountRow label="خصم تتحمله المنصة" amount={`- ${money(order.platformDiscountShare)}`} />
      )}
      <AppAmountRow label="رسوم التوصيل على العميل" amount={money(order.deliveryFee)} />
      <AppAmountRow
        total
        label={wasPaid(order) ? 'الإجمالي المدفوع من العميل' : 'إجمالي الطلب'}
        amount={money(order.total)}
      />
      <AppAmountRow saved label="صافي مبيعات منتجاتك" amount={money(earnedNet(order))} />
    </AppPanel>
  )
}

const invoiceStatuses = new Map([
  ['ISSUED', 'صادرة'],
  ['PAID', 'مدفوعة'],
  ['CANCELLED', 'ملغاة'],
])

export const InvoiceCard = ({ order, onCopy }: OfOrder & { onCopy?: () => void }) => (
  <AppPanel title="الفاتورة" trailing={<AppButton small tone="ghost" icon={CopyIcon} label="نسخ" onPress={onCopy} />}>
    {order.invoices.map(invoice => (
      <AppFacts
        key={invoice.id || invoice.invoiceNumber}
        facts={[
          ['رقم الفاتورة', invoice.invoiceNumber],
          ['الحالة', invoiceStatuses.get(invoice.status) ?? invoice.status],
          ['المبلغ', formatMoney(invoice.totalAmount, invoice.currency)],
        ]}
      />
    ))}
    {!order.invoices.length && (
      <p className="text-sm text-muted">
        {statusGroup(order.status) === 'CANCELLED'
          ? 'لا تصدر فاتورة لطلب لم يكتمل.'
          : 'سيتم إنشاء الفاتورة تلقائيًا عند إكمال الطلب، ويمكن نسخ فاتورة نصية مؤقتة من هذه الصفحة.'}
      </p>
    )}
  </AppPanel>
)
