import { expect, test } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { TransportFailure } from '@/core/http/transport'
import { CouponValidationResult, CustomerCouponModel, CustomerCouponResponse, discountLabel } from './coupon-models'
import { CouponsRepository } from './coupons-repository'
import { shopper } from './shopper.fixture'

test('a coupon is worth what the cart says, or the reason why not is told', async () => {
  const buyer = shopper()
  expect((await buyer.coupons.getCustomerCoupons()).coupons).toEqual([])
  await expect(buyer.coupons.validateCoupon('WELCOME10')).rejects.toThrow('سجل الدخول')
  await buyer.signIn()
  expect(await buyer.coupons.validateCoupon(' welcome10 ')).toMatchObject({
    valid: true,
    subtotal: 21300,
    discount: 2130,
  })
  const told = async (code: string) => (await buyer.coupons.validateCoupon(code)).message
  expect(await told('RAMADAN')).toMatch(/^انتهت صلاحية/)
  expect(await told('SAVE3000')).toMatch(/^قيمة السلة أقل/)
  expect(await told('FIRST500')).toMatch(/^تم الوصول إلى الحد/)
  expect(await told('NONSENSE')).toBe('كود الكوبون غير صالح')

  const { coupons, stats } = await buyer.coupons.getCustomerCoupons()
  expect(coupons.map(one => [discountLabel(one), one.isApplicable])).toEqual([
    ['10%', true],
    ['3000 ر.ي', false],
    ['7.5%', true],
    ['500 ر.ي', false],
  ])
  expect(stats).toEqual({ available: 2, expiringSoon: 0, bestSavings: 2130 })
})

test.each([
  [400, ' The COUPON has Expired ', 'انتهت صلاحية هذا الكوبون. اختر كوبونًا آخر متاحًا.'],
  [400, ' coupon of another store ', 'coupon of another store'],
  [422, 'The coupon has expired', null],
  [400, 'العنوان ناقص', null],
])('a refusal with status %i and "%s"', async (status, message, told) => {
  const api = new ApiClient(async () => {
    throw new TransportFailure('badResponse', '', { status, headers: new Headers(), data: { message } })
  })
  const syncGuestCartToServer = async () => {}
  const checking = new CouponsRepository(
    api,
    { isAuthenticated: async () => true },
    { syncGuestCartToServer },
  ).validateCoupon('A')
  if (told === null) await expect(checking).rejects.toThrow(message)
  else
    expect(await checking).toEqual({
      valid: false,
      code: 'A',
      message: told,
      subtotal: 0,
      discount: 0,
      total: 0,
      currency: 'YER',
    })
})

test('what the server leaves out', () => {
  expect(CouponValidationResult.fromMap({})).toMatchObject({ valid: true, message: 'تم التحقق من الكوبون' })
  expect(() => CouponValidationResult.fromMap({ valid: 'no' })).toThrow(TypeError)
  const coupon = CustomerCouponModel.fromMap({ code: 'A', discount_value: '1500.6', is_active: false })
  expect(coupon).toMatchObject({ id: 'A', title: 'خصم 1501 ر.ي', isActive: false, isApplicable: true })
  const bare = CustomerCouponResponse.from([{ code: 'A' }, { code: 'B', expiresAt: '2020-01-01' }, 7])
  expect(bare.stats.available).toBe(1)
})
