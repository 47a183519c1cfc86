import { pastedText } from '@/core/exports/sheets'
import { formatNumber } from '@/core/format/number'
import { reformatDate } from '@/core/time/dates'
import { formatDate } from '@/core/time/time'
import type { MerchantFinanceSummary } from './finance-models'
import { merchantFinanceStatusLabel as label } from './finance-status'

const minutes = 'yyyy-MM-dd HH:mm'

const row = (section: string, text: string, amount: number, currency: string, reference = '', date = '') => [
  section,
  text.trim(),
  formatNumber(amount),
  currency,
  reference.trim(),
  // With a "T" between day and time a spreadsheet takes it for a word.
  reformatDate(date, minutes) || date,
]

const standing = (one: { status: string; orderNumber: string }) => `${label(one.status)} / طلب ${one.orderNumber}`

export function financeStatement(summary: MerchantFinanceSummary, storeName = '') {
  const { currency, recentInvoices } = summary
  const paidBack = summary.paymentStatuses.find(one => one.status === 'REFUNDED')?.total ?? 0
  return pastedText([
    ['القسم', 'البيان', 'المبلغ', 'العملة', 'الحالة/المرجع', 'التاريخ'],
    ['ملخص', `المتجر: ${storeName}`, '', '', '', formatDate(new Date(), minutes)],
    // All orders, also those still on their way: the reports call only what was handed over "sales".
    row('ملخص', 'إجمالي قيمة الطلبات', summary.totalSales, currency),
    ...(paidBack ? [row('ملخص', 'أُعيد إلى العملاء', paidBack, currency)] : []),
    row('ملخص', 'صافي قيمة الطلبات', summary.netSales, currency),
    row('ملخص', 'مدفوعات محصلة', summary.collected, currency),
    row('فواتير', 'عدد الفواتير', summary.invoiceCount, currency),
    row('فواتير', 'قيمة الفواتير', summary.invoiceTotal, currency),
    ...(recentInvoices.length < summary.invoiceCount
      ? [row('فواتير', 'أحدثها في هذا الكشف مع دفعاتها', recentInvoices.length, currency)]
      : []),
    ...recentInvoices.map(one =>
      row(
        'فاتورة',
        `${one.invoiceNumber} - ${one.customerName}`,
        one.total,
        one.currency,
        standing(one),
        one.issuedAt || one.createdAt,
      ),
    ),
    ...summary.recentPayments.map(one =>
      row('دفعة', one.customerName, one.amount, one.currency, standing(one), one.confirmedAt || one.createdAt),
    ),
    ...summary.ledger.map(one =>
      row(
        'حركة',
        `${label(one.transactionType)} ${one.reference}`,
        one.amount,
        one.currency,
        one.description,
        one.createdAt,
      ),
    ),
  ])
}
