import { queryOptions } from '@tanstack/react-query'
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstAmount, firstText, firstWhole, type JsonMap } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'

function readPayment(map: JsonMap) {
  const status = firstText(map, 'status')
  return {
    id: String(firstWhole(map, 'numeric_id', 'id') ?? 0),
    /** Empty where the server does not tell it. */
    orderId: firstText(map, 'orderId', 'order.id'),
    reference: firstText(map, 'internalReference', 'publicId'),
    status,
    amount: firstAmount(map, 'amount'),
    currency: firstText(map, 'currency') || 'YER',
    acceptsProof: ['WAITING_PROOF', 'UNDER_REVIEW', 'PENDING_REVIEW', 'REJECTED'].includes(status),
  }
}

const isUnderReview = (status: string) => ['UNDER_REVIEW', 'PENDING_REVIEW'].includes(status)

export type PaymentTransactionModel = ReturnType<typeof readPayment>
export const PaymentTransactionModel = { fromMap: readPayment }

/** A customer's payments by the methods that the platform offers. */
export class CustomerPaymentsRepository {
  constructor(private readonly api: ApiClient) {}

  async paymentMethods() {
    return rowsOf(await this.api.get(ApiEndpoints.paymentMethods)).map(row => ({
      code: firstText(row, 'code'),
      name: firstText(row, 'nameAr', 'code'),
      instructions: firstText(row, 'instructionsAr'),
    }))
  }

  /** Gives the payment's identifier; empty when the server names none. */
  async createPaymentIntent(orderId: string, paymentMethodCode: string) {
    const data = { paymentMethodCode, idempotencyKey: `order-${orderId}-${paymentMethodCode}` }
    return firstText(dataOf(await this.api.post(ApiEndpoints.orderPaymentIntent(orderId), { data })), 'id')
  }

  async myPayments() {
    return rowsOf(await this.api.get(ApiEndpoints.myPayments), 'transactions').map(PaymentTransactionModel.fromMap)
  }

  /** When the answer is lost, a payment that is under review only since then tells that the proof is in. */
  async uploadPaymentProof(id: string, proof: { fileUrl: string; referenceNumber: string }) {
    const data = filled(proof)
    const isReviewed = async () => (await this.myPayments()).some(one => one.id === id && isUnderReview(one.status))
    const before = async () => ((await isReviewed()) ? null : false)
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.paymentProofs(id), { data }),
      Object.assign(isReviewed, { before }),
    )
  }
}

export const customerPaymentsRepository = new CustomerPaymentsRepository(apiClient)

export const paymentMethodsQuery = () =>
  queryOptions({ queryKey: ['payments', 'methods'], queryFn: () => customerPaymentsRepository.paymentMethods() })

export const myPaymentsQuery = () =>
  queryOptions({ queryKey: ['payments', 'mine'], queryFn: () => customerPaymentsRepository.myPayments() })
