import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { firstText, type JsonMap, toMap, toNumber } from '@/core/read/read'

const amount = (value: unknown) => toNumber(value) ?? 0
const points = (value: unknown) => Math.trunc(amount(value))

export interface CustomerRewardsSummary {
  pointsBalance: number
  /** In rials. */
  walletBalance: number
}

const readWalletTransaction = (entry: JsonMap) => ({
  amount: amount(entry.amount),
  balanceAfter: amount(entry.balance_after),
  transactionType: firstText(entry, 'transaction_type'),
})
export type WalletTransaction = ReturnType<typeof readWalletTransaction>

const readLoyaltyTransaction = (entry: JsonMap) => ({
  points: points(entry.points),
  transactionType: firstText(entry, 'transaction_type'),
  referenceType: firstText(entry, 'reference_type'),
})
export type LoyaltyTransaction = ReturnType<typeof readLoyaltyTransaction>

/** The customer's wallet and loyalty points. */
export class CustomerRepository {
  constructor(private readonly api: ApiClient) {}

  async rewardsSummary(): Promise<CustomerRewardsSummary> {
    const loyalty = dataOf(await this.api.get(ApiEndpoints.loyaltyMe))
    const wallet = dataOf(await this.api.get(ApiEndpoints.walletMe))
    return { pointsBalance: points(loyalty.balance), walletBalance: amount(wallet.balance) }
  }

  async walletTransactions() {
    return (await this.entries(ApiEndpoints.walletLedger)).map(readWalletTransaction)
  }

  async loyaltyTransactions() {
    return (await this.entries(ApiEndpoints.loyaltyTransactions)).map(readLoyaltyTransaction)
  }

  /** The new balances. Nothing when they could not be read: the points are money by then, and must not be turned twice. */
  async redeemPoints(points: number): Promise<CustomerRewardsSummary | null> {
    await this.api.post(ApiEndpoints.loyaltyRedeemToWallet, { data: { points } })
    return this.rewardsSummary().catch(() => null)
  }

  /** One map for each entry the server has, even for a damaged one: a ledger with gaps would not add up. */
  private async entries(path: string) {
    const list = toMap((await this.api.get(path)).data).data ?? []
    if (!Array.isArray(list)) throw new TypeError('The reply holds no list')
    return list.map(toMap)
  }
}

export const customerRepository = new CustomerRepository(apiClient)
