import { toCents } from '@/core/format/amounts'
import { firstDate, firstRead, firstText, firstTruth, type JsonMap, toNumber, toTrimmed } from '@/core/read/read'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { fieldsOf } from '@/data/finance/record-reach'
import { isPending, isRefused, isUnpaid } from './payment-labels'

export type PaymentList =
  'payments' | 'proofs' | 'refunds' | 'settlements' | 'balances' | 'transactions' | 'suggestions'

export const noBranch = 'بدون فرع'

const amountIn = (value: unknown) => (toTrimmed(value) ? (toNumber(toTrimmed(value).replaceAll(',', '')) ?? 0) : null)

/** The first key that is not blank decides. Amounts may come as texts with thousands marks. */
export const statedAmount = (map: JsonMap, ...keys: string[]) => firstRead(map, keys, amountIn)

const owners = ['organization', 'merchant', 'provider', 'store', 'workshop']
const inside = (maps: string[], ...keys: string[]) => maps.flatMap(map => keys.map(key => `${map}.${key}`))

const organizationKeys = [...owners.map(owner => `${owner}Id`), ...inside(owners, 'id', 'uuid')]
const providerTypeKeys = [
  ...['providerType', 'organizationType'],
  ...inside(owners, 'type', 'organizationType', 'providerType'),
  ...['type', 'accountType'],
]
const methodKeys = [
  ...['method', 'paymentMethod', 'paymentMethodCode', 'provider', 'paymentProvider'],
  ...inside(['payment'], 'method', 'paymentMethod', 'paymentMethodCode'),
]
const districtKeys = [
  ...['districtName', 'district', 'districtTitle', 'district.name'],
  ...inside(['location', 'address', 'deliveryAddress', ...owners, 'branch', 'area'], 'districtName', 'district'),
]
const commissionKeys = ['platformCommissionAmount', 'commissionAmount', 'platformFeeAmount', 'platformProfitAmount']
const netKeys = ['providerNetAmount', 'merchantNetAmount', 'netAmount', 'vendorNet']
const rateKeys = ['platformCommissionRate', 'commissionRate', 'platformCommissionPercent', 'commissionPercent']

const tiers = [
  [1_000_000, 0.05],
  [500_000, 0.06],
  [100_000, 0.07],
  [50_000, 0.08],
] as const

/** The platform pays its own coupons, so a store may get more than its customer has paid. */
const borneIn = (raw: JsonMap) => statedAmount(raw, 'platformDiscountShare') ?? 0

/** Commission and provider's share make up the whole payment: of a cheap part, most is the delivery's. */
function addsUp(raw: JsonMap, gross: number) {
  const [commission, net] = [statedAmount(raw, ...commissionKeys), statedAmount(raw, ...netKeys)]
  return commission !== null && net !== null && toCents(commission + net - gross - borneIn(raw)) === 0
}

/** A stated commission counts only while it is plausible; else the stated rate does, else the amount's tier. */
function commissionOf(raw: JsonMap, gross: number) {
  const stated = statedAmount(raw, ...commissionKeys) ?? 0
  if (gross <= 0) return Math.max(0, stated)
  if (addsUp(raw, gross)) return stated
  const isPlausible = (commission: number) => commission / gross >= 0.025 && commission / gross <= 0.5
  if (isPlausible(stated)) return stated

  const statedRate = statedAmount(raw, ...rateKeys) ?? 0
  const rate = statedRate > 1 ? statedRate / 100 : statedRate
  if (rate > 0 && rate <= 0.5) return toCents(gross * rate)

  const loose = statedAmount(raw, 'platformCommission', 'commission', 'platformFee', 'platformProfit') ?? 0
  return isPlausible(loose) ? loose : toCents(gross * (tiers.find(([from]) => gross >= from)?.[1] ?? 0.1))
}

function providerNetOf(raw: JsonMap, gross: number, commission: number, discount: number) {
  const computed = Math.max(0, toCents(gross - commission - discount))
  const borne = borneIn(raw)
  const stated = statedAmount(raw, ...netKeys) ?? 0
  if (addsUp(raw, gross)) return stated
  if (borne > 0 && stated > 0 && stated < gross + borne) return stated
  // A stated net that equals the gross amount had nothing taken off yet.
  if (stated <= 0 || (commission > 0 && gross > 0 && stated >= gross - 0.01)) return computed
  if (commission <= 0 || computed <= 0) return stated
  return Math.abs(stated - computed) > 0.2 * gross ? computed : stated
}

function isConfirmed(raw: JsonMap, status: string) {
  if (isRefused(status) || isPending(status) || isUnpaid(status)) return false
  if (/confirmed|approved|paid|completed|success|معتمد|مدفوع/i.test(status)) return true
  return Boolean(firstText(raw, 'paidAt', 'confirmedAt', 'approvedAt', 'reviewedAt'))
}

/** Records of one list that share it are the same money. */
function identityOf({ raw, id, type }: FinanceRecord, amount: number) {
  // An order may be refunded in several parts.
  if (id && type !== 'payment') return `id:${id}`
  const payment = firstText(raw, 'paymentId', 'id')
  const order = firstText(raw, 'orderId', 'orderNumber')
  if (payment && order) return `payment:${payment}/order:${order}`
  const marks = [
    ['order', order],
    ['proof', firstText(raw, 'proofId', 'paymentProofId')],
    ['ref', firstText(raw, 'reference', 'referenceNo', 'transactionId', 'publicId')],
  ]
  return `${(marks.find(([, mark]) => mark) ?? fieldsOf(raw)).join(':')}/amount:${amount.toFixed(2)}`
}

function readRecord(record: FinanceRecord, list: PaymentList, position = 0) {
  const { raw, file, providerName, governorate, city } = record
  const amountOf = (...keys: string[]) => statedAmount(raw, ...keys) ?? 0
  const id = record.id || firstText(raw, 'uuid', ...(list === 'payments' ? ['paymentId', 'transactionId'] : []))
  const status = firstText(raw, 'status', 'paymentStatus', 'reviewStatus', 'state')
  const told = amountOf('amount', 'paidAmount', 'grandTotal', 'totalAmount', 'grossAmount', 'value')
  const amount = record.declared ? record.amount : told
  const discount = amountOf('discount', 'discountAmount', 'couponDiscount', 'promoDiscount')
  const commission = commissionOf(raw, amount)
  const available = amountOf('availableBalance', 'available', 'balanceAvailable')
  return {
    raw,
    list,
    id,
    key: `${list}:${id || `#${position}`}`,
    identity: identityOf(record, amount),
    /** As the server words it. */
    status,
    isConfirmed: isConfirmed(raw, status),
    isPending: isPending(status),
    isRefused: isRefused(status),
    method: firstText(raw, ...methodKeys),
    date: firstDate(raw, 'createdAt', 'paidAt', 'updatedAt', 'processedAt', 'date', 'timestamp'),
    amount,
    declared: record.declared,
    currency: record.currency,
    /** What went back to the customer. The other figures are from before that. */
    refunded: record.refunded,
    discount,
    commission,
    providerNet: providerNetOf(raw, amount, commission, discount),
    isCommissionMovement: list === 'transactions' && fieldsOf(raw).some(([, text]) => /commission|عمولة/i.test(text)),
    orderNumber: record.orderNumber,
    reference: firstText(raw, 'referenceNumber', 'transactionReference'),
    uploader: record.uploader,
    paymentId: firstText(raw, 'paymentId', 'transactionId'),
    file,

    organizationId: firstText(raw, ...organizationKeys),
    providerName: firstText(raw, 'organizationName') || providerName,
    providerType: firstText(raw, ...providerTypeKeys),
    governorate,
    city,
    district: firstText(raw, ...districtKeys),
    branch: record.branch || noBranch,

    available,
    held: amountOf('pendingBalance', 'pending', 'holdBalance'),
    settled: amountOf('settledBalance', 'settled', 'paidOut'),
    amountDue: statedAmount(raw, 'suggestedAmount') ?? available,
    platformProfit: amountOf('platformProfit', 'commissionAmount', 'commission', 'profit'),
    threshold: statedAmount(raw, 'threshold', 'payoutThreshold', 'settlementThreshold'),
    isDue: firstTruth(raw, 'isDue') ?? false,
  }
}

/** A finance record as the administration counts it: with the server's own status and the platform's tiers. */
export type PaymentRecord = ReturnType<typeof readRecord>
export const PaymentRecord = { fromFinance: readRecord }
export type PaymentRecords = readonly PaymentRecord[]
