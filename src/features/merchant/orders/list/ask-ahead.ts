import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { authController } from '@/data/auth/auth-controller'
import { queryClient } from '@/data/query/query-client'
import { merchantSubscriptionStatusQuery } from '@/data/subscriptions/subscription-status-query'
import { organizationOf } from '@/shell/frame/use-plan'

/**
 * What the list of orders waits for is asked for while its `file` is on the way, not after it. The page's own reads
 * then find these replies, and ask again if one failed.
 */
export function askingAheadForOrders<File>(file: Promise<File>) {
  const { state } = authController
  const storeId = organizationOf(state, 'merchant')
  if (state.user && storeId) {
    void Promise.allSettled([
      apiClient.get(ApiEndpoints.merchantOrders),
      apiClient.get(ApiEndpoints.organizationDetail(storeId)),
      queryClient.prefetchQuery(merchantSubscriptionStatusQuery(state.user.id, storeId)),
    ])
  }
  return file
}
