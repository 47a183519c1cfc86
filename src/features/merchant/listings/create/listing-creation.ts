import type { ListingBranch } from '@/data/merchant/listings/catalog-models'
import { compatibilityBody, compatibilityTextOf } from '@/data/merchant/listings/compatibility-draft'
import { keyStamp, type NewListing } from '@/data/merchant/listings/listing-bodies'
import {
  type MerchantListingsRepository,
  MerchantProductPublishException,
  writeMayHaveReachedServer,
} from '@/data/merchant/listings/merchant-listings-repository'
import { type ListingValues, offerOf, uploadOnce } from '../form/listing-values'

/** How a save ended that left a listing on the server. */
export interface Created {
  message: string
  isComplete: boolean
}

/** The saves of one form. However often it is sent over a broken line, one listing comes of it. */
export class ListingCreation {
  /** The last try, while nobody knows what became of it. */
  private uncertain: { content: string; creationKey: string; since: number } | null = null

  constructor(private readonly repository: MerchantListingsRepository) {}

  async save(values: ListingValues, branch: ListingBranch, { publishNow }: { publishNow: boolean }): Promise<Created> {
    try {
      return { message: await this.create(values, branch, publishNow), isComplete: true }
    } catch (error) {
      if (error instanceof MerchantProductPublishException) return { message: error.message, isComplete: false }
      if (!writeMayHaveReachedServer(error)) throw error
      throw new Error(
        'لم يصل تأكيد الحفظ بعد. احتفظنا بالبيانات في الصفحة ولم نكرر العملية تلقائيًا؛ انتظر لحظات ثم راجع قائمة المنتجات.',
      )
    }
  }

  private async create(values: ListingValues, branch: ListingBranch, publishNow: boolean) {
    const { repository, uncertain } = this
    const content = JSON.stringify([values, branch.id])
    const isRepeat = uncertain?.content === content
    const listing = await this.listingOf(
      values,
      branch,
      publishNow,
      isRepeat ? uncertain.creationKey : `add-product-${keyStamp()}`,
    )
    const since = uncertain?.since ?? Date.now()
    const confirmed = 'تم حفظ المنتج بنجاح. تم تأكيد النتيجة من قائمة المنتجات.'

    // A form that was corrected goes out under new keys, so the earlier try must be looked for first.
    const earlier = uncertain && !isRepeat && (await repository.findCreatedListing(listing, since))
    if (earlier) {
      const offer = { ...offerOf(values, branch), listingId: earlier, productId: null, title: listing.name }
      await repository.updateListing({ ...offer, uploadedFileId: listing.imageFileIds[0] })
      if (!listing.existingProductId)
        await repository.replaceMerchantListingCompatibilities(listing.compatibilities, earlier)
      await repository.completeListing(earlier, listing)
      return confirmed
    }

    try {
      await repository.createMerchantProduct(listing)
      return publishNow ? 'تم إرسال المنتج للنشر' : 'تم حفظ المنتج كمسودة'
    } catch (error) {
      if (!writeMayHaveReachedServer(error)) throw error
      this.uncertain = { content, creationKey: listing.creationKey, since }
      const id = await repository.findCreatedListing(listing, since).catch(() => null)
      if (!id) throw error
      await repository.completeListing(id, listing)
      return confirmed
    }
  }

  private async listingOf(
    values: ListingValues,
    branch: ListingBranch,
    publishNow: boolean,
    creationKey: string,
  ): Promise<NewListing> {
    const { existingProductId, categoryId, partBrandId, partNumber, productionDate, expiryDate, picture } = values
    const cars = values.carsAreFixed ? [] : (values.cars ?? [])
    return {
      ...offerOf(values, branch),
      ...{
        creationKey,
        publishNow,
        existingProductId,
        categoryId,
        partBrandId,
        partNumber,
        productionDate,
        expiryDate,
      },
      name: values.title,
      compatibilities: cars.map(car => compatibilityBody(car, 'تعذر تحديد الشركة أو الموديل المختار')),
      compatibilityText: compatibilityTextOf(cars),
      imageFileIds: picture && !existingProductId ? [await uploadOnce(this.repository, picture)] : [],
    }
  }
}
