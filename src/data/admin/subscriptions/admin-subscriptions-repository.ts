import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import type { JsonMap } from '@/core/read/read'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import {
  MerchantSubscriptionModel,
  PaymentAccountModel,
  SubscriptionFeatureOptionModel,
  SubscriptionPlanModel,
} from '@/data/subscriptions/subscription-models'
import { rowsIn, unwrapMap } from '@/data/subscriptions/subscription-readers'
import { readWithin, seconds } from '../admin-requests'
import { AdminSubscriptionsOverview } from './admin-subscriptions-overview'
import { accountRowsIn, outlineOf } from './platform-account-rows'

export interface SubscriptionPlanForm {
  id?: string
  code: string
  nameAr: string
  targetType: string
  billingPeriod: string
  priceAmount: number
  durationDays: number
  status: string
  features: readonly string[]
  featureCodes: readonly string[]
  limits: JsonMap
}

export interface PlatformAccountForm {
  id?: number
  bankName: string
  accountName: string
  accountNumber: string
  providerType: string
  /** An edited account keeps what it was; a new one receives payments at once. */
  isActive?: boolean
  isPrimary?: boolean
}

/** What the administration does with subscriptions, plans and the accounts that receive the money for them. */
export class AdminSubscriptionsRepository {
  constructor(private readonly api: ApiClient) {}

  async adminPlans() {
    return rowsIn(await this.read(ApiEndpoints.adminSubscriptionPlans, 6)).map(SubscriptionPlanModel.fromMap)
  }

  async newestPlan(plan: SubscriptionPlanModel) {
    this.api.forgetReads()
    return (await this.adminPlans()).find(one => one.id === plan.id) ?? plan
  }

  async saveAdminPlan({ id = '', ...plan }: SubscriptionPlanForm) {
    const data = {
      code: plan.code.trim(),
      nameAr: plan.nameAr.trim(),
      targetType: plan.targetType,
      billingPeriod: plan.billingPeriod,
      priceAmount: plan.priceAmount,
      currency: 'YER',
      durationDays: plan.durationDays,
      status: plan.status,
      features: plan.features,
      featureCodes: plan.featureCodes,
      limits: plan.limits,
    }
    const options = { data, receiveTimeout: seconds(10) }
    const reply = id.trim()
      ? await this.api.patch(ApiEndpoints.adminSubscriptionPlan(id), options)
      : await createNew(
          () => this.api.post(ApiEndpoints.adminSubscriptionPlans, options),
          async () => (await this.adminPlans()).filter(one => one.code === data.code),
        )
    return reply instanceof SubscriptionPlanModel ? reply : SubscriptionPlanModel.fromMap(unwrapMap(reply.data))
  }

  async adminPolicy() {
    return unwrapMap(await this.read(ApiEndpoints.adminSubscriptionPolicy, 6))
  }

  async saveAdminPolicy(policy: JsonMap) {
    const options = { data: policy, receiveTimeout: seconds(10) }
    return unwrapMap((await this.api.patch(ApiEndpoints.adminSubscriptionPolicy, options)).data)
  }

  /** The features that plans can be made of: of one kind of provider, or all. */
  async adminSubscriptionFeatures(targetType = '') {
    const query = filled({ targetType: targetType.toUpperCase() })
    return rowsIn(await this.read(ApiEndpoints.adminSubscriptionFeatures, 6, query)).map(
      SubscriptionFeatureOptionModel.fromMap,
    )
  }

  async adminOverview() {
    return AdminSubscriptionsOverview.fromMap(unwrapMap(await this.read(ApiEndpoints.adminSubscriptionsOverview, 5)))
  }

  async adminSubscriptions({ status = 'ALL' } = {}) {
    const wanted = status.trim().toUpperCase()
    const query = wanted === 'ALL' ? {} : filled({ status: wanted })
    return rowsIn(await this.read(ApiEndpoints.adminSubscriptions, 5, query)).map(MerchantSubscriptionModel.fromMap)
  }

  async expiringSubscriptions() {
    return rowsIn(await this.read(ApiEndpoints.adminSubscriptionsExpiring, 5, { days: 10 })).map(
      MerchantSubscriptionModel.fromMap,
    )
  }

  approveSubscription(id: string, note: string) {
    return this.decide(ApiEndpoints.adminSubscriptionApprove(id), note, row => row.id === id && row.isActive)
  }

  rejectSubscription(id: string, note: string) {
    return this.decide(
      ApiEndpoints.adminSubscriptionReject(id),
      note,
      row => row.id === id && row.status === 'REJECTED',
    )
  }

  /** An approval posts revenue, so a decision whose answer was lost is read back from the list. */
  private decide(path: string, note: string, isDecided: (row: MerchantSubscriptionModel) => boolean) {
    return writeOrConfirm(
      async () => {
        const reply = await this.api.post(path, { data: filled({ note }), receiveTimeout: seconds(10) })
        return MerchantSubscriptionModel.fromMap(unwrapMap(reply.data))
      },
      async () => {
        this.api.forgetReads()
        return (await this.adminSubscriptions()).find(isDecided)
      },
    )
  }

  /** The platform's accounts; where the administration's own list fails or is empty, those that providers see. */
  async adminPlatformAccounts(): Promise<PaymentAccountModel[]> {
    let failure: unknown
    try {
      const accounts = await this.readAccounts(ApiEndpoints.adminSubscriptionAccounts, 'ADMIN')
      if (accounts.length) return accounts
    } catch (error) {
      failure = error
    }
    try {
      const accounts = await this.readAccounts(ApiEndpoints.subscriptionPlatformAccounts, 'PROVIDER')
      if (accounts.length || !failure) return accounts
    } catch (error) {
      failure ??= error
    }
    throw failure
  }

  private async readAccounts(path: string, asked: 'ADMIN' | 'PROVIDER') {
    const log = `[Brintova][PLATFORM_ACCOUNTS_DIAG][${asked}`
    try {
      const { status, data } = await this.api.get(path, { forceRefresh: true, cacheTtl: 0 })
      const accounts = accountRowsIn(data).map(PaymentAccountModel.fromMap)
      console.info(`${log}] status=${status} shape=${outlineOf(data)} parsed=${accounts.length}`)
      return accounts
    } catch (error) {
      console.warn(`${log}_ERROR] ${error instanceof Error ? `${error.name}: ${error.message}` : typeof error}`)
      throw error
    }
  }

  async savePlatformAccount({ id, ...account }: PlatformAccountForm) {
    const data = {
      bankName: account.bankName.trim(),
      accountName: account.accountName.trim(),
      accountNumber: account.accountNumber.trim(),
      providerType: account.providerType,
      accountType: 'SUBSCRIPTION_RECEIVING',
      isActive: account.isActive ?? true,
      isPrimary: account.isPrimary ?? false,
    }
    const reply =
      id === undefined
        ? await createNew(
            () => this.api.post(ApiEndpoints.adminSubscriptionAccounts, { data }),
            async () => (await this.adminPlatformAccounts()).filter(one => one.accountNumber === data.accountNumber),
          )
        : await this.api.patch(ApiEndpoints.adminSubscriptionAccount(id), { data })
    return reply instanceof PaymentAccountModel ? reply : PaymentAccountModel.fromMap(unwrapMap(reply.data))
  }

  private async read(path: string, patience: number, query = {}) {
    return (await readWithin(this.api, path, { patience, query })).data
  }
}

export const adminSubscriptionsRepository = new AdminSubscriptionsRepository(apiClient)
