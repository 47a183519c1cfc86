import { chargeLines } from '@/core/format/charges'
import { formatMoney, formatNumber } from '@/core/format/number'
import { UserFacingError } from '@/core/http/api-exception'
import { friendlyDate } from '@/data/orders/order-date'
import type { InvoiceBundle } from '@/data/orders/order-invoice'
import { trackingLabels } from '@/data/orders/order-labels'
import { orderInvoiceQuery } from '@/data/orders/orders-queries'
import { PageState } from '@/shell/page/page-state'
import { type PageData, usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppFacts } from '@/ui/layout/app-facts'
import OpenIcon from '~icons/material-symbols/open-in-new-rounded'

const notIssued = 'لم تصدر فاتورة هذا الطلب بعد.'

interface InvoicePanelProps {
  orderId: string
  of: PageData<InvoiceBundle>
}

/** The invoice in short. When it cannot be had, the rest of the page is not touched by that. */
export function InvoicePanel({ orderId, of: { data: invoice, error } }: InvoicePanelProps) {
  return (
    <AppPanel
      title="فاتورة الطلب"
      trailing={<AppButton small tone="ghost" icon={OpenIcon} label="عرض" onPress={() => showInvoice(orderId)} />}
    >
      {!invoice && !error && <AppProgressBar label="فاتورة الطلب" className="my-3 h-1 text-primary" />}
      {error && <p className="py-2 text-sm text-danger">{`تعذر تحميل الفاتورة: ${UserFacingError.message(error)}`}</p>}
      {invoice && !invoice.isIssued && <p className="text-muted">{notIssued}</p>}
      {invoice?.isIssued && (
        <AppFacts
          facts={[
            ['رقم الفاتورة', invoice.number],
            ['إجمالي الفاتورة', formatMoney(invoice.total, invoice.currency)],
            ['تاريخ الإصدار', friendlyDate(invoice.issuedAt)],
          ]}
        />
      )}
    </AppPanel>
  )
}

export const showInvoice = (orderId: string) => ask(InvoiceSheet, { orderId })

function InvoiceSheet({ orderId, answer }: { orderId: string } & Asked<void>) {
  const invoice = usePageData(orderInvoiceQuery(orderId))
  return (
    <AppDialog
      kind="sheet"
      title={invoice.data?.isIssued ? `فاتورة ${invoice.data.number}` : 'فاتورة الطلب'}
      onDismiss={() => answer()}
      actions={
        invoice.data?.isIssued && (
          <AppCopyButton named text={invoiceText(invoice.data)} label="نسخ الفاتورة" done="تم نسخ الفاتورة" />
        )
      }
    >
      <PageState of={invoice} errorTitle="تعذر تحميل الفاتورة">
        {bundle => (bundle.isIssued ? <Invoice invoice={bundle} /> : <p>{notIssued}</p>)}
      </PageState>
    </AppDialog>
  )
}

function Invoice({ invoice }: { invoice: InvoiceBundle }) {
  const { shipment } = invoice
  const money = (amount: number) => formatMoney(amount, invoice.currency)
  return (
    <>
      <AppFacts facts={[['تاريخ الإصدار', friendlyDate(invoice.issuedAt)]]} />
      <ul className="divide-y divide-line border-y border-line">
        {invoice.lines.map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no state
          <li key={index} className="flex items-baseline justify-between gap-4 py-3">
            <div className="min-w-0">
              <div className="font-bold">{line.productName}</div>
              <bdi className="text-sm text-muted">{`${line.quantity} × ${money(line.unitPrice)}`}</bdi>
            </div>
            <bdi className="shrink-0 font-bold">{money(line.total)}</bdi>
          </li>
        ))}
      </ul>
      <div className="mt-3">
        <AppAmountRow label="المجموع الفرعي" amount={money(invoice.subtotal)} />
        <AppAmountRow label="الخصم" amount={money(invoice.discount)} />
        <AppAmountRow label="الضريبة" amount={money(invoice.tax)} />
        <AppAmountRow label="التوصيل" amount={money(invoice.deliveryFee)} />
        <AppAmountRow total label="الإجمالي" amount={money(invoice.total)} />
      </div>
      {shipment && (
        <>
          <h3 className="mt-6 font-bold">بيانات الشحنة</h3>
          <AppFacts
            facts={[
              ['الحالة', shipment.status && trackingLabels.status(shipment.status, false)],
              ['رقم التتبع', shipment.trackingNumber],
              ['شركة الشحن', shipment.companyName],
              ['السائق', shipment.driverName],
            ]}
          />
        </>
      )}
    </>
  )
}

const invoiceText = (invoice: InvoiceBundle) =>
  [
    `فاتورة: ${invoice.number}`,
    `تاريخ الإصدار: ${friendlyDate(invoice.issuedAt, '')}`,
    '---',
    'القطع:',
    ...invoice.lines.map(
      line => `- ${line.productName}: ${line.quantity} × ${formatNumber(line.unitPrice)} = ${formatNumber(line.total)}`,
    ),
    '---',
    ...chargeLines(invoice),
    `الإجمالي: ${formatMoney(invoice.total, invoice.currency)}`,
    '',
  ].join('\n')
