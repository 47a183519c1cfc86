import { queryOptions } from '@tanstack/react-query'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { adminSubscriptionsRepository } from './admin-subscriptions-repository'
import { loadSubscriptionRows } from './load-subscription-rows'

// The pages of the office show at once what they showed last, and look anew when that is older than this.
const minute = 60_000
const kept = { gcTime: Number.POSITIVE_INFINITY }

export const adminPlansQuery = () =>
  queryOptions({
    queryKey: ['subscriptions', 'admin', 'plans'],
    queryFn: () => adminSubscriptionsRepository.adminPlans(),
    staleTime: 10 * minute,
    ...kept,
  })

export const adminPolicyQuery = () =>
  queryOptions({
    queryKey: ['subscriptions', 'admin', 'policy'],
    queryFn: () => adminSubscriptionsRepository.adminPolicy(),
    staleTime: 10 * minute,
    ...kept,
  })

export const adminSubscriptionFeaturesQuery = () =>
  queryOptions({
    queryKey: ['subscriptions', 'admin', 'features'],
    queryFn: () => adminSubscriptionsRepository.adminSubscriptionFeatures(),
    staleTime: 10 * minute,
    ...kept,
  })

export const adminSubscriptionsOverviewQuery = () =>
  queryOptions({
    queryKey: ['subscriptions', 'admin', 'overview'],
    queryFn: () => adminSubscriptionsRepository.adminOverview(),
    staleTime: minute / 3,
    ...kept,
  })

export const adminSubscriptionsQuery = () =>
  queryOptions({
    queryKey: ['subscriptions', 'admin', 'items'],
    queryFn: ({ client, queryKey }): Promise<MerchantSubscriptionModel[]> =>
      loadSubscriptionRows(adminSubscriptionsRepository, {
        rows: client.getQueryData(queryKey),
        overview: client.getQueryData(adminSubscriptionsOverviewQuery().queryKey),
      }),
    staleTime: minute / 3,
    ...kept,
  })

export const expiringSubscriptionsQuery = () =>
  queryOptions({
    queryKey: ['subscriptions', 'admin', 'expiring'],
    queryFn: () => adminSubscriptionsRepository.expiringSubscriptions(),
    staleTime: minute / 2,
    ...kept,
  })

export const adminPlatformAccountsQuery = () =>
  queryOptions({
    queryKey: ['subscriptions', 'admin', 'accounts'],
    queryFn: () => adminSubscriptionsRepository.adminPlatformAccounts(),
  })
