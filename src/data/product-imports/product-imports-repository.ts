import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { rowsOf } from '@/core/http/reply'
import { isMap, toMap, toWhole } from '@/core/read/read'
import type { PickedFile } from '@/platform/pick-files'
import { ImportJob, ImportRow } from './import-job'

interface Upload {
  file: PickedFile
  /** The number or the public id. */
  branchId: string
  organizationId?: string
  organizationPublicId?: string
}

const pause = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms))
const mostPolls = 90

function jobIn(reply: ApiResponse) {
  const { data } = toMap(reply.data)
  if (!isMap(data)) throw new Error('تعذر قراءة بيانات مهمة الاستيراد')
  return ImportJob.fromMap(data)
}

/** The line broke or a gateway gave up, while the server may still be importing. */
export const mayStillBeImporting = (error: unknown) =>
  error instanceof ApiException &&
  (error.isTransientNetworkFailure || [500, 502, 503, 504].includes(error.statusCode ?? 0))

export class ProductImportsRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly wait = pause,
  ) {}

  async upload({ file, branchId, organizationId = '', organizationPublicId = '' }: Upload) {
    if (!file.bytes.length) throw new Error('تعذر قراءة ملف Excel')
    const form = new FormData()
    form.append('file', new Blob([file.bytes], { type: file.type }), file.name)
    const fields = {
      organizationId,
      organizationPublicId,
      [toWhole(branchId) === null ? 'branchPublicId' : 'branchId']: branchId,
    }
    for (const [name, value] of Object.entries(fields)) if (value.trim()) form.append(name, value.trim())
    return jobIn(await this.api.uploadMultipart(ApiEndpoints.productImportUpload, form))
  }

  async getJobs() {
    return rowsOf(await this.api.get(ApiEndpoints.productImportJobs)).map(ImportJob.fromMap)
  }

  async getJob(jobId: string) {
    return jobIn(await this.api.get(ApiEndpoints.productImportJob(jobId), { forceRefresh: true }))
  }

  async getRows(jobId: string) {
    return rowsOf(await this.api.get(ApiEndpoints.productImportRows(jobId))).map(ImportRow.fromMap)
  }

  /** A large import outlasts a connection, so after a lost answer the job is watched until it shows the outcome. */
  async confirm(jobId: string) {
    try {
      return jobIn(await this.api.post(ApiEndpoints.productImportConfirm(jobId), { receiveTimeout: 120_000 }))
    } catch (error) {
      const job = mayStillBeImporting(error) && (await this.watch(jobId))
      if (!job) throw error
      return job
    }
  }

  private async watch(jobId: string) {
    for (let poll = 0; poll < mostPolls; poll++) {
      await this.wait(poll < 5 ? 800 : 1800)
      const job = await this.getJob(jobId).catch(() => null)
      if (job && (job.importedRows > 0 || job.completedAt || job.isCompleted)) return job
      if (job?.hasFailed && !job.validRows) break
    }
    return null
  }
}

export const productImportsRepository = new ProductImportsRepository(apiClient)
