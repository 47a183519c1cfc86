import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { isMap, type JsonMap } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { changedFields, movedOn } from '@/data/edits'
import { exampleAmount, PaymentPolicy, readFlowPreview } from './payment-policy'

function valuesOf(document: JsonMap) {
  const { settings, organizationRates } = PaymentPolicy.fromMap(document)
  return { ...settings, ...organizationRates }
}

export class PaymentPolicyRepository {
  constructor(private readonly api: ApiClient) {}

  async policy() {
    return PaymentPolicy.fromMap(await this.stored())
  }

  async flowPreview() {
    const queryParameters = { amount: exampleAmount }
    return readFlowPreview(dataOf(await this.api.get(ApiEndpoints.financePaymentFlowPreview, { queryParameters })))
  }

  /**
   * The server takes the document whole, so an edit is laid over a fresh copy for each try, and is not sent without one.
   * It stops where a colleague has meanwhile changed the same values. Gives the new document.
   */
  async change(edit: (stored: JsonMap) => JsonMap) {
    let first: JsonMap | undefined
    let saved: JsonMap = {}
    const data = async () => {
      const held = await this.stored(true)
      first ??= held
      saved = edit(held)
      const missing = changedFields(valuesOf(held), valuesOf(saved))
      const moved = changedFields(valuesOf(first), valuesOf(held))
      if (Object.keys(missing).some(name => name in moved)) throw new MovedOn(movedOn)
      return saved
    }
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.financePaymentPolicy, { data }),
      async () => {
        const now = await this.stored(true)
        return JSON.stringify(edit(now)) === JSON.stringify(now)
      },
    )
    return PaymentPolicy.fromMap(saved)
  }

  private async stored(forceRefresh = false) {
    const { data: body } = await this.api.get(ApiEndpoints.financePaymentPolicy, { forceRefresh })
    const document = isMap(body) && 'data' in body ? (body.data ?? {}) : body
    if (!isMap(document)) throw new Error('تعذرت قراءة البيانات. حاول مرة أخرى.')
    return document
  }
}

export const paymentPolicyRepository = new PaymentPolicyRepository(apiClient)
