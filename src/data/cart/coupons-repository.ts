import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { dataOf } from '@/core/http/reply'
import { toMap } from '@/core/read/read'
import { type SessionStore, sessionStore } from '@/data/auth/session-store'
import { CouponValidationResult, CustomerCouponResponse } from './coupon-models'
import { type GuestCart, guestCart } from './guest-cart'

/** The customer's coupons, and what they are worth for the cart as it is. */
export class CouponsRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly session: Pick<SessionStore, 'isAuthenticated'>,
    private readonly guestCart: Pick<GuestCart, 'syncGuestCartToServer'>,
  ) {}

  async getCustomerCoupons(): Promise<CustomerCouponResponse> {
    if (!(await this.session.isAuthenticated())) return CustomerCouponResponse.from(null)
    await this.guestCart.syncGuestCartToServer()
    const { data: body } = await this.api.get(ApiEndpoints.coupons)
    return CustomerCouponResponse.from(toMap(body).data ?? body)
  }

  /** A coupon that the server refuses is an answer, with the reason in `message`; only other failures are errors. */
  async validateCoupon(typed: string): Promise<CouponValidationResult> {
    if (!(await this.session.isAuthenticated())) throw new Error('سجل الدخول أولًا لاستخدام الكوبونات')
    await this.guestCart.syncGuestCartToServer()
    const couponCode = typed.trim()
    try {
      const reply = await this.api.post(ApiEndpoints.couponValidate, { data: { couponCode }, onlyAsks: true })
      return CouponValidationResult.fromMap(dataOf(reply))
    } catch (error) {
      if (!isCouponRefusal(error)) throw error
      return CouponValidationResult.fromMap({ valid: false, code: couponCode, message: refusalMessage(error.message) })
    }
  }
}

const belowMinimum = /coupon_min_order|الحد ال[أا]دنى/
const aboutCoupons = /coupon|كوبون|منتهي|غير صالح/

function isCouponRefusal(error: unknown): error is ApiException {
  if (!(error instanceof ApiException) || error.statusCode !== 400) return false
  const message = error.message.toLowerCase()
  return belowMinimum.test(message) || aboutCoupons.test(message)
}

function refusalMessage(sent: string) {
  const message = sent.trim().toLowerCase()
  if (belowMinimum.test(message)) {
    return 'قيمة السلة أقل من الحد الأدنى المطلوب لهذا الكوبون. أضف منتجات أخرى ثم حاول مجددًا.'
  }
  if (/expired|منتهي/.test(message)) return 'انتهت صلاحية هذا الكوبون. اختر كوبونًا آخر متاحًا.'
  if (/usage|استخدام/.test(message)) return 'تم الوصول إلى الحد المسموح لاستخدام هذا الكوبون.'
  return sent.trim() || 'لا يمكن تطبيق هذا الكوبون على السلة الحالية.'
}

export const couponsRepository = new CouponsRepository(apiClient, sessionStore, guestCart)
