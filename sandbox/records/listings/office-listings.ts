/*
 * Lets the administration create and edit listings on behalf of any seller. It resolves the
 * organization and branch, then hands over to the same functions that check and write listings
 * elsewhere. Added here are the move to another seller, the status in the same call, and the
 * product's sku and picture.
 */
import { categories } from '../../seed/catalog/categories'
import { type Listing, type Product, products } from '../../seed/catalog/products'
import { organizations } from '../../seed/providers/organizations'
import { refuse, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import type { Act } from '../trade'
import { createProduct } from './catalog'
import { createListing, editListing, setListingStatus } from './listings'
import { reservedOf } from './stock'

type Body = Record<string, unknown>

/** The office makes the catalogue's product and its listing in one call, and names no category. */
export function createListingAsAdmin(world: World, sent: Body, act: Act) {
  // Resolved first, so an unknown seller is refused before a product enters the catalogue.
  const at = sellerIn(world, sent)
  // The last category is used; standing after the spread, it overrides a categoryId in the body.
  const product = createProduct(world, { ...sent, categoryId: categories(world).at(-1)?.id })
  const listing = createListing(world, at, { ...sent, productId: product.id }, act)
  // The listing is born a DRAFT, so going to ACTIVE here also sets its publishing date.
  setListingStatus(world, listing, textOf(sent.status) || 'ACTIVE')
  setPicture(product, sent)
  return listing
}

export function editListingAsAdmin(world: World, listing: Listing, sent: Body, act: Act) {
  // A branchId counts only together with an organizationId.
  const { organizationId, branchId } = 'organizationId' in sent ? sellerIn(world, sent) : listing
  // Moving between branches of the same organization is allowed even with reserved parts.
  if (organizationId !== listing.organizationId && reservedOf(world, listing))
    refuse(409, 'LISTING_RESERVED', 'على هذا المنتج طلبات مفتوحة، فلا يمكن نقله إلى مزود آخر')
  editListing(world, listing, sent, act, branchId)
  // Follows editListing, which may refuse; its stock movement is thus booked under the former
  // organization.
  listing.organizationId = organizationId
  if (sent.status && sent.status !== listing.status) setListingStatus(world, listing, textOf(sent.status))
  const product = products(world).get(listing.productId)
  if (!product) return
  // The product is shared, so its other listings see the new sku and picture too.
  if ('sku' in sent) product.sku = textOf(sent.sku)
  setPicture(product, sent)
}

function setPicture(product: Product, sent: Body) {
  // An empty imageUrl removes all pictures, a missing one leaves them.
  if ('imageUrl' in sent) product.media = sent.imageUrl ? [textOf(sent.imageUrl)] : []
}

/** Without a branch it is the head office. */
function sellerIn(world: World, sent: Body) {
  // Either the public identifier or the numeric one is accepted.
  const organization =
    organizations(world).find(one => [one.publicId, String(one.id)].includes(textOf(sent.organizationId))) ??
    refuse(404, 'ORGANIZATION_NOT_FOUND', 'المزود غير موجود')
  const branch =
    organization.branches.find(one => (sent.branchId ? String(one.id) === String(sent.branchId) : one.isHeadOffice)) ??
    refuse(422, 'BRANCH_NOT_FOUND', 'الفرع غير موجود لدى هذا المزود')
  return { organizationId: organization.id, branchId: branch.id }
}
