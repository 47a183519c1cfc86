/*
 * Works out the store's headline figures: sales of a period, new orders, low stock, a chart and
 * recent orders. The caller's orders are read once per request; those delivered since the period's
 * first day become `sales`, which feeds both the total and the chart, so the two agree.
 */
import type { Hono } from 'hono'
import { heldOf } from '../../records/listings/stock'
import { isDelivered, type Order, reachedAt, totalOf } from '../../records/orders/order'
import { dayFromToday, dayOf, timeOf, weekDayOf } from '../../records/workshop/clock'
import { listings } from '../../seed/catalog/products'
import { inStore } from '../../server/access'
import { reply } from '../../server/reply'
import type { World } from '../../server/world'
import { ordersSeenBy } from './orders'

const soldAt = (order: Order) => reachedAt(order, 'DELIVERED') ?? reachedAt(order, 'COMPLETED') ?? order.createdAt

/** Periods are those of the calendar, as in the reports; a week begins on Monday. */
function firstDayOf(world: World, period: string) {
  const today = dayFromToday(world)
  if (period === 'day') return today
  // Counts the days back to Monday: Wednesday, 3, gives (3 + 6) % 7 = 2, Monday gives 0 and
  // Sunday, 0, gives 6.
  if (period === 'week') return dayFromToday(world, -((weekDayOf(today) + 6) % 7))
  // Whatever is not a day, week or year is taken as a month.
  return period === 'year' ? `${today.slice(0, 4)}-01-01` : `${today.slice(0, 7)}-01`
}

/** One point for each hour of a day, or each day of a longer period, in which something was sold. */
function salesChart(sales: Order[], period: string) {
  const sums = new Map<string, number>()
  for (const order of sales) {
    // Sales of 500 at 09:10, 300 at 09:50 and 200 at 14:05 make two points, 800 and 200; the hours
    // between make none.
    const point = period === 'day' ? timeOf(soldAt(order)).slice(0, 2) : dayOf(soldAt(order))
    sums.set(point, (sums.get(point) ?? 0) + totalOf(order))
  }
  return [...sums].sort(([one], [other]) => one.localeCompare(other)).map(([, sales]) => ({ sales }))
}

export function merchantDashboardRoutes(app: Hono, world: World) {
  app.get('/merchant/dashboard/summary', c => {
    const access = inStore(world, c, 'merchant.reports.view')
    const { id, name } = access.organization
    const period = c.req.query('period') ?? 'day'
    const from = firstDayOf(world, period)
    // New and recent orders are taken from this whole list, whatever the period.
    const orders = ordersSeenBy(world, access)
    const sales = orders.filter(order => isDelivered(order) && dayOf(soldAt(order)) >= from)
    const shelf = listings(world).filter(
      one => one.organizationId === id && one.status !== 'ARCHIVED' && access.sees(one.branchId),
    )
    // A listing with 5 pieces held counts as low stock, one with 6 does not. `items_count` adds up
    // quantities, so lines of 3 and 1 give 4.
    return reply(c, {
      merchant: { id, name },
      summary: {
        total_sales: sales.reduce((sum, order) => sum + totalOf(order), 0),
        new_orders: orders.filter(order => order.status === 'PENDING').length,
        low_stock_products: shelf.filter(one => heldOf(world, one) <= 5).length,
        currency: 'YER',
      },
      sales_chart: salesChart(sales, period),
      recent_orders: orders.slice(0, 5).map(order => ({
        id: order.id,
        order_number: order.number,
        status: order.status,
        total_amount: totalOf(order),
        customer_name: order.customer.name,
        items_count: order.lines.reduce((sum, line) => sum + line.quantity, 0),
      })),
    })
  })
}
