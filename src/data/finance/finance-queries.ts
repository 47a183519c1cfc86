import { queryOptions } from '@tanstack/react-query'
import { type FinanceList, type FinanceQuery, financeRepository } from './finance-repository'

export const financeListQuery = (list: FinanceList, query: FinanceQuery = {}) =>
  queryOptions({ queryKey: ['finance', list, query], queryFn: () => financeRepository.list(list, query) })

export const ledgerAccountsQuery = () =>
  queryOptions({ queryKey: ['finance', 'accounts'], queryFn: () => financeRepository.accountingAccounts() })
