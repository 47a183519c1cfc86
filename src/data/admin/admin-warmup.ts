import { queryOptions } from '@tanstack/react-query'
import { within } from '@/core/time/within'
import { queryClient } from '@/data/query/query-client'
import { seconds } from './admin-requests'
import { auditLimit, auditLogsQuery } from './audit/admin-audit-queries'
import { adminDashboardSummaryQuery } from './dashboard/admin-dashboard-queries'
import { adminPlacesQuery } from './locations/admin-locations-queries'
import { adminOrdersQuery } from './orders/admin-orders-queries'
import { adminSettingsQuery, featureFlagsQuery, localizationQuery } from './settings/admin-settings-queries'
import { adminStoresQuery } from './stores/admin-stores-queries'
import { adminUsersQuery } from './users/admin-users-queries'
import { verificationRequestsQuery } from './verifications/admin-verifications-queries'

type Loader = () => Promise<unknown>

const mostUsed: Loader[] = [
  () => queryClient.prefetchQuery(adminDashboardSummaryQuery()),
  () => queryClient.prefetchQuery(adminStoresQuery()),
  () => queryClient.prefetchQuery(adminUsersQuery()),
  () => queryClient.prefetchQuery(verificationRequestsQuery()),
  () => queryClient.prefetchQuery(adminOrdersQuery()),
]

const lessUsed: Loader[] = [
  () => queryClient.prefetchQuery(auditLogsQuery({ take: auditLimit })),
  () => queryClient.prefetchQuery(adminSettingsQuery()),
  () => queryClient.prefetchQuery(featureFlagsQuery()),
  () => queryClient.prefetchQuery(localizationQuery()),
  ...(['states', 'cities', 'districts', 'areas', 'zones'] as const).map(
    level => () => queryClient.prefetchQuery(adminPlacesQuery(level)),
  ),
]

/**
 * Loads the office's lists ahead of their pages, once for each sign-in: `queryClient.prefetchQuery(adminWarmupQuery(id))`.
 * It never fails, and asks for nothing more once that person has signed out.
 */
export const adminWarmupQuery = (userId: string) =>
  queryOptions({
    queryKey: ['admin', 'warmup', userId],
    queryFn: async ({ signal }) => {
      if (userId) for (const loaders of [mostUsed, lessUsed]) await runBatches(loaders, { signal })
      return true
    },
    staleTime: 'static',
    gcTime: Number.POSITIVE_INFINITY,
  })

/** A few at a time, so that a weak line stays free for the open page. A slow one is left to finish by itself. */
export async function runBatches(
  loaders: Loader[],
  { concurrency = 2, signal }: { concurrency?: number; signal?: AbortSignal } = {},
) {
  for (let start = 0; start < loaders.length && !signal?.aborted; start += concurrency) {
    await Promise.allSettled(loaders.slice(start, start + concurrency).map(async load => within(seconds(12), load())))
    await new Promise(resolve => setTimeout(resolve))
  }
}
