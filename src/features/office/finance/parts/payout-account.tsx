import { useMemo } from 'react'
import { formatNumber } from '@/core/format/number'
import { financeListQuery, payoutAccountsQuery } from '@/data/finance/finance-queries'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { usePageData } from '@/shell/page/use-page-data'
import { isolate } from '@/ui/text/isolate'
import { isFinished } from '../record-columns'

/** Nobody transfers what a colleague has transferred, nor to an account that is no more. */
export const followColleagues = { every: 10_000 }

/** Tells where a settlement goes: empty where its provider has named no account, undefined while nobody can tell. */
export function usePayoutAccounts() {
  const accounts = usePageData(payoutAccountsQuery(), followColleagues).data
  return ({ payoutAccount, organizationId }: FinanceRecord) =>
    payoutAccount || (accounts && (accounts.get(organizationId) ?? ''))
}

/** For a settlement's row: its account, and where refunds have left too little for it since it was made. */
export function usePayoutNote(accountOf: ReturnType<typeof usePayoutAccounts>) {
  const balances = usePageData(financeListQuery('balances')).data
  const available = useMemo(() => new Map(balances?.map(one => [one.organizationId, one.availableBalance])), [balances])
  return (settlement: FinanceRecord) => {
    const account = accountOf(settlement)
    const left = available.get(settlement.organizationId) ?? Infinity
    return (
      <>
        {account && <div className="text-ink">{isolate(account)}</div>}
        {!isFinished(settlement) && (
          <div className="text-danger">
            {account === '' && <p>لم يُذكر حساب المزود</p>}
            {left < settlement.amount && (
              <p>{isolate(`رصيده المتاح الآن ${formatNumber(left, { decimals: 2 })} فقط`)}</p>
            )}
          </div>
        )}
      </>
    )
  }
}
