/*
 * Lets the office list, open, edit and close stores, set their status and add branches. Changes to
 * an existing store go through one lookup that also checks the right, then on to the organisation
 * records. Listing needs a lesser right than changing.
 */
import type { Context, Hono } from 'hono'
import { addBranch } from '../../records/organizations/branches'
import { deleteStore, editStore, openStore, setStoreStatus } from '../../records/organizations/office-changes'
import { findOrganization, organizations } from '../../seed/providers/organizations'
import { inOffice } from '../../server/access'
import { readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { adminBranchView, adminStoreView } from '../../views/admin/store'

export function storeAdminRoutes(app: Hono, world: World) {
  const manager = (c: Context) => inOffice(world, c, 'manage_system')
  // Routes that call this need no check of their own. Arguments are evaluated from left to right,
  // so the right and the store are settled before the body is read.
  function managedStore(c: Context) {
    manager(c)
    // Not 404, which the app takes for a server without these paths.
    return findOrganization(world, c.req.param('id')) ?? refuse(409, 'STORE_GONE', 'هذا المتجر لم يعد موجودًا')
  }

  app.get('/admin/stores', c => {
    inOffice(world, c, 'view_admin_panel')
    return reply(
      c,
      organizations(world).map(organization => adminStoreView(world, organization)),
    )
  })

  app.post('/admin/stores', async c => {
    // There is no store to look up yet, so the right is checked directly.
    manager(c)
    return reply(c, adminStoreView(world, openStore(world, await readBody(c))), 201)
  })

  app.patch('/admin/stores/:id', async c =>
    reply(c, adminStoreView(world, editStore(world, managedStore(c), await readBody(c)))),
  )

  app.patch('/admin/stores/:id/status', async c => {
    setStoreStatus(managedStore(c), await readBody(c))
    return reply(c, {})
  })

  app.delete('/admin/stores/:id', c => {
    deleteStore(world, managedStore(c))
    return reply(c, {})
  })

  app.post('/admin/stores/:id/branches', async c =>
    reply(c, adminBranchView(world, addBranch(world, managedStore(c), await readBody(c))), 201),
  )
}
