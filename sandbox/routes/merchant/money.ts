import type { Hono } from 'hono'
import { type Coupon, coupons, createCoupon, isRunning } from '../../records/coupons'
import { forbid, inStore } from '../../server/access'
import { readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'

export function merchantMoneyRoutes(app: Hono, world: World) {
  // This server keeps no figures of its own, which is allowed: the app works them out from the orders.
  app.get('/merchant/reports', c => {
    inStore(world, c, 'merchant.reports.view')
    return reply(c, { summary: { currency: 'YER' } })
  })

  app.get('/merchant/finance/summary', c => {
    inStore(world, c, 'merchant.finance.view')
    return refuse(404, 'NOT_FOUND', 'الملخص المالي غير متاح')
  })

  const couponView = (coupon: Coupon) => ({
    id: coupon.id,
    code: coupon.code,
    description: coupon.description,
    discountType: coupon.discountType,
    discountValue: coupon.discountValue,
    usedCount: coupon.usedBy.length,
    isActive: isRunning(world, coupon),
  })

  app.get('/merchant/coupons', c => {
    const { organization, isOwner } = inStore(world, c)
    if (!isOwner) forbid()
    return reply(c, coupons(world).filter(one => one.organizationId === organization.id).map(couponView))
  })

  app.post('/merchant/coupons', async c => {
    const { organization, isOwner } = inStore(world, c)
    if (!isOwner) forbid()
    return reply(c, couponView(createCoupon(world, organization.id, await readBody(c))), 201)
  })
}
