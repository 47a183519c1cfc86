import { queryOptions } from '@tanstack/react-query'
import { subscriptionsRepository } from './subscriptions-repository'

export const subscriptionHistoryQuery = (organizationId = '') =>
  queryOptions({
    queryKey: ['subscriptions', 'history', organizationId],
    queryFn: () => subscriptionsRepository.subscriptionHistory({ organizationId }),
  })

export const subscriptionPlansQuery = (billingPeriod: string, targetType: string) =>
  queryOptions({
    queryKey: ['subscriptions', 'plans', billingPeriod, targetType],
    queryFn: () => subscriptionsRepository.plans(billingPeriod, targetType),
  })

export const platformAccountsQuery = () =>
  queryOptions({
    queryKey: ['subscriptions', 'platform-accounts'],
    queryFn: () => subscriptionsRepository.platformAccounts(),
  })

export const merchantPaymentAccountsQuery = () =>
  queryOptions({
    queryKey: ['subscriptions', 'payment-accounts'],
    queryFn: () => subscriptionsRepository.merchantPaymentAccounts(),
  })

export const merchantPaymentProofsQuery = (status = 'ALL') =>
  queryOptions({
    queryKey: ['subscriptions', 'payment-proofs', status],
    queryFn: () => subscriptionsRepository.merchantPaymentProofs(status),
  })

export const currentSubscriptionQuery = () =>
  queryOptions({ queryKey: ['subscriptions', 'current'], queryFn: () => subscriptionsRepository.currentSubscription() })
