import { sumOf, toCents } from '@/core/format/amounts'
import { firstMap, type JsonMap } from '@/core/read/read'
import { type PaymentList, type PaymentRecord, type PaymentRecords, statedAmount } from './payment-record'

/** A list that could not be read is undefined. */
export type PaymentLists = { [List in PaymentList]?: PaymentRecords | undefined }

function readDashboard(raw: JsonMap) {
  const stated = (...keys: string[]) =>
    statedAmount(firstMap(raw, 'payments'), ...keys) ?? statedAmount(firstMap(raw, 'summary'), ...keys)
  const commissions = stated('platformCommission', 'commissionAmount')
  return {
    totalPaid: statedAmount(raw, 'totalPayments', 'paidAmount', 'grossPayments'),
    commissions,
    platformProfit: stated('platformProfit', 'profit') ?? commissions,
    discounts: stated('discountAmount', 'discounts'),
    providerNet: stated('merchantNetAmount', 'providerNet'),
  }
}

/** The server's own totals, always of the whole platform. */
export type FinanceDashboard = ReturnType<typeof readDashboard>
export const FinanceDashboard = { fromMap: readDashboard }

function unique(records: PaymentRecords | undefined, counts: (record: PaymentRecord) => boolean) {
  const seen = new Set<string>()
  return records?.filter(record => counts(record) && !seen.has(record.identity) && seen.add(record.identity))
}

const sum = (
  records: PaymentRecords | undefined,
  field: 'amount' | 'discount' | 'commission' | 'providerNet' | 'available',
) => (records ? toCents(sumOf(records, record => record[field])) : null)

/** The first that is not zero; else the first itself, which is null when its list could not be read. */
const firstKnown = (own: number | null, ...others: (number | null | undefined)[]) => own || others.find(Boolean) || own

/** `dashboard` stands in for sums that come to nothing: leave it out while the lists are narrowed. */
export function financeStats(lists: PaymentLists, dashboard?: FinanceDashboard) {
  const { payments, proofs, refunds, settlements, balances, transactions } = lists
  const paid = unique(payments, one => one.isConfirmed)
  // Under some filters only proofs are left, and stand in. Not for payments that were not read, since cash leaves no proof.
  const proven = paid?.length === 0 ? unique(proofs, one => one.isConfirmed) : undefined
  const stands = (one: PaymentRecord) => !one.isRefused
  const commission = sum(paid, 'commission')
  const moved = Math.max(
    0,
    sum(
      transactions?.filter(one => one.isCommissionMovement),
      'amount',
    ) ?? 0,
  )
  return {
    totalPaid: firstKnown(sum(paid, 'amount'), dashboard?.totalPaid, sum(proven, 'amount')),
    discounts: firstKnown(sum(paid, 'discount'), dashboard?.discounts, sum(proven, 'discount')),
    commissions: firstKnown(commission, moved, dashboard?.commissions, sum(proven, 'commission')),
    platformProfit: firstKnown(commission, moved, dashboard?.platformProfit, sum(proven, 'commission')),
    providerNet: firstKnown(sum(paid, 'providerNet'), dashboard?.providerNet, sum(proven, 'providerNet')),
    refunds: sum(unique(refunds, stands), 'amount'),
    settlements: sum(unique(settlements, stands), 'amount'),
    availableBalances: sum(balances, 'available'),
    pendingCount: payments && proofs ? [...payments, ...proofs].filter(one => one.isPending).length : null,
    confirmedCount: paid && (proven ?? paid).length,
  }
}

/** A balance falls only when its settlement is paid. Until then that part of it must not be offered again. */
export function unclaimed(balance: PaymentRecord, settlements: PaymentRecords) {
  const open = settlements.filter(
    one => one.organizationId === balance.organizationId && /pending|review|requested|approved/i.test(one.status),
  )
  const claimed = sum(open, 'amount')
  return claimed ? { ...balance, amountDue: Math.max(0, toCents(balance.amountDue - claimed)) } : balance
}

/** Who should be paid out: of the server's suggestions, or of the balances where it makes none. Needs all settlements. */
export function dueSettlements({ suggestions, balances, settlements }: PaymentLists, minPayout: number) {
  const ofBalances = () => settlements && (balances?.map(one => unclaimed(one, settlements)) ?? suggestions)
  const candidates = suggestions?.length ? suggestions : ofBalances()
  return candidates?.filter(one => one.isDue || (one.amountDue > 0 && one.amountDue >= (one.threshold ?? minPayout)))
}
