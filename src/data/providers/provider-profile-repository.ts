import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { firstText, toMap } from '@/core/read/read'
import { MarketplaceProviderProfile } from './provider-profile'

/** What everybody may know of a store or a workshop. */
export class ProviderProfileRepository {
  constructor(private readonly api: ApiClient) {}

  async getProviderProfile(fallback: MarketplaceProviderProfile) {
    const { data } = await this.api.get(ApiEndpoints.marketplaceProviderPublicProfile(fallback.id))
    return MarketplaceProviderProfile.fromMap(toMap(toMap(data).data), fallback)
  }

  async getProviderName(id: string) {
    const profile = dataOf(await this.api.get(ApiEndpoints.marketplaceProviderPublicProfile(id)))
    return firstText(profile, 'organization.displayName', 'organization.legalName')
  }
}

export const providerProfileRepository = new ProviderProfileRepository(apiClient)
