import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { first, firstText, type JsonMap } from '@/core/read/read'
import { createNew } from '@/core/saving/write-or-confirm'
import { listOf, MerchantMarketRepository } from '../merchant-market-repository'

export type MerchantCoupon = ReturnType<typeof readCoupon>

const readCoupon = (map: JsonMap) => ({
  id: firstText(map, 'id', 'publicId', 'code'),
  code: firstText(map, 'code') || 'كوبون',
  description: firstText(map, 'description'),
  discountValue: firstText(map, 'discountValue') || '0',
  isPercent: firstText(map, 'discountType').startsWith('PERCENT'),
  usedCount: firstText(map, 'usedCount') || '0',
  isActive: first(map, 'isActive') !== false,
})

interface NewCoupon {
  code: string
  /** "PERCENT" or "FIXED". */
  discountType: string
  discountValue: number
  description: string
}

export class MerchantCouponsRepository extends MerchantMarketRepository {
  async getCoupons() {
    return listOf(await this.api.get(ApiEndpoints.merchantCoupons)).map(readCoupon)
  }

  async createCoupon({ code, description, ...discount }: NewCoupon) {
    const data = { ...discount, code: code.trim().toUpperCase(), ...filled({ description }), isActive: true }
    await createNew(
      () => this.api.post(ApiEndpoints.merchantCoupons, { data }),
      () => this.getCoupons(),
      one =>
        one.code === data.code &&
        Number(one.discountValue) === discount.discountValue &&
        one.isPercent === (discount.discountType === 'PERCENT') &&
        one.description === description.trim(),
      one => one.code,
    )
  }
}

export const merchantCouponsRepository = new MerchantCouponsRepository(apiClient)
