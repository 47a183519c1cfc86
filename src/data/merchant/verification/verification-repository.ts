import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { nothingLeft } from '@/core/http/body'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { OrganizationManagementRepository } from '@/data/organizations/organizations-repository'
import { MerchantMarketRepository, recordOf } from '../merchant-market-repository'
import { MerchantVerificationRequestModel } from './verification-request'
import { latestSummary, showSubmitPanel, type VerificationBundle } from './verification-rules'

interface NewDocument {
  requestId: string
  documentType: string
  fileName: string
  fileUrl: string
  notes: string
}

export class MerchantVerificationRepository extends MerchantMarketRepository {
  async getVerificationRequest(requestId: string) {
    const reply = await this.api.get(ApiEndpoints.verificationRequest(requestId))
    const nested = ['verificationRequest', 'verification_request', 'request']
    return MerchantVerificationRequestModel.fromMap(recordOf(reply, 'تعذر تحميل طلب التوثيق', ...nested))
  }

  async submitVerificationRequest({ notes }: { notes: string }) {
    const path = ApiEndpoints.organizationVerificationRequests(await this.requireMerchantOrganizationId())
    await writeOrConfirm(
      () => this.api.post(path, { data: { notes: notes.trim() || undefined } }),
      async () => !showSubmitPanel(await this.getVerification()),
    )
  }

  async addVerificationDocument({ requestId, documentType, fileName, fileUrl, notes, ...rest }: NewDocument) {
    const data = {
      ...nothingLeft(rest),
      documentType,
      fileName: fileName.trim(),
      fileUrl: fileUrl.trim(),
      notes: notes.trim() || undefined,
    }
    await createNew(
      () => this.api.post(ApiEndpoints.verificationRequestDocuments(requestId), { data }),
      async () => (await this.getVerificationRequest(requestId)).documents,
      one =>
        one.fileUrl === data.fileUrl &&
        one.documentType === documentType &&
        one.fileName === data.fileName &&
        one.notes === (data.notes ?? ''),
      one => one.fileName,
    )
  }

  /** The store with its latest request, of which the summary has to do when the details cannot be read. */
  async getVerification(): Promise<VerificationBundle> {
    const organization = await new OrganizationManagementRepository(this.api).getMerchantOrganization()
    const summary = latestSummary(organization.verificationRequests)
    if (!summary?.id) return { organization, summary, request: null, hasDetails: false }
    const detail = await this.getVerificationRequest(summary.id).catch(() => null)
    const request = detail ?? MerchantVerificationRequestModel.fromSummary(summary)
    return { organization, summary, request, hasDetails: detail !== null }
  }
}

export const merchantVerificationRepository = new MerchantVerificationRepository(apiClient)

export const merchantVerificationQuery = () =>
  queryOptions({
    queryKey: ['organizations', 'store', 'verification'],
    queryFn: () => merchantVerificationRepository.getVerification(),
  })
