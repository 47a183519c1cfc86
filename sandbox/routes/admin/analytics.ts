/*
 * Answers the office's reports on subscription revenue, organisation and order totals, and tickets
 * by status. A request passes the rights check first, then a read over the world's current rows,
 * and the result goes straight into the reply. Nothing is stored between requests. The daily
 * revenue sum is exported because the subscription overview builds its month and year figures on
 * it.
 */
import type { Context, Hono } from 'hono'
import { orders } from '../../records/orders/orders'
import { ticketStatuses, tickets } from '../../records/tickets'
import { dayOf } from '../../records/workshop/clock'
import { findOrganization, organizations } from '../../seed/providers/organizations'
import { subscriptions } from '../../seed/providers/subscriptions'
import { inOffice } from '../../server/access'
import { reply } from '../../server/reply'
import type { World } from '../../server/world'
import { subscriptionView } from '../../views/subscription'

/** What subscriptions have brought in, oldest day first. A subscription counts on the day it starts. */
export function revenueByDay(world: World) {
  const sums = new Map<string, number>()
  for (const row of subscriptions(world)) {
    const organization = findOrganization(world, row.organizationId)
    const amount = organization && subscriptionView(world, organization, row).revenue_amount
    const day = dayOf(row.startsAt ?? row.createdAt)
    // A missing organisation or a zero amount adds no entry, so days without income are absent
    // from the result. Two rows of 50 and 30 on one day give 80.
    if (amount) sums.set(day, (sums.get(day) ?? 0) + amount)
  }
  return [...sums]
    .map(([date, revenue]) => ({ date, revenue }))
    .sort((one, other) => one.date.localeCompare(other.date))
}

export function analyticsRoutes(app: Hono, world: World) {
  // The read comes as a function so that it runs after the rights check, not before.
  const answer = (c: Context, read: () => unknown) => {
    inOffice(world, c, 'view_reports')
    return reply(c, read())
  }

  app.get('/admin/analytics/revenue', c => answer(c, () => revenueByDay(world)))

  app.get('/admin/analytics/enterprise', c =>
    answer(c, () => ({
      organizations: { total: organizations(world).length },
      orders: { total: orders(world).length, pending: orders(world).filter(one => one.status === 'PENDING').length },
    })),
  )

  app.get('/admin/analytics/support', c =>
    answer(c, () =>
      ticketStatuses.map(status => ({ status, count: tickets(world).filter(one => one.status === status).length })),
    ),
  )
}
