import { beforeEach, expect, test } from 'vitest'
import { inCash, shopper } from '../shopper.fixture'
import { CustomerPaymentSummary } from './payment-models'

let buyer: ReturnType<typeof shopper>
let orderId: string

beforeEach(async () => {
  buyer = shopper()
  await buyer.signIn()
  const transfer = { paymentMethod: 'BANK_TRANSFER', paymentOptionCode: 'MERCHANT_ACCOUNT_811' }
  orderId = await buyer.placement.place(await buyer.checkout.checkoutPreview(inCash()), inCash(transfer))
})

test.each(['the answer arrives', 'the answer is lost'])('a proof is sent once when %s', async how => {
  expect(await buyer.payment.getPaymentSummary(orderId)).toMatchObject({
    paymentStatus: 'PENDING',
    canUploadProof: true,
  })
  const file = { bytes: new Uint8Array([1, 2]), fileName: 'سند.pdf', mimeType: 'application/pdf' }
  const { id: proofFileId } = await buyer.payment.uploadPaymentReceipt(file)
  if (how.endsWith('lost')) await buyer.control({ loseReply: { path: '/orders/*/payment/proof' } })
  const proof = {
    orderId,
    reference: ' TX 9 ',
    senderName: 'علي',
    senderIdentifier: ' ',
    declaredAmount: 21300,
    currency: 'yer ',
    proofFileId,
    note: '',
  }
  const [first, second] = await Promise.all([
    buyer.payment.submitPaymentProof(proof),
    buyer.payment.submitPaymentProof(proof),
  ])
  expect(first).toMatchObject({
    paymentStatus: 'PENDING_REVIEW',
    canUploadProof: false,
    isSuccess: false,
    isFailed: false,
  })
  expect(first.proofs).toMatchObject([{ reference: 'TX 9', amountMatches: true, currencyMatches: true }])
  expect(second.proofs).toHaveLength(1)
  const sent = buyer.sent.find(one => one.path.endsWith('/proof'))
  expect(sent).toMatchObject({ key: `payment-proof-${orderId}-TX 9`, reference: 'TX 9', currency: 'YER' })
  expect(sent).not.toHaveProperty('senderIdentifier')
})

test('the wallet pays once, though the answer is lost', async () => {
  await buyer.control({ loseReply: { path: '/orders/*/payment/retry' } })
  expect(await buyer.payment.retryPayment(orderId)).toMatchObject({ isSuccess: true, walletBalance: 3700 })
  expect(await buyer.payment.retryPayment(orderId)).toMatchObject({ isSuccess: true, walletBalance: 3700 })
})

test('a payment that did not happen is no success', async () => {
  await buyer.control({ fail: { path: '/orders/*/payment/retry', status: 503 } })
  await expect(buyer.payment.retryPayment(orderId)).rejects.toMatchObject({ statusCode: 503 })
  expect(await buyer.payment.getPaymentSummary(orderId)).toMatchObject({ isSuccess: false, walletBalance: 25000 })
})

test.each([
  ['paid', true, false],
  ['Rejected', false, true],
  ['PENDING_REVIEW', false, false],
  [' PAID', false, false],
])('the payment status "%s"', (payment_status, isSuccess, isFailed) => {
  expect(CustomerPaymentSummary.fromMap({ payment_status })).toMatchObject({ isSuccess, isFailed, currency: 'YER' })
})
