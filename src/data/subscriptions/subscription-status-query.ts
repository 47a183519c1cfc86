import { queryOptions } from '@tanstack/react-query'

/**
 * How a provider stands with the subscription. The frames around all pages ask for it, so what it takes is loaded only
 * when there is a provider to ask about. It is looked at every ten seconds while the app is in sight: whoever waits for
 * the administration's approval sees the pages open by themselves.
 */
export const merchantSubscriptionStatusQuery = (ownerId: string, organizationId: string) =>
  queryOptions({
    queryKey: ['subscriptions', 'status', ownerId, organizationId],
    queryFn: async () => {
      const { subscriptionsRepository } = await import('./subscriptions-repository')
      return subscriptionsRepository.runningSubscription({ organizationId })
    },
    enabled: ownerId !== '',
    gcTime: Number.POSITIVE_INFINITY,
    refetchInterval: 10_000,
    refetchOnWindowFocus: 'always',
  })
