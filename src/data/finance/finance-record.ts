import { toCents } from '@/core/format/amounts'
import { firstMap, type JsonMap, toDate, toNumber } from '@/core/read/read'
import { normalizeStatus } from './finance-labels'
import { type Reach, reachInto } from './record-reach'

/** Follows from the list that a record came in. */
export type OperationType = 'payment' | 'refund' | 'settlement' | 'ledger' | 'balance'

export const unknownProvider = 'مزود غير محدد'

const keys = (names: string) => names.split(/\s+/)

const idKeys: Record<OperationType, string[]> = {
  payment: ['id', 'proofId', 'paymentProofId'],
  refund: ['id', 'refundId'],
  settlement: ['id', 'settlementId'],
  ledger: ['id', 'transactionId'],
  balance: ['id'],
}
const amountKeys = keys(`paidAmount paymentAmount amount proofAmount totalDue grandTotal totalAmount refundAmount
  settlementAmount netAmount credit debit`)
const ownAmountKeys: Partial<Record<OperationType, string[]>> = {
  refund: ['amount', 'refundAmount', 'totalAmount'],
  settlement: ['amount', 'settlementAmount', 'paidAmount'],
}
const providerKeys = keys('organization merchant store workshop warehouse provider vendor')
const nameKeys = keys(`commercialName tradeName nameAr name displayName organizationName merchantName storeName
  workshopName providerName`)
const cityPaths = keys(`cityName city location.city branch.city organization.city merchant.city store.city
  workshop.city address.city order.city order.deliveryAddress.city`)
const governoratePaths = keys(`governorateName stateName provinceName governorate state province location.governorate
  branch.governorate organization.governorate merchant.governorate store.governorate workshop.governorate
  address.governorate order.deliveryAddress.governorate`)
const branchPaths = keys(`branchName branch organizationBranchName branch.name branch.nameAr order.branch.name
  merchantBranch.name storeBranch.name workshopBranch.name`)
const commissionKeys = ['platformCommission', 'commission', 'platformFee', 'platformRevenue']
const titleKeys = keys('title description referenceNumber transactionReference orderNumber invoiceNumber code')

const tierRate = (gross: number) => (gross >= 500_000 ? 0.05 : gross >= 200_000 ? 0.06 : gross >= 100_000 ? 0.08 : 0.1)

/** What of a payment goes to whom. The rate is a fraction. */
function moneySplitOf({ amount, text }: Reach, gross: number) {
  const discount = amount('discount', 'discountAmount', 'couponDiscount', 'couponDiscountAmount', 'totalDiscount')
  const stated = amount(...commissionKeys)
  const statedRate = amount('platformCommissionRate', 'commissionRate')
  const statedNet = amount('providerNetAmount', 'merchantNet', 'merchantAmount', 'netAmount', 'providerShare')

  /** The platform pays its own coupons, so a store may get more than its customer has paid. */
  const borne = amount('platformDiscountShare')

  /** Commission and provider's share make up the whole payment, so both are as stated: also a commission of 0. */
  const addsUp = text(...commissionKeys) !== '' && toCents(stated + statedNet - gross - borne) === 0

  const base = gross - discount
  const isStated = addsUp || (stated > 0 && stated < gross / 2)
  const impliedRate = isStated && base > 0 ? stated / base : tierRate(gross)
  // A rate of exactly 1 is 1% or 100%: the stated commission tells which.
  const isRateClear = statedRate > 0 && !(statedRate === 1 && isStated)
  const commissionRate = isRateClear ? (statedRate > 1 ? statedRate / 100 : statedRate) : impliedRate
  const commission = isStated ? stated : Math.max(0, base * commissionRate)
  const providerNet =
    addsUp || (statedNet > 0 && gross + borne - statedNet > 0.01) ? statedNet : Math.max(0, base - commission)
  return { gross, discount, commission, providerNet, commissionRate }
}

function providerTypeOf(provider: Reach) {
  const type = provider.text('organizationType', 'providerType', 'accountType', 'type', 'role')
  if (/WORKSHOP|GARAGE|ورشة/i.test(type)) return 'workshop'
  if (/WAREHOUSE|مستودع/i.test(type)) return 'warehouse'
  return /STORE|MERCHANT|متجر/i.test(type) ? 'store' : 'unknown'
}

function proofFileOf({ text }: Reach) {
  const fileUrl = text('fileUrl', 'viewUrl', 'file_view_url', 'url')
  const dataUrl = text('fileDataUrl', 'fileContentBase64', 'previewBase64')
  if (!fileUrl && !dataUrl) return null
  return {
    fileUrl,
    dataUrl,
    fileName: text('fileName', 'originalFileName') || 'payment-proof',
    mimeType: text('mimeType', 'fileType', 'contentType'),
    sizeBytes: toNumber(text('fileSizeBytes', 'sizeBytes')),
  }
}

/** Proofs that share it are one payment. Empty where the record has no identifier. */
function revenueKeyOf({ own, text }: Reach, id: string) {
  const candidates = [
    ['payment', text('paymentId') || own('publicId')],
    ['order', text('orderId', 'orderPublicId')],
    ['ref', text('referenceNumber', 'transactionReference')],
    ['id', id],
  ]
  return candidates.find(([, value]) => value)?.join(':') ?? ''
}

function readRecord(raw: JsonMap, type: OperationType) {
  const reach = reachInto(raw)
  const { own, text, amount } = reach
  const providerMap = firstMap(raw, ...providerKeys)
  const provider = Object.keys(providerMap).length ? reachInto(providerMap) : reach
  const id = own(...idKeys[type])
  const statusKeys = ['status', 'paymentStatus', 'settlementStatus', 'refundStatus', 'reviewStatus', 'state']
  const status = normalizeStatus(own(...statusKeys.slice(0, -1)) || text(...statusKeys))
  const told = amount(...(ownAmountKeys[type] ?? [])) || amount(...amountKeys)
  const orderTotal =
    type === 'payment' ? amount('orderTotal', 'order.totalAmount', 'order.grandTotal', 'order.total') : 0
  const gross = orderTotal || told
  const split = moneySplitOf(reach, gross)
  const refunded = type === 'payment' ? amount('refundedAmount') : 0
  const number = own('refundNumber', 'settlementNumber', 'entryNumber', 'transactionNumber')
  return {
    raw,
    type,
    /** Empty when the record has none of its own; nothing can be decided about it then. */
    id,
    /** Of a refund, a settlement, a journal entry or a movement, as people read it. */
    number,
    title: text(...titleKeys) || number || id || 'عملية مالية',
    status,
    date: toDate(text('createdAt', 'paidAt', 'updatedAt', 'transactionDate', 'postedAt', 'date')),
    /** Of a payment it is what the order costs, wherever the server tells that. */
    amount: gross,
    /** What the customer says was sent; null where it cannot be told from what the order costs. */
    declared: orderTotal
      ? { amount: amount('declaredAmount') || told, currency: own('declaredCurrency', 'currency') || 'YER' }
      : null,
    currency: own('currency') || 'YER',
    split,
    /** Of a payment: what went back to the customer, and what is left of the split after that. */
    refunded,
    left: leftAfterRefund({ ...split, amount: gross, refunded }),
    revenueKey: revenueKeyOf(reach, id),
    organizationId: own('organizationId', 'organization.id'),
    providerName: provider.text(...nameKeys) || unknownProvider,
    displayName: own('organization.displayName'),
    providerType: providerTypeOf(provider),
    governorate: own(...governoratePaths),
    city: own(...cityPaths),
    branch: own(...branchPaths),
    method: text('method', 'paymentMethod', 'paymentMethodCode', 'transferType', 'provider'),
    /** Where a refund goes: to the wallet or to a bank. */
    refundMethod: own('refundMethod'),
    /** As its customer wrote it; for a transfer it names the account. */
    contactNote: text('contactNote'),
    /** Of a settlement: where it was or will be sent, if its row tells that. */
    payoutAccount: own('payoutAccount'),
    /** Of a payment: the number of the transfer, as its customer wrote it. */
    reference: text('referenceNumber', 'transactionReference'),
    paymentId: text('paymentId'),
    orderNumber: text('orderNumber', 'orderId', 'orderPublicId'),
    uploader: text('customerName', 'uploadedByName', 'uploadedByUserId'),
    reason: own('reason'),
    file: proofFileOf(reach),
    isReviewed: ['APPROVED', 'PAID', 'REJECTED'].includes(status) || !!own('reviewedAt', 'approvedAt', 'rejectedAt'),
    sourceType: own('sourceType'),
    direction: own('direction'),
    debit: amount('debit', 'debitAmount', 'totalDebit'),
    credit: amount('credit', 'creditAmount', 'totalCredit'),
    pendingBalance: amount('pendingBalance', 'holdBalance', 'heldBalance'),
    availableBalance: amount('availableBalance'),
    settledBalance: amount('settledBalance', 'paidBalance', 'withdrawnBalance'),
  }
}

interface Paid {
  amount: number
  refunded: number
  commission: number
  providerNet: number
}

/** What platform and provider keep of a payment: each gives up its share of what went back, in whole rials. */
export function leftAfterRefund({ amount, refunded, commission, providerNet }: Paid) {
  const kept = amount > 0 ? Math.max(0, 1 - refunded / amount) : 1
  const shareOf = kept < 1 ? (whole: number) => Math.round(whole * kept) : toCents
  return { commission: shareOf(commission), providerNet: shareOf(providerNet) }
}

/** Whether the customer declares another sum than the order costs. */
export const declaresOther = ({
  declared,
  amount,
  currency,
}: Pick<FinanceRecord, 'declared' | 'amount' | 'currency'>) =>
  declared !== null && (toCents(declared.amount) !== toCents(amount) || declared.currency !== currency)

/** A payment proof, a refund, a settlement, a line of the ledger or a provider's balance. */
export type FinanceRecord = ReturnType<typeof readRecord>
export const FinanceRecord = { fromMap: readRecord }
export type ProofFile = NonNullable<FinanceRecord['file']>
