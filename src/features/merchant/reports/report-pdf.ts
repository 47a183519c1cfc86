import type { PdfBlock, PdfDocument, PdfTable } from '@/core/exports/pdf-document'
import { toPdf } from '@/core/exports/to-pdf'
import { counted } from '@/core/format/counted'
import { cutTitle } from '@/core/format/cut-title'
import { formatNumber } from '@/core/format/number'
import { formatDate } from '@/core/time/time'
import type { MerchantReportModel } from '@/data/merchant/reports/merchant-report'
import type { ReportType } from '@/data/merchant/reports/merchant-reports-repository'
import {
  areOrdersKnown,
  areStockTotalsKnown,
  failedSourcesText,
  isStockKnown,
  type ReportSubject,
  reportDate,
  reportOrderStatusLabel,
  reportPaymentStatusLabel,
} from './report-labels'
import { reportTypeTitle } from './report-sheet'

const number = (value: number) => formatNumber(value, { decimals: 2 })

function currencyName(currency: string) {
  const code = currency.trim().toUpperCase()
  if (['', 'YER', 'YE', 'RIAL', 'RIYAL'].includes(code)) return 'ريال يمني'
  return { SAR: 'ريال سعودي', USD: 'دولار أمريكي' }[code] ?? currency.trim()
}

function compactMoney(value: number) {
  const inUnits = (unit: number, name: string) => `${(value / unit).toFixed(value % unit ? 1 : 0)} ${name}`
  if (value >= 1_000_000) return inUnits(1_000_000, 'مليون')
  return value >= 1000 ? inUnits(1000, 'ألف') : number(value)
}

const statuses = new Map([
  ['PENDING', 'معلق'],
  ['PENDING_PAYMENT', 'بانتظار الدفع'],
  ['CANCELED', 'ملغي'],
  ['PROCESSING', 'قيد المعالجة'],
])

const statusRows = (counts: Record<string, number>, labelOf: (code: string) => string) =>
  Object.entries(counts).map(([sent, count]) => {
    const code = sent.trim().toUpperCase()
    return [statuses.get(code) ?? labelOf(code).replaceAll('_', ' '), count]
  })

/** Without rows it is left out, unless there is something to say in their place. */
const section = (
  text: string,
  [first = '', ...others]: string[],
  rows: PdfTable['rows'],
  empty?: string,
): PdfBlock[] =>
  rows.length || empty
    ? [
        { kind: 'heading', text },
        { kind: 'table', columns: [{ title: first, share: others.length > 1 ? 2.5 : 1 }, ...others], rows, empty },
      ]
    : []

function salesChart({ salesSeries }: MerchantReportModel): PdfBlock[] {
  if (!salesSeries.length) return []
  const points = salesSeries.slice(0, 8).map(({ date, sales }) => ({
    label: date ? `يوم ${date.getDate()} شهر ${date.getMonth() + 1}` : 'غير محدد',
    value: sales,
    text: compactMoney(sales),
  }))
  const empty = 'لا توجد مبيعات يومية في الفترة المحددة.'
  return [
    { kind: 'heading', text: cutTitle('المبيعات اليومية', 'أول', 8, salesSeries) },
    { kind: 'bars', charts: [{ points: points.some(point => point.value > 0) ? points : [], empty }] },
  ]
}

/** The same for every type of report; the type is only named in the head. */
export function reportDocument(
  report: MerchantReportModel,
  type: ReportType,
  { storeName, branchName }: ReportSubject,
  now: Date,
): PdfDocument {
  const { summary, inventory, finance, filters } = report
  const money = (amount: number) => `${number(amount)} ${currencyName(summary.currency)}`
  const stock = (value: number) => (areStockTotalsKnown(report) ? number(value) : '-')
  const held = (value: number) => (isStockKnown(report) ? number(value) : '-')
  const ifOrdersKnown = (empty: string) => (areOrdersKnown(report) ? empty : undefined)
  const failed = failedSourcesText(report)
  return {
    title: reportTypeTitle(type),
    author: 'برنتوفا',
    head: {
      title: 'تقرير التاجر',
      lines: [
        !!storeName && `المتجر: ${[storeName, branchName].filter(Boolean).join(' - ')}`,
        `الفترة: ${reportDate(filters.dateFrom)} إلى ${reportDate(filters.dateTo)}`,
        `نوع التقرير: ${reportTypeTitle(type)}`,
        `تاريخ التصدير: ${formatDate(now, 'dd-MM-yyyy HH:mm')}`,
      ],
    },
    footer: { start: 'برنتوفا تقرير التاجر', beforePageNumber: `${formatDate(now, 'dd-MM-yyyy')} ` },
    blocks: [
      failed !== '' && { kind: 'note', tone: 'danger', text: failed },
      {
        kind: 'tiles',
        perRow: 4,
        tiles: [
          { label: 'إجمالي المبيعات', value: money(summary.totalSales) },
          { label: 'صافي مبيعات المتجر', value: money(summary.netSales) },
          { label: 'الطلبات', value: summary.ordersCount },
          { label: 'متوسط الطلب', value: money(summary.averageOrderValue) },
          { label: 'المرتجعات', value: money(summary.refundsAmount) },
          { label: 'العملاء', value: summary.customersCount },
          { label: 'نسبة الإكمال', value: `${summary.completionRate.toFixed(1)} بالمئة` },
        ],
      },
      inventory.lowStockProducts > 0 && {
        kind: 'note',
        tone: 'warning',
        title: 'تنبيه مخزون منخفض',
        text: `يوجد ${counted(inventory.lowStockProducts, 'منتج منخفض المخزون ويحتاج مراجعة', 'منتجات منخفضة المخزون وتحتاج مراجعة')}`,
      },
      ...salesChart(report),
      ...section(
        'حالات الطلبات',
        ['الحالة', 'العدد'],
        statusRows(report.orderStatusCounts, reportOrderStatusLabel),
        ifOrdersKnown('لا توجد حالات طلبات'),
      ),
      ...section(
        'حالات الدفع',
        ['الحالة', 'العدد'],
        statusRows(report.paymentStatusCounts, reportPaymentStatusLabel),
        ifOrdersKnown('لا توجد حالات دفع'),
      ),
      ...section(
        'أداء الفروع',
        ['الفرع', 'المبيعات', 'الطلبات', 'متوسط الطلب'],
        report.branchPerformance.map(one => [
          one.branchName,
          number(one.sales),
          one.ordersCount,
          number(one.averageOrderValue),
        ]),
      ),
      ...section(
        cutTitle('أداء المنتجات', 'أعلى', 12, report.productPerformance),
        ['المنتج', 'المبيعات', 'الوحدات', 'المتاح', 'المحجوز'],
        report.productPerformance
          .slice(0, 12)
          .map(one => [
            one.productName,
            number(one.sales),
            one.unitsSold,
            held(one.availableQuantity),
            held(one.reservedQuantity),
          ]),
      ),
      ...section(
        'أفضل العملاء',
        ['العميل', 'الهاتف', 'الطلبات', 'المبيعات'],
        report.customerPerformance
          .slice(0, 10)
          .map(one => [one.customerName, one.phone ?? '-', one.ordersCount, number(one.sales)]),
      ),
      ...section(
        'المخزون والأرباح',
        ['المؤشر', 'القيمة'],
        [
          ['إجمالي المنتجات', stock(inventory.totalProducts)],
          ['المخزون المنخفض', stock(inventory.lowStockProducts)],
          ['نفد من المخزون', stock(inventory.outOfStockProducts)],
          ['قيمة المخزون', inventory.inventoryValue === null ? '-' : number(inventory.inventoryValue)],
          ['إجمالي المبيعات', number(finance.grossSales || summary.totalSales)],
          ['العمولة', number(finance.commissionAmount)],
          ['صافي المستحقات', number(finance.netReceivable)],
        ],
      ),
    ],
  }
}

export const buildReportPdf = (report: MerchantReportModel, type: ReportType, subject: ReportSubject) =>
  toPdf(reportDocument(report, type, subject, new Date()))
