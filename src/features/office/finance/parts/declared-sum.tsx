import { formatMoney } from '@/core/format/number'
import { declaresOther, type FinanceRecord } from '@/data/finance/finance-record'
import { isolate } from '@/ui/text/isolate'

export type Sums = Pick<FinanceRecord, 'declared' | 'amount' | 'currency'>

/** What the customer says was sent; empty where the server does not tell it. */
export const declaredSum = ({ declared }: Sums) =>
  declared ? formatMoney(declared.amount, declared.currency === 'YER' ? 'ر.ي' : declared.currency, { decimals: 2 }) : ''

/** Under what was paid, where some of it went back. */
export const PaidBack = ({ refunded }: Pick<FinanceRecord, 'refunded'>) =>
  refunded > 0 && (
    <div className="text-danger">{isolate(`أُعيد للعميل ${formatMoney(refunded, 'ر.ي', { decimals: 2 })}`)}</div>
  )

/** Under what the order costs, where the customer declares another sum. */
export const DeclaredOther = ({ proof }: { proof: Sums }) =>
  declaresOther(proof) && <div className="text-danger">{isolate(`ذكر العميل ${declaredSum(proof)}`)}</div>
