import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { isUsable, MerchantSubscriptionStatus } from './merchant-subscription-status'
import { MerchantSubscriptionModel } from './subscription-models'
import { rowsIn, unwrapMap } from './subscription-readers'

export interface OfOrganization {
  /** Left out, it is the store or workshop of whoever is signed in. */
  organizationId?: string | null
}

/** How a store or workshop stands with its subscription: all that the consoles' frames need to know. */
export class SubscriptionStatusRepository {
  constructor(protected readonly api: ApiClient) {}

  async currentSubscription({ organizationId }: OfOrganization = {}) {
    const reply = await this.api.get(ApiEndpoints.merchantSubscription, {
      queryParameters: filled({ organizationId }),
    })
    return MerchantSubscriptionStatus.fromMap(unwrapMap(reply.data))
  }

  async subscriptionHistory({ organizationId }: OfOrganization = {}) {
    const reply = await this.api.get(ApiEndpoints.merchantSubscriptionHistory, {
      queryParameters: filled({ organizationId }),
    })
    return rowsIn(reply.data).map(MerchantSubscriptionModel.fromMap)
  }

  /**
   * The current subscription, looked for further where that one is of no use or cannot be read: the organisation's page
   * and the history may know one that runs. Whoever has paid must not stand before locked pages.
   */
  async runningSubscription({ organizationId }: OfOrganization = {}) {
    const [asked] = await Promise.allSettled([this.currentSubscription({ organizationId })])
    const current = asked.status === 'fulfilled' ? asked.value : null
    if (current?.hasActiveUsableSubscription) return current
    const approved = organizationId ? await this.organizationStatus(organizationId).catch(() => null) : null
    if (approved?.hasActiveUsableSubscription) return approved
    const history = await this.subscriptionHistory({ organizationId }).catch(() => [])
    const running = history.find(isUsable)
    const known = current ?? new MerchantSubscriptionStatus({ subscriptionRequired: false, canUpgrade: true })
    if (running) return known.withRunning(running)
    if (asked.status === 'rejected') throw asked.reason
    return asked.value
  }

  private async organizationStatus(organizationId: string) {
    const reply = await this.api.get(ApiEndpoints.organizationDetail(organizationId.trim()))
    return MerchantSubscriptionStatus.fromProviderOrganizationDetail(unwrapMap(reply.data))
  }
}

export const subscriptionStatusRepository = new SubscriptionStatusRepository(apiClient)
