import { seedWalletEntries } from '../../seed/customers/wallets'
import { invalid, refuse } from '../../server/reply'
import { nextId, perWorld, type World } from '../../server/world'
import { announce, isSeeding, sumOf, timeOf } from '../trade'

export interface WalletEntry {
  personId: string
  /** Below zero when it was taken out. */
  amount: number
  balanceAfter: number
  type: 'TOPUP' | 'PAYMENT' | 'REFUND' | 'POINTS_REDEMPTION' | 'REFERRAL_REWARD'
  note: string
  createdAt: string
}

const entries = perWorld((world): WalletEntry[] => seedWalletEntries(world))

/** What moved in somebody's wallet, the newest first. */
export const walletEntriesOf = (world: World, personId: string) =>
  entries(world).filter(one => one.personId === personId)

export const walletOf = (world: World, personId: string) => sumOf(walletEntriesOf(world, personId), one => one.amount)

/** Pays into somebody's wallet, or takes out of it; never below zero. */
export function moveWallet(world: World, personId: string, amount: number, type: WalletEntry['type'], note: string) {
  if (isSeeding(world)) return
  const balanceAfter = walletOf(world, personId) + amount
  if (balanceAfter < 0) refuse(409, 'WALLET_TOO_LOW', 'رصيد المحفظة لا يكفي لهذا الطلب')
  entries(world).unshift({ personId, amount, balanceAfter, type, note, createdAt: timeOf(world) })
}

export interface TopUp {
  id: number
  personId: string
  amount: number
  status: 'PENDING_REVIEW' | 'APPROVED' | 'REJECTED'
  createdAt: string
}

/** The newest first. */
export const topUps = perWorld(() => [] as TopUp[])

/** A request for review; no money moves yet. */
export function requestTopUp(world: World, personId: string, amount: number) {
  if (!(amount > 0 && Number.isFinite(amount))) invalid('أدخل مبلغًا صحيحًا')
  const topUp: TopUp = { id: nextId(world), personId, amount, status: 'PENDING_REVIEW', createdAt: timeOf(world) }
  topUps(world).unshift(topUp)
  return topUp
}

export function decideTopUp(world: World, topUp: TopUp, approves: boolean) {
  if (topUp.status !== 'PENDING_REVIEW') refuse(409, 'ALREADY_REVIEWED', 'تمت مراجعة طلب الشحن مسبقًا')
  topUp.status = approves ? 'APPROVED' : 'REJECTED'
  if (approves) moveWallet(world, topUp.personId, topUp.amount, 'TOPUP', 'إيداع')
  announce(world, topUp.personId, {
    category: 'WALLET',
    eventKey: `WALLET_TOPUP_${topUp.status}`,
    title: approves ? 'تم شحن محفظتك' : 'رُفض طلب شحن المحفظة',
    body: `${topUp.amount} ر.ي`,
  })
}
