/*
 * Manages the workshop's stock of parts: lists them with a status worked out from their
 * quantities, and adds, moves, transfers and removes them. Reading takes a part that the keeper
 * can see, while changing an existing one also takes the right to manage its branch. The stock
 * rules themselves are left to the part functions, which get the access or the part found here.
 */
import type { Context, Hono } from 'hono'
import { sumOf } from '../../records/trade'
import {
  addPart,
  countIn,
  movePart,
  type Part,
  partsSeenBy,
  productOf,
  removePart,
  transferPart,
} from '../../records/workshop/parts'
import { partBrands, products } from '../../seed/catalog/products'
import { type Access, forbid, inWorkshop } from '../../server/access'
import { readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'

const path = '/workshop/inventory'

function partView(world: World, access: Access, part: Part, movements = 3) {
  const product = productOf(world, part.productId)
  // Reserved pieces are still in the balance, so they are taken off here: a balance of 10 with 6
  // reserved leaves 4, which is LOW_STOCK at a reorder level of 5. The status tests for 0 first,
  // or a used-up part would show as low.
  const usableQuantity = part.balance - part.reserved
  return {
    id: String(part.id),
    name: product?.nameAr,
    sku: product?.sku,
    brand: partBrands(world).find(one => one.id === product?.partBrandId)?.nameAr,
    branchId: String(part.branchId),
    branchName: access.branch(part.branchId).name,
    status: usableQuantity <= 0 ? 'OUT_OF_STOCK' : usableQuantity <= part.reorderLevel ? 'LOW_STOCK' : 'AVAILABLE',
    usableQuantity,
    availableQuantity: part.balance,
    reservedQuantity: part.reserved,
    reorderLevel: part.reorderLevel,
    recentMovements: part.movements.slice(0, movements),
  }
}

export function workshopInventoryRoutes(app: Hono, world: World) {
  const asKeeper = (c: Context) => inWorkshop(world, c, 'workshop.inventory.manage')
  // Ids are compared as text because the route parameter is text. A part outside the caller's view
  // gets the same 404 as one that does not exist.
  const seen = (c: Context) =>
    partsSeenBy(world, asKeeper(c)).find(one => String(one.id) === c.req.param('id')) ??
    refuse(404, 'ITEM_NOT_FOUND', 'الصنف غير موجود')
  const managed = (c: Context) => (asKeeper(c).manages(seen(c).branchId) ? seen(c) : forbid())

  app.get(path, c => {
    const access = asKeeper(c)
    const { branchId, q = '' } = c.req.query()
    // The search runs on the views because name and sku come from the product, not from the part.
    const items = partsSeenBy(world, access)
      .filter(one => !branchId || one.branchId === access.branch(branchId).id)
      .map(one => partView(world, access, one))
      .filter(one => `${one.name} ${one.sku}`.toLowerCase().includes(q.toLowerCase()))
    // Covers the filtered items. available adds up usableQuantity, so it does not include what
    // reserved counts.
    const summary = {
      products: items.length,
      available: sumOf(items, one => one.usableQuantity),
      reserved: sumOf(items, one => one.reservedQuantity),
      lowStock: items.filter(one => one.status === 'LOW_STOCK').length,
      outOfStock: items.filter(one => one.status === 'OUT_OF_STOCK').length,
    }
    return reply(c, { summary, items })
  })

  // Has to be registered before the :id route below, or Hono would take catalog for an id.
  app.get(`${path}/catalog`, c => {
    // Called for its check alone; the access it returns is not needed.
    asKeeper(c)
    return reply(
      c,
      [...products(world).values()].map(({ id, nameAr }) => ({ id: String(id), nameAr })),
    )
  })

  app.get(`${path}/:id`, c => reply(c, partView(world, asKeeper(c), seen(c), 200)))

  app.post(`${path}/items`, async c => {
    addPart(world, asKeeper(c), await readBody(c))
    return reply(c, {}, 201)
  })

  app.post(`${path}/:id/movements`, async c => {
    movePart(world, asKeeper(c), managed(c), await readBody(c))
    return reply(c, {}, 201)
  })

  app.post(`${path}/:id/transfer`, async c => {
    transferPart(world, asKeeper(c), managed(c), await readBody(c))
    return reply(c, {}, 201)
  })

  app.patch(`${path}/:id/reorder-level`, async c => {
    // The part is resolved before the body is awaited, and the level is assigned after countIn
    // returns, so a count that it refuses leaves the old level in place.
    managed(c).reorderLevel = countIn(await readBody(c), 'reorderLevel', 0)
    return reply(c, {})
  })

  app.delete(`${path}/:id`, c => {
    removePart(world, managed(c))
    return reply(c, {})
  })
}
