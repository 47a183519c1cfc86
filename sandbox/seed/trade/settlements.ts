/*
 * Seeds a run of past settlements. For each row it works out the moment, sums the journal up to
 * then, and creates, approves and pays the settlement inside `asOf` for that moment, going as far
 * as the row's status asks.
 */
import { journal } from '../../records/money/ledger'
import type { Settlement } from '../../records/money/settlement'
import { approveSettlement, createSettlement, paySettlement } from '../../records/money/settlements'
import { asOf, sumOf } from '../../records/trade'
import { days, fromNow, type World } from '../../server/world'

/** The oldest first. Without an amount it takes about half of what was available then. */
const rows: [organizationId: number, daysAgo: number, status: Settlement['status'], amount?: number][] = [
  [11, 40, 'PAID'],
  [11, 21, 'PAID'],
  [13, 18, 'PAID'],
  [12, 8, 'PAID', 20_000],
  [14, 3, 'APPROVED'],
  [11, 1, 'PENDING'],
]

export function seedSettlements(world: World) {
  for (const [organizationId, daysAgo, status, fixed] of rows) {
    const at = fromNow(world, -days(daysAgo))
    const until = journal(world, organizationId).filter(one => one.createdAt < at)
    const available = sumOf(until, one => (one.credits.AVAILABLE ?? 0) - (one.debits.AVAILABLE ?? 0))
    asOf(world, at, () => {
      // Half of the available sum, rounded down to a whole thousand: 87,500 / 2000 is 43.75, which
      // gives 43,000.
      const settlement = createSettlement(world, {
        organizationId,
        amount: fixed ?? Math.floor(available / 2000) * 1000,
        periodStart: fromNow(world, -days(daysAgo + 14)).slice(0, 10),
        periodEnd: at.slice(0, 10),
        notes: 'تسوية دورية',
      })
      // A PAID row is approved first and paid next; approval is skipped if creation already left
      // the settlement in another status.
      if (status !== 'PENDING' && settlement.status === 'PENDING') approveSettlement(world, settlement)
      if (status === 'PAID') paySettlement(world, settlement)
      if (status === 'PAID') settlement.paidTo ||= 'بنك المدينة، 30077150'
    })
  }
}
