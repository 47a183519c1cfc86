/*
 * Plays the payment of one order through the repository, with a simulated shopper who can lose
 * replies, break the line or have a proof refused. Each test starts with a new shopper and a newly
 * placed order, held in two shared variables that the setup fills and the proof helper reads. The
 * main concern is that repeated or interrupted writes count once.
 */
import { beforeEach, expect, test } from 'vitest'
import { inCash, shopper } from '../shopper.fixture'
import { CustomerPaymentSummary } from './payment-models'

let buyer: ReturnType<typeof shopper>
let orderId: string

// A new shopper each time also means a new repository state and an empty list of sent requests,
// which the counts below rely on. The order is to be paid by bank transfer, so it starts as
// PENDING and accepts a proof.
beforeEach(async () => {
  buyer = shopper()
  await buyer.signIn()
  const transfer = { paymentMethod: 'BANK_TRANSFER', paymentOptionCode: 'MERCHANT_ACCOUNT_811' }
  orderId = (await buyer.placement.placeOrder(await buyer.checkout.checkoutPreview(inCash()), inCash(transfer))).id
})

/**
 * One shared array on purpose: the repository recognises a receipt by the identity of its bytes,
 * so an equal copy would be uploaded again.
 */
const file = { bytes: new Uint8Array([1, 2]), fileName: 'سند.pdf', mimeType: 'application/pdf' }

/**
 * The fields are typed untidily to show the cleaning: " TX 9 " is sent as "TX 9", "yer " as "YER",
 * and the blank sender identifier is left out. The default of 21300 matches what the order costs.
 */
async function sendProof(declaredAmount = 21300) {
  const { id: proofFileId } = await buyer.payment.uploadPaymentReceipt(file)
  return buyer.payment.submitPaymentProof({
    orderId,
    reference: ' TX 9 ',
    senderName: 'علي',
    senderIdentifier: ' ',
    declaredAmount,
    currency: 'yer ',
    proofFileId,
    note: '',
  })
}

test.each(['the answer arrives', 'the answer is lost'])('a proof is sent once when %s', async how => {
  expect(await buyer.payment.getPaymentSummary(orderId)).toMatchObject({
    paymentStatus: 'PENDING',
    canUploadProof: true,
  })
  if (how.endsWith('lost')) await buyer.control({ loseReply: { path: '/orders/*/payment/proof' } })
  // Both calls carry the same key, made of the order and the reference, so two sent at once still
  // leave one proof.
  const [first, second] = await Promise.all([sendProof(), sendProof()])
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

test('when the line stays broken nobody knows the outcome, and trying again tells it without a second upload', async () => {
  buyer.line.breaksAt = `/orders/${orderId}/payment/proof`
  await expect(sendProof()).rejects.toThrow('انقطع الاتصال قبل وصول النتيجة')
  // Until here the line stayed down after the break, so the payment could not be read back either;
  // that is what makes the outcome unknown.
  Object.assign(buyer.line, { breaksAt: '', isBroken: false })
  expect((await sendProof()).proofs).toHaveLength(1)
  // An unknown outcome keeps the stored receipt, so the second try reuses its file.
  expect(buyer.sent.filter(one => one.path === '/files')).toHaveLength(1)
})

test('a corrected proof of the same transfer does not pass for the one that arrived', async () => {
  await sendProof()
  // The key does not contain the amount, so the correction meets the proof that already stands.
  // 12300 differs from its 21300, and the repository throws instead of returning the old proof as
  // if it were the new one.
  await expect(sendProof(12300)).rejects.toThrow(/وصل سندك الأول .* 21300/)
  expect((await buyer.payment.getPaymentSummary(orderId)).proofs).toMatchObject([{ declaredAmount: 21300 }])
})

test('after a refusal the same transfer can be proved anew', async () => {
  // With one refusal the second proof goes out under a key ending in -2, with two under -3; the
  // earlier refused proofs stay in the list before it.
  for (const refusals of [0, 1, 2]) {
    const { paymentStatus, proofs } = await sendProof()
    expect(paymentStatus).toBe('PENDING_REVIEW')
    expect(proofs.map(one => one.status)).toEqual([...Array(refusals).fill('REJECTED'), 'PENDING_REVIEW'])
    await buyer.control({ order: { id: orderId, to: 'PAYMENT_REFUSED' } })
  }
})

test('the wallet pays once, though the answer is lost', async () => {
  await buyer.control({ loseReply: { path: '/orders/*/payment/retry' } })
  // 25000 in the wallet less 21300 leaves 3700. The second call repeats the key and must not take
  // the amount again.
  expect(await buyer.payment.retryPayment(orderId)).toMatchObject({ isSuccess: true, walletBalance: 3700 })
  expect(await buyer.payment.retryPayment(orderId)).toMatchObject({ isSuccess: true, walletBalance: 3700 })
})

test('a payment that did not happen is no success', async () => {
  await buyer.control({ fail: { path: '/orders/*/payment/retry', status: 503 } })
  // The payment can still be read and shows nothing paid, so the 503 itself comes out and not an
  // unknown outcome.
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
