import { first, firstWhole, givenText, type JsonMap, toMap, toMaps, toNumber, toText } from '@/core/read/read'
import { firstFlag, optionalText } from '@/core/read/records'

const filledText = (map: JsonMap, ...keys: string[]) => givenText(map, ...keys).trim() || null
const optionalAmount = (map: JsonMap, ...keys: string[]) => toNumber(first(map, ...keys))

export type CustomerPaymentDestination = ReturnType<typeof readDestination>
const readDestination = (map: JsonMap) => ({
  id: givenText(map, 'id', 'publicId'),
  providerName: givenText(map, 'providerName'),
  accountName: givenText(map, 'accountName'),
  accountIdentifier: givenText(map, 'accountIdentifier'),
  iban: filledText(map, 'iban'),
  currency: optionalText(map, 'currency') ?? 'YER',
  instructions: filledText(map, 'instructions', 'instructions_ar'),
})

const readAttempt = (map: JsonMap) => ({
  status: givenText(map, 'status'),
  attemptNumber: firstWhole(map, 'attemptNumber') ?? 0,
  createdAt: givenText(map, 'createdAt'),
  message: givenText(map, 'message', 'error_message'),
})

const readEvent = (map: JsonMap) => ({
  eventType: givenText(map, 'eventType'),
  toStatus: givenText(map, 'toStatus'),
  amount: optionalAmount(map, 'amount'),
  currency: givenText(map, 'currency'),
  reference: givenText(map, 'reference'),
  createdAt: givenText(map, 'createdAt'),
})

export type CustomerPaymentProof = ReturnType<typeof readProof>
const readProof = (map: JsonMap) => ({
  id: givenText(map, 'id', 'publicId'),
  status: givenText(map, 'status'),
  reference: givenText(map, 'reference', 'transaction_reference', 'transfer_reference'),
  fileName: givenText(map, 'fileName', 'original_file_name'),
  senderName: givenText(map, 'senderName'),
  declaredAmount: optionalAmount(map, 'declaredAmount', 'declared_amount'),
  declaredCurrency: givenText(map, 'declaredCurrency'),
  amountMatches: firstFlag(map, 'amountMatches', 'amount_matches'),
  currencyMatches: firstFlag(map, 'currencyMatches', 'currency_matches'),
  reviewNote: givenText(map, 'reviewNote'),
  createdAt: givenText(map, 'createdAt'),
})

/** Where the payment of one order stands, and what the customer may do about it. */
export type CustomerPaymentSummary = ReturnType<typeof readSummary>

function readSummary(map: JsonMap) {
  const paymentStatus = givenText(map, 'paymentStatus')
  const code = paymentStatus.toUpperCase()
  const destination = toMap(map.destination)
  return {
    orderNumber: givenText(map, 'orderNumber'),
    paymentStatus,
    paymentMethod: givenText(map, 'paymentMethod'),
    paymentOptionCode: givenText(map, 'paymentOptionCode'),
    paymentMethodName: givenText(map, 'paymentMethodName'),
    amount: optionalAmount(map, 'amount') ?? 0,
    currency: optionalText(map, 'currency') ?? 'YER',
    submittedAmount: optionalAmount(map, 'submittedAmount', 'submitted_amount'),
    submittedCurrency: filledText(map, 'submittedCurrency', 'submitted_currency'),
    senderName: filledText(map, 'senderName', 'sender_name'),
    senderIdentifier: filledText(map, 'senderIdentifier', 'sender_identifier'),
    transactionReference: filledText(map, 'transactionReference', 'transaction_reference'),
    destination: map.destination === destination ? readDestination(destination) : null,
    resultTitle: givenText(map, 'resultTitle'),
    resultMessage: givenText(map, 'resultMessage'),
    canUploadProof: firstFlag(map, 'canUploadProof', 'can_upload_proof'),
    canRetry: firstFlag(map, 'canRetry', 'can_retry'),
    canPayFromWallet: firstFlag(map, 'canPayFromWallet', 'can_pay_from_wallet'),
    walletBalance: optionalAmount(map, 'walletBalance', 'wallet_balance') ?? 0,
    instructions: (Array.isArray(map.instructions) ? map.instructions : [])
      .map(one => toText(one).trim())
      .filter(Boolean),
    attempts: toMaps(map.attempts).map(readAttempt),
    proofs: toMaps(map.proofs).map(readProof),
    events: toMaps(map.events).map(readEvent),
    isSuccess: ['CONFIRMED', 'PAID', 'COMPLETED', 'REFUNDED'].includes(code),
    isFailed: ['FAILED', 'REJECTED', 'CANCELLED', 'EXPIRED'].includes(code),
  }
}

export const CustomerPaymentSummary = { fromMap: readSummary }
