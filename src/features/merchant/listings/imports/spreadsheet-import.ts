import { counted } from '@/core/format/counted'
import { ApiException, UserFacingError } from '@/core/http/api-exception'
import { toWhole } from '@/core/read/read'
import { writeMayHaveReachedServer } from '@/core/saving/write-or-confirm'
import type { ImportJob } from '@/data/product-imports/import-job'
import type { ImportReview } from '@/data/product-imports/import-review'
import type { ProductImportsRepository } from '@/data/product-imports/product-imports-repository'
import type { PickedFile } from '@/platform/pick-files'

interface Spreadsheet {
  file: PickedFile
  branchId: string
  /** The store's number or public id. */
  storeId: string | null
}

/** Has the server read and check the rows; nothing is listed yet. `review` looks for those that the branch has. */
export async function readSpreadsheet(
  imports: ProductImportsRepository,
  review: (jobId: string) => Promise<ImportReview>,
  { file, branchId, storeId }: Spreadsheet,
) {
  if (!storeId?.trim()) throw new Error(unknownStore)
  const store = toWhole(storeId) === null ? { organizationPublicId: storeId } : { organizationId: storeId }
  const job = await imports.upload({ file, branchId, ...store })
  const { branchName, knowsBranch, rows } = job.id ? await review(job.id) : unread
  return { file, branchId, job, branchName, knowsBranch, rows }
}

const unread: Omit<ImportReview, 'job'> = { branchName: '', knowsBranch: false, rows: [] }

export type ImportPreview = Awaited<ReturnType<typeof readSpreadsheet>>

const unknownStore = 'تعذر تحديد بيانات المتجر. يرجى إعادة تسجيل الدخول أو تحديث ملف المتجر.'

export function readingFailure(error: unknown) {
  if (error instanceof ApiException)
    return error.statusCode === 500 ? 'لم تكتمل قراءة الملف. حاول مرة أخرى.' : error.userMessage
  const reason = UserFacingError.message(error)
  return reason === unknownStore || reason.startsWith('تعذر قراءة ملف') ? reason : `تعذر قراءة ملف Excel: ${reason}`
}

const allImported = (job: ImportJob) => `تم استيراد ${counted(job.importedRows, 'منتج', 'منتجات')} بنجاح`

const finished = (job: ImportJob) =>
  job.skippedRows
    ? `تم استيراد ${counted(job.importedRows, 'منتج', 'منتجات')}، وتم تجاوز ${counted(job.skippedRows, 'صف يحتاج مراجعة', 'صفوف تحتاج مراجعة')}`
    : allImported(job)

function confirmed(job: ImportJob) {
  if (job.importedRows <= 0)
    return job.isCompleted ? finished(job) : 'بدأ الاستيراد. ستظهر المنتجات في قائمتك بعد قليل.'
  // Servers differ on whether the skipped rows include the invalid ones; there are never more than the file had left.
  const left = job.totalRows ? job.totalRows - job.importedRows : Number.POSITIVE_INFINITY
  const ignored = Math.min(job.invalidRows + job.skippedRows, left)
  return ignored > 0
    ? `${allImported(job)}، وتم تجاهل ${counted(ignored, 'صف غير صالح أو مكرر', 'صفوف غير صالحة أو مكررة')}`
    : allImported(job)
}

export const importFailure = (reason: string, error: unknown) =>
  writeMayHaveReachedServer(error)
    ? 'ربما بدأ الاستيراد رغم انقطاع الاتصال. انتظر قليلًا، ثم راجع قائمة المنتجات قبل أن تعيده.'
    : reason

/** Imports the valid rows. */
export async function importSpreadsheet(imports: ProductImportsRepository, jobId: string) {
  const job = await imports.confirm(jobId)
  if (job.hasFailed && !job.importedRows) throw new Error('لم يكتمل الاستيراد. راجع الملف وحاول مرة أخرى.')
  return { job, message: confirmed(job) }
}
