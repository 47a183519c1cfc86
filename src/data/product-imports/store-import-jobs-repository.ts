import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { createNew } from '@/core/saving/write-or-confirm'
import { listOf, MerchantMarketRepository } from '@/data/merchant/merchant-market-repository'
import { ImportJob } from './import-job'
import { ProductImportsRepository } from './product-imports-repository'

/** A store's import jobs, registered by a file's name and address instead of an upload. */
export class StoreImportJobsRepository extends MerchantMarketRepository {
  async getImportJobs() {
    const path = ApiEndpoints.merchantImportJobs(await this.requireMerchantOrganizationId())
    return listOf(await this.api.get(path)).map(ImportJob.fromMap)
  }

  async createImportJob(job: { fileName: string; fileUrl: string }) {
    const path = ApiEndpoints.merchantImportJobs(await this.requireMerchantOrganizationId())
    const data = filled(job)
    await createNew(
      () => this.api.post(path, { data }),
      // Nobody can correct a job.
      async () => (await this.getImportJobs()).filter(job => job.fileName === data.fileName),
      () => true,
    )
  }

  async executeImportJob(jobId: string) {
    if (!jobId.trim()) throw new Error('معرّف مهمة الاستيراد مطلوب')
    await new ProductImportsRepository(this.api).confirm(jobId.trim())
  }
}

export const storeImportJobsRepository = new StoreImportJobsRepository(apiClient)
