/*
 * Works out the totals of finance from six lists of records that were read beforehand. Proofs are
 * first narrowed to one per payment and the two ledger lists are joined; then the sums are
 * gathered into one object. An undefined list turns the figures that rest on it into null, while
 * an empty list adds up to zero.
 */
import { sumOf } from '@/core/format/amounts'
import type { FinanceRecord } from './finance-record'
import type { FinanceList } from './finance-repository'

export type Records = readonly FinanceRecord[]
/** A list that could not be read is undefined. */
export type FinanceBundle = Record<FinanceList, Records | undefined>

type Dated = Pick<FinanceRecord, 'date'>

/**
 * An undated record counts as 1970, so it sorts after recent ones and loses to a dated proof of
 * the same payment.
 */
const timeOf = (record: Dated) => record.date?.getTime() ?? 0
export const newestFirst = <Row extends Dated>(...lists: (readonly Row[] | undefined)[]) =>
  lists.flatMap(list => list ?? []).sort((one, other) => timeOf(other) - timeOf(one))

/**
 * Sums of fractions can be off by a tiny binary error, so a gap below 0.01 still balances.
 */
export const isBalanced = (debit: number, credit: number) => Math.abs(debit - credit) < 0.01

/** The confirmed proofs, of each payment only the latest. */
function revenueOf(proofs: Records) {
  const latest = new Map<unknown, FinanceRecord>()
  for (const proof of proofs) {
    if (proof.status !== 'APPROVED' && proof.status !== 'PAID') continue
    // Without a key the proof object itself serves as one, so two unidentified proofs are both
    // counted instead of merging under the empty string.
    const key = proof.revenueKey || proof
    const known = latest.get(key)
    if (!known || timeOf(proof) > timeOf(known)) latest.set(key, proof)
  }
  return [...latest.values()]
}

const sum = (records: Records | undefined, amountOf: (record: FinanceRecord) => number) =>
  records ? sumOf(records, amountOf) : null

/** A figure is null, never zero, when a list that it rests on could not be read. */
function statsOf({ paymentProofs, refunds, settlements, balances, transactions, journalEntries }: FinanceBundle) {
  const revenue = paymentProofs && revenueOf(paymentProofs)
  // Half a ledger would look unbalanced, so both lists must have been read.
  const ledger = transactions && journalEntries && [...transactions, ...journalEntries]
  const decidable = paymentProofs && refunds && settlements && [...paymentProofs, ...refunds, ...settlements]
  const totalCommission = sum(revenue, one => one.split.commission)
  // Only rejected and failed refunds are left out: one that is still pending already lowers the
  // profit.
  const totalRefunds = sum(refunds, one => (one.status === 'REJECTED' || one.status === 'FAILED' ? 0 : one.amount))
  const debit = sum(ledger, one => one.debit)
  const credit = sum(ledger, one => one.credit)
  return {
    totalPayments: sum(revenue, one => one.split.gross),
    totalDiscounts: sum(revenue, one => one.split.discount),
    totalCommission,
    totalProviderNet: sum(revenue, one => one.split.providerNet),
    totalRefunds,
    platformProfit:
      totalCommission === null || totalRefunds === null ? null : Math.max(0, totalCommission - totalRefunds),
    totalSettlements: sum(settlements, one => (one.status === 'PAID' ? one.amount : 0)),
    pendingBalance: sum(balances, one => one.pendingBalance),
    pendingCount: sum(decidable, one => Number(one.status === 'PENDING' || one.status === 'PENDING_REVIEW')),
    books:
      debit === null || credit === null
        ? null
        : { debit, credit, difference: Math.abs(debit - credit), isBalanced: isBalanced(debit, credit) },
  }
}

export type FinanceStats = ReturnType<typeof statsOf>
export const FinanceStats = { fromBundle: statsOf }
