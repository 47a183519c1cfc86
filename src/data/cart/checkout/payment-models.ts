import { first, type JsonMap, toMap, toMaps, toNumber, toText, toTruth, toWhole } from '@/core/read/read'

const text = (map: JsonMap, ...keys: string[]) => toText(first(map, ...keys))
const optionalText = (map: JsonMap, ...keys: string[]) => text(map, ...keys).trim() || null
const optionalAmount = (map: JsonMap, ...keys: string[]) => toNumber(first(map, ...keys))
const flag = (map: JsonMap, ...keys: string[]) => toTruth(first(map, ...keys)) === true

export type CustomerPaymentDestination = ReturnType<typeof readDestination>
const readDestination = (map: JsonMap) => ({
  id: text(map, 'id', 'publicId', 'public_id'),
  providerName: text(map, 'providerName', 'provider_name'),
  accountName: text(map, 'accountName', 'account_name'),
  accountIdentifier: text(map, 'accountIdentifier', 'account_identifier'),
  iban: optionalText(map, 'iban'),
  currency: toText(first(map, 'currency') ?? 'YER'),
  instructions: optionalText(map, 'instructions', 'instructions_ar'),
})

export type CustomerPaymentAttempt = ReturnType<typeof readAttempt>
const readAttempt = (map: JsonMap) => ({
  status: text(map, 'status'),
  attemptNumber: toWhole(first(map, 'attemptNumber', 'attempt_number')) ?? 0,
  createdAt: text(map, 'createdAt', 'created_at'),
  message: text(map, 'message', 'error_message'),
})

export type CustomerPaymentEvent = ReturnType<typeof readEvent>
const readEvent = (map: JsonMap) => ({
  eventType: text(map, 'eventType', 'event_type'),
  toStatus: text(map, 'toStatus', 'to_status'),
  amount: optionalAmount(map, 'amount'),
  currency: text(map, 'currency'),
  reference: text(map, 'reference'),
  createdAt: text(map, 'createdAt', 'created_at'),
})

export type CustomerPaymentProof = ReturnType<typeof readProof>
const readProof = (map: JsonMap) => ({
  id: text(map, 'id', 'publicId', 'public_id'),
  status: text(map, 'status'),
  reference: text(map, 'reference', 'transaction_reference', 'transfer_reference'),
  fileName: text(map, 'fileName', 'file_name', 'original_file_name'),
  senderName: text(map, 'senderName', 'sender_name'),
  declaredAmount: optionalAmount(map, 'declaredAmount', 'declared_amount'),
  declaredCurrency: text(map, 'declaredCurrency', 'declared_currency'),
  amountMatches: flag(map, 'amountMatches', 'amount_matches'),
  currencyMatches: flag(map, 'currencyMatches', 'currency_matches'),
  reviewNote: text(map, 'reviewNote', 'review_note'),
  createdAt: text(map, 'createdAt', 'created_at'),
})

/** Where the payment of one order stands, and what the customer may do about it. */
export type CustomerPaymentSummary = ReturnType<typeof readSummary>

function readSummary(map: JsonMap) {
  const paymentStatus = text(map, 'paymentStatus', 'payment_status')
  const code = paymentStatus.toUpperCase()
  const destination = toMap(map.destination)
  return {
    orderNumber: text(map, 'orderNumber', 'order_number'),
    paymentStatus,
    paymentMethod: text(map, 'paymentMethod', 'payment_method'),
    paymentOptionCode: text(map, 'paymentOptionCode', 'payment_option_code'),
    paymentMethodName: text(map, 'paymentMethodName', 'payment_method_name'),
    amount: optionalAmount(map, 'amount') ?? 0,
    currency: toText(first(map, 'currency') ?? 'YER'),
    submittedAmount: optionalAmount(map, 'submittedAmount', 'submitted_amount'),
    submittedCurrency: optionalText(map, 'submittedCurrency', 'submitted_currency'),
    senderName: optionalText(map, 'senderName', 'sender_name'),
    senderIdentifier: optionalText(map, 'senderIdentifier', 'sender_identifier'),
    transactionReference: optionalText(map, 'transactionReference', 'transaction_reference'),
    destination: map.destination === destination ? readDestination(destination) : null,
    resultTitle: text(map, 'resultTitle', 'result_title'),
    resultMessage: text(map, 'resultMessage', 'result_message'),
    canUploadProof: flag(map, 'canUploadProof', 'can_upload_proof'),
    canRetry: flag(map, 'canRetry', 'can_retry'),
    canPayFromWallet: flag(map, 'canPayFromWallet', 'can_pay_from_wallet'),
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
