import { chargeLines } from '@/core/format/charges'
import { formatMoney } from '@/core/format/number'
import type { MerchantInvoice } from '@/data/merchant/finance/finance-models'
import { merchantFinanceStatusLabel } from '@/data/merchant/finance/finance-status'
import { useExport } from '@/shell/page/use-export'
import { copyAndSay } from '@/ui/buttons/app-copy-button'
import { buildMerchantInvoicePdf, invoiceFileName } from './merchant-invoice-pdf'

export function copyInvoice({ items, currency, ...invoice }: MerchantInvoice) {
  const lines = [
    `فاتورة: ${invoice.invoiceNumber}`,
    `طلب: ${invoice.orderNumber}`,
    `العميل: ${invoice.customerName}`,
    `الحالة: ${merchantFinanceStatusLabel(invoice.status)}`,
    `الإجمالي: ${formatMoney(invoice.total, currency)}`,
    ...(items.length ? ['المنتجات:'] : []),
    ...items.map(line => `- ${line.productName} × ${line.quantity} = ${formatMoney(line.total, currency)}`),
    ...(items.length ? chargeLines({ ...invoice, currency }) : []),
  ]
  return copyAndSay(lines.join('\n'), 'تم نسخ الفاتورة')
}

export const useInvoiceExport = (storeName: string) =>
  useExport(
    async (invoice: MerchantInvoice) => ({
      name: invoiceFileName(invoice),
      bytes: await buildMerchantInvoicePdf({ ...invoice, merchantName: invoice.merchantName ?? storeName }),
    }),
    { done: name => `تم تصدير الفاتورة PDF إلى التنزيلات: ${name}`, failed: 'تعذر تصدير الفاتورة PDF' },
  )
