import { findOrganization, organizations } from '../../seed/providers/organizations'
import { invalid, refuse, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import { accountsOf } from '../organizations/bank-accounts'
import { announce, newestFirst, nextNumber, timeOf, tradeBooks } from '../trade'
import { balanceOf } from './ledger'
import { paymentPolicy } from './policy'
import type { Settlement } from './settlement'

export const settlements = (world: World) => newestFirst([...tradeBooks(world).settlements])

/** From the request's body: organizationId, amount, periodStart, periodEnd, notes. */
export function createSettlement(world: World, sent: Record<string, unknown>) {
  const organization =
    findOrganization(world, sent.organizationId) ?? refuse(404, 'ORGANIZATION_NOT_FOUND', 'المنشأة غير موجودة')
  const amount = Number(sent.amount)
  if (!(amount > 0)) invalid('أدخل مبلغ التسوية')
  if (amount > balanceOf(world, organization.id).payable) refuse(409, 'BALANCE_TOO_LOW', 'المبلغ أكبر من الرصيد المتاح')
  const id = nextNumber(world, 'settlement')
  const settlement: Settlement = {
    id,
    publicId: `SETTLEMENT-${id}`,
    organizationId: organization.id,
    status: 'PENDING',
    amount,
    periodStart: textOf(sent.periodStart),
    periodEnd: textOf(sent.periodEnd),
    notes: textOf(sent.notes),
    createdAt: timeOf(world),
    approvedAt: null,
    paidAt: null,
    paidTo: '',
  }
  tradeBooks(world).settlements.unshift(settlement)
  if (!paymentPolicy(world).settlementApprovalRequired) approveSettlement(world, settlement)
  return settlement
}

/** What could be paid out to each provider who has anything payable, and whether that reaches the least payout. */
export function settlementSuggestions(world: World) {
  const { minPayoutAmount: threshold, maxPayoutAmount } = paymentPolicy(world)
  return organizations(world).flatMap(organization => {
    const balance = balanceOf(world, organization.id)
    const amount = Math.min(balance.payable, maxPayoutAmount || Infinity)
    return amount > 0 ? [{ organization, balance, amount, threshold, isDue: balance.payable >= threshold }] : []
  })
}

/** A settlement for everybody who is due, or only for the body's organizationId. */
export function runSettlements(world: World, sent: Record<string, unknown>) {
  const only = textOf(sent.organizationId)
  return settlementSuggestions(world)
    .filter(({ isDue, organization }) => isDue && (!only || organization === findOrganization(world, only)))
    .map(({ organization, amount }) => createSettlement(world, { ...sent, organizationId: organization.id, amount }))
}

const decidedAlready = () => refuse(409, 'ALREADY_REVIEWED', 'تمت معالجة هذه التسوية مسبقًا')

export function approveSettlement(world: World, settlement: Settlement) {
  if (settlement.status !== 'PENDING') decidedAlready()
  settlement.status = 'APPROVED'
  settlement.approvedAt = timeOf(world)
}

/** In words: the account that its provider has named first. */
export function payoutAccountOf(world: World, { organizationId, paidTo }: Settlement) {
  const accounts = accountsOf(world, organizationId, 'PAYOUT').filter(one => one.isActive)
  const account = accounts.find(one => one.isPrimary) ?? accounts[0]
  return paidTo || (account ? [account.bankName, account.accountNumber, account.accountName].join('، ') : '')
}

/** Finance says that it was transferred, to an account that it may have learnt otherwise. */
export function paySettlement(world: World, settlement: Settlement) {
  const { status, organizationId, amount, publicId } = settlement
  if (status === 'PENDING') refuse(409, 'NOT_APPROVED', 'اعتمد التسوية أولًا')
  if (status === 'PAID') decidedAlready()
  // A refund may have taken from the balance since the settlement was made.
  if (amount > balanceOf(world, organizationId).available)
    refuse(409, 'BALANCE_TOO_LOW', 'المبلغ أكبر من الرصيد المتاح')
  settlement.paidTo = payoutAccountOf(world, settlement)
  settlement.status = 'PAID'
  settlement.paidAt = timeOf(world)
  const owners = findOrganization(world, organizationId)?.members.filter(one => one.role === 'owner')
  announce(world, owners, {
    category: 'PAYMENT',
    eventKey: 'SETTLEMENT_PAID',
    title: 'تم تحويل مستحقاتك',
    body: `التسوية ${publicId} بمبلغ ${amount} ر.ي`,
  })
}
