import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { isMap, type JsonMap } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { exampleAmount, PaymentPolicy, readFlowPreview } from './payment-policy'

export class PaymentPolicyRepository {
  constructor(private readonly api: ApiClient) {}

  async policy() {
    return PaymentPolicy.fromMap(await this.stored())
  }

  async flowPreview() {
    const queryParameters = { amount: exampleAmount }
    return readFlowPreview(dataOf(await this.api.get(ApiEndpoints.financePaymentFlowPreview, { queryParameters })))
  }

  /** The server takes the document whole, so an edit is laid over a fresh copy and is not sent without one. Gives the new one. */
  async change(edit: (stored: JsonMap) => JsonMap) {
    const data = edit(await this.stored(true))
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.financePaymentPolicy, { data }),
      async () => {
        const now = await this.stored(true)
        return JSON.stringify(edit(now)) === JSON.stringify(now)
      },
    )
    return PaymentPolicy.fromMap(data)
  }

  private async stored(forceRefresh = false) {
    const { data: body } = await this.api.get(ApiEndpoints.financePaymentPolicy, { forceRefresh })
    const document = isMap(body) && 'data' in body ? (body.data ?? {}) : body
    if (!isMap(document)) throw new Error('تعذر قراءة البيانات من الخادم')
    return document
  }
}

export const paymentPolicyRepository = new PaymentPolicyRepository(apiClient)
