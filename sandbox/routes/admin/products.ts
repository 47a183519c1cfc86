import type { Hono } from 'hono'
import { heldOf } from '../../records/listings/stock'
import { organizations } from '../../seed/organizations'
import { type Listing, listings } from '../../seed/products'
import { inOffice } from '../../server/access'
import { numberIn, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { adminProductView } from '../../views/admin/trade'

export function productAdminRoutes(app: Hono, world: World) {
  const shown = () => listings(world).filter(listing => listing.status !== 'ARCHIVED')
  const onHand = (some: Listing[]) => some.reduce((sum, listing) => sum + heldOf(world, listing), 0)

  app.get('/admin/products', c => {
    inOffice(world, c, 'view_admin_panel')
    const newestFirst = shown().reverse().slice(0, numberIn(c, 'take'))
    return reply(
      c,
      newestFirst.map(listing => adminProductView(world, listing)),
    )
  })

  app.get('/admin/products/summary', c => {
    inOffice(world, c, 'view_admin_panel')
    const all = shown()
    const inStock = all.filter(listing => heldOf(world, listing) > 0)
    const sellers = new Set(all.map(listing => listing.organizationId))
    return reply(c, {
      totalProducts: all.length,
      totalOnHand: onHand(all),
      lowStockProducts: inStock.filter(listing => heldOf(world, listing) <= listing.lowStockThreshold).length,
      outOfStockProducts: all.length - inStock.length,
      storeBreakdown: organizations(world)
        .filter(organization => sellers.has(organization.id))
        .map(({ id, name }) => {
          const own = all.filter(listing => listing.organizationId === id)
          return { organizationName: name, productsCount: own.length, totalOnHand: onHand(own) }
        }),
    })
  })
}
