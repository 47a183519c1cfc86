import { toPdf } from '@/core/exports/to-pdf'
import { formatDate } from '@/core/time/time'
import type { AdminManagementReportBundle } from '../report-bundle'
import { managementReportPdf } from './report-pdf'
import { buildManagementCsv, buildManagementExcel } from './report-sheets'

export type ExportKind = 'pdf' | 'excel' | 'csv'

export async function exportReport(kind: ExportKind, report: AdminManagementReportBundle, generatedBy: string) {
  const name = `brintova-management-report-${formatDate(new Date(), 'yyyyMMdd-HHmm')}`
  if (kind === 'csv') return { name: `${name}.csv`, bytes: buildManagementCsv(report) }
  if (kind === 'excel') return { name: `${name}.xls`, bytes: buildManagementExcel(report) }
  return { name: `${name}.pdf`, bytes: await toPdf(managementReportPdf(report, generatedBy)) }
}
