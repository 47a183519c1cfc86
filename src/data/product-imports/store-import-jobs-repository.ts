import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { rowsOf } from '@/core/http/reply'
import { MerchantMarketRepository } from '@/data/merchant/merchant-market-repository'
import { ImportJob } from './import-job'

/** A store's import jobs, registered by a file's name and address instead of an upload. */
export class StoreImportJobsRepository extends MerchantMarketRepository {
  async getImportJobs() {
    const path = ApiEndpoints.merchantImportJobs(await this.requireMerchantOrganizationId())
    return rowsOf(await this.api.get(path)).map(ImportJob.fromMap)
  }

  async createImportJob({ fileName, fileUrl }: { fileName: string; fileUrl: string }) {
    const path = ApiEndpoints.merchantImportJobs(await this.requireMerchantOrganizationId())
    await this.api.post(path, { data: { fileName: fileName.trim(), fileUrl: fileUrl.trim() || undefined } })
  }

  async executeImportJob(jobId: string) {
    if (!jobId.trim()) throw new Error('معرّف مهمة الاستيراد مطلوب')
    await this.api.post(ApiEndpoints.productImportConfirm(jobId.trim()))
  }
}

export const storeImportJobsRepository = new StoreImportJobsRepository(apiClient)
