import type { PdfBlock, PdfDocument } from '@/core/exports/pdf-document'
import type { AdminManagementReportBundle } from '../report-bundle'
import type { ReportFigures } from '../report-figures'
import { activeFilterItems, periodLabel } from '../report-filters'
import { insights, kpis, type Metric, metricLines, providerMetrics, subscriptionMetrics } from '../report-metrics'
import { providerTypePoints, subscriptionRevenuePoints, subscriptionStatusPoints } from '../report-series'
import { filterReachText, formatCompact, inLanguage, partialDataText, reportDateTime } from '../report-words'
import { reportTitle } from './report-sheets'

export function managementReportPdf(
  report: AdminManagementReportBundle,
  generatedBy: string,
  arabic = true,
): PdfDocument {
  const { figures, filters } = report
  const text = inLanguage(arabic)
  const generated = reportDateTime(report.generatedAt)
  const period = periodLabel(filters, arabic)
  const heading = (ar: string, en: string): PdfBlock => ({ kind: 'heading', text: text(ar, en) })
  const table = (columns: string[], metrics: Metric[]): PdfBlock => ({
    kind: 'table',
    columns,
    rows: metricLines(figures, metrics, arabic).map(({ label, value }) => [label, value]),
  })

  return {
    title: reportTitle(arabic),
    author: generatedBy,
    creator: 'Brintova Admin Dashboard',
    english: !arabic,
    head: {
      title: text('التقارير الإدارية', 'Management Reports'),
      lines: [text('تقرير تنفيذي شامل من لوحة إدارة برنتوفا', 'Executive report from Brintova Admin Dashboard')],
      aside: [text('تاريخ الإنشاء', 'Generated'), generated, text('بواسطة ', 'By ') + generatedBy],
    },
    footer: {
      start: text('برنتوفا - تقرير إداري إلكتروني', 'Brintova - Electronic Management Report'),
      middle: text('تم الإنشاء في ', 'Generated at ') + generated,
    },
    blocks: [
      report.warnings.length > 0 && {
        kind: 'note',
        tone: 'warning',
        title: text('التقرير غير مكتمل', 'Incomplete report'),
        text: partialDataText(arabic),
      },
      {
        kind: 'note',
        title: text('الملخص التنفيذي', 'Executive Summary'),
        text: `${text(
          `يعرض هذا التقرير مؤشرات الأداء الرئيسية لمنصة برنتوفا خلال الفترة ${period}. ويهدف إلى مساعدة الإدارة العليا على قراءة الأداء واتخاذ قرارات تشغيلية ومالية أسرع.`,
          `This report summarizes Brintova KPIs for ${period}. It supports executive operational and financial decisions.`,
        )}\n${filterReachText(arabic)}`,
      },
      { kind: 'chips', chips: activeFilterItems(filters, arabic).map(({ label, value }) => `${label}: ${value}`) },
      heading('مؤشرات الأداء الرئيسية', 'Key Performance Indicators'),
      { kind: 'tiles', perRow: 3, tiles: kpis(figures, arabic).map(({ label, value }) => ({ label, value })) },
      heading('الرسوم البيانية', 'Charts'),
      ...chartRows(figures, arabic),
      heading('التحليلات الذكية والتوصيات', 'Smart Insights & Recommendations'),
      ...insights(figures, arabic).map(({ title, message }): PdfBlock => ({ kind: 'note', title, text: message })),
      heading('تقرير الاشتراكات', 'Subscriptions Report'),
      table([text('المؤشر', 'Metric'), text('القيمة', 'Value')], subscriptionMetrics),
      heading('تقرير المزودين', 'Providers Report'),
      table([text('التصنيف', 'Category'), text('العدد', 'Count')], providerMetrics),
    ],
  }
}

function chartRows(figures: ReportFigures, arabic: boolean): PdfBlock[] {
  const text = inLanguage(arabic)
  const chart = (title: string, points: { label: string; value: number | undefined }[]) => ({
    title,
    points: points.flatMap(({ label, value }) =>
      value === undefined ? [] : { label, value, text: formatCompact(value) },
    ),
    empty: 'لا توجد بيانات',
  })
  return [
    {
      kind: 'bars',
      charts: [
        chart(text('إيرادات الاشتراكات', 'Subscription Revenue'), subscriptionRevenuePoints(figures)),
        chart(text('حالة الاشتراكات', 'Subscription Status'), subscriptionStatusPoints(figures)),
      ],
    },
    {
      kind: 'bars',
      charts: [
        chart(text('توزيع المزودين', 'Provider Distribution'), providerTypePoints(figures)),
        chart(text('مؤشرات الإدارة', 'Admin Indicators'), [
          { label: text('المستخدمون', 'Users'), value: figures.totalUsers },
          { label: text('المتاجر', 'Stores'), value: figures.stores },
          { label: text('الورش', 'Workshops'), value: figures.workshops },
        ]),
      ],
    },
  ]
}
