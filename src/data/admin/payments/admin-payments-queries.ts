import { queryOptions } from '@tanstack/react-query'
import { firstText, type JsonMap } from '@/core/read/read'
import type { FinanceQuery } from '@/data/finance/finance-repository'
import { queryClient } from '@/data/query/query-client'
import { adminPlacesQuery } from '../locations/admin-locations-queries'
import type { PlaceLevel } from '../locations/admin-place'
import { bankAccountsRepository } from './accounts/bank-accounts-repository'
import { adminPaymentsRepository } from './admin-payments-repository'
import type { PaymentList } from './payment-record'
import { paymentPolicyRepository } from './policy/payment-policy-repository'

const key = (...parts: unknown[]) => ['admin', 'payments', ...parts]

export const paymentListQuery = (list: PaymentList, query: FinanceQuery) =>
  queryOptions({ queryKey: key(list, query), queryFn: () => adminPaymentsRepository.list(list, query) })

export const financeDashboardQuery = () =>
  queryOptions({ queryKey: key('dashboard'), queryFn: () => adminPaymentsRepository.dashboard() })

/** They only lengthen lists of choices, so one that cannot be read is empty. */
async function placeNames() {
  const namesOn = async (level: PlaceLevel) =>
    (await queryClient.fetchQuery(adminPlacesQuery(level)).catch(() => [])).map(place => place.name)
  const [governorate, city, district] = await Promise.all([namesOn('states'), namesOn('cities'), namesOn('districts')])
  return { governorate, city, district: district.length ? district : await namesOn('areas') }
}

export type PlaceNames = Awaited<ReturnType<typeof placeNames>>

export const placeNamesQuery = () => queryOptions({ queryKey: key('places'), queryFn: placeNames })

export const paymentPolicyQuery = () =>
  queryOptions({ queryKey: key('policy'), queryFn: () => paymentPolicyRepository.policy() })

export const flowPreviewQuery = () =>
  queryOptions({ queryKey: key('flow-preview'), queryFn: () => paymentPolicyRepository.flowPreview() })

export const bankAccountsQuery = () =>
  queryOptions({ queryKey: key('accounts'), queryFn: () => bankAccountsRepository.all() })

/** Shows a saved account at once: a form opened on the old one would not send a value that is changed back. */
export const showSavedAccount = (id: string, saved: JsonMap) =>
  queryClient.setQueriesData<JsonMap[]>({ queryKey: key('accounts') }, rows =>
    rows?.map(row => (firstText(row, 'id', 'uuid', 'bankAccountId', 'accountId') === id ? { ...row, ...saved } : row)),
  )

export const organizationAccountsQuery = (publicId: string) =>
  queryOptions({
    queryKey: key('accounts', publicId),
    queryFn: () => bankAccountsRepository.ofOrganization(publicId),
    enabled: Boolean(publicId),
  })
