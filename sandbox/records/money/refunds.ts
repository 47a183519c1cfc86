import { refuse } from '../../server/reply'
import type { World } from '../../server/world'
import { noteCase } from '../after-sales/cases'
import { commissionOf, type Order, totalOf } from '../orders/order'
import { tellCustomer, tellOffice, tellStore } from '../orders/parties'
import { type Act, nextNumber, sumOf, timeOf } from '../trade'
import { notePayment, type Refund } from './payment'
import { moveWallet } from './wallet'

export const refundedOf = (order: Order) => sumOf(order.refunds, one => (one.payout ? one.amount : 0))

/** What was given back, or is on its way. */
export const promisedOf = (order: Order) => sumOf(order.refunds, one => (one.status === 'REJECTED' ? 0 : one.amount))

/** What was paid and is neither given back nor promised back yet. */
export const refundableOf = (order: Order) => (order.paidAt ? totalOf(order) - promisedOf(order) : 0)

function addRefund(world: World, order: Order, amount: number, reason: string, returnId: number | null) {
  if (!(amount > 0) || amount > refundableOf(order))
    refuse(409, 'NOT_REFUNDABLE', 'لا يوجد مبلغ مدفوع يغطي هذا الاسترداد')
  const id = nextNumber(world, 'refund')
  const refund: Refund = {
    id,
    publicId: `REFUND-${id}`,
    order,
    returnId,
    status: 'REQUESTED',
    amount,
    reason,
    reviewNote: '',
    createdAt: timeOf(world),
    payout: null,
  }
  order.refunds.push(refund)
  return refund
}

/** Asks finance to give money back. */
export function openRefund(world: World, order: Order, amount: number, reason: string, returnId: number | null = null) {
  const refund = addRefund(world, order, amount, reason, returnId)
  tellOffice(world, 'finance', order, ['PAYMENT', 'REFUND_REQUESTED', 'طلب استرداد جديد', reason])
  return refund
}

/** Gives money back without a review, as when a paid order is cancelled. */
export function refundAtOnce(world: World, order: Order, amount: number, reason: string) {
  const refund = addRefund(world, order, amount, reason, null)
  approveRefund(refund)
  payRefund(world, refund, { as: 'SYSTEM' })
}

const decidedAlready = () => refuse(409, 'ALREADY_REVIEWED', 'تمت معالجة هذا الاسترداد مسبقًا')
const returnOf = ({ order, returnId }: Refund) => order.returns.find(one => one.id === returnId)

export function approveRefund(refund: Refund) {
  if (refund.status !== 'REQUESTED') decidedAlready()
  refund.status = 'APPROVED'
}

/** Its return goes back to RECEIVED, so that the store can ask again. */
export function rejectRefund(world: World, refund: Refund, act: Act) {
  if (refund.status !== 'REQUESTED' && refund.status !== 'APPROVED') decidedAlready()
  refund.status = 'REJECTED'
  refund.reviewNote = act.note ?? ''
  const request = returnOf(refund)
  if (request) noteCase(world, request, 'RECEIVED', act)
  tellStore(world, refund.order, ['PAYMENT', 'REFUND_REJECTED', 'رفضت المالية الاسترداد', act.note])
}

/**
 * Pays an approved refund into the customer's wallet, or to the bank that a return asked for. The platform gives up its
 * share of the commission.
 */
export function payRefund(world: World, refund: Refund, act: Act) {
  if (refund.status === 'REQUESTED') refuse(409, 'NOT_APPROVED', 'اعتمد الاسترداد أولًا')
  if (refund.status !== 'APPROVED') decidedAlready()
  const { order, amount } = refund
  // Rounded on the running sum, so that several refunds never give back more commission than was taken.
  const before = refundedOf(order)
  const shareOf = (whole: number) => {
    const on = (refunded: number) => Math.round((whole * refunded) / totalOf(order))
    return on(before + amount) - on(before)
  }
  refund.status = 'REFUNDED'
  refund.payout = {
    at: timeOf(world),
    commission: shareOf(commissionOf(order)),
    discount: shareOf(order.platformDiscount),
    balance: order.status === 'COMPLETED' ? 'AVAILABLE' : 'PENDING',
  }
  const request = returnOf(refund)
  const isBanked = request?.refundMethod === 'BANK_TRANSFER'
  if (!isBanked) moveWallet(world, order.personId, amount, 'REFUND', `استرجاع طلب ${order.number}`)
  if (refundedOf(order) === totalOf(order)) notePayment(world, order, 'REFUNDED', 'PAYMENT_REFUNDED')
  if (request) noteCase(world, request, 'REFUNDED', act)
  const title = isBanked ? 'حُوّل المبلغ إلى حسابك البنكي' : 'أعيد المبلغ إلى محفظتك'
  tellCustomer(world, order, ['PAYMENT', 'PAYMENT_REFUNDED', title, `${amount} ر.ي`])
}
