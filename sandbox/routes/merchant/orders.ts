/*
 * Lists a store's orders, shows one and moves it to another status. `ordersSeenBy` and
 * `asMerchant` are shared with the store's other routes: the first limits orders to the caller's
 * store and branches, the second names the caller as author of a change.
 */
import type { Hono } from 'hono'
import { moveOrder } from '../../records/orders/order-changes'
import { findIn, orders } from '../../records/orders/orders'
import type { Act } from '../../records/trade'
import { type Access, inStore } from '../../server/access'
import { readBody, reply, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import { merchantOrderView } from '../../views/merchant/order'

/** The store's orders in the branches that the caller sees. */
export const ordersSeenBy = (world: World, access: Access) =>
  orders(world).filter(order => order.organizationId === access.organization.id && access.sees(order.branchId))

/**
 * The note may come straight from a request body, hence `unknown`; `textOf` turns it into text.
 */
export const asMerchant = (access: Access, note?: unknown): Act => ({
  as: 'MERCHANT',
  by: access.person,
  note: textOf(note),
})

export function merchantOrderRoutes(app: Hono, world: World) {
  // Reports, finance and the branches' figures are worked out from this list.
  const readers = ['orders', 'reports', 'finance', 'branches'].map(area => `merchant.${area}.view`)

  app.get('/merchant/orders', c =>
    reply(
      c,
      ordersSeenBy(world, inStore(world, c, ...readers)).map(order => merchantOrderView(world, order)),
    ),
  )

  app.get('/merchant/orders/:id', c => {
    const access = inStore(world, c, 'merchant.orders.view')
    // Narrowed by store only, so `access.branch` decides about an order in another of its
    // branches.
    const own = orders(world).filter(order => order.organizationId === access.organization.id)
    const order = findIn(own, c.req.param('id'))
    access.branch(order.branchId)
    return reply(c, merchantOrderView(world, order))
  })

  app.patch('/merchant/orders/:id/status', async c => {
    const access = inStore(world, c, 'merchant.orders.manage')
    const order = findIn(ordersSeenBy(world, access), c.req.param('id'))
    // The search covers branches the caller merely sees; changing an order needs the right to
    // manage its branch.
    access.branch(order.branchId, 'manage')
    const sent = await readBody(c, { status: 'اختر حالة الطلب' })
    moveOrder(world, order, sent.status, asMerchant(access, sent.note))
    return reply(c, merchantOrderView(world, order))
  })
}
