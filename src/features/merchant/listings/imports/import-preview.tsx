import type { ReviewedRow } from '@/data/product-imports/import-review'
import { doubtOf, priceText } from '@/features/shared/listings/import-question'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import ValidIcon from '~icons/material-symbols/check-circle-outline-rounded'
import ErrorIcon from '~icons/material-symbols/error-outline-rounded'
import type { ImportPreview } from './spreadsheet-import'

const columns: Columns<ReviewedRow> = [
  { title: '#', cell: row => `الصف ${row.rowNumber}`, sortBy: row => row.rowNumber },
  { title: 'اسم المنتج', cell: row => row.productName },
  { title: 'SKU', cell: row => row.partNumber },
  { title: 'الفئة', cell: row => row.category },
  { title: 'الحالة', cell: row => row.condition },
  { title: 'السعر', cell: priceText },
  { title: 'الكمية', cell: row => row.quantity },
  { title: 'الفرع', cell: row => row.branch },
  { title: 'التحقق', cell: row => <Verdict row={row} />, sortBy: row => Number(row.isValid), onCard: 'corner' },
]

function Verdict({ row }: { row: ReviewedRow }) {
  if (doubtOf(row)) return <AppCardStatus tone="warning" label={doubtOf(row)} />
  if (row.isValid) return <ValidIcon role="img" aria-label="صالح" className="size-5 text-success" />
  return (
    <span title={row.errorSummary} className="flex max-w-64 items-start gap-1 text-sm font-bold text-danger">
      <ErrorIcon role="img" aria-label="غير صالح" className="size-5 shrink-0" />
      <span className="line-clamp-3">{isolate(row.errorSummary)}</span>
    </span>
  )
}

interface ImportPreviewProps {
  preview: ImportPreview
  busy: boolean
  onConfirm?: () => void
}

export function ImportPreviewView({ preview: { job, rows, branchName }, busy, onConfirm }: ImportPreviewProps) {
  const { validRows: valid, invalidRows: invalid } = job
  return (
    <>
      <div className="flex flex-wrap gap-2">
        <AppCardStatus tone="success" label={`جاهز للاستيراد: ${valid}`} />
        <AppCardStatus tone="error" label={`به أخطاء: ${invalid}`} />
        {branchName && <AppCardStatus label={`إلى ${branchName}`} />}
      </div>
      {valid > 0 && invalid > 0 && (
        <AppNotice tone="warning">
          {`سيتم استيراد ${valid} منتجًا صالحًا فقط، وسيتم تجاهل ${invalid} صف غير صالح مع الاحتفاظ بسبب الخطأ في المعاينة.`}
        </AppNotice>
      )}
      <AppButton
        label={invalid ? `استيراد ${valid} منتجًا صالحًا` : 'استيراد المنتجات'}
        busy={busy}
        onPress={valid && job.id && !job.isCompleted ? onConfirm : undefined}
        className="sm:w-fit"
      />
      <AppList
        label="معاينة الصفوف"
        rows={rows}
        keyOf={row => row.rowNumber || `at ${rows.indexOf(row)}`}
        columns={columns}
        empty={<p className="text-center text-muted">لا توجد صفوف للمعاينة</p>}
      />
    </>
  )
}
