import { type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { filled, nothingLeft } from '@/core/http/body'
import { createNew } from '@/core/saving/write-or-confirm'
import { wholeRecord } from '@/data/edits'
import { isSameAccount, MerchantPaymentProofModel, PaymentAccountModel, titleOfAccount } from './payment-account'
import { MerchantSubscriptionModel } from './subscription-models'
import { SubscriptionPlanModel } from './subscription-plan'
import { rowsIn, unwrapMap } from './subscription-readers'
import { type OfOrganization, SubscriptionStatusRepository } from './subscription-status-repository'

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

interface MerchantPaymentAccountForm {
  id?: number
  bankName: string
  accountName: string
  accountNumber: string
  providerType: string
  visibleToCustomer: boolean
  isActive: boolean
  isPrimary: boolean
}

type AccountFields = Omit<MerchantPaymentAccountForm, 'id'>

const accountBody = ({
  bankName,
  accountName,
  accountNumber,
  providerType,
  visibleToCustomer,
  isActive,
  isPrimary,
  ...rest
}: AccountFields) => ({
  ...nothingLeft(rest),
  bankName: bankName.trim(),
  accountName: accountName.trim(),
  accountNumber: accountNumber.trim(),
  providerType,
  accountType: 'ORDER_RECEIVING',
  visibleToCustomer,
  isActive,
  isPrimary,
})

const savedAccount = (reply: ApiResponse) => PaymentAccountModel.fromMap(unwrapMap(reply.data))

/** The subscription of a store or workshop, and the accounts on which it is paid. */
export class SubscriptionsRepository extends SubscriptionStatusRepository {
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

  /** The server wants all fields. Of an edit only those in `changed` are the person's; the others go back as it holds them. */
  async saveMerchantPaymentAccount(
    { id, ...form }: MerchantPaymentAccountForm,
    changed?: readonly (keyof AccountFields)[],
  ) {
    const accounts = () => this.merchantPaymentAccounts()
    if (id === undefined) {
      const data = accountBody(form)
      return createNew(
        async () => savedAccount(await this.api.post(ApiEndpoints.merchantPaymentAccounts, { data })),
        accounts,
        one =>
          isSameAccount(one, data) &&
          one.visibleToCustomer === data.visibleToCustomer &&
          one.isActive === data.isActive,
        titleOfAccount,
      )
    }
    const read = async (): Promise<AccountFields> => (await accounts()).find(one => one.id === id) ?? form
    const data = changed ? wholeRecord(read, form, changed, { toBody: accountBody }) : accountBody(form)
    return savedAccount(await this.api.patch(ApiEndpoints.merchantPaymentAccount(id), { data }))
  }

  async deleteMerchantPaymentAccount(id: number) {
    await this.api.delete(ApiEndpoints.merchantPaymentAccount(id)).catch(passWhenGone)
  }

  async merchantPaymentProofs() {
    const reply = await this.api.get(ApiEndpoints.merchantPaymentProofs)
    return rowsIn(reply.data).map(MerchantPaymentProofModel.fromMap)
  }
}

export const subscriptionsRepository = new SubscriptionsRepository(apiClient)
