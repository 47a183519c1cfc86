/*
 * Lets the office list orders, open one and move it to another status. The order is found by the
 * id in the path, and the rules for the move itself lie in the after-sales records.
 */
import type { Hono } from 'hono'
import { moveOrderAsAdmin } from '../../records/after-sales/returns'
import { findIn, orders } from '../../records/orders/orders'
import { inOffice } from '../../server/access'
import { readBody, reply, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import { adminOrderView } from '../../views/admin/trade'
import { officeWords } from '../../views/trade/trade-words'

export function orderAdminRoutes(app: Hono, world: World) {
  app.get('/admin/orders', c => {
    inOffice(world, c, 'view_admin_panel')
    return reply(
      c,
      orders(world).map(order => adminOrderView(world, order)),
    )
  })

  app.get('/admin/orders/:id', c => {
    inOffice(world, c, 'admin.orders.view')
    return reply(c, adminOrderView(world, findIn(orders(world), c.req.param('id'))))
  })

  app.patch('/admin/orders/:id/status', async c => {
    // The result of the rights check is kept, as it goes along with the move as the one who acted.
    const by = inOffice(world, c, 'admin.orders.view')
    const { status, note } = await readBody(c, { status: 'اختر الحالة' })
    const order = findIn(orders(world), c.req.param('id'))
    const message = moveOrderAsAdmin(world, order, status, { as: 'ADMIN', by, note: textOf(note) })
    // The status word is taken after the move, from the same order object.
    return reply(c, { status: officeWords.order(order), message })
  })
}
