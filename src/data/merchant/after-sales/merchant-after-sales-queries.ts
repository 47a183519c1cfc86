/*
 * Names the cache entries for a store's returns, disputes and reviews, and how each is fetched.
 */
import { queryOptions } from '@tanstack/react-query'
import { type CaseFilters, merchantAfterSalesRepository } from './merchant-after-sales-repository'

/**
 * The repository trims `q` before sending, so the key does too: ' 12 ' and '12' share one entry.
 */
export const merchantReturnsQuery = ({ q = '', status = '' }: CaseFilters = {}) =>
  queryOptions({
    queryKey: ['merchant', 'returns', status, q.trim()],
    queryFn: () => merchantAfterSalesRepository.getMerchantReturns({ q, status }),
  })

export const merchantDisputesQuery = ({ q = '', status = '' }: CaseFilters = {}) =>
  queryOptions({
    queryKey: ['merchant', 'disputes', status, q.trim()],
    queryFn: () => merchantAfterSalesRepository.getMerchantDisputes({ q, status }),
  })

export const merchantReviewsQuery = () =>
  queryOptions({ queryKey: ['merchant', 'reviews'], queryFn: () => merchantAfterSalesRepository.getMerchantReviews() })
