/*
 * Manages coupons for the office, and campaigns for the office and for stores. Coupon routes share
 * one rights guard; listing and creating campaigns instead work out whose campaigns the caller may
 * handle, and that answer becomes the filter or the owner. Stored rows pass through a view on the
 * way out, which renames fields and works out what is not stored, such as expiry.
 */
import type { Context, Hono } from 'hono'
import { type Campaign, campaigns, createCampaign, dispatchCampaign } from '../../records/campaigns'
import { type Coupon, coupons, createCoupon, hasExpired, setCouponStatus } from '../../records/coupons'
import { inOffice, inStore } from '../../server/access'
import { readBody, refuse, reply } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import type { World } from '../../server/world'
import { officeWords } from '../../views/trade/trade-words'

export function couponAdminRoutes(app: Hono, world: World) {
  const guard = (c: Context) => inOffice(world, c, 'coupons.manage')

  app.get('/loyalty/coupons/manage', c => {
    guard(c)
    return reply(c, coupons(world).map(couponView))
  })

  app.post('/loyalty/coupons', async c => {
    guard(c)
    const sent = await readBody(c, { titleAr: 'أدخل عنوان الكوبون' })
    // The default stands before the sent fields, so a limit in the body replaces the 1.
    return reply(c, couponView(createCoupon(world, null, { perUserLimit: 1, ...sent })), 201)
  })

  app.patch('/loyalty/coupons/:id/status', async c => {
    guard(c)
    const coupon = coupons(world).find(one => String(one.id) === c.req.param('id'))
    if (!coupon) refuse(404, 'COUPON_NOT_FOUND', 'الكوبون غير موجود')
    const { status } = await readBody(c)
    // Expiry is tested on a copy carrying the wanted status, so a refusal leaves the stored coupon
    // as it was. Other statuses may be set on an expired coupon.
    if (status === 'ACTIVE' && hasExpired(world, { ...coupon, status }))
      refuse(409, 'COUPON_EXPIRED', 'انتهت فترة صلاحية هذا الكوبون')
    setCouponStatus(coupon, status)
    return reply(c, couponView(coupon))
  })

  /** The store whose campaigns the caller keeps; nothing for the office, which keeps all. */
  function storeOf(c: Context) {
    const { person } = signedIn(world, c)
    // Either right is enough. A caller with neither must pass the store check, whose organisation
    // then becomes the owner.
    const isOffice = ['manage_system', 'coupons.manage'].some(right => person.permissions.includes(right))
    return isOffice ? null : inStore(world, c, 'manage_retention').organization.id
  }

  app.get('/retention/campaigns/manage', c => {
    const store = storeOf(c)
    const seen = campaigns(world).filter(one => store === null || one.organizationId === store)
    return reply(c, seen.map(campaignView))
  })

  app.post('/retention/campaigns', async c => {
    const store = storeOf(c)
    const wanted = { title: 'أدخل اسم الحملة', messageTitle: 'أدخل عنوان الرسالة', messageBody: 'أدخل نص الرسالة' }
    return reply(c, campaignView(createCampaign(world, store, await readBody(c, wanted))), 201)
  })

  // Dispatch goes through the office guard and not through storeOf, so being able to create a
  // campaign for a store does not by itself allow sending it.
  app.post('/retention/campaigns/:id/dispatch', c => {
    guard(c)
    const campaign = campaigns(world).find(one => String(one.id) === c.req.param('id'))
    if (!campaign) refuse(404, 'CAMPAIGN_NOT_FOUND', 'الحملة غير موجودة')
    dispatchCampaign(world, campaign)
    return reply(c, campaignView(campaign))
  })

  // couponId and recipients are taken out of the spread, so the reply has the coupon's code and
  // eventsCount in their place. A coupon that cannot be found gives null.
  function campaignView({ couponId, recipients, ...campaign }: Campaign) {
    const coupon = couponId !== null && coupons(world).find(one => one.id === couponId)
    return { ...campaign, coupon: coupon ? { code: coupon.code } : null, eventsCount: recipients }
  }

  function couponView(coupon: Coupon) {
    const { id, code, description, discountValue, scope, stackable, maxDiscountAmount, usageLimit, startsAt } = coupon
    return {
      ...{ id, code, description, discountValue, scope, stackable, maxDiscountAmount, usageLimit, startsAt },
      titleAr: coupon.title,
      status: hasExpired(world, coupon) ? 'EXPIRED' : coupon.status,
      discountType: officeWords.discountType(coupon),
      minOrderAmount: coupon.minimumOrderAmount,
      usedCount: coupon.usedBy.length,
      perUserLimit: coupon.timesEach,
      endsAt: coupon.expiresAt,
    }
  }
}
