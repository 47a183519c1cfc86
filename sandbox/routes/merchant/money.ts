/*
 * Reports a store's sales and keeps its coupons. The report starts from the orders the caller
 * sees, cuts them to a branch and a span of days, and draws the summary and the daily series from
 * the same finished orders, so their totals agree. Coupons belong to the whole store, and both of
 * their routes are for its owner only.
 */
import type { Hono } from 'hono'
import { type Coupon, coupons, createCoupon, isRunning } from '../../records/coupons'
import { refundedOf } from '../../records/money/refunds'
import { type Order, reachedAt, totalOf, updatedAt } from '../../records/orders/order'
import { sumOf } from '../../records/trade'
import { dayOf } from '../../records/workshop/clock'
import { forbid, inStore } from '../../server/access'
import { readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { ordersSeenBy } from './orders'

export function merchantMoneyRoutes(app: Hono, world: World) {
  // Only the headline figures: the app works the rest out from the orders, which do not show a partial refund.
  app.get('/merchant/reports', c => {
    const access = inStore(world, c, 'merchant.reports.view')
    // Days are compared as text, and '9999' sorts after the days of earlier years, so a missing
    // `to` leaves the end open.
    const { branchId, from = '', to = '9999' } = c.req.query()
    const branch = branchId ? access.branch(branchId) : null
    // An order that was neither delivered nor completed is placed by its last update, so it still
    // falls in a period and counts in the completion rate.
    const saleDay = (order: Order) =>
      dayOf(reachedAt(order, 'DELIVERED') ?? reachedAt(order, 'COMPLETED') ?? updatedAt(order))
    const orders = ordersSeenBy(world, access).filter(order => {
      const day = saleDay(order)
      return (!branch || order.branchId === branch.id) && day >= from && day <= to
    })
    const sales = orders.filter(order => ['DELIVERED', 'COMPLETED'].includes(order.status))
    // With 3 finished orders out of 4 the rate is 75; with no orders `&&` yields 0 instead of
    // dividing by zero. An order counts as returned as soon as any sum was refunded.
    return reply(c, {
      summary: {
        currency: 'YER',
        total_sales: sumOf(sales, totalOf),
        orders_count: sales.length,
        customers_count: new Set(sales.map(order => order.personId)).size,
        completion_rate: orders.length && (sales.length * 100) / orders.length,
        refunds_amount: sumOf(sales, refundedOf),
        returned_orders_count: sales.filter(refundedOf).length,
      },
      sales_series: [...new Set(sales.map(saleDay))].sort().map(date => {
        // Days without a sale have no entry. Sales of 900 with 200 refunded give a net of 700, set
        // on the day of the sale and not of the refund.
        const own = sales.filter(order => saleDay(order) === date)
        const total = sumOf(own, totalOf)
        return { date, sales: total, net_sales: total - sumOf(own, refundedOf), orders_count: own.length }
      }),
    })
  })

  // A server need not have one: it is asked for only when the orders could not be read.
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
    // No right is named here, since being the owner is what counts.
    const { organization, isOwner } = inStore(world, c)
    if (!isOwner) forbid()
    return reply(
      c,
      coupons(world)
        .filter(one => one.organizationId === organization.id)
        .map(couponView),
    )
  })

  app.post('/merchant/coupons', async c => {
    const { organization, isOwner } = inStore(world, c)
    if (!isOwner) forbid()
    // The store comes from the caller's access, not from the body.
    return reply(c, couponView(createCoupon(world, organization.id, await readBody(c))), 201)
  })
}
