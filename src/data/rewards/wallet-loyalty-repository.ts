import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf, rowsOf } from '@/core/http/reply'
import type { ApiResponse } from '@/core/http/transport'
import { firstAmount, firstMaps, firstText, isMap } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { labelIn } from '@/core/texts/labels'
import { AdminCoupon, type CouponStatus, couponStatuses, type NewCoupon } from '@/data/admin/coupons/admin-coupon'
import { hasAllSent } from '@/data/edits'
import { Campaign, type NewCampaign } from './campaign'

/** The wallet's top-ups, referrals, and the coupons and campaigns that keep customers. */
export class WalletLoyaltyRepository {
  constructor(private readonly api: ApiClient) {}

  async myWallet() {
    const wallet = dataOf(await this.read(ApiEndpoints.walletMe))
    return { balance: firstAmount(wallet, 'balance'), currency: firstText(wallet, 'currency') || 'YER' }
  }

  /** A request for review: no money moves yet. */
  async topUpWallet(wish: { amount: number }) {
    await this.api.post(ApiEndpoints.walletTopups, { data: { ...wish, currency: 'YER' } })
  }

  async referralDashboard() {
    const dashboard = dataOf(await this.read(ApiEndpoints.referralsMe))
    return {
      code: firstText(dashboard, 'code.code'),
      relationships: firstMaps(dashboard, 'relationships').map(one => ({
        status: firstText(one, 'status'),
        rewards: Array.isArray(one.rewards) ? one.rewards.length : 0,
      })),
    }
  }

  async applyReferralCode(data: { code: string }) {
    await this.api.post(ApiEndpoints.referralsApply, { data })
  }

  async adminCoupons() {
    return rowsOf(await this.read(ApiEndpoints.couponsManage)).map(AdminCoupon.fromMap)
  }

  async createCoupon(coupon: NewCoupon) {
    const data = withoutBlanks(coupon)
    await createNew(
      () => this.api.post(ApiEndpoints.coupons, { data }),
      () => this.adminCoupons(),
      one => hasAllSent(one, data),
      one => one.code,
    )
  }

  /** `from` is the status that the person saw. */
  async updateCouponStatus(id: number, status: CouponStatus, from?: string) {
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.couponStatus(id), { data: { status } }),
      async () => {
        const now = (await this.adminCoupons()).find(one => one.id === id)?.status
        if (from && now && now !== status && now !== from)
          throw new MovedOn(`غيّر شخص آخر حالة الكوبون إلى «${labelIn(couponStatuses, now)}».`)
        return now === status
      },
    )
  }

  async campaigns() {
    return rowsOf(await this.read(ApiEndpoints.retentionCampaignsManage)).map(Campaign.fromMap)
  }

  async createCampaign(campaign: NewCampaign) {
    const { title, audienceType = 'ALL_CUSTOMERS', messageTitle, messageBody, channel = 'IN_APP', ...rest } = campaign
    const data = {
      title: title.trim(),
      audienceType,
      messageTitle: messageTitle.trim(),
      messageBody: messageBody.trim(),
      channel,
      ...withoutBlanks(rest),
    }
    await createNew(
      () => this.api.post(ApiEndpoints.retentionCampaigns, { data }),
      () => this.campaigns(),
      one => hasAllSent(one, data),
      one => one.title,
    )
  }

  /**
   * It reaches every customer of its audience, and not every server refuses to send it twice: so it is read first whether a
   * colleague has sent it, and an unclear outcome is read back.
   */
  async dispatchCampaign(id: number) {
    const isSent = async () => (await this.campaigns()).some(one => one.id === id && one.status === 'SENT')
    this.api.forgetReads()
    if (await isSent()) throw new MovedOn('هذه الحملة مرسلة من قبل، ولم تُرسل مرة أخرى.')
    await writeOrConfirm(() => this.api.post(ApiEndpoints.retentionCampaignDispatch(id)), isSent)
  }

  /** Anything but an object would pass for an empty wallet or an empty list. */
  private async read(path: string): Promise<ApiResponse> {
    const reply = await this.api.get(path)
    if (!isMap(reply.data)) throw new TypeError('The reply is no object')
    return reply
  }
}

const withoutBlanks = (fields: object) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => String(value ?? '').trim() !== ''))

export const walletLoyaltyRepository = new WalletLoyaltyRepository(apiClient)
