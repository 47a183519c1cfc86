import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { noReviews, type ReviewedKind, readReviews } from './provider-reviews'

/** What customers have said of a store, a workshop or a product. */
export class ProviderReviewsRepository {
  constructor(private readonly api: ApiClient) {}

  async load(id: string, kind: ReviewedKind) {
    if (!id) return noReviews
    const paths = {
      WORKSHOP: ApiEndpoints.workshopReviewsFor,
      PRODUCT: ApiEndpoints.productReviewsFor,
      MERCHANT: ApiEndpoints.merchantReviewsFor,
    }
    return readReviews(await this.api.get(paths[kind](id)))
  }
}

export const providerReviewsRepository = new ProviderReviewsRepository(apiClient)
