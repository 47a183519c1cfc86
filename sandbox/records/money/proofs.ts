import type { StoredFile } from '../../seed/files'
import { invalid, refuse } from '../../server/reply'
import type { World } from '../../server/world'
import { isCalledOff, isUnderWay, type Order, openProposalOf, totalOf } from '../orders/order'
import { enterStatus } from '../orders/order-changes'
import { branchOf, type News, tellCustomer, tellOffice, tellStore } from '../orders/parties'
import { type Act, nextNumber, timeOf, tradeBooks } from '../trade'
import { notePaid, notePayment, type PaymentProof } from './payment'
import { moveWallet } from './wallet'

export const isSuspended = (world: World, order: Order) => branchOf(world, order).organization.status !== 'APPROVED'
const isDue = ({ paymentStatus }: Order) => ['PENDING', 'PENDING_COD', 'REJECTED'].includes(paymentStatus)

/** It would have to be paid to a store that may not take money now. */
export const isDueToSuspended = (world: World, order: Order) =>
  isDue(order) && !isCalledOff(order) && isSuspended(world, order)

/** Nothing is paid while a partial offer may still change the amount. */
export const canStillPay = (world: World, order: Order) =>
  isDue(order) && !isCalledOff(order) && !openProposalOf(order) && !isSuspended(world, order)

export const canSendProof = (world: World, order: Order) => canStillPay(world, order) && order.accountId !== null

function expectDue(world: World, order: Order, canPay: boolean, code: string, message: string) {
  if (isDueToSuspended(world, order))
    refuse(409, 'STORE_SUSPENDED', 'هذا المتجر موقوف الآن، فلا تحوّل له مبلغًا. إن كنت قد حوّلت فتواصل مع الدعم')
  if (!canPay) refuse(409, code, message)
}

/** Changes how an unpaid order is to be paid: in cash, or by a transfer to this account. */
export function choosePayment(world: World, order: Order, method: string, accountId: number | null) {
  const isCash = accountId === null
  // Once it has left the store it is too late for either.
  const canChange = canStillPay(world, order) && isUnderWay(order) && order.status !== 'OUT_FOR_DELIVERY'
  expectDue(world, order, canChange, 'ALREADY_PAID', 'لا يمكن تغيير طريقة دفع هذا الطلب الآن')
  const paymentOptionCode = isCash ? method : `MERCHANT_ACCOUNT_${accountId}`
  Object.assign(order, { paymentMethod: method, paymentOptionCode, accountId })
  notePayment(world, order, isCash ? 'PENDING_COD' : 'PENDING', 'PAYMENT_CREATED')
}

export function payFromWallet(world: World, order: Order) {
  expectDue(world, order, canStillPay(world, order), 'ALREADY_PAID', 'لا يوجد مبلغ مستحق على هذا الطلب')
  moveWallet(world, order.personId, -totalOf(order), 'PAYMENT', `دفع طلب ${order.number}`)
  Object.assign(order, { paymentMethod: 'BRN_WALLET', paymentOptionCode: 'BRN_WALLET', accountId: null })
  notePaid(world, order, 'PAID')
}

type Told = Partial<
  Pick<PaymentProof, 'senderName' | 'senderIdentifier' | 'declaredAmount' | 'declaredCurrency' | 'note'>
>

export function submitProof(world: World, order: Order, sent: Told & { reference: string; file: StoredFile }) {
  const { file, ...told } = sent
  // It pays one order; only where its proof was refused may it be named again.
  const transfer = transferIn(told.reference)
  const isSame = (one: PaymentProof) => one.transfer === transfer && one.status !== 'REJECTED'
  const used = transfer && tradeBooks(world).orders.find(one => one.proofs.some(isSame))
  if (used)
    refuse(
      409,
      'DUPLICATE_REFERENCE',
      used === order ? 'أرسلت سندًا بهذا المرجع من قبل' : 'استُخدم رقم هذه العملية لطلب آخر',
    )
  expectDue(world, order, canSendProof(world, order), 'PROOF_NOT_EXPECTED', 'لا يحتاج هذا الطلب إلى سند دفع الآن')
  if (told.declaredAmount !== undefined && !(told.declaredAmount > 0)) invalid('أدخل المبلغ الذي حوّلته')
  const id = nextNumber(world, 'proof')
  const proof: PaymentProof = {
    id,
    publicId: `PP-${id}`,
    order,
    transfer,
    status: 'PENDING_REVIEW',
    senderName: order.customer.name,
    senderIdentifier: '',
    declaredAmount: totalOf(order),
    declaredCurrency: 'YER',
    fileId: file.id,
    fileName: file.fileName,
    note: '',
    reviewNote: '',
    reviewedBy: '',
    reviewedAt: null,
    createdAt: timeOf(world),
    ...told,
  }
  order.proofs.push(proof)
  file.readers.push(...branchOf(world, order).organization.members.map(one => one.personId))
  notePayment(world, order, 'PENDING_REVIEW', 'PAYMENT_PROOF_SUBMITTED')
  tellOffice(world, 'finance', order, ['PAYMENT', 'PAYMENT_PROOF_SUBMITTED', 'سند دفع بانتظار المراجعة'])
  return proof
}

export const transferIn = (reference: string) =>
  reference
    .replace(/[٠-٩۰-۹]/g, digit => String(digit.charCodeAt(0) & 0xf))
    .replace(/[^\p{L}\d]/gu, '')
    .toUpperCase()

/**
 * The order is paid, and confirmed if it still waited for the store. Finance has seen that all of it came, whatever its
 * customer declares.
 */
export function approveProof(world: World, proof: PaymentProof, act: Act) {
  const { order } = proof
  decide(world, proof, 'APPROVED', act)
  notePaid(world, order, 'CONFIRMED')
  const news: News = ['PAYMENT', 'PAYMENT_CONFIRMED', 'تم تأكيد الدفع']
  tellCustomer(world, order, news)
  tellStore(world, order, news)
  if (order.status === 'PENDING') enterStatus(world, order, 'CONFIRMED', { ...act, note: 'تم تأكيد الدفع.' })
}

export function rejectProof(world: World, proof: PaymentProof, act: Act) {
  decide(world, proof, 'REJECTED', act)
  notePayment(world, proof.order, 'REJECTED', 'PAYMENT_PROOF_REJECTED')
  tellCustomer(world, proof.order, ['PAYMENT', 'PAYMENT_PROOF_REJECTED', 'رُفض سند الدفع', act.note])
}

function decide(world: World, proof: PaymentProof, status: PaymentProof['status'], act: Act) {
  if (act.as !== 'FINANCE' && act.as !== 'ADMIN') refuse(403, 'FORBIDDEN', 'تراجع المالية سندات الدفع')
  if (proof.status !== 'PENDING_REVIEW') refuse(409, 'ALREADY_REVIEWED', 'تمت مراجعة هذا السند مسبقًا')
  Object.assign(proof, {
    status,
    reviewNote: act.note ?? '',
    reviewedBy: act.by?.name ?? '',
    reviewedAt: timeOf(world),
  })
  proof.order.movesAt = null
}
