import { type SecureFileRepository, type SecureUploadedFile, secureFileRepository } from '@/core/files/secure-files'
import { toCents } from '@/core/format/amounts'
import { formatMoney } from '@/core/format/number'
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { filled } from '@/core/http/body'
import { dataOf } from '@/core/http/reply'
import { isDropped } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { type CustomerPaymentProof, CustomerPaymentSummary } from './payment-models'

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

/** The write may have arrived, and the payment cannot be read to find out. */
export class UnknownPaymentOutcome extends ApiException {
  constructor() {
    super('انقطع الاتصال قبل وصول النتيجة.')
    this.unknownOutcome = true
  }
}

const isProofOf = (
  proof: CustomerPaymentProof,
  { declaredAmount, senderName }: Pick<PaymentProof, 'declaredAmount' | 'senderName'>,
) =>
  (proof.declaredAmount === null || toCents(proof.declaredAmount) === toCents(declaredAmount)) &&
  (!proof.senderName || proof.senderName.trim() === senderName)

const firstStands = ({ declaredAmount, declaredCurrency, senderName }: CustomerPaymentProof) =>
  `وصل سندك الأول بهذا الرقم قبل التصحيح، وهو القائم: ${formatMoney(declaredAmount ?? 0, declaredCurrency)} باسم ${senderName}. راسل الدعم إن لزم تصحيحه.`

const isRefusal = (error: unknown) => error instanceof ApiException && (error.statusCode ?? 500) < 500

/** What an order's payment needs after the order is placed. */
export class PaymentRepository {
  /** The receipt of a proof that did not get through: trying again needs no second upload. */
  private receipt?: { bytes: Uint8Array; record: SecureUploadedFile }

  constructor(
    private readonly api: ApiClient,
    private readonly files: Pick<SecureFileRepository, 'upload'>,
  ) {}

  async getPaymentSummary(orderId: string): Promise<CustomerPaymentSummary> {
    return CustomerPaymentSummary.fromMap(dataOf(await this.api.get(ApiEndpoints.customerOrderPayment(orderId))))
  }

  /** Pays the order from the wallet. */
  retryPayment(orderId: string) {
    const idempotencyKey = `payment-retry-${orderId}-${BRN_WALLET}`
    return this.write(
      orderId,
      () =>
        this.api.post(ApiEndpoints.customerOrderPaymentRetry(orderId), {
          data: { paymentOptionCode: BRN_WALLET },
          idempotencyKey,
        }),
      summary => summary.isSuccess,
    )
  }

  async uploadPaymentReceipt(file: { bytes: Uint8Array; fileName: string; mimeType: string }) {
    const { bytes } = file
    if (this.receipt?.bytes === bytes) return this.receipt.record
    const target = { purpose: 'PAYMENT_RECEIPT', resourceType: 'PAYMENT_PROOF_DRAFT' }
    const record = await this.files.upload({ ...file, ...target })
    this.receipt = { bytes, record }
    return record
  }

  async submitPaymentProof({ orderId, declaredAmount, currency, proofFileId, ...typed }: PaymentProof) {
    const { reference, senderName, ...optional } = typed
    const number = reference.trim()
    const data = {
      reference: number,
      senderName: senderName.trim(),
      declaredAmount,
      currency: currency.trim().toUpperCase(),
      proofFileId,
      ...filled(optional),
    }
    const path = ApiEndpoints.customerOrderPaymentProof(orderId)
    const key = `payment-proof-${orderId}-${number}`
    const refused = ({ proofs }: CustomerPaymentSummary) =>
      proofs.filter(one => one.reference === number && one.status === 'REJECTED').length
    const isIn = ({ proofs }: CustomerPaymentSummary) =>
      proofs.some(one => one.reference === number && one.status !== 'REJECTED')

    let summary = await this.write(orderId, () => this.api.post(path, { data, idempotencyKey: key }), isIn)
    const before = refused(summary)
    // A better picture of a transfer whose proof was refused: the server took the key for that of the first proof.
    if (before && !isIn(summary))
      summary = await this.write(
        orderId,
        () => this.api.post(path, { data, idempotencyKey: `${key}-${before + 1}` }),
        isIn,
      )
    // It may as well have taken it for that of an earlier try, which was never answered and has been corrected since.
    const standing = summary.proofs.find(one => one.reference === number && one.status !== 'REJECTED')
    if (standing && !isProofOf(standing, data)) throw new ApiException(firstStands(standing), { statusCode: 409 })
    return summary
  }

  /** The answer may be lost, and the one to a repeated key is old: what holds is read from the payment afterwards. */
  private async write(
    orderId: string,
    send: () => ReturnType<ApiClient['post']>,
    isDone: (summary: CustomerPaymentSummary) => boolean,
  ): Promise<CustomerPaymentSummary> {
    let answer: CustomerPaymentSummary | undefined
    let failure: unknown
    try {
      answer = await writeOrConfirm(
        async () => CustomerPaymentSummary.fromMap(dataOf(await send())),
        async () => {
          const found = await this.getPaymentSummary(orderId)
          return isDone(found) && found
        },
      )
    } catch (error) {
      if (isDropped(error)) throw error
      failure = error
    }
    const now = await this.getPaymentSummary(orderId).catch(() => answer)
    const isAnswered = answer !== undefined || isRefusal(failure)
    if (isAnswered) this.receipt = undefined
    if (now && (answer || isDone(now))) return now
    throw now || isAnswered ? failure : new UnknownPaymentOutcome()
  }
}

export const paymentRepository = new PaymentRepository(apiClient, secureFileRepository)
