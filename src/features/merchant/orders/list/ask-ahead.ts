import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { authController } from '@/data/auth/auth-controller'
import { queryClient } from '@/data/query/query-client'
import { merchantSubscriptionStatusQuery } from '@/data/subscriptions/subscription-status-query'
import { organizationOf } from '@/shell/frame/use-plan'

/** All that the list of orders waits for: the orders, the store's branches and its plan. */
export function askAheadForOrders() {
  const { state } = authController
  const storeId = organizationOf(state, 'merchant')
  if (state.user && storeId) {
    void Promise.allSettled([
      apiClient.get(ApiEndpoints.merchantOrders),
      apiClient.get(ApiEndpoints.organizationDetail(storeId)),
      queryClient.prefetchQuery(merchantSubscriptionStatusQuery(state.user.id, storeId)),
    ])
  }
}
