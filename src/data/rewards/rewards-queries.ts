import { queryOptions } from '@tanstack/react-query'
import { customerRepository } from './customer-repository'
import { walletLoyaltyRepository } from './wallet-loyalty-repository'

export const rewardsSummaryQuery = () =>
  queryOptions({ queryKey: ['rewards', 'summary'], queryFn: () => customerRepository.rewardsSummary() })

export const walletTransactionsQuery = () =>
  queryOptions({ queryKey: ['rewards', 'wallet'], queryFn: () => customerRepository.walletTransactions() })

export const loyaltyTransactionsQuery = () =>
  queryOptions({ queryKey: ['rewards', 'points'], queryFn: () => customerRepository.loyaltyTransactions() })

export const walletQuery = () =>
  queryOptions({ queryKey: ['rewards', 'balance'], queryFn: () => walletLoyaltyRepository.myWallet() })

export const referralDashboardQuery = () =>
  queryOptions({ queryKey: ['rewards', 'referrals'], queryFn: () => walletLoyaltyRepository.referralDashboard() })

export const campaignsQuery = () =>
  queryOptions({ queryKey: ['campaigns'], queryFn: () => walletLoyaltyRepository.campaigns() })
