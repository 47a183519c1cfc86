import { beforeEach, expect, test, vi } from 'vitest'
import { ApiException } from '@/core/http/api-exception'
import { paymentSummaryQuery } from '@/data/cart/cart-queries'
import { CustomerPaymentSummary } from '@/data/cart/checkout/payment-models'
import { paymentRepository } from '@/data/cart/checkout/payment-repository'
import { queryClient } from '@/data/query/query-client'
import { draw } from '@/ui/draw.fixture'
import { type Payment, usePayment } from './use-payment'

vi.mock('@/ui/feedback/snack', () => ({ showSnack: () => {} }))
vi.mock('@/shell/saving/unanswered-sheet', () => ({}))
vi.stubGlobal('location', { pathname: '/payment' })

const { queryKey } = paymentSummaryQuery('7')
const offline = () => new ApiException('', { errorCode: 'offline' })
const lost = () => Object.assign(new ApiException('', { errorCode: 'connectionError' }), { unknownOutcome: true })

let payment: Payment
beforeEach(() => {
  queryClient.setQueryData(queryKey, CustomerPaymentSummary.fromMap({}))
  // The line is gone, so nothing more can be read.
  draw(() => {
    payment = usePayment('7', async () => {})
  })
})

test.each([
  ['could not be sent', [offline()], false],
  ['was lost', [lost()], true],
  ['was lost, and then could not be sent again', [lost(), offline()], true],
])('a payment that %s', async (_case, failures, mayHaveArrived) => {
  for (const failure of failures) {
    vi.spyOn(paymentRepository, 'retryPayment').mockRejectedValueOnce(failure)
    await payment.wallet.run()
  }
  expect(payment.mayBePaid).toBe(mayHaveArrived)
})
