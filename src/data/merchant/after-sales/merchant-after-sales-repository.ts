import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstMap, firstMaps, isMap, type JsonMap, toMap } from '@/core/read/read'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { MerchantMarketRepository } from '../merchant-market-repository'
import { MerchantDisputesResponse, MerchantReturnsResponse } from './merchant-cases'
import { type ReviewKind, readReview } from './merchant-reviews'

export interface CaseFilters {
  q?: string
  status?: string
}

const noteIfAny = (note: string) => (note.trim() ? { note: note.trim() } : {})

/** A store's returns, disputes and reviews. */
export class MerchantAfterSalesRepository extends MerchantMarketRepository {
  async getMerchantReturns(filters: CaseFilters = {}) {
    return MerchantReturnsResponse.fromMap(await this.cases(ApiEndpoints.merchantReturns, filters))
  }

  decideMerchantReturn(id: string, decision: 'APPROVED' | 'REJECTED', note: string) {
    const data = { decision, ...noteIfAny(note), restockOnReceive: true }
    return this.moveReturn(id, ApiEndpoints.merchantReturnDecision(id), data, decision)
  }

  receiveMerchantReturn(id: string, note: string) {
    const data = { ...noteIfAny(note), restock: true }
    return this.moveReturn(id, ApiEndpoints.merchantReturnReceive(id), data, 'RECEIVED')
  }

  refundMerchantReturn(id: string, note: string) {
    return this.moveReturn(id, ApiEndpoints.merchantReturnRefund(id), noteIfAny(note), 'REFUND_PENDING')
  }

  async getMerchantDisputes(filters: CaseFilters = {}) {
    return MerchantDisputesResponse.fromMap(await this.cases(ApiEndpoints.merchantDisputes, filters))
  }

  async addMerchantDisputeMessage(id: string, text: string) {
    const message = text.trim()
    await createNew(
      () => this.api.post(ApiEndpoints.merchantDisputeMessage(id), { data: { message } }),
      async () =>
        (await this.getMerchantDisputes()).items
          .find(one => one.id === id)
          ?.messages.filter(one => one.message === message) ?? [],
    )
  }

  /** It ends the dispute, so a repeat would be refused even where the first try went through. */
  async resolveMerchantDispute(id: string, resolution: 'MERCHANT_ACCEPTED' | 'MERCHANT_REJECTED', text: string) {
    const note = text.trim()
    const status = resolution === 'MERCHANT_ACCEPTED' ? 'RESOLVED' : 'REJECTED'
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantDisputeResolve(id), { data: { resolution, note } }),
      async () =>
        (await this.getMerchantDisputes()).items.some(
          one => one.id === id && one.status === status && one.resolutionNote === note,
        ),
    )
  }

  async updateMerchantDisputeStatus(id: string, note: string) {
    const data = { status: 'UNDER_REVIEW', ...noteIfAny(note) }
    await this.api.patch(ApiEndpoints.merchantDisputeStatus(id), { data })
  }

  async getMerchantReviews() {
    const data = firstMap(toMap((await this.api.get(ApiEndpoints.merchantReviews)).data), 'data')
    return {
      merchant: firstMaps(data, 'merchant').map(review => readReview(review, 'MERCHANT')),
      products: firstMaps(data, 'products').map(review => readReview(review, 'PRODUCT')),
    }
  }

  async replyToMerchantReview(kind: ReviewKind, id: string, text: string) {
    const replyText = text.trim()
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.merchantReviewReply(kind, id), { data: { replyText } }),
      async () => {
        const { merchant, products } = await this.getMerchantReviews()
        const reviews = kind === 'MERCHANT' ? merchant : products
        return reviews.some(one => one.id === id && one.reply === replyText)
      },
    )
  }

  private async cases(path: string, { q = '', status }: CaseFilters) {
    const queryParameters = { ...(status && { status }), ...(q.trim() && { q: q.trim() }) }
    const { data } = await this.api.get(path, { queryParameters })
    return isMap(data) ? data : { data }
  }

  /** Stock and money move with these steps, so an unclear outcome is read back. A colleague may have gone on since. */
  private async moveReturn(id: string, path: string, data: JsonMap, status: string) {
    const way = ['APPROVED', 'RECEIVED', 'REFUND_PENDING', 'PAID', 'REFUNDED']
    const reached = way.includes(status) ? way.slice(way.indexOf(status)) : [status]
    await writeOrConfirm(
      () => this.api.patch(path, { data }),
      async () => (await this.getMerchantReturns()).items.some(one => one.id === id && reached.includes(one.status)),
    )
  }
}

export const merchantAfterSalesRepository = new MerchantAfterSalesRepository(apiClient)
