import {
  first,
  firstDate,
  firstMap,
  firstMaps,
  firstText,
  firstWhole,
  type JsonMap,
  toCode,
  toNumber,
  toText,
  toTruth,
} from '@/core/read/read'
import { cleanDescription } from '@/data/marketplace/listing/listing-description'
import { listingImages } from '@/data/marketplace/listing-images'
import { CompatibilityDraft, compatibilityTextOf } from './compatibility-draft'

/** A store's offer of a catalogue product in one branch. */
export type MerchantListingModel = ReturnType<typeof readListing>

/** The keys in the listing, then in its product, then in the product's specifications. */
const anywhere = (...keys: string[]) =>
  ['', 'product.', 'product.specifications.'].flatMap(inside => keys.map(key => inside + key))

const productionKeys = anywhere('productionDate', 'manufacturingDate')
const expiryKeys = anywhere('expiryDate', 'expirationDate', 'expiresAt')

function readListing(map: JsonMap) {
  const truth = (key: string, usual: boolean) => toTruth(first(map, key) ?? usual) === true
  const storedDescription = firstText(map, 'description', 'product.description')
  const imageUrls = listingImages(map)
  const branchId =
    firstText(
      map,
      'branchId',
      'organizationBranchId',
      'branch.branchId',
      'branch.organizationBranchId',
      'branch.id',
      'branch.publicId',
    ) || null
  const branchPublicId =
    firstText(
      map,
      'branchPublicId',
      'branchPublicID',
      'organizationBranchPublicId',
      'branch.publicId',
      'branch.publicID',
    ) || null

  return withStatus(
    {
      id: firstText(map, 'id', 'publicId'),
      title: toText(first(map, 'title', 'productName', 'product.nameAr', 'product.name') ?? 'عرض'),
      approvalStatus: firstText(map, 'approvalStatus'),
      approvalRejectionReason: firstText(map, 'approvalRejectionReason', 'rejectionReason') || null,
      description: cleanDescription(storedDescription) || null,
      /** With its line breaks and the pictures that may be written into it. */
      storedDescription,
      unitPrice: toNumber(first(map, 'unitPrice', 'price')) ?? 0,
      salePrice: toNumber(first(map, 'salePrice')),
      currency: firstText(map, 'currency') || 'YER',
      /** The stock held, which includes what is reserved for orders. */
      availableQuantity: firstWhole(map, 'availableQuantity', 'availableStock', 'stock') ?? 0,
      reservedQuantity: firstWhole(map, 'reservedQuantity', 'reservedStock') ?? 0,
      minOrderQuantity: firstWhole(map, 'minOrderQuantity') ?? 1,
      warrantyDays: firstWhole(map, 'warrantyDays'),
      condition: firstText(map, 'condition') || 'NEW',
      supportsPickup: truth('supportsPickup', true),
      supportsDelivery: truth('supportsDelivery', false),
      sku: firstText(map, 'sku', 'product.sku') || null,
      productId: firstText(map, 'productId', 'product.id', 'product.productId') || null,
      categoryId: firstText(map, 'categoryId', 'product.category.id') || null,
      categoryName: firstText(map, 'categoryName', 'product.category.nameAr', 'product.category.name') || null,
      partBrandName: firstText(map, 'partBrandName', 'product.partBrand.nameAr', 'product.partBrand.name') || null,
      branchId,
      branchPublicId,
      branchScopeIds: [...new Set([branchId, branchPublicId].map(id => id?.trim() ?? ''))].filter(Boolean),
      branchName: firstText(map, 'branchName', 'branch.name', 'branch.branchName') || null,
      cityName: firstText(map, 'cityName', 'city.nameAr', 'city.name') || null,
      partNumber: firstText(map, 'partNumber', 'product.oemNumber', 'product.aftermarketCode') || null,
      compatibilityText: compatibilityTextIn(map),
      imageUrl: imageUrls.at(0) ?? null,
      imageUrls,
      createdAt: firstDate(map, 'createdAt'),
      publishedAt: firstDate(map, 'publishedAt'),
      productionDate: firstDate(map, ...productionKeys),
      expiryDate: firstDate(map, ...expiryKeys),
    },
    firstText(map, 'status'),
  )
}

export const MerchantListingModel = { fromMap: readListing }

function compatibilityTextIn(map: JsonMap) {
  const product = firstMap(map, 'product')
  const written =
    firstText(map, 'compatibility', 'compatibilityText') ||
    firstText(product, 'compatibility', 'compatibilityText', 'specifications.compatibilityText')
  if (written && written !== 'null') return written
  const rows = firstMaps(
    map,
    'compatibilities',
    'compatibilityList',
    'product.compatibilities',
    'product.compatibilityList',
  )
  return compatibilityTextOf(rows.map(row => ({ ...CompatibilityDraft.fromMap(row), engineCode: '' }))) || null
}

interface Stocked {
  approvalStatus: string
  availableQuantity: number
  reservedQuantity: number
}

/** The listing with this status, and with all that follows from it. */
export function withStatus<Listing extends Stocked>(listing: Listing, status: string) {
  const normalizedStatus = toCode(status)
  const normalizedApprovalStatus = toCode(listing.approvalStatus)
  const is = (...codes: string[]) => codes.includes(normalizedStatus)
  const isCurrentlyPublished = is('ACTIVE', 'PUBLISHED', 'LIVE')
  const isApproved = normalizedApprovalStatus === 'APPROVED'
  const couldSell = isApproved && listing.availableQuantity > listing.reservedQuantity
  return {
    ...listing,
    status,
    normalizedStatus,
    normalizedApprovalStatus,
    isDraft: is('DRAFT', 'INACTIVE', 'PENDING'),
    isPaused: is('PAUSED', 'SUSPENDED'),
    isArchived: is('ARCHIVED'),
    isOutOfStock: is('OUT_OF_STOCK'),
    isCurrentlyPublished,
    isInventoryTracked: !is('DELETED', 'REMOVED'),
    isApproved,
    isUnderReview: normalizedApprovalStatus.includes('PENDING'),
    isRejected: normalizedApprovalStatus.includes('REJECT'),
    isSellableNow: isCurrentlyPublished && couldSell,
    isRestorableArchived: is('ARCHIVED') && couldSell,
    needsStockAttention: !is('ARCHIVED') && listing.availableQuantity <= 5,
  }
}
