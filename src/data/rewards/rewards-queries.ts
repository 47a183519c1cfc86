import { queryOptions } from '@tanstack/react-query'
import { customerRepository } from './customer-repository'

export const rewardsSummaryQuery = () =>
  queryOptions({ queryKey: ['rewards', 'summary'], queryFn: () => customerRepository.rewardsSummary() })

export const walletTransactionsQuery = () =>
  queryOptions({ queryKey: ['rewards', 'wallet'], queryFn: () => customerRepository.walletTransactions() })

export const loyaltyTransactionsQuery = () =>
  queryOptions({ queryKey: ['rewards', 'points'], queryFn: () => customerRepository.loyaltyTransactions() })
