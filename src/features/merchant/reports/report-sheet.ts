import { escapeHtml, type SheetRows, toXls } from '@/core/exports/sheets'
import { decimal } from '@/core/format/amounts'
import { formatDay } from '@/core/time/dates'
import { formatDate } from '@/core/time/time'
import type { MerchantReportModel } from '@/data/merchant/reports/merchant-report'
import type { ReportType } from '@/data/merchant/reports/merchant-reports-repository'
import { failedSourcesText, isStockKnown, periodLabel, type ReportSubject } from './report-labels'

const titles: Record<ReportType, string> = {
  overview: 'التقرير العام',
  sales: 'تقرير المبيعات',
  products: 'تقرير المنتجات',
  customers: 'تقرير العملاء',
  inventory: 'تقرير المخزون',
  profit: 'تقرير الأرباح والمستحقات',
}

export const reportTypeTitle = (type: ReportType) => titles[type]
export const reportFileKey = (type: ReportType) => `${type}-report`

export function reportRows(report: MerchantReportModel, type: ReportType): SheetRows {
  const { summary } = report
  switch (type) {
    case 'products':
    case 'inventory':
      return [
        ['المنتج', 'رقم القطعة', 'المبيعات', 'الوحدات', 'الطلبات', 'المتاح', 'المحجوز'],
        ...report.productPerformance.map(one => [
          ...[one.productName, one.partNumber, decimal(one.sales), one.unitsSold, one.ordersCount],
          ...(isStockKnown(report) ? [one.availableQuantity, one.reservedQuantity] : ['', '']),
        ]),
      ]
    case 'customers':
      return [
        ['العميل', 'الهاتف', 'الطلبات', 'المبيعات', 'آخر طلب'],
        ...report.customerPerformance.map(one => [
          one.customerName,
          one.phone,
          one.ordersCount,
          decimal(one.sales),
          formatDay(one.lastOrderAt),
        ]),
      ]
    case 'sales':
      return [
        ['التاريخ', 'المبيعات', 'صافي المبيعات', 'الطلبات'],
        ...report.salesSeries.map(one => [
          formatDay(one.date),
          decimal(one.sales),
          decimal(one.netSales),
          one.ordersCount,
        ]),
      ]
    default:
      return [
        ['المؤشر', 'القيمة'],
        ['إجمالي المبيعات', decimal(summary.totalSales)],
        ['صافي مبيعات المتجر', decimal(summary.netSales)],
        ['الطلبات', summary.ordersCount],
        ['متوسط الطلب', decimal(summary.averageOrderValue)],
        ['العملاء', summary.customersCount],
        ['نسبة الإكمال', `${summary.completionRate.toFixed(1)} بالمئة`],
        ['المرتجعات', decimal(summary.refundsAmount)],
      ]
  }
}

export function buildReportExcel(
  report: MerchantReportModel,
  type: ReportType,
  { storeName, branchName }: ReportSubject,
) {
  const failed = failedSourcesText(report)
  return toXls(reportRows(report, type), {
    opening: [
      '<html><head><meta charset="UTF-8">',
      '<style>',
      'body{font-family:Tahoma,Arial;direction:rtl;}',
      '.title{background:#0B1726;color:#fff;font-size:22px;font-weight:bold;padding:14px;}',
      '.sub{background:#FFF4E5;color:#7A3B00;font-weight:bold;padding:9px;}',
      'table{border-collapse:collapse;width:100%;} th{background:#0B1726;color:#fff;}',
      'th,td{border:1px solid #CBD5E1;padding:8px;text-align:right;}',
      'tr:nth-child(even){background:#F8FAFC;} .kpi{font-weight:bold;color:#0B1726;}',
      '</style></head><body>',
      `<div class="title">برنتوفا - ${escapeHtml(reportTypeTitle(type))}</div>`,
      `<div class="sub">تاريخ التصدير: ${formatDate(new Date(), 'yyyy-MM-ddTHH:mm:ss')}</div>`,
      `<div class="sub">الفترة: ${periodLabel(report)}</div>`,
      ...(storeName ? [`<div class="sub">المتجر: ${escapeHtml(storeName)}</div>`] : []),
      ...(branchName ? [`<div class="sub">الفرع: ${escapeHtml(branchName)}</div>`] : []),
      ...(failed ? [`<div class="sub">${failed}</div>`] : []),
      '<table>',
    ],
  })
}
