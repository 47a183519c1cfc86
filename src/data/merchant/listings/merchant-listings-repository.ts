import { type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { firstText, type JsonMap } from '@/core/read/read'
import { writeMayHaveReachedServer, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { toBase64 } from '@/platform/base64'
import { toPng } from '@/platform/image-scaling'
import { type CompatibilityDraft, compatibilityBody } from './compatibility-draft'
import {
  type BegunListing,
  changesTo,
  contentOf,
  holdsChanges,
  isCreatedListing,
  type ListingUpdate,
  listingBody,
  type NewListing,
  productBody,
  uploadedImageUrl,
} from './listing-bodies'
import { ListingReads, recordIn, requiredListingId } from './listing-reads'
import type { MerchantListingModel } from './merchant-listing'

/** The listing is saved, but it is still a draft. */
export class MerchantProductPublishException extends Error {
  constructor() {
    super('تم حفظ المنتج كمسودة، لكن تعذر نشره الآن. يمكنك نشره من صفحة المنتجات.')
  }
}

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
   * Makes the catalogue product where there is none, then the listing, and publishes it if asked. `onBegin` is told
   * before the listing leaves: given back as `begun`, it lets a later try find the listing that this one may have made.
   * What follows the listing cannot undo it: without its cars it stays a draft.
   */
  async createMerchantProduct(
    listing: NewListing,
    { begun, onBegin }: { begun?: BegunListing | null; onBegin?: (begun: BegunListing) => void } = {},
  ) {
    const organizationId = await this.requireMerchantOrganizationId()
    const made = begun?.content === contentOf(listing) ? begun : await this.beginListing(listing)
    onBegin?.(made)

    const request = patiently(90, listingBody(listing, made.productId, organizationId))
    const created = await writeOrConfirm(
      async () => ({
        id: idIn(await this.api.post(ApiEndpoints.merchantListings, request), 'تم حفظ المنتج دون إرجاع معرفه'),
        wasFound: false,
      }),
      async () => {
        const listings = await this.getMyListings({ forceRefresh: true })
        const found = listings.find(one => isCreatedListing(one, listing, made))
        return found && { id: found.id, wasFound: true }
      },
    )

    if (listing.existingProductId.trim() && listing.compatibilities.length) {
      const lacksCars = await this.replaceMerchantListingCompatibilities(listing.compatibilities, created.id).then(
        () => false,
        () => true,
      )
      if (lacksCars) return { ...created, lacksCars }
    }
    if (listing.publishNow)
      await this.updateListingStatus(created.id, 'ACTIVE').catch(() => {
        throw new MerchantProductPublishException()
      })
    return { ...created, lacksCars: false }
  }

  private async beginListing(listing: NewListing): Promise<BegunListing> {
    const [content, existing] = [contentOf(listing), listing.existingProductId.trim()]
    if (!existing) return { content, productId: await this.createCatalogProduct(listing), twinIds: [] }
    const twins = (await this.getMyListings()).filter(one => one.productId === existing)
    return { content, productId: existing, twinIds: twins.map(one => one.id) }
  }

  private createCatalogProduct(listing: NewListing) {
    const request = patiently(90, productBody(listing))
    return writeOrConfirm(
      async () =>
        idIn(await this.api.post(ApiEndpoints.catalogProducts, request), 'تم إنشاء المنتج في الكتالوج دون إرجاع معرّفه'),
      async () => {
        const found = await this.lookupProductByCode(listing.partNumber)
        return found?.nameAr === listing.name.trim() && found.categoryId === listing.categoryId && found.id
      },
    )
  }

  /** ACTIVE, PAUSED, OUT_OF_STOCK, DRAFT or ARCHIVED. */
  async updateListingStatus(id: string, status: string) {
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantListingStatus(id), patiently(60, { status })),
      async () => (await this.getMerchantListingDetails(id)).normalizedStatus === status.toUpperCase(),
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
      async () => holdsChanges(await this.getMerchantListingDetails(before.id), before, changes, update),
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

  /** Adds an uploaded file to the product's pictures, behind so many others. */
  async addCatalogProductMedia(altText: string, productId: string, fileId: string, sortOrder: number) {
    if (!productId.trim() || !fileId.trim()) throw new Error('معرّف المنتج ومصدر الصورة مطلوبان')
    const media = {
      uploadedFileId: fileId,
      mediaUrl: uploadedImageUrl(fileId),
      mediaType: 'image',
      replaceExisting: false,
      altText: altText.trim() || undefined,
      sortOrder,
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
    }
    const reply = await this.api.post(ApiEndpoints.files, patiently(90, file))
    const id = firstText(recordIn(reply, 'تعذر رفع صورة المنتج إلى قاعدة البيانات'), 'fileId', 'publicId', 'id')
    if (!id) throw new Error('تم رفع الصورة لكن الخادم لم يرجع رابط العرض')
    return id
  }

  async replaceMerchantListingCompatibilities(items: readonly JsonMap[], listingId: string) {
    const id = requiredListingId(listingId)
    const textOf = (rows: readonly JsonMap[]) =>
      rows
        .map(row => JSON.stringify(row))
        .sort()
        .join()
    const bodyOf = (car: CompatibilityDraft) => compatibilityBody(car, 'تعذر قراءة التوافق المحفوظ')
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.merchantListingCompatibilitiesReplace(id), patiently(60, { items })),
      async () => textOf((await this.getMerchantListingCompatibilities(id)).map(bodyOf)) === textOf(items),
    )
  }
}

export const merchantListingsRepository = new MerchantListingsRepository(apiClient)
