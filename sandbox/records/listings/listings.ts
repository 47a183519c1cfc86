/*
 * Makes and changes listings from request bodies. One reader, fieldsIn, coerces and checks the
 * fields without touching the listing, so creating and editing can refuse before anything is
 * written. Quantities take another way, through the stock functions, which record a movement for
 * each change. Status and approval are separate: neither function that sets one alters the other.
 */
import { type Listing, listingDefaults, listings, products } from '../../seed/catalog/products'
import { findOrganization } from '../../seed/providers/organizations'
import { invalid, refuse, textOf } from '../../server/reply'
import { nextId, type World } from '../../server/world'
import { type Act, announce, timeOf } from '../trade'
import { changeStock, setHeldStock } from './stock'

type Body = Record<string, unknown>

const statuses = ['ACTIVE', 'PAUSED', 'OUT_OF_STOCK', 'DRAFT', 'ARCHIVED']

/** A DRAFT that needs no approval, from the request's body. The route has checked that the branch is the caller's. */
export function createListing(world: World, at: Pick<Listing, 'organizationId' | 'branchId'>, sent: Body, act: Act) {
  const product = products(world).get(Number(sent.productId)) ?? refuse(404, 'PRODUCT_NOT_FOUND', 'المنتج غير موجود')
  const id = nextId(world)
  // Title and description come from the product unless the body names its own. The price of 0 is
  // no valid one, so fieldsIn refuses a body without a price.
  const draft: Listing = {
    ...listingDefaults(id, timeOf(world)),
    ...at,
    productId: product.id,
    title: product.nameAr,
    description: product.description,
    unitPrice: 0,
    status: 'DRAFT',
  }
  const listing = { ...draft, ...fieldsIn(draft, sent) }
  const quantity = Number(sent.availableQuantity ?? 0)
  if (!(quantity >= 0)) invalid('الكمية غير صحيحة')
  // Comes before the push, so a refused quantity, such as 2.5, leaves no listing behind. A
  // quantity of 0 without a note writes no movement.
  changeStock(world, listing, 'INITIAL_STOCK', quantity, act)
  listings(world).push(listing)
  return listing
}

/** Changes the fields that the body names; its `availableQuantity` is the stock held. All of it happens, or nothing. */
export function editListing(world: World, listing: Listing, sent: Body, act: Act, branchId = listing.branchId) {
  // Both this line and the next can refuse, so they run before the fields are assigned. The
  // movement therefore carries the old title and branch. With 5 free and 3 reserved, a sent
  // quantity of 10 adds 2 to the free stock.
  const fields = fieldsIn(listing, sent)
  if (sent.availableQuantity != null) setHeldStock(world, listing, Number(sent.availableQuantity), act)
  Object.assign(listing, fields, { branchId, updatedAt: timeOf(world) })
}

/**
 * The result holds just the fields to change; what the body leaves out stays as it is.
 */
function fieldsIn(listing: Listing, sent: Body) {
  const fields: Partial<Listing> = {}
  for (const key of ['title', 'description'] as const) if (key in sent) fields[key] = textOf(sent[key])
  for (const key of ['productionDate', 'expiryDate'] as const) if (key in sent) fields[key] = textOf(sent[key]) || null
  for (const key of ['supportsPickup', 'supportsDelivery'] as const) if (key in sent) fields[key] = sent[key] === true
  for (const key of ['unitPrice', 'minOrderQuantity', 'warrantyDays', 'lowStockThreshold'] as const) {
    // Null counts as not sent here, except for warrantyDays, which null sets to 0 below.
    if (sent[key] == null) continue
    fields[key] = Number(sent[key])
    if (!(Number(sent[key]) >= 0)) invalid('أحد الأرقام المدخلة غير صحيح')
  }
  if (sent.warrantyDays === null) fields.warrantyDays = 0
  // Null ends the sale, while a missing key keeps it.
  if ('salePrice' in sent) fields.salePrice = sent.salePrice == null ? null : Number(sent.salePrice)
  if (sent.condition != null)
    fields.condition =
      (['NEW', 'USED', 'REFURBISHED'] as const).find(one => one === sent.condition) ?? invalid('حالة القطعة غير معروفة')

  // The rules are checked on the listing as it would become, not on the sent fields alone. With a
  // sale price of 80, sending just a unitPrice of 70 is refused.
  const { title, unitPrice, salePrice, minOrderQuantity } = { ...listing, ...fields }
  if (!title) invalid('أدخل اسم المنتج')
  if (!(unitPrice > 0)) invalid('أدخل سعرًا أكبر من صفر')
  if (salePrice !== null && !(salePrice > 0 && salePrice <= unitPrice))
    invalid('سعر العرض يجب ألا يزيد على السعر الأساسي')
  // A 0 passes the general check for numbers above and is stopped here.
  if (minOrderQuantity < 1) invalid('أقل كمية للطلب هي قطعة واحدة')
  return fields
}

/** Deleting is archiving: past orders keep their listing. */
export function setListingStatus(world: World, listing: Listing, status: string) {
  if (!statuses.includes(status)) invalid('حالة المنتج غير معروفة')
  // Reads the old status, so it must precede the assignment. Going from PAUSED back to ACTIVE
  // keeps the publishing date.
  if (status === 'ACTIVE' && listing.status === 'DRAFT') listing.publishedAt = timeOf(world)
  listing.status = status
  listing.updatedAt = timeOf(world)
}

/** The administration's word on a listing: with a reason it is rejected, without one approved. */
export function reviewListing(world: World, listing: Listing, rejectionReason = '') {
  listing.approvalStatus = rejectionReason ? 'REJECTED' : 'APPROVED'
  // Approval also clears the reason of an earlier rejection.
  listing.rejectionReason = rejectionReason
  announce(world, findOrganization(world, listing.organizationId)?.members, {
    category: 'APPROVAL',
    eventKey: `LISTING_${listing.approvalStatus}`,
    title: rejectionReason ? 'رُفض المنتج' : 'تم اعتماد المنتج',
    body: [listing.title, rejectionReason].filter(Boolean).join(': '),
    data: { listing_id: listing.id },
  })
}
