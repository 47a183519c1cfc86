import { type JsonMap, toWhole } from '@/core/read/read'
import { changedFields, hasTaken } from '@/data/edits'
import { cleanDescription } from '@/data/marketplace/listing/listing-description'
import type { MerchantListingModel } from './merchant-listing'

/** What a store says of its own offer, new or edited. */
interface Offer {
  description: string
  condition: string
  unitPrice: number
  salePrice: number | null
  availableQuantity: number
  warrantyDays: number | null
  supportsPickup: boolean
  supportsDelivery: boolean
  /** Either identifier; blank or "all" is no branch. */
  branchId: string
  cityId: number | null
}

export interface NewListing extends Offer {
  /** The catalogue product that is offered; without one, a product is made of the fields below. */
  existingProductId: string
  name: string
  categoryId: string
  partBrandId: string
  partNumber: string
  productionDate: string
  expiryDate: string
  imageFileIds: string[]
  compatibilities: JsonMap[]
  compatibilityText: string
  publishNow: boolean
}

export interface ListingUpdate extends Offer {
  title: string
  minOrderQuantity: number
}

export const uploadedImageUrl = (fileId: string) => `/api/v1/files/uploaded-files/${fileId}/view`

function wholeId(id: string) {
  const number = toWhole(id)
  if (number === null) throw new TypeError(`Not a whole number: ${id}`)
  return Number.isSafeInteger(number) ? number : id
}

/** `branchId` for a number, `branchPublicId` for any other identifier. */
const idField = (thing: string, id: string) =>
  toWhole(id) === null ? { [`${thing}PublicId`]: id } : { [`${thing}Id`]: wholeId(id) }

const namedBranch = ({ branchId }: Pick<Offer, 'branchId'>) => (branchId.trim() === 'all' ? '' : branchId.trim())

const isInBranch = (listing: MerchantListingModel, offer: Pick<Offer, 'branchId'>) =>
  !namedBranch(offer) || listing.branchScopeIds.includes(namedBranch(offer))

const offerFields = (offer: Offer) => ({
  ...(namedBranch(offer) && idField('branch', namedBranch(offer))),
  cityId: offer.cityId ?? undefined,
  condition: offer.condition,
  unitPrice: offer.unitPrice,
  availableQuantity: offer.availableQuantity,
  supportsPickup: offer.supportsPickup,
  supportsDelivery: offer.supportsDelivery,
})

const slugOf = (text: string) =>
  text
    .toLowerCase()
    .replace(/[^\u0600-\u06FFa-z0-9]+/g, '-')
    .replace(/^-|-$/g, '') || `product-${Date.now()}`

export function productBody(listing: NewListing) {
  const [name, partNumber] = [listing.name.trim(), listing.partNumber.trim()]
  const specifications = (['productionDate', 'expiryDate', 'compatibilityText'] as const)
    .map(key => [key, listing[key].trim()])
    .filter(([, value]) => value)
  const media = listing.imageFileIds.map(id => ({
    uploadedFileId: id,
    mediaUrl: uploadedImageUrl(id),
    mediaType: 'image',
    altText: name,
  }))
  return {
    categoryId: wholeId(listing.categoryId),
    partBrandId: listing.partBrandId.trim() ? wholeId(listing.partBrandId) : undefined,
    nameAr: name,
    slug: slugOf(`${name} ${partNumber}`),
    ...(partNumber && { sku: partNumber, oemNumber: partNumber }),
    description: listing.description.trim() || undefined,
    specifications: specifications.length ? Object.fromEntries(specifications) : undefined,
    isUniversal: false,
    media: media.length ? media : undefined,
    compatibilities: listing.compatibilities.length ? listing.compatibilities : undefined,
  }
}

export const listingBody = (listing: NewListing, productId: string, organizationId: string) => ({
  productId: wholeId(productId),
  ...idField('organization', organizationId),
  ...offerFields(listing),
  title: listing.name.trim(),
  description: cleanDescription(listing.description) || undefined,
  qualityType: 'AFTERMARKET',
  salePrice: listing.salePrice ?? undefined,
  currency: 'YER',
  minOrderQuantity: 1,
  warrantyDays: listing.warrantyDays ?? undefined,
})

const updateBody = (update: ListingUpdate) => ({
  title: update.title.trim(),
  description: cleanDescription(update.description),
  ...offerFields(update),
  salePrice: update.salePrice,
  minOrderQuantity: update.minOrderQuantity,
  warrantyDays: update.warrantyDays,
})

/** The listing as an edit would send it; the branch as `update` names it, since it has two identifiers. */
function heldIn(listing: MerchantListingModel, update: ListingUpdate) {
  const place = isInBranch(listing, update) ? update : { branchId: '', cityId: null }
  const { branchId, cityId } = place
  return updateBody({ ...listing, description: listing.description ?? '', branchId, cityId })
}

/** The fields in which the update differs from the listing, as the server takes them. */
export const changesTo = (listing: MerchantListingModel, update: ListingUpdate) =>
  changedFields(heldIn(listing, update), updateBody(update))

/**
 * Whether the listing, `before` until these changes were sent, has taken them by now. Pieces may have been sold since, so
 * a stock that is nearer to the new one than to the old one will do.
 */
export function hasTakenChanges(
  now: MerchantListingModel,
  before: MerchantListingModel,
  changes: JsonMap,
  update: ListingUpdate,
) {
  const distance = (stock: number) => Math.abs(now.availableQuantity - stock)
  const isCounted = distance(update.availableQuantity) < distance(before.availableQuantity)
  const held = heldIn(isCounted ? { ...now, availableQuantity: update.availableQuantity } : now, update)
  return hasTaken(held, changes, heldIn(before, update))
}

const plain = (text: string | null) => text?.trim().toLowerCase() ?? ''

/** A catalogue product that a new listing was given, and what it was made of. */
export interface MadeProduct {
  id: string
  content: string
}

/** Whether a listing could be the one that was sent, as far as the server's list tells. */
export function isLikeNew(
  listing: MerchantListingModel,
  sent: Pick<NewListing, 'name' | 'partNumber' | 'branchId'>,
  productId: string,
) {
  if (!isInBranch(listing, sent) || plain(sent.name) !== plain(listing.title)) return false
  if (listing.productId) return listing.productId === productId
  return plain(sent.partNumber) !== '' && plain(sent.partNumber) === plain(listing.partNumber ?? listing.sku)
}
