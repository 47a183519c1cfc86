import { formatMoney } from '@/core/format/number'
import type { MerchantInvoice } from '@/data/merchant/finance/finance-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { FinanceRows } from '../finance-rows'
import { FinanceStatus } from '../finance-status-pill'
import { issueTime } from '../finance-texts'
import { copyInvoice, useInvoiceExport } from './invoice-actions'

export function InvoiceDetailsSheet({
  invoice,
  storeName,
  answer,
}: { invoice: MerchantInvoice; storeName: string } & Asked<void>) {
  const pdf = useInvoiceExport(storeName)
  const money = (amount: number) => formatMoney(amount, invoice.currency)
  return (
    <AppDialog
      kind="sheet"
      title={invoice.invoiceNumber}
      onDismiss={() => answer()}
      actions={
        <>
          <AppButton label="نسخ بيانات الفاتورة" onPress={() => copyInvoice(invoice).then(() => answer())} />
          <AppButton outlined label="تصدير PDF" busy={pdf.busy} onPress={() => pdf.run(invoice)} />
        </>
      }
    >
      <AppFacts
        dense
        facts={[
          ['الحالة', <FinanceStatus key="status" status={invoice.status} />],
          ifAny('رقم الطلب', invoice.orderNumber),
          ifAny('العميل', invoice.customerName),
          ifAny('تاريخ الإصدار', issueTime(invoice)),
        ]}
      />
      <h3 className="mt-3 border-t border-line pt-3 font-bold">بنود الفاتورة</h3>
      {invoice.items.length ? (
        <FinanceRows
          rows={invoice.items.map(line => ({
            title: line.productName,
            notes: [line.sku && `SKU: ${line.sku}`, `الكمية: ${line.quantity}`, `سعر الوحدة: ${money(line.unitPrice)}`],
            amount: money(line.total),
          }))}
        />
      ) : (
        <p className="py-2 text-muted">لا توجد بنود تفصيلية مرسلة لهذه الفاتورة.</p>
      )}
      <hr className="my-2 border-line" />
      <AppAmountRow label="المجموع قبل الخصم" amount={money(invoice.subtotal)} />
      {invoice.deliveryFee !== 0 && <AppAmountRow label="رسوم التوصيل" amount={money(invoice.deliveryFee)} />}
      {invoice.discount !== 0 && <AppAmountRow saved label="الخصم" amount={money(-invoice.discount)} />}
      {invoice.tax !== 0 && <AppAmountRow label="الضريبة" amount={money(invoice.tax)} />}
      <AppAmountRow total label="الإجمالي النهائي" amount={money(invoice.total)} />
    </AppDialog>
  )
}
