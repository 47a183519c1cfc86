import { escapeHtml, toXls } from '@/core/exports/sheets'
import { toPdf } from '@/core/exports/to-pdf'
import { formatDate } from '@/core/time/time'
import { collectionOf, type FinanceRecord, moneyOf } from './finance-record'
import { sectionLabel } from './labels'
import type { ReportRow, WorkshopReport } from './report'

const reportTitle = 'برنتوفا - تقرير الورشة'
const indicatorTitles = ['المؤشر', 'القيمة']

const timeOf = (moment: Date | null) => (moment ? formatDate(moment, 'yyyy-MM-dd HH:mm') : '')

const indicatorRows = (report: WorkshopReport) =>
  report.figures.map(({ key, value, isRate }) => [sectionLabel(key) + (isRate ? ' %' : ''), value])

function sectionsOf(report: WorkshopReport) {
  const section = (title: string, countTitle: string, rows: ReportRow[]) => ({
    columns: [title, countTitle, 'القيمة'],
    rows: rows.map(({ name, count, value }) => [name, count, value]),
  })
  return [
    section('أداء الفروع', 'الأوامر', report.byBranch),
    section('أداء الفنيين', 'الأوامر', report.byTechnician),
    section('الخدمات الأكثر طلبًا', 'الحجوزات', report.byService),
    section('حالات الحجوزات', 'العدد', report.bookingStatus),
  ].filter(({ rows }) => rows.length > 0)
}

export const workshopReportRows = (report: WorkshopReport) => [
  indicatorTitles,
  ...indicatorRows(report),
  ...sectionsOf(report).flatMap(({ columns, rows }) => [[], columns, ...rows]),
]

/** `scope` are lines that say which branch and which days the figures are of. */
export const buildWorkshopReportExcel = (report: WorkshopReport, scope: string[] = []) =>
  toXls(workshopReportRows(report), {
    opening: [
      '<html><head><meta charset="UTF-8"><style>body{font-family:Tahoma,Arial;direction:rtl}table{border-collapse:collapse;width:100%}th,td{border:1px solid #ccc;padding:8px;text-align:right}th{font-weight:bold}</style></head><body>',
      `<h2>${reportTitle}</h2>`,
      ...scope.map(line => `<p>${escapeHtml(line)}</p>`),
      '<table>',
    ],
  })

export function buildWorkshopReportPdf(report: WorkshopReport, scope: string[]) {
  const tables = [{ columns: indicatorTitles, rows: indicatorRows(report) }, ...sectionsOf(report)]
  return toPdf({
    title: reportTitle,
    head: { title: reportTitle, lines: [...scope, `تاريخ التصدير: ${timeOf(new Date())}`] },
    blocks: tables.map(table => ({ kind: 'table', ...table })),
  })
}

export function buildWorkshopInvoicePdf(
  invoice: FinanceRecord,
  workshopName: string,
  repair?: Parameters<typeof collectionOf>[1],
) {
  const { paid, balance } = collectionOf(invoice, repair)
  const title = 'برنتوفا - فاتورة ورشة'
  const money = (amount: string) => moneyOf(invoice, amount || '0')
  const rows = [
    ['رقم الفاتورة', invoice.invoiceNumber],
    ['الحالة', sectionLabel(invoice.status)],
    ['العميل', invoice.customer],
    ['أمر الصيانة', invoice.orderNumber],
    ['المجموع قبل الضريبة', money(invoice.subtotal)],
    ['الضريبة', money(invoice.taxTotal)],
    ['الخصم', money(invoice.discountTotal)],
    ['الإجمالي', money(invoice.grandTotal)],
    ['المحصل', moneyOf(invoice, paid)],
    ['المتبقي', moneyOf(invoice, balance)],
    ['تاريخ الإصدار', timeOf(invoice.issuedAt)],
    ['تاريخ الدفع', timeOf(invoice.paidAt)],
  ].map(([label, value]) => [label, value || '—'])
  const head = { title, lines: [!!workshopName && `الورشة: ${workshopName}`] }
  return toPdf({ title, head, blocks: [{ kind: 'table', columns: ['البيان', 'القيمة'], rows }] })
}

export const invoiceFileName = ({ invoiceNumber, id }: FinanceRecord) =>
  `workshop-invoice-${(invoiceNumber || id || 'invoice').replace(/[^\w-]/g, '-')}.pdf`
