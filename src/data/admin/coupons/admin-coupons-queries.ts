/*
 * Wraps the loading of the administration's coupons as query options under one fixed cache key.
 */
import { queryOptions } from '@tanstack/react-query'
import { walletLoyaltyRepository } from '@/data/rewards/wallet-loyalty-repository'

export const adminCouponsQuery = () =>
  queryOptions({ queryKey: ['admin', 'coupons'], queryFn: () => walletLoyaltyRepository.adminCoupons() })
