import type { StoredFile } from '../../seed/files'
import { refuse } from '../../server/reply'
import type { World } from '../../server/world'
import { isCalledOff, isUnderWay, type Order, openProposalOf, totalOf } from '../orders/order'
import { enterStatus } from '../orders/order-changes'
import { branchOf, type News, tellCustomer, tellOffice, tellStore } from '../orders/parties'
import { type Act, nextNumber, timeOf } from '../trade'
import { notePaid, notePayment, type PaymentProof } from './payment'
import { moveWallet } from './wallet'

/** Nothing is paid while a partial offer may still change the amount. A transfer stays due after delivery. */
export const canStillPay = (order: Order) =>
  !isCalledOff(order) && !openProposalOf(order) && ['PENDING', 'PENDING_COD', 'REJECTED'].includes(order.paymentStatus)

export const canSendProof = (order: Order) => canStillPay(order) && order.accountId !== null

/** Changes how an unpaid order is to be paid: in cash, or by a transfer to this account. */
export function choosePayment(world: World, order: Order, method: string, accountId: number | null) {
  const isCash = accountId === null
  if (!canStillPay(order) || (isCash && !isUnderWay(order)))
    refuse(409, 'ALREADY_PAID', 'لا يمكن تغيير طريقة دفع هذا الطلب الآن')
  const paymentOptionCode = isCash ? method : `MERCHANT_ACCOUNT_${accountId}`
  Object.assign(order, { paymentMethod: method, paymentOptionCode, accountId })
  notePayment(world, order, isCash ? 'PENDING_COD' : 'PENDING', 'PAYMENT_CREATED')
}

export function payFromWallet(world: World, order: Order) {
  if (!canStillPay(order)) refuse(409, 'ALREADY_PAID', 'لا يوجد مبلغ مستحق على هذا الطلب')
  moveWallet(world, order.personId, -totalOf(order), 'PAYMENT', `دفع طلب ${order.number}`)
  Object.assign(order, { paymentMethod: 'BRN_WALLET', paymentOptionCode: 'BRN_WALLET', accountId: null })
  notePaid(world, order, 'PAID')
}

type Told = Partial<
  Pick<PaymentProof, 'senderName' | 'senderIdentifier' | 'declaredAmount' | 'declaredCurrency' | 'note'>
>

export function submitProof(world: World, order: Order, sent: Told & { reference: string; file: StoredFile }) {
  const { file, ...told } = sent
  if (order.proofs.some(one => one.reference === told.reference && one.status !== 'REJECTED'))
    refuse(409, 'DUPLICATE_REFERENCE', 'أرسلت سندًا بهذا المرجع من قبل')
  if (!canSendProof(order)) refuse(409, 'PROOF_NOT_EXPECTED', 'لا يحتاج هذا الطلب إلى سند دفع الآن')
  const id = nextNumber(world, 'proof')
  const proof: PaymentProof = {
    id,
    publicId: `PP-${id}`,
    order,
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

/** The order is paid, and confirmed if it still waited for the store. */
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
