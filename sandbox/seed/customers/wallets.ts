/*
 * Builds the customer's three wallet entries, dated back from the world's clock.
 */
import type { WalletEntry } from '../../records/money/wallet'
import { days, fromNow, type World } from '../../server/world'
import { castId } from '../people'

/** The newest first. */
export function seedWalletEntries(world: World): WalletEntry[] {
  const own = (daysAgo: number) => ({ personId: castId('customer'), createdAt: fromNow(world, -days(daysAgo)) })
  // Read from the bottom, the balances must add up: 15,000 + 16,500 = 31,500, then 31,500 - 6,500
  // = 25,000.
  return [
    { ...own(4), amount: -6500, balanceAfter: 25_000, type: 'PAYMENT', note: 'دفع طلب' },
    { ...own(11), amount: 16_500, balanceAfter: 31_500, type: 'REFUND', note: 'استرجاع طلب ملغي' },
    { ...own(30), amount: 15_000, balanceAfter: 15_000, type: 'TOPUP', note: 'إيداع' },
  ]
}
