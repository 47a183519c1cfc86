/*
 * Lets a store keep its listings and gives access to the catalog of products behind them. A
 * listing belongs to one organization and branch, while a product is tied to no store, so they are
 * guarded differently: listings through `listingIn`, pictures by asking whether the store lists
 * the product. Writes settle access, let a records function make the change and answer with its
 * result.
 */
import type { Context, Hono } from 'hono'
import { addProductPicture, createProduct, replaceFitments } from '../../records/listings/catalog'
import { createListing, editListing, setListingStatus } from '../../records/listings/listings'
import { listings, partBrands, partsOf, products } from '../../seed/catalog/products'
import { type Access, forbid, inStore } from '../../server/access'
import { numberIn, readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { catalogProductView, merchantListingView } from '../../views/merchant/listing'

const viewing = ['merchant.products.view', 'merchant.inventory.view']
const managing = 'merchant.products.manage'
/**
 * These suffice only for an edit that sends nothing but the quantity.
 */
const stockKeeping = ['merchant.inventory.manage', 'merchant.inventory.adjust', 'merchant.inventory.stocktake']

const actOf = ({ person }: Access) => ({ as: 'MERCHANT', by: person }) as const

export function merchantListingRoutes(app: Hono, world: World) {
  // Spans all branches of the store, so callers check the branch themselves where it matters.
  const ownListings = ({ organization }: Access) =>
    listings(world).filter(one => one.organizationId === organization.id)

  // Takes the numeric or the public id. A listing of another store ends in 404; for one of this
  // store, `access.branch` judges whether the caller has the `need` in its branch.
  function listingIn(c: Context, access: Access, need: 'view' | 'manage') {
    const id = c.req.param('id')
    const listing =
      ownListings(access).find(one => String(one.id) === id || one.publicId === id) ??
      refuse(404, 'LISTING_NOT_FOUND', 'المنتج غير موجود')
    access.branch(listing.branchId, need)
    return listing
  }
  const seenListing = (c: Context) => listingIn(c, inStore(world, c, ...viewing), 'view')
  const managedListing = (c: Context) => listingIn(c, inStore(world, c, managing), 'manage')
  // The map is keyed by number: an id such as 'abc' becomes NaN, finds nothing and ends in 404.
  const productIn = (c: Context) =>
    products(world).get(Number(c.req.param('id'))) ?? refuse(404, 'PRODUCT_NOT_FOUND', 'المنتج غير موجود')

  app.get('/merchant/listings', c => {
    const access = inStore(world, c, ...viewing)
    const seen = ownListings(access).filter(one => access.sees(one.branchId))
    // Sorts the array that `filter` made, so the world's own order stays as it is. Higher ids come
    // first.
    seen.sort((one, other) => other.id - one.id)
    return reply(
      c,
      seen.map(one => merchantListingView(world, one)),
    )
  })

  app.get('/merchant/listings/:id', c => reply(c, merchantListingView(world, seenListing(c))))

  app.post('/merchant/listings', async c => {
    const access = inStore(world, c, managing)
    const sent = await readBody(c)
    const branch = access.branch(sent.branchId ?? sent.branchPublicId, 'manage')
    const at = { organizationId: access.organization.id, branchId: branch.id }
    return reply(c, merchantListingView(world, createListing(world, at, sent, actOf(access))), 201)
  })

  app.patch('/merchant/listings/:id', async c => {
    // Read before the access check, because the fields sent decide which rights will do.
    const sent = await readBody(c)
    // `{ availableQuantity: 5 }` joins to the bare name and passes. A second field adds a comma
    // and its own name, so the edit needs the managing right; so does an empty body.
    const isStockOnly = Object.keys(sent).join() === 'availableQuantity'
    const access = inStore(world, c, managing, ...(isStockOnly ? stockKeeping : []))
    const listing = listingIn(c, access, 'manage')
    // `listingIn` has checked the listing's present branch. This checks the one it is to move to,
    // or the present one again when none is sent.
    const branch = access.branch(sent.branchId ?? sent.branchPublicId ?? listing.branchId, 'manage')
    editListing(world, listing, sent, { ...actOf(access), note: isStockOnly ? 'Stock adjusted' : '' }, branch.id)
    return reply(c, merchantListingView(world, listing))
  })

  app.patch('/merchant/listings/:id/status', async c => {
    const listing = managedListing(c)
    setListingStatus(world, listing, (await readBody(c, { status: 'اختر حالة المنتج' })).status)
    return reply(c, merchantListingView(world, listing))
  })

  app.get('/catalog/merchant/listings/:id/compatibilities', c =>
    reply(c, partsOf(world, seenListing(c)).product.compatibilities),
  )

  app.post('/catalog/merchant/listings/:id/compatibilities/replace', async c => {
    const listing = managedListing(c)
    return reply(c, replaceFitments(world, listing, (await readBody(c)).items))
  })

  app.get('/catalog/part-brands', c => reply(c, partBrands(world)))

  app.get('/catalog/products', c => {
    // Part number 'ab-12' finds the code 'AB-12' but not 'AB-123', while `q` would find both and
    // searches names too. A part number that is absent or blank leaves the choice to `q`, and
    // without that every product matches.
    const [partNumber, q = ''] = ['partNumber', 'q'].map(name => c.req.query(name)?.trim().toLowerCase())
    const found = [...products(world).values()].filter(({ sku, oemNumber, nameAr }) =>
      partNumber
        ? [sku, oemNumber].some(code => code.toLowerCase() === partNumber)
        : `${nameAr} ${sku} ${oemNumber}`.toLowerCase().includes(q),
    )
    return reply(c, { items: found.slice(0, numberIn(c, 'limit') ?? 20).map(catalogProductView) })
  })

  app.get('/catalog/products/:id', c => reply(c, catalogProductView(productIn(c))))

  app.post('/catalog/products', async c => {
    // Called for its check alone; it must come before the product is created.
    inStore(world, c, managing)
    return reply(c, catalogProductView(createProduct(world, await readBody(c))), 201)
  })

  app.post('/catalog/products/:id/media', async c => {
    const access = inStore(world, c, managing, 'merchant.products.images.manage')
    const product = productIn(c)
    // A listing of the product, in whichever branch, is what entitles a store to change its
    // pictures.
    if (!ownListings(access).some(one => one.productId === product.id)) forbid()
    const sent = await readBody(c, { mediaUrl: 'مصدر الصورة مطلوب' })
    addProductPicture(product, sent.mediaUrl, sent.replaceExisting === true)
    return reply(c, catalogProductView(product), 201)
  })
}
