import { toCsv, toXls } from '@/core/exports/sheets'
import type { AdminManagementReportBundle } from '../report-bundle'
import { activeFilterItems } from '../report-filters'
import { kpis, type Metric, metricLines, providerMetrics, subscriptionMetrics } from '../report-metrics'
import { filterReachText, inLanguage, partialDataText, reportDateTime } from '../report-words'

export const reportTitle = (arabic: boolean) => (arabic ? 'التقارير الإدارية - برنتوفا' : 'Brintova Management Reports')

const subscriptionCounts: Metric[] = [
  ['totalSubscriptions', 'إجمالي الاشتراكات', 'Total subscriptions'],
  ['activeSubscriptions', 'النشطة', 'Active'],
  ['pendingSubscriptions', 'قيد المراجعة', 'Pending review'],
  ['expiringSubscriptions', 'قرب الانتهاء', 'Expiring soon'],
]
const revenues = subscriptionMetrics.filter(([figure]) => figure.endsWith('Revenue'))
const providerCounts = providerMetrics.filter(([figure]) => figure !== 'providers')

/** Section, item, value and note. A report that lacks a source says so in its first row; its filters and its date come last. */
export function exportRows({ figures, filters, warnings, generatedAt }: AdminManagementReportBundle, arabic = true) {
  const text = inLanguage(arabic)
  const section = (name: string, metrics: Metric[]) =>
    metricLines(figures, metrics, arabic).map(({ label, value }) => [name, label, value, ''])
  const warning = [
    text('تنبيه', 'Warning'),
    text('التقرير غير مكتمل', 'Incomplete report'),
    '',
    partialDataText(arabic),
  ]
  return [
    arabic ? ['القسم', 'البند', 'القيمة', 'ملاحظة'] : ['Section', 'Item', 'Value', 'Note'],
    ...(warnings.length ? [warning] : []),
    ...kpis(figures, arabic).map(kpi => [text('المؤشرات الإدارية', 'Admin KPIs'), kpi.label, kpi.value, kpi.hint]),
    ...section(text('الاشتراكات', 'Subscriptions'), subscriptionCounts),
    ...section(text('الإيرادات', 'Revenue'), revenues),
    ...section(text('المزودون', 'Providers'), providerCounts),
    ...section(text('الحسابات', 'Accounts'), [['totalUsers', 'إجمالي المستخدمين', 'Total users']]),
    ...section(text('سجل الإدارة', 'Admin audit'), [['auditRecords', 'عدد السجلات', 'Audit records']]),
    ...activeFilterItems(filters, arabic).map(({ label, value }, n) => [
      text('الفلاتر', 'Filters'),
      label,
      value,
      n ? '' : filterReachText(arabic),
    ]),
    [text('التقرير', 'Report'), text('تاريخ الإنشاء', 'Generated'), reportDateTime(generatedAt), ''],
  ]
}

export const buildManagementCsv = (report: AdminManagementReportBundle, arabic = true) =>
  toCsv(exportRows(report, arabic), { finalLineFeed: true })

export const buildManagementExcel = (report: AdminManagementReportBundle, arabic = true) =>
  toXls(exportRows(report, arabic), {
    marked: false,
    opening: [
      `<html><head><meta charset="utf-8"></head><body dir="${arabic ? 'rtl' : 'ltr'}">`,
      `<h2>${reportTitle(arabic)}</h2>`,
      '<table border="1" cellspacing="0" cellpadding="6">',
    ],
  })
