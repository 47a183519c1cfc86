import { parseTypedNumber } from '@/core/format/number'
import { followUp } from '@/core/saving/write-or-confirm'
import { stockHasMoved } from '@/data/merchant/inventory/stock-writer'
import type { ListingBranch } from '@/data/merchant/listings/catalog-models'
import type { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import type { MerchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { branchIn, emptyListing, type ListingValues, offerOf, type Picture, uploadOnce } from '../form/listing-values'

export const valuesOf = (listing: MerchantListingModel): ListingValues => ({
  ...emptyListing,
  title: listing.title,
  description: listing.description ?? '',
  condition: listing.condition || 'NEW',
  branchId: listing.branchPublicId ?? listing.branchId ?? '',
  price: String(listing.unitPrice),
  salePrice: String(listing.salePrice ?? ''),
  quantity: String(listing.availableQuantity),
  minOrder: String(listing.minOrderQuantity),
  warrantyDays: String(listing.warrantyDays ?? ''),
  supportsPickup: listing.supportsPickup,
  supportsDelivery: listing.supportsDelivery,
})

const addedPicture = 'أضيفت صورتك إلى صور المنتج ولم تستبدلها، لأن متاجر أخرى قد تعرضه أيضًا.'

/** How a save ended whose fields are stored. */
export interface Saved {
  message: string
  lacksCars?: boolean
  /** The picture that the product does not show yet. */
  picture?: Picture
}

/**
 * Saves what the person changed: the fields, the cars, then the picture. What others change meanwhile stands, and stock
 * that was sold while the form stood open stays sold. Throws when the fields are not stored; what follows them cannot
 * fail the save any more. `keep` notes in the form that the picture is uploaded, and the stock that a refusal has told.
 */
export async function saveListingEdit(
  repository: MerchantListingsRepository,
  id: string,
  changes: Partial<ListingValues>,
  branches: readonly ListingBranch[] | undefined,
  keep: (changes: Partial<ListingValues>) => void,
): Promise<Saved> {
  const { picture, carEdits = [], quantity, countedFrom = '' } = changes
  const fileId = picture && (await uploadOnce(repository, picture, keep))
  const stored = await repository.getMerchantListingDetails(id)
  const values = { ...valuesOf(stored), ...changes }
  const branch = branchIn(branches, values)
  if (!branch) throw new Error('اختر الفرع المرتبط بهذا المنتج')
  const update = { ...offerOf(values, branch), title: values.title }
  const { availableQuantity: held } = stored
  if (quantity !== undefined && held !== parseTypedNumber(countedFrom) && held !== update.availableQuantity) {
    keep({ countedFrom: String(held) })
    throw stockHasMoved(held)
  }
  const wasFound = await repository.updateListing(stored, update)

  const lacksCars = carEdits.length > 0 && Boolean(await followUp(repository.editListingCars(id, carEdits)))
  const lacksPicture =
    fileId && (await followUp(repository.addMediaToListingProduct({ ...stored, title: values.title }, fileId)))
  const left = lacksPicture && picture ? { picture: { ...picture, fileId } } : {}

  if (lacksCars) {
    const message =
      'تم حفظ بيانات المنتج، لكن لم يكتمل حفظ توافق السيارات. أبقينا التعديلات هنا لتعيد المحاولة دون فقدها.'
    return { message, lacksCars, ...left }
  }
  if (lacksPicture) return { message: 'تم حفظ بيانات المنتج، لكن الصورة الجديدة تحتاج إعادة رفع فقط', ...left }
  if (fileId) return { message: `تم حفظ جميع التعديلات. ${addedPicture}` }
  return { message: wasFound ? 'تم حفظ التعديلات بنجاح' : 'تم حفظ جميع التعديلات' }
}
