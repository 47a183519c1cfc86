/*
 * Checks the proof form's helpers and the payment wording as plain functions, without a shopper or
 * a server. Typed amounts, prefilled fields, missing entries and receipt names are tried first,
 * then the labels and the copied text. Summaries are built through the reader from sparse maps, so
 * its defaults take part in the results.
 */
import { expect, test } from 'vitest'
import { paymentMethodLabel, paymentText } from './payment-labels'
import { CustomerPaymentSummary } from './payment-models'
import { barePhone, knownFields, parseAmount, proofProblems, receiptMimeType } from './proof-form'

// A comma is read as a thousands mark if the text parses that way; otherwise the first one becomes
// a point. So "1,5" gives 1.5, while "1,2,3" turns into "1.2,3", which is still no number and
// gives null.
test.each([
  ['1500', 1500],
  ['1,500', 1500],
  ['1,500,000', 1_500_000],
  ['1,500.50', 1500.5],
  ['250,75', 250.75],
  ['1,5', 1.5],
  ['٢٥٠٫٧٥', 250.75],
  ['٢٥٠،٧٥', 250.75],
  ['١٬٥٠٠', 1500],
  ['1.2.3', null],
  ['1,2,3', null],
  [',', null],
  ['', null],
])('the amount "%s"', (typed, amount) => {
  expect(parseAmount(typed)).toBe(amount)
})

test('the form knows the last proof first, then the customer', () => {
  // Null and blank entries are passed over field by field, so the third person supplies both name
  // and phone.
  const people = [null, { displayName: ' ', phone: '' }, { displayName: 'علي', phone: ' 00-11 22 ' }]
  const known = (map: object) => knownFields(CustomerPaymentSummary.fromMap({ amount: 1500.5, ...map }), people)
  expect(known({})).toMatchObject({ reference: '', senderName: 'علي', senderIdentifier: '001122', amount: '1500.50' })
  // An identifier from the last proof is taken as it is, without being reduced to digits like a
  // phone, so a word survives.
  const last = { senderName: 'سعيد', senderIdentifier: 'حساب', transactionReference: 'TX1', amount: 1500.0 }
  expect(known(last)).toMatchObject({
    reference: 'TX1',
    senderName: 'سعيد',
    senderIdentifier: 'حساب',
    amount: '1500',
  })
  expect(barePhone('+1 (23) 45-6')).toBe('+123456')
})

test('what is missing is named, and an amount of nothing is none', () => {
  // The amount "0" fails because it must be above zero. An empty note is no problem, since the
  // note is not checked.
  const empty = { reference: ' ', senderName: '', senderIdentifier: '', amount: '0', note: '' }
  expect(Object.values(proofProblems(empty)).every(Boolean)).toBe(true)
  const filled = { ...empty, reference: '9', senderName: 'علي', amount: '1' }
  expect(Object.values(proofProblems(filled)).some(Boolean)).toBe(false)
  // Finance would compare 5.60 with what arrived.
  expect(proofProblems({ ...filled, amount: '5.600' }).amount).toContain('5,600')
})

// The ending counts whatever its case, but it has to be exact: a trailing space or a name without
// a dot gives the general type.
test.each([
  ['RECEIPT.PDF', 'application/pdf'],
  ['a.b.jpeg', 'image/jpeg'],
  ['scan.heic', 'application/octet-stream'],
  ['a.jpeg ', 'application/octet-stream'],
  ['pdf', 'application/octet-stream'],
])('a file called "%s"', (name, type) => expect(receiptMimeType(name)).toBe(type))

/**
 * The empty name and the blank IBAN are there to be left out of the copied text below.
 */
const account = { providerName: 'بنك', accountName: '', accountIdentifier: '123', iban: ' ' }

// Lower-case codes are matched too. In the third case the account prefix does not change the
// words, since the method is not a cash one.
test.each([
  [{ paymentMethod: 'cod', destination: account }, 'تحويل بنكي/محفظة عند التوصيل'],
  [{ paymentMethod: 'CASH', paymentMethodName: 'نقد' }, 'الدفع نقدًا عند الاستلام من الفرع'],
  [{ paymentMethod: 'BANK_TRANSFER', paymentOptionCode: 'merchant_account_3' }, 'تحويل بنكي مسبق'],
  [{ paymentOptionCode: 'MERCHANT_ACCOUNT_3' }, 'تحويل إلى حساب المتجر'],
  [{ paymentMethod: 'YEMEN_PAY' }, 'طريقة أخرى'],
  [{ paymentMethod: 'BANK_TRANSFER', paymentMethodName: 'حوالة' }, 'حوالة'],
  [{ paymentOptionCode: 'BRN_WALLET' }, 'محفظة برنتوفا'],
  [{}, 'غير محدد'],
])('the method of %j', (map, label) => expect(paymentMethodLabel(CustomerPaymentSummary.fromMap(map))).toBe(label))

test('the copied text leaves out what is not known', () => {
  const map = { orderNumber: 'BR-1', paymentStatus: 'paid', amount: 1499.5, resultMessage: ' ' }
  // 1499.5 is shown as 1500, as the money format gives whole rials here, and the blank message
  // adds no line.
  const bare = ['طلب رقم: BR-1', 'حالة الدفع: مدفوع', 'طريقة الدفع: غير محدد', 'المبلغ: 1500 YER']
  expect(paymentText(CustomerPaymentSummary.fromMap(map)).split('\n')).toEqual(bare)
  const text = paymentText(CustomerPaymentSummary.fromMap({ ...map, destination: account, resultMessage: 'حوّل' }))
  // The first four lines are there for any summary; what follows depends on the account and the
  // message.
  expect(text.split('\n').slice(4)).toEqual(['الجهة: بنك', 'رقم الحساب/المحفظة: 123', 'حوّل'])
})
