import { useQuery } from '@tanstack/react-query'
import { useCallback, useMemo, useRef, useState } from 'react'
import { formatDay } from '@/core/time/dates'
import { type BankAccount, gatherAccounts, ownerOf } from '@/data/admin/payments/accounts/bank-account'
import {
  bankAccountsQuery,
  financeDashboardQuery,
  flowPreviewQuery,
  organizationAccountsQuery,
  paymentListQuery,
  paymentPolicyQuery,
} from '@/data/admin/payments/admin-payments-queries'
import {
  accountMatches,
  buildServerQuery,
  filtersOn,
  matcherOf,
  noFilters,
  type PaymentFilters,
} from '@/data/admin/payments/payment-filters'
import { financeStats, type PaymentLists } from '@/data/admin/payments/payment-stats'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import { searchFieldsOf } from '@/data/finance/record-reach'
import { useNarrowedLists } from '@/features/office/finance/parts/use-narrowed-lists'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { useReloading } from '@/shell/page/reloading'
import { useSources } from '@/shell/page/use-sources'
import { useNow } from '@/ui/use-now'

const accountSearchFieldsOf = (account: BankAccount) => [...searchFieldsOf(account), ...searchFieldsOf(account.owner)]

/** The page's sources. Filters go to the server when they are applied, the search text only with `applySearch`. */
export function usePaymentSources() {
  const kept = useFilters('admin-payments', noFilters)
  const today = formatDay(useNow())
  const values = useMemo(() => filtersOn(today, kept.values), [today, kept.values])
  const filters = {
    ...kept,
    values,
    set: (changes: Partial<PaymentFilters>) => kept.set({ from: values.from, to: values.to, ...changes }),
    count: kept.count - Number(values.daysBack !== ''),
  }
  const { q, organizationId } = filters.values
  const [sentText, setSentText] = useState('')
  // A text that was shortened or cleared must bring back the rows that the server left out for it.
  if (sentText && !q.includes(sentText)) setSentText('')
  const query = buildServerQuery({ ...filters.values, q: sentText })

  const storeRows = useQuery(adminStoresQuery()).data
  const stores = useMemo(() => storeRows?.map(ownerOf), [storeRows])
  const chosenStore = stores?.find(store => store.organizationId === organizationId)

  // An open settlement keeps its part of a balance, also when the filters hide it.
  const allSettlements = useQuery(paymentListQuery('settlements', {}))
  // The payments tab loads them, and approves nothing without them.
  const allProofs = useQuery({ ...paymentListQuery('proofs', {}), enabled: false })
  const reloadWhole = useReloading([
    paymentListQuery('settlements', {}).queryKey,
    paymentListQuery('proofs', {}).queryKey,
  ])

  const page = useSources({
    payments: paymentListQuery('payments', query),
    proofs: paymentListQuery('proofs', query),
    refunds: paymentListQuery('refunds', query),
    settlements: paymentListQuery('settlements', query),
    balances: paymentListQuery('balances', query),
    transactions: paymentListQuery('transactions', query),
    suggestions: paymentListQuery('suggestions', query),
    dashboard: financeDashboardQuery(),
    policy: paymentPolicyQuery(),
    flowPreview: flowPreviewQuery(),
    storeRows: adminStoresQuery(),
    accounts: bankAccountsQuery(),
    chosenAccounts: organizationAccountsQuery(chosenStore?.publicId ?? ''),
  })

  // While the server answers new filters, the last answer stays and is narrowed on the device.
  const last = useRef(page.data)
  if (!page.loading) last.current = page.data
  const applySearch = () => (sentText === q.trim() ? page.reload() : setSentText(q.trim()))
  const reload = async () => void (await Promise.all([page.reload(), reloadWhole()]))
  const failed = [...page.failed]
  if (allSettlements.error) failed.push('settlements')
  if (allProofs.error) failed.push('proofs')
  return {
    page: { ...page, reload, failed, data: last.current },
    filters,
    applySearch,
    stores,
    chosenStore,
    allSettlements: allSettlements.data,
  }
}

export type PaymentSources = ReturnType<typeof usePaymentSources>
export type Loaded = NonNullable<PaymentSources['page']['data']>

/** What the search and the filters leave of the loaded lists, and the figures that follow. */
export function usePaymentsView(loaded: Loaded, sources: PaymentSources) {
  const { filters, stores, chosenStore, allSettlements } = sources
  const { payments, proofs, refunds, settlements, balances, transactions } = loaded
  const { suggestions, dashboard, accounts, chosenAccounts } = loaded
  const statsOf = useCallback(
    (lists: PaymentLists, isNarrowed: boolean) => financeStats(lists, isNarrowed ? undefined : dashboard),
    [dashboard],
  )
  const books = { payments, proofs, refunds, settlements, balances, transactions }
  const { records, lists, stats } = useNarrowedLists(books, filters, matcherOf, statsOf)

  const allAccounts = useMemo(() => {
    const chosen = chosenStore && chosenAccounts && { store: chosenStore, accounts: chosenAccounts }
    const gathered = gatherAccounts(stores ?? [], accounts ?? [], chosen)
    return accounts || gathered.length ? gathered : undefined
  }, [stores, accounts, chosenStore, chosenAccounts])
  const foundAccounts = useSearch(allAccounts, filters.values.q, accountSearchFieldsOf)

  return {
    filters: filters.values,
    records,
    lists: { ...lists, suggestions },
    stats,
    stores,
    chosenStore,
    allSettlements,
    policy: loaded.policy,
    flowPreview: loaded.flowPreview,
    accountCount: allAccounts?.length,
    accounts: allAccounts && foundAccounts.filter(account => accountMatches(account, filters.values)),
  }
}

/** Whatever could not be read is undefined. */
export type PaymentsView = ReturnType<typeof usePaymentsView>
