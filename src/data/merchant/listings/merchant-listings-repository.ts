import { type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { firstText, type JsonMap } from '@/core/read/read'
import { createNew, followUp, writeMayHaveReachedServer, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { hasTaken } from '@/data/edits'
import { toBase64 } from '@/platform/base64'
import { toPng } from '@/platform/image-scaling'
import { type CarEdit, type CompatibilityDraft, compatibilityBody, editCars } from './compatibility-draft'
import {
  changesTo,
  hasTakenChanges,
  isAsSent,
  type ListingUpdate,
  listingBody,
  type MadeProduct,
  type NewListing,
  offersProduct,
  productBody,
  uploadedImageUrl,
} from './listing-bodies'
import { ListingReads, recordIn, requiredListingId } from './listing-reads'
import type { MerchantListingModel } from './merchant-listing'

/** The listing is saved, but it is not on sale. */
export class MerchantProductPublishException extends Error {
  constructor(reason: string) {
    super(
      reason === movedOn
        ? 'تم حفظ المنتج، وتغيّرت حالته بعد ذلك. راجعها في صفحة المنتجات.'
        : 'تم حفظ المنتج كمسودة، لكن تعذر نشره الآن. يمكنك نشره من صفحة المنتجات.',
    )
  }
}

const movedOn = 'غيّر شخص آخر حالة المنتج أثناء الحفظ. راجعها قبل أن تغيّرها.'
const unstored = 'لم يكتمل رفع صورة المنتج. ارفعها مرة أخرى.'

const patiently = (seconds: number, data: unknown) => ({
  data,
  receiveTimeout: seconds * 1000,
  retryOnConnectFailure: true,
})

function idIn(reply: ApiResponse, failure: string) {
  const id = firstText(dataOf(reply), 'id')
  if (!id) throw new Error(failure)
  return id
}

export class MerchantListingsRepository extends ListingReads {
  /**
   * Makes the catalogue product where there is none, then the listing, and publishes it if asked. `onMake` is told of the
   * product: given back as `made`, a later try offers that one, as long as nothing of it was corrected. What follows the
   * listing cannot undo it: without its cars it stays a draft.
   */
  async createMerchantProduct(
    listing: NewListing,
    { made, onMake }: { made?: MadeProduct | null; onMake?: (made: MadeProduct) => void } = {},
  ) {
    const organizationId = await this.requireMerchantOrganizationId()
    const existing = listing.existingProductId.trim()
    const content = existing ? '' : JSON.stringify(productBody(listing))
    let productId = existing || (made?.content === content ? made.id : '')
    if (!productId) {
      productId = await this.createCatalogProduct(listing)
      onMake?.({ id: productId, content })
    }

    const request = patiently(90, listingBody(listing, productId, organizationId))
    const create = async () => ({
      id: idIn(
        await this.api.post(ApiEndpoints.merchantListings, request),
        'ربما حُفظ المنتج. راجع قائمة المنتجات قبل أن تعيده.',
      ),
      isAnswered: true,
    })
    const offers = async () => (await this.getMyListings()).filter(one => offersProduct(one, productId, listing))
    // Nobody else offers a product that was made for this listing. So the long list need not be read before it, and
    // afterwards the listing is this one, whatever was corrected in it since.
    const saved = await (existing
      ? createNew(
          create,
          offers,
          one => isAsSent(one, listing),
          one => `${one.title} (${one.unitPrice})`,
        )
      : writeOrConfirm(create, async () => (await offers()).find(one => one.productId || isAsSent(one, listing))))
    const created = { id: saved.id, wasFound: !('isAnswered' in saved) }

    const hasCars = existing && listing.compatibilities.length
    const lacksCars = Boolean(
      hasCars && (await followUp(this.replaceMerchantListingCompatibilities(listing.compatibilities, created.id))),
    )
    if (listing.publishNow && !lacksCars) {
      const reason = await followUp(this.updateListingStatus(created.id, 'ACTIVE', 'DRAFT'))
      if (reason) throw new MerchantProductPublishException(reason)
    }
    return { ...created, lacksCars }
  }

  private async createCatalogProduct(listing: NewListing) {
    const [name, number] = [listing.name.trim(), listing.partNumber.trim()]
    const request = { ...patiently(90, productBody(listing)), isGroundwork: true }
    const { id } = await createNew(
      async () => ({
        id: idIn(await this.api.post(ApiEndpoints.catalogProducts, request), 'لم يكتمل حفظ المنتج. حاول مرة أخرى.'),
      }),
      // A store cannot correct the catalogue's products, so one that differs is another store's.
      async () =>
        (await this.catalogProducts(number ? { partNumber: number } : { q: name })).filter(
          one =>
            one.nameAr === name &&
            one.categoryId === listing.categoryId &&
            one.partBrandId === listing.partBrandId.trim() &&
            one.description === listing.description.trim(),
        ),
      () => true,
    )
    return id
  }

  /** ACTIVE, PAUSED, OUT_OF_STOCK, DRAFT or ARCHIVED; `before` is the one that the person saw. */
  async updateListingStatus(id: string, status: string, before?: string) {
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantListingStatus(id), patiently(60, { status })),
      async () => {
        const now = (await this.getMerchantListingDetails(id)).normalizedStatus
        return hasTaken({ status: now }, { status }, { status: before ?? now }, movedOn)
      },
    )
  }

  /** Four at a time; one that fails does not stop the others. Gives the ids of those that are archived now. */
  async archiveListings(ids: readonly string[]) {
    const archived: string[] = []
    for (let from = 0; from < ids.length; from += 4) {
      const batch = ids.slice(from, from + 4)
      await Promise.allSettled(batch.map(id => this.updateListingStatus(id, 'ARCHIVED').then(() => archived.push(id))))
    }
    return archived
  }

  /**
   * Sends the fields that `update` changes in the listing as it was read just now. Tells whether the answer was lost and
   * the listing itself showed that it was changed.
   */
  async updateListing(before: MerchantListingModel, update: ListingUpdate) {
    const changes = changesTo(before, update)
    if (!Object.keys(changes).length) return false
    const path = ApiEndpoints.merchantListingDetail(before.id)
    return writeOrConfirm(
      () => this.api.patch(path, patiently(90, changes)).then(() => false),
      async () => hasTakenChanges(await this.getMerchantListingDetails(before.id), before, changes, update),
    )
  }

  /**
   * Shows an uploaded picture with the listing's product, behind those that it has: the catalogue shares the product, and
   * nothing tells whether other stores, with their offers paused, rely on its pictures.
   */
  async addMediaToListingProduct({ id, title, productId, imageUrls }: MerchantListingModel, fileId: string) {
    const product = productId?.trim() ?? ''
    if (!product) throw new Error('تعذر تحديد المنتج المرتبط بالعرض')
    const attach = () =>
      writeOrConfirm(
        () => this.addCatalogProductMedia(title, product, fileId, imageUrls.length),
        async () => (await this.getMerchantListingDetails(id)).imageUrls.some(url => url.includes(fileId)),
      )
    await attach().catch(error => {
      if (writeMayHaveReachedServer(error)) throw error
      return attach()
    })
  }

  /** Makes an uploaded file the product's only picture; with `after`, one more behind so many others. */
  async addCatalogProductMedia(altText: string, productId: string, fileId: string, after?: number) {
    if (!productId.trim() || !fileId.trim()) throw new Error('معرّف المنتج ومصدر الصورة مطلوبان')
    const media = {
      uploadedFileId: fileId,
      mediaUrl: uploadedImageUrl(fileId),
      mediaType: 'image',
      replaceExisting: after === undefined,
      altText: altText.trim() || undefined,
      sortOrder: after ?? 0,
    }
    await this.api.post(ApiEndpoints.catalogProductMedia(productId), patiently(75, media))
  }

  /** Gives the stored file's id. */
  async uploadMerchantProductImage(picked: Uint8Array<ArrayBuffer>, fileName: string) {
    const bytes = await toPng(picked, { longerSide: 900, heavyFrom: 358_400 })
    const file = {
      fileName: fileName.trim() || 'product-image.png',
      mimeType: 'image/png',
      fileSizeBytes: bytes.length,
      fileContentBase64: toBase64(bytes),
      purpose: 'PRODUCT_MEDIA',
      publicRead: true,
    }
    const reply = await this.api.post(ApiEndpoints.files, { ...patiently(90, file), isGroundwork: true })
    const id = firstText(recordIn(reply, unstored), 'fileId', 'publicId', 'id')
    if (!id) throw new Error(unstored)
    return id
  }

  async replaceMerchantListingCompatibilities(items: readonly JsonMap[], listingId: string) {
    const id = requiredListingId(listingId)
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.merchantListingCompatibilitiesReplace(id), patiently(60, { items })),
      async () => textOf(carsBody(await this.getMerchantListingCompatibilities(id))) === textOf(items),
    )
  }

  /** Sends the cars as they are held now, with the person's own steps. */
  async editListingCars(listingId: string, edits: readonly CarEdit[]) {
    const id = requiredListingId(listingId)
    const held = () => this.getMerchantListingCompatibilities(id)
    const data = async () => ({ items: carsBody(editCars(await held(), edits)) })
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.merchantListingCompatibilitiesReplace(id), patiently(60, data)),
      async () => {
        const cars = await held()
        return textOf(carsBody(editCars(cars, edits))) === textOf(carsBody(cars))
      },
    )
  }
}

const carsBody = (cars: readonly CompatibilityDraft[]) =>
  cars.map(car => compatibilityBody(car, 'تعذر تحديد الشركة أو الموديل في سجل التوافق'))

const textOf = (rows: readonly JsonMap[]) =>
  rows
    .map(row => JSON.stringify(row))
    .sort()
    .join()

export const merchantListingsRepository = new MerchantListingsRepository(apiClient)
