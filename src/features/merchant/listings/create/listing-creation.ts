import { writeMayHaveReachedServer } from '@/core/http/write-or-confirm'
import type { ListingBranch } from '@/data/merchant/listings/catalog-models'
import { compatibilityBody, compatibilityTextOf } from '@/data/merchant/listings/compatibility-draft'
import { keyStamp, type NewListing, productBody, type SentListing } from '@/data/merchant/listings/listing-bodies'
import type { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import {
  type MerchantListingsRepository,
  MerchantProductPublishException,
} from '@/data/merchant/listings/merchant-listings-repository'
import { type ListingValues, offerOf, uploadOnce } from '../form/listing-values'

/** How a save ended that left a listing on the server. */
export interface Created {
  message: string
  isComplete: boolean
}

/** A save that has not come to its end. It is written down before its requests leave, so it outlives a reload. */
export interface OpenTry {
  listing: NewListing
  /** Tells the picture that was uploaded from another. */
  pictureMark: string
  /** From the moment that the server may hold the listing. */
  sent?: SentListing
}

interface TryShelf {
  read(): Partial<OpenTry>
  keep(open: Partial<OpenTry>): void
}

const confirmed = 'تم حفظ المنتج بنجاح. تم تأكيد النتيجة من قائمة المنتجات.'

/** A store cannot change these once they are saved. */
const fixedFields = [
  'existingProductId',
  'categoryId',
  'partBrandId',
  'partNumber',
  'productionDate',
  'expiryDate',
] as const

const isSameJson = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

const isSamePart = (one: NewListing, other: NewListing) =>
  fixedFields.every(key => one[key].trim() === other[key].trim())

/** The saves of one form. However often it is sent over a broken line, and however corrected, one listing comes of it. */
export class ListingCreation {
  private open: Partial<OpenTry>

  constructor(
    private readonly repository: MerchantListingsRepository,
    private readonly shelf: TryShelf,
  ) {
    this.open = shelf.read()
  }

  async save(values: ListingValues, branch: ListingBranch, { publishNow }: { publishNow: boolean }): Promise<Created> {
    try {
      const message = await this.create(await this.tryOf(values, branch, publishNow))
      this.forget()
      return { message, isComplete: true }
    } catch (error) {
      if (error instanceof MerchantProductPublishException) {
        this.forget()
        return { message: error.message, isComplete: false }
      }
      if (!writeMayHaveReachedServer(error)) throw error
      throw new Error(
        'لم يصل تأكيد الحفظ بعد. احتفظنا بالبيانات في الصفحة ولم نكرر العملية تلقائيًا؛ انتظر لحظات ثم راجع قائمة المنتجات.',
      )
    }
  }

  /** The next save is of another part. */
  forget() {
    this.note({})
  }

  private note(open: Partial<OpenTry>) {
    this.open = open
    this.shelf.keep(open)
  }

  private async create(next: OpenTry) {
    const { listing: earlier, sent } = this.open
    const stored = sent && (await this.repository.findCreatedListing(sent))
    if (!earlier || !sent || !stored || stored.isArchived) return this.send(next)

    // A listing that the merchant has since put on sale from the list is their own, unless this is the same offer again.
    const isLeftOver = stored.isDraft || (sent.id !== undefined && earlier.publishNow)
    const isSameOffer = earlier.name === next.listing.name && earlier.branchId === next.listing.branchId
    if (isSamePart(earlier, next.listing) && (isLeftOver || isSameOffer)) {
      if (isLeftOver) this.note({ ...this.open, sent: { ...sent, id: stored.id } })
      await this.correct(stored, earlier, next.listing)
      return confirmed
    }
    if (!isLeftOver) return this.send(next)
    await this.withdraw(stored, earlier)
    return `${await this.send(next)}، وأُرشفت النسخة التي حفظتها محاولتك السابقة.`
  }

  private async send(next: OpenTry) {
    const { listing: earlier, sent } = this.open
    const { listing } = next
    const madeProductId =
      earlier &&
      !earlier.existingProductId &&
      !listing.existingProductId &&
      isSameJson(productBody(earlier), productBody(listing))
        ? sent?.productId
        : undefined
    this.note(next)
    try {
      await this.repository.createMerchantProduct(listing, {
        madeProductId,
        onSent: sent => this.note({ ...next, sent }),
      })
      return listing.publishNow ? 'تم إرسال المنتج للنشر' : 'تم حفظ المنتج كمسودة'
    } catch (error) {
      const { sent } = this.open
      if (!sent || !writeMayHaveReachedServer(error)) throw error
      const stored = await this.repository.findCreatedListing(sent).catch(() => null)
      if (!stored) throw error
      await this.repository.completeListing(stored.id, listing)
      return confirmed
    }
  }

  /** Brings the listing of an earlier try to what the form says now. Stock that was not retyped stays as it is held. */
  private async correct(stored: MerchantListingModel, earlier: NewListing, listing: NewListing) {
    const [fileId] = listing.imageFileIds
    const isRetyped = listing.availableQuantity !== earlier.availableQuantity
    await this.repository.updateListing({
      ...updateOf(stored, listing),
      availableQuantity: isRetyped ? listing.availableQuantity : stored.availableQuantity,
      uploadedFileId: fileId === earlier.imageFileIds[0] ? undefined : fileId,
    })
    if (!listing.existingProductId && !isSameJson(listing.compatibilities, earlier.compatibilities))
      await this.repository.replaceMerchantListingCompatibilities(listing.compatibilities, stored.id)
    await this.repository.completeListing(stored.id, listing)
  }

  /** Emptied first, since the stock page counts archived listings too. */
  private async withdraw(stored: MerchantListingModel, earlier: NewListing) {
    await this.repository.updateListing({ ...updateOf(stored, earlier), availableQuantity: stored.reservedQuantity })
    await this.repository.updateListingStatus(stored.id, 'ARCHIVED')
  }

  private async tryOf(values: ListingValues, branch: ListingBranch, publishNow: boolean): Promise<OpenTry> {
    const { existingProductId, categoryId, partBrandId, partNumber, productionDate, expiryDate } = values
    const earlier = this.open.listing
    const cars = values.carsAreFixed ? [] : (values.cars ?? [])
    const picture = existingProductId ? null : values.picture
    const pictureMark = picture ? `${picture.name} ${picture.base64.length}` : ''
    const uploaded = pictureMark === this.open.pictureMark ? earlier?.imageFileIds : undefined
    const listing: NewListing = {
      ...offerOf(values, branch),
      ...{ existingProductId, categoryId, partBrandId, partNumber, productionDate, expiryDate, publishNow },
      creationKey: earlier?.creationKey ?? '',
      name: values.title,
      compatibilities: cars.map(car => compatibilityBody(car, 'تعذر تحديد الشركة أو الموديل المختار')),
      compatibilityText: compatibilityTextOf(cars),
      imageFileIds: uploaded ?? (picture ? [await uploadOnce(this.repository, picture)] : []),
    }
    // Under the old key the server would answer a corrected form with the first try's reply.
    const isRepeat = isSameJson({ ...earlier, publishNow }, listing)
    return { pictureMark, listing: isRepeat ? listing : { ...listing, creationKey: `add-product-${keyStamp()}` } }
  }
}

const updateOf = ({ id, productId, minOrderQuantity }: MerchantListingModel, listing: NewListing) => ({
  ...listing,
  listingId: id,
  productId,
  minOrderQuantity,
  title: listing.name,
})
