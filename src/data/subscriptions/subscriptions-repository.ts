import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { createNew } from '@/core/saving/write-or-confirm'
import { wholeRecord } from '@/data/edits'
import { isUsable, MerchantSubscriptionStatus } from './merchant-subscription-status'
import {
  MerchantPaymentProofModel,
  MerchantSubscriptionModel,
  PaymentAccountModel,
  SubscriptionPlanModel,
} from './subscription-models'
import { rowsIn, unwrapMap } from './subscription-readers'

interface OfOrganization {
  /** Without one the server takes the person's own. */
  organizationId?: string | null
}

export interface SubscriptionApplication extends OfOrganization {
  planId: string
  billingPeriod: string
  amount: number
  currency: string
  paymentAccountId: number
  proofFileName: string
  proofMimeType: string
  proofFileContentBase64: string
  proofReference: string
  senderName: string
  senderPhone: string
}

export interface MerchantPaymentAccountForm {
  bankName: string
  accountName: string
  accountNumber: string
  providerType: string
  visibleToCustomer: boolean
  isActive: boolean
  isPrimary: boolean
}

const accountBody = (form: MerchantPaymentAccountForm) => ({
  bankName: form.bankName.trim(),
  accountName: form.accountName.trim(),
  accountNumber: form.accountNumber.trim(),
  providerType: form.providerType,
  accountType: 'ORDER_RECEIVING',
  visibleToCustomer: form.visibleToCustomer,
  isActive: form.isActive,
  isPrimary: form.isPrimary,
})

/** The subscription of a store or workshop, and the accounts on which it is paid. */
export class SubscriptionsRepository {
  constructor(private readonly api: ApiClient) {}

  async currentSubscription({ organizationId }: OfOrganization = {}) {
    const reply = await this.api.get(ApiEndpoints.merchantSubscription, {
      queryParameters: filled({ organizationId }),
    })
    return MerchantSubscriptionStatus.fromMap(unwrapMap(reply.data))
  }

  async subscriptionHistory({ organizationId }: OfOrganization = {}) {
    const reply = await this.api.get(ApiEndpoints.merchantSubscriptionHistory, {
      queryParameters: filled({ organizationId }),
    })
    return rowsIn(reply.data).map(MerchantSubscriptionModel.fromMap)
  }

  /**
   * The current subscription, looked for further where that one is of no use or cannot be read: the organisation's page
   * and the history may know one that runs. Whoever has paid must not stand before locked pages.
   */
  async runningSubscription({ organizationId }: OfOrganization = {}) {
    const [asked] = await Promise.allSettled([this.currentSubscription({ organizationId })])
    const current = asked.status === 'fulfilled' ? asked.value : null
    if (current?.hasActiveUsableSubscription) return current
    const approved = organizationId ? await this.organizationStatus(organizationId).catch(() => null) : null
    if (approved?.hasActiveUsableSubscription) return approved
    const history = await this.subscriptionHistory({ organizationId }).catch(() => [])
    const running = history.find(isUsable)
    const known = current ?? new MerchantSubscriptionStatus({ subscriptionRequired: false, canUpgrade: true })
    if (running) return known.withRunning(running)
    if (asked.status === 'rejected') throw asked.reason
    return asked.value
  }

  private async organizationStatus(organizationId: string) {
    const reply = await this.api.get(ApiEndpoints.organizationDetail(organizationId.trim()))
    return MerchantSubscriptionStatus.fromProviderOrganizationDetail(unwrapMap(reply.data))
  }

  async plans(billingPeriod: string, targetType: string) {
    const reply = await this.api.get(ApiEndpoints.subscriptionPlans, {
      queryParameters: filled({ targetType: targetType.toUpperCase(), billingPeriod: billingPeriod.toUpperCase() }),
    })
    return rowsIn(reply.data).map(SubscriptionPlanModel.fromMap)
  }

  /** Where subscriptions are paid to. */
  async platformAccounts() {
    const reply = await this.api.get(ApiEndpoints.subscriptionPlatformAccounts)
    return rowsIn(reply.data).map(PaymentAccountModel.fromMap)
  }

  applySubscription(application: SubscriptionApplication) {
    return this.send(ApiEndpoints.subscriptionApply, application, { requestType: 'NEW', autoRenew: false })
  }

  upgradeSubscription(application: SubscriptionApplication) {
    return this.send(ApiEndpoints.merchantSubscriptionUpgrade, application, {
      autoRenew: false,
      requestType: 'UPGRADE',
      noRefundAccepted: true,
    })
  }

  private async send(path: string, application: SubscriptionApplication, kind: object) {
    const { organizationId, proofReference, senderName, senderPhone, ...chosen } = application
    const data = {
      ...filled({ organizationId }),
      ...chosen,
      ...filled({ proofReference, senderName, senderPhone }),
      ...kind,
    }
    const reply = await this.api.post(path, { data })
    return MerchantSubscriptionModel.fromMap(unwrapMap(reply.data))
  }

  /** Where the merchant's customers pay to. */
  async merchantPaymentAccounts() {
    const reply = await this.api.get(ApiEndpoints.merchantPaymentAccounts)
    return rowsIn(reply.data).map(PaymentAccountModel.fromMap)
  }

  createMerchantPaymentAccount(form: MerchantPaymentAccountForm) {
    const number = form.accountNumber.trim()
    return createNew(
      async () => {
        const reply = await this.api.post(ApiEndpoints.merchantPaymentAccounts, { data: accountBody(form) })
        return PaymentAccountModel.fromMap(unwrapMap(reply.data))
      },
      async () => (await this.merchantPaymentAccounts()).filter(one => one.accountNumber === number),
    )
  }

  /** The server wants all fields. What the person left as it was goes back as it is held at that moment. */
  async editMerchantPaymentAccount(account: PaymentAccountModel, changes: Partial<MerchantPaymentAccountForm>) {
    const read = async () => (await this.merchantPaymentAccounts()).find(one => one.id === account.id) ?? account
    const names = Object.keys(changes) as (keyof MerchantPaymentAccountForm)[]
    const data = wholeRecord<MerchantPaymentAccountForm, object>(read, { ...account, ...changes }, names, {
      toBody: accountBody,
    })
    await this.api.patch(ApiEndpoints.merchantPaymentAccount(account.id), { data })
  }

  async deleteMerchantPaymentAccount(id: number) {
    await this.api.delete(ApiEndpoints.merchantPaymentAccount(id))
  }

  async merchantPaymentProofs(status: string) {
    const wanted = status.trim() && status !== 'ALL' ? { status } : {}
    const reply = await this.api.get(ApiEndpoints.merchantPaymentProofs, { queryParameters: wanted })
    return rowsIn(reply.data).map(MerchantPaymentProofModel.fromMap)
  }
}

export const subscriptionsRepository = new SubscriptionsRepository(apiClient)
