import { queryOptions } from '@tanstack/react-query'
import { every } from '@/data/query/every'

/**
 * How a provider stands with the subscription. The frames around all pages ask for it, so what it takes is loaded only
 * when there is a provider to ask about. Whoever waits for the administration's approval sees the pages open by
 * themselves, since it is then looked at every ten seconds while the app is in sight.
 */
export const merchantSubscriptionStatusQuery = (ownerId: string, organizationId: string) =>
  queryOptions({
    queryKey: ['subscriptions', 'status', ownerId, organizationId],
    queryFn: async () => {
      const { subscriptionStatusRepository } = await import('./subscription-status-repository')
      return subscriptionStatusRepository.runningSubscription({ organizationId })
    },
    enabled: ownerId !== '',
    gcTime: Number.POSITIVE_INFINITY,
    refetchInterval: query => {
      const { data } = query.state
      const isSettled = data?.hasActiveUsableSubscription && !data.pendingUpgrade
      return every(isSettled ? 60_000 : 10_000)(query)
    },
    refetchOnWindowFocus: 'always',
  })
