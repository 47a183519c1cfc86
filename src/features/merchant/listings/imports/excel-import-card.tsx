import { useState } from 'react'
import { go } from '@/core/routes/go'
import { personalDraft } from '@/data/auth/personal-draft'
import { merchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { spreadsheetExtensions } from '@/data/product-imports/import-job'
import { reviewImport } from '@/data/product-imports/import-queries'
import { productImportsRepository as imports } from '@/data/product-imports/product-imports-repository'
import { ImportColumns } from '@/features/shared/listings/import-columns'
import { askImport, doubtOf, draftsWait } from '@/features/shared/listings/import-question'
import { type PickedFile, pickDocument } from '@/platform/pick-files'
import { useAction } from '@/shell/saving/use-action'
import { useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { useFields } from '@/ui/fields/use-fields'
import UploadIcon from '~icons/material-symbols/upload-file-outline-rounded'
import { BranchField, useListingBranch } from '../form/branch-field'
import type { ListingForm } from '../form/listing-values'
import { ImportPreviewView } from './import-preview'
import {
  type ImportPreview,
  importFailure,
  importSpreadsheet,
  readingFailure,
  readSpreadsheet,
} from './spreadsheet-import'

/** It stays mounted while not `shown`, so that the file and its preview outlast a look at another way of adding. */
export function ExcelImportCard({ form, shown }: { form: ListingForm; shown: boolean }) {
  const { branch } = useListingBranch(form.values.branchId)
  const [file, setFile] = useState<PickedFile | null>(null)
  const [lastRead, setLastRead] = useState<ImportPreview | null>(null)
  // A job imports the file that it read into the branch that it was read for.
  const preview = lastRead?.file === file && lastRead?.branchId === branch?.id ? lastRead : null

  // An import that was under way when the page was loaded anew is looked for, and says how it ended.
  const confirmation = useFields({ jobId: '' }, {}, { draft: personalDraft('brintova.spreadsheet-import') })

  const read = useAction(
    async (file: PickedFile, branchId: string) =>
      readSpreadsheet(imports, reviewImport, {
        file,
        branchId,
        storeId: await merchantListingsRepository.getMerchantOrganizationId(),
      }),
    {
      done: 'تمت قراءة الملف. راجع المعاينة قبل الاستيراد',
      onDone(result) {
        setLastRead(result)
        confirmation.set({ jobId: result.job.id })
      },
      onFail: (_reason, error) => showSnack(readingFailure(error), { tone: 'danger' }),
      stale: [['product-imports']],
    },
  )
  const confirm = useSave(confirmation, ({ jobId }) => importSpreadsheet(imports, jobId), {
    done: ({ message, job }) => (job.importedRows > 0 ? `${message}\n${draftsWait}` : message),
    lookIn: 'قائمة المنتجات',
    onDone({ job }) {
      setLastRead(read => read && { ...read, job })
      if (job.importedRows > 0) go('/merchant/listings', { replace: true })
    },
    onFail: (reason, error) => showSnack(importFailure(reason, error), { tone: 'danger' }),
    onLeave: () => go('/merchant/listings', { replace: true }),
  })
  if (!shown) return null
  const busy = read.busy || confirm.busy

  async function pickFile() {
    const picked = await pickDocument(spreadsheetExtensions).catch(() =>
      showSnack('تعذر قراءة ملف Excel', { tone: 'danger' }),
    )
    if (picked) setFile(picked)
  }

  function readFile() {
    if (!branch) showSnack('يرجى اختيار الفرع قبل قراءة ملف Excel')
    else if (!file) showSnack('يرجى اختيار ملف Excel أولاً')
    else void read.run(file, branch.id)
  }

  async function importRows({ job, knowsBranch, rows }: ImportPreview) {
    const isSure = knowsBranch && !rows.some(doubtOf)
    if (isSure || (await askImport(job.id))) confirm.submit()
  }

  return (
    <AppPanel
      stack
      title="استيراد من Excel"
      subtitle="ارفع ملف XLSX أو XLS أو CSV. ستظهر معاينة الصفوف والأخطاء قبل الاستيراد."
    >
      <ImportColumns />
      {confirmation.isRestored && !busy && !lastRead && (
        <AppNotice actionLabel="تجاهله" onAction={confirmation.reset}>
          آخر ملف قرأته لم يُستورد بعد. اختره من جديد لاستيراده.
        </AppNotice>
      )}
      <fieldset disabled={busy} className="grid max-w-md min-w-0 grid-cols-1 gap-2">
        <BranchField form={form} />
      </fieldset>
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <AppButton
          outlined
          icon={UploadIcon}
          label={file ? <bdi>{file.name}</bdi> : 'رفع ملف Excel'}
          onPress={busy ? undefined : pickFile}
        />
        <AppButton
          outlined={preview !== null}
          label="قراءة الملف وعرض المعاينة"
          busy={read.busy}
          onPress={file && !confirm.busy ? readFile : undefined}
        />
      </div>
      {preview && (
        <ImportPreviewView
          preview={preview}
          busy={confirm.busy}
          onConfirm={read.busy ? undefined : () => importRows(preview)}
        />
      )}
    </AppPanel>
  )
}
