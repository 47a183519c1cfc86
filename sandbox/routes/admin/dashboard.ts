/*
 * Gives the office panel its headline counts, worked out from the world's lists on each request.
 * Deleted people are left out of the user count, while organisations and orders are counted
 * whatever their status. Open tickets count rows of kind TICKET alone.
 */
import type { Hono } from 'hono'
import { orders } from '../../records/orders/orders'
import { isTicketOpen, tickets } from '../../records/tickets'
import { people } from '../../seed/people'
import { organizations } from '../../seed/providers/organizations'
import { inOffice } from '../../server/access'
import { reply } from '../../server/reply'
import type { World } from '../../server/world'

export function dashboardRoutes(app: Hono, world: World) {
  app.get('/admin/dashboard/summary', c => {
    inOffice(world, c, 'view_admin_panel')
    return reply(c, {
      usersCount: people(world).filter(person => person.status !== 'DELETED').length,
      organizationsCount: organizations(world).length,
      ordersCount: orders(world).length,
      openTicketsCount: tickets(world).filter(one => one.kind === 'TICKET' && isTicketOpen(one)).length,
    })
  })
}
