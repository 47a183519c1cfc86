/*
 * Gives the records of money as the office reads them: payments, proofs, refunds, settlements,
 * balances and journal entries. Each row carries the provider's facts from providerView, reached
 * through orderFacts or entryFacts where an order or entry is at hand. Several views spread one
 * object over another, so the order of the keys decides which value the reader gets.
 */
import { balanceOf, type JournalEntry } from '../../records/money/ledger'
import type { PaymentProof, Refund } from '../../records/money/payment'
import { refundedOf } from '../../records/money/refunds'
import type { Settlement } from '../../records/money/settlement'
import { payoutAccountOf } from '../../records/money/settlements'
import { commissionOf, netOf, type Order, totalOf } from '../../records/orders/order'
import { branchOf } from '../../records/orders/parties'
import { files, fileUrl } from '../../seed/files'
import { placeTexts } from '../../seed/places'
import type { World } from '../../server/world'
import { officeWords } from './trade-words'

/** Whose money it is, and where. What belongs to no order stands at the provider's first branch. */
export function providerView(world: World, organizationId: number, order?: Order | null) {
  // Without an order the branch id is 0. The place names still come from the branch that branchOf
  // returns, but the branch itself is left out of the answer.
  const { organization, branch } = branchOf(world, { organizationId, branchId: order?.branchId ?? 0 })
  const { id, publicId, name, type } = organization
  const { governorate, city, district } = placeTexts(world, branch)
  return {
    organizationId,
    organization: { id, publicId, name, displayName: name, type },
    ...(order && { branch: { id: branch.id, name: branch.name } }),
    governorateName: governorate,
    cityName: city,
    districtName: district,
    currency: 'YER',
  }
}

/**
 * A payment has no id of its own here: paymentId and orderId are both the order's.
 */
const orderFacts = (world: World, order: Order) => ({
  paymentId: order.id,
  orderId: order.id,
  orderNumber: order.number,
  customerName: order.customer.name,
  paymentMethodCode: order.paymentMethod,
  ...providerView(world, order.organizationId, order),
})

/**
 * The commission goes out under two keys with the same value, so a change must reach both. The
 * reference is that of the last proof, or null when there is none.
 */
export const paymentView = (world: World, order: Order) => ({
  id: order.id,
  publicId: `PAY-${order.id}`,
  status: officeWords.payment(order),
  amount: totalOf(order),
  refundedAmount: refundedOf(order),
  discountAmount: order.discount,
  platformDiscountShare: order.platformDiscount,
  platformCommission: commissionOf(order),
  platformCommissionAmount: commissionOf(order),
  platformCommissionRate: order.commissionRate,
  providerNetAmount: netOf(order),
  referenceNumber: order.proofs.at(-1)?.reference ?? null,
  ...orderFacts(world, order),
  createdAt: order.createdAt,
  paidAt: order.paidAt,
})

export function proofView(world: World, proof: PaymentProof) {
  // Starts from the payment of the same order, without its paidAt. The proof's id, status, amount,
  // reference and creation time must come after the spread to replace the payment's. If 9,000 was
  // declared for an order of 10,000, amount is 9,000 and orderTotal 10,000.
  const { paidAt: _, ...payment } = paymentView(world, proof.order)
  // When no file is found, type, size and link are null, while fileName still comes from the
  // proof.
  const file = files(world).get(proof.fileId)
  return {
    ...payment,
    id: proof.id,
    publicId: proof.publicId,
    status: proof.status,
    amount: proof.declaredAmount,
    declaredAmount: proof.declaredAmount,
    declaredCurrency: proof.declaredCurrency,
    orderTotal: totalOf(proof.order),
    referenceNumber: proof.reference,
    note: proof.note,
    reviewNote: proof.reviewNote,
    reviewedAt: proof.reviewedAt,
    fileName: proof.fileName,
    mimeType: file?.mimeType ?? null,
    fileSizeBytes: file?.bytes.length ?? null,
    fileUrl: file ? fileUrl(file.id) : null,
    createdAt: proof.createdAt,
  }
}

export function refundView(world: World, refund: Refund) {
  // A refund that matches no return of its order falls back to WALLET and an empty contact note.
  const request = refund.order.returns.find(one => one.id === refund.returnId)
  return {
    id: refund.id,
    refundNumber: refund.publicId,
    status: refund.status,
    amount: refund.amount,
    reason: refund.reason,
    refundMethod: request?.refundMethod ?? 'WALLET',
    contactNote: request?.contactNote ?? '',
    reviewNote: refund.reviewNote,
    ...orderFacts(world, refund.order),
    createdAt: refund.createdAt,
  }
}

export function settlementView(world: World, settlement: Settlement) {
  // paidTo is held back, and the reader gets the result of payoutAccountOf in its place. Whatever
  // else a settlement holds is spread, so a new field there goes out too.
  const { id, publicId, organizationId, paidTo: _, ...told } = settlement
  return {
    id,
    settlementNumber: publicId,
    ...told,
    payoutAccount: payoutAccountOf(world, settlement),
    ...providerView(world, organizationId),
  }
}

export function balanceView(world: World, organizationId: number) {
  // A balance is no record with its own number, so the row takes the organisation's id.
  const { pending, available, settled } = balanceOf(world, organizationId)
  return {
    id: organizationId,
    kind: 'BALANCE',
    pendingBalance: pending,
    availableBalance: available,
    settledBalance: settled,
    ...providerView(world, organizationId),
  }
}

/**
 * An entry may have no order; its provider's facts then come without a branch.
 */
const entryFacts = (world: World, entry: JournalEntry) => ({
  sourceType: entry.sourceType,
  status: 'POSTED',
  ...providerView(world, entry.organizationId, entry.order),
  createdAt: entry.createdAt,
})

/**
 * Debit and credit are both the entry's one amount, so each row balances.
 */
export const journalEntryView = (world: World, entry: JournalEntry) => ({
  id: entry.number,
  entryNumber: entry.number,
  description: entry.description,
  totalDebit: entry.amount,
  totalCredit: entry.amount,
  ...entryFacts(world, entry),
})

/** Money that came or went. It carries no debit or credit: those would be added to the journal's. */
export function transactionView(world: World, entry: JournalEntry) {
  // Swaps the first JE for TX and keeps the rest, so a transaction can be matched with its journal
  // entry by number.
  const number = entry.number.replace('JE', 'TX')
  // Whatever is not ORDER_PAYMENT counts as OUT, so a new source that brings money in must be
  // added to that test. An entry of 10,000 with 1,000 under DISCOUNTS shows 9,000; the debits are
  // asked first, then the credits, and with neither nothing is taken off.
  return {
    id: number,
    transactionNumber: number,
    direction: entry.sourceType === 'ORDER_PAYMENT' ? 'IN' : 'OUT',
    // A discount that the platform bears is booked with it, and nobody has paid it.
    amount: entry.amount - (entry.debits.DISCOUNTS ?? entry.credits.DISCOUNTS ?? 0),
    ...entryFacts(world, entry),
  }
}
