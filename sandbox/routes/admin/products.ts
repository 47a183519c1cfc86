/*
 * Lets the office list, add, edit and archive product listings, and sums up their stock. The list
 * and the summary work on listings that are not archived, and take stock from heldOf. Writes first
 * obtain an act, which checks the right and names who is acting, and then pass to the listing
 * records.
 */
import type { Context, Hono } from 'hono'
import { setListingStatus } from '../../records/listings/listings'
import { createListingAsAdmin, editListingAsAdmin } from '../../records/listings/office-listings'
import { heldOf } from '../../records/listings/stock'
import { type Listing, listings } from '../../seed/catalog/products'
import { organizations } from '../../seed/providers/organizations'
import { inOffice } from '../../server/access'
import { numberIn, readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { adminProductView } from '../../views/admin/trade'

export function productAdminRoutes(app: Hono, world: World) {
  const shown = () => listings(world).filter(listing => listing.status !== 'ARCHIVED')
  const onHand = (some: Listing[]) => some.reduce((sum, listing) => sum + heldOf(world, listing), 0)

  app.get('/admin/products', c => {
    inOffice(world, c, 'view_admin_panel')
    // The filter has already made a new array, so reversing it leaves the stored list in its
    // order. The cut comes last and therefore keeps the newest rows.
    const newestFirst = shown().reverse().slice(0, numberIn(c, 'take'))
    return reply(
      c,
      newestFirst.map(listing => adminProductView(world, listing)),
    )
  })

  // The page's one right covers its writes too: there is no other.
  const actOf = (c: Context) => ({ as: 'ADMIN', by: inOffice(world, c, 'admin.orders.view') }) as const
  // Accepts the public id or the numeric one. It searches the full list, so an archived listing
  // can still be reached by its id.
  const listingIn = (c: Context) =>
    listings(world).find(one => [one.publicId, String(one.id)].includes(c.req.param('id') ?? '')) ??
    refuse(404, 'LISTING_NOT_FOUND', 'المنتج غير موجود')

  app.post('/admin/products', async c => {
    const act = actOf(c)
    return reply(c, adminProductView(world, createListingAsAdmin(world, await readBody(c), act)), 201)
  })

  app.patch('/admin/products/:id', async c => {
    const act = actOf(c)
    const listing = listingIn(c)
    editListingAsAdmin(world, listing, await readBody(c), act)
    return reply(c, adminProductView(world, listing))
  })

  app.delete('/admin/products/:id', c => {
    actOf(c)
    // Deleting archives the listing: the row stays, but drops out of the list and the summary.
    setListingStatus(world, listingIn(c), 'ARCHIVED')
    return reply(c, {})
  })

  app.get('/admin/products/summary', c => {
    inOffice(world, c, 'view_admin_panel')
    const all = shown()
    // Low stock is counted among these alone, so a listing is never both low and out. Holdings of
    // 0, 2 and 9 with thresholds of 3 give one out of stock and one low.
    const inStock = all.filter(listing => heldOf(world, listing) > 0)
    // Organisations without a listing on show are left out of the breakdown.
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
        })
        .sort((one, other) => other.productsCount - one.productsCount),
    })
  })
}
