import { queryOptions } from '@tanstack/react-query'
import { merchantBankAccountsRepository } from './merchant-bank-accounts-repository'
import { merchantCouponsRepository } from './merchant-coupons-repository'
import { merchantFinanceRepository as finance } from './merchant-finance-repository'

export const merchantFinanceSummaryQuery = () =>
  queryOptions({ queryKey: ['merchant', 'finance', 'summary'], queryFn: () => finance.getMerchantFinanceSummary() })

export const merchantPaymentsQuery = () =>
  queryOptions({ queryKey: ['merchant', 'finance', 'payments'], queryFn: () => finance.getMerchantPayments() })

export const merchantInvoicesQuery = () =>
  queryOptions({ queryKey: ['merchant', 'finance', 'invoices'], queryFn: () => finance.getMerchantInvoices() })

export const merchantCouponsQuery = () =>
  queryOptions({ queryKey: ['merchant', 'coupons'], queryFn: () => merchantCouponsRepository.getCoupons() })

export const merchantBankAccountsQuery = () =>
  queryOptions({
    queryKey: ['merchant', 'bank-accounts'],
    queryFn: () => merchantBankAccountsRepository.getBankAccounts(),
  })
