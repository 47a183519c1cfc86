import { payoutAccountsQuery } from '@/data/finance/finance-queries'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { usePageData } from '@/shell/page/use-page-data'
import { isolate } from '@/ui/text/isolate'
import { isFinished } from '../record-columns'

/** Tells where a settlement goes: empty where its provider has named no account, undefined while nobody can tell. */
export function usePayoutAccounts() {
  const accounts = usePageData(payoutAccountsQuery()).data
  return ({ payoutAccount, organizationId }: FinanceRecord) =>
    payoutAccount || (accounts && (accounts.get(organizationId) ?? ''))
}

/** For a column: the account in a settlement's row. */
export const payoutNote = (accountOf: ReturnType<typeof usePayoutAccounts>) => (settlement: FinanceRecord) => {
  const account = accountOf(settlement)
  if (account) return <div className="text-ink">{isolate(account)}</div>
  return account === '' && !isFinished(settlement) && <div className="text-danger">لم يُذكر حساب المزود</div>
}
