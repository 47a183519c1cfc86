/*
 * Shows a store's stock by branch and changes it by adjustment or transfer. Both writes run
 * through `stockChangeIn`, which settles the right, the listing, its branch and the author of the
 * change; the stock records do the rest. The writes name the organization in the path, while the
 * reading route takes none.
 */
import type { Context, Hono } from 'hono'
import { adjustStock, movements, transferStock } from '../../records/listings/stock'
import { listings } from '../../seed/catalog/products'
import { inOrganization, inStore } from '../../server/access'
import { readBody, refuse, reply, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import { inventoryView } from '../../views/merchant/inventory'

const managing = 'merchant.inventory.manage'

export function merchantInventoryRoutes(app: Hono, world: World) {
  app.get('/merchant/inventory', c => {
    const access = inStore(world, c, 'merchant.inventory.view', 'merchant.reports.view')
    const asked = c.req.query('branchId') ?? c.req.query('branchPublicId')
    // Without a branch in the query, all the caller's branches are shown. The word `unlinked`
    // selects none, so listings and movements both come out empty.
    const branches = !asked ? access.branches : asked === 'unlinked' ? [] : [access.branch(asked)]
    const isThere = ({ branchId }: { branchId: number }) => branches.some(branch => branch.id === branchId)
    return reply(c, inventoryView(world, branches, listings(world).filter(isThere), movements(world).filter(isThere)))
  })

  async function stockChangeIn(c: Context, right: string) {
    const access = inOrganization(world, c, c.req.param('org'), managing, right)
    const sent = await readBody(c)
    const id = textOf(sent.listingId ?? sent.inventoryId)
    // Sought only in the organization of the path, so the id of another store's listing ends in
    // 404.
    const listing =
      listings(world).find(one => one.organizationId === access.organization.id && String(one.id) === id) ??
      refuse(404, 'LISTING_NOT_FOUND', 'المنتج غير موجود')
    // In a transfer this is the branch that gives the parts away.
    access.branch(listing.branchId, 'manage')
    const act = { as: 'MERCHANT', by: access.person, note: textOf(sent.note) } as const
    return { access, sent, listing, act }
  }

  app.post('/merchant/organizations/:org/inventory/adjust', async c => {
    const { sent, listing, act } = await stockChangeIn(c, 'merchant.inventory.adjust')
    adjustStock(world, listing, textOf(sent.type), Number(sent.quantity), act)
    return reply(c, { listingId: listing.id }, 201)
  })

  app.post('/merchant/organizations/:org/inventory/transfer', async c => {
    const { access, sent, listing, act } = await stockChangeIn(c, 'merchant.inventory.transfer')
    // Parts may go to any branch of the store, also to one that the sender does not see.
    const to =
      access.organization.branches.find(one => [String(one.id), one.publicId].includes(textOf(sent.toBranchId))) ??
      refuse(404, 'BRANCH_NOT_FOUND', 'الفرع غير موجود')
    // The id sent back is that of the listing which `transferStock` returns, which need not be the
    // one named in the request.
    return reply(c, { listingId: transferStock(world, listing, to.id, Number(sent.quantity), act).id }, 201)
  })
}
