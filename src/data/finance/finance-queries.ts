/*
 * Describes the finance reads for TanStack Query. Their keys all start with 'finance', so
 * invalidating that prefix reaches them together, while list name and filters keep differently
 * filtered lists apart in the cache.
 */
import { queryOptions } from '@tanstack/react-query'
import { type FinanceList, type FinanceQuery, financeRepository } from './finance-repository'

export const financeListQuery = (list: FinanceList, query: FinanceQuery = {}) =>
  queryOptions({ queryKey: ['finance', list, query], queryFn: () => financeRepository.list(list, query) })

export const payoutAccountsQuery = () =>
  queryOptions({ queryKey: ['finance', 'payout-accounts'], queryFn: () => financeRepository.payoutAccounts() })

export const ledgerAccountsQuery = () =>
  queryOptions({ queryKey: ['finance', 'accounts'], queryFn: () => financeRepository.accountingAccounts() })
