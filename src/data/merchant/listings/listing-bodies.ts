import { filled, nothingLeft } from '@/core/http/body'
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

type OwnWords = 'title' | 'description' | 'salePrice' | 'minOrderQuantity' | 'warrantyDays'

/** What an edit sends as a new offer does. The other fields each send in their own words. */
function offerFields(offer: Omit<ListingUpdate, OwnWords>) {
  const { branchId, cityId, condition, unitPrice, availableQuantity, supportsPickup, supportsDelivery, ...rest } = offer
  const branch = namedBranch({ branchId })
  return {
    ...nothingLeft(rest),
    ...(branch && idField('branch', branch)),
    cityId: cityId ?? undefined,
    condition,
    unitPrice,
    availableQuantity,
    supportsPickup,
    supportsDelivery,
  }
}

const slugOf = (text: string) =>
  text
    .toLowerCase()
    .replace(/[^\u0600-\u06FFa-z0-9]+/g, '-')
    .replace(/^-|-$/g, '') || `product-${Date.now()}`

type ProductFields = Omit<NewListing, Exclude<keyof Offer, 'description'> | 'existingProductId' | 'publishNow'>

export function productBody(listing: ProductFields) {
  const { name, partNumber, categoryId, partBrandId, description, imageFileIds, compatibilities, ...others } = listing
  const { productionDate, expiryDate, compatibilityText, ...rest } = others
  const [nameAr, number] = [name.trim(), partNumber.trim()]
  const specifications = filled({ productionDate, expiryDate, compatibilityText })
  const media = imageFileIds.map(id => ({
    uploadedFileId: id,
    mediaUrl: uploadedImageUrl(id),
    mediaType: 'image',
    altText: nameAr,
  }))
  return {
    ...nothingLeft(rest),
    categoryId: wholeId(categoryId),
    partBrandId: partBrandId.trim() ? wholeId(partBrandId) : undefined,
    nameAr,
    slug: slugOf(`${nameAr} ${number}`),
    ...(number && { sku: number, oemNumber: number }),
    description: description.trim() || undefined,
    specifications: Object.keys(specifications).length ? specifications : undefined,
    isUniversal: false,
    media: media.length ? media : undefined,
    compatibilities: compatibilities.length ? compatibilities : undefined,
  }
}

export function listingBody(listing: Offer & Pick<NewListing, 'name'>, productId: string, organizationId: string) {
  const { name, description, salePrice, warrantyDays, ...offer } = listing
  return {
    productId: wholeId(productId),
    ...idField('organization', organizationId),
    ...offerFields(offer),
    title: name.trim(),
    description: cleanDescription(description) || undefined,
    qualityType: 'AFTERMARKET',
    salePrice: salePrice ?? undefined,
    currency: 'YER',
    minOrderQuantity: 1,
    warrantyDays: warrantyDays ?? undefined,
  }
}

function updateBody({ title, description, salePrice, minOrderQuantity, warrantyDays, ...offer }: ListingUpdate) {
  return {
    title: title.trim(),
    description: cleanDescription(description),
    ...offerFields(offer),
    salePrice,
    minOrderQuantity,
    warrantyDays,
  }
}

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

/** A catalogue product that a new listing was given, and what it was made of. */
export interface MadeProduct {
  id: string
  content: string
}

/** Whether a listing of the store offers this product. Some lists name no product, and then its number tells. */
export function offersProduct(
  listing: MerchantListingModel,
  productId: string,
  { name, partNumber }: Pick<NewListing, 'name' | 'partNumber'>,
) {
  if (listing.productId) return listing.productId === productId
  const number = partNumber.trim().toLowerCase()
  if (!number) return listing.title.trim() === name.trim()
  return [listing.partNumber, listing.sku].some(one => one?.trim().toLowerCase() === number)
}

/** Whether a listing has all that was sent for a new one. */
export function isAsSent(listing: MerchantListingModel, sent: NewListing) {
  // A blank one is not sent, and the server may take the product's.
  const description = sent.description.trim() || (listing.description ?? '')
  const offer = { ...sent, description, title: sent.name, minOrderQuantity: 1 }
  return isInBranch(listing, sent) && !Object.keys(changesTo(listing, offer)).length
}
