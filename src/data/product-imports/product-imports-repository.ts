import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { rowsOf } from '@/core/http/reply'
import { isMap, toMap, toWhole } from '@/core/read/read'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { toldRows } from '@/data/organizations/told-rows'
import type { PickedFile } from '@/platform/pick-files'
import { ImportJob, ImportRow } from './import-job'
import { plainCsv } from './plain-csv'

interface Upload {
  file: PickedFile
  /** The number or the public id. */
  branchId: string
  organizationId?: string
  organizationPublicId?: string
}

function jobIn(reply: ApiResponse) {
  const { data } = toMap(reply.data)
  if (!isMap(data)) throw new Error('تعذر قراءة بيانات مهمة الاستيراد')
  return ImportJob.fromMap(data)
}

const isCsv = ({ name }: PickedFile) => /\.csv$/i.test(name)

/** How many rows a text file has below its headings; the other formats do not tell. */
const rowsIn = (file: PickedFile, bytes: Uint8Array) =>
  isCsv(file)
    ? new TextDecoder()
        .decode(bytes)
        // A cell may hold line feeds.
        .replace(/"[^"]*"/g, '""')
        .split(/\r?\n/)
        .filter(line => line.trim()).length - 1
    : null

export class ProductImportsRepository {
  constructor(private readonly api: ApiClient) {}

  async upload({ file, branchId, ...store }: Upload) {
    if (!file.bytes.length) throw new Error('تعذر قراءة ملف Excel')
    const bytes = isCsv(file) ? plainCsv(file.bytes) : file.bytes
    const form = new FormData()
    form.append('file', new Blob([bytes], { type: file.type }), file.name)
    const branchKey = toWhole(branchId) === null ? 'branchPublicId' : 'branchId'
    const fields = filled({ ...store, [branchKey]: branchId })
    for (const [name, value] of Object.entries(fields)) form.append(name, String(value))
    const rows = rowsIn(file, bytes)
    // Nobody can correct a job, so one that differs is of another file or for another branch.
    const isOfFile = (job: ImportJob) =>
      job.fileName === file.name &&
      (!job[branchKey] || job[branchKey] === branchId.trim()) &&
      (rows === null || job.totalRows === rows)
    return createNew(
      async () => jobIn(await this.api.uploadMultipart(ApiEndpoints.productImportUpload, form)),
      async () => (await this.getJobs()).filter(isOfFile),
      () => true,
    )
  }

  async getJobs() {
    return toldRows(await this.api.get(ApiEndpoints.productImportJobs)).map(ImportJob.fromMap)
  }

  async getJob(jobId: string) {
    return jobIn(await this.api.get(ApiEndpoints.productImportJob(jobId), { forceRefresh: true }))
  }

  async getRows(jobId: string) {
    return rowsOf(await this.api.get(ApiEndpoints.productImportRows(jobId))).map(ImportRow.fromMap)
  }

  /** A large import outlasts a connection, so after a lost answer the job is read until it shows the outcome. */
  confirm(jobId: string) {
    return writeOrConfirm(
      async () => jobIn(await this.api.post(ApiEndpoints.productImportConfirm(jobId), { receiveTimeout: 120_000 })),
      async () => {
        const job = await this.getJob(jobId)
        const isOver = job.importedRows > 0 || job.completedAt || job.isCompleted || job.hasFailed
        return isOver ? job : null
      },
    )
  }
}

export const productImportsRepository = new ProductImportsRepository(apiClient)
