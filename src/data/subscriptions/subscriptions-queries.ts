import { queryOptions } from '@tanstack/react-query'
import { subscriptionsRepository } from './subscriptions-repository'

export const subscriptionHistoryQuery = () =>
  queryOptions({ queryKey: ['subscriptions', 'history'], queryFn: () => subscriptionsRepository.subscriptionHistory() })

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

export const merchantPaymentProofsQuery = () =>
  queryOptions({
    queryKey: ['subscriptions', 'payment-proofs'],
    queryFn: () => subscriptionsRepository.merchantPaymentProofs(),
  })

export const currentSubscriptionQuery = () =>
  queryOptions({ queryKey: ['subscriptions', 'current'], queryFn: () => subscriptionsRepository.currentSubscription() })
