import { type JsonMap, toWhole } from '@/core/read/read'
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
  /** The stem of the idempotency keys of this creation. */
  creationKey: string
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
  listingId: string
  productId: string | null
  title: string
  minOrderQuantity: number
  /** Goes back as it is while `description` still says the same. */
  storedDescription?: string
  uploadedFileId?: string
}

let lastStamp = 0

/** The time in microseconds, never the same twice. */
export function keyStamp() {
  lastStamp = Math.max(lastStamp + 1, Date.now() * 1000)
  return lastStamp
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

export function updateBody(update: ListingUpdate) {
  const { storedDescription = '', salePrice, warrantyDays, minOrderQuantity } = update
  const description = cleanDescription(update.description)
  return {
    title: update.title.trim(),
    description: description === cleanDescription(storedDescription) ? storedDescription : description,
    ...offerFields(update),
    salePrice,
    minOrderQuantity,
    warrantyDays,
  }
}

const sameMoney = (one: number | null, other: number | null) =>
  one === null || other === null ? one === other : Math.abs(one - other) < 0.01

/** Whether the stored listing holds every field of the update. */
export const listingReflectsUpdate = (listing: MerchantListingModel, update: ListingUpdate) =>
  listing.title.trim() === update.title.trim() &&
  (listing.description ?? '') === cleanDescription(update.description) &&
  sameMoney(listing.unitPrice, update.unitPrice) &&
  sameMoney(listing.salePrice, update.salePrice) &&
  listing.availableQuantity === update.availableQuantity &&
  listing.minOrderQuantity === update.minOrderQuantity &&
  (listing.warrantyDays ?? 0) === (update.warrantyDays ?? 0) &&
  listing.condition.toUpperCase() === update.condition.toUpperCase() &&
  listing.supportsPickup === update.supportsPickup &&
  listing.supportsDelivery === update.supportsDelivery &&
  isInBranch(listing, update)

const plain = (text: string | null) => text?.trim().toLowerCase() ?? ''

/** What a listing that was sent is recognised by when its answer is lost. */
export interface SentListing extends Pick<NewListing, 'name' | 'partNumber' | 'branchId'> {
  productId: string
  /** The store's listings of that product before this one. */
  twinIds: string[]
  /** By the phone's clock, which may be wrong: it decides only where the server's list names no product. */
  since: number
  /** Once it is known. */
  id?: string
}

/** Whether a listing is the one that was sent, and not an older twin of it. */
export function isCreatedListing(listing: MerchantListingModel, sent: SentListing) {
  if (sent.id) return listing.id === sent.id
  if (plain(sent.name) !== plain(listing.title) || !isInBranch(listing, sent)) return false
  if (listing.productId) return listing.productId === sent.productId && !sent.twinIds.includes(listing.id)
  // Without a part number only the time tells the two apart.
  const isSamePart = plain(sent.partNumber)
    ? plain(sent.partNumber) === plain(listing.partNumber ?? listing.sku)
    : !!listing.createdAt
  return isSamePart && (listing.createdAt?.getTime() ?? sent.since) >= sent.since
}
