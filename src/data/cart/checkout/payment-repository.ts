import { type SecureFileRepository, secureFileRepository } from '@/core/files/secure-files'
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { replyMap } from '@/core/http/reply'
import { filled } from './checkout-repository'
import { CustomerPaymentSummary } from './payment-models'

/** The platform's own wallet, as a way to pay. */
export const BRN_WALLET = 'BRN_WALLET'

export interface PaymentProof {
  orderId: string
  /** The number that the bank or wallet gave the transfer. */
  reference: string
  senderName: string
  senderIdentifier: string
  declaredAmount: number
  currency: string
  proofFileId: string
  note: string
}

/** What an order's payment needs after the order is placed. Both writes ask the server how they ended before they fail. */
export class PaymentRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly files: Pick<SecureFileRepository, 'upload'>,
  ) {}

  async getPaymentSummary(orderId: string): Promise<CustomerPaymentSummary> {
    return CustomerPaymentSummary.fromMap(replyMap(await this.api.get(ApiEndpoints.customerOrderPayment(orderId))))
  }

  /** Pays the order from the wallet. */
  retryPayment(orderId: string) {
    const idempotencyKey = `payment-retry-${orderId}-${BRN_WALLET}`
    return this.write(
      orderId,
      this.api.post(ApiEndpoints.customerOrderPaymentRetry(orderId), {
        data: { paymentOptionCode: BRN_WALLET },
        idempotencyKey,
      }),
      summary => summary.isSuccess,
    )
  }

  uploadPaymentReceipt(file: { bytes: Uint8Array; fileName: string; mimeType: string }) {
    return this.files.upload({ ...file, purpose: 'PAYMENT_RECEIPT', resourceType: 'PAYMENT_PROOF_DRAFT' })
  }

  submitPaymentProof({ orderId, declaredAmount, currency, proofFileId, ...typed }: PaymentProof) {
    const { reference, senderName, ...optional } = typed
    const number = reference.trim()
    return this.write(
      orderId,
      this.api.post(ApiEndpoints.customerOrderPaymentProof(orderId), {
        data: {
          reference: number,
          senderName: senderName.trim(),
          declaredAmount,
          currency: currency.trim().toUpperCase(),
          proofFileId,
          ...filled(optional),
        },
        idempotencyKey: `payment-proof-${orderId}-${number}`,
      }),
      summary => summary.proofs.some(({ reference, status }) => reference === number && status !== 'REJECTED'),
    )
  }

  private async write(
    orderId: string,
    sending: ReturnType<ApiClient['post']>,
    isDone: (summary: CustomerPaymentSummary) => boolean,
  ): Promise<CustomerPaymentSummary> {
    try {
      return CustomerPaymentSummary.fromMap(replyMap(await sending))
    } catch (error) {
      if (error instanceof ApiException && error.statusCode && error.statusCode < 500) throw error
      const summary = await this.getPaymentSummary(orderId).catch(() => null)
      if (summary && isDone(summary)) return summary
      throw error
    }
  }
}

export const paymentRepository = new PaymentRepository(apiClient, secureFileRepository)
