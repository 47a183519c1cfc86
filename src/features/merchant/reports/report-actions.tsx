import { formatDate } from '@/core/time/time'
import type { MerchantReportModel } from '@/data/merchant/reports/merchant-report'
import type { ReportType } from '@/data/merchant/reports/merchant-reports-repository'
import { useExport } from '@/shell/page/use-export'
import { AppButton } from '@/ui/buttons/app-button'
import { showSnack } from '@/ui/feedback/snack'
import DownloadIcon from '~icons/material-symbols/download-rounded'
import PdfIcon from '~icons/material-symbols/picture-as-pdf-outline-rounded'
import TableIcon from '~icons/material-symbols/table-outline-rounded'
import type { ReportSubject } from './report-labels'
import { buildReportPdf } from './report-pdf'
import { buildReportExcel, reportFileKey, reportRows } from './report-sheet'

const textsOf = (format: string) => ({
  done: (name: string) => `تم تصدير ${format} إلى التنزيلات: ${name}`,
  failed: (reason: string) => `تعذر تصدير ${format}: ${reason}`,
  unsaved: `لم يتم حفظ ملف ${format}`,
})

interface ReportActionsProps {
  report: MerchantReportModel
  type: ReportType
  subject: ReportSubject
}

export function ReportActions({ report, type, subject }: ReportActionsProps) {
  const fileName = () => `${reportFileKey(type)}-${formatDate(new Date(), 'yyyy-MM-dd')}`
  const pdf = useExport(
    async () => ({ name: `${fileName()}.pdf`, bytes: await buildReportPdf(report, type, subject) }),
    textsOf('PDF'),
  )
  const excel = useExport(
    () => ({ name: `${fileName()}.xls`, bytes: buildReportExcel(report, type, subject) }),
    textsOf('Excel'),
  )

  const button = (file: typeof pdf) => ({
    small: true,
    outlined: true,
    disabled: (pdf.busy || excel.busy) && !file.busy,
    onPress: () => (reportRows(report, type).length > 1 ? file.run() : showSnack('لا توجد بيانات للتصدير')),
  })
  return (
    <div className="flex flex-wrap gap-2">
      <AppButton {...button(pdf)} icon={PdfIcon} label="PDF" busy={pdf.busy} />
      <AppButton {...button(excel)} icon={TableIcon} label="Excel" busy={excel.busy} />
      <AppButton {...button(pdf)} icon={DownloadIcon} label="حفظ PDF" disabled={pdf.busy || excel.busy} />
    </div>
  )
}
