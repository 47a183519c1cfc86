import type { ListingBranch } from '@/data/merchant/listings/catalog-models'
import { compatibilityBody } from '@/data/merchant/listings/compatibility-draft'
import { type ListingUpdate, listingReflectsUpdate } from '@/data/merchant/listings/listing-bodies'
import type { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import type { MerchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { chosenBranch, emptyListing, type ListingValues, offerOf, uploadOnce } from '../form/listing-values'

const priceText = (price: number) => (Number(price.toFixed(2)) === price ? price.toFixed(2) : String(price))

export const valuesOf = (listing: MerchantListingModel): ListingValues => ({
  ...emptyListing,
  title: listing.title,
  description: listing.description ?? '',
  condition: listing.condition || 'NEW',
  branchId: listing.branchPublicId ?? listing.branchId ?? '',
  price: priceText(listing.unitPrice),
  salePrice: listing.salePrice === null ? '' : priceText(listing.salePrice),
  quantity: String(listing.availableQuantity),
  minOrder: String(listing.minOrderQuantity),
  warrantyDays: String(listing.warrantyDays ?? ''),
  supportsPickup: listing.supportsPickup,
  supportsDelivery: listing.supportsDelivery,
  cars: null,
})

const addedPicture = 'أضيفت صورتك إلى صور المنتج ولم تستبدلها، لأن متاجر أخرى قد تعرضه أيضًا.'

/** How a save ended whose fields are stored. */
export interface Saved {
  message: string
  lacksCars?: boolean
  lacksPicture?: boolean
}

/**
 * Saves what the person changed: the picture, the fields, then the cars. The server wants every field, so the others go
 * back as it holds them at this moment, and stock that was sold while the form stood open stays sold. Throws when the
 * fields are not stored.
 */
export async function saveListingEdit(
  repository: MerchantListingsRepository,
  id: string,
  changes: Partial<ListingValues>,
  branches: readonly ListingBranch[] | undefined,
): Promise<Saved> {
  const { picture, cars } = changes
  let uploadedFileId: string | undefined

  function updateOf(stored: MerchantListingModel): ListingUpdate {
    const values = { ...valuesOf(stored), ...changes }
    const branch = chosenBranch(branches, values.branchId)
    if (!branch) throw new Error('اختر الفرع المرتبط بهذا المنتج')
    const { productId, storedDescription } = stored
    return {
      ...offerOf(values, branch),
      title: values.title,
      listingId: id,
      productId,
      storedDescription,
      uploadedFileId,
    }
  }

  try {
    if (picture) uploadedFileId = await uploadOnce(repository, picture)
    const { addsPicture } = await repository.updateListing(updateOf(await repository.getMerchantListingDetails(id)))
    if (cars) {
      const items = cars.map(car => compatibilityBody(car, 'تعذر تحديد الشركة أو الموديل في سجل التوافق'))
      await repository.replaceMerchantListingCompatibilities(items, id)
    }
    if (addsPicture) return { message: `تم حفظ جميع التعديلات. ${addedPicture}` }
    return { message: picture ? 'تم حفظ جميع التعديلات وتحديث صورة المنتج' : 'تم حفظ جميع التعديلات' }
  } catch (error) {
    const stored = await repository.getMerchantListingDetails(id).catch(() => null)
    if (!stored || !listingReflectsUpdate(stored, updateOf(stored))) throw error
    const lacksPicture =
      Boolean(picture) && !stored.imageUrls.some(url => uploadedFileId && url.includes(uploadedFileId))
    if (cars) {
      const message =
        'تم حفظ بيانات المنتج، لكن لم يكتمل حفظ توافق السيارات. أبقينا التعديلات هنا لتعيد المحاولة دون فقدها.'
      return { message, lacksCars: true, lacksPicture }
    }
    return {
      message: lacksPicture ? 'تم حفظ بيانات المنتج، لكن الصورة الجديدة تحتاج إعادة رفع فقط' : 'تم حفظ التعديلات بنجاح',
      lacksPicture,
    }
  }
}
