/*
 * Reads the server's reply about an order's payment into a summary with a fixed shape. The summary
 * reader takes the top-level fields and hands the nested maps to the smaller readers for the
 * destination, attempts, proofs and events. The types are derived from what the readers return, so
 * changing a reader changes the type for its users as well. The two outcome flags are worked out
 * here from the status code.
 */
import { first, firstText, firstWhole, type JsonMap, toMap, toMaps, toNumber, toText } from '@/core/read/read'
import { firstFlag } from '@/core/read/records'
import { writtenNote } from '@/data/orders/written-note'

/**
 * Turns the empty text into null, for fields where "not given" has to be told apart by the type.
 */
const filledText = (map: JsonMap, ...keys: string[]) => firstText(map, ...keys) || null
/**
 * A missing amount stays null and does not become 0. The repository relies on this for proofs: a
 * null declared amount agrees with any amount, whereas 0 would count as a mismatch.
 */
const optionalAmount = (map: JsonMap, ...keys: string[]) => toNumber(first(map, ...keys))

const readDestination = (map: JsonMap) => ({
  id: firstText(map, 'id', 'publicId'),
  providerName: firstText(map, 'providerName'),
  accountName: firstText(map, 'accountName'),
  accountIdentifier: firstText(map, 'accountIdentifier'),
  iban: filledText(map, 'iban'),
  currency: firstText(map, 'currency') || 'YER',
  instructions: filledText(map, 'instructions', 'instructions_ar'),
})

const readAttempt = (map: JsonMap) => ({
  status: firstText(map, 'status'),
  attemptNumber: firstWhole(map, 'attemptNumber') ?? 0,
  createdAt: firstText(map, 'createdAt'),
  message: firstText(map, 'message', 'error_message'),
})

const readEvent = (map: JsonMap) => ({
  eventType: firstText(map, 'eventType'),
  toStatus: firstText(map, 'toStatus'),
  amount: optionalAmount(map, 'amount'),
  currency: firstText(map, 'currency'),
  reference: firstText(map, 'reference'),
  createdAt: firstText(map, 'createdAt'),
})

export type CustomerPaymentProof = ReturnType<typeof readProof>
/**
 * Reference and status are what the repository goes by to find a proof again: it compares the
 * reference with the trimmed number that was typed, and the status with exactly REJECTED.
 */
const readProof = (map: JsonMap) => ({
  id: firstText(map, 'id', 'publicId'),
  status: firstText(map, 'status'),
  reference: firstText(map, 'reference', 'transaction_reference', 'transfer_reference'),
  fileName: firstText(map, 'fileName', 'original_file_name'),
  senderName: firstText(map, 'senderName'),
  declaredAmount: optionalAmount(map, 'declaredAmount', 'declared_amount'),
  declaredCurrency: firstText(map, 'declaredCurrency'),
  amountMatches: firstFlag(map, 'amountMatches', 'amount_matches'),
  currencyMatches: firstFlag(map, 'currencyMatches', 'currency_matches'),
  reviewNote: writtenNote(firstText(map, 'reviewNote')),
  createdAt: firstText(map, 'createdAt'),
})

/** Where the payment of one order stands, and what the customer may do about it. */
export type CustomerPaymentSummary = ReturnType<typeof readSummary>

function readSummary(map: JsonMap) {
  // Kept as it came, with no trimming in this function. "paid" is a success because the code is
  // put in upper case, but " PAID" with its space matches neither list below, so both flags are
  // false.
  const paymentStatus = toText(first(map, 'paymentStatus'))
  // The two flags are not opposites: PENDING_REVIEW and PARTIALLY_REFUNDED give false for both.
  // REFUNDED counts as a success. A wallet payment whose answer was lost is confirmed by
  // isSuccess, so a code added to that list also changes when such a payment passes for done.
  const code = paymentStatus.toUpperCase()
  // Compared by identity with the raw value further down: only when the reply really holds a map
  // there is a destination read. Otherwise it is null and not an account of empty texts, which the
  // method label and the transfer hold depend on.
  const destination = toMap(map.destination)
  return {
    orderNumber: firstText(map, 'orderNumber'),
    paymentStatus,
    paymentMethod: firstText(map, 'paymentMethod'),
    paymentOptionCode: firstText(map, 'paymentOptionCode'),
    paymentMethodName: firstText(map, 'paymentMethodName'),
    amount: optionalAmount(map, 'amount') ?? 0,
    currency: firstText(map, 'currency') || 'YER',
    submittedAmount: optionalAmount(map, 'submittedAmount', 'submitted_amount'),
    submittedCurrency: filledText(map, 'submittedCurrency', 'submitted_currency'),
    senderName: filledText(map, 'senderName', 'sender_name'),
    senderIdentifier: filledText(map, 'senderIdentifier', 'sender_identifier'),
    transactionReference: filledText(map, 'transactionReference', 'transaction_reference'),
    destination: map.destination === destination ? readDestination(destination) : null,
    resultTitle: firstText(map, 'resultTitle'),
    resultMessage: firstText(map, 'resultMessage'),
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

/**
 * Shares its name with the type above, as types and values live in separate spaces, so one import
 * gives both.
 */
export const CustomerPaymentSummary = { fromMap: readSummary }
