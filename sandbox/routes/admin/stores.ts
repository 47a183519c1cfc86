import type { Hono } from 'hono'
import { organizations } from '../../seed/organizations'
import { inOffice } from '../../server/access'
import { reply } from '../../server/reply'
import type { World } from '../../server/world'
import { adminStoreView } from '../../views/admin/store'

export function storeAdminRoutes(app: Hono, world: World) {
  app.get('/admin/stores', c => {
    inOffice(world, c, 'view_admin_panel')
    return reply(
      c,
      organizations(world).map(organization => adminStoreView(world, organization)),
    )
  })
}
