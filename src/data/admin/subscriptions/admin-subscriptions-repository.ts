import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled, latest, nothingLeft } from '@/core/http/body'
import type { JsonMap } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { changedFields, wholeRecord } from '@/data/edits'
import { isSameAccount, PaymentAccountModel, titleOfAccount } from '@/data/subscriptions/payment-account'
import { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { SubscriptionFeatureOptionModel, SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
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
  /** A new account receives payments at once. */
  isActive?: boolean
  isPrimary?: boolean
}

const receiveTimeout = seconds(10)

const planBody = ({ code, nameAr, ...plan }: SubscriptionPlanForm) => ({
  ...plan,
  code: code.trim(),
  nameAr: nameAr.trim(),
  currency: 'YER',
})

function isSamePlan(plan: SubscriptionPlanModel, sent: ReturnType<typeof planBody>) {
  // The texts of its features are the server's own.
  const { features, featureCodes, limits, ...fields } = sent
  const differs = { ...changedFields({ ...plan }, fields), ...changedFields(plan.limits, limits) }
  return !Object.keys(differs).length && featureCodes.every(code => plan.effectiveFeatureCodes.has(code))
}

const planIn = ({ data }: ApiResponse) => SubscriptionPlanModel.fromMap(unwrapMap(data))

const accountIn = ({ data }: ApiResponse) => PaymentAccountModel.fromMap(unwrapMap(data))

const accountBody = ({
  bankName,
  accountName,
  accountNumber,
  providerType,
  isActive = true,
  isPrimary = false,
  ...rest
}: Omit<PlatformAccountForm, 'id'>) => ({
  ...nothingLeft(rest),
  bankName: bankName.trim(),
  accountName: accountName.trim(),
  accountNumber: accountNumber.trim(),
  providerType,
  accountType: 'SUBSCRIPTION_RECEIVING',
  isActive,
  isPrimary,
})

/** What the administration does with subscriptions, plans and the accounts that receive the money for them. */
export class AdminSubscriptionsRepository {
  constructor(private readonly api: ApiClient) {}

  async adminPlans() {
    return rowsIn(await this.read(ApiEndpoints.adminSubscriptionPlans, 6)).map(SubscriptionPlanModel.fromMap)
  }

  async newestPlan(plan: SubscriptionPlanModel) {
    return (await this.adminPlans()).find(one => one.id === plan.id) ?? plan
  }

  /** The server wants all fields: of an edit, `latestPlan` gives them for each try, laid over what it holds by then. */
  async saveAdminPlan({ id = '', ...plan }: SubscriptionPlanForm, latestPlan?: () => Promise<SubscriptionPlanForm>) {
    if (id.trim()) {
      const data = async () => planBody(await latest(latestPlan ?? plan))
      return planIn(await this.api.patch(ApiEndpoints.adminSubscriptionPlan(id), { data, receiveTimeout }))
    }
    const data = planBody(plan)
    return createNew(
      async () => planIn(await this.api.post(ApiEndpoints.adminSubscriptionPlans, { data, receiveTimeout })),
      () => this.adminPlans(),
      one => isSamePlan(one, data),
      one => one.label,
    )
  }

  async adminPolicy() {
    return unwrapMap(await this.read(ApiEndpoints.adminSubscriptionPolicy, 6))
  }

  async saveAdminPolicy(policy: JsonMap) {
    const options = { data: policy, receiveTimeout }
    return unwrapMap((await this.api.patch(ApiEndpoints.adminSubscriptionPolicy, options)).data)
  }

  /** The features that plans can be made of. */
  async adminSubscriptionFeatures() {
    return rowsIn(await this.read(ApiEndpoints.adminSubscriptionFeatures, 6)).map(
      SubscriptionFeatureOptionModel.fromMap,
    )
  }

  async adminOverview() {
    return AdminSubscriptionsOverview.fromMap(unwrapMap(await this.read(ApiEndpoints.adminSubscriptionsOverview, 5)))
  }

  async adminSubscriptions({ status = 'ALL', patience = 5 } = {}) {
    const wanted = status.trim().toUpperCase()
    const query = wanted === 'ALL' ? {} : filled({ status: wanted })
    const reply = await this.read(ApiEndpoints.adminSubscriptions, patience, query)
    return rowsIn(reply).map(MerchantSubscriptionModel.fromMap)
  }

  async expiringSubscriptions() {
    return rowsIn(await this.read(ApiEndpoints.adminSubscriptionsExpiring, 5, { days: 10 })).map(
      MerchantSubscriptionModel.fromMap,
    )
  }

  approveSubscription(id: string, note: string) {
    return this.decide(id, ApiEndpoints.adminSubscriptionApprove(id), note, row => row.isActive)
  }

  rejectSubscription(id: string, note: string) {
    return this.decide(id, ApiEndpoints.adminSubscriptionReject(id), note, row => row.status === 'REJECTED')
  }

  /**
   * An approval posts revenue, and not every server refuses a second decision: so it is read first what a colleague has
   * decided, and an unclear outcome is read back.
   */
  private async decide(
    id: string,
    path: string,
    note: string,
    isAsWanted: (row: MerchantSubscriptionModel) => boolean,
  ) {
    const decided = async () => {
      // A page shows what it had instead of waiting, a decision has nothing else to go by.
      const row = (await this.adminSubscriptions({ patience: 22 })).find(one => one.id === id)
      if (row && isAsWanted(row)) return row
      if (row?.isActive || row?.status === 'REJECTED')
        throw new MovedOn(row.isActive ? 'اعتمد زميل هذا الاشتراك.' : 'رفض زميل هذا الاشتراك.')
    }
    this.api.forgetReads()
    return (
      (await decided()) ??
      writeOrConfirm(async () => {
        const reply = await this.api.post(path, { data: filled({ note }), receiveTimeout })
        return MerchantSubscriptionModel.fromMap(unwrapMap(reply.data))
      }, decided)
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

  /** The server wants all fields. Of an edit only those in `changed` are the person's; the others go back as it holds them. */
  async savePlatformAccount(account: PlatformAccountForm, changed?: readonly (keyof PlatformAccountForm)[]) {
    const { id } = account
    if (id === undefined) {
      const data = accountBody(account)
      return createNew(
        async () => accountIn(await this.api.post(ApiEndpoints.adminSubscriptionAccounts, { data })),
        () => this.adminPlatformAccounts(),
        one => isSameAccount(one, data) && one.isActive === data.isActive,
        titleOfAccount,
      )
    }
    const read = async (): Promise<PlatformAccountForm> =>
      (await this.adminPlatformAccounts()).find(one => one.id === id) ?? account
    const data = changed ? wholeRecord(read, account, changed, { toBody: accountBody }) : accountBody(account)
    return accountIn(await this.api.patch(ApiEndpoints.adminSubscriptionAccount(id), { data }))
  }

  private async read(path: string, patience: number, query = {}) {
    return (await readWithin(this.api, path, { patience, query })).data
  }
}

export const adminSubscriptionsRepository = new AdminSubscriptionsRepository(apiClient)
