import { expect, test } from 'vitest'
import { CheckoutPreviewModel } from '@/data/cart/checkout/checkout-models'
import { type PaymentChoice, payAt, paymentLabel, requiresProof, settledPayment } from './payment-choice'

const read = (...options: object[]) => CheckoutPreviewModel.fromMap({ payment_options: options }).paymentOptions
const cash = { code: 'COD-1', payment_method: ' cod ' }
const bank = { code: 'B', payment_method: 'BANK_TRANSFER', title: 'تحويل لحساب المتجر' }
const wallet = { code: 'W', payment_method: 'WALLET' }
const onReceipt: PaymentChoice = { timing: 'ON_RECEIPT', paymentCode: '' }

test.each<[string, object[], PaymentChoice, PaymentChoice]>([
  ['cash at first', [bank, cash], onReceipt, { ...onReceipt, paymentCode: 'COD-1' }],
  ['a transfer where there is no cash', [bank, wallet], onReceipt, { timing: 'PREPAID', paymentCode: 'B' }],
  [
    'the chosen account',
    [cash, bank, wallet],
    { timing: 'PREPAID', paymentCode: 'W' },
    { timing: 'PREPAID', paymentCode: 'W' },
  ],
  [
    'another for an account that is gone',
    [cash, bank],
    { timing: 'PREPAID', paymentCode: 'W' },
    { timing: 'PREPAID', paymentCode: 'B' },
  ],
  [
    'no cash unasked for who transfers',
    [cash],
    { timing: 'PREPAID', paymentCode: 'B' },
    { timing: 'PREPAID', paymentCode: '' },
  ],
  ['no unavailable method', [{ ...cash, available: false }], onReceipt, onReceipt],
])('a new quote brings %s', (_what, options, before, after) => {
  expect(settledPayment({ paymentOptions: read(...options), accountsUnread: false }, before)).toEqual(after)
})

test('who wants to pay on receipt where nobody takes cash has chosen nothing yet', () => {
  expect(payAt('ON_RECEIPT', read(bank))).toEqual(onReceipt)
  expect(paymentLabel(read(bank), { timing: 'PREPAID', paymentCode: 'X' }, '')).toBe('تحويل مسبق غير محدد')
})

test.each([
  [bank, true],
  [{ code: 'BRN_WALLET', payment_method: 'WALLET', requires_proof: true }, false],
  [{ code: 'X', payment_method: 'CARD' }, false],
  [{ code: 'X', payment_method: 'CARD', requires_proof: true }, true],
  [cash, false],
])('%j needs a proof: %s', (option, needed) => {
  expect(requiresProof(read(option), { timing: 'PREPAID', paymentCode: option.code })).toBe(needed)
  expect(requiresProof(read(option), { timing: 'ON_RECEIPT', paymentCode: option.code })).toBe(false)
})
