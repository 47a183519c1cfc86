import { attachmentTypeOf } from '@/core/files/attachment-types'
import { formatNumber, parseTypedNumber } from '@/core/format/number'
import { number } from '@/ui/fields/checks'
import type { CustomerPaymentSummary } from './payment-models'

/** What the customer tells about a transfer, as typed. */
export interface ProofFields {
  reference: string
  senderName: string
  senderIdentifier: string
  amount: string
  note: string
}

interface Person {
  displayName: string
  phone: string
}

/** What the form can know by itself: from the last proof, else from the customer's account. */
export function knownFields(summary: CustomerPaymentSummary, people: readonly (Person | null | undefined)[]) {
  const firstOf = (...texts: (string | null | undefined)[]) => texts.find(text => text?.trim())?.trim() ?? ''
  return {
    reference: firstOf(summary.transactionReference),
    senderName: firstOf(summary.senderName, ...people.map(one => one?.displayName)),
    senderIdentifier: firstOf(summary.senderIdentifier, ...people.map(one => barePhone(one?.phone ?? ''))),
    amount: formatNumber(summary.amount, { decimals: 2 }),
    note: '',
  }
}

/** 00-11 22 becomes 001122; a text without any digit stays. */
export const barePhone = (text: string) => text.replace(/[^\d+]/g, '') || text.trim()

/** Commas before three digits are thousands marks, another one is a decimal mark: 1,500 and 250,75. */
function withPoint(typed: string) {
  const text = typed.trim().replaceAll('،', ',')
  return parseTypedNumber(text) === null ? text.replace(',', '.') : text
}

export const parseAmount = (typed: string) => parseTypedNumber(withPoint(typed))

const checkAmount = number({ above: 0, message: 'أدخل مبلغ التحويل بصورة صحيحة' })

/** What may be typed into the amount, on an Arabic keyboard too. */
export const amountCharacters = /[\d٠-٩۰-۹.,٫٬،]/

/** What is wrong with each field, if anything is. */
export const proofProblems = ({ reference, senderName, amount }: ProofFields) => ({
  reference: !reference.trim() && 'أدخل رقم مرجع العملية',
  senderName: !senderName.trim() && 'أدخل اسم المرسل كما يظهر في التحويل',
  amount: checkAmount(withPoint(amount), null),
})

export const receiptMimeType = (fileName: string) => attachmentTypeOf(fileName) ?? 'application/octet-stream'
