import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { isMap, toMap, toText } from '@/core/read/read'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { readMarketContext } from '../market-context'
import { ListingDetail } from './listing-detail'

/** What is wrong with an offer, as the server names it. */
export type ListingReportReason =
  'COUNTERFEIT' | 'WRONG_INFORMATION' | 'PROHIBITED_PRODUCT' | 'MISLEADING_PRICE' | 'DUPLICATE' | 'OTHER'

/** One offer: what its page shows, and what can be done with it there. */
export class ListingsRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly local: LocalStorageService,
  ) {}

  async getListingDetail(id: string) {
    const { carParameters, placeParameters } = await readMarketContext(this.local)
    const queryParameters = { ...carParameters, ...placeParameters, reviewsLimit: 8 }
    const { data } = toMap((await this.api.get(ApiEndpoints.listingDetail(id), { queryParameters })).data)
    if (!isMap(data)) throw new TypeError('Not a listing')
    return ListingDetail.fromMap(data)
  }

  async reportListing(id: string, reason: ListingReportReason) {
    await this.api.post(ApiEndpoints.listingReports(id), { data: { reason } })
  }

  /** The text to hand on; empty when the server has none. */
  async shareListing(id: string) {
    const { data } = toMap(
      (await this.api.post(ApiEndpoints.listingShare(id), { data: { channel: 'COPY_TEXT' } })).data,
    )
    return toText(toMap(data).shareText).trim()
  }
}

export const listingsRepository = new ListingsRepository(apiClient, localStorageService)
