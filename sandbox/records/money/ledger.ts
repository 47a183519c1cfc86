import type { World } from '../../server/world'
import { commissionOf, netOf, type Order, reachedAt, totalOf } from '../orders/order'
import { orders } from '../orders/orders'
import { newestFirst, sumOf, tradeBooks } from '../trade'
import type { Settlement } from './settlement'

export const ledgerAccounts = {
  CASH: { code: '1100', nameAr: 'النقد والبنوك' },
  PENDING: { code: '2100', nameAr: 'أرصدة المزودين المعلقة' },
  AVAILABLE: { code: '2200', nameAr: 'أرصدة المزودين المتاحة' },
  WALLETS: { code: '2300', nameAr: 'محافظ العملاء' },
  COMMISSION: { code: '4100', nameAr: 'إيرادات العمولات' },
  DISCOUNTS: { code: '5100', nameAr: 'خصومات تتحملها المنصة' },
}

type Account = keyof typeof ledgerAccounts

export interface JournalEntry {
  /** JE-PAY-7100: made of the record's id, so it is the same each time the journal is worked out. */
  number: string
  sourceType: 'ORDER_PAYMENT' | 'BALANCE_RELEASE' | 'REFUND' | 'SETTLEMENT'
  organizationId: number
  order: Order | null
  description: string
  /** Both the total debit and the total credit. */
  amount: number
  debits: Partial<Record<Account, number>>
  credits: Partial<Record<Account, number>>
  createdAt: string
}

/** The journal, the newest entry first. It is worked out from orders, refunds and settlements, and never stored. */
export function journal(world: World, organizationId?: number) {
  const isWanted = (one: Order | Settlement) => organizationId === undefined || one.organizationId === organizationId
  return newestFirst([
    ...orders(world).filter(isWanted).flatMap(entriesOfOrder),
    ...tradeBooks(world).settlements.filter(isWanted).flatMap(entriesOfSettlement),
  ])
}

function entriesOfOrder(order: Order) {
  const { paidAt, organizationId, platformDiscount } = order
  if (!paidAt) return []
  const entries: JournalEntry[] = [
    {
      number: `JE-PAY-${order.id}`,
      sourceType: 'ORDER_PAYMENT',
      organizationId,
      order,
      description: `قيد دفع الطلب ${order.number}`,
      amount: totalOf(order) + platformDiscount,
      debits: {
        [order.paymentMethod === 'BRN_WALLET' ? 'WALLETS' : 'CASH']: totalOf(order),
        ...(platformDiscount && { DISCOUNTS: platformDiscount }),
      },
      credits: { PENDING: netOf(order), COMMISSION: commissionOf(order) },
      createdAt: paidAt,
    },
  ]
  let held = netOf(order)
  for (const { id, amount, payout } of order.refunds) {
    if (!payout) continue
    const ofStore = amount + payout.discount - payout.commission
    if (payout.balance === 'PENDING') held -= ofStore
    entries.push({
      number: `JE-REF-${id}`,
      sourceType: 'REFUND',
      organizationId,
      order,
      description: `قيد استرداد للطلب ${order.number}`,
      amount: amount + payout.discount,
      debits: { [payout.balance]: ofStore, COMMISSION: payout.commission },
      credits: { WALLETS: amount, ...(payout.discount && { DISCOUNTS: payout.discount }) },
      createdAt: payout.at,
    })
  }
  const completedAt = reachedAt(order, 'COMPLETED')
  if (completedAt && held)
    entries.push({
      number: `JE-REL-${order.id}`,
      sourceType: 'BALANCE_RELEASE',
      organizationId,
      order,
      description: `قيد إتاحة مستحقات الطلب ${order.number}`,
      amount: held,
      debits: { PENDING: held },
      credits: { AVAILABLE: held },
      createdAt: new Date(Math.max(Date.parse(completedAt), Date.parse(paidAt))).toISOString(),
    })
  return entries
}

function entriesOfSettlement({ id, publicId, organizationId, amount, paidAt }: Settlement): JournalEntry[] {
  if (!paidAt) return []
  return [
    {
      number: `JE-SET-${id}`,
      sourceType: 'SETTLEMENT',
      organizationId,
      order: null,
      description: `قيد صرف التسوية ${publicId}`,
      amount,
      debits: { AVAILABLE: amount },
      credits: { CASH: amount },
      createdAt: paidAt,
    },
  ]
}

/**
 * A provider's money; without an organisation, everybody's together. A paid order adds to `pending`, a completed one
 * moves on to `available`, a paid settlement to `settled`. `payable` is what no open settlement has claimed yet.
 */
export function balanceOf(world: World, organizationId?: number) {
  const entries = journal(world, organizationId)
  const creditOn = (account: Account) => sumOf(entries, one => (one.credits[account] ?? 0) - (one.debits[account] ?? 0))
  const own = tradeBooks(world).settlements.filter(one => (organizationId ?? one.organizationId) === one.organizationId)
  const available = creditOn('AVAILABLE')
  return {
    pending: creditOn('PENDING'),
    available,
    settled: sumOf(own, one => (one.paidAt ? one.amount : 0)),
    payable: available - sumOf(own, one => (one.paidAt ? 0 : one.amount)),
    commission: creditOn('COMMISSION'),
    /** What the platform keeps of its commission after its own coupons. */
    profit: creditOn('COMMISSION') + creditOn('DISCOUNTS'),
  }
}
