import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { firstText, type JsonMap, toMap, toNumber } from '@/core/read/read'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'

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
  transactionType: firstText(entry, 'transaction_type', 'entryType'),
  direction: firstText(entry, 'direction'),
  description: firstText(entry, 'description'),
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
    const [pointsBalance, wallet] = await Promise.all([this.pointsBalance(), this.api.get(ApiEndpoints.walletMe)])
    return { pointsBalance, walletBalance: amount(dataOf(wallet).balance) }
  }

  async walletTransactions() {
    return (await this.entries(ApiEndpoints.walletLedger)).map(readWalletTransaction)
  }

  async loyaltyTransactions() {
    return (await this.entries(ApiEndpoints.loyaltyTransactions)).map(readLoyaltyTransaction)
  }

  /** The new balances. Nothing when they could not be read: the points are money by then, and must not be turned twice. */
  async redeemPoints(data: { points: number }): Promise<CustomerRewardsSummary | null> {
    const isRedeemed = async (before?: unknown) => {
      const now = await this.pointsBalance()
      if (now !== before && now !== Number(before) - data.points)
        throw new MovedOn(`تغيّر رصيد نقاطك أثناء ذلك وأصبح ${now}. راجع سجل النقاط قبل أن تعيد التحويل.`)
      return now !== before
    }
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.loyaltyRedeemToWallet, { data }),
      Object.assign(isRedeemed, { before: () => this.pointsBalance() }),
    )
    return this.rewardsSummary().catch(() => null)
  }

  private async pointsBalance() {
    const { balance } = dataOf(await this.api.get(ApiEndpoints.loyaltyMe))
    if (toNumber(balance) === null) throw unreadable()
    return points(balance)
  }

  /** One map for each entry the server has, even for a damaged one: a ledger with gaps would not add up. */
  private async entries(path: string) {
    const list = toMap((await this.api.get(path)).data).data ?? []
    if (!Array.isArray(list)) throw new TypeError('The reply holds no list')
    return list.map(toMap)
  }
}

export const customerRepository = new CustomerRepository(apiClient)
