import type { World } from '../../server/world'
import type { Order } from '../orders/order'
import { timeOf } from '../trade'

/** PENDING awaits a transfer. CONFIRMED is paid by an approved proof, PAID in cash or from the wallet. */
export type PaymentStatus =
  'PENDING' | 'PENDING_COD' | 'PENDING_REVIEW' | 'CONFIRMED' | 'PAID' | 'REJECTED' | 'REFUNDED' | 'CANCELLED'

export interface PaymentProof {
  id: number
  publicId: string
  order: Order
  status: 'PENDING_REVIEW' | 'APPROVED' | 'REJECTED'
  reference: string
  /** The reference without the spaces, dashes and digits in which every phone types it differently. */
  transfer: string
  senderName: string
  senderIdentifier: string
  declaredAmount: number
  declaredCurrency: string
  /** Its name, type and size stand with the file. */
  fileId: string
  fileName: string
  note: string
  reviewNote: string
  reviewedBy: string
  reviewedAt: string | null
  createdAt: string
}

export interface Refund {
  id: number
  /** Also its number, as people read it. */
  publicId: string
  order: Order
  /** The return that it pays for, if any. */
  returnId: number | null
  status: 'REQUESTED' | 'APPROVED' | 'REJECTED' | 'REFUNDED'
  amount: number
  reason: string
  reviewNote: string
  createdAt: string
  /**
   * Set when it is paid: the part of the amount that the platform's commission bears, the part of its discount that the
   * platform takes back, and the balance that bears the rest.
   */
  payout: { at: string; commission: number; discount: number; balance: 'PENDING' | 'AVAILABLE' } | null
}

export const waitingProofOf = (order: Order) => order.proofs.find(one => one.status === 'PENDING_REVIEW')

export function notePayment(world: World, order: Order, status: PaymentStatus, type: string) {
  order.paymentStatus = status
  order.paymentEvents.push({ type, status, reference: order.proofs.at(-1)?.reference ?? '', at: timeOf(world) })
}

export function notePaid(world: World, order: Order, status: 'CONFIRMED' | 'PAID') {
  order.paidAt = timeOf(world)
  notePayment(world, order, status, 'PAYMENT_CONFIRMED')
}
