import { rewardsOf } from '../seed/accounts'
import { wallets } from '../seed/wallets'
import type { World } from '../server/world'

export const walletOf = (world: World, personId: string) => wallets(world).get(personId) ?? 0

/** Pays into somebody's wallet, or takes out of it, and writes it down. */
export function moveWallet(world: World, personId: string, amount: number, transaction_type: string, note: string) {
  const balance_after = walletOf(world, personId) + amount
  wallets(world).set(personId, balance_after)
  const created_at = world.now().toISOString()
  rewardsOf(world, personId).ledger.unshift({ amount, balance_after, transaction_type, note, created_at })
}
