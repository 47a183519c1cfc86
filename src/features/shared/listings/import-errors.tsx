import type { ImportJob } from '@/data/product-imports/import-job'
import { importRowsQuery } from '@/data/product-imports/import-queries'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppAnimatedListView } from '@/ui/layout/app-animated-list-view'
import type { RowActions } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'

function ImportErrors({ job, answer }: { job: ImportJob } & Asked<void>) {
  const rows = usePageData(importRowsQuery(job.id))
  return (
    <AppDialog kind="sheet" title="أخطاء الملف" onDismiss={() => answer()}>
      <p className="mb-3 text-sm text-muted">
        لن تُستورد هذه الصفوف. صحّحها وارفعها وحدها في ملف جديد، فالصفوف الأخرى تُستورد من هذا الملف.
      </p>
      <PageState of={rows} errorTitle="تعذر تحميل الأخطاء">
        {all => (
          <AppAnimatedListView
            items={all.filter(row => !row.isValid)}
            keyOf={row => row.rowNumber || `at ${all.indexOf(row)}`}
            height={48}
          >
            {row => (
              <div key={row.rowNumber} className="border-t border-line pt-2">
                <p className="font-bold">
                  {isolate([`الصف ${row.rowNumber}`, row.productName].filter(Boolean).join(': '))}
                </p>
                <p className="text-danger">{isolate(row.errorSummary)}</p>
              </div>
            )}
          </AppAnimatedListView>
        )}
      </PageState>
    </AppDialog>
  )
}

/** What the server found wrong in a file, row by row. */
export const showImportErrors = (job: ImportJob) => ask(ImportErrors, { job })

export const errorsAction = (job: ImportJob): RowActions[number] =>
  job.invalidRows > 0 && { label: 'عرض الأخطاء', onPress: () => void showImportErrors(job) }
