import type { PdfDocument, PdfFact } from '@/core/exports/pdf-document'
import { toPdf } from '@/core/exports/to-pdf'
import { formatNumber } from '@/core/format/number'
import { formatDate } from '@/core/time/time'
import type { MerchantInvoice } from '@/data/merchant/finance/finance-models'
import { issueTime } from '../finance-texts'

const timePattern = 'dd-MM-yyyy HH:mm'

function currencySign(currency: string) {
  const code = currency.trim().toUpperCase()
  if (['', 'YER', 'YE', 'RIAL', 'RIYAL'].includes(code)) return 'ر.ي'
  return { SAR: 'ر.س', USD: 'دولار' }[code] ?? currency.trim()
}

const settled = ['PAID', 'CONFIRMED', 'APPROVED']
const awaited = ['PENDING', 'PENDING_REVIEW', 'UNDER_REVIEW', 'ISSUED', 'WAITING']
const otherStatuses: Record<string, string> = {
  UNPAID: 'غير مدفوع',
  FAILED: 'فشل الدفع',
  REFUNDED: 'مسترد',
  PARTIALLY_REFUNDED: 'مسترد جزئيًا',
  CANCELLED: 'ملغي',
  PARTIALLY_PAID: 'مدفوع جزئيًا',
  COD: 'الدفع عند الاستلام',
}

function invoicePaymentStatusLabel(status: string) {
  if (settled.includes(status)) return 'مدفوع'
  if (awaited.includes(status)) return 'بانتظار الدفع'
  return otherStatuses[status] ?? (/^$|[A-Z]/.test(status) ? 'غير محدد' : status)
}

function statusTone(status: string) {
  if (settled.includes(status)) return 'success'
  return ['FAILED', 'CANCELLED', 'REJECTED'].includes(status) ? 'danger' : 'warning'
}

export function invoiceDocument(invoice: MerchantInvoice, now = new Date()): PdfDocument {
  const { merchantName, branchName, customerPhone, subtotal } = invoice
  const money = (amount: number) => `${currencySign(invoice.currency)} ${formatNumber(amount, { decimals: 2 })}`
  const status = invoicePaymentStatusLabel(invoice.status)
  const exportedAt = formatDate(now, timePattern)
  const lines = invoice.items.length
    ? invoice.items
    : [{ productName: 'منتجات الطلب', quantity: 1, unitPrice: subtotal, total: subtotal }]

  const facts: PdfFact[] = [
    ['رقم الطلب', invoice.orderNumber],
    ['العميل', invoice.customerName],
    ['تاريخ الإصدار', issueTime(invoice, timePattern)],
    ['حالة الدفع', status],
  ]
  if (merchantName || branchName) facts.push(['المتجر', merchantName ?? ''], ['الفرع', branchName ?? ''])
  if (customerPhone) facts.push(['هاتف العميل', customerPhone], ['طريقة الدفع', invoice.paymentMethodLabel])

  return {
    title: `فاتورة التاجر ${invoice.invoiceNumber}`,
    author: 'برنتوفا',
    head: {
      title: 'فاتورة التاجر',
      lines: [`رقم الفاتورة: ${invoice.invoiceNumber}`, `تاريخ التصدير: ${exportedAt}`],
      pill: { text: status, tone: statusTone(invoice.status) },
      firstPageOnly: true,
    },
    footer: { start: 'برنتوفا - فاتورة إلكترونية', beforePageNumber: `${exportedAt} | ` },
    blocks: [
      { kind: 'facts', facts },
      { kind: 'heading', text: 'بنود الفاتورة' },
      {
        kind: 'table',
        columns: [
          { title: 'المنتج', share: 2.4 },
          { title: 'الكمية', share: 0.8, centred: true },
          { title: 'سعر الوحدة', share: 1.2, centred: true },
          { title: 'الإجمالي', share: 1.2, centred: true },
        ],
        rows: lines.map(line => [line.productName, line.quantity, money(line.unitPrice), money(line.total)]),
      },
      {
        kind: 'totals',
        lines: [
          ['المجموع قبل الخصم', money(subtotal)],
          ['الخصم', money(Math.abs(invoice.discount))],
          ['رسوم التوصيل', money(invoice.deliveryFee)],
          invoice.tax !== 0 && ['الضريبة', money(invoice.tax)],
        ],
        total: ['الإجمالي النهائي', money(invoice.total)],
      },
      { kind: 'note', text: 'تم إنشاء هذه الفاتورة إلكترونيًا من نظام برنتوفا', centred: true },
    ],
  }
}

export const buildMerchantInvoicePdf = (invoice: MerchantInvoice) => toPdf(invoiceDocument(invoice))

export function invoiceFileName({ invoiceNumber, id }: MerchantInvoice) {
  const safe = (text: string) => text.replace(/[^\w-]+/g, '-')
  return `invoice_${safe(invoiceNumber).replace(/-+/g, '-') || safe(id) || 'merchant-invoice'}.pdf`
}
